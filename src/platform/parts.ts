const pause = 30_000

/** Fetches code that the app needs without a tap of the user. If that fails, it tries again until it succeeds. */
export async function fetchPart<Part>(load: () => Promise<Part>): Promise<Part> {
  for (;;) {
    try {
      return await load()
    } catch {
      await new Promise((later) => setTimeout(later, pause))
    }
  }
}
