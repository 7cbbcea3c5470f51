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
