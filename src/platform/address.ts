import { shallowRef, watch } from 'vue'

/** Where a page can be found again. */
export interface Place {
  address: string
  /** The whole records that the app's own code has handed to the page. Absent: a link leads there. */
  given?: object
}
export interface AddressSource {
  /** How many presses of the back key the app handles itself. */
  waysBack: () => number
  place: () => Place
  /** The back button was pressed. False: the user leaves the app. */
  onBack: () => boolean
  /** The browser asks for another page. */
  onVisit: (place: Place) => void
}

/** They last as long as the browser's tab, and leave it with the page: nobody finds them there after signing out. */
const records = {
  get(): object {
    try {
      return JSON.parse(sessionStorage.getItem('given')!) ?? {}
    } catch {
      return {}
    }
  },
  set(given: object) {
    try {
      sessionStorage.setItem('given', JSON.stringify(given))
    } catch (problem) {
      console.warn('What a page was given was not stored', problem)
    }
  },
}

/** What the browser wants to see first, until it has been followed. */
export const startPlace = shallowRef<Place>({
  address: location.hash.slice(1),
  given: history.state?.given && records.get(),
})

/** Whose the address is. The browser remembers it, for a tab that it loads again after a long time. */
let owner: string | undefined = history.state?.owner
/** The ids in an address mean something else to another owner. */
export function ownAddress(by: string) {
  if (owner && owner !== by) startPlace.value = { address: '' }
  owner = by
}

/**
 * In a browser the address shows the page, and the browser's back button is the back key. The browser holds an entry for
 * each press that the app will answer. Entries that are no longer needed stay, and serve again: taking them away would
 * mean to wait for the browser, while the user may press the button. An entry says `given` once the app has shown the page
 * there. No link can write that.
 */
export function followAddress({ waysBack, place, onBack, onVisit }: AddressSource) {
  // a copied tab can know its place without having the entries below it
  let at = Math.min(history.state?.at ?? 0, history.length - 1)
  let stored: object | undefined

  function show() {
    const { address, given } = place()
    if (given && given !== stored) records.set((stored = given))
    const entry = () => ({ at, owner, given: given && {} })
    if (at >= waysBack()) history.replaceState(entry(), '', `#${address}`)
    while (at < waysBack()) {
      at++
      history.pushState(entry(), '', `#${address}`)
    }
  }
  watch([waysBack, place], show)

  addEventListener('popstate', ({ state }) => {
    if (state && 'at' in state) {
      const presses = at - state.at
      at = state.at
      // out of the app leads the way past the first entry
      for (let press = 0; press < presses; press++) if (!onBack()) return history.go(-at || -1)
    } else {
      at++
      onVisit({ address: location.hash.slice(1), given: state?.given })
    }
    show()
  })
}
