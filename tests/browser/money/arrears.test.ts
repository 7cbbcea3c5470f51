/*
 * Follows debts and the payments on them through the books fs and psi, comparing what different
 * pages show with each other and with the calls sent. The long test creates its own debt and
 * measures the ledgers as differences from a reading taken before, so it doesn't depend on the
 * sums the demo starts with. The others begin at an existing debt or at the brief report, and look
 * at refusals, late answers, the choice of who chases a remainder, and the filter's period. A
 * payment counts once it is reviewed, and voiding it must bring the earlier figures back.
 */
import { expect, test } from 'vitest'
import { sum } from '../../../server/frame/records'
import { openApp, type App } from '../app'
import {
  agree,
  back,
  box,
  choose,
  figureIn,
  filterBy,
  go,
  isAt,
  lastTo,
  look,
  pickIn,
  rowsOf,
  said,
  sees,
  sheet,
  stateIs,
  tap,
  top,
  wireTo,
} from '../steps'
import { thisMonth, totalsOf } from './steps'

/**
 * The id opens the customer's bill, while the name is picked in the form and looked for in the
 * lists, so both must belong to the same customer.
 */
const customer = { id: 18, name: '义乌柳巷杂货李姐' }
/**
 * Takes the first match in the main part of the top page. A pattern that fits several rows
 * therefore picks the uppermost one without complaint.
 */
const button = (app: App, text: string | RegExp) => top(app).locator('main').getByRole('button', { name: text }).first()

/** In each book 600 are charged, of which 200 come in at once, on the book's default account. */
const books = {
  fs: {
    account: 1,
    flow: 'fs/fundsflow/list/list',
    origin: ['收入管理', 'fs/incomedaily/views/views'],
    brief: (app: App) => look(app, 'fs/briefreport/briefreport', () => figureIn(button(app, /应收款/))),
    // Two boxes share the label 金额: the first takes what is charged, the last what comes in at
    // once. That leaves 600 - 200 = 400 owed.
    async arise(app: App) {
      await go(app, 'pages/fs/incomedaily/create/create')
      await tap(app, /^客户/)
      await sheet(app).getByRole('searchbox').fill('李姐')
      await sheet(app).getByRole('searchbox').press('Enter')
      await sheet(app).getByText(customer.name).click()
      await pickIn(app, '科目', '利息收入')
      await box(app, '金额').first().fill('600')
      await box(app, '金额').last().fill('200')
    },
  },
  psi: {
    account: 2,
    flow: 'psi/Fundsflow/list/list',
    origin: ['销售单出货', 'psi/sales/views/views'],
    // The label and its figure are separate elements, so the figure is read from their common
    // parent.
    brief: (app: App) => look(app, 'psi/index/index', () => figureIn(top(app).getByText('欠收款（元）').locator('..'))),
    // The 600 is typed nowhere here; it has to come out of the document's own lines. A different
    // price in the demo would upset every sum expected below. As 400 stay open, someone to chase
    // them is picked too.
    async arise(app: App) {
      await go(app, 'pages/psi/sales/create/create')
      await tap(app, /^客户/)
      await sheet(app).getByRole('searchbox').fill('李姐')
      await sheet(app).getByRole('searchbox').press('Enter')
      await sheet(app).getByText(customer.name).click()
      await tap(app, '选择商品')
      await sheet(app).getByRole('group', { name: 'A4复印纸 70g' }).getByRole('textbox').fill('5')
      await tap(app, '选好了')
      await pickIn(app, '费用类型', '其他')
      await box(app, '其他').fill('10')
      await box(app, '金额').fill('200')
      await pickIn(app, '催款人', '王磊')
    },
  },
} as const

// The literal types let book serve as a key of books. Every round of checks opens five pages one
// after another, which is why the time limit is so long.
test.each(['fs', 'psi'] as const)(
  '%s: a debt is collected in parts; head, bill, funds flow, balance and brief agree at every step',
  { timeout: 300_000 },
  async (book) => {
    const app = await openApp({ at: 'pages/application/application' })
    const { account, flow, origin, brief, arise } = books[book]
    const bill = `${book}/BillArrears/recDetail/detail?id=${customer.id}&name=${customer.name}`
    // Reads the five places in turn, since they share one browser page. The first three tell what
    // is owed, the last two what came in.
    const standing = async () => ({
      list: (await look(app, `${book}/receivable/list/list`, () => totalsOf(app))).应收欠款,
      bill: (await look(app, bill, () => totalsOf(app))).往来余额,
      brief: await brief(app),
      flow: (await look(app, flow, () => totalsOf(app))).收入金额,
      balance: await look(app, `${book}/account/views/views?id=${account}`, () =>
        figureIn(top(app).getByRole('region', { name: '概要' })),
      ),
    })
    // Has to be read before the debt arises, or the debt would be part of the starting point and
    // all differences would be off.
    const start = await standing()
    /** Every ledger is opened afresh; the debt's own page lies below them. */
    async function agreeOn(owed: number, received: number) {
      const now = await standing()
      // Each figure less its starting value. After 99.99 is collected, for example, list, bill and
      // brief must be up by 300.01, flow and balance by 299.99. The comparison allows no slack,
      // not even a fraction of a cent.
      const since = Object.entries(now).map(([key, value]) => [key, sum([value, -start[key as keyof typeof start]])])
      expect(Object.fromEntries(since)).toEqual({
        list: owed,
        bill: owed,
        brief: owed,
        flow: received,
        balance: received,
      })
      // The debt is new, so its own page is held against plain amounts instead of differences. The
      // original 600 never moves, whatever is paid.
      await expect.poll(() => totalsOf(app)).toMatchObject({ 应收欠款金额: owed, 原单金额: 600, 实收金额: received })
    }
    // Starts on the debt's page and ends there again. With review false the payment is stored but
    // left unreviewed, so it doesn't count yet.
    async function collect(amount: string, { discount = '', review = true } = {}) {
      await tap(app, '新建')
      await box(app, '收款金额').fill(amount)
      await box(app, '优惠金额').fill(discount)
      // The form fills in the number and the account by itself, a little later. Both are waited
      // for, so that it isn't confirmed half filled.
      await expect.poll(() => box(app, '单据编号').inputValue()).toMatch(/^SK/)
      await top(app)
        .getByRole('button', { name: /^结算账户.*(现金|银行)/ })
        .waitFor()
      await tap(app, '确定')
      await agree(app, '是否继续审核？', review ? '确定' : '取消')
      await isAt(app, `${book}/receivable/details/details`)
    }

    await arise(app)
    await tap(app, '结算')
    await agree(app, '是否继续审核？')
    await isAt(app, 'application/application')
    await go(app, `pages/${book}/receivable/list/list`)
    await button(app, new RegExp(`${customer.name} 400.00 未结清`)).click()
    await isAt(app, `${book}/receivable/details/details`)
    await agreeOn(400, 200)

    // An unreviewed payment brings a question before the next one can be started. Rejecting it
    // must leave the debt at 400, as the check after it shows.
    await collect('150', { review: false })
    await button(app, /150.00 未审核/).waitFor()
    await tap(app, '新建')
    await agree(app, '您有1条单据未审核，是否继续创建？', '取消')
    await button(app, /150.00 未审核/).click()
    await tap(app, '驳回')
    // The "&" would split a query if it were sent unescaped. The reason has to come back whole.
    await app.page.getByPlaceholder('请输入驳回原因').fill('未到账 & 重报')
    await tap(app, '发送')
    await stateIs(app, '已驳回')
    await top(app).getByText('未到账 & 重报').waitFor()
    await back(app)
    await agreeOn(400, 200)

    // No question is expected this time, because the rejected payment is no longer waiting for
    // review.
    await collect('99.99')
    await agreeOn(300.01, 299.99)
    await button(app, /99.99 已审核/).click()
    // Voiding a reviewed payment undoes it everywhere: 300.01 + 99.99 is 400 again, and 299.99 -
    // 99.99 is 200.
    await choose(app, '作废')
    await agree(app, '是否作废该单据？')
    await stateIs(app, '已作废')
    await back(app)
    await agreeOn(400, 200)

    await collect('100.1')
    // 100.1 + 299.7 + 0.2 settles the 400. The discount lowers the debt but is no money received,
    // so what came in is 200 + 100.1 + 299.7 = 599.8.
    await collect('299.7', { discount: '0.2' })
    await agreeOn(0, 599.8)
    // The books differ once a debt is settled: fs keeps the button and explains, psi doesn't show
    // it.
    if (book === 'fs') {
      await tap(app, '新建')
      await said(app, '该单据已结清，不能新增收款。')
    } else expect(await top(app).getByRole('button', { name: '新建' }).count()).toBe(0)

    // what came in with the document is voided with the document only
    await button(app, /200.00 已审核/).click()
    await top(app).getByText(origin[0], { exact: true }).waitFor()
    expect(await top(app).getByRole('button', { name: '更多' }).count()).toBe(0)

    // The order matters: the funds flow comes last and stays open for the filter below.
    for (const ledger of [bill, flow]) {
      await go(app, `pages/${ledger}`)
      // A later payment opens on a page of its own, with its own amount. The first 200 lead to the
      // document they came with, whose total is 600. The bill and the funds flow may name that row
      // differently, after the document or the customer, hence the two alternatives.
      for (const [amount, page, total] of [
        [/ 299.70 /, `${book}/receivable/detailviews/detailviews`, '299.70'],
        [new RegExp(`(${origin[0]}|李姐) 200.00 `), origin[1], '600'],
      ] as const) {
        await button(app, amount).click()
        await isAt(app, page)
        await top(app).getByRole('region', { name: '概要' }).getByText(total).waitFor()
        await back(app)
      }
      if (ledger === bill) {
        // The bill lists the voided payment unasked, whereas the funds flow needs the switch that
        // is turned on below.
        expect(await rowsOf(app)).toContainEqual(expect.stringMatching(/已作废 收回欠款 99.99/))
        expect(await totalsOf(app)).toMatchObject({ 优惠总额: 0.2 })
      }
    }
    await filterBy(app, () => sheet(app).getByRole('switch', { name: '显示已作废单据' }).click())
    await button(app, /已作废 .*李姐 99.99/).waitFor()
    await top(app)
      .getByText(/^[\d.]+\.99（作废）$/)
      .waitFor()
    // Showing the voided 99.99 must not add it to the sum.
    expect((await totalsOf(app)).收入金额).toBe(sum([start.flow, 599.8]))
    // Lets late calls finish first, so that the next line judges all of them.
    await app.settled()
    expect(app.service.calls.filter(({ answer }) => answer !== 200)).toEqual([])
  },
)

test('a payment that is too high is warned about and sent; the refusal leaves the form as it is', async () => {
  const app = await openApp({ at: 'pages/fs/payable/details/details?id=8' })
  await totalsOf(app)
  await tap(app, '新建')
  await top(app)
    .getByRole('button', { name: /^结算账户.*现金/ })
    .waitFor()
  await box(app, '单据编号').fill('FK-1')
  await tap(app, '确定')
  await said(app, '请填写付款金额')
  // One cent more than the 9660.00 still unpaid.
  await box(app, '付款金额').fill('9660.01')
  await said(app, '实付金额不能大于原单欠款')
  await tap(app, '确定')
  // The warning doesn't stop the form: the amount goes out as typed, and it is the service that
  // refuses it.
  await lastTo(app, 'fs/Payable/DetailCreate').toEqual({
    ...{ PayableId: '8', Number: 'FK-1', AccountId: 1, PayAmount: '9660.01', DiscountAmount: '' },
    ...{ UnpaidAmount: '9660.00', BelongerId: 1, Remarks: '', Files: '', SupplierName: '广东榄岸电器销售公司' },
  })
  // Only the amount is put right. The number typed before and the account are still in the form.
  await box(app, '付款金额').fill('9660')
  await tap(app, '确定')
  await agree(app, '是否继续审核？')
  await isAt(app, 'fs/payable/details/details')
  // 4140 had been paid before, and with these 9660 it is the full 13800.
  await expect.poll(() => totalsOf(app)).toMatchObject({ 应付欠款金额: 0, 实付金额: 13800 })
  // One review for the one payment that was stored; the refused attempt must not have led to
  // another.
  expect(wireTo(app, 'fs/Payable/Examine')).toEqual([{ Id: expect.any(String) }])
})

test('"+" waits for the debt as it stands, and opens nothing when that can\'t be read', async () => {
  const app = await openApp({ at: 'pages/fs/receivable/details/details?id=5' })
  const { service } = app
  const [company] = service.companies
  const [owner] = company.people.rows
  // Leaves the debt's page for one of its payments. What is changed meanwhile can only be seen
  // after going back.
  await button(app, /13000.00/).click()
  await stateIs(app, '已审核')
  const line = { ReceivableId: 5, Number: 'SK-1', AccountId: 1, PayAmount: 1000, BelongerId: 1 }
  // The inner call stores a payment of 1000 and the outer one reviews it, both past the app. The
  // debt falls from 13000 to 12000 while its page still has the old figure.
  company.call(owner, 'GET fs/Receivable/Examine', company.call(owner, 'POST fs/Receivable/CreateDetails', line))
  // Held before going back, so that "+" is tapped while the new figure is still on its way. The
  // form must then open with 12000.00.
  const answer = service.hold('Receivable/GetInfo')
  await back(app)
  await tap(app, '新建')
  answer()
  await top(app).getByText('原单欠款（元）').locator('..').getByText('12000.00').waitFor()

  // at the show, and once more at the tap
  for (let time = 0; time < 2; time++) service.refuse('Receivable/GetInfo', '账套正在结转')
  await back(app)
  await tap(app, '新建')
  await said(app, '账套正在结转')
  await isAt(app, 'fs/receivable/details/details')
  await tap(app, '新建')
  await isAt(app, 'fs/receivable/createdetails/createdetails')
})

test('who was picked to chase the remainder stays, whatever amounts are typed', async () => {
  const app = await openApp({ at: 'pages/psi/receivable/createdetails/createdetails?id=9' })
  // A locator looks anew at each use, so this one can follow the button as it comes and goes.
  const dunner = top(app).getByRole('button', { name: /^催款人/ })
  await top(app).getByText('8784.00').waitFor()
  expect(await dunner.count()).toBe(0)
  // 8784 - 8700 leaves 84 to chase, so the field appears, with a name already proposed.
  await box(app, '收款金额').fill('8700')
  await dunner.getByText('林晓峰').waitFor()
  await pickIn(app, '催款人', '王磊')
  expect(wireTo(app, 'Receivable/NoticeStaff')).toEqual([{ ContractId: '0' }])
  // 8700 + 84 covers the whole debt and the field goes away. With a discount of 1 there are 83
  // left, and it must return with 王磊, not with the first proposal.
  await box(app, '优惠金额').fill('84')
  await dunner.waitFor({ state: 'detached' })
  await box(app, '优惠金额').fill('1')
  await dunner.getByText('王磊').waitFor()
  await tap(app, '确定')
  await lastTo(app, 'psi/Receivable/CreateDetails').toMatchObject({
    ...{ ReceivableId: '9', CustomerId: 9, AccountName: '工商银行基本户', NoticeStaffId: 3, NoticeStaffName: '王磊' },
    NoticeDateTime: expect.stringMatching(/^2026-05-12 11:\d\d$/),
  })
})

test('nobody chases what is paid in full, although it was typed key by key', async () => {
  const app = await openApp({ at: 'pages/psi/receivable/createdetails/createdetails?id=9' })
  // On the way to 8784 the box holds 8, 87 and 878, each of which leaves a remainder. A person
  // proposed at one of those moments must not be sent along in the end.
  await box(app, '收款金额').pressSequentially('8784')
  await tap(app, '确定')
  await lastTo(app, 'psi/Receivable/CreateDetails').toMatchObject({
    PayAmount: '8784',
    NoticeStaffId: 0,
    NoticeStaffName: '',
  })
})

test("the brief report's period holds in the list behind its figure, until the filter is dropped", async () => {
  const app = await openApp({ at: 'pages/fs/briefreport/briefreport' })
  await top(app).getByText('本月利润').waitFor()
  await choose(app, '上月')
  await top(app).getByText('上月利润').waitFor()
  // Read before the tap, to be held against the total of the list that opens.
  const owed = await figureIn(button(app, /^上月应收款/))
  await button(app, /^上月应收款/).click()
  const plain = { offset: 0, PageSize: 15, ...thisMonth('BusinessDate') }
  // The dates are still those of this month; it is TimeLimit that names the report's period. The
  // total checked next shows which of the two the service goes by.
  const preset = { ...plain, TimeLimit: '上月', ShowToVoid: false, ShowToSettled: false, isok: true }
  await lastTo(app, 'fs/Receivable/list').toEqual(preset)
  expect((await totalsOf(app)).应收欠款).toBe(owed)
  await sees(app, '应收欠款（上月）')
  await tap(app, '筛选')
  await tap(app, '取消')
  // An exact match, so neither TimeLimit nor the switches may be left over after the cancel.
  await lastTo(app, 'fs/Receivable/list').toEqual(plain)
  await sees(app, '应收欠款（本月）')
  await filterBy(app, () => box(app, '关键字').fill('没有这样的'))
  // The sheet still knows the period, so applying a keyword brings 上月 back into the wording.
  await sees(app, '上月暂无数据')
  await filterBy(app, () => tap(app, /^业务日期至/).then(() => tap(app, '确定')))
  // Confirming a date drops the period. The match must be exact, because "上月暂无数据" contains the
  // same words.
  await top(app).getByText('暂无数据', { exact: true }).waitFor()
  await top(app).getByText('应收欠款', { exact: true }).waitFor()

  // this month's days, set by hand, aren't the report's period
  const turnTo = (unit: string) => sheet(app).getByRole('option', { name: unit }).dispatchEvent('click')
  await filterBy(app, async () => {
    // Either end has a picker and a confirmation of its own. From the 1st to the 31st, this is the
    // same range that thisMonth gives.
    for (const [end, day] of Object.entries({ 从: '01日', 至: '31日' })) {
      await tap(app, new RegExp(`^业务日期${end}`))
      await turnTo('05月')
      await turnTo(day)
      await tap(app, '确定')
    }
  })
  await lastTo(app, 'fs/Receivable/list').toMatchObject({ TimeLimit: '本月', ...thisMonth('BusinessDate') })
})

test('psi: a purchase on credit is paid in part; the head and the bill follow, and the payment is found in the bill', async () => {
  const app = await openApp({ at: 'pages/psi/payable/details/details?id=3' })
  const bill = 'psi/BillArrears/payDetail/payDetail?id=3&name=供应商'
  const { 应付欠款金额: owed } = await totalsOf(app)
  // Kept whole: after the payment is voided, every total of the bill must equal this again.
  const before = await look(app, bill, () => totalsOf(app))
  await tap(app, '新建')
  await expect.poll(() => box(app, '单据编号').inputValue()).toMatch(/^FK/)
  await top(app).getByText('工商银行基本户').waitFor()
  await box(app, '付款金额').fill(String(owed + 1))
  await said(app, '实付金额不能大于应付金额')
  await box(app, '付款金额').fill('100.5')
  await box(app, '优惠金额').fill('9.5')
  await tap(app, '确定')
  await agree(app, '是否继续审核？')
  await isAt(app, 'psi/payable/details/details')
  // 100.5 paid and 9.5 discount take 110 off the debt.
  await expect.poll(() => totalsOf(app)).toMatchObject({ 应付欠款金额: owed - 110 })

  await go(app, 'pages/psi/BillArrears/payList/payList')
  // This sum is read after the payment, so voiding has to raise it by 110. The bill is opened on
  // top of this page, and the last step back returns here.
  const { '欠款合计（元）': total } = await totalsOf(app)
  await go(app, `pages/${bill}`)
  // The balance falls by the full 110, while the bill keeps money and discount in separate totals.
  expect(await totalsOf(app)).toMatchObject({
    往来余额: before.往来余额 - 110,
    实付总额: before.实付总额 + 100.5,
    优惠总额: before.优惠总额 + 9.5,
  })
  await button(app, /^支付欠款 100.50/).click()
  await isAt(app, 'psi/payable/detailviews/detailviews')
  await stateIs(app, '已审核')
  await choose(app, '作废')
  await agree(app, '是否作废该单据？')
  await stateIs(app, '已作废')
  await back(app)
  await expect.poll(() => totalsOf(app)).toEqual(before)
  await back(app)
  await expect.poll(() => totalsOf(app)).toMatchObject({ '欠款合计（元）': total + 110 })
})
