/**
 * In a browser the address shows the page, and the browser's back button is the back key. The browser holds one entry
 * a page, above a first one that catches the last way back. The stack decides; the entries follow it.
 */
export interface AddressSource {
  depth: () => number
  address: () => string
  /** The back button was pressed that many times. False: the user leaves the app. */
  onBack: (steps: number) => boolean
  /** Another address was typed. */
  onTyped: (address: string) => void
}

/** The address that the app was opened with. */
export const startAddress = location.hash.slice(1)

let source: AddressSource | undefined
let at: number = history.state?.at ?? 0
let moving = false

export function followAddress(of: AddressSource) {
  source = of
  if (!history.state) history.replaceState({ at }, '')
  addEventListener('popstate', ({ state }) => {
    if (moving) {
      moving = false
      at = state?.at ?? at
    } else if (!state) {
      at++
      history.replaceState({ at }, '')
      of.onTyped(location.hash.slice(1))
    } else {
      const steps = at - state.at
      at = state.at
      if (steps > 0 && !of.onBack(steps)) return history.back()
    }
    showAddress()
  })
}

/** Called after every change of the stack. */
export function showAddress() {
  if (!source || moving) return
  const depth = source.depth()
  if (at > depth) {
    moving = true
    return history.go(depth - at)
  }
  const shown = `#${source.address()}`
  while (at < depth) history.pushState({ at: ++at }, '', shown)
  history.replaceState({ at }, '', shown)
}
