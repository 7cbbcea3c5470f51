/*
 * Follows income and expense entries through their forms, lists, reviews, corrections, drafts and
 * filters, and compares what the page shows with what was sent to the service. Small helpers find
 * a line of the form by its exact name and pick subjects from the tree, and one reads the report
 * and a customer's debt so that a test can measure the change an entry makes. Answers are refused,
 * held back or cut off at chosen moments to show that nothing is entered twice or lost. Such a
 * fault has to be arranged before the tap that sends the request.
 */
import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, type App } from '../app'
import {
  agree,
  back,
  bend,
  filterBy,
  go,
  hurryTo,
  input,
  lastTo,
  leaveEarly,
  liftCover,
  said,
  sentTo,
  tap,
} from '../steps'

/** A line of the form: 科目明细 or 结算账户, with its number where there are several. */
const lineOf = ({ page }: App, name: string) => page.getByRole('region', { name, exact: true })
/**
 * Names match exactly, so a line has to be addressed anew once a second one exists: 结算账户 turns
 * into 结算账户(1).
 */
const amountOf = (app: App, name: string) => lineOf(app, name).getByPlaceholder('请输入金额')
/**
 * The branch has to be unfolded before the subject under it can be tapped. Waiting for traffic to
 * end first keeps a late answer from changing the form during the choice.
 */
async function chooseSubject(app: App, line: string, branch: string, subject: string) {
  await app.settled()
  await lineOf(app, line).getByRole('button', { name: /^科目/ }).click()
  await tap(app, `展开${branch}`)
  await tap(app, subject)
}

/** What the brief report shows, and what the customer owes on the form of a new income. */
async function follows(app: App, customer: string) {
  const { page } = app
  const main = page.locator('main:visible')
  await go(app, 'pages/fs/briefreport/briefreport')
  const figure = async (name: string) =>
    (await main.getByRole('button', { name }).locator('.amount').innerText()).trim()
  // The buttons may be there before their figures, so reading starts only once 收入 is followed by a
  // digit.
  await main.getByRole('button', { name: /^收入 ?-?\d/ }).waitFor()
  const [income, receivable] = [await figure('收入'), await figure('应收款')]
  await page.goBack()
  await go(app, 'pages/fs/incomedaily/create/create')
  await page.getByRole('button', { name: /^客户/ }).click()
  // Listening starts before the click; an answer that came quickly would otherwise be missed and
  // the wait would never end.
  const asked = page.waitForResponse(/UnpaidAmount/)
  await page.getByRole('dialog').getByText(customer).click()
  const unpaid = await (await asked).json()
  // A debt of zero is not looked for on the form, only returned.
  if (unpaid) await main.getByText(String(unpaid), { exact: true }).waitFor()
  await page.goBack()
  return [income, receivable, unpaid].map(Number)
}

test('an income entry from its first line to its end; the report and the debt follow', async () => {
  const app = await openApp({ at: 'pages/fs/fsNavIndex/fsNavIndex' })
  const { page, service } = app
  const customer = '青岛帆之桥'
  const main = page.locator('main:visible')
  await main.getByText('收入管理').waitFor()
  // The company starts with entries of its own, so the test compares differences from this reading
  // and not absolute figures.
  const start = await follows(app, customer)
  const since = async () =>
    (await follows(app, customer)).map((amount, i) => Math.round((amount - start[i]) * 100) / 100)

  await go(app, 'pages/fs/incomedaily/list/list')
  await tap(app, '新建')
  await page.getByRole('button', { name: /^客户/ }).click()
  await page.getByRole('dialog').getByText(customer).click()
  await chooseSubject(app, '科目明细', '主营业务收入', '服务收入')
  await amountOf(app, '科目明细').fill('100.1')
  // With a single account line, the amount received follows the total until someone changes it.
  await expect.poll(() => amountOf(app, '结算账户').inputValue()).toBe('100.1')
  await tap(app, '添加科目')
  await chooseSubject(app, '科目明细(2)', '主营业务收入', '安装调试收入')
  await amountOf(app, '科目明细(2)').fill('200.2')
  await tap(app, '添加科目')
  // The third line still has no subject, so this attempt must be stopped with the number of the
  // line at fault.
  await tap(app, '结算')
  await page.getByText('请选择科目3的科目选项').waitFor()
  await chooseSubject(app, '科目明细(3)', '其他业务收入', '租金收入')
  await amountOf(app, '科目明细(3)').fill('99.7')
  await tap(app, '添加结算账户')
  await amountOf(app, '结算账户(1)').fill('150')
  await amountOf(app, '结算账户(2)').fill('50')
  // 100.1 + 200.2 + 99.7 gives 400, and 150 + 50 is received, which leaves 200 owed.
  await page.getByText('合计:400').waitFor()
  await page.getByText('（欠款:200.00）').waitFor()
  // The second click of the pair must not create a second entry; the number of create calls is
  // checked further down.
  await page.getByRole('button', { name: '结算', exact: true }).dblclick()
  // Declining the question that follows leaves the entry saved but not reviewed, which is why the
  // report and the debt have not moved below.
  await tap(app, '取消')
  await said(app, '保存成功')
  await main.getByText('服务收入、安装调试收入、租金收入').click()
  await main.getByText('收入/租金收入').waitFor()
  expect(sentTo(app, 'incomedaily/create')).toHaveLength(1)
  // Keeps the path with the id of the new entry, because reading the report leads away from it
  // twice.
  const view = page.url().split('fs/')[1]
  expect(await since()).toEqual([0, 0, 0])

  await go(app, `pages/fs/${view}`)
  await tap(app, '驳回')
  // The characters & and = have a meaning in a query string, so the reason would come back cut
  // short if it were sent unescaped.
  await page.getByPlaceholder('请输入驳回原因').fill('金额不符 & 请核对=重报')
  await tap(app, '发送')
  await main.getByText('金额不符 & 请核对=重报').waitFor()
  // A rejected entry cannot be reviewed as it stands; the button is used again only after the
  // correction below.
  expect(await page.getByRole('button', { name: '审核' }).count()).toBe(0)

  await tap(app, '编辑')
  await amountOf(app, '科目明细(1)').fill('300.1')
  await tap(app, '保存')
  await page.getByText('编辑成功').waitFor()
  await main.getByText('总计金额（元）').locator('..').getByText('600').waitFor()
  await tap(app, '审核')
  await tap(app, '确定')
  await page.getByText('审核成功').waitFor()
  // The corrected total is 300.1 + 200.2 + 99.7 = 600 with 200 received. Income grows by the 200
  // received, while the receivables and the customer's debt each grow by the remaining 400.
  expect(await since()).toEqual([200, 400, 400])

  await go(app, `pages/fs/${view}`)
  await tap(app, '更多')
  await page.getByRole('menuitem', { name: '作废' }).click()
  await tap(app, '确定')
  await page.getByText('作废成功').waitFor()
  expect(await page.getByRole('button', { name: '更多' }).count()).toBe(0)
  expect(await since()).toEqual([0, 0, 0])
  await app.settled()
  // Ends with a check that no request along the whole way was answered with anything but 200.
  expect(service.calls.filter(({ answer }) => answer !== 200)).toEqual([])
})

test('without a review an entry counts at once, in whole cents; a refund lessens the income', async () => {
  const app = await openApp({ at: 'pages/fs/billsetting/billsetting' })
  const { page } = app
  // This switch takes the review away from incomes, so the entry made below is listed as 已审核
  // without anyone reviewing it.
  await page.getByRole('switch', { name: '收入管理' }).click()
  await page.getByText('设置成功').waitFor()
  const [before] = await follows(app, '散客')
  await go(app, 'pages/fs/incomedaily/list/list')
  await tap(app, '新建')
  await page.getByRole('button', { name: /^客户/ }).click()
  await page.getByRole('dialog').getByText('散客').click()
  await chooseSubject(app, '科目明细', '其他业务收入', '废品处理收入')
  // A third decimal shows the rounding: -12.346 is booked as -12.35, and the negative sign makes
  // it a refund.
  await amountOf(app, '科目明细').fill('-12.346')
  await tap(app, '结算')
  await said(app, '保存成功')
  await page.getByRole('button', { name: /-12.35.*已审核/ }).click()
  await page.getByText('审核时间').waitFor()
  expect(await page.getByText('-12.35', { exact: true }).filter({ visible: true }).count()).toBe(5)
  const [after] = await follows(app, '散客')
  // The difference of two decimal fractions may be off in its last digits, so it is compared to
  // within half a cent.
  expect(after - before).toBeCloseTo(-12.35)
})

test('an opened entry keeps its stored amounts, and what was typed outlives a look elsewhere', async () => {
  const app = await openApp({ at: 'pages/fs/paydaily/edit/edit?id=1' })
  const { page } = app
  await expect.poll(() => amountOf(app, '结算账户').inputValue()).toBe('3600')
  await page.getByText('（欠款:900.30）').waitFor()
  // Adding a line and removing it again leaves the total as it was, and must not make the account
  // amount follow it either.
  await tap(app, '添加科目')
  await page
    .getByRole('region', { name: /^科目明细/ })
    .last()
    .getByRole('button', { name: '删除' })
    .click()
  await page.getByPlaceholder('请输入备注').fill('余款六月付')
  // Opens another page on top and comes back; the remark typed before has to be still in the form
  // when it is saved.
  await go(app, 'pages/fs/incomedaily/list/list')
  await page.goBack()
  await tap(app, '保存')
  await page.getByText('编辑成功').waitFor()
  expect(sentTo(app, 'paydaily/edit')).toMatchObject([{ remarks: '余款六月付', accounts: [{ amount: 3600 }] }])

  // Saving leads on to another page by itself, and opening the form again before that has happened
  // would race with it.
  await page.waitForURL(/news/)
  await go(app, 'pages/fs/paydaily/edit/edit?id=1')
  await amountOf(app, '科目明细(1)').fill('4000')
  // The debt was 900.30 on 3600 paid, a total of 4500.30. It drops to 700.30, so the total is now
  // 4300.30, and the paid amount stays as stored instead of following.
  await page.getByText('（欠款:700.30）').waitFor()
  expect(await amountOf(app, '结算账户').inputValue()).toBe('3600')
})

test('a correction keeps the stored files until they are removed', async () => {
  const app = await openApp({ at: 'pages/fs/incomedaily/views/views?id=2' })
  const { page } = app
  const save = async () => {
    await tap(app, '保存')
    await page.waitForURL(/views/)
  }
  await tap(app, '编辑')
  await tap(app, '添加附件')
  // The chooser is awaited from before the tap that opens it, since the event is not repeated for
  // a late listener.
  const chooser = page.waitForEvent('filechooser')
  await tap(app, '照片')
  await (await chooser).setFiles({ name: '收据.png', mimeType: 'image/png', buffer: Buffer.from('picture') })
  // The content "picture" is seven bytes long, and its size appears once the upload is through.
  await page.getByText('7B').waitFor()
  await save()
  await tap(app, '编辑')
  await save()
  await tap(app, '编辑')
  await tap(app, '移除收据.png')
  await save()
  const [added, kept, removed] = sentTo(app, 'incomedaily/edit').map(({ files }) => files)
  // Three saves are compared: the first sends a stored name, the second the same name although no
  // file was touched, and the third nothing after the removal.
  expect([added, kept, removed]).toEqual([expect.stringMatching(/\.png$/), added, ''])
})

test('when the answer to a new entry gets lost, its user is told to look for it before it is entered again', async () => {
  const app = await openApp({ at: 'pages/fs/incomedaily/create/create' })
  const { page, context } = app
  await page.getByRole('button', { name: /^客户/ }).click()
  await page.getByRole('dialog').getByText('散客').click()
  await chooseSubject(app, '科目明细', '其他业务收入', '废品处理收入')
  await amountOf(app, '科目明细').fill('36')
  // Offline, the request never reaches the service, so a plain failure is reported and the same
  // form may simply be sent again.
  await context.setOffline(true)
  await tap(app, '结算')
  await said(app, '请求失败')
  await context.setOffline(false)
  // The service receives and stores the entry, but the browser's request is aborted, so the page
  // cannot tell whether it succeeded. It happens once; the next attempt goes through normally.
  const stored = (route: Route) => route.fetch().then(() => route.abort())
  await bend(page, '**/IncomeDaily/create', stored, { times: 1 })
  await tap(app, '结算')
  await agree(app, '没有收到结果，可能已成功，请先核对')
  await tap(app, '结算')
  // The refused number proves that the unanswered attempt was stored, and that sending the same
  // form again makes no duplicate.
  await said(app, '该单据编号已存在')
})

test('an entry whose review fails is not made again', async () => {
  const app = await openApp({ at: 'pages/fs/incomedaily/list/list' })
  const { page, service } = app
  await tap(app, '新建')
  await page.getByRole('button', { name: /^客户/ }).click()
  await page.getByRole('dialog').getByText('散客').click()
  await chooseSubject(app, '科目明细', '其他业务收入', '废品处理收入')
  await amountOf(app, '科目明细').fill('36')
  // Creation goes through and only the review is refused, so both messages have to appear and the
  // list must show the entry as not reviewed.
  service.refuse('incomedaily/examine', '本月已结账')
  await tap(app, '结算')
  await tap(app, '确定')
  await said(app, '本月已结账')
  await said(app, '保存成功')
  await page.getByRole('button', { name: /^废品处理收入 36 未审核/ }).waitFor()
  expect(sentTo(app, 'incomedaily/create')).toHaveLength(1)
})

test('a draft: no file is lost without a word; it is kept, completed and published', async () => {
  const app = await openApp({ at: 'pages/fs/draftbox/list/list' })
  const { page, service } = app
  const main = page.locator('main:visible')
  await main.getByText('无单据编号').waitFor()
  await go(app, 'pages/fs/paydaily/create/create')
  // Holds the upload open until stored() is called, which leaves time to try parking the draft
  // while the file is still under way.
  const stored = service.hold('storage/object')
  await tap(app, '添加附件')
  const chooser = page.waitForEvent('filechooser')
  await tap(app, '照片')
  await (await chooser).setFiles({ name: '收据.png', mimeType: 'image/png', buffer: Buffer.from('picture') })
  await main.getByText('收据.png').waitFor()
  await tap(app, '挂单')
  await page.getByText('请等待文件上传完成。').waitFor()
  stored()
  await main.getByText('7B').waitFor()
  await tap(app, '挂单')
  await page.getByText('挂单暂不支持附件').waitFor()
  await tap(app, '移除收据.png')
  await amountOf(app, '结算账户').fill('230') // parked without a question, but not booked
  await tap(app, '挂单')
  await page.getByText('挂单成功').waitFor()
  // Nothing was chosen, so the ids are 0 and the names empty; the prompts shown in the form must
  // not be sent as names.
  expect(sentTo(app, 'paydaily/draftcreate')).toMatchObject([
    { supplierid: 0, suppliername: '', detail: [{ projectid: 0, projectname: '', projectamount: 0 }] },
  ])

  await main.getByText('支出管理:ZC').click()
  const surplus = '实付金额大于合计金额，原有欠款请另行付款，是否继续？'
  await tap(app, '发布')
  await agree(app, '是否发布该挂单数据？')
  // The 230 paid exceeds a total of 0, so the surplus is asked about first, and only then is the
  // missing supplier reported.
  await agree(app, surplus)
  await page.getByText('请选择供应商').waitFor()
  await tap(app, '编辑')
  await page.getByRole('button', { name: /^供应商/ }).click()
  await page.getByRole('dialog').getByText('隼羽速运杭州分部').click()
  await chooseSubject(app, '科目明细', '管理费用', '办公费')
  await amountOf(app, '科目明细').fill('23')
  await page.getByText('合计:23').waitFor()
  await tap(app, '发布')
  await agree(app, '是否发布该挂单数据？')
  // 230 is still more than the new total of 23. Cancelling keeps the form open, and once the
  // amount is 23 as well, publishing no longer asks.
  await agree(app, surplus, '取消')
  await amountOf(app, '结算账户').fill('23')
  await tap(app, '发布')
  await agree(app, '是否发布该挂单数据？')
  await page.getByText('发布成功').waitFor()
  await page.waitForURL(/application/)
  await go(app, 'pages/fs/paydaily/list/list')
  await main.getByText('隼羽速运杭州分部').first().waitFor()
})

test('in a draft a prompt is no subject, and the account follows the total, unless on credit; a slow publication closes nothing', async () => {
  const app = await openApp({ at: 'pages/fs/fsNavIndex/fsNavIndex' })
  const { page, service } = app
  const [company] = service.companies
  // The draft is stored directly with the prompt text as its subject name, a state that the form
  // has to clean up when it is saved.
  company.call(company.people.rows[0], 'POST fs/PayDaily/DraftCreate', {
    Detail: [{ ProjectId: 0, ProjectName: '请选择科目', ProjectAmount: 0 }],
    Accounts: [{ AccountId: 1, Amount: 0 }],
  })
  await tap(app, '挂单列表')
  await page.getByText('支出管理:无单据编号').first().click()
  // The request for a number fails until comesBack() is called. The remark is typed in between,
  // and the number still has to arrive afterwards.
  const comesBack = await bend(page, /GenerateNumber/, (route) => route.fulfill({ status: 502, body: '<html>' }))
  await tap(app, '编辑')
  await input(app, '备注').fill('停车')
  comesBack()
  await expect.poll(() => input(app, '单据编号').inputValue()).toMatch(/^ZC/)
  await tap(app, '保存')
  await page.waitForURL(/views/)
  expect(sentTo(app, 'paydaily/draftedit')).toMatchObject([
    { number: expect.stringMatching(/^ZC/), detail: [{ projectname: '' }], accounts: [{ amount: 0 }] },
  ])
  await tap(app, '编辑')
  await chooseSubject(app, '科目明细', '管理费用', '办公费')
  await amountOf(app, '科目明细').fill('1300')
  await tap(app, '保存')
  // The account amount was 0 only because the total was, so it follows the total to 1300.
  await lastTo(app, 'PayDaily/DraftEdit').toMatchObject({ Accounts: [{ amount: 1300 }] })
  await tap(app, '编辑')
  // Clearing the amount while the total is 1300 means that nothing is paid yet. From then on 0 is
  // a decision, and raising the line to 1500 must leave it alone.
  await amountOf(app, '结算账户').fill('')
  await tap(app, '保存')
  await lastTo(app, 'PayDaily/DraftEdit').toMatchObject({ Accounts: [{ amount: 0 }] })
  await tap(app, '编辑')
  await amountOf(app, '科目明细').fill('1500')
  await tap(app, '保存')
  await lastTo(app, 'PayDaily/DraftEdit').toMatchObject({
    Detail: [{ projectamount: '1500' }],
    Accounts: [{ amount: 0 }],
  })
  await tap(app, '删除')
  await tap(app, '确定')
  await expect.poll(() => page.getByText('支出管理:无单据编号').count()).toBe(1)

  // a service may keep no line without a subject
  company.call(company.people.rows[0], 'POST fs/PayDaily/DraftCreate', { Accounts: [{ AccountId: 1, Amount: 0 }] })
  await go(app, 'pages/fs/draftbox/edit/edit?id=4')
  await chooseSubject(app, '科目明细', '管理费用', '办公费')
  await amountOf(app, '科目明细').fill('1300')
  await expect.poll(() => amountOf(app, '结算账户').inputValue()).toBe('1300')
  await back(app)

  await go(app, 'pages/fs/draftbox/edit/edit?id=1')
  const number = input(app, '单据编号')
  // Another entry takes the draft's number while its form is open, so publishing is refused until
  // a new number is typed.
  company.call(company.people.rows[0], 'POST fs/IncomeDaily/Create', {
    ...{ Number: await number.inputValue(), ServiceDate: '2026-05-12', CustomerId: 17, BrokerageId: 1 },
    ...{ Detail: [{ ProjectId: 2, ProjectAmount: 5 }], Accounts: [{ AccountId: 2, Amount: 5 }] },
  })
  await tap(app, '发布')
  await tap(app, '确定')
  await said(app, '该单据编号已存在')
  await number.fill('SR-7')
  // Publication stays unanswered while the user leaves and starts a new entry. Its late success
  // may show a message but must not close the form that is now open.
  const published = service.hold('draftbox/send')
  await tap(app, '发布')
  await tap(app, '确定')
  await leaveEarly(app)
  await page.waitForURL(/list/)
  await hurryTo(app, 'pages/fs/incomedaily/create/create')
  await page.getByPlaceholder('请输入备注').fill('刚写的')
  published()
  await page.getByText('发布成功').waitFor()
  // Waits until the message has gone as well, so that anything following it would have happened
  // before the remark is read.
  await page.getByText('发布成功').waitFor({ state: 'hidden' })
  expect(await page.getByPlaceholder('请输入备注').inputValue()).toBe('刚写的')
})

test('what narrows a list can be taken back', async () => {
  const app = await openApp({ at: 'pages/fs/incomedaily/list/list' })
  const { page } = app
  const sent = () => sentTo(app, 'incomedaily/list').at(-1)
  const month = { offset: 0, pagesize: 15, servicedate1: '2026-05-01', servicedate2: '2026-05-31' }
  await expect.poll(sent).toEqual(month)
  const open = (field: string) => page.getByRole('button', { name: new RegExp(`^${field}`) }).click()
  await tap(app, '筛选')
  await open('科目类型')
  await tap(app, '利息收入')
  await open('客户名称')
  await page.getByRole('dialog', { name: '选择客户' }).getByText('散客').click()
  await tap(app, '确定')
  await page.locator('main:visible').getByText('本月暂无数据').waitFor()
  expect(sent()).toMatchObject({ isok: true, projectids: 8, relationid: 17 })
  await tap(app, '筛选')
  await open('科目类型')
  await page.getByRole('dialog', { name: '选择科目' }).getByRole('button', { name: '全部' }).click()
  await tap(app, '确定')
  // Choosing 全部 sends the string '0' for the subject instead of dropping the field, and the
  // customer stays selected.
  await expect.poll(sent).toMatchObject({ isok: true, projectids: '0', relationid: 17 })

  const dot = page.locator('[aria-label=筛选].on')
  expect(await dot.count()).toBe(1)
  // Emptied once before both rounds and not between them: the first cancel loads the plain month,
  // and the second must add no further request.
  app.service.calls.length = 0
  for (const time of ['the first ends it', 'the second finds none']) {
    await tap(app, '筛选')
    await tap(app, '取消')
    await app.settled()
    expect(sentTo(app, 'incomedaily/list'), time).toEqual([month])
    expect(await dot.count()).toBe(0)
  }
  // Confirming the filter without touching it applies the earlier choices again, so cancelling
  // ended their effect but did not forget them.
  await filterBy(app, async () => {})
  await expect.poll(sent).toMatchObject({ isok: true, projectids: '0', relationid: 17 })
})

test('a reason outlives the rejection that failed, and is sent also if nobody waits for it', async () => {
  const app = await openApp({ at: 'pages/fs/incomedaily/views/views?id=2' })
  const { page, service } = app
  const reason = page.getByPlaceholder('请输入驳回原因')
  await tap(app, '驳回')
  await reason.fill('发票抬头不符')
  // Only the first sending is refused; the text has to be back when the dialog is opened again.
  service.refuse('incomedaily/rejecthandle', '账套正在结转')
  await tap(app, '发送')
  await page.getByText('账套正在结转').waitFor()
  await tap(app, '驳回')
  expect(await reason.inputValue()).toBe('发票抬头不符')
  // Holds the reading of the entry, so the page is still waiting when the cover is lifted. The
  // reason has to show up once the reading is released.
  const reading = service.hold('incomedaily/views')
  await tap(app, '发送')
  await liftCover(app)
  reading()
  await page.locator('main:visible').getByText('发票抬头不符').waitFor()
})
