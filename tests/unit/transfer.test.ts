/*
 * Checks that a download on a phone yields no file when a web page arrives under a name that
 * promises something else. The phone's download is replaced by one that returns `content`, which
 * each case sets before the call.
 */
import { expect, test, vi } from 'vitest'
import { downloadFile } from '@/platform/transfer'

let content = ''
vi.mock('@/platform/device', async (original) => ({ ...(await original<object>()), onPhone: true }))
vi.mock('@/platform/phone/filesOnPhone', () => ({ download: async () => new Blob([content]) }))

test.each([
  ['合同.pdf', '\n<!DOCTYPE html><title>维护中</title>', false],
  ['合同.pdf', '%PDF-1.7', true],
  ['官网首页.html', '<!DOCTYPE html>', true],
  ['工资表.xls', '<html xmlns:x="urn:schemas-microsoft-com:office:excel">', true],
  ['标志.svg', '<svg xmlns="http://www.w3.org/2000/svg">', true],
  ['空白.txt', '', true],
])('a phone, which is not told the type, takes a web page for no file: %s with %s', async (name, begins, arrives) => {
  content = begins
  const file = await downloadFile({ url: 'https://files.test/upload/5f3a', name })
  expect(await file?.text()).toBe(arrives ? begins : undefined)
})
