/*
 * Breaks the connection, the service or single code files, and checks what the app says, what it
 * keeps and when it tries again. Answers are bent with bend or page.route, files are cut off with
 * cutOff, and the function that comes back from either helper ends the outage. Waiting is done on
 * the page's clock, which the tests move forward by hand, so requests have to settle before the
 * clock is moved. A request that an action sets off is listened for before the action, since it
 * could be missed otherwise.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { agree, bend, fill, go, input, isAt, isOutOfReach, said, sees, setSeen, sheet, take, tap, top } from '../steps'

type App = Awaited<ReturnType<typeof openApp>>
/** The files with that name can't be had until the returned function is called. */
const cutOff = (page: Page, file: string) => bend(page, `**/assets/${file}-*`, (route) => route.abort())
/** Some browsers ask only once for a file that was missing. */
const restart = '页面加载失败，是否重新打开应用？\n未保存的内容将会丢失'
/** Waits until what the service pushes is shown. */
const hears = ({ service, page }: App) =>
  expect
    .poll(async () => {
      // Pushed anew at each poll, because a push that is sent before the line is up reaches
      // nobody.
      service.companies[0].push([1], { type: 'clockin' })
      return page.getByText('记得打卡啊').first().isVisible()
    })
    .toBe(true)

test('a web page with status 200 stores nothing: the form stays as it is, and is sent again', async () => {
  const app = await openApp()
  await go(app, 'pages/psi/warehouse/create/create')
  await fill(app, { 仓库名称: '城西仓' })
  const maintenance = { contentType: 'text/html', body: '<!DOCTYPE html><title>Maintenance</title>' }
  // Only the first attempt gets the web page; the second save has to reach the service with the
  // same form.
  await bend(app, /warehouse\/create$/i, (route) => route.fulfill(maintenance), { times: 1 })
  await tap(app, '保存')
  await said(app, '请求失败')
  expect(await input(app, '仓库名称').inputValue()).toBe('城西仓')
  await tap(app, '保存')
  await said(app, '提交成功')
})

test('while its pushes are down, the service is asked for them ever less often; then they come again, and what was missed is read', async () => {
  const app = await openApp()
  const { page, service } = app
  let asked = 0
  let down = { contentType: 'text/event-stream', body: 'retry: 1\n\n' } as object | undefined // the browser would ask at once
  // Counts each request for the line, then answers it with whatever down holds at that moment.
  // Once down is undefined, the request goes through to the service.
  await page.route('**/push?*', (route) => (++asked, down ? route.fulfill(down) : route.continue()))
  await page.addInitScript(() => {
    window.EventSource = class extends EventSource {
      constructor(url: string | URL) {
        super(url)
        // Lets the test break the newest line from outside by an error event, as if the connection
        // had dropped.
        Object.assign(window, { breakLine: () => this.dispatchEvent(new Event('error')) })
      }
    }
  })
  const reloads = () => service.calls.filter(({ route }) => route === 'GET /api/reload').length
  const before = reloads() + 1 // the start reads the session, too
  await page.reload()
  // a line that is back at the first try has missed nothing; one that breaks again and again has
  for (const [i, pause] of [4, 8, 16, 32, 64].entries()) {
    await expect.poll(() => [asked, reloads() - before]).toEqual([i + 1, Math.max(0, i - 1)])
    // The pause begins only when the failed line has been dealt with. Moving the clock earlier
    // would let it run past a timer that is not set yet.
    await app.settled()
    await page.clock.runFor(1500 * pause)
  }
  await expect.poll(() => [asked, reloads() - before]).toEqual([6, 4])
  await app.settled()
  // A 502 opens no line at all, unlike the empty stream before. The seventh request follows after
  // 192 seconds, and the session is not read for it.
  down = { status: 502 }
  await page.clock.runFor(1500 * 128)
  await expect.poll(() => asked).toBe(7)
  await app.settled()
  expect(reloads() - before).toBe(4) // nor is it asked for anything else
  down = undefined
  // After another 384 seconds the eighth request gets through. That one good line causes the fifth
  // reading.
  await page.clock.runFor(1500 * 256)
  await expect.poll(() => reloads() - before).toBe(5)
  await hears(app)

  // some gateways close an idle line every minute
  await page.clock.runFor(59_000)
  await page.evaluate('breakLine()')
  // A line that has held for a while starts again with a short pause: the ninth request comes
  // within 6 seconds, not after the minutes reached before.
  await page.clock.runFor(6000)
  await expect.poll(() => asked).toBe(9)
})

test('a tab that nobody sees for a minute keeps no connection for pushes; when it is seen again, it reads what it has missed', async () => {
  const app = await openApp()
  const { page, service, context } = app
  await hears(app)
  /** The service gives a new token, and may refuse the old one from then on. */
  async function comesBack() {
    const renewed = service.signIn('13800000001')
    await bend(page, /api\/reload/, (route) => route.fulfill({ json: renewed }), { times: 1 })
    // The first request for the counts after the return must carry the renewed token. If it went
    // out before the session was read, it would still bear the old one.
    const counted = page.waitForRequest(/GetCount/i)
    await setSeen(app, true)
    expect((await counted).headers().authorization).toBe(`Bearer ${renewed.token}`)
    await hears(app)
  }
  await go(app, 'pages/application/application')
  const [company] = service.companies
  // Pushes and tells how many lines took it: 1 while the tab is connected, 0 once it has let go.
  const lines = () => company.push([1], { type: 'clockin' })
  const reloads = () => service.calls.filter(({ route }) => route === 'GET /api/reload').length
  const before = reloads()
  await setSeen(app, false)
  // Ten seconds short of the minute, so the line is kept and the session is not read again.
  await page.clock.runFor(50_000)
  await setSeen(app, true)
  await hears(app)
  expect([lines(), reloads()]).toEqual([1, before]) // it was only a glance elsewhere

  await setSeen(app, false)
  await page.clock.runFor(60_000)
  await expect.poll(lines).toBe(0)
  await comesBack()

  // the network returns later than the user
  await setSeen(app, false)
  await page.clock.runFor(60_000)
  await context.setOffline(true)
  // The app's first attempt on return has to fail for certain before the network is given back;
  // otherwise the test would not show that it tries again.
  const lost = page.waitForEvent('requestfailed', (request) => request.url().includes('api/reload'))
  await setSeen(app, true)
  await lost
  const read = page.waitForResponse(/api\/reload/)
  await context.setOffline(false)
  // Ten seconds on the clock must be enough for the next attempt.
  await page.clock.runFor(10_000)
  await read

  // a tab that was opened in the background
  await page.addInitScript(() => Object.defineProperty(document, 'hidden', { configurable: true, value: true }))
  // this is asked for once the connection knows whether anybody sees the tab
  await Promise.all([page.waitForRequest(/autoClockIn/), page.reload()])
  await isAt(app, 'application/application')
  await app.settled()
  await comesBack()
})

test('what goes on beside the pages starts once the service answers; code that is missing interrupts nobody', async () => {
  const { page, service } = await openApp({ as: '' })
  // Leaves the app, so that the listener below sees the next start from its first request.
  await page.goto('about:blank')
  let asked: string[] = []
  page.on('request', (request) => asked.push(request.url()))
  // Each poll moves the clock on by 30 seconds, so attempts that are spaced further and further
  // apart still come up while the test waits.
  const asks = (address: RegExp, times: number) =>
    expect
      .poll(async () => {
        await page.clock.runFor(30_000)
        return asked.filter((url) => address.test(url)).length
      })
      .toBeGreaterThanOrEqual(times)
  const startPage = /:\d+\/$/
  // The page itself loads, but when its code asks for the same address the request fails. That way
  // the app runs while the service seems to be away.
  const comesBack = await bend(page, startPage, (route) =>
    route.request().isNavigationRequest() ? route.continue() : route.abort(),
  )
  await page.goto(service.url)
  await asks(startPage, 3)
  expect(asked.join()).not.toContain('launch') // some browsers never ask again for a file that was missing
  comesBack()
  // A request for pushes shows that the work beside the pages has begun, now that the address
  // answers.
  await asks(/push\?/, 1)

  await cutOff(page, 'launch')
  asked = []
  await page.reload()
  // The address is reachable this time and only the file is missing. The app goes on asking for
  // the start page, but must not trouble the user with a question.
  await asks(startPage, 4)
  expect(await page.getByRole('alertdialog').count()).toBe(0)
})

test('a start whose first page can not be fetched offers another try, and leads on to the page that was asked for', async () => {
  const { page } = await openApp({ at: 'pages/fs/incomedaily/views/views?id=5' })
  const comeOut = await cutOff(page, 'news')
  await page.reload()
  await agree(page, restart, '取消')
  await page.getByText('网络不给力，点击屏幕重试').click()
  // The file is still cut off, so the tap on the retry ends in the same question. It is allowed
  // back before the user agrees, or the restart would fail too.
  await sees(page, restart)
  comeOut()
  await agree(page, restart)
  await isAt(page, 'fs/incomedaily/views/views')
})

test('the first page is fetched while the session is asked for, and a link followed meanwhile opens over it', async () => {
  const { page, service } = await openApp()
  const answer = service.hold('api/reload')
  // The session is still held back here, so a request for the news file proves that the two are
  // fetched side by side.
  await Promise.all([page.waitForRequest(/news-.*js/), page.reload()])
  // Follows a link while the start is not finished. The news page must still end up beneath it,
  // which going back shows.
  await page.evaluate(() => (location.hash = '/pages/psi/warehouse/create/create'))
  const messages = page.waitForRequest('**/WorkingTable/List')
  answer()
  await messages
  await isAt(page, 'psi/warehouse/create/create')
  await page.goBack()
  await isAt(page, 'news/news')
})

test('a restart that would help is offered once, also when it takes a while to find that out, and for a second try', async () => {
  const { page } = await openApp()
  await cutOff(page, '*')
  let arrive = () => {}
  const start = new Promise<void>((done) => (arrive = done))
  const startPage = /:\d+\/$/
  // Holds back the answer to whether a restart would help, so that a second attempt can be made in
  // the meantime.
  await page.route(startPage, (route) => start.then(() => route.continue()))
  const asked = page.waitForRequest(startPage)
  const search = top(page).getByRole('button', { name: '搜索' })
  await search.click()
  await asked
  await isOutOfReach(search)
  await search.press('Enter') // a cover only keeps taps away
  arrive()
  await agree(page, restart, '取消')
  // Two attempts were made, by click and by key, but one refusal has to be enough: no second
  // question may follow.
  await page.getByRole('alertdialog').waitFor({ state: 'detached' })
})

test('what was published closes its form, although the page that follows can not be fetched', async () => {
  const app = await openApp({ at: 'pages/oa/create/create' })
  const follows = async (file: string, publish: () => Promise<unknown>) => {
    await cutOff(app.page, file)
    await publish()
    await agree(app, restart, '取消')
    // The draft was opened over this page, so being here again shows that its form has closed. If
    // it stayed open, the user might publish the same thing twice.
    await isAt(app, 'oa/create/create')
  }
  await follows('list', async () => {
    await tap(app, '分享')
    await top(app).getByPlaceholder('分享内容').fill('新的打印机到了')
    await tap(app, '确定')
  })
  await go(app, 'pages/fs/draftbox/edit/edit?id=1')
  await follows('application', async () => {
    await tap(app, '发布')
    await agree(app, '是否发布该挂单数据？')
  })
})

test('while the service is down no restart is offered: it would find nothing, and lose what was typed', async () => {
  const app = await openApp()
  await go(app, 'pages/apv/create/general/general')
  await fill(app, { 情况说明: '请批准' })
  // Even the code files are answered with 502 now, so the step that needs a new file fails
  // together with the service.
  await app.page.route('**/*', (route) => route.fulfill({ status: 502, body: '<html>Bad Gateway' }))
  await tap(app, '添加附件')
  await tap(app, '本地文件')
  await said(app, '页面加载失败，请检查网络后重试')
  expect(await input(app, '情况说明').inputValue()).toBe('请批准')
})

test('a picker that can not be fetched says so, and then offers a restart, after which it opens', async () => {
  const app = await openApp()
  await go(app, 'pages/fa/assetuserecover/create/create')
  const comeOut = await cutOff(app.page, 'DatePicker')
  await tap(app, /^领用时间/)
  await said(app, '加载失败，请检查网络后重试')
  await tap(app, /^领用时间/)
  // The first tap brings only a short message; the second, for the same missing file, brings the
  // question.
  await sees(app, restart)
  comeOut()
  await agree(app, restart)
  await tap(app, /^领用时间/)
  await sheet(app).getByRole('button', { name: '确定' }).waitFor()
})

test.each(['{"status":500,"error":"Internal Server Error"}', '{"status":500,"data":{"error":"Bad Gateway"}}', ''])(
  'only a release is offered, whatever else the update check is answered: %s',
  async (body) => {
    const app = await openApp({ phone: { system: 'android' } })
    const { page } = app
    await page.route('**/ver/check*', (route) => route.fulfill({ contentType: 'application/json', body }))
    // The check at the start gets the odd answer as well, and it must neither stop the start nor
    // offer anything. Only the check by hand reports a failure.
    await Promise.all([page.waitForResponse(/ver\/check/), page.reload()])
    await isAt(app, 'news/news')
    await go(app, 'pages/my/set/securitySetting/securitySetting')
    await tap(app, /^版本更新/)
    await said(app, '请求失败')
  },
)

test('the notice that the session has ended can be answered while a slow answer is awaited', async () => {
  const app = await openApp()
  const { page, service } = app
  await hears(app)
  await go(app, 'pages/sys/netDisk/files/files?id=1')
  const answer = service.hold('netdisk/list')
  await top(app).getByText('财务').click()
  await page.getByRole('status').getByText('正在加载中...').waitFor()
  service.companies[0].push([1], { type: 'outlogin' })
  await page.getByRole('alertdialog').getByText('账号在其它手机登录').waitFor()
  await page.getByRole('button', { name: '确定' }).click()
  await isAt(app, 'account/login/login')
  // Playwright clicks only what nothing covers, so this passes only if the loading cover is gone
  // although the answer is still held back.
  await page.getByPlaceholder('请输入密码').click()
  answer()
})

test('what a form has missed is asked for ever less often, then it comes, and what was chosen meanwhile stays', async () => {
  const app = await openApp()
  const starts = /GenerateNumber|GetDefault/
  let asked = 0
  const comesBack = await bend(app, starts, (route) => (++asked, route.fulfill({ status: 502, body: '<html>' })))
  await go(app, 'pages/psi/sales/create/create')
  await tap(app, /^仓库/)
  await take(app, '城西门店')
  // Twenty rounds of 3 seconds make a minute. Three readings repeated in every round would come to
  // 60 requests, so staying below 30 shows that the pauses grow.
  for (let seconds = 0; seconds < 60; seconds += 3) {
    await app.settled()
    await app.page.clock.runFor(3000)
  }
  expect(asked).toBeLessThan(30) // there are three readings
  comesBack()
  // The pauses have grown by now, so a whole minute is allowed for the next attempts.
  await app.page.clock.runFor(60_000)
  await expect.poll(() => input(app, '单据编号').inputValue()).toBe('XS20260512001')
  await sees(app, '工商银行基本户')
  // The default warehouse arrives late and must not replace the one chosen during the outage.
  await sees(app, '城西门店')
})
