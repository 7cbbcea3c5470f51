import { markRaw, type Component } from 'vue'
import { leaveFocus } from '@/platform/input/focus'
import { useOnTop, usePage, type Overlay } from '@/platform/pages'

/* eslint-disable @typescript-eslint/no-explicit-any -- what a component takes and answers is inferred from its type */
type PropsOf<C> = C extends new (...args: any[]) => { $props: infer P }
  ? P
  : C extends (props: infer P, ...rest: any[]) => any
    ? P
    : never
type AnswerOf<C> = PropsOf<C> extends { onPick?: (answer: infer A) => any } ? A : never
/* eslint-enable */

let nextKey = 0
/** Opens a drawer or picker over this page and waits for its answer: undefined if the user closes it or has left. */
export function usePick() {
  const page = usePage()
  const onTop = useOnTop()
  return <C extends Component>(view: C, props: Omit<PropsOf<C>, 'onPick' | 'onClose'>) =>
    new Promise<AnswerOf<C> | undefined>((answer) => {
      if (!onTop()) return answer(undefined)
      const comeBack = leaveFocus()
      const done = (value?: AnswerOf<C>) => {
        if (!page.overlays.includes(overlay)) return // a second tap on the way out
        page.overlays.splice(page.overlays.indexOf(overlay), 1)
        page.closers.splice(page.closers.indexOf(overlay), 1)
        comeBack()
        answer(value)
      }
      const overlay: Overlay = {
        key: nextKey++,
        view: markRaw(view),
        props: { ...props, onPick: done, onClose: () => done() },
        close: () => done(),
      }
      page.overlays.push(overlay)
      page.closers.push(overlay)
    })
}
