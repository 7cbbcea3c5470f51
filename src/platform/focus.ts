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

/** For a press into a box: selects the text from `start` to its end. The browser would only set a caret. */
export function selectFrom(start: number, press: MouseEvent) {
  const box = press.currentTarget as HTMLInputElement
  press.preventDefault()
  box.focus()
  box.setSelectionRange(start, box.value.length)
}

/** Whether a press hit the empty space to the left of a right-aligned text. */
export function isBeforeText({ currentTarget, offsetX }: MouseEvent) {
  const box = currentTarget as HTMLInputElement
  const { font, textAlign, paddingRight } = getComputedStyle(box)
  const pen = document.createElement('canvas').getContext('2d')!
  pen.font = font
  const { width } = pen.measureText(box.type === 'password' ? '•'.repeat(box.value.length) : box.value)
  return textAlign === 'right' && offsetX < box.clientWidth - parseFloat(paddingRight) - width
}
