/*
 * Takes transfers and daily income and expense entries through creation, review and voiding, and
 * checks what a user with view rights is offered. The steps act on the page, while account
 * balances are read straight from the simulated company, so the screen and the books are checked
 * separately. Balances are noted before an entry, compared after its review, and must be back at
 * the start once it is voided.
 */
import { expect, test } from 'vitest'
import { become, openApp, type App } from '../app'
import { agree, box, choose, go, isAt, lastTo, pickIn, said, sheet, stateIs, tap, top, wireTo } from '../steps'

/**
 * Whole cents make exact comparison possible; sums of decimal fractions could differ in their last
 * digits.
 */
const balances = ({ service: { companies } }: App) =>
  companies[0]
    .call<{ rows: { balance: string }[] }>(companies[0].people.rows[0], 'POST fs/Account/List')
    .rows.map(({ balance }) => Math.round(Number(balance) * 100))
/** In cents, account by account. */
const movedSince = (app: App, before: number[]) => balances(app).map((cents, i) => cents - before[i])
/**
 * The number arrives after the form opens and is sent with the entry, so the tests wait for it
 * before they submit.
 */
const numbered = (app: App) => expect.poll(() => box(app, '单据编号').inputValue()).not.toBe('')

test.each([
  ['fs', '记账账户转账'],
  ['psi', '账户转账'],
])('%s: a transfer is judged by the server, moves both balances, and is voided', async (book, kind) => {
  const app = await openApp({ at: `pages/${book}/billtransfer/list/list` })
  const before = balances(app)
  await tap(app, '新建')
  await numbered(app)
  expect(wireTo(app, 'GenerateNumber')).toEqual([{ type: kind }])
  await tap(app, '确定')
  await said(app, '请填写金额')
  await box(app, '转账金额').fill('88.8')
  await pickIn(app, '转出账户', '支付宝')
  await pickIn(app, '转入账户', '支付宝')
  await tap(app, '确定')
  // Equal accounts are turned down with the form left open, so only the receiving account has to
  // be picked again.
  await said(app, '转出账户与转入账户不能相同')
  await pickIn(app, '转入账户', '现金')
  await tap(app, '确定')
  await agree(app, '是否继续审核？')
  await isAt(app, `${book}/billtransfer/list/list`)
  await lastTo(app, `${book}/BillTransfer/create`).toEqual({
    ...{ AccountOutId: 3, AccountInId: 1, Amount: '88.8', BrokerageId: 1, Number: 'ZZ20260512001' },
    ...{ Remark: '', ServiceDate: '2026-05-12', Files: '' },
  })
  // Account 3 pays and account 1 receives: 88.8 becomes 8880 cents, taken from the third balance
  // and added to the first.
  expect(movedSince(app, before)).toEqual([8880, 0, -8880, 0, 0])

  await tap(app, /^\[转出\]支付宝 - \[转入\]现金 88.80 已审核/)
  await top(app).getByText('未备注').waitFor()
  await top(app).getByText('审核人').locator('..').getByText('林晓峰').waitFor()
  await choose(app, '作废')
  await agree(app, '是否作废该单据？')
  await stateIs(app, '已作废')
  expect(await top(app).getByRole('button').count()).toBe(1)
  expect(balances(app)).toEqual(before)
})

// Creation succeeds in both cases and only the review fails, once by a lost answer and once by a
// login elsewhere.
test.each<[string, (service: App['service'], call: string) => void]>([
  ['没有收到结果，可能已成功，请先核对', (service, call) => service.lose(call)],
  ['账号在其它手机登录', (service, call) => service.refuse(call, { login: '账号在其它手机登录' })],
])('nothing covers why the review of a new document has no result: %s', async (message, fail) => {
  const app = await openApp({ at: 'pages/psi/billtransfer/list/list' })
  await tap(app, '新建')
  await numbered(app)
  await box(app, '转账金额').fill('88.8')
  await pickIn(app, '转出账户', '支付宝')
  await pickIn(app, '转入账户', '现金')
  fail(app.service, 'BillTransfer/Examine')
  await tap(app, '确定')
  await agree(app, '是否继续审核？')
  await isAt(app, 'psi/billtransfer/list/list')
  // The list is already open by now, and no alert may lie over the message that is confirmed next.
  expect(await app.page.getByRole('alert').count()).toBe(0)
  await agree(app, message)
})

// The last two columns are the fields peculiar to that kind of entry and the direction in which
// the account moves.
test.each([
  ['incomeDaily', '利息收入', '保存', '请选择科目', { ProjectId: 8 }, 1],
  ['payDaily', '税费', '结算', '请选择支出科目', { ProjectId: 23, AccountType: true }, -1],
])('%s is written, reviewed and voided', async (folder, subject, button, noSubject, own, sign) => {
  const app = await openApp({ at: `pages/psi/${folder}/list/list` })
  const before = balances(app)
  await tap(app, '新建')
  await numbered(app)
  // The account is filled in without being picked; it is the AccountId 2 expected below.
  await top(app).getByText('工商银行基本户').waitFor()
  await tap(app, button)
  await said(app, noSubject)
  await pickIn(app, '科目', subject)
  await box(app, '金额').fill('12.346')
  await top(app).getByText('合计:12.346').waitFor()
  await tap(app, button)
  await agree(app, '是否继续审核？')
  await isAt(app, `psi/${folder}/list/list`)
  await lastTo(app, 'IncomeAndPay/Create').toEqual({
    ...{ Number: expect.any(String), ServiceDate: '2026-05-12', BrokerageId: 1, BrokerageName: '林晓峰' },
    ...{ AccountId: 2, Amount: '12.346', Remark: '', Files: '', ...own },
  })
  expect(wireTo(app, 'IncomeAndPay/Examine')).toEqual([{ ids: '31' }])
  // The amount travels as typed, 12.346, but is booked in whole cents: 1235, added for income and
  // deducted for an expense.
  expect(movedSince(app, before)).toEqual([0, sign * 1235, 0, 0, 0])

  await tap(app, new RegExp(`^${subject} 12.35 已审核`))
  await choose(app, '作废')
  await agree(app, '是否作废该单据？')
  await stateIs(app, '已作废')
  expect(wireTo(app, 'IncomeAndPay/ToVoid')).toEqual([{ Ids: '31' }])
  expect(balances(app)).toEqual(before)
})

test('a daily subject is found by a word, however deep it lies', async () => {
  const app = await openApp({ at: 'pages/psi/payDaily/create/create' })
  await tap(app, /^科目/)
  const keyword = sheet(app).getByPlaceholder('请输入关键字')
  await keyword.fill('运费')
  // Waiting for the empty result proves that the first word was applied before the second replaces
  // it.
  await sheet(app).getByText('暂无数据').waitFor()
  await keyword.fill('差旅')
  await expect.poll(() => sheet(app).getByRole('treeitem').count()).toBe(2)
  await tap(app, '差旅费')
  await top(app).getByText('管理费用/差旅费').waitFor()
})

test('who may only look at money finds no button that changes it', async () => {
  const app = await openApp()
  const [company] = app.service.companies
  const functions = ['账户转账', '客户应收', '供应商', '结算账户', '客户', '收支科目管理']
  // Rights are replaced before the switch of user, leaving person 12 with nothing but viewing.
  company.people.get(12).rights = functions.map((name) => `记账.${name}.查看`)
  await become(app, 12)
  for (const [page, text] of [
    ['billtransfer/list/list', '未审核'],
    ['billtransfer/views/views?id=1', '未审核'],
    ['receivable/details/details?id=5', '已审核'],
    ['supplier/views/views?id=1', '系统信息'],
    ['account/views/views?id=1', '系统信息'],
    ['customer/views/views?id=1', '联系人 (1)'],
    ['billproject/list/list', '利息收入'],
  ]) {
    await go(app, `pages/fs/${page}`)
    // A count does not wait, so without this text a page still loading would pass with no buttons
    // at all.
    await top(app).getByText(text).first().waitFor()
    expect(
      await top(app)
        .getByRole('button', { name: /^(新建|编辑|删除|审核|驳回|更多)$/ })
        .count(),
    ).toBe(0)
  }
  // The loop ends on the subject list, which is still open here; tapping a subject is answered
  // with a refusal instead of a form.
  await tap(app, '利息收入')
  await said(app, '权限不足')
})
