/*
 * Tests the life of a session: refreshing, resuming, setting up after a sign-in, signing out, and
 * the people and portraits held along with it. Fetch is stubbed per test, while page changes and
 * alerts are replaced, so the reasons told to the user collect in one array. The stored account
 * shows whether the session survived.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { account, keepAccount, outLogin, type SessionInfo } from '@/util/session/account'
import { directory, face, keepDirectory, keepFaces, userpic } from '@/util/people/directory'
import { Failure, filehost } from '@/util/request'
import { reload, resumeSession, setLogin } from '@/util/session/session'

/**
 * vi.mock is moved above the imports, so the array its factory uses has to be created there as
 * well.
 */
const told = vi.hoisted(() => [] as string[])
vi.mock('@/platform/pages', () => ({ relaunch: async () => {} }))
vi.mock('@/platform/dialogs', async (own) => ({
  ...(await own<object>()),
  // Records the reason and resolves at once, as if the user had read it. The other dialogs stay
  // real.
  alert: async (_: string, reason: string) => told.push(reason),
}))
beforeEach(() => {
  told.length = 0
  return keepAccount({ token: 'present' } as SessionInfo)
})

// The last two columns list what is told by reload and by resumeSession. An empty list also means
// that the session stays: a 403 ends it at the start but not on a refresh, and an ended session
// ends it in both.
test.each([
  ['the sign-in page of a foreign network', 200, '<html>请先登录酒店网络</html>', [], []],
  ['a gateway that is down', 502, '<html>', [], []],
  ['a gateway that lets nobody in', 403, '', [], ['请求失败']],
  ['a service that is busy', 503, '{"message":"系统繁忙，请稍后再试"}', [], ['系统繁忙，请稍后再试']],
  ['a session that has ended', 200, '{"login":"已过期"}', ['已过期'], ['已过期']],
])('%s: what a refresh says before it ends the session, and what a start does', async (_, status, body, ...reasons) => {
  vi.stubGlobal('fetch', async () => new Response(body, { status }))
  for (const [at, refresh] of [reload, resumeSession].entries()) {
    await keepAccount({ token: 'present' } as SessionInfo)
    await expect(refresh()).rejects.toBeInstanceOf(Failure)
    // The sign-out may finish after the call has rejected, hence the waiting. Where nothing is
    // told, the token has to be there still.
    await vi.waitFor(() => expect(account.token).toBe(reasons[at].length ? undefined : 'present'))
    expect(told.splice(0)).toEqual(reasons[at])
  }
})

test('set-ups that still wait when the user signs out ask nothing more, and bring no session back', async () => {
  // Set by the stubbed fetch, which leaves the request open until the test chooses to answer it.
  let answer!: (response: Response) => void
  const fetch = vi.fn(() => new Promise<Response>((resolve) => (answer = resolve)))
  vi.stubGlobal('fetch', fetch)
  const first = setLogin({ token: 'first' } as SessionInfo)
  await vi.waitFor(() => expect(fetch).toHaveBeenCalled())
  const second = setLogin({ token: 'second' } as SessionInfo)
  // The sign-out comes while the first set-up waits for its answer and before the second has asked
  // anything. The late answer must not store "first" again, and the second must give up without a
  // request.
  await outLogin()
  answer(new Response('[]'))
  await Promise.all([first, second])
  expect(account.token).toBeUndefined()
  expect(fetch).toHaveBeenCalledOnce()
})

test('when a set-up fails, the people who are held stay, but not those of another enterprise', async () => {
  vi.stubGlobal('fetch', async () => new Response('', { status: 502 }))
  await keepAccount({ token: 'present', enterpriseid: 1 } as SessionInfo)
  const person = { id: 5, name: '孙浩然', departmentid: 1, path: '1', paths: '' }
  keepDirectory({ staff: [person], department: [] })
  keepFaces([{ id: 5, face: 'upload/face/5.svg' }])
  // The set-up fails after the session is accepted for the same enterprise, so the names and
  // portraits already held remain usable.
  await expect(setLogin({ token: 'renewed', enterpriseid: 1 } as SessionInfo)).rejects.toBeInstanceOf(Failure)
  expect(directory.staff).toMatchObject([{ name: '孙浩然' }])
  expect(face.format(5)).toContain('5.svg')
  // Enterprise 2 must not see the people of enterprise 1, even though no new directory could be
  // loaded; portraits fall back to the default.
  await expect(setLogin({ token: 'other', enterpriseid: 2 } as SessionInfo)).rejects.toBeInstanceOf(Failure)
  expect(directory.staff).toEqual([])
  expect(face.format(5)).toBe(userpic)
})

// No portrait and the service's own default path both give the app's default picture. Full
// addresses stay, and a path is joined to the file host without doubling the slash.
test.each([
  [null, userpic],
  ['/images/userpic.png', userpic],
  ['https://files.test/a.png', 'https://files.test/a.png'],
  ['/upload/a.png', `${filehost}upload/a.png`],
])('the portrait that the service names %j is at %s', (stored, address) => {
  expect(face.format(stored)).toBe(address)
})
