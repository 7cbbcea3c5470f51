/** A press that moves further than this, in pixels, is a drag. */
const reach = 16

/**
 * Where there is no touch, a mouse that is dragged does what a finger does: it pulls lists, turns wheels and pages
 * pictures. Where it selects text it stays a mouse.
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
  // what the browser carries along hides the mouse's moves: a picture isn't carried, selected text is
  addEventListener(
    'dragstart',
    (event) => (event.target instanceof HTMLImageElement ? event.preventDefault() : rest(true)),
    true,
  )
  // a finger that drags doesn't tap what it is lifted from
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
  // @ts-expect-error it comes without types, and gives nothing but its effect
  await import('@vant/touch-emulator')
}
