const pause = 30_000

/** Fetches a part of the app that nobody taps for. Without network it is asked for again until it comes. */
export async function fetchPart<Part>(load: () => Promise<Part>): Promise<Part> {
  for (;;) {
    try {
      return await load()
    } catch {
      await new Promise((later) => setTimeout(later, pause))
    }
  }
}
