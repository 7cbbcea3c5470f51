/** Small things that outlive the app. A record that can't be read counts as absent; a full store keeps nothing more. */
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
  remove: (key: string) => localStorage.removeItem(key),
  /** Another tab of the browser has stored it anew, or removed it. */
  onOtherTab: (key: string, run: () => unknown) =>
    addEventListener('storage', (event) => {
      if (event.key === key || event.key === null) run()
    }),
}
