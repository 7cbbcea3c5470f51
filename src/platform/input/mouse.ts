import { fetchPart } from '../parts'

/** A mouse that moves further than this while it is pressed drags. In pixels. */
const reach = 16

/**
 * On a computer without a touch screen, dragging the mouse works like a finger: it pulls lists down, turns the wheels of
 * pickers and pages through pictures. Over text, dragging selects as usual.
 */
export async function dragLikeAFinger() {
  if ('ontouchstart' in window) return
  let from = { clientX: 0, clientY: 0 }
  const rest = (isResting: boolean) => document.documentElement.toggleAttribute('data-no-touch-simulate', isResting)
  addEventListener(
    'mousedown',
    (press) => {
      from = press
      rest(press.button !== 0)
    },
    true,
  )
  addEventListener('selectstart', () => rest(true), true)
  // while the browser drags something, the page sees no mouse moves: forbid that for pictures, but not for selected text
  addEventListener(
    'dragstart',
    (event) => (event.target instanceof HTMLImageElement ? event.preventDefault() : rest(true)),
    true,
  )
  // the end of a drag is no click
  addEventListener(
    'click',
    (click) => {
      const { clientX, clientY, detail } = click
      if (!detail || Math.hypot(clientX - from.clientX, clientY - from.clientY) < reach) return
      click.preventDefault()
      click.stopPropagation()
    },
    true,
  )
  // @ts-expect-error it has no types, and exports nothing
  await fetchPart(() => import('@vant/touch-emulator'))
}
