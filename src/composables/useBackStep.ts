import { onScopeDispose, watch } from 'vue'
import { usePage } from '@/platform/pages'

/** While `open()` holds, the back key runs `close` instead of leaving the page; the last one opened goes first. */
export function useBackStep(open: () => boolean, close: () => void) {
  const { closers } = usePage()
  const layer = { close }
  const drop = () => {
    const at = closers.indexOf(layer)
    if (at >= 0) closers.splice(at, 1)
  }
  watch(open, (now) => (now ? closers.push(layer) : drop()), { immediate: true, flush: 'sync' })
  onScopeDispose(drop)
}
