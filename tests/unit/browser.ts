/** What the rules under test find of a browser when they run without one. */
const stored = new Map<string, string>()
Object.assign(globalThis, {
  location: new URL('http://app.test/'),
  history: { state: null },
  navigator: { onLine: true },
  localStorage: {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => stored.set(key, value),
    removeItem: (key: string) => stored.delete(key),
  },
})
