import { afterEach, beforeEach, expect, test, vi } from 'vitest'

const phone = vi.hoisted(() => ({
  calls: [] as string[],
  /** Why the service refuses everything, if it does. */
  down: '',
  hasPosition: true,
  atWork: true,
  switchedOn: true,
  toast: vi.fn(),
}))
vi.mock('@/platform/dialogs', async (own) => ({ ...(await own<object>()), toast: phone.toast }))
vi.mock('@/platform/push', () => ({ clientId: () => 'client', notify: () => {} }))
vi.mock('@/platform/network', () => ({ networkType: async () => 'cellular' }))
vi.mock('@/platform/deviceId', () => ({ deviceId: async () => 'phone' }))
vi.mock('@/platform/place', () => ({
  NoPosition: class extends Error {},
  addressOf: async () => '文三路',
  findPosition: async () => (phone.hasPosition ? { longitude: 120, latitude: 30 } : Promise.reject(new Error())),
}))
vi.mock('@/platform/http', () => ({
  async send({ url }: { url: string }) {
    const call = new URL(url).pathname.split('/').at(-1)!
    phone.calls.push(call)
    if (phone.down) return { statusCode: 503, data: { message: phone.down } }
    const answers: Record<string, unknown> = {
      MyClockInSetData: {
        clockgo: phone.switchedOn ? '极速打卡' : '关闭',
        gostart: 'a',
        gostartstr: ['a'],
        goend: 'a',
        goendstr: ['a'],
      },
      toDaysRecord: {
        date: '2026-05-12 08:00:00',
        gpsclockin: [{}],
        details: [{ id: 1, start: '09:00', end: '18:00' }],
      },
      CheckGPS: phone.atWork,
    }
    return { statusCode: 200, data: answers[call] ?? {} }
  },
}))

let account: { token: string; id: number }
beforeEach(async () => {
  Object.assign(phone, { calls: [], down: '', hasPosition: true, atWork: true, switchedOn: true })
  phone.toast.mockClear()
  vi.resetModules()
  const [session, { check }] = await Promise.all([
    import('@/util/session/account'),
    import('@/business/attendance/autoClockIn'),
  ])
  account = Object.assign(session.account, { token: 'token', id: 1 })
  vi.stubGlobal('document', new EventTarget())
  vi.useFakeTimers({ now: new Date('2026-05-12T08:00:00+08:00') })
  check()
}, 60_000)
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})
const minutes = (count: number) => vi.advanceTimersByTimeAsync(count * 60_000)
const count = (call: string) => phone.calls.filter((made) => made === call).length

test('a position that was last read over two minutes ago signs nothing', async () => {
  phone.atWork = false
  await minutes(1)
  phone.hasPosition = false
  await minutes(2)
  phone.atWork = true
  await minutes(5)
  expect(count('WAPSign')).toBe(0)
  phone.hasPosition = true
  await minutes(1)
  expect(count('WAPSign')).toBe(1)
})

test('a failure that repeats is shown once', async () => {
  phone.down = '系统维护中'
  await minutes(3)
  expect(phone.toast.mock.calls).toEqual([['系统维护中']])
  expect(count('MyClockInSetData')).toBe(3)
})

test('switched off, it asks again only for another user, or on another day', async () => {
  phone.switchedOn = false
  await minutes(5)
  expect(phone.calls).toHaveLength(1)
  account.id = 2
  await minutes(5)
  expect(phone.calls).toHaveLength(2)
  await minutes(24 * 60)
  expect(phone.calls).toHaveLength(3)
})

test('coming back to the app ticks, but never twice at once', async () => {
  for (let i = 0; i < 3; i++) document.dispatchEvent(new Event('visibilitychange'))
  await minutes(0)
  expect(phone.calls).toEqual(['MyClockInSetData', 'toDaysRecord', 'CheckGPS', 'WAPSign'])
})
