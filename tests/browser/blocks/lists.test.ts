/*
 * Checks how lists and records are read: page by page, again after a failure, and again when the
 * user comes back. The tests either steer the service, by refusing, holding or losing a call, or
 * answer the list's route themselves from an array they can change between two calls. They then
 * compare the rows on the page or the queries that were sent. Scrolling the last row into view is
 * what asks for a further page, and a first page has 15 rows where the service gives them.
 */
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { fingerOn } from '../finger'
import { comeBack, go, rowsOf, sentTo, top } from '../steps'

const at = 'pages/fs/incomedaily/list/list'
const route = 'fs/incomedaily/list'
/** So short that the end of the first page is out of sight. */
const context = { viewport: { width: 390, height: 440 } }

test('a refused list says why, and a further page that failed can be asked for again', async () => {
  const { page, service } = await openApp({ context })
  // The app was opened without the list, so the refusal is in place before the list is read for
  // the first time.
  service.refuse(route, '账套正在结转，请稍后再试')
  await page.evaluate((to) => {
    location.hash = `/${to}`
  }, at)
  await page.getByText('账套正在结转，请稍后再试').waitFor()
  await page.getByRole('button', { name: '重试' }).click()
  await page.getByText('已审核').first().waitFor()

  await page.getByRole('button', { name: '筛选' }).click()
  await page.getByRole('group', { name: '业务日期' }).getByRole('button', { name: '全部' }).click()
  // The hold takes the first page and the loss the one after it, so the order of these two lines
  // matters.
  const letGo = service.hold(route)
  service.lose(route) // the page after it, which is asked for before anybody scrolls
  await page.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => sentTo({ service }, route).at(-1)).toMatchObject({ isok: true, servicedate1: '' })
  letGo()
  const rows = page.locator('main:visible .row')
  await expect.poll(() => rows.count()).toBe(15)
  await rows.last().scrollIntoViewIfNeeded()
  await page.getByText('网络不给力，点击重试').click()
  await expect.poll(() => rows.count()).toBeGreaterThan(15)
  // The last two queries are the further page that failed and its repetition, which must ask for
  // exactly the same.
  const [before, after] = sentTo({ service }, route).slice(-2)
  expect(after).toEqual(before)
})

test('further pages keep the query of the first, and an overtaken answer is dropped', async () => {
  const { page, service } = await openApp({ at, context })
  const rows = page.locator('main:visible .row')
  await rows.first().waitFor()
  const letGo = service.hold(route)
  await page.getByRole('button', { name: '筛选' }).click()
  await page.getByPlaceholder('请输入关键字').fill('没有这样的单据')
  await page.getByRole('button', { name: '确定' }).click()
  // While the held query is unanswered the old rows stay, dimmed. The second query overtakes it,
  // and the empty result released afterwards must not replace the 15 rows.
  await expect
    .poll(() =>
      rows
        .first()
        .locator('..')
        .evaluate((list) => getComputedStyle(list).opacity),
    )
    .toBe('0.45')
  await page.getByRole('button', { name: '筛选' }).click()
  await page.getByPlaceholder('请输入关键字').fill('')
  await page.getByRole('group', { name: '业务日期' }).getByRole('button', { name: '全部' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => rows.count()).toBe(15)
  letGo()

  await page.getByRole('button', { name: '筛选' }).click()
  // A keyword that was typed but not confirmed must not get into the query of the next page, the
  // one with offset 15.
  await page.getByPlaceholder('请输入关键字').fill('只是改了，还没有确定')
  await page.goBack()
  await rows.last().scrollIntoViewIfNeeded()
  await expect.poll(() => rows.count()).toBeGreaterThan(15)
  expect(sentTo({ service }, route).find(({ offset }) => offset === 15)).toMatchObject({
    isok: true,
    key: '',
    servicedate1: '',
  })
})

test('a list whose total promises more than there is comes to an end', async () => {
  const { page } = await openApp({ at })
  await page.locator('main:visible .row').first().waitFor()
  const rows = Array.from({ length: 16 }, (_, id) => ({ id, statename: '已审核', projects: '服务收入', payamount: 1 }))
  // Offset 0 gets all 16 rows and any other offset none, though the total says 40. A list that
  // trusted the total would go on asking for ever.
  await page.route(/incomedaily\/list$/i, (request) =>
    request.fulfill({ json: { rows: request.request().postDataJSON().offset ? [] : rows, total: 40 } }),
  )
  await page.getByRole('button', { name: '筛选' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => page.locator('main:visible .row').count()).toBe(16)
  await page.locator('main:visible .row').last().scrollIntoViewIfNeeded()
  await page.getByText('没有更多数据了').waitFor()
})

test('a record that could not be read again says so, and is read before anything is decided', async () => {
  const { page, service } = await openApp({ at })
  await page.getByText('未审核').first().click()
  await page.getByRole('button', { name: '审核', exact: true }).click()
  await page.getByRole('alertdialog').waitFor()
  // Set just before agreeing, so that the reading which follows is lost. Pressing 审核 again must
  // read the record first, and then ask nothing.
  service.lose('fs/incomedaily/views')
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByText('网络不给力，点击重试').waitFor()
  await page.getByRole('button', { name: '审核', exact: true }).click()
  await page.getByRole('button', { name: '更多' }).waitFor()
  expect(await page.getByRole('alertdialog').count()).toBe(0)
})

test.each([
  ['apv/index/index', 'myapply/list', '待我审批', '我的申请'],
  ['fs/billproject/list/list', 'billproject/TableList', '支出科目', '收入科目'],
  ['hr/staff/views/details/details?id=3', 'StaffRecordlog', '人事档案', '员工记录'],
  ['oa/detail/detail?id=6', 'oa/GetReply', '赞', '回复'],
])('a tab of %s whose last reading has failed is read again when it is shown', async (at, call, other, first) => {
  const app = await openApp({ at: `pages/${at}` })
  const retry = top(app).getByText('网络不给力，点击重试')
  const toTab = (name: string) => top(app).getByRole('tab', { name }).click()
  await toTab(first)
  await app.settled()
  app.service.lose(call)
  await comeBack(app)
  await retry.waitFor()
  // Nobody presses the retry text: showing the tab again has to be enough to start the reading.
  await toTab(other)
  await toTab(first)
  await retry.waitFor({ state: 'detached' })
})

test('only what reads itself again can be pulled down, and a pull that the phone breaks off leaves no mark', async () => {
  const app = await openApp({ at: 'pages/oa/my/myreceipt/myreceipt' })
  const finger = await fingerOn(app.page)
  const mark = top(app).getByRole('status', { name: '刷新' })
  await finger.down({ x: 200, y: 66 }) // on the names of the tabs
  await finger.move({ x: 200, y: 90 })
  // The finger has moved 94 pixels by now, more than the 60 that bring the mark on the list below,
  // so its absence is not due to too short a pull.
  await finger.move({ x: 200, y: 160 })
  expect(await mark.count()).toBe(0)
  await finger.up()

  await go(app, at)
  await top(app).locator('.row').first().waitFor()
  await finger.down({ x: 200, y: 300 })
  await finger.move({ x: 200, y: 360 })
  await mark.waitFor()
  // Breaks the touch off instead of lifting the finger, so the mark has to go without a regular
  // end of the pull.
  await finger.lose()
  await mark.waitFor({ state: 'detached' })
})

test('a list that was narrowed anew is read from its top', async () => {
  const { page } = await openApp({ at, context })
  const rows = page.locator('main:visible .row')
  const scrolled = () => page.locator('main:visible').evaluate((main) => main.scrollTop)
  await rows.last().scrollIntoViewIfNeeded()
  // Makes sure the list was scrolled at all, or the zero at the end would prove nothing.
  expect(await scrolled()).toBeGreaterThan(0)
  await page.getByRole('button', { name: '筛选' }).click()
  await page.getByRole('group', { name: '业务日期' }).getByRole('button', { name: '全部' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect.poll(scrolled).toBe(0)
})

const entry = (n: number) => ({ id: n, projects: `第${n}笔`, statename: '未审核', payamount: 1 })
/** Movements of several tables: their ids come again. The 16th and the 17th say the same. */
const movement = (n: number): object =>
  n === 16 ? movement(17) : { id: n % 7, relationname: `第${n}笔`, type: '转入金额', amountin: 1 }
/**
 * Movement 16 yields 第17笔 here, as it is the same as 17, so the expected names hold that one
 * twice.
 */
const names = (records: object[]) => records.map((record) => /第\d+笔/.exec(JSON.stringify(record))![0])
/** Opens a list of what `records` holds at each call. */
async function openList(path: string, route: RegExp, records: object[]) {
  const app = await openApp({ context })
  // `records` is read anew at each call, so what a test does to the array shows in the next
  // answer.
  await app.page.route(route, (request) => {
    const { offset, PageSize } = request.request().postDataJSON()
    return request.fulfill({ json: { rows: records.slice(offset, offset + PageSize), total: records.length } })
  })
  await go(app, `pages/${path}`)
  await top(app).locator('.row').first().waitFor()
  const shown = async () => (await rowsOf(app)).map((text) => /第\d+笔/.exec(text)?.[0])
  async function scrolled() {
    await top(app).locator('.row').last().scrollIntoViewIfNeeded()
    return shown()
  }
  return { app, shown, scrolled }
}

test.each([
  ['fs/incomedaily/list/list', /incomedaily\/list$/i, entry],
  ['fs/fundsflow/list/list', /fundsflow\/list$/i, movement],
])('%s shows each record once, whatever comes in meanwhile', async (path, route, make) => {
  const records: object[] = Array.from({ length: 31 }, (_, i) => make(31 - i))
  const early = names(records)
  const { app, shown, scrolled } = await openList(path, route, records)
  // Pushes every record down by one. The first page ended with 17 at index 14; now 17 is at index
  // 15, where the next page begins. It must not show twice, even with its state changed, yet the
  // equal movement 16 must not be dropped as a repetition.
  records.unshift(make(32))
  if (make === entry) Object.assign(records[15], { statename: '已审核' }) // it is the next page's first by now
  await expect.poll(scrolled).toEqual(early)
  records.reverse()
  await comeBack(app)
  // All 32 names are expected without scrolling, so the reading again has to cover everything
  // loaded before.
  await expect.poll(shown).toEqual(names(records))
})

test('what moves up a list while others go is not passed over', async () => {
  const records = Array.from({ length: 40 }, (_, i) => entry(40 - i))
  const { scrolled } = await openList('fs/incomedaily/list/list', /incomedaily\/list$/i, records)
  // Takes out 37 and 36. Records 25 and 24 move from indexes 15 and 16 to 13 and 14, so asking
  // from offset 15 alone would miss them.
  records.splice(3, 2)
  await expect.poll(scrolled).toEqual(names(records))
})
