/**
 * What tsconfig.json allows, but Chromium 90 and iOS 15 lack. Many phones have no newer web view. Only they load this
 * file.
 */
import 'core-js/es/array/at'
import 'core-js/es/array/find-last'
import 'core-js/es/array/find-last-index'
import 'core-js/es/array/to-reversed'
import 'core-js/es/array/to-sorted'
import 'core-js/es/array/to-spliced'
import 'core-js/es/array/with'
import 'core-js/es/object/has-own'
import 'core-js/es/string/at'
import 'core-js/stable/structured-clone'

AbortSignal.prototype.throwIfAborted ??= function (this: AbortSignal) {
  if (this.aborted) throw new DOMException('Aborted', 'AbortError')
}

// Without the property, Vue writes inert="false", which makes an element inert, too.
Object.defineProperty(HTMLElement.prototype, 'inert', {
  configurable: true,
  get(this: HTMLElement) {
    return this.hasAttribute('inert')
  },
  set(this: HTMLElement, on: boolean) {
    this.toggleAttribute('inert', on)
  },
})

// iOS before 15.5 can't be kept from scrolling to what gets the focus: a page that still slides in would jump.
addEventListener(
  'scroll',
  ({ target }) => {
    if (target instanceof Element && target.matches('#app, .over')) target.scrollTo(0, 0)
  },
  true,
)
