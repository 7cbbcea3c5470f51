/**
 * Two taps within this time and distance are a double tap, in milliseconds and pixels. Some phones don't report them.
 * Filled buttons have longer, because an impatient thumb is slower. "返回" or "删除" may be tapped twice on purpose.
 */
const timeFor = (control: Element | null) => (control?.matches('.fill') ? 600 : 300)
const reach = 30

const controlOf = (place: Element | null) => place?.closest('button, label, [role]') ?? place

/**
 * A double tap is meant for one control. If the first tap has put something else there, the second one is dropped: it
 * would close the sheet that has just opened, or delete the line that has moved up. So is a third one that follows as
 * fast. A control that has stayed, such as "+", gets all of them.
 */
export function dropStrayTaps() {
  let first: { x: number; y: number; at: number; pointer: string; control: Element | null } | undefined
  let pointer = ''
  let stray = false

  function isStray({ clientX, clientY, timeStamp, detail }: MouseEvent) {
    if (first?.pointer !== pointer) return false
    const { x, y, at, control } = first
    const hasty =
      pointer === 'touch' && timeStamp - at < timeFor(control) && Math.hypot(clientX - x, clientY - y) < reach
    return (detail > 1 || hasty) && controlOf(document.elementFromPoint(x, y)) !== control
  }
  function drop(event: Event) {
    event.preventDefault()
    event.stopPropagation()
  }

  addEventListener('pointerdown', ({ pointerType }) => (pointer = pointerType), true)
  // the press must be dropped too, because it moves the focus and opens or closes the keyboard
  addEventListener(
    'mousedown',
    (press) => {
      stray = isStray(press)
      const control = stray ? first!.control : controlOf(press.target as Element)
      first = { x: press.clientX, y: press.clientY, at: press.timeStamp, pointer, control }
      if (stray) drop(press)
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
