import { ref, watch } from 'vue'

export interface AddressSource {
  /** So many presses of the back key does the app answer before it is left. */
  waysBack: () => number
  address: () => string
  /** The back button was pressed. False: the user leaves the app. */
  onBack: () => boolean
  /** Another address was typed. */
  onTyped: (address: string) => void
}

/** The address that the app was opened with, until it has been followed: its ids belong to the first session. */
export const startAddress = ref(location.hash.slice(1))

/** Whose the address is. The browser remembers it, for a tab that it loads again after a long time. */
let owner: string | undefined = history.state?.owner
/** The ids in an address mean something else to another owner. */
export function ownAddress(by: string) {
  if (owner && owner !== by) startAddress.value = ''
  owner = by
}

/**
 * In a browser the address shows the page, and the browser's back button is the back key. The browser holds an entry for
 * each press that the app will answer. Entries that are no longer needed stay, and serve again: taking them away would
 * mean to wait for the browser, while the user may press the button.
 */
export function followAddress({ waysBack, address, onBack, onTyped }: AddressSource) {
  // a copied tab can know its place without having the entries below it
  let at = Math.min(history.state?.at ?? 0, history.length - 1)

  function show() {
    const url = `#${address()}`
    if (at >= waysBack()) history.replaceState({ at, owner }, '', url)
    while (at < waysBack()) history.pushState({ at: ++at, owner }, '', url)
  }
  watch([waysBack, address], show)

  addEventListener('popstate', ({ state }) => {
    if (state) {
      const presses = at - state.at
      at = state.at
      // out of the app leads the way past the first entry
      for (let press = 0; press < presses; press++) if (!onBack()) return history.go(-at || -1)
    } else {
      at++
      onTyped(location.hash.slice(1))
    }
    show()
  })
}
