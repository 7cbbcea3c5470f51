import { expect, test, vi } from 'vitest'
import { send } from '@/platform/http'

const shell = vi.hoisted(() => ({ request: vi.fn(), device: { onPhone: true, system: 'android' } }))
vi.mock('@capacitor/core', () => ({ CapacitorHttp: shell }))
vi.mock('@/platform/device', () => shell.device)

test.each([
  ['android', 'application/json', '123', '123'],
  ['ios', 'application/json; charset=utf-8', '123', '123'],
  ['android', 'application/json', 123, 123],
  ['android', 'application/json', '名称\\"甲\\"', '名称"甲"'],
  ['ios', 'application/json', '名称"甲"', '名称"甲"'],
  ['ios', 'application/json', { id: 1 }, { id: 1 }],
  ['android', 'text/plain', '20260512001', '20260512001'],
  ['android', 'application/json', '', undefined],
])('on %s, %s that the shell hands over as %j is %j', async (system, type, data, meant) => {
  shell.device.system = system
  shell.request.mockResolvedValue({ status: 200, headers: { 'Content-Type': type }, data })
  const answer = await send({ url: 'https://service.test/api/x', method: 'GET', headers: {}, timeout: 5000 })
  expect(answer).toEqual({ statusCode: 200, data: meant, errMsg: 'request:ok' })
})
