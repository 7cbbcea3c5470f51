import { beforeEach, expect, test, vi } from 'vitest'
import { account, keepAccount, outLogin, type SessionInfo } from '@/util/session/account'
import { directory, face, keepDirectory, keepFaces, userpic } from '@/util/people/directory'
import { Failure, filehost } from '@/util/request'
import { reload, setLogin } from '@/util/session/session'

vi.mock('@/platform/pages', () => ({ relaunch: async () => {} }))
beforeEach(() => keepAccount({ token: 'present' } as SessionInfo))

test.each([
  ['the sign-in page of a foreign network', 200, '<html>请先登录酒店网络</html>', 'present'],
  ['a gateway that is down', 502, '<html>', 'present'],
  ['a token that is not accepted', 401, '', undefined],
  ['a session that has ended', 200, '{"login":"已过期"}', undefined],
])('a refresh answered by %s', async (_, status, body, token) => {
  vi.stubGlobal('fetch', async () => new Response(body, { status }))
  await expect(reload()).rejects.toBeInstanceOf(Failure)
  expect(account.token).toBe(token)
})

test('set-ups that still wait when the user signs out ask nothing more, and bring no session back', async () => {
  let answer!: (response: Response) => void
  const fetch = vi.fn(() => new Promise<Response>((resolve) => (answer = resolve)))
  vi.stubGlobal('fetch', fetch)
  const first = setLogin({ token: 'first' } as SessionInfo)
  await vi.waitFor(() => expect(fetch).toHaveBeenCalled())
  const second = setLogin({ token: 'second' } as SessionInfo)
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
  await expect(setLogin({ token: 'renewed', enterpriseid: 1 } as SessionInfo)).rejects.toBeInstanceOf(Failure)
  expect(directory.staff).toMatchObject([{ name: '孙浩然' }])
  expect(face.format(5)).toContain('5.svg')
  await expect(setLogin({ token: 'other', enterpriseid: 2 } as SessionInfo)).rejects.toBeInstanceOf(Failure)
  expect(directory.staff).toEqual([])
  expect(face.format(5)).toBe(userpic)
})

test.each([
  [null, userpic],
  ['/images/userpic.png', userpic],
  ['https://files.test/a.png', 'https://files.test/a.png'],
  ['/upload/a.png', `${filehost}upload/a.png`],
])('the portrait that the service names %j is at %s', (stored, address) => {
  expect(face.format(stored)).toBe(address)
})
