/*
 * Checks how a file's path, size and stored name are turned into what the app shows, fetches or
 * stores. Most cases call pure functions; the last group replaces fetch to see which content type
 * is kept for a file read on a phone.
 */
import { expect, test, vi } from 'vitest'
import { plainName } from '@/platform/files'
import { readUri } from '@/platform/phone/filesOnPhone'
import { fileUrl, formatSize, getFileExt, getInfo, sizeText } from '@/util/files/file'

// The extension is whatever follows the last dot of the whole path, hence '05/报告', while the name
// starts after the last slash or backslash.
test.each([
  ['现场.JPG', 'JPG', 'img', '现场.JPG'],
  ['/data/2026.05/报告', '05/报告', 'other', '报告'],
  ['C:\\合同\\框架协议.docx', 'docx', 'doc', '框架协议.docx'],
  ['README', '', 'other', 'README'],
  [null, '', 'other', ''],
  ['a.jpg.zip', 'zip', 'other', 'a.jpg.zip'],
])('what kind of file %s is', (path, ext, type, name) => {
  // getInfo keeps the case of the extension, getFileExt lowers it.
  expect(getInfo(path)).toEqual({ ext, type, name, ispic: type === 'img' })
  expect(getFileExt(path)).toBe(ext.toLowerCase())
})

test('sizes are rounded to two places and change their unit at 1024', () => {
  const sizes = {
    0: '0B',
    1023: '1023B',
    1024: '1KB',
    1152: '1.13KB',
    1536: '1.5KB',
    1048575: '1024KB',
    1048576: '1MB',
  }
  // The keys arrive as text. 1152 / 1024 is 1.125, shown as 1.13; 1048575 stays in KB because the
  // unit is chosen before rounding.
  for (const [bytes, text] of Object.entries(sizes)) expect(formatSize(bytes)).toBe(text)
  // formatSize has no text for a gigabyte, whereas sizeText does and passes on sizes that are
  // already written out.
  expect([2 ** 30, '12.9', 'x'].map(formatSize)).toEqual(['', '12B', '0B'])
  expect(['1.8MB', '208K', 2048, '', 2 ** 30].map(sizeText)).toEqual(['1.8MB', '208K', '2KB', '', '1GB'])
})

test('a stored name lies below the file host unless it is a whole address', () => {
  expect(fileUrl({ savename: 'upload/1.png' })).toBe('http://app.test/upload/1.png')
  expect(fileUrl({ savename: 'https://files.test/2.png' })).toBe('https://files.test/2.png')
  // A url, where there is one, wins over the stored name.
  expect(fileUrl({ savename: 'upload/3.png', url: 'https://files.test/3.png' })).toBe('https://files.test/3.png')
})

test('any name can be stored on a phone, and keeps its extension', () => {
  expect(plainName('../报价#1 "50%".pdf')).toBe('__报价_1 _50__.pdf')
  expect(plainName('')).toBe('_')
  const long = plainName(`${'附'.repeat(200)}.docx`)
  expect(long).toMatch(/^附+\.docx$/)
  // The limit is in bytes: 200 of these characters take 600 in UTF-8, so the stem is cut and the
  // extension kept.
  expect(new TextEncoder().encode(long).length).toBeLessThan(230)
})

// The served type text/html is dropped for a name without an extension and kept for one that ends
// in .html.
test.each([
  ['README', 'text/html', ''],
  ['index.html', 'text/html', 'text/html'],
])("a phone's own %s, served as %s, is of the type %j", async (name, served, type) => {
  vi.stubGlobal('fetch', async () => new Response('content', { headers: { 'Content-Type': served } }))
  expect(await readUri(`file:///storage/${name}`, name)).toMatchObject({ name, type })
})
