/*
 * Drives the request helper with a stubbed global fetch: how addresses, bodies and headers are
 * built, how answers are read, and how refusals reach the user. A failed call rejects with a
 * Failure, and what the user sees is then read from two pieces of shared state, notice for passing
 * messages and questions for dialogs. Both are emptied before each test, and a session is stored,
 * since requests take their token from it. The later tests swap that session while a request is
 * under way.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { notice, questions } from '@/platform/dialogs'
import { storage } from '@/platform/storage'
import { account, keepAccount, type SessionInfo } from '@/util/session/account'
import { ajaxawait, ajaxopt, aloud, Failure, unwrap } from '@/util/request'

/**
 * Without a body the response is truly empty. With one it goes through JSON.stringify, so even a
 * plain string reaches the helper as valid JSON, in quotes.
 */
const answer = (status: number, body?: unknown) =>
  vi.stubGlobal('fetch', async () => new Response(body === undefined ? null : JSON.stringify(body), { status }))

// The promise of keepAccount is returned so that vitest waits until the session is stored before
// the test starts.
beforeEach(() => {
  notice.value = undefined
  questions.length = 0
  return keepAccount({ token: 'secret' } as SessionInfo)
})

test('addresses, bodies and headers', () => {
  // No method is named, so the data makes it a POST. The missing leading slash is supplied and the
  // query in the address stays. Undefined is left out of the body, while an empty text and false
  // are values and are sent.
  const post = ajaxopt({ url: 'api/fs/List?a=1', data: { Key: '', Id: undefined, on: false } })
  expect(post).toMatchObject({ url: 'http://app.test/api/fs/List?a=1', method: 'POST', body: '{"Key":"","on":false}' })
  expect(post.headers).toMatchObject({ Terminal: 'app', Authorization: 'Bearer secret' })
  expect(post.headers.ClientId).toBe(storage.get('clientid'))
  // For a GET the data joins the query, with "&" because the address has a "?" already. A space
  // must become %20, and "&" and "+" must be escaped, or the name would be cut off or read
  // differently.
  const get = ajaxopt({ url: '/api/View?Id=3', method: 'get', data: { name: '甲&乙 1+1', none: undefined } })
  expect(get.url).toBe('http://app.test/api/View?Id=3&name=%E7%94%B2%26%E4%B9%99%201%2B1')
  expect(get.body).toBeUndefined()
  // The token must not go to another host. The scheme in capitals shows that an absolute address
  // is recognised in either case.
  expect(ajaxopt({ url: 'HTTPS://elsewhere.test/x' }).headers).not.toHaveProperty('Authorization')
})

test.each(['', '/'])('the addresses that are settings may end in "%s"', async (end) => {
  vi.stubEnv('VITE_WEB_URL', `https://service.test${end}`)
  vi.stubEnv('VITE_FILE_HOST', `https://files.test/store${end}`)
  vi.stubEnv('VITE_SITE_URL', `https://site.test${end}`)
  vi.stubEnv('VITE_QRCODE_URL', `https://codes.test${end}`)
  // Runs also when an expectation fails, so the stubbed settings cannot leak into later tests.
  onTestFinished(() => void vi.unstubAllEnvs())
  // The settings are read while the module is evaluated. The stubs therefore come first, and the
  // reset makes the import below build a fresh copy instead of returning the one loaded at the
  // top.
  vi.resetModules()
  const built = await import('@/util/request')
  expect(built.ajaxopt({ url: '/api/List' }).url).toBe('https://service.test/api/List')
  // The file host keeps exactly one closing slash, as names are appended directly; the other two
  // end without one.
  expect(`${built.filehost}a.png`).toBe('https://files.test/store/a.png')
  expect([built.siteUrl, built.qrHost]).toEqual(['https://site.test', 'https://codes.test'])
})

// Of several texts by field the first is shown. Where no text can be found the general one stands
// in, and 201 counts as a refusal because only 200 is accepted here.
test.each([
  ['a text', 503, { message: '库存不足' }, '库存不足'],
  ['texts by field', 503, { message: { Name: '名称重复', Tel: '电话有误' } }, '名称重复'],
  ['nothing said', 503, {}, '请求失败'],
  ['an empty record', 503, { message: {} }, '请求失败'],
  ['another success', 201, { id: 1 }, '请求失败'],
  ['a page of some proxy', 502, '<html>', '请求失败'],
])('a refusal with %s is shown once, and rejects', async (_, status, body, shown) => {
  answer(status, body)
  await expect(ajaxawait({ url: '/x' })).rejects.toBeInstanceOf(Failure)
  expect(notice.value?.text).toBe(shown)
  notice.value = undefined
  // A quiet call leaves the notice alone, but its Failure still carries the status and the text
  // for the caller to use.
  await expect(ajaxawait({ url: '/x', quiet: true })).rejects.toMatchObject({ statusCode: status, message: shown })
  expect(notice.value).toBeUndefined()
})

// The second column tells whether the request may have been carried out although no result came.
// That holds for a broken line, 502 and 504, but not when the service itself answered, when a
// foreign page came with 200, or when the phone was offline to begin with.
test.each([
  ['the line breaks', true, undefined],
  ['a gateway gives up', true, 504],
  ['a gateway finds no service', true, 502],
  ['the service refuses', false, 503],
  ['the service fails', false, 500],
  ['a guest network wants a sign-in', false, 200],
  ['the phone has no network', false, undefined, { onLine: false }],
])('while something is stored, %s: it may be there is %s', async (_, maybe, status, phone = { onLine: true }) => {
  vi.stubGlobal('navigator', phone)
  // A row without a status stands for a lost connection, which fetch reports by throwing a
  // TypeError.
  vi.stubGlobal('fetch', async () => {
    if (!status) throw new TypeError('Failed to fetch')
    return new Response('<html>', { status })
  })
  const asked = () => questions.map(({ text, cancelText }) => [text, cancelText])
  await expect(ajaxawait({ url: '/x', stores: true })).rejects.toBeInstanceOf(Failure)
  // With "stores", an uncertain outcome opens one dialog without a cancel text and leaves the
  // notice empty; a certain failure gives the ordinary notice.
  expect([notice.value?.text, asked()]).toEqual(
    maybe ? [undefined, [['没有收到结果，可能已成功，请先核对', undefined]]] : ['请求失败', []],
  )
  questions.length = 0
  // Without "stores" the doubt is only recorded on the Failure, and the user sees the ordinary
  // notice.
  await expect(ajaxawait({ url: '/x' })).rejects.toMatchObject({ mayHaveArrived: maybe })
  expect([notice.value?.text, asked()]).toEqual(['请求失败', []])
})

test('the end of a session is told once, whoever asked and however quietly', async () => {
  answer(503, { message: { login: '已在其他设备登录' } })
  // Three calls meet the same ended session, one of them quiet. allSettled waits for them without
  // failing on a rejection, so the single question is counted after the last one.
  await Promise.allSettled([ajaxawait({ url: '/a', quiet: true }), ajaxawait({ url: '/b' }), ajaxawait({ url: '/c' })])
  expect(questions.map(({ title, text, cancelText }) => [title, text, cancelText])).toEqual([
    ['提示', '已在其他设备登录', undefined],
  ])
  expect(notice.value).toBeUndefined()
  expect(account.token).toBe('secret') // until the user has read it
})

test('a late refusal of a former session does not end the present one', async () => {
  // The session changes between sending and answering: the request left with "secret", and the
  // refusal arrives when "new" is stored. It must not sign out the new user.
  vi.stubGlobal('fetch', async () => {
    await keepAccount({ token: 'new' } as SessionInfo)
    return new Response('{"message":{"login":"过期"}}', { status: 503 })
  })
  await expect(ajaxawait({ url: '/a' })).rejects.toBeInstanceOf(Failure)
  expect(questions).toHaveLength(0)
})

test.each([
  ['another enterprise', { token: 'new', enterpriseid: 2 }],
  ['nobody', {}],
])('an answer that comes after %s has taken over is no success, and no message tells of it', async (_, next) => {
  // Both a good and a bad status are tried, since the change of session has to outweigh either.
  // The first session is stored anew in each round because the stub has replaced it.
  for (const status of [200, 502]) {
    await keepAccount({ token: 'secret', enterpriseid: 1 } as SessionInfo)
    vi.stubGlobal('fetch', async () => {
      await keepAccount(next as SessionInfo)
      return new Response('{"id":5}', { status })
    })
    await expect(aloud(ajaxawait({ url: '/x' }))).rejects.toBeInstanceOf(Failure)
    expect(notice.value).toBeUndefined()
  }
})

// These responses carry 200 by default, yet the Failure has no status: a page is recognised by its
// content, even after a blank line or a comment or under a JSON content type.
test.each([
  ['no answer at all', () => Promise.reject(new TypeError('offline'))],
  ['a web page', async () => new Response('\n<!DOCTYPE html><title>维护中</title>')],
  ['a web page after a comment', async () => new Response('<!-- 502 --><!DOCTYPE\nhtml>')],
  ['the sign-in of a guest network', async () => new Response('<script>location = "//10.0.0.1"</script>')],
  [
    'a web page that calls itself JSON',
    async () => new Response('<html lang="zh">', { headers: { 'Content-Type': 'application/json' } }),
  ],
])('%s has no status, and is no success', async (_, fetch) => {
  vi.stubGlobal('fetch', fetch)
  await expect(ajaxawait({ url: '/x' })).rejects.toMatchObject({ statusCode: undefined, message: '请求失败' })
})

test('an empty answer is a success', async () => {
  answer(200)
  await expect(ajaxawait({ url: '/x' })).resolves.toBeUndefined()
})

test('a record is taken with or without its wrapping; none is a failure that can be shown', () => {
  for (const answer of [{ id: 1 }, { data: { id: 1 } }]) expect(unwrap(answer)).toEqual({ id: 1 })
  // A null "data" beside other fields is a field of the record, not an empty wrapping, so the
  // record comes back whole.
  expect(unwrap({ id: 1, data: null })).toEqual({ id: 1, data: null })
  for (const answer of [null, undefined, { data: null }]) expect(() => unwrap(answer)).toThrow('数据不存在或已被删除')
})

test('a code or a count is a number in the app, also where the service sends "1" for 1; other texts stay', async () => {
  // The first line holds what must become numbers again. The others look numeric but must stay
  // texts: a year as a name, a phone number, a list of ids, leading zeros, a number beyond the
  // safe integers, and an empty text.
  const record = {
    ...{ id: 7, stateid: 0, accounttype: 1, isrevoke: 2, praisecount: 0, lines: [{ goodsid: 3 }] },
    ...{ name: '2024', mobile: '13800000001', bankaccount: '121900000010801', discount: '5' },
    ...{ praisestaffid: '1,3', state: '待审批', relationid: '007', customerid: '9007199254740993', typeid: '' },
  }
  const codes = new Set(['id', 'stateid', 'accounttype', 'isrevoke', 'praisecount', 'goodsid'])
  // Turns the listed fields into texts, in nested lines too, so 7 is sent as "7". It is parsed
  // again because answer does its own stringify.
  answer(200, JSON.parse(JSON.stringify(record, (key, value) => (codes.has(key) ? String(value) : value))))
  expect(await ajaxawait({ url: '/x' })).toEqual(record)
})
