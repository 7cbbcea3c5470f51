/*
 * Checks that forms for money and records send back what was stored unless the user really changed
 * it. openStored alters the service's answer on its way to the page, so a test can start from
 * amounts, dates or ids of its choosing. The steps then type, tap or simply save, and the tests
 * look at what was sent to the edit route. Figures are typed key by key because the passing
 * values, such as the 8 on the way to 80, are what could upset the amounts that depend on them.
 */
import { expect, test } from 'vitest'
import { openApp, type App } from '../app'
import { agree, go, input, lastTo, pickIn, sheet, tap, top, wireTo } from '../steps'
import { foot } from '../trade/steps'

/** The app on a page whose record the service reads out with these facts. */
async function openStored(address: string, route: RegExp, facts: object) {
  const app = await openApp()
  // The route must be in place before go, or the page would read the unaltered record. Only the
  // answer is changed, not what the service holds; the facts go into data where there is one, else
  // into the answer itself, and a list such as accounts is replaced whole.
  await app.page.route(route, async (call) => {
    const answer = await (await call.fetch()).json()
    Object.assign(answer.data ?? answer, facts)
    await call.fulfill({ json: answer })
  })
  await go(app, `pages/${address}`)
  return app
}
/**
 * The ids and names count from 1: paid(60, 40) gives account 1 with 60 and account 2 with 40.
 */
const paid = (...amounts: number[]) =>
  amounts.map((amount, i) => ({ accountid: i + 1, accountname: `账户${i + 1}`, amount }))
/** Two pieces at 100, less a discount of 20. */
const sale = {
  goods: [{ id: 1, goodsid: 1, goodsname: 'A4复印纸 70g', goodsquantity: 2, goodsprice: 100 }],
  ...{ amounttype: '优惠', otherexpenses: 20, noticestaffid: 0, noticedatetime: null },
}

/** Taps the first box of that label, which marks its figure, and types over it as a person does: key by key. */
async function retype(app: App, label: string, ...keys: string[]) {
  // As the click marks the whole figure, the first digit replaces it. A step that wants to add to
  // the figure has to press End first.
  await top(app).getByRole('textbox', { name: label, exact: true }).first().click()
  for (const key of keys) await app.page.keyboard.press(key)
}
/** The same figure once more. */
async function again(app: App, label: string) {
  const box = top(app).getByRole('textbox', { name: label, exact: true }).first()
  // Spreading the text gives one key for each character: '80' becomes '8' and '0', so the box
  // holds 8 for a moment.
  await retype(app, label, ...(await box.inputValue()))
}
/** Opens the first line of goods, taps there, and closes it. */
async function onLine(app: App, button: string) {
  await top(app).locator('.goods').first().click()
  await tap(app, button)
  await tap(app, '确定')
  // The next step taps the page again, so the sheet must be gone and not just on its way out.
  await sheet(app).waitFor({ state: 'detached' })
}
async function moreAndLess(app: App) {
  await onLine(app, '增加数量')
  await onLine(app, '减少数量')
}

// In the last column 80 and '80' are different to toMatchObject. A number there means that the
// stored figure is sent, a text that the typed one is.
test.each<
  [what: string, address: string, route: RegExp, stored: object, steps: (app: App) => Promise<unknown>, sent: object]
>([
  [
    'the amount of an income, typed again',
    'fs/incomedaily/edit/edit?id=1',
    /IncomeDaily\/views/i,
    { accounts: paid(80) },
    (app) => again(app, '金额（元）'),
    { Accounts: [{ amount: 80 }] },
  ],
  [
    'a digit in the amount of an expense, taken back',
    'fs/paydaily/edit/edit?id=1',
    /PayDaily\/views/i,
    { accounts: paid(80) },
    (app) => retype(app, '金额（元）', 'End', '5', 'Backspace'),
    { Accounts: [{ amount: 80 }] },
  ],
  [
    'nothing paid, typed before the amount of an income',
    'fs/incomedaily/edit/edit?id=1',
    /IncomeDaily\/views/i,
    { detail: [{ projectid: 3, projectname: '服务收入', projectamount: 100 }], accounts: paid(100) },
    async (app) => {
      // The amount is emptied, 0 is entered as paid, and only then is 90 typed. The 0 was given on
      // purpose, so neither the passing 9 nor the final 90 may replace it.
      await retype(app, '金额（元）', 'Backspace')
      await input(app, '金额（元）').fill('0')
      await retype(app, '金额（元）', '9', '0')
    },
    { Accounts: [{ amount: '0' }] },
  ],
  [
    'nothing received on a credit note, which needs no question',
    'fs/incomedaily/edit/edit?id=1',
    /IncomeDaily\/views/i,
    { detail: [{ projectid: 3, projectname: '服务收入', projectamount: -50 }], accounts: paid(0) },
    (app) => again(app, '金额（元）'),
    { Accounts: [{ amount: 0 }] },
  ],
  [
    'a piece more of a sale, while its account gives way to one that received less',
    'psi/sales/edit/edit?id=1',
    /GetSalesData/,
    { ...sale, accounts: paid(80) },
    async (app) => {
      await tap(app, '添加结算账户')
      await pickIn(app, '结算账户 请选择', '支付宝')
      await input(app, '金额（元）').click()
      await app.page.keyboard.type('50')
      // The total goes from 200 − 20 = 180 to 280 and later back to 180. Between the two the first
      // account is removed, and the 50 typed for the other must outlast all of it.
      await onLine(app, '增加数量')
      await top(app).getByRole('region', { name: '结算账户(1)' }).getByRole('button', { name: '删除' }).click()
      await onLine(app, '减少数量')
    },
    { accounts: [{ accountname: '支付宝', amount: '50' }] },
  ],
  [
    'the fee of a sale, typed again',
    'psi/sales/edit/edit?id=1',
    /GetSalesData/,
    { ...sale, accounts: paid(80) },
    (app) => again(app, '优惠金额'),
    { accounts: [{ amount: 80 }], otherexpenses: '20' },
  ],
  [
    'another type of a fee that is more than the goods are worth',
    'psi/sales/edit/edit?id=1',
    /GetSalesData/,
    { ...sale, accounts: paid(80), amounttype: '其他', otherexpenses: 900 },
    async (app) => {
      await pickIn(app, '费用类型', '优惠')
      // A discount of 900 cannot come off goods worth 200, so the foot shows the plain 200. Going
      // back to the other type must bring the stored 900 again.
      await foot(app).toMatch('合计:200')
      await pickIn(app, '费用类型', '其他')
    },
    { accounts: [{ amount: 80 }], otherexpenses: 900 },
  ],
  [
    'a piece more of a sale that is paid, and its amount, typed again',
    'psi/sales/edit/edit?id=1',
    /GetSalesData/,
    { ...sale, accounts: paid(180) },
    async (app) => {
      await moreAndLess(app)
      await again(app, '金额（元）')
    },
    { accounts: [{ amount: '180' }] },
  ],
  [
    'a piece more of a purchase',
    'psi/stock/edit/edit?id=1',
    /Stock\/Views/i,
    { accounts: paid(80) },
    moreAndLess,
    { accounts: [{ amount: 80 }] },
  ],
])('a figure that passes by changes nothing that is stored: %s', async (_, address, route, stored, steps, sent) => {
  const app = await openStored(address, route, stored)
  await foot(app).toMatch(/\d/)
  // Steps taken while the record is still being filled in could be overwritten by it, so they wait
  // for a figure in the foot and for the calls to end.
  await app.settled()
  await steps(app)
  await tap(app, '保存')
  await lastTo(app, '/edit').toMatchObject(sent)
})

test('an account that is left alone keeps its amount; warnings are ignored only when one says so', async () => {
  const stored = { ...sale, accounts: paid(60, 40), ignorewarning: true }
  const app = await openStored('psi/sales/edit/edit?id=1', /GetSalesData/, stored)
  // 2 × 100 − 20 = 180, of which 60 + 40 = 100 is received and 80 owed.
  await foot(app).toBe('合计:180实收:100（欠款:80）')
  await onLine(app, '增加数量')
  // The last such button belongs to the second account. The 60 of the first must not grow to cover
  // what the removed 40 leaves open.
  await top(app).getByRole('button', { name: '删除' }).last().click()
  await tap(app, '保存')
  await lastTo(app, 'Sales/Edit').toMatchObject({ accounts: [{ accountid: 1, amount: 60 }], ignorewarning: false })
})

// In each row more is paid than is due: 4117.5 against 1000, 2000 against 200, 200 against 180,
// and 150 against the 100 left of a return once the unpaid 100 is taken off. The question speaks
// of older debts only for the income and the purchase.
test.each<[what: string, folder: string, route: RegExp, stored: object, question: string]>([
  [
    'an income',
    'fs/incomedaily',
    /IncomeDaily\/views/i,
    { detail: [{ projectid: 3, projectname: '服务收入', projectamount: 1000 }], accounts: paid(1000, 3117.5) },
    '实收金额大于合计金额，原有欠款请另行收款，是否继续？',
  ],
  [
    'a purchase',
    'psi/stock',
    /Stock\/Views/i,
    { detail: sale.goods, accounts: paid(2000) },
    '实付金额大于合计金额，原有欠款请另行付款，是否继续？',
  ],
  [
    'a sale to nobody in particular',
    'psi/sales',
    /GetSalesData/,
    { ...sale, customerid: 0, accounts: paid(200) },
    '实收金额大于合计金额，是否继续？',
  ],
  [
    'a return of what was paid in part',
    'psi/stockReturn',
    /StockReturn\/(Views|GetStockData)/i,
    { detail: sale.goods, quantity: 2, otherexpenses: 0, unpaidamount: 100, accounts: paid(150) },
    '实退金额大于应退金额，是否继续？',
  ],
])('more is paid than the total only after a question: %s', async (_, folder, route, stored, question) => {
  const app = await openStored(`${folder}/edit/edit?id=1`, route, stored)
  const save = /^(保存|结算)$/
  await tap(app, save)
  await agree(app, question, '取消')
  await tap(app, save)
  await agree(app, question)
  await lastTo(app, '/edit').toBeDefined()
  // One request in all, so the attempt that was cancelled sent nothing.
  expect(wireTo(app, '/edit')).toHaveLength(1)
})

test.each<[what: string, address: string, route: RegExp, stored: object, steps: (app: App) => unknown, sent: object]>([
  [
    'an employment contract without an end',
    'hr/staff/views/contract/edit/edit?id=5',
    /StaffContract\/views/,
    { enddate: null },
    (app) => tap(app, '保存'),
    { EndDate: '' },
  ],
  [
    'a day before those that are offered',
    'fa/inbound/edit/edit?id=1',
    /Inbound\/views/i,
    { buydate: '2009-05-06' },
    async (app) => {
      await tap(app, '购入时间 2009-05-06')
      // Confirming without choosing must give back the stored day, although the chooser does not
      // offer it.
      await tap(app, '确定')
      await tap(app, '结算')
    },
    { BuyDate: '2009-05-06' },
  ],
  [
    'no day, after one was chosen by mistake',
    'crm/opportunity/edit/edit?id=1',
    /opportunity\/view/i,
    { estimatedtime: '' },
    async (app) => {
      await tap(app, '预计成交时间 请选择')
      // Confirming the empty chooser takes the present day, 2026-05-12, so the field has to be
      // cleared to be empty again.
      await tap(app, '确定')
      await tap(app, '预计成交时间 2026-05-12')
      await tap(app, '清空')
      await tap(app, '保存')
    },
    { EstimatedTime: '' },
  ],
  [
    'a state with the id 0',
    'crm/contract/edit/edit?id=1',
    /contract\/view/,
    { statusid: 0, status: '草拟' },
    async (app) => {
      // The label proves that 0 was read as a state and not as none chosen.
      await top(app).getByRole('button', { name: '合同状态 草拟' }).waitFor()
      await tap(app, '保存')
    },
    { State: 0 },
  ],
])('what is opened and saved again stays as it was stored: %s', async (_, address, route, stored, steps, sent) => {
  const app = await openStored(address, route, stored)
  await steps(app)
  await lastTo(app, '/edit').toMatchObject(sent)
})

test('the time to remind a customer starts at the present, and stays when nothing is owed any more', async () => {
  const stored = { ...sale, accounts: paid(100) }
  const app = await openStored('psi/sales/edit/edit?id=1', /GetSalesData/, stored)
  const time = top(app).getByRole('button', { name: /^催款时间 2026-05-12/ })
  await time.waitFor()
  // With 180 paid of 180 nothing is owed and the field disappears, but the time that was shown is
  // still sent.
  await input(app, '金额（元）').fill('180')
  await time.waitFor({ state: 'detached' })
  await tap(app, '保存')
  await lastTo(app, 'Sales/Edit').toMatchObject({
    noticestaffid: 0,
    noticedatetime: expect.stringMatching(/^2026-05-12 \d\d:\d\d$/),
  })
})
