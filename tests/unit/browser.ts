/** What the rules under test find of a browser when they run without one. */
const stored = new Map<string, string>()
const found = {
  location: new URL('http://app.test/'),
  history: { state: null },
  navigator: { onLine: true },
  localStorage: {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => stored.set(key, value),
    removeItem: (key: string) => stored.delete(key),
  },
}
// Node.js has some of them itself, and lets nobody assign them
for (const [name, value] of Object.entries(found))
  Object.defineProperty(globalThis, name, { value, configurable: true, writable: true })
