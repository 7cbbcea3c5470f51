/*
 * Puts a made-up `navigator` in place and checks when `findPosition` turns to the browser, and how
 * a failure is told to the user's attendance page through `makeWhereabouts`. A caller with `ask:
 * false` gets nothing rather than cause a question.
 */
import { expect, test, vi } from 'vitest'
import { findPosition } from '@/platform/place'
import { makeWhereabouts } from '@/business/attendance/clock/whereabouts'

type Answer = (found: (at: object) => void, failed: (problem: object) => void) => void
function browserWith(permissions: object | undefined, answer: Answer) {
  const getCurrentPosition = vi.fn(answer)
  vi.stubGlobal('navigator', { onLine: true, permissions, geolocation: { getCurrentPosition } })
  return getCurrentPosition
}
const saying = (state: string) => ({ query: async () => ({ state }) })
/**
 * Answers in a later task and not at once, so that the second of two callers comes while the first
 * is still waiting.
 */
const inParis: Answer = (found) => setTimeout(found, 0, { coords: { longitude: 2.35, latitude: 48.85 } })

test.each([
  ['"prompt"', saying('prompt')],
  ['"denied"', saying('denied')],
  ['an error', { query: () => Promise.reject(new TypeError()) }],
  ['nothing', undefined],
])(
  'a browser that says %s is asked by a caller that may ask, and once for callers at the same time',
  async (_, says) => {
    const locate = browserWith(says, inParis)
    expect(await findPosition({ ask: false })).toBeUndefined()
    expect(locate).not.toHaveBeenCalled()
    await Promise.all([findPosition(), findPosition()])
    expect(locate).toHaveBeenCalledOnce()
  },
)

// In the Geolocation API, code 1 is a refused permission, 2 a position that can't be had and 3 a
// timeout. The code decides, not the state: "denied" with code 2 is still 'unknown'.
test.each([
  ['granted', 1, 'refused'],
  ['denied', 1, 'refused'],
  ['denied', 2, 'unknown'],
  ['prompt', 3, 'unknown'],
])(
  'where a browser says "%s", the error %i means "%s", also for a look that may not ask',
  async (state, code, reason) => {
    browserWith(saying(state), (_, failed) => failed({ code }))
    const where = makeWhereabouts()
    const day = { wificlockin: [], gpsclockin: [{}], attendancename: '', date: '', details: [], ahead: 0 }
    // The look that may not ask comes second, and has to leave the reason as the first one found
    // it.
    for (const ask of [true, false]) {
      await where.refresh(day, { ask })
      expect(where.facts.noPosition).toBe(reason)
    }
  },
)

test('a phone that never answers is given up on, and asked again the next time', async () => {
  // Must precede the search, or its time limit would run on the real clock.
  vi.useFakeTimers()
  const locate = browserWith(saying('granted'), () => {})
  for (const times of [1, 2]) {
    // The expectation is attached before the timers run; otherwise the promise would be rejected
    // with nobody listening.
    const givenUp = expect(findPosition()).rejects.toMatchObject({ reason: 'unknown' })
    await vi.runAllTimersAsync()
    await givenUp
    // The second round counts 2, so the attempt given up on doesn't hold later callers back.
    expect(locate).toHaveBeenCalledTimes(times)
  }
  vi.useRealTimers()
})
