/*
 * Plays the app's update from the settings page, against a faked release, and then reads what the
 * app has handed to the phone. `openWithUpdate` sets up the check, the package and its signature,
 * and goes as far as confirming the update, so each test that uses it starts at the download or at
 * the question before it. The last tests leave updates aside: they cover a plain browser, and
 * scanned codes before and after login.
 */
import { createSign } from 'node:crypto'
import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { version } from '../../../package.json'
import type { ToldPhone } from '../../../src/platform/told'
import { openApp } from '../app'
import { bend, leftThePhone, said, sentTo, tap, tellPhone } from '../steps'

const content = Buffer.alloc(300_000, 'app')
/**
 * `UPDATE_SECRET` has to hold a private key that Node can sign with.
 */
const signature = (what: string | Buffer) =>
  createSign('sha256').update(what).sign(process.env.UPDATE_SECRET!).toString('base64')

/** On the settings page, while the service offers a newer version. */
async function openWithUpdate({
  phone = {} as ToldPhone,
  status = 1,
  signed = signature(content),
  broken = false,
} = {}) {
  // What a test gives overrides these defaults one by one: `{ network: 'cellular' }` is still an
  // Android phone.
  const { page, service } = await openApp({
    at: 'pages/my/set/securitySetting/securitySetting',
    phone: { system: 'android', network: 'wifi', ...phone },
  })
  // The package's address is plain http here, while the tests below expect the app to open it as
  // https.
  const release = {
    content: '修复已知问题',
    ver: '9.9.9',
    wgturl: `${service.url}/new.zip`,
    pkgurl: 'http://app.test/new.apk',
  }
  // Filled only by checks made once the routes below are in place, so the one tap must add exactly
  // one entry.
  const asked: string[] = []
  await page.route('**/ver/check*', (route) => {
    asked.push(new URL(route.request().url()).search)
    return route.fulfill({ json: { status, data: release } })
  })
  await page.route('**/new.zip', (route) => (broken ? route.abort() : route.fulfill({ body: content })))
  await page.route('**/new.zip.sig', (route) => route.fulfill({ body: signed }))
  await page.getByText('版本更新').click()
  const dialog = page.getByRole('alertdialog', { name: '发现新版本' })
  await dialog.getByText('v9.9.9').waitFor()
  expect(asked).toEqual([`?version=${version}&platform=${phone.system === 'ios' ? 1 : 0}`])
  await dialog.getByRole('button', { name: '马上更新' }).click()
  return { page, service, dialog }
}

test('an update on Wi-Fi is fetched, checked, put in place, and the app starts anew', async () => {
  const { page, service, dialog } = await openWithUpdate()
  await dialog.waitFor({ state: 'detached' })
  expect(await leftThePhone(page)).toContainEqual(['install', `${service.url}/new.zip`])
  await expect.poll(async () => (await leftThePhone(page)).at(-1)).toEqual(['restart'])
  // The second call shows that the app really started again.
  expect(service.calls.filter(({ route }) => route === 'GET /api/reload')).toHaveLength(2)
})

test("a download goes on when the answer to the start's own check comes late", async () => {
  const { page, service, dialog } = await openWithUpdate()
  await dialog.waitFor({ state: 'detached' })
  // Resolves with the request itself, unanswered, so the test decides when it goes on. Further
  // requests fall through to the routes of `openWithUpdate`.
  const next = (address: string) => new Promise<Route>((come) => void bend(page, address, come, { times: 1 }))
  // Both traps are set before the reload, or the start's own check could slip past.
  const [startsCheck, download] = [next('**/ver/check*'), next('**/new.zip')]
  await page.reload()
  const late = await startsCheck
  // The first check is still held, so this tap sends a second one, which is answered at once.
  await page.getByText('版本更新').click()
  await dialog.getByRole('button', { name: '马上更新' }).click()
  const begun = await download
  // The late answer arrives while the download is held. Waiting for the response starts before the
  // release, so that it can't be missed.
  await Promise.all([page.waitForResponse('**/ver/check*'), late.fallback()])
  await begun.fallback()
  await expect.poll(() => leftThePhone(page)).toContainEqual(['install', `${service.url}/new.zip`])
})

test('a package that was not signed by the maker is never installed', async () => {
  // A valid signature by the right key, but for other content: the key alone must not be enough.
  const { page, dialog } = await openWithUpdate({ signed: signature('another package') })
  // The download itself completes; the refusal comes only afterwards.
  await dialog.getByText('下载完成(100%)').waitFor()
  const warnings = async () => (await page.consoleMessages()).map((line) => line.text()).join()
  await expect.poll(warnings).toContain('The update was not installed')
  await dialog.getByRole('button', { name: '关闭' }).click()
  await dialog.waitFor({ state: 'detached' })
  expect((await leftThePhone(page)).map(([what]) => what)).not.toContain('install')
  // the next one starts afresh
  await page.getByText('版本更新').click()
  await dialog.getByRole('button', { name: '马上更新' }).waitFor()
  // The back key closes only the dialog, and the settings page stays.
  await page.goBack()
  await dialog.waitFor({ state: 'detached' })
  expect(page.url()).toContain('securitySetting')
})

test('a mobile network is asked about, a broken download is told, a new app comes from outside', async () => {
  const mobile = await openWithUpdate({ phone: { network: 'cellular' } })
  await mobile.page.getByText('当前为移动网络，是否确认下载？').waitFor()
  await mobile.page.getByRole('button', { name: '取消' }).click()
  await mobile.dialog.waitFor({ state: 'detached' })

  const broken = await openWithUpdate({ broken: true })
  await said(broken, '下载失败！ 请检查网络后重试')
  await broken.dialog.waitFor({ state: 'detached' })

  // Status 2 stands for a release that the app can't put in place itself: it opens the package's
  // address outside. Android then quits, while on iOS the dialog remains.
  const android = await openWithUpdate({ status: 2 })
  await expect.poll(() => leftThePhone(android.page)).toContainEqual(['quit'])
  // Not polled: by the time the app quits, the address must have been opened.
  expect(await leftThePhone(android.page)).toContainEqual(['open', 'https://app.test/new.apk'])

  const ios = await openWithUpdate({ status: 2, phone: { system: 'ios' } })
  await expect.poll(() => leftThePhone(ios.page)).toContainEqual(['open', 'https://app.test/new.apk'])
  await ios.dialog.getByRole('button', { name: '马上更新' }).waitFor()
})

test('a browser, which has nothing to install, never asks for an update', async () => {
  const app = await openApp({ at: 'pages/my/set/securitySetting/securitySetting' })
  await tap(app, /^版本更新/)
  await said(app, '当前已经是最新版本')
  // The toast has been waited for, so an empty list doesn't just mean that it was read too soon.
  expect(sentTo(app, 'ver/check')).toEqual([])
})

test('a shortcut waits for the login; a code leads to the login that it belongs to', async () => {
  // Nobody is logged in yet, so the shortcut has to outlast the login before it can scan.
  const { page } = await openApp({ as: '', phone: { system: 'ios', shortcut: 'saoma', scan: 'demo7nvl' } })
  await page.getByRole('button', { name: '跳过' }).first().click()
  await page.getByPlaceholder('请输入手机号/邮箱').fill('13800000001')
  await page.getByPlaceholder('请输入密码').fill('123456')
  await page.getByRole('button', { name: '登录' }).click()
  await page.getByText('Velmora登录确认').waitFor()
  expect(page.url()).toMatch(/sys\/scan\/scan$/)
})

test('a foreign code and a spent login code are refused', async () => {
  const { page } = await openApp({ phone: {} })
  // Case counts: "demo7nvl" is accepted in the test above, "demo7NVL" is refused as foreign.
  for (const [scan, says] of [
    ['nvl', '二维码错误。'],
    ['old7nvl', '二维码已失效。'],
    ['demo7NVL', '二维码错误。'],
  ]) {
    await tellPhone(page, { scan })
    await page.getByRole('button', { name: '扫码' }).click()
    await page.getByText(says).waitFor()
  }
})
