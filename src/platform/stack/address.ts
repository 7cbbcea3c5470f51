import { ref, shallowRef, watch } from 'vue'

/** What the browser needs to open a page again. */
export interface PageAddress {
  address: string
  /** The records that the app has handed to the page. Undefined if the address comes from a link. */
  given?: object
}
export interface AddressSource {
  /** How many presses of the back key the app handles itself. */
  waysBack: () => number
  /** The page that the address is to show. */
  current: () => PageAddress
  /** The user has pressed the back button. Returns false if this leaves the app. */
  onBack: () => boolean
  /** The user has typed an address or followed a link. */
  onVisit: (page: PageAddress) => void
}

/** The records of the page on top. The next page replaces them, so none are left after signing out. */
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

/** The page that the browser's address names, such as "/pages/news/news". Anybody may have written something else there. */
const asked = () => /^#(\/pages\/.*)/.exec(location.hash)?.[1] ?? ''

/** Some browsers open a page again, but have lost its records. Then it counts as a link. */
function givenBefore() {
  const names: string[] | undefined = history.state?.given
  const given = records.get()
  return names?.every((name) => name in given) ? given : undefined
}

/** The page that the browser asks for before the user is in. It is emptied once that page has been opened. */
export const askedPage = shallowRef<PageAddress>({ address: asked(), given: givenBefore() })

/** The user and enterprise that the address belongs to. */
let owner: string | undefined = history.state?.owner
/** In another enterprise the ids of the address mean other records, so the page asked for is forgotten. */
export function ownAddress(by: string) {
  if (owner && owner !== by) askedPage.value = { address: '' }
  owner = by
}

/**
 * In a browser the address shows the page, and the browser's back button works as the back key. For each press that the
 * app handles itself, the browser's history needs an entry. Entries are never removed, but used again: removing one takes
 * time, and the user may press the button meanwhile. `given` in an entry means that the app has shown the page there, and
 * names the records that the page had. A link can't write it.
 */
export function followAddress({ waysBack, current, onBack, onVisit }: AddressSource) {
  // a copied tab remembers its position, but has fewer entries
  let at = Math.min(history.state?.at ?? 0, history.length - 1)
  let stored: object | undefined
  /** Since the last press there was no tap and no Enter. An entry that is added now would let the next press leave the app. */
  const pressed = ref(false)
  const goOn = () => void (pressed.value = false)
  addEventListener('click', goOn, true)
  addEventListener('keydown', ({ key }) => key === 'Enter' && goOn(), true)

  function show() {
    const { address, given } = current()
    if (given && given !== stored) records.set((stored = given))
    const entry = () => ({ at, owner, given: given && Object.keys(given) })
    if (pressed.value || at >= waysBack()) return history.replaceState(entry(), '', `#${address}`)
    while (at < waysBack()) {
      at++
      history.pushState(entry(), '', `#${address}`)
    }
  }
  watch([waysBack, current, pressed], show)

  addEventListener('popstate', ({ state }) => {
    if (state && 'at' in state) {
      const presses = at - state.at
      at = state.at
      pressed.value = true
      // to leave the app, go back past its first entry
      for (let press = 0; press < presses; press++) if (!onBack()) return history.go(-at || -1)
    } else {
      at++
      onVisit({ address: asked(), given: state?.given && {} })
    }
    show()
  })
}
