import { onScopeDispose, watch } from 'vue'
import { leaveFocus } from '@/platform/input/focus'
import { usePage, type Layer } from '@/platform/pages'

function useLayer(open: () => boolean, layer: Layer) {
  const { closers } = usePage()
  const drop = () => {
    const at = closers.indexOf(layer)
    if (at >= 0) closers.splice(at, 1)
  }
  watch(open, (now) => (now ? closers.push(layer) : drop()), { immediate: true, flush: 'sync' })
  onScopeDispose(drop)
}

/** While `open()` holds, the back key runs `close` instead of leaving the page; the last one opened goes first. */
export const useBackStep = (open: () => boolean, close: () => void) => useLayer(open, { close })

/** The same for what a part of the page opens over it: meanwhile the page is inert, then the focus is where it was. */
export function useOverPage(open: () => boolean, close: () => void) {
  useLayer(open, { close, overPage: true })
  let comeBack = () => {}
  watch(
    open,
    (now) => {
      if (now) comeBack = leaveFocus()
      else comeBack()
    },
    { flush: 'sync' },
  )
}
