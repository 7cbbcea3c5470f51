import { toast } from '@/platform/dialogs'
import { useOnTop } from '@/platform/pages'
import { usePick } from '@/composables/usePick'
import type { SaleWarning } from './records'
import WarningDrawer from './WarningDrawer.vue'

/**
 * Shows why a sales order was not saved or reviewed, and asks whether to ignore that. Who has left the page by then is
 * only told.
 */
export function useWarnings(verb: '保存' | '审核') {
  const pick = usePick()
  const onTop = useOnTop()
  return (warnings: SaleWarning[]) => {
    if (!onTop()) toast(`销售单有预警，未${verb}`)
    return pick(WarningDrawer, { warnings, verb })
  }
}
