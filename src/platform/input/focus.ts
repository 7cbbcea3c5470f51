import { nextTick } from 'vue'

/** Keyboard and screen reader follow to what has opened over a page. */
export function takeFocus(opened: Element) {
  if (opened.contains(document.activeElement)) return
  const box = opened as HTMLElement
  box.tabIndex = -1
  box.focus({ preventScroll: true })
}

/** Where the focus was last, also if that has been disabled since, as a button is while its action runs. */
let last = document.body
addEventListener('focusin', ({ target }) => {
  last = target as HTMLElement
})
/** Where it is about to return to. */
let returning: HTMLElement | undefined
/**
 * Before something opens: what is returned brings them back. If they can't return to the very place, because it is
 * disabled, or a text field that would open a phone's keyboard, they go to what is around it.
 */
export function leaveFocus() {
  // what opens as something else closes leads back to where that was opened
  const place = returning ?? last
  const isText = place.matches('input, textarea')
  if (isText) place.blur()
  return () => {
    returning = place
    void nextTick(() => {
      returning = undefined
      if (!isText) place.focus({ preventScroll: true })
      if (place.parentElement) takeFocus(place.parentElement)
    })
  }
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

/**
 * Only who moves with the Tab key sees a frame around what has the focus. The browser also draws one after typing, on a
 * phone's own keyboard, too: whoever then went back found a button framed.
 */
export function frameForTabKey() {
  const { classList } = document.documentElement
  addEventListener('pointerdown', () => classList.add('tapped'), true)
  addEventListener('keydown', ({ key }) => key === 'Tab' && classList.remove('tapped'), true)
}
