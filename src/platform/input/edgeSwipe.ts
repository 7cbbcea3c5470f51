import { backKey } from '../pages'

const edge = 24
const enough = 56

/** iPhones have no back key. A swipe from the left edge does the same. */
export function followEdgeSwipe() {
  let from: Touch | undefined
  let done = false
  const beforeOthers = { capture: true, passive: true }
  addEventListener(
    'touchstart',
    ({ touches }) => {
      from = touches.length === 1 && touches[0].clientX < edge ? touches[0] : undefined
      done = false
    },
    beforeOthers,
  )
  addEventListener(
    'touchmove',
    (event) => {
      if (!from) return
      const right = event.touches[0].clientX - from.clientX
      const down = Math.abs(event.touches[0].clientY - from.clientY)
      if (!done && down > right) return void (from = undefined)
      event.stopPropagation() // tabs and rows under the finger must not slide, too
      if (done || right < enough) return
      done = true
      backKey()
    },
    beforeOthers,
  )
}
