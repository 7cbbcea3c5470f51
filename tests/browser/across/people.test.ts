/*
 * Follows one employee from hiring to her payslip, in a single app whose state each step leaves
 * for the next. The helpers drive the screens, while become hands the phone to the person whose
 * turn it is. The order is fixed: the lateness must reach a first payroll before it is excused,
 * and the payroll must be approved before it can be paid out and read. Requests are found again by
 * their remarks, so those texts have to match where they are written and where they are opened.
 */
import { expect, test } from 'vitest'
import { become, openApp, type App } from '../app'
import { pick, shows, submit } from '../approval/steps'
import { agree, box, choose, go, pickIn, row, said, tap, top } from '../steps'

/**
 * These numbers are what become is given. The newcomer's is also typed into the hiring form, which
 * is how she can take the phone afterwards.
 */
const [owner, manager, personnel, newcomer] = ['13800000001', '13800000003', '13800000009', '13612345678']
const clockIn = 'pages/hr/clockIn/clockIn'
const sheets = 'pages/hr/staffManage/salaryBenefits/list/list'
const office = { latitude: 30.27815, longitude: 120.12566, address: '文三路478号' }

async function hire(app: App) {
  await tap(app, '新建')
  await box(app, '姓名').fill('许文静')
  await box(app, '手机').fill(newcomer)
  await box(app, '工号').fill('1020')
  await pickIn(app, '性别', '女')
  await pickIn(app, '部门', '总经办')
  await pickIn(app, '角色', '普通员工')
  await tap(app, '下一步')
  await pickIn(app, '薪酬计划', '主管')
  // The plan fills in the basic wage by itself. Waiting for 6000 keeps the form from being saved
  // without it; with the 2500 typed next, her wage is 8500.
  await expect.poll(() => box(app, '基本工资').inputValue()).toBe('6000')
  await box(app, '岗位工资').fill('2500')
  await pickIn(app, '考勤规则', '标准班')
  await tap(app, '保存')
  await app.page.waitForURL(/staff\/list/)
  await row(app, '许文静').waitFor()
}
async function ask(app: App, approver: string, remarks: string) {
  await box(app, '情况说明').fill(remarks)
  await pick(app, '审批人', approver)
  await submit(app)
}
/** The approver takes the phone, and finds the request by its remarks. */
async function openRequest(app: App, approver: string, remarks: string) {
  await become(app, approver)
  await go(app, 'pages/apv/index/index')
  await app.page.getByRole('tab', { name: '待我审批' }).click()
  await top(app).getByText(remarks).click()
}
async function consent(app: App) {
  await tap(app, '同意')
  await box(app, '同意理由').waitFor()
  await submit(app)
}
async function openSheet(app: App, state: string) {
  await go(app, sheets)
  await row(app, '2026-05').getByText(state).click()
}

test('a newcomer is hired, comes late, is excused, and finds that on her payslip', { timeout: 300_000 }, async () => {
  const app = await openApp({
    as: personnel,
    at: 'pages/hr/staff/list/list',
    phone: { system: 'ios', deviceId: 'phone-1', place: office },
  })
  await hire(app)

  // it is 10:00, and her shift began at 09:00
  await become(app, newcomer)
  await go(app, clockIn)
  await shows(app).toMatch(/标准班 .*文三路478号/)
  await tap(app, '签到')
  await tap(app, '消迟到')
  await ask(app, '王磊', '第一天先去办了入职手续')
  await shows(app).toMatch(/10:00签到 待审批 .* 1 迟到/)

  // while the appeal waits, being late costs 20; the 7 of May's 21 weekdays before she came cost 2833.33
  await become(app, personnel)
  await go(app, sheets)
  await tap(app, '新建')
  await tap(app, '保存')
  await agree(app, '未选择计算个税的人员，本月不扣个税，是否继续？')
  await row(app, '2026-05').getByText('13人发薪').click()
  // 8500 × 7 / 21 = 2833.33 for the days before she came, and 8500 − 2833.33 − 20 = 5646.67.
  await shows(app).toContain('许文静 工资合计： 8500 实发工资： 5646.67')

  await openRequest(app, manager, '第一天先去办了入职手续')
  await tap(app, /查看详情/)
  await shows(app).toMatch(/2026-05-12 10:00 签到 迟到.*文三路478号/)
  await tap(app, '返回')
  await consent(app)

  await become(app, personnel)
  await openSheet(app, '待提交')
  // The sheet was saved while the appeal was pending, so it has to be reckoned anew to drop the
  // 20: 8500 − 2833.33 = 5666.67.
  await choose(app, '重新核算')
  await shows(app).toContain('许文静 工资合计： 8500 实发工资： 5666.67')
  await choose(app, '提交审核')
  await shows(app).toContain('较上月差异 发薪人数 13 1 应发工资')
  await ask(app, '林晓峰', '五月工资，含新同事')

  await openRequest(app, owner, '五月工资，含新同事')
  await consent(app)
  await openSheet(app, '审批通过')
  await choose(app, '工资发放')
  await said(app, '工资发放通知成功')

  await become(app, newcomer)
  await top(app).getByText('2026-05工资条已发放').click()
  // The same words were just tapped on the page before, so this tap is tied to the news list by
  // its page name.
  await app.page.locator('[data-page="pages/news/list/list"]').getByText('2026-05工资条已发放').click()
  // \D* lets no digit stand between the two labels, so a raise with a date or an amount would fail
  // here.
  await shows(app).toMatch(/^工资条 薪资标准 8500 最近加薪 \D*加薪间隔/)
  await row(app, '2026-05').getByText('已发放').click()
  await shows(app).toMatch(/实发工资 5666.67 .*基本工资 6000 岗位工资 2500 .*未在职天数扣款 2833.33/)
  await go(app, clockIn)
  await shows(app).toMatch(/上班 09:00 正常 10:00签到 同意 .* 0 迟到/)
})
