/** Two taps of a finger within so many milliseconds and pixels are a double tap. Not every phone counts them. */
const time = 300
const reach = 30

const controlOf = (place: Element | null) => place?.closest('button, label, [role]') ?? place

/**
 * A double tap is meant for one control. When the first tap has put something else in its place, the second would close
 * the sheet that has just opened, delete the line that has moved up, or submit the form beneath a question. It is
 * dropped; a control that has stayed, such as a "+", gets both.
 */
export function dropStrayTaps() {
  let first: { x: number; y: number; at: number; pointer: string; control: Element | null } | undefined
  let pointer = ''
  let stray = false

  function isStray({ clientX, clientY, timeStamp, detail }: MouseEvent) {
    if (first?.pointer !== pointer) return false
    const { x, y, at, control } = first
    const hasty = pointer === 'touch' && timeStamp - at < time && Math.hypot(clientX - x, clientY - y) < reach
    return (detail > 1 || hasty) && controlOf(document.elementFromPoint(x, y)) !== control
  }
  function drop(event: Event) {
    event.preventDefault()
    event.stopPropagation()
  }

  addEventListener('pointerdown', ({ pointerType }) => (pointer = pointerType), true)
  // already the press would move the focus, and with it the keyboard
  addEventListener(
    'mousedown',
    (press) => {
      stray = isStray(press)
      if (stray) return drop(press)
      const control = controlOf(press.target as Element)
      first = { x: press.clientX, y: press.clientY, at: press.timeStamp, pointer, control }
    },
    true,
  )
  addEventListener(
    'click',
    (tap) => {
      if (stray && tap.detail) drop(tap)
      stray = false
    },
    true,
  )
}
