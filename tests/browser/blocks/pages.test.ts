/*
 * Opens pages, sheets and messages on top of each other and checks that the back button, the
 * keyboard and the address lead where they should. The tests steer the browser's own history, so
 * each thing that opens has to match one press of the back button, with none lost and none left
 * over. Several tests hold back a page's code file to act while it is still on its way. Addresses
 * are kept with a leading slash for the hash; slice(1) and slice(7) cut them down for the helpers,
 * the latter dropping "/pages/" as a whole.
 */
import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { holdTime, openApp, type App } from '../app'
import { back, bend, box, delayCode, fill, go, hurryTo, isAt, liftCover, row, tap, top } from '../steps'

const list = '/pages/fs/incomedaily/list/list'
const view = '/pages/fs/incomedaily/views/views'
/**
 * Five records for the five detail pages of the first test, which lie at the even depths: depth 8
 * takes entries[4], that is 8.
 */
const entries = [2, 3, 5, 6, 8]
const open = async (app: App, address: string) => {
  await go(app, address.slice(1))
  // Waits for the full address with its query, since the same list and detail page are open
  // several times and only the query tells them apart.
  await app.page.waitForFunction((to) => location.hash === `#${to}`, address)
}
const scroller = ({ page }: App) => page.locator('main:visible')

test('ten pages deep, and back again to each as it was left', async () => {
  const app = await openApp({ at: list.slice(1), context: { viewport: { width: 360, height: 480 } } })
  const { page } = app
  const places: number[] = []
  for (let depth = 0; depth < 10; depth++) {
    // Scrolling before the rows are there would have no effect, so the page must first be more
    // than 40 pixels longer than its window.
    await expect.poll(() => scroller(app).evaluate((area) => area.scrollHeight - area.clientHeight)).toBeGreaterThan(40)
    await scroller(app).evaluate((area, top) => area.scrollTo(0, top), 40 + depth * 30)
    // Reads back where the page really stopped: a short page cannot go as far as asked, and the
    // wanted place, 310 at the deepest, would then be wrong.
    places.push(await scroller(app).evaluate((area) => area.scrollTop))
    if (depth < 9) await open(app, depth % 2 ? `${list}?depth=${depth}` : `${view}?id=${entries[depth / 2]}`)
  }
  // If most pages had stopped at the same place, finding it again would prove little.
  expect(new Set(places).size).toBeGreaterThan(5)
  // Begins with the page opened last. The tenth step back leaves the first list and leads to the
  // news.
  for (const place of places.reverse()) {
    await expect.poll(() => scroller(app).evaluate((area) => area.scrollTop)).toBe(place)
    await page.goBack()
  }
  await page.waitForURL(/news/)
})

test('a hidden page takes no taps and no keys, and no screen reader finds it, also while it slides', async () => {
  // Slides have to be asked for here, as this test looks at a page in the middle of one.
  const { page, context } = await openApp({ at: list.slice(1), context: { reducedMotion: 'no-preference' } })
  const spoken = () => page.locator('body').ariaSnapshot()
  const listOf = page.locator(`[data-page="${list.slice(1)}"]`)
  await page.locator('.row').first().waitFor()
  expect(await spoken()).toContain('筛选')

  // the list itself has come to rest
  await expect.poll(() => page.locator('[class*=-active]').count()).toBe(0)
  // At 1000 seconds the slide is still under way during all the checks of the first round.
  await page.addStyleTag({ content: 'html { --slide: 1000s linear !important }' })
  await page.locator('.row').first().click()
  await page.locator('.open-leave-active').waitFor()
  expect(await listOf.isVisible()).toBe(true)
  // The same checks run twice: first during the slide, then when it is over and the list is
  // hidden.
  for (const slides of [true, false]) {
    if (!slides) {
      const devtools = await context.newCDPSession(page)
      await devtools.send('Animation.enable')
      // Ten thousand times as fast, the 1000 seconds are over in a tenth of a second.
      await devtools.send('Animation.setPlaybackRate', { playbackRate: 10_000 })
      await listOf.waitFor({ state: 'hidden' })
    }
    expect(await page.evaluate(() => !!document.elementFromPoint(20, 400)?.closest('.row'))).toBe(false)
    // Two steps forward and two back, so that the focus could slip into the list from either side.
    for (let step = 0; step < 4; step++) {
      await page.keyboard.press(step < 2 ? 'Tab' : 'Shift+Tab')
      expect(await listOf.evaluate((it) => it.contains(document.activeElement))).toBe(false)
    }
    expect(await spoken()).not.toContain('筛选')
  }
})

test('the way back leads to a list that was laid out already, however many tabs were visited', async () => {
  const { page } = await openApp()
  for (const name of ['通讯录', '工作', '应用', '我的', '工作'])
    await page.getByRole('navigation').getByText(name, { exact: true }).click()
  await page.locator('.row [role=link]').first().click()
  await page.locator('[data-page="pages/oa/detail/detail"]').waitFor()
  const work = page.locator('[data-page="pages/oa/list/list"]')
  // The list cannot be seen, yet its parent is not taken out of the layout. With display none
  // there, the way back would have to lay it out again.
  expect(await work.evaluate((it) => getComputedStyle(it.parentElement!).display)).toBe('block')
  expect(await work.isVisible()).toBe(false)
})

test('the back key closes what is open last, and only then the page', async () => {
  const { page } = await openApp({ at: list.slice(1) })
  await page.getByRole('button', { name: '筛选' }).click()
  await page.getByRole('button', { name: '客户名称' }).click()
  const chooser = page.getByRole('dialog', { name: '选择客户' })
  await chooser.getByText('杭州岚舟贸易有限公司').waitFor()
  await page.goBack()
  await chooser.waitFor({ state: 'detached' })
  // The filter under the chooser must still be open: one press closes one thing.
  await page.getByPlaceholder('请输入关键字').waitFor()
  await page.goBack()
  await page.getByRole('dialog', { name: '筛选' }).waitFor({ state: 'detached' })
  expect(page.url()).toContain('incomedaily')
  await page.getByRole('button', { name: '返回' }).click()
  await page.waitForURL(/news/)
})

test('no press of the back button gets lost, however fast they come, nor after a reload', async () => {
  const app = await openApp({ at: list.slice(1) })
  const { page, context } = app
  const filter = page.getByRole('dialog', { name: '筛选' })
  await page.getByRole('button', { name: '筛选' }).click()
  await page.getByRole('button', { name: '客户名称' }).click()
  await page.getByRole('dialog', { name: '选择客户' }).getByText('杭州岚舟贸易有限公司').waitFor()
  // Both calls are made in one go, so the second comes before the app can have reacted to the
  // first. Each of them still has to close one of the two dialogs.
  await page.evaluate(() => {
    history.back()
    history.back()
  })
  await filter.waitFor({ state: 'detached' })
  expect(page.url()).toContain(list)

  /** The page that the button opens is still on its way when the user goes back. */
  async function callOff(name: string, file: RegExp) {
    // The file is held back until the user has gone back, and only then let through. If the app
    // still opened the page on its arrival, the address checked after the call would have changed.
    let letGo = () => {}
    const free = new Promise<void>((go) => (letGo = go))
    const asked = page.waitForRequest(file)
    await context.route(file, async (route) => {
      await free
      await route.continue()
    })
    await page.getByRole('button', { name }).click()
    await asked
    await page.goBack()
    letGo()
    await app.settled()
  }
  await callOff('新建', /create-.*\.js/)
  expect(page.url()).toContain(list)

  await page.locator('.row').first().click()
  await page.waitForURL(/views/)
  await page.reload()
  await page.getByText('科目明细').first().waitFor()
  // The list was open beneath the detail page before the reload. After it, one press leads
  // straight to the news.
  await page.goBack()
  await page.waitForURL(/news/)
  await open(app, list)
  await page.goBack()
  await page.waitForURL(/news/)
  await callOff('应用', /application-.*\.js/)
  expect(page.url()).toMatch(/news/)
})

/**
 * From here on nothing is tapped, and an entry in the browser's history is an error: after it, the next press of Chrome's
 * own back button would leave the app. Playwright's wouldn't.
 */
const tapsNoMore = ({ page }: App) =>
  page.evaluate(() => {
    history.pushState = () => console.error('an entry was added without a tap')
  })

test.each([
  ['驳回', '驳回原因', 'fs/incomedaily/views/views?id=2'],
  ['请输入回复...', '请输入回复...', 'oa/detail/detail?id=1'],
  [/\.jpg/, '图片', 'oa/detail/detail?id=1'],
])('the back button closes what %s opens, then the page, and not the app', async (opener, name, at) => {
  const app = await openApp({ at: `pages/${at}` })
  await tap(app, opener)
  const opened = app.page.getByRole('dialog', { name })
  await opened.waitFor()
  await tapsNoMore(app)
  // The first press may only hide what was opened; the page stays until the second.
  await app.page.goBack()
  await opened.waitFor({ state: 'hidden' })
  await app.page.goBack()
  await isAt(app, 'news/news')
})

test('who opens rows by Enter and leaves them by the back button stays in the app', async () => {
  const app = await openApp({ at: list.slice(1) })
  // Three rounds, because an entry left over from one round would make a later step back end in
  // the wrong place.
  for (let i = 0; i < 3; i++) {
    await row(app, '服务收入').press('Enter')
    await isAt(app, view.slice(7))
    await app.page.goBack()
    await isAt(app, list.slice(7))
  }
})

test('the back button confirms a message that can be read, also one that comes after a press', async () => {
  const app = await openApp({ at: 'pages/fs/supplier/list/list' })
  const { page } = app
  await go(app, 'pages/fs/supplier/create/create')
  await fill(app, { 供应商名称: '街角纸行', 联系人: '老周' })
  // The handler only passes the route on and does not answer, so the request stays open until the
  // test aborts it.
  const sent = new Promise<Route>((come) => void bend(app, /supplier\/create$/i, come))
  await tap(app, '保存')
  const lost = await sent
  await tapsNoMore(app)
  await liftCover(app)
  // Time stands still from here, so the message is certain to be brand new when the first press
  // comes.
  const letTimeRun = await holdTime(page)
  await lost.abort()
  const message = page.getByRole('alertdialog', { name: '提示' })
  await message.waitFor()
  await page.goBack() // was meant for the form
  await letTimeRun()
  await page.clock.fastForward(1000)
  // A second later the message could have been read, so this press counts. Had the first one
  // closed it, this one would have left the form, and the box below would not be there.
  await page.goBack()
  await message.waitFor({ state: 'detached' })
  expect(await box(app, '供应商名称').inputValue()).toBe('街角纸行')
})

test('who calls a page off, and asks for another with the same address, gets the one asked for last', async () => {
  const app = await openApp({ at: list.slice(1) })
  const arrive = await delayCode(app, /(create|personinfo)-.*\.js/)
  await tap(app, '新建')
  await liftCover(app)
  await hurryTo(app, 'pages/fs/paydaily/list/list')
  await tap(app, '新建')
  // Once for each of the two files held back. Both belong to a page for creating something, and
  // the one called off must not open when its file arrives.
  await arrive()
  await arrive()
  await isAt(app, 'fs/paydaily/create/create')

  await go(app, 'pages/addresslist/addresslist')
  const colleagues = ['褚建国', '林晓峰', '吴国栋'].map((name) => top(app).getByText(name, { exact: true }))
  // Two colleagues are tapped and given up, then a third. All three share one page and one file,
  // so a single arrival decides, and the last one tapped has to be shown.
  for (const colleague of colleagues.slice(0, 2)) {
    await colleague.click()
    await liftCover(app)
  }
  await colleagues[2].click()
  await arrive()
  await isAt(app, 'addresslist/personinfo/personinfo')
  await top(app).getByText('吴国栋').waitFor()
  // A single step back reaches the address list, so the two that were given up have left no page
  // behind.
  await back(app)
  await isAt(app, 'addresslist/addresslist')
})

test('a keyboard is enough: it follows to what opens, and comes back', async () => {
  const { page } = await openApp({ at: 'pages/fs/incomedaily/create/create' })
  const field = page.getByRole('button', { name: /^客户.*请选择客户/ })
  const focused = (selector: string) => page.evaluate((it) => !!document.activeElement?.closest(it), selector)
  await field.focus()
  await page.keyboard.press('Enter')
  const chooser = page.getByRole('dialog', { name: '选择客户' })
  await chooser.getByText('杭州岚舟贸易有限公司').waitFor()
  // The focus has to stay inside the dialog however often Tab is pressed, as the page beneath is
  // out of reach.
  for (let step = 0; step < 3; step++) {
    expect(await focused('[role=dialog]')).toBe(true)
    await page.keyboard.press('Tab')
  }
  await page.keyboard.press('Escape')
  await chooser.waitFor({ state: 'detached' })
  // The focus returns to the button that opened the dialog, so that keyboard users can go on where
  // they were.
  await expect.poll(() => field.evaluate((button) => button === document.activeElement)).toBe(true)
  // With nothing open any more, Escape must not close the page.
  await page.keyboard.press('Escape')
  expect(page.url()).toContain('create')
})

test('a page whose file did not come can be opened after a new start', async () => {
  const { page } = await openApp({ at: list.slice(1) })
  const create = page.getByRole('button', { name: '新建' })
  // lost for as long as it is asked for: some browsers try a second time by themselves
  const comesBack = await bend(page, /create-.*\.js/, (route) => route.abort())
  await create.click()
  const question = page.getByRole('alertdialog')
  await question.getByText('页面加载失败').waitFor()
  // The file must be available again before the restart is agreed to, or the new start would not
  // help.
  comesBack()
  // The wait for the load event is set up together with the click, for the restart could finish
  // before a later wait began.
  await Promise.all([page.waitForEvent('load'), question.getByRole('button', { name: '确定' }).click()])
  await create.click()
  await page.waitForURL(/create/)
})

test('an address leads to its page; one that is not there says so and stays', async () => {
  const app = await openApp({ at: 'pages/fs/incomedaily/views/views?id=5' })
  const { page } = app
  await page.getByText('科目明细').first().waitFor()
  await page.goBack()
  await page.waitForURL(/news/)
  await page.evaluate(() => {
    // Besides leading nowhere, the address ends in a broken percent sequence, on which
    // decodeURIComponent throws. The app has to get past that to show its message.
    location.hash = '/pages/no/such/page?id=%E0%A4%A'
  })
  await page.getByText('页面不存在').waitFor()
  await expect.poll(() => page.url()).toMatch(/news/)
})

test('where the phone enlarges the letters, a figure stays whole, and a long name takes two lines', async () => {
  const app = await openApp({ context: { viewport: { width: 360, height: 640 } } })
  const { page } = app
  // An init script takes effect only from the next load on, hence the reload below.
  await page.addInitScript(() => {
    const sheet = new CSSStyleSheet()
    sheet.replaceSync('html, html > body { -webkit-text-size-adjust: 130% !important }')
    document.adoptedStyleSheets = [sheet]
  })
  await page.reload()
  await isAt(app, 'news/news')
  const linesOf = (text: string) =>
    top(app)
      .getByText(text)
      .first()
      .evaluate((element) => {
        const range = new Range()
        range.selectNodeContents(element)
        const { bottom } = element.getBoundingClientRect()
        // Lines that begin below the element's lower edge are cut off and not seen, so they do not
        // count. The rest are told apart by their rounded top: pieces at 100.2 and 100.4 are one
        // line.
        const lines = [...range.getClientRects()].filter((line) => line.top < bottom)
        return new Set(lines.map((line) => Math.round(line.top))).size
      })

  const figure = '1234567890.99'
  await bend(app, /SalaryApproverInfo/i, async (route) => {
    // Takes the service's own answer and replaces only the figure, so the rest of the page has its
    // usual data.
    const answer = await (await route.fetch()).json()
    await route.fulfill({ json: { ...answer, cost: figure } })
  })
  await go(app, 'pages/hr/staffManage/salaryBenefits/salaryApprover/salaryApprover?id=1')
  await expect.poll(() => linesOf(figure)).toBe(1)

  await go(app, 'pages/fs/draftbox/edit/edit?id=1')
  await box(app, '金额').first().fill(figure)
  await expect.poll(() => linesOf(`合计:${figure}`)).toBe(1)

  const name = 'Longname '.repeat(9)
  await bend(app, /customer\/list/i, async (route) => {
    const answer = await (await route.fetch()).json()
    await route.fulfill({ json: { ...answer, rows: [{ ...answer.rows[0], name }] } })
  })
  await go(app, 'pages/fs/customer/list/list')
  // Eighty letters and spaces remain after the trim. Two lines are expected, no fewer, so the name
  // is not squeezed into one.
  await expect.poll(() => linesOf(name.trim())).toBe(2)

  await bend(app, /clue\/Dynamics/i, (route) => route.fulfill({ json: [{ createpersonname: name }] }))
  await go(app, 'pages/crm/clue/views/views?id=1')
  // The long name must not take the room away from the phone number, which has to stay on one
  // line.
  await expect.poll(() => linesOf('13800002001')).toBe(1)
  await expect.poll(() => linesOf(name.trim())).toBe(2)
})
