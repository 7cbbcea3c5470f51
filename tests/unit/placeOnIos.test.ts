/*
 * Lets a first search for a position fail and expects the next one to succeed, with the phone's
 * plugin replaced by one that falls silent after a failure. The replacement is made in
 * `vi.hoisted`, because `vi.mock` is moved above the imports and needs it there.
 */
import { expect, test, vi } from 'vitest'
import { findPosition } from '@/platform/place'

/** The plugin listens for positions until the first failure, and again after `clearWatch`. */
const plugin = vi.hoisted(() => {
  let listens = true
  let found = false
  return {
    getCurrentPosition: () =>
      new Promise((resolve, reject) => {
        // Leaves the promise open for good, so the second search only gets a position if
        // `clearWatch` was called after the failure.
        if (!listens) return
        if (found) return resolve({ coords: { longitude: 2.35, latitude: 48.85, accuracy: 3000 } })
        listens = false
        found = true // next time
        reject(new Error('OS-PLUG-GLOC-0002'))
      }),
    clearWatch: async () => void (listens = true),
  }
})
vi.mock('@capacitor/geolocation', () => ({ Geolocation: plugin }))
vi.mock('@/platform/device', () => ({ onPhone: true, system: 'ios' }))
vi.mock('@/platform/phone/phonePlugin', () => ({ phone: { placeAccess: async () => ({ access: 'granted' }) } }))

test('a position is found after one that was not', async () => {
  await expect(findPosition()).rejects.toMatchObject({ reason: 'unknown' })
  vi.useFakeTimers()
  const place = findPosition()
  // Keeps a rejection from counting as unhandled while the timers run; the `await` below still
  // meets it.
  place.catch(() => {})
  await vi.runAllTimersAsync()
  vi.useRealTimers()
  expect(await place).toEqual({ longitude: 2.35, latitude: 48.85, accuracy: 3000 })
})
