/*
 * Opens the list pages in a browser and compares the queries that reach the service, field for
 * field, before and after a filter is set. One table holds a row per page and a single
 * parameterised test runs through it. The later tests follow some lists further: through a refused
 * answer, a pull, a visit to a detail page, a narrow screen. They read the service's record of
 * calls, so a check polls wherever the request may still be under way.
 */
import { expect, test } from 'vitest'
import { openApp, type App } from '../app'
import { pullDown } from '../finger'
import { choose, filterBy, go, isAt, lastTo, pickIn, rowsOf, said, sheet, tap, toggle, top, wireTo } from '../steps'
import { thisMonth, totalsOf } from './steps'

/**
 * The group has to be named because one sheet can offer the same word under several headings, such
 * as 本月 for more than one date. Playwright matches names by substring unless `exact` is set, so 全部
 * could otherwise hit a longer label that contains it.
 */
const chip = (app: App, group: string, name: string) =>
  sheet(app).getByRole('group', { name: group }).getByRole('button', { name, exact: true }).click()
/**
 * The same period under two pairs of keys: ServiceDate1 and ServiceDate2 run from 2026-05-01 to
 * 2026-05-31, and so do the BusinessDate ones. The dates are fixed, so these tests hold only while
 * the app's clock stands in May 2026.
 */
const [service, business] = [thisMonth('ServiceDate'), thisMonth('BusinessDate')]
/**
 * Empty strings differ from missing keys under `toEqual`. Some pages send both dates empty once
 * all days are chosen, others leave the keys out, and each row of the table states which.
 */
const noDays = (key: string) => ({ [`${key}1`]: '', [`${key}2`]: '' })
const allDays = (app: App) => chip(app, '业务日期', '全部')
const switches = { ShowToVoid: false, ShowToSettled: false }
/**
 * TimeLimit is a caption that travels beside the dates. The fs row expects it to remain 本月 next to
 * two empty dates after all days were chosen.
 */
const flowSwitches = { ShowToVoid: false, ShowToRec: false, ShowToPay: false, Type: 0, TimeLimit: '本月' }
/**
 * Keys are compared literally, so RetrunAllField has to be spelt here just as the pages send it.
 */
const daily = { ProjectIds: '', Status: -1, RetrunAllField: true }
/**
 * Takes the noun first and returns a function of the app, which is the shape the `narrow` column
 * of the table needs.
 */
const withZero = (noun: string) => (app: App) => toggle(app, `显示欠款为零的${noun}`)
const lastMonth = (app: App) => chip(app, '时间范围', '上月')
const bills = { key: '', RetrunAllField: true }

/**
 * `first` and `then` hold what is particular to a page. The test adds `offset` and `PageSize`
 * itself, the latter from `size`, so a row must not repeat them.
 */
type Row = [
  page: string,
  route: string,
  size: number,
  first: object,
  narrow: (app: App) => Promise<unknown>,
  then: object,
]
// prettier-ignore
const lists: Row[] = [
  ['fs/billtransfer/list/list', 'fs/BillTransfer/list', 15, service, allDays, { SearchType: 0, ...noDays('ServiceDate'), isok: true }],
  ['psi/billtransfer/list/list', 'psi/BillTransfer/list', 15, {}, (app) => pickIn(app, '转入账户', '现金'), { ...service, AccountInId: 1 }],
  ['psi/incomeDaily/list/list', 'psi/IncomeAndPay/list', 15, service, allDays, daily],
  ['psi/payDaily/list/list', 'psi/IncomeAndPay/list', 15, { ...service, AccountType: true }, (app) => pickIn(app, '科目类型', '管理费用'), { ...daily, ...service, AccountType: true, AccountId: 0, ProjectIds: 12 }],
  ['fs/receivable/list/list', 'fs/Receivable/list', 15, business, allDays, { ...switches, ...noDays('BusinessDate'), isok: true }],
  ['fs/payable/list/list', 'fs/Payable/list', 15, service, (app) => pickIn(app, '供应商名称', '广东榄岸电器销售公司'), { ...switches, ...service, SupplierId: 5, isok: true }],
  ['psi/receivable/list/list', 'psi/Receivable/list', 15, service, allDays, switches],
  ['psi/payable/list/list', 'psi/Payable/list', 15, service, (app) => chip(app, '制单日期', '本月'), { ...switches, ...service, ...thisMonth('CreatedDateTime') }],
  ['fs/BillArrears/recList/list', 'fs/BillArrears/RecList', 15, {}, withZero('客户'), { ...bills, IsShow: true, isok: true }],
  ['fs/BillArrears/payList/payList', 'fs/BillArrears/PayList', 10, {}, withZero('供应商'), { ...bills, IsShow: true, isok: true }],
  ['psi/BillArrears/recList/list', 'psi/BillArrears/RecList', 15, {}, withZero('客户'), { ...bills, IsShow: false, isShow: true, isok: true }],
  ['psi/BillArrears/payList/payList', 'psi/BillArrears/PayList', 10, {}, withZero('供应商'), { ...bills, IsShow: true }],
  ['fs/BillArrears/recDetail/detail?id=1', 'fs/BillArrears/RecDetail', 15, { CustomerId: '1', Type: '本月' }, lastMonth, { ...bills, CustomerId: '1', Type: '上月', isok: true }],
  ['fs/BillArrears/payDetail/payDetail?id=5', 'fs/BillArrears/PayDetail', 15, { SupplierId: '5', Type: '本月' }, lastMonth, { key: '', SupplierId: '5', Type: '上月', isok: true }],
  ['psi/BillArrears/payDetail/payDetail?id=3', 'psi/BillArrears/PayDetail', 15, { SupplierId: '3', Type: '本月' }, lastMonth, { key: '', SupplierId: '3', Type: '上月' }],
  ['fs/fundsflow/list/list', 'fs/FundsFlow/list', 15, { ...flowSwitches, ...business }, allDays, { ...flowSwitches, ...noDays('BusinessDate') }],
  ['psi/Fundsflow/list/list', 'psi/FundsFlow/list', 10, business, allDays, { RetrunAllField: true, ShowToVoid: false, Type: 0 }],
  ['fs/account/list/list', 'fs/Account/list', 15, { RetrunAllField: true, AccountType: 0 }, (app) => chip(app, '账户类型', '网络支付'), { RetrunAllField: true, AccountType: 3 }],
  ['fs/supplier/list/list', 'fs/Supplier/list', 15, {}, (app) => chip(app, '时间排序', '按创建时间升序'), { SearchType: 1 }],
  ['psi/customer/list/list', 'psi/Customer/list', 15, { RetrunAllField: true, SearchType: '全部客户' }, (app) => chip(app, '客户类型', '我负责的客户'), { RetrunAllField: true, SearchType: '我负责的客户', LevelId: 0, FollowStatusId: 0, isok: true }],
]
test.each(lists)(
  '%s asks to the letter, before and after its filter',
  async (page, route, size, first, narrow, then) => {
    const app = await openApp({ at: `pages/${page}` })
    // Index 0 pins the very first query of the page. A page that asks wrongly at first and
    // corrects itself with a second request fails here.
    await expect.poll(() => wireTo(app, route)[0]).toEqual({ offset: 0, PageSize: size, ...first })
    await filterBy(app, () => narrow(app))
    // Further pages of a list come with a higher offset, so the last call with offset 0 is the
    // newest fresh query. The route isn't compared, only the fields.
    await expect
      .poll(() => app.service.calls.filter((call) => call.wire?.offset === 0).at(-1)?.wire)
      .toEqual({
        offset: 0,
        PageSize: size,
        ...then,
      })
    // The filter must leave at least one row on the screen, otherwise the query was right but
    // proved nothing about the list.
    await top(app).locator('main .row').first().waitFor()
  },
)

// The heading may change only together with the figures: 26000 belongs to this month and 24700 to
// the last one.
test("a bill's heading names the period of its figures; a pull brings this month back", async () => {
  const app = await openApp({ at: 'pages/fs/BillArrears/recList/list' })
  const heading = top(app).getByRole('heading', { name: /^苏州钧野/ })
  await top(app).getByText('苏州钧野机械制造有限公司').click()
  await isAt(app, 'fs/BillArrears/recDetail/detail')
  expect(await totalsOf(app)).toMatchObject({ 总计金额: 26000 })
  // A month picked and then cancelled must leave the heading alone, since no new figures were
  // read.
  await tap(app, '筛选')
  await lastMonth(app)
  await tap(app, '取消')
  await heading.getByText('（本月）').waitFor()

  app.service.refuse('BillArrears/RecDetail', '账单正在生成')
  // Nothing is picked this time. The month chosen before the cancel is still set in the sheet, as
  // the heading shows once the retry succeeds. Until then the old period has to stand, because the
  // request for the new one was refused.
  await filterBy(app, async () => {})
  await top(app).getByText('账单正在生成').waitFor()
  await heading.getByText('（本月）').waitFor()
  // Pressing the message asks again. The refusal was used up by the first attempt, so now the
  // answer comes.
  await top(app).getByText('账单正在生成').click()
  await heading.getByText('（上月）').waitFor()
  expect(await totalsOf(app)).toMatchObject({ 总计金额: 24700 })

  await pullDown(app.page)
  await heading.getByText('（本月）').waitFor()
  await lastTo(app, 'BillArrears/RecDetail').toEqual({ offset: 0, PageSize: 15, CustomerId: '3', Type: '本月' })
})

test.each(['fs/fundsflow', 'psi/Fundsflow'])('%s keeps its filter through a look at a transfer', async (folder) => {
  const app = await openApp({ at: `pages/${folder}/list/list` })
  await filterBy(app, async () => {
    await pickIn(app, '收支类型', '转入金额')
    await pickIn(app, '结算账户', '现金')
    await toggle(app, '显示已作废单据')
  })
  await expect.poll(() => rowsOf(app)).toEqual([expect.stringContaining('类型：转入金额')])
  // The click needs the single row checked above: Playwright refuses to click a locator that
  // matches several elements.
  await top(app).locator('main .row').click()
  // The first part of the folder decides whose transfer page opens: psi/Fundsflow leads to
  // psi/billtransfer/views/views.
  await isAt(app, `${folder.split('/')[0]}/billtransfer/views/views`)
  // With the record emptied, the next check can only be met by a query sent after the return, not
  // by the one the filter caused.
  app.service.calls.length = 0
  await tap(app, '返回')
  await lastTo(app, 'FundsFlow/list').toMatchObject({ Type: 3, ShowToVoid: true, AccountId: 1 })
  expect(await top(app).getByText('（作废）').count()).toBe(2)
})

test("the funds flow keeps the brief report's type and period; a row of an unknown type opens nothing", async () => {
  const app = await openApp({ at: 'pages/fs/briefreport/briefreport' })
  await top(app).getByText('本月利润').waitFor()
  await choose(app, '本年')
  await top(app).getByText('本年利润').waitFor()
  await tap(app, '更多')
  expect(await top(app).locator('[role=menuitem][aria-current]').allInnerTexts()).toEqual(['本年'])
  // Closes the menu, which was opened just to see that 本年 is marked as the current period.
  await app.page.keyboard.press('Escape')
  const door = top(app).getByRole('button', { name: /^收入/ })
  // The report's own figure is the yardstick: the ledger behind the button must add up to the same
  // income, with no expense beside it.
  const income = Number(await door.locator('.amount').innerText())
  await door.click()
  expect(await totalsOf(app)).toEqual({ 总金额: income, 收入金额: income, 支出金额: 0 })
  await top(app).locator('main .row').first().click()
  await isAt(app, 'fs/incomedaily/views/views')
  app.service.calls.length = 0
  await tap(app, '返回')
  // Type comes as the text '11' here, while a type picked in the sheet is a number, like the 3 in
  // the test above. `toMatchObject` tells the two apart.
  await lastTo(app, 'FundsFlow/list').toMatchObject({ Type: '11', TimeLimit: '本年', ...business })
  await tap(app, '筛选')
  await sheet(app)
    .getByRole('button', { name: /^收支类型.*收入管理/ })
    .waitFor()
  await sheet(app).getByRole('button', { name: '本年', pressed: true }).waitFor()
  await chip(app, '业务日期', '本月')
  await tap(app, '确定')
  await lastTo(app, 'FundsFlow/list').toMatchObject({ TimeLimit: '本月', ...business })

  const rows = [{ relationdataid: 1, relationname: '', type: '期初余额', amountin: '0.00', amountout: '0.10' }]
  await app.page.route(/psi\/FundsFlow/, (route) =>
    route.fulfill({ json: { rows, total: 1, inamount: '0.30', outamount: '0.10' } }),
  )
  await go(app, 'pages/psi/Fundsflow/list/list')
  // In floating point 0.30 - 0.10 gives 0.19999999999999998, so `toBe(0.2)` passes only if the
  // page rounds the difference.
  expect((await totalsOf(app)).总金额).toBe(0.2)
  await tap(app, /^-- 0.10/)
  await said(app, '类型异常')
  await isAt(app, 'psi/Fundsflow/list/list')
})

test('large totals stay whole on a narrow phone', async () => {
  const app = await openApp({ at: 'pages/psi/payable/list/list', context: { viewport: { width: 360, height: 640 } } })
  // Waits for the ordinary first answer before the route is replaced, so the large totals arrive
  // with the query that the filter sends.
  await totalsOf(app)
  const totals = { paydifferenceamount: '1234567.80', paypayamount: '234567.80', payreturnamount: '12000.00' }
  await app.page.route(/psi\/Payable\/list/, (route) => route.fulfill({ json: { rows: [], total: 0, ...totals } }))
  await filterBy(app, async () => {})
  for (const figure of Object.values(totals)) {
    const { x, width, height } = (await top(app).getByText(figure, { exact: true }).boundingBox())!
    // Less than 30 pixels in height means that the figure hasn't wrapped, and its right edge must
    // lie inside the 360 pixels of the viewport.
    expect(height, `${figure} stands on one line`).toBeLessThan(30)
    expect(x + width).toBeLessThan(360)
  }
})

test('account types that could not be read are there when the filter is opened again', async () => {
  const app = await openApp({ at: 'pages/psi/account/list/list' })
  // The refusal is spent on the first opening of the sheet. The second opening has to ask again,
  // or 现金 would not be there to be chosen.
  app.service.refuse('Category/SysCategoryList', '请稍后再试')
  await tap(app, '筛选')
  await said(app, '请稍后再试')
  await tap(app, '取消')
  await filterBy(app, () => chip(app, '账户类型', '现金'))
  await expect.poll(() => rowsOf(app)).toHaveLength(1)
})
