/*
 * Tests the news page and what reaches it from outside: reminders pushed by the service, their
 * counts and notifications, then the search, the shortcuts and announcements. Most tests act on
 * both sides, sending something from the service and watching what the app shows, asks for or
 * hands to the phone. Several also hold back, refuse or lose an answer to see that the page
 * recovers. A check that something did not happen usually comes after a visible sign that the app
 * had got that far.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, type App } from '../app'
import { fingerOn } from '../finger'
import {
  agree,
  back,
  box,
  comeBack,
  go,
  isAt,
  leftThePhone,
  middleOf,
  said,
  sees,
  sentTo,
  sheet,
  tap,
  top,
} from '../steps'
import { article } from '../stock/steps'

/**
 * Matches by the start of the name, as the name of a row goes on with its latest reminder and its
 * count.
 */
const row = (page: Page, name: string) =>
  page.locator('main:visible').getByRole('button', { name: new RegExp(`^${name}`) })
const tabBadge = (page: Page) => page.locator('nav b').innerText()
const income = 'incomedaily/views/views'

/**
 * Lets person 2 send a reminder about the first income record of the list, straight through the
 * service and past the page. It returns the id of that record, for comparison with the address
 * opened later.
 */
function remind({ service }: App, remarks: string, to = 1) {
  const [company] = service.companies
  const from = company.people.get(2)
  const { rows } = company.call<{ rows: { id: number }[] }>(from, 'POST fs/IncomeDaily/list')
  company.call(from, 'CALL Remind/Send', { staffid: to, type: 600, relationid: rows[0].id, remarks })
  return rows[0].id
}

test('two windows of a browser both hear of a reminder', async () => {
  const { page, service, context } = await openApp()
  const other = await context.newPage()
  await other.goto(service.url)
  const [company] = service.companies
  // The push answers with the number of lines it reached. It is repeated until both windows are
  // connected, as a reminder sent earlier could miss one of them.
  await expect.poll(() => company.push([1], { type: 'Broadcast' })).toBe(2)
  company.push([1], { type: 'remind', data: { id: 0, type: 600, relationid: 5, remarks: '收入单待审核', date: '' } })
  for (const tab of [page, other]) await tab.getByText('收入单待审核').first().waitFor()
})

test('a reminder arrives, is counted, and leads to its record from the notification and from the list', async () => {
  const app = await openApp()
  const { page, service } = app
  await row(page, '记账').getByLabel('3条未读').waitFor()
  const before = Number(await tabBadge(page))
  remind(app, '定金已到账，请审核')
  await row(page, '记账').getByText('定金已到账，请审核').waitFor()
  await row(page, '记账').getByLabel('4条未读').waitFor()
  expect(Number(await tabBadge(page))).toBe(before + 1)
  await row(page, '客户关系').getByText('今天回访上海栩谷电子').waitFor()

  const id = remind(app, '尾款已到账，请审核')
  await page.getByRole('alert').getByText('尾款已到账，请审核').click()
  await page.waitForURL(`**/${income}?id=${id}`)
  await expect.poll(() => service.calls.map(({ route }) => route)).toContain('GET /api/Remind/SetRead')
  await page.goBack()
  // Three unread at the start and two sent make five. The one opened from its notification is
  // read, which leaves four.
  await row(page, '记账').getByLabel('4条未读').waitFor()

  await row(page, '记账').click()
  // The locator is looked up anew at each use. Once the first reminder has been read it leaves the
  // list of unread ones, and `first` then means the next row.
  const first = page.locator('main:visible .row').first()
  await first.getByText('定金已到账').click()
  await page.waitForURL(`**/${income}*`)
  await page.goBack()
  await first.getByText('新增了一笔收入').waitFor()

  await page.getByRole('button', { name: '更多' }).click()
  await page.getByRole('menuitem', { name: '全部已读' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByText('暂无数据').waitFor()
  // Marking everything as read empties the list of unread reminders but deletes none: the other
  // tab still has them.
  await page.getByRole('tab', { name: '全部' }).click()
  await first.getByText('尾款已到账，请审核').waitFor()
  expect(await page.locator('main:visible').getByText('未读').count()).toBe(0)
})

test('a reminder that was sent while the phone was in a tunnel is counted at its end', async () => {
  const app = await openApp()
  const { page, context, service } = app
  await row(page, '记账').getByLabel('3条未读').waitFor()
  let tries = 0
  // Counts the attempts to open the line for pushes.
  page.on('request', (request) => (tries += Number(request.url().includes('/push?'))))
  await context.setOffline(true)
  await expect
    .poll(async () => {
      service.server.closeAllConnections() // a line that was just being opened may have got through
      // Moves the clock of the page on by three seconds, so that its timers for a new attempt fire
      // without real waiting.
      await page.clock.runFor(3000)
      return tries
    })
    .toBeGreaterThan(2)
  // Sent before the network returns, so the app has to catch up on it by itself: three unread and
  // the missed one make four.
  remind(app, '定金已到账，请审核')
  await context.setOffline(false)
  await row(page, '记账').getByLabel('4条未读').waitFor()
})

test('a notification covers nothing that is typed into or tapped, and moves none of it', async () => {
  const app = await openApp()
  const { page } = app
  const notification = page.getByRole('alert').filter({ hasText: '货款已到账' })
  // The rectangles of all visible controls on the top page. The notification may be a control too,
  // so it is left out by its text.
  const places = () =>
    top(app)
      .locator('button, input, textarea')
      .filter({ visible: true })
      .filter({ hasNotText: '货款已到账' })
      .evaluateAll((controls) =>
        controls.map((control) => {
          const { left, right, top, bottom } = control.getBoundingClientRect()
          return { left, right, top, bottom }
        }),
      )
  // Each page is brought into a state where something is being typed or chosen: an open reply box,
  // a field with the focus, and a drawer.
  const walks = {
    'pages/oa/detail/detail?id=7': () => tap(app, '请输入回复...'),
    'pages/psi/warehouse/edit/edit?id=1': () => box(app, '备注').click(),
    'pages/crm/customer/list/list': async () => {
      await tap(app, '筛选')
      await middleOf(sheet(app).getByRole('button', { name: '确定' })) // the drawer has come in
    },
  }
  for (const [address, step] of Object.entries(walks)) {
    await go(app, address)
    await step()
    const before = await places()
    remind(app, '货款已到账')
    await notification.last().waitFor()
    const { x, y, width, height } = (await notification.last().boundingBox())!
    expect(await places()).toEqual(before)
    // Two rectangles overlap if each begins before the other ends, across and down. Edges that
    // only touch do not count: a control ending at 50 is not covered by a notification starting at
    // 50.
    const covered = before.filter(
      ({ left, right, top, bottom }) => right > x && left < x + width && bottom > y && top < y + height,
    )
    expect(covered).toEqual([])
  }
})

test('a reminder without a record says so; one for a colleague is not shown, one of another enterprise opens nothing', async () => {
  const app = await openApp()
  const { page, service } = app
  const [company] = service.companies
  const data = { id: 0, relationid: 1, date: '' }
  company.push([1], { type: 'remind', staffid: '2', data: { ...data, type: 405, remarks: '给陈静的' } })
  company.push([1], { type: 'remind', enterpriseid: 2, data: { ...data, type: 600, remarks: '另一家公司的' } })
  await page.getByRole('alert').getByText('另一家公司的').click()
  // The one for the colleague was pushed first. As the later one has been shown and tapped by now,
  // this absence is not just a matter of waiting.
  expect(await page.getByText('给陈静的').count()).toBe(0)
  company.call(company.people.get(2), 'CALL Remind/Send', {
    staffid: 1,
    type: 405,
    relationid: 0,
    remarks: '单据已删除',
  })
  await row(page, '进销存').click()
  await page.locator('.row', { hasText: '单据已删除' }).click()
  await page.getByText('参数错误').waitFor()
  expect(page.url()).toContain('news/list')
  // A record that can not be opened still counts as seen: the reminder goes from the list.
  await page.locator('.row', { hasText: '单据已删除' }).waitFor({ state: 'detached' })
})

test('every notification leads somewhere, from the midst of typing, and back to it', async () => {
  const app = await openApp()
  const { page, service } = app
  const [company] = service.companies
  await go(app, 'pages/psi/sales/create/create')
  await tap(app, '选择商品')
  // This 12 is the work in progress. It is looked for again at the end, after all the detours.
  await article(app, 'A4复印纸 70g').getByRole('textbox').fill('12')
  const remarks = '明天上午十点'
  const data = { relationid: 1, remarks, date: '' }
  // Pairs of a push and the page it must open. The staffid '2,1' is a list, which contains the
  // signed-in person 1. The push of type clockin has no data and shows a text of its own.
  for (const [push, address] of [
    [{ type: 'remind', data: { ...data, type: 200 } }, 'crm/customer/views/views'],
    [{ type: 'remind', staffid: '2,1', data: { ...data, type: 405 } }, 'psi/sales/views/views'],
    [{ type: 'remind', data: { ...data, type: 700 } }, 'ballot/detail/detail'],
    [{ type: 'clockin' }, 'hr/clockIn/clockIn'],
  ] as const) {
    company.push([1], push)
    await page
      .getByRole('alert')
      .getByText('data' in push ? remarks : '记得打卡啊')
      .last()
      .click()
    await isAt(app, address)
    await back(app)
  }
  // This type has no page to go to, so its text is shown in a dialog over the unfinished order.
  company.push([1], { type: 'remind', data: { ...data, type: 800 } })
  await page.getByRole('alert').getByText(remarks).last().click()
  await agree(app, remarks)
  await tap(app, '选好了')
  await sees(app, /^共12/)

  // The same must hold for a reminder tapped in the list and not in a notification.
  company.call(company.people.get(2), 'CALL Remind/Send', { ...data, staffid: 1, type: 250 })
  await go(app, 'pages/news/list/list?type=crm&title=客户关系')
  await top(app).locator('.row', { hasText: remarks }).click()
  await agree(app, remarks)
})

test('each kind of push has its effect, and a broken one has none', async () => {
  const { page, service } = await openApp({ phone: {} })
  const push = (payload: object) => service.companies[0].push([1], payload)
  await row(page, '记账').getByLabel('3条未读').waitFor()
  // Known types without their fields, and one type that the app does not know. None of them may
  // show a notification or break the pushes that follow.
  for (const type of ['remind', 'RemindCount', 'url', 'unheard']) push({ type })
  push({ type: 'remind', data: {} })
  // the service sends the fields of the other kinds along, empty
  push({ type: 'remind', count: null, broadcast: null, data: { id: 0, type: 0, remarks: '今晚停机维护' } })
  await page.getByRole('alert').getByText('今晚停机维护').click()
  await page.getByRole('alertdialog', { name: '通知' }).getByRole('button', { name: '确定' }).click()
  // The RemindCount without a count must not have changed or removed the badge.
  expect(await tabBadge(page)).toBe('24')

  push({ type: 'clockin' })
  push({ type: 'RemindCount', count: { count: 0 } })
  await page.locator('nav b').waitFor({ state: 'detached' })
  await page.locator('.notification').waitFor({ state: 'detached' })
  await row(page, '系统消息').getByText('暂无数据').waitFor()
  const notified = (await leftThePhone(page)).filter(([what]) => what === 'notify').map(([, text]) => text)
  // Only the two complete pushes were handed to the phone as notifications.
  expect(notified).toEqual(['今晚停机维护', '记得打卡啊'])

  push({ type: 'url', url: `${service.url}/upload/notice.html` })
  await page.getByText('下载成功。').waitFor()

  const bookkeeping = page.getByRole('region', { name: 'FS·记账' })
  await tap(page, /应用$/)
  await bookkeeping.waitFor()
  // The right is taken away in the service alone. The open page learns of it through the push, and
  // the module vanishes from it.
  Object.assign(service.companies[0].people.get(1), { isadmin: false })
  push({ type: 'reload' })
  await bookkeeping.waitFor({ state: 'detached' })
})

test('a push ends a session, but tells nothing to whoever is about to register, and disturbs nobody', async () => {
  const app = await openApp({ phone: {} })
  const { page, service } = app
  const [company] = service.companies
  company.push([1], { type: 'outlogin' })
  await page.getByText('账号在其它手机登录').waitFor()
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByRole('button', { name: '创建一个新公司' }).click()
  await page.waitForURL('**/reg/reg')
  const reloads = () => service.calls.filter(({ route }) => route === 'GET /api/reload').length
  const before = reloads()
  company.push([1], { type: 'reload' })
  company.push([1], { type: 'outlogin' })
  remind(app, '只给林晓峰看')
  // The download is pushed last and is the only one that may work here. Once its message shows,
  // the three before it have had their turn, and the checks for silence mean something.
  company.push([1], { type: 'url', url: `${service.url}/upload/notice.html` })
  await page.getByText('下载成功。').waitFor()
  expect((await leftThePhone(page)).filter(([what]) => what === 'notify')).toEqual([])
  expect(page.url()).toContain('reg/reg')
  expect(reloads()).toBe(before)
})

test('neither refused shortcuts nor a lost answer hide the messages for good', async () => {
  const { page, service } = await openApp()
  const shortcuts = page.getByRole('button', { name: '工作台' })
  await shortcuts.waitFor()
  // Only the shortcuts are refused: the messages must appear all the same, with a retry in place
  // of the shortcuts.
  service.refuse('WorkingTable/List', '工作台正在维护')
  await page.reload()
  await row(page, '记账').waitFor()
  await page.getByText('工作台正在维护，点击重试').click()
  await shortcuts.waitFor()

  service.lose('Remind/GetCount')
  service.refuse('WorkingTable/List', '工作台正在维护')
  await page.reload()
  // Now the counts are lost as well, and one tap must bring back both parts.
  await page.getByText('网络不给力，点击屏幕重试').click()
  await row(page, '记账').waitFor()
  await shortcuts.waitFor()

  await row(page, '人事').click()
  await page.waitForURL('**/news/list/*')
  service.lose('Remind/GetCount')
  await page.goBack()
  await page.getByText('网络不给力，点击重试').waitFor()
  // With rows already on the screen, a lost answer adds a line to retry but leaves the rows in
  // place and usable.
  await row(page, '记账').getByLabel('3条未读').click()
  await page.waitForURL('**/news/list/*')
})

test('who has few rights can read the reminders of every module, and finds no page of the others', async () => {
  const { page } = await openApp({ as: '13800000012', phone: {} })
  await row(page, '记账').click()
  await isAt(page, 'news/list/list')
  await sees(page, '暂无数据')
  await back(page)
  await page.getByRole('button', { name: '搜索' }).click()
  const box = page.getByPlaceholder('搜索通讯录/应用')
  await box.fill('管理')
  // The hint goes away once the search has run. Only after that does the absence of buttons prove
  // that nothing was found.
  await page.getByText('搜索指定内容').waitFor({ state: 'detached' })
  expect(await page.locator('main:visible button').count()).toBe(0)
  await box.fill('工资')
  await page.getByRole('button', { name: '工资条' }).waitFor()
  // Spaces around the name must not spoil the search.
  await box.fill(' 陈静 ')
  await page.getByText('总经办/财务部').waitFor()
  await page.getByRole('button', { name: '拨打陈静的电话', exact: true }).click()
  expect(await leftThePhone(page)).toContainEqual(['talk', 'tel:13800000002'])
  await box.blur()
  await page.getByRole('button', { name: '清空' }).click()
  await page.getByRole('button', { name: '通讯录' }).click()
  await page.getByPlaceholder('搜索通讯录', { exact: true }).fill('工资')
  await expect.poll(() => page.getByText('搜索指定内容').isVisible()).toBe(false)
  // The same word found 工资条 in the search of everything. The search of the directory must not
  // offer it.
  expect(await row(page, '工资条').count()).toBe(0)
})

test('colleagues are found while the directory is still on its way, and get their departments with it', async () => {
  const { page, service } = await openApp({ as: '', at: 'pages/search/search' })
  const arrive = service.hold('common/DepartmentStaff')
  // Signs in by writing the record into the storage by hand, so that the held answer about
  // departments is still outstanding when the app starts.
  await page.evaluate((record) => {
    localStorage.setItem('launchFlag', 'true')
    localStorage.setItem('StaffData', JSON.stringify(record))
  }, service.signIn('13800000001'))
  await page.reload()
  await page.getByPlaceholder('搜索通讯录/应用').fill('陈静')
  await page.getByRole('button', { name: '拨打陈静的电话', exact: true }).waitFor()
  expect(await page.getByText('总经办/财务部').count()).toBe(0)
  arrive()
  await page.getByText('总经办/财务部').waitFor()
})

test('a search is not held up by an earlier one, and a refused one does not pass for empty', async () => {
  const { page, service } = await openApp({ at: 'pages/search/search' })
  const box = page.getByPlaceholder('搜索通讯录/应用')
  // The answer to 陈 stays away while 王磊 is typed. His result has to appear without waiting for it.
  const arrive = service.hold('AddressList/List')
  await box.fill('陈')
  await expect.poll(() => service.calls.some(({ sent }) => sent.key === '陈')).toBe(true)
  await box.fill('王磊')
  await page.locator('section:not(.old)', { hasText: '王磊' }).last().waitFor()
  arrive()

  service.refuse('AddressList/List', '通讯录正在同步')
  await box.fill('赵敏')
  // A refused search must say so and offer a retry, which then has to find 赵敏.
  await page.getByText('通讯录正在同步，点击重试').click()
  await page.getByRole('button', { name: '拨打赵敏的电话', exact: true }).waitFor()
})

test('shortcuts are put into order by touch, added and removed', async () => {
  const { page, service, settled } = await openApp({ context: { viewport: { width: 360, height: 360 } } })
  await page.getByRole('button', { name: '工作台' }).click()
  await page.getByRole('button', { name: '设置常用应用' }).click()
  // Sorted by where the rows are drawn, not by their order in the document, as a row being dragged
  // may be moved on the screen alone.
  const names = () =>
    page
      .locator('.sort .row')
      .evaluateAll((rows) =>
        rows
          .sort((a, b) => a.getBoundingClientRect().top - b.getBoundingClientRect().top)
          .map((one) => one.textContent!.replace('删除', '').trim()),
      )
  await expect.poll(names).toEqual(['打卡', '任务', '收入管理', '支出管理', '备忘录', '客户列表'])

  const finger = await fingerOn(page)
  // Takes a row by its grip, or with `hold` by the shortcut itself, and moves it by `by` pixels in
  // five equal steps, so -130 goes up 26 at a time. `until` runs with the finger still down, for
  // what has to happen in the midst of dragging.
  async function drag(name: string, by: number, { hold = false, until = async () => {} } = {}) {
    const shortcut = page.locator('.sort .row', { hasText: name })
    const { x, y } = await middleOf(shortcut.locator(hold ? '.cut' : '.grip'))
    await finger.down({ x, y })
    await page.locator('.dragged').waitFor()
    for (let step = 1; step <= 5; step++) await finger.move({ x, y: y + (by * step) / 5 })
    await until()
    await finger.up()
  }
  const orders = () => service.calls.filter(({ route }) => route.endsWith('dragSort')).map(({ sent }) => sent.ids)
  await drag('收入管理', -130)
  await expect.poll(names).toEqual(['收入管理', '打卡', '任务', '支出管理', '备忘录', '客户列表'])
  const readAgain = async () => {
    // The wait begins before the app is brought back, or the answer could arrive unnoticed.
    const answer = page.waitForResponse(/GetMyWorkingTable/)
    await comeBack(page)
    await answer
    await settled()
  }
  // The list is read again during the drag, and that answer must not undo the move.
  await drag('打卡', 65, { hold: true, until: readAgain })
  await expect.poll(names).toEqual(['收入管理', '任务', '打卡', '支出管理', '备忘录', '客户列表'])
  // A row is about 65 high, as the move above shows, so 20 is too little to change places. No
  // third order may be sent.
  await drag('任务', 20)
  await expect.poll(orders).toEqual([
    [4, 2, 3, 5, 6, 7],
    [4, 3, 2, 5, 6, 7],
  ])
  // the end of the list is out of sight, and comes to the finger at the edge
  const moved = ['任务', '打卡', '支出管理', '备忘录', '客户列表', '收入管理']
  // The finger stays down until the list has scrolled under it and the row has come last.
  await drag('收入管理', 230, { until: () => expect.poll(names).toEqual(moved) })
  await expect.poll(orders).toHaveLength(3)

  await page.locator('.sort .row', { hasText: '备忘录' }).getByRole('button', { name: '删除' }).click()
  await page.getByText('删除成功').waitFor()
  // The shortcut is added, but the answer of the menu that follows is lost. The addition must
  // still show, next to a line to retry.
  service.lose('WorkingTable/MenuList')
  await page.getByRole('button', { name: '添加日程' }).click()
  await page.getByText('添加成功').waitFor()
  await expect.poll(names).toContain('日程')
  await page.getByText('网络不给力，点击重试').waitFor()
  await page.goBack()
  await page.getByRole('button', { name: '更多' }).click()
  const panel = page.getByRole('dialog', { name: '工作台' })
  await panel.getByRole('button', { name: '日程' }).waitFor()
  const shown = await panel.locator('section').first().locator('.tiles button').allInnerTexts()
  // The panel must show the result of all steps: the dragged order without 备忘录, and 日程 at the end.
  expect(shown).toEqual(['任务', '打卡', '支出管理', '客户列表', '收入管理', '日程'])
})

// The last value is the text that the page must show afterwards: its script changes it in the
// browser and must not run on the phone.
test.each([
  ['in a browser', undefined, '运行了'],
  ['on a phone, whose shell listens to every script', 'ios', '没有运行'],
] as const)('a foreign announcement gives out files, but can not reach the app: %s', async (_, system, script) => {
  const { page, service } = await openApp({ phone: { system } })
  if (system) page.removeAllListeners('console') // the browser complains of the script that it holds back
  // The route is set on the context, not on the page, so that it also answers the window opened
  // from the announcement.
  await page.context().route('**/notice.html', (route) =>
    route.fulfill({
      contentType: 'text/html; charset=utf-8',
      body: `<p id="p">没有运行</p><script>p.textContent = "运行了"</script>
        <a href="data:," download>附件</a> <a href="/notice.html" target="_blank">新窗口</a>`,
    }),
  )
  await row(page, '系统消息').click()
  await page.getByText('查看详情').last().click()
  const frame = page.frameLocator('iframe')
  // The event is awaited together with the click, as it may come before the click has returned.
  await Promise.all([page.waitForEvent('download'), frame.getByText('附件').click()])
  const [opened] = await Promise.all([page.waitForEvent('popup'), frame.getByText('新窗口').click()])
  expect(await opened.evaluate(() => origin)).toBe(system ? 'null' : service.url) // "null" is a page in a sandbox
  expect(await frame.locator('#p').innerText()).toBe(script)
  // Reading the document of the parent throws for a page of another origin. A title would mean
  // that the announcement can get at the app.
  const reached = await frame.locator('body').evaluate(() => {
    try {
      return parent.document.title
    } catch {
      return ''
    }
  })
  expect(reached).toBe('')
  await page.getByText('在浏览器中打开').click()
  expect(await leftThePhone(page)).toContainEqual(['open', `${service.url}/upload/notice.html`])
})

test('a tapped reminder whose page could not be opened stays unread', async () => {
  const app = await openApp()
  const { page, context } = app
  // The script of the record page can not be loaded, so the tap leads to a question and not to the
  // record.
  await context.route(/views-.*\.js/, (route) => route.abort())
  remind(app, '定金已到账，请审核')
  await page.getByRole('alert').getByText('定金已到账，请审核').click()
  await tap(app, '取消')
  // whatever the tap sent has arrived before this list's answer
  await row(page, '记账').click()
  await page.locator('main:visible .row').getByText('定金已到账').waitFor()
  expect(sentTo(app, 'SetRead')).toEqual([])
})

test('a shortcut is found although its address lacks the leading "/", and says so when it has none', async () => {
  const app = await openApp()
  // The address has no leading slash, while the one awaited at the end has it. The entry beside it
  // has no address and must answer with a message.
  const shortcut = { id: 2, pid: 1, name: '收入管理', appurl: 'pages/fs/incomedaily/list/list' }
  await app.page.route(/WorkingTable\/List/, (route) =>
    route.fulfill({
      json: [{ id: 1, pid: 0, name: '常用' }, { id: 3, pid: 1, name: '旧菜单', appurl: null }, shortcut],
    }),
  )
  await app.page.reload()
  await tap(app, '工作台')
  await tap(app, '旧菜单')
  await said(app, '页面不存在')
  await tap(app, '收入管理')
  await app.page.waitForURL(/#\/pages\/fs\/incomedaily\/list/)
})
