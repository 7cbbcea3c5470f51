/*
 * Checks what a page does when the user comes back to the app: it reads again, but keeps what the
 * user has set. The tests first change the service's records or the clock, then call comeBack, and
 * then look at the page or at the calls that were sent. returnTo is for cases in which nothing on
 * the page tells that the new answer has come. The table of settings feeds one test, which
 * compares a reading of the page from before the return with one from after it.
 */
import { expect, test } from 'vitest'
import { openApp, type App } from '../app'
import {
  agree,
  asOwner,
  back,
  box,
  choose,
  comeBack,
  filterBy,
  go,
  lastTo,
  oneLine,
  pickIn,
  rowsOf,
  sees,
  sentTo,
  sheet,
  stateIs,
  tap,
  top,
  wireTo,
} from '../steps'

/** The user returns to the app, and what is read then has arrived. */
async function returnTo(app: App, route: string) {
  // The waiting begins before the return, since an answer that came earlier would be missed. Both
  // sides are put into lower case, so the spelling of the route doesn't matter.
  const answer = app.page.waitForResponse((response) => response.url().toLowerCase().includes(route.toLowerCase()))
  await comeBack(app)
  await answer
  await app.settled()
}

test('a debt that a colleague has collected meanwhile is not collected again', async () => {
  const app = await openApp({ at: 'pages/fs/receivable/details/details?id=5' })
  const owed = (amount: string) => top(app).getByText(amount).first().waitFor()
  await owed('13000.00')
  const collected = { ReceivableId: 5, Number: 'SK-1', AccountId: 1, PayAmount: 5000, BelongerId: 1 }
  // The inner call creates the collection, and its result is what the outer one examines. Nothing
  // is tapped, so the page still shows the old debt until the return.
  asOwner(app, 'GET fs/Receivable/Examine', asOwner(app, 'POST fs/Receivable/CreateDetails', collected))
  await comeBack(app)
  await tap(app, '新建')
  // 13000 less the 5000 collected. The step to the parent ties the amount to this label, as the
  // same figure may stand elsewhere.
  await top(app).getByText('原单欠款（元）').locator('..').getByText('8000.00').waitFor()
  await back(app)
  await owed('8000.00')
})

const press = (app: App, name: string | RegExp) => top(app).getByRole('button', { name }).first().click()
const tick = (app: App, name: string | RegExp) => top(app).getByRole('checkbox', { name }).first().click()
const ticked = async (app: App) => oneLine(await top(app).locator('[aria-checked=true]').allInnerTexts())

/** What the user has set, the call that a return repeats, and what must still be there afterwards. */
const settings: [
  at: string,
  set: (app: App) => Promise<unknown>,
  route: string,
  kept: (app: App) => Promise<unknown>,
][] = [
  [
    'psi/warehouse/warehouse',
    (app) => choose(app, '禁用'),
    'warehouse/list',
    (app) => top(app).locator('.group-title').allInnerTexts(),
  ],
  [
    'crm/customer/list/list',
    async (app) => {
      await choose(app, '批量删除')
      // Counted from 0, these are the second and the fourth row, with one between them that stays
      // without a tick.
      await top(app).locator('.row').nth(1).click()
      await top(app).locator('.row').nth(3).click()
    },
    'customer/list',
    (app) => top(app).locator('.row:has(.tick.on)').allInnerTexts(),
  ],
  [
    'fs/billproject/list/list',
    async (app) => {
      await tap(app, '批量删除')
      await press(app, /^展开/)
      await top(app).locator('[aria-level="2"]').getByRole('checkbox').first().click()
    },
    'billproject/TableList',
    ticked,
  ],
  ['ballot/ballotDetail/ballotDetail?id=2', (app) => tick(app, /./), 'ballot/get', ticked],
  [
    'psi/goods/goods',
    async (app) => {
      // Fifteen rows must be there first, so that the area is long enough to be scrolled by 333.
      await top(app).locator('.row').nth(14).waitFor()
      await top(app)
        .locator('main')
        .evaluate((area) => area.scrollTo(0, 333))
    },
    'goods/list',
    (app) =>
      top(app)
        .locator('main')
        .evaluate((area) => area.scrollTop),
  ],
  [
    'apv/index/index', // what was typed into the filter holds from "确定" on
    async (app) => {
      await top(app).locator('.row').first().waitFor()
      await tap(app, '筛选')
      // Typed but not confirmed: if the return sent this word along, the rows compared afterwards
      // would differ.
      await box(app, '关键字').pressSequentially('没有这样的')
    },
    'myapply/list',
    rowsOf,
  ],
  [
    'apv/detail/detail?id=1',
    async (app) => {
      await press(app, /评论/)
      await app.page.getByPlaceholder('请输入评论...').pressSequentially('请补发票')
    },
    'GetDetialData',
    (app) => app.page.getByPlaceholder('请输入评论...').inputValue(),
  ],
]

test.each(settings)('a return to %s resets nothing that was set there', async (at, set, route, kept) => {
  const app = await openApp({ at: `pages/${at}` })
  await set(app)
  const before = await kept(app)
  // An empty text or a scroll position of 0 would mean that nothing had been set, and the
  // comparison would prove nothing.
  expect(before).toBeTruthy()
  await returnTo(app, route)
  expect(await kept(app)).toEqual(before)
})

test('a return reads once, outdates no save, and leaves what is there when it fails', async () => {
  const app = await openApp()
  const reads = (route: string) => sentTo(app, route).length
  await sees(app, '系统消息')
  await expect.poll(() => reads('GetRemindsModule')).toBe(1)
  await returnTo(app, 'GetRemindsModule')
  // One more than before: a return may repeat the call once, not twice.
  expect(reads('GetRemindsModule')).toBe(2)

  await go(app, 'pages/fs/incomedaily/views/views?id=1')
  await stateIs(app, '未审核')
  const answer = app.service.hold('IncomeDaily/Examine')
  await tap(app, '审核')
  await agree(app, '确定审核该单据？')
  await expect.poll(() => reads('IncomeDaily/Examine')).toBe(1)
  // The record is read again while the review is still held back. Once the review is answered the
  // page has to go on to 已审核, whatever the early reading said.
  const readTooEarly = app.page.waitForResponse(/IncomeDaily\/views/i)
  await comeBack(app)
  await readTooEarly
  answer()
  await stateIs(app, '已审核')

  await app.settled() // the readings after the review must not be the one that is refused
  app.service.refuse('IncomeDaily/views', '账套正在结转')
  await comeBack(app)
  await sees(app, /账套正在结转/)
  // The failure is told, but the record that was read before stays on the page.
  await stateIs(app, '已审核')
})

test('a period goes on with the calendar, and days that the user has set stay', async () => {
  const app = await openApp({ at: 'pages/fs/incomedaily/list/list' })
  /** The user comes back to the app on that day of June, and finds the records of these days. */
  async function backOn(day: number, route: string, days: string[]) {
    // The day must have one digit, because the zero is put before it here.
    await app.page.clock.setSystemTime(new Date(`2026-06-0${day}T08:00:00+08:00`))
    await comeBack(app)
    // Of the last call only the two bounds of the period are compared, the fields ending in Date1
    // and Date2. At least one call must have been sent, hence the wait for a row before the first
    // use.
    const asked = () => Object.entries(wireTo(app, route).at(-1)!).filter(([key]) => /Date[12]$/.test(key))
    await expect.poll(() => asked().map(([, value]) => value)).toEqual(days)
  }
  await top(app).locator('.row').first().waitFor()
  // Nothing has been set yet, so the period is the whole month of the new date.
  await backOn(1, 'incomedaily/list', ['2026-06-01', '2026-06-30'])

  const days = sheet(app).getByRole('group', { name: '业务日期' })
  await filterBy(app, () => days.getByRole('button', { name: '今日' }).click())
  await backOn(2, 'incomedaily/list', ['2026-06-02', '2026-06-02'])
  await filterBy(app, async () => {
    // 今日 moves with the calendar, from the 1st to the 2nd. Confirming the end date by hand, even
    // unchanged, makes the days fixed, and on the 3rd they are still the 2nd.
    await tap(app, '业务日期至 2026-06-02')
    await app.page.getByRole('dialog', { name: '业务日期至' }).getByRole('button', { name: '确定' }).click()
  })
  await backOn(3, 'incomedaily/list', ['2026-06-02', '2026-06-02'])
})

test('what is open over New Year goes on with the calendar, and a year that the user has chosen stays', async () => {
  const app = await openApp({ at: 'pages/hr/staff/views/views?id=4' })
  await sees(app, '考勤 · 05月份考勤情况')
  await go(app, 'pages/hr/staffManage/salaryBenefits/list/list')
  await go(app, 'pages/crm/index/index')
  const conversion = top(app).getByRole('region', { name: '线索转换' })
  // Without a choice the year shown follows the clock, so 2027 gives 2027. After 2025 was picked,
  // the return in 2028 must still ask for 2025.
  async function openIn(year: number, shown: number) {
    await app.page.clock.setSystemTime(new Date(`${year}-01-04T08:00:00+08:00`))
    await comeBack(app)
    await lastTo(app, 'ClueTransforList').toMatchObject({ year: String(shown) })
    await conversion.getByText(String(shown), { exact: true }).waitFor()
  }
  await openIn(2027, 2027)
  await conversion.getByRole('button', { name: '筛选' }).click()
  await pickIn(app, '年份', '2025年')
  await tap(app, '确定')
  await sheet(app).getByRole('button', { name: '确定' }).click()
  await openIn(2028, 2025)
  await back(app)
  // This list was opened before the clock was moved, and its filter must offer 2028 all the same.
  await filterBy(app, () => pickIn(app, '年份', '2028年'))
  await back(app)
  await sees(app, '考勤 · 01月份考勤情况')
})

test('a document that was begun yesterday shows the day on which it will be booked', async () => {
  const app = await openApp({ at: 'pages/fs/incomedaily/create/create' })
  await sees(app, '单据编号')
  // On the day itself the form doesn't show the date. A day later it has to name the 12th, the day
  // on which it was begun.
  expect(await app.page.getByText('业务日期').count()).toBe(0)
  await app.page.clock.setSystemTime(new Date('2026-05-13T08:00:00+08:00'))
  await comeBack(app)
  await sees(app, '2026-05-12')
  await go(app, 'pages/fs/draftbox/edit/edit?id=1')
  await sees(app, '2026-05-12')
})

test('what came overnight is in each list of the work tab in the morning; during the day they are read once, unless that fails', async () => {
  const app = await openApp({ at: 'pages/oa/list/list' })
  const toTab = (name: string) => top(app).getByRole('tab', { name, exact: true }).click()
  const asked = () => sentTo(app, 'oa/list').map(({ modular }) => modular)
  await expect.poll(asked).toEqual([''])
  app.service.lose('oa/list')
  await toTab('公告')
  await sees(app, '网络不给力，点击屏幕重试')
  await comeBack(app)
  await expect.poll(asked).toEqual(['', 'announce', 'announce'])
  await toTab('全部')
  await comeBack(app)

  const news = { type: 4, Title: '盘点通知', Remarks: '今早九点盘点', EndTime: '2026-05-14' }
  asOwner(app, 'POST oa/create', news)
  await app.page.clock.setSystemTime(new Date('2026-05-13T08:00:00+08:00'))
  await comeBack(app)
  await sees(app, news.Title)
  await toTab('公告')
  // The first announce failed and was repeated by the return. The second return, on the same day,
  // read nothing. The next morning the return reads the open tab again, and 公告 is read again when
  // it is opened: five calls in all.
  await expect.poll(asked).toEqual(['', 'announce', 'announce', '', 'announce'])
})
