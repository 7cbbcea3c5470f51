/** Keeps small things for the next start. What can't be read counts as absent. If the storage is full, nothing is kept. */
export const storage = {
  get<T>(key: string): T | undefined {
    try {
      return JSON.parse(localStorage.getItem(key)!) ?? undefined
    } catch {
      return undefined
    }
  },
  set(key: string, value: unknown) {
    try {
      localStorage.setItem(key, JSON.stringify(value))
    } catch (problem) {
      console.warn(`${key} was not stored`, problem)
    }
  },
  remove(key: string) {
    try {
      localStorage.removeItem(key)
    } catch {
      // a browser that blocks all cookies has kept nothing
    }
  },
  /**
   * Runs when another tab of the browser has changed or removed it. A page that lay in the browser's cache wasn't told:
   * there it runs as soon as the user comes back.
   */
  onOtherTab(key: string, run: () => unknown) {
    addEventListener('storage', (event) => {
      if (event.key === key || event.key === null) run()
    })
    addEventListener('pageshow', ({ persisted }) => {
      if (persisted) run()
    })
  },
}
