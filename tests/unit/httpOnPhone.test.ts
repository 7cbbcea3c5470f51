/*
 * Checks that send gives the same answer on both phone systems, although their native shells hand
 * over response bodies differently. The shell, the plugin and the device module are replaced, and
 * each case sets the system and the raw response on the shared shell object before it calls send.
 */
import { expect, test, vi } from 'vitest'
import { send } from '@/platform/http'

const complaint = '未能读取数据，因为它的格式不正确。'
/**
 * vi.mock is moved above the imports, so what its factories use has to be hoisted too.
 */
const shell = vi.hoisted(() => ({ request: vi.fn(), device: { onPhone: true, system: 'android' } }))
vi.mock('@capacitor/core', () => ({
  CapacitorHttp: shell,
  // The text is read when emptyJson is called, not when the factory runs, so it need not be
  // hoisted.
  registerPlugin: () => ({ emptyJson: async () => ({ text: complaint }) }),
}))
vi.mock('@/platform/device', () => shell.device)

// Under JSON, Android leaves the quotes of a text escaped while iOS has already resolved them. A
// text of digits stays a text and a number a number. The parser's complaint means an empty answer
// just on iOS and under a JSON type.
test.each([
  ['android', 'application/json', '123', '123'],
  ['ios', 'application/json; charset=utf-8', '123', '123'],
  ['android', 'application/json', 123, 123],
  ['android', 'application/json', '名称\\"甲\\"', '名称"甲"'],
  ['ios', 'application/json', '名称"甲"', '名称"甲"'],
  ['ios', 'application/json', { id: 1 }, { id: 1 }],
  ['android', 'text/plain', '20260512001', '20260512001'],
  ['android', 'application/json', '', undefined],
  // what the parser says about an empty answer
  ['ios', 'application/json', complaint, undefined],
  ['ios', 'text/plain', complaint, complaint],
])('on %s, %s that the shell hands over as %j is %j', async (system, type, data, meant) => {
  shell.device.system = system
  shell.request.mockResolvedValue({ status: 200, headers: { 'Content-Type': type }, data })
  const answer = await send({ url: 'https://service.test/api/x', method: 'GET', headers: {}, timeout: 5000 })
  expect(answer).toEqual({ statusCode: 200, data: meant, errMsg: 'request:ok' })
})

// On iOS a content-length of 1532 shows that the body was not empty, so the same complaint now
// means failure. The Android page starts with a byte order mark, which must not hide the markup.
test.each([
  ['android', {}, '\ufeff<!DOCTYPE html>\n<title>502</title>'],
  // the parser says the same of an empty answer and of a web page
  ['ios', { 'content-length': '1532' }, complaint],
])('on %s, a web page that calls itself JSON is no answer', async (system, headers, data) => {
  shell.device.system = system
  shell.request.mockResolvedValue({ status: 200, headers: { ...headers, 'content-type': 'application/json' }, data })
  const answer = await send({ url: 'https://service.test/api/x', method: 'POST', headers: {}, timeout: 5000 })
  // toEqual allows no status or data beside the message.
  expect(answer).toEqual({ errMsg: expect.stringContaining('request:fail') })
})
