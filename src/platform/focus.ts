import { nextTick } from 'vue'

/** Keyboard and screen reader follow to what has opened over a page. */
export function takeFocus(opened: Element) {
  if (opened.contains(document.activeElement)) return
  const box = opened as HTMLElement
  box.tabIndex = -1
  box.focus({ preventScroll: true })
}

/** Before something opens: what is returned brings them back. A text field is left, or its keyboard would stay. */
export function leaveFocus() {
  const place = document.activeElement as HTMLElement | null
  if (!place?.matches('input, textarea')) return () => void nextTick(() => place?.focus({ preventScroll: true }))
  place.blur()
  return () => {}
}

let isPressed = false
addEventListener('mousedown', () => (isPressed = true), true)
addEventListener('mouseup', () => (isPressed = false), true)

/** Once the press that has entered a box is over: WebKit places the caret only then. */
function whenEntered(box: HTMLInputElement, run: () => void) {
  if (isPressed)
    addEventListener('mouseup', () => setTimeout(() => document.activeElement === box && run()), { once: true })
}

/** For a box that is entered: its text is selected, so that the first key takes its place. */
export function typeOver({ target }: FocusEvent) {
  const box = target as HTMLInputElement
  const { value } = box
  box.select()
  whenEntered(box, () => {
    if (box.selectionStart === box.selectionEnd && box.value === value) box.select()
  })
}

/** For a box whose text stands right: who taps the empty place before it means to write on, not in front. */
export function writeOn({ target }: FocusEvent) {
  const box = target as HTMLInputElement
  whenEntered(box, () => {
    if (!box.selectionEnd) box.setSelectionRange(box.value.length, box.value.length)
  })
}
