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

test.each([
  [200, { 'content-length': '0' }],
  [204, {}],
])('on ios, what its parser says about an empty answer (%i) is no answer', async (status, headers) => {
  shell.device.system = 'ios'
  const data = '未能读取数据，因为它的格式不正确。'
  shell.request.mockResolvedValue({ status, headers: { 'content-type': 'application/json', ...headers }, data })
  const answer = await send({ url: 'https://service.test/api/x', method: 'POST', headers: {}, timeout: 5000 })
  expect(answer).toEqual({ statusCode: status, data: undefined, errMsg: 'request:ok' })
})
