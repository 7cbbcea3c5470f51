/*
 * Drives the payroll, payslip and fund pages in a browser and checks them from two sides: what the
 * page shows, and the requests that wireTo reads back. Each test opens its own app, and its later
 * steps build on its earlier ones, so they can't be reordered. The longest path takes one sheet
 * from saving through a refused and a granted approval to payment, with the approver's decision
 * made straight on the service. Refusals, lost answers and delays are set up before the tap that
 * meets them.
 */
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { agree, choose, delayAnswer, go, leaveEarly, menuOf, row, sheet, take, tap, top, wireTo } from '../steps'

const sheets = 'pages/hr/staffManage/salaryBenefits'

test('a sheet is made, recomputed, refused, approved and paid, and its payslip is read', async () => {
  const app = await openApp({ as: '13800000009', at: `${sheets}/list/list` })
  const { page, service } = app
  const [company] = service.companies
  await tap(app, '新建')
  await tap(app, '保存')
  await agree(app, '未选择计算个税的人员，本月不扣个税，是否继续？', '取消')
  await tap(app, /^计算个税/)
  await take(app, '冯雪')
  await tap(app, '确定')
  await tap(app, '保存')
  await row(app, '2026-05').getByText('待提交').waitFor()
  // One entry in the whole list also proves that the save cancelled at the tax question sent
  // nothing. The month is stored as typed text, and the ids go out as strings.
  expect(wireTo(app, 'SalaryBenefits/Save')).toEqual([
    { month: '2026-05', start: '', end: '', designatedperiod: false, staffids: ['9'] },
  ])

  await row(app, '2026-05').click()
  await page.getByRole('heading', { name: '2026-05工资条列表' }).waitFor()
  expect(await menuOf(app)).toEqual(['重新核算', '部份核算', '提交审核', '编辑'])
  await choose(app, '部份核算')
  await tap(app, '确定') // nobody is ticked, so nothing is sent
  await choose(app, '部份核算')
  await take(app, '陈静', '褚建国')
  await tap(app, '确定')
  // The exact list shows that the empty confirmation before it sent no request. Polling is needed
  // because the request may leave after the tap has returned.
  await expect.poll(() => wireTo(app, 'PartialAccounting')).toEqual([{ Id: '19', StaffIds: ['2', '10'] }])
  await choose(app, '重新核算')
  await expect.poll(() => wireTo(app, 'Accountings')).toEqual([{ id: '19' }])

  // Expects the submission form to be open and ends with the sheet open again, so the caller can
  // read its menu at once. The two early confirmations show the order of the checks: remarks
  // first, then the approver.
  async function submitFor(decision: 'Agree' | 'Cancel') {
    const remarks = page.getByRole('textbox', { name: '情况说明' })
    await tap(app, '确定')
    await page.getByText('请填写情况说明', { exact: true }).waitFor()
    await remarks.fill('五月工资')
    await tap(app, '确定')
    await page.getByText('请选择审核人').waitFor()
    await tap(app, /^审批人/)
    await take(app, '林晓峰')
    await tap(app, '确定')
    await page.waitForURL(/payrolls/)
    // A sheet under approval offers no menu, so the button's disappearance shows that the page has
    // taken up the new state before the decision is made.
    await top(app).getByRole('button', { name: '更多' }).waitFor({ state: 'detached' })
    const owner = company.people.get(1)
    const waiting = { modular: 'myapv', APVType: 18, SearchState: 1 }
    // The approver decides through the service, without a second browser. The first waiting
    // application is taken, so a run must not leave an older one undecided.
    const [{ id }] = company.call<{ rows: { id: number }[] }>(owner, 'POST apv/myapply/list', waiting).rows
    company.call(owner, `POST apv/approval/${decision}`, { id, Remarks: '已阅' })
    // The decision was made behind the page's back. Leaving and opening the row again makes the
    // menu reflect it.
    await tap(app, '返回')
    await row(app, '2026-05').click()
  }
  await choose(app, '提交审核')
  await submitFor('Cancel')
  expect(await menuOf(app)).toEqual(['重新核算', '部份核算', '重新提交审核', '编辑'])
  await choose(app, '编辑')
  await tap(app, /^计算个税/)
  await take(app, '赵敏')
  await tap(app, '确定')
  await tap(app, '保存')
  await choose(app, '重新核算')
  // The count is two because the recomputation before the first submission is still in the list.
  await expect.poll(() => wireTo(app, 'Accountings')).toHaveLength(2)
  await choose(app, '重新提交审核')
  await submitFor('Agree')
  expect(wireTo(app, 'ApproverPerson')[0]).toEqual({ ApplyId: '9', ApvType: '18' })
  const sent = wireTo(app, 'SalaryBenefits/SalaryApprover')[0]!
  expect(sent).toMatchObject({ SalaryBenefitsId: 19, Num: 12, LastMothNum: 0, Approver: 1, Remarks: '五月工资' })
  // Joining the keys pins their names, number and order, which toMatchObject above would let pass.
  expect(Object.keys(sent).join(' ')).toBe(
    'SalaryBenefitsId Num TotalPay FinalPaying Company Personal Cost LastMothNum LastMothTotalPay LastMothFinalPaying LastMothCompany LastMothCost LastMothPersonal Remarks Approver Files SendRangeStaff SendRangeDepartment',
  )
  service.lose('Grant')
  await choose(app, '工资发放')
  // A lost answer leaves it open whether the wages were granted, so the user is told to check
  // first. The second attempt gets its answer and reports success.
  await agree(app, '没有收到结果，可能已成功，请先核对')
  await choose(app, '工资发放')
  await page.getByText('工资发放通知成功').waitFor()

  await go(app, 'pages/hr/wage/list/list')
  await row(app, '2026-05').getByText('已发放').click()
  await top(app).getByRole('heading', { name: '2026-05工资条', exact: true }).waitFor()
  await tap(app, /^工资合计/)
  await page.getByRole('dialog', { name: '工资合计' }).getByText('基本工资').waitFor()
})

test('editing a sheet waits for its candidates, and keeps those who were chosen', async () => {
  const app = await openApp()
  const { page, service } = app
  await go(app, `${sheets}/payrolls/payrolls?id=1&month=2026-04`)
  service.refuse('GetStaff', '名单暂不可用')
  await choose(app, '编辑')
  await page.getByText('名单暂不可用').waitFor()
  // count() doesn't wait, so it is read after the refusal is visible. Without candidates the form
  // can't be saved, and the retry has to bring them.
  expect(await page.getByRole('button', { name: '保存' }).count()).toBe(0)
  await tap(app, '重试')
  await page.getByRole('switch', { name: '指定账期' }).check()
  // Switching the period on asks for candidates again, with the same day as start and end. The
  // save below still carries both dates after the switch is off, marked by designatedperiod:
  // false.
  await expect.poll(() => wireTo(app, 'GetStaff').at(-1)).toMatchObject({ start: '2026-05-12', end: '2026-05-12' })
  await page.getByRole('switch', { name: '指定账期' }).uncheck()
  await tap(app, /^计算个税/)
  await take(app, 'Alex Chen')
  await tap(app, '确定')
  await tap(app, /^月份/)
  // dispatchEvent fires the click without Playwright's checks for visibility and position.
  await sheet(app).getByText('05月').dispatchEvent('click')
  await tap(app, '确定')
  // The delay must be in place before the tap, or the answer could arrive before the user has
  // left.
  const saved = await delayAnswer(app, 'SalaryBenefits/Save')
  await tap(app, '保存')
  await saved.given
  await leaveEarly(app) // who doesn't wait for the answer sees the new month, too
  saved.go()
  await page.getByRole('heading', { name: '2026-05工资条列表' }).waitFor()
  // Builds '1' to '12'. A single name was ticked above, so the other ids must come from the
  // earlier choice.
  const staffids = Array.from({ length: 12 }, (_, i) => String(i + 1))
  expect(wireTo(app, 'SalaryBenefits/Save')).toEqual([
    { id: '1', month: '2026-05', start: '2026-05-12', end: '2026-05-12', designatedperiod: false, staffids },
  ])
})

test('a manager sees the entries behind a total, and tries another withholding without storing it', async () => {
  const app = await openApp({ at: `${sheets}/detail/detail?id=100001` })
  const { page, service } = app
  // The button is found by its accessible name, but its inner text must be the bare figure: Number
  // would turn a label into NaN.
  const withheld = async () => Number(await page.getByRole('button', { name: /^代扣缴费/ }).innerText())
  await page.getByRole('heading', { name: '林晓峰2026-04工资条' }).waitFor()
  await tap(app, /^税前补款/)
  await page.getByRole('dialog').getByText('加班费').waitFor()
  expect(await page.getByRole('dialog').getByText('话费报销').count()).toBe(0)
  await tap(app, '返回')

  const before = await withheld()
  await tap(app, /^公积金代扣/)
  const input = page.getByPlaceholder('请输入公积金代扣调整')
  const amount = Number(await input.inputValue())
  await input.fill('八百')
  await tap(app, '保存')
  await page.getByText('请输入正确的金额').waitFor()
  await input.fill(String(amount + 0.1))
  await tap(app, '保存')
  // Rounding to cents removes binary noise: 0.1 + 0.2 gives 0.30000000000000004, and toFixed(2)
  // brings it back to 0.3.
  await expect.poll(withheld).toBe(Number((before + 0.1).toFixed(2)))
  // The one call is the loading of the payslip. A second would mean that the trial amount had
  // reached the service.
  expect(service.calls.filter(({ route }) => /SalaryBenefits/i.test(route))).toHaveLength(1)
})

test("an employee reads her own payslips, and nobody else's", async () => {
  const app = await openApp({ as: '13800000004', at: 'pages/hr/wage/list/list' })
  const { page } = app
  await row(app, '2026-03').click()
  await top(app).getByText('交通补贴').waitFor()
  // The wait for an entry comes first, since a count of 0 would also hold on a page that is still
  // empty.
  expect(await page.getByRole('button', { name: /^个税代扣/ }).count()).toBe(0)
  await go(app, 'pages/hr/wage/detail/detail?id=100001')
  await page.getByText('没有权限').waitFor()
})

test('fund sheets are filtered by state and department, and hand a row to its detail', async () => {
  const app = await openApp({ at: 'pages/hr/staffManage/accumulationFund/list/list' })
  await tap(app, '筛选')
  await tap(app, /^状态/)
  await tap(app, '待提交')
  await tap(app, '确定')
  await expect.poll(() => top(app).locator('.row').count()).toBe(1)
  expect(wireTo(app, 'AccumulationFund/list').at(-1)).toEqual({ offset: 0, PageSize: 15, Year: 0, Status: 1 })
  await row(app, '12人已缴费').click()
  await row(app, '陈静').waitFor()
  await tap(app, '筛选')
  await tap(app, /^部门/)
  // The department lies inside a branch, which has to be unfolded before it can be tapped.
  await tap(app, '展开总经办')
  await tap(app, '财务部')
  await tap(app, '确定')
  await expect.poll(() => top(app).locator('.row').count()).toBe(2)
  expect(wireTo(app, 'AccumulationFund/Payrolls').at(-1)).toEqual({
    id: '1',
    offset: 0,
    PageSize: 15,
    StaffNatureId: 0,
    DepartmentIds: 5,
  })
  await row(app, '陈静').click()
  await top(app).locator('.info', { hasText: '公积金公司缴费' }).getByText(/^\d+/).waitFor()
})
