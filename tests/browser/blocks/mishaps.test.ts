/*
 * Gives the app answers that are null, misshapen or empty in places, and checks that it shows a
 * message, an empty list or a blank text instead of breaking. Where an answer is bent, that
 * happens after the app has opened and before it goes to the page that reads the address, for a
 * later route would miss the request. The last two tests bend nothing: one throws inside the page,
 * the other looks a field up by its accessible name.
 */
import { test } from 'vitest'
import { openApp, type App } from '../app'
import { bend, go, sees, tap, top } from '../steps'

/**
 * Only the first matching request gets this body. The next one reaches the service, which is what
 * lets a retry succeed.
 */
const answerOnce = (app: App, address: RegExp, body: unknown) =>
  bend(app, address, (route) => route.fulfill({ contentType: 'application/json', body: JSON.stringify(body) }), {
    times: 1,
  })
/** The error that a test provokes is none that the app has let through. */
const muteConsole = ({ page }: App) => page.evaluate(() => void (console.error = () => {}))

test.each([
  ['no record', null, '数据不存在或已被删除'],
  ['a record that cannot be read', { id: 2, files: 7 }, '数据加载失败'],
  ['a record that cannot be drawn', { id: 2, detail: 7, accounts: 7 }, '页面加载失败'],
])('%s: a message and a retry stand under the title bar', async (_, body, message) => {
  const app = await openApp()
  await muteConsole(app)
  await answerOnce(app, /\/api\/fs\/.*[?&]id=2/i, body)
  await go(app, 'pages/fs/incomedaily/edit/edit?id=2')
  await top(app).getByText(message).waitFor()
  await top(app).getByRole('button', { name: '返回' }).waitFor()
  // The bent answer is used up by now, so the retry reads the real record, and the save button
  // shows that the form could be drawn from it.
  await tap(app, '重试')
  await top(app).getByRole('button', { name: '保存' }).waitFor()
})

test('a list whose rows are null is an empty one', async () => {
  const app = await openApp()
  await answerOnce(app, /incomedaily\/list$/i, { rows: null, total: 0 })
  await go(app, 'pages/fs/incomedaily/list/list')
  await top(app).getByText('暂无数据').waitFor()
})

test.each<[string, RegExp, unknown, string, (string | RegExp)[], string]>([
  ['no categories', /MemorandumType\/list/, null, 'sys/memoRandum/list/list', ['全部'], '全部'],
  [
    'a province without cities',
    /Common\/City/,
    { province: [{ id: 1, name: '浙江省', city: null }], area: null },
    'crm/customer/list/list',
    ['筛选', /^所属地区/, '浙江省', '保存'],
    '浙江省',
  ],
  [
    'a link without a name',
    /netdiskshare\/list/,
    { rows: [{ id: 1, name: null }], total: 1 },
    'sys/netDisk/share/share',
    [/^有效期至/],
    '分享：“”',
  ],
])('%s: null is an empty text or list', async (_, address, json, page, taps, seen) => {
  const app = await openApp()
  // Holds for the whole test, unlike answerOnce: a page that reads the address again after a tap
  // still gets the null.
  await app.page.route(address, (route) => route.fulfill({ json }))
  await go(app, `pages/${page}`)
  for (const name of taps) await tap(app, name)
  await sees(app, seen)
})

test('an error in a timer is shown, and the app goes on', async () => {
  const app = await openApp()
  await muteConsole(app)
  // a message channel: the test's clock would catch what one of its timers throws
  await app.page.evaluate(() => {
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = () => {
      throw new Error('出错了')
    }
    port2.postMessage('')
  })
  await app.page.getByText('receive:出错了').waitFor()
})

test('a field is named by what it asks for, not by the button beside it', async () => {
  const { page } = await openApp({ as: '', at: 'pages/account/login/login' })
  await page.evaluate(() => localStorage.setItem('launchFlag', 'true'))
  await page.reload()
  // With exact, a name that also took in the text of a neighbouring button would not match.
  await page.getByRole('textbox', { name: '密码', exact: true }).waitFor()
})
