import { onPageShow } from '@/platform/pages'
import type { ListFilter } from '@/composables/useFilter'
import type { PagedList } from '@/composables/usePagedList'

/**
 * Resets the filter each time the page is shown. If nothing was filtered, the user finds the same place in the list.
 */
export function resetOnShow(list: Pick<PagedList<object>, 'load' | 'refresh'>, filter: ListFilter<object>) {
  onPageShow(({ inPlace }) => {
    if (inPlace) return list.refresh()
    const read = filter.active.value ? list.load : list.refresh
    filter.reset()
    return read()
  })
}
