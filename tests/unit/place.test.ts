import { expect, test, vi } from 'vitest'
import { findPosition } from '@/platform/place'

function browserWith(state: string, locate: (found: (at: object) => void, failed: () => void) => void) {
  const getCurrentPosition = vi.fn(locate)
  vi.stubGlobal('navigator', { permissions: { query: async () => ({ state }) }, geolocation: { getCurrentPosition } })
  return getCurrentPosition
}
const inParis = (found: (at: object) => void) => setTimeout(found, 0, { coords: { longitude: 2.35, latitude: 48.85 } })

test('the user is asked only by a caller that may ask, and once for callers at the same time', async () => {
  const locate = browserWith('prompt', inParis)
  await expect(findPosition({ ask: false })).rejects.toMatchObject({ reason: 'refused' })
  expect(locate).not.toHaveBeenCalled()
  await Promise.all([findPosition(), findPosition()])
  expect(locate).toHaveBeenCalledOnce()
})

test('a phone that never answers is given up on, and asked again the next time', async () => {
  vi.useFakeTimers()
  const locate = browserWith('granted', () => {})
  for (const times of [1, 2]) {
    const givenUp = expect(findPosition()).rejects.toMatchObject({ reason: 'unknown' })
    await vi.runAllTimersAsync()
    await givenUp
    expect(locate).toHaveBeenCalledTimes(times)
  }
  vi.useRealTimers()
})
