/*
 * Follows uploads from `startUpload` to their reports, with the service, the storage and the clock
 * replaced. `serve` sets the answers and records each address in `asked`, `reportsOf` collects
 * what the callbacks tell, and `until` moves the clock on. Set the answers before starting an
 * upload, as requests go out on their own from then on.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { notice } from '@/platform/dialogs'
import { uploadFile } from '@/platform/transfer'
import { keepAccount, type SessionInfo } from '@/util/session/account'
import { startUpload, type UploadSource } from '@/util/files/upload'

vi.mock('@/platform/transfer')

let asked: URL[]
/** The service answers by the last word of the address; undefined is no answer. */
function serve(answers: Record<string, () => object | undefined>) {
  vi.stubGlobal('fetch', async (address: string) => {
    asked.push(new URL(address))
    const body = answers[asked.at(-1)!.pathname.split('/').at(-1)!]()
    return body ? Response.json(body) : Promise.reject(new Error('offline'))
  })
}
function reportsOf(sources: UploadSource[], folder?: number) {
  const reports: (number | string)[] = []
  startUpload(sources, {
    folder,
    onProgress: ({ progress }) => reports.push(progress),
    onSuccess: ({ realpath }) => reports.push(realpath),
    onFail: ({ source }) => reports.push(`${source.name} failed`),
  })
  // The array is returned while the upload still runs and goes on filling, so tests wait for its
  // length.
  return reports
}
const enter = (enterpriseid: number, id = 1) =>
  keepAccount({ token: `for ${enterpriseid}`, enterpriseid, id } as SessionInfo)
const ticket = () => ({ host: 'http://storage.test', uptoken: 't', key: 'k' })
const copy = () => ({ name: '手册.pdf', path: 'upload/1.pdf' })

beforeEach(() => {
  asked = []
  notice.value = undefined
  // Only the timeouts are replaced; promises settle as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  return enter(1)
})
afterEach(() => void vi.useRealTimers())
/** Lets time pass, a second at a time, until that holds. */
async function until(holds: () => boolean) {
  // There is no limit here: a condition that never holds runs into the test's timeout.
  while (!holds()) await vi.advanceTimersByTimeAsync(1000)
}

test('a copy of a disk file is asked for until it is ready; a lost answer is passed over in silence', async () => {
  // One entry for each poll: no answer, not ready, ready.
  const polls = [undefined, { ok: false }, { ok: true }]
  serve({ netToWeb: copy, CheckNetToWebFile: () => polls.shift() })
  const reports = reportsOf([{ id: 7, name: '手册.pdf' }])
  await until(() => reports.length === 3)
  expect(reports).toEqual([0, 50, 'http://app.test/upload/1.pdf'])
  expect(asked.map(({ search }) => search).slice(0, 2)).toEqual([
    '?fileId=7',
    '?path=http%3A%2F%2Fapp.test%2Fupload%2F1.pdf',
  ])
  expect(notice.value).toBeUndefined()
})

test('a copy that never gets ready fails in the end', async () => {
  serve({ netToWeb: copy, CheckNetToWebFile: () => ({ ok: false }) })
  const reports = reportsOf([{ id: 7, name: '手册.pdf' }])
  // The bound on requests ends the wait if polling never gives up, so the test fails at its
  // expectation and doesn't hang.
  await until(() => reports.includes('手册.pdf failed') || asked.length > 1000)
  expect(reports.at(-1)).toBe('手册.pdf failed')
})

test.each([
  ['no answer', { errMsg: '' }],
  ['a refusal', { statusCode: 413, data: { url: 'k' }, errMsg: '' }],
  ['an answer without the stored name', { statusCode: 200, data: {}, errMsg: '' }],
])('the storage gives %s: the upload has failed', async (_, answer) => {
  serve({ upload: ticket })
  vi.mocked(uploadFile).mockResolvedValue(answer)
  const reports = reportsOf([new File(['abc'], 'a&b #1%.txt')], 0)
  await until(() => reports.length === 2)
  expect(reports).toEqual([0, 'a&b #1%.txt failed'])
  // Folder 0 is sent as -1, and the special characters of the name must come through the address
  // intact.
  expect([...asked[0].searchParams].join(' ')).toBe('dirid,-1 filename,a&b #1%.txt size,3')
})

test('who signs in while files wait for their turn neither gets them nor is told of them', async () => {
  serve({ upload: ticket })
  // Holds the function that ends each running upload, so the test decides when a file is done.
  const running: (() => void)[] = []
  vi.mocked(uploadFile).mockImplementation(async ({ file }) => {
    await new Promise<void>((end) => running.push(end))
    // For `d` the address is false, which counts as a failure despite status 200.
    return { statusCode: 200, data: { url: file.name !== 'd' && file.name }, errMsg: '' }
  })
  const reports = reportsOf(
    [...'abcd'].map((name) => new File([name], name)),
    5,
  )
  // Three files upload at a time, so `d` waits although its ticket has been asked for.
  await until(() => running.length === 3)
  expect(asked).toHaveLength(4) // a folder's id means another folder in another enterprise
  await enter(1, 2)
  running.forEach((end) => end())
  // The fourth still goes up after another person has signed in, but its outcome is held back.
  await until(() => running.length === 4)
  running[3]()
  await enter(2)
  expect([reports.filter(Boolean), notice.value]).toEqual([[], undefined])
  await enter(1)
  // Four starts at 0 and four outcomes make 8. The outcomes are told only once the first person is
  // back in the first enterprise.
  await until(() => reports.length === 8)
  expect(reports.filter(Boolean).sort()).toEqual(['a', 'b', 'c', 'd failed'])
  expect(notice.value?.text).toBe('“d”上传失败')
})
