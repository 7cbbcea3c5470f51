/*
 * Drives the staff pages in a browser, from hiring and editing to locking, leaving and rehiring.
 * Most checks compare three things: what the page shows, what wireTo saw being sent, and what the
 * service has stored, read through recordOf. Held, refused and lost answers are arranged before
 * the step that meets them, then released at a chosen moment to test the order of saves. Later
 * steps rely on the records that earlier steps in the same test have changed.
 */
import { expect, test } from 'vitest'
import { holdTime, openApp, type App } from '../app'
import {
  agree,
  asOwner,
  bend,
  choose,
  comeBack,
  go,
  input,
  liftCover,
  pickIn,
  said,
  sees,
  tap,
  top,
  wireTo,
} from '../steps'

const switchOf = (app: App, name: string) => top(app).getByRole('switch', { name })
/**
 * Reads the stored record as the owner, so the result doesn't depend on the rights of the account
 * signed in on the page.
 */
const recordOf = (app: App, id: number) => asOwner(app, 'GET hr/staff/view', { id })
/** What the page shows is asked for before a new session: the service may end the old token with that. */
async function asksFirst({ page }: App, call: RegExp, step: () => Promise<unknown>) {
  // Collects URLs in the order they leave. The listener is added before the step runs, so early
  // requests are not missed.
  const asked: string[] = []
  page.on('request', (request) => asked.push(request.url()))
  // The wait starts before the step; the other way round, a quick reload request could pass
  // unnoticed.
  await Promise.all([page.waitForRequest(/api\/reload/), step()])
  // Keeps what came before the reload: for a list request followed by api/reload, the index is 1
  // and the list request alone remains.
  const before = asked.slice(
    0,
    asked.findIndex((url) => url.includes('api/reload')),
  )
  expect(before).toContainEqual(expect.stringMatching(call))
}

test('somebody is hired with all five lists, shows in contacts, and can sign in', async () => {
  const app = await openApp({ as: '13800000009', at: 'pages/hr/staff/list/list' })
  const { page, service } = app
  await tap(app, '新建')
  await input(app, '姓名').fill('许文静')
  await tap(app, '下一步')
  await tap(app, '保存')
  await page.getByText('请填写手机').waitFor()
  await page.goBack()
  await input(app, '手机').fill('13612345678')
  await input(app, '工号').fill('1020')
  await pickIn(app, '性别', '女')
  await pickIn(app, '部门', '总经办')
  await pickIn(app, '角色', '财务')
  await pickIn(app, '直属上级', '陈静')
  await pickIn(app, '工伤鉴定等级', '3')
  // Each row gives the button that adds an entry, the field to fill and its text. The dialog must
  // be gone before the next button is tapped.
  for (const [add, label, text] of [
    ['新建联系人', '姓名', '许国强'],
    ['新建教育经历', '学校', '桂屏大学'],
    ['新建工作履历', '公司名称', '砚算会计师事务所'],
    ['新建培训经历', '培训机构', '税务培训中心'],
    ['新建资格证书', '证书名称', '中级会计'],
  ]) {
    await tap(app, add)
    await input(app, label).fill(text)
    await tap(app, '保存')
    await page.getByRole('dialog').waitFor({ state: 'detached' })
  }
  // This contact is opened and abandoned. The request checked below must hold one contact, not
  // two.
  await tap(app, '新建联系人')
  await page.goBack()

  // the second tap lands on "保存", and must not hire her without pay
  const letTimeRun = await holdTime(page)
  await tap(app, '下一步')
  // force skips Playwright's wait for a button that is ready, so the tap arrives while time is
  // still held.
  await top(app).getByRole('button', { name: '保存' }).tap({ force: true })
  await letTimeRun()
  // The pay template is held back until the cover has been lifted. Its late answer must not fill
  // the form, so the base pay stays '0' until the plan is picked again.
  const late = app.service.hold('FixedWageTpl')
  await pickIn(app, '薪酬计划', '主管')
  await liftCover(app)
  late()
  await app.settled()
  expect(await input(app, '基本工资').inputValue()).toBe('0')
  await pickIn(app, '薪酬计划', '主管')
  await expect.poll(() => page.getByRole('textbox', { name: '基本工资' }).inputValue()).toBe('6000')
  await input(app, '岗位工资').fill('2500.5')
  await pickIn(app, '津补贴方案', '通讯补贴')
  await tap(app, '确定')
  await pickIn(app, '考勤规则', '标准班')
  await asksFirst(app, /staff\/list/i, () => tap(app, '保存'))
  await sees(app, '许文静')

  const [sent] = wireTo(app, 'Staff/create')
  // toMatchObject ignores extra keys but compares array lengths, so a stray contact or wage line
  // would fail. The template's amount stays the number 6000, while the typed one goes out as the
  // string '2500.5'.
  expect(sent).toMatchObject({
    ...{ Name: '许文静', Mobile: '13612345678', DepartmentId: 1, RoleId: 2, SuperiorId: 2, AttendanceId: 1 },
    ...{ IsOpen: true, TaxCalculation: false, SubsidySchemeIds: ['3'] },
    Detail: { Sex: '女', IndustrialInjuryLevel: 3, RegularDate: '2026-08-12', BenefiesTime: '2026-05', TaxBase: 0 },
    StaffContacts: [{ name: '许国强', tel: '' }],
    StaffEducation: [{ school: '桂屏大学', education: '小学', stareducation: '2026-05-12' }],
    StaffWorkHistory: [{ corporatename: '砚算会计师事务所' }],
    StaffTraining: [{ institutions: '税务培训中心' }],
    StaffQC: [{ name: '中级会计', dateeffec: '2026-05-12' }],
    StaffSalary: [{ amount: 6000 }, { wageid: 2, name: '岗位工资', amount: '2500.5' }],
  })
  // Counting the keys catches a field added to or dropped from Detail, where toMatchObject would
  // overlook an extra one.
  expect(Object.keys(sent!.Detail as object)).toHaveLength(34)
  expect(sent).not.toHaveProperty('Id')
  expect(sent).not.toHaveProperty('LockEdit')

  // The task form and the contacts must both know the new colleague within the same session.
  await go(app, 'pages/oa/create/task/task')
  await pickIn(app, '执行人', '许文静')
  await tap(app, /^确定/)
  await go(app, 'pages/addresslist/addresslist')
  await sees(app, '许文静')
  expect(service.signIn('13612345678').token).toBeTruthy()
})

test('an edit changes only what was edited, and waits for the modules', async () => {
  const app = await openApp({ at: 'pages/hr/staff/views/views?id=3' })
  const before = recordOf(app, 3)
  app.service.refuse('GetModuleData', '模块列表正在更新')
  await choose(app, '编辑')
  await sees(app, '模块列表正在更新')
  await tap(app, '重试')
  await input(app, '籍贯').fill('山东青岛')
  app.service.refuse('SubsidyScheme/List', '津补贴方案暂不可用')
  await tap(app, '下一步')
  await sees(app, '津补贴方案暂不可用')
  // When the schemes can't be loaded their button is disabled, yet the save goes through and sends
  // the stored ids '1' and '2' instead of clearing them.
  expect(await top(app).getByRole('button', { name: '津补贴方案', exact: true }).isDisabled()).toBe(true)
  await tap(app, '保存')
  await app.page.waitForURL(/views\/views/)

  // Comparing the whole record shows that no other field was altered on the way through the form.
  expect(recordOf(app, 3)).toEqual({ ...before, nativeplace: '山东青岛' })
  const [sent] = wireTo(app, 'Staff/edit')
  expect(sent).toMatchObject({ Id: 3, TaxCalculation: true, LockEdit: false, SubsidySchemeIds: ['1', '2'] })
  expect(sent).not.toHaveProperty('IsOpen')
  expect(sent).not.toHaveProperty('StaffSalary')
})

test('an employee completes the own archive, save after save, until it is locked', async () => {
  const app = await openApp({ as: '13800000004', at: 'pages/hr/archives/save/save?id=4' })
  const { page, service } = app
  // The first save is held and later succeeds; the refusal meets the second. That is why the
  // degree ends up stored and the political status does not.
  const letGo = service.hold('Archives/Save')
  service.refuse('Archives/Save', '保存失败，请稍后再试')
  await pickIn(app, '最高学历', '硕士')
  await expect.poll(() => wireTo(app, 'Archives/Save')).toHaveLength(1)
  await pickIn(app, '政治面貌', '中共党员')
  await top(app).getByRole('button', { name: '政治面貌 中共党员' }).waitFor()
  // The new value is shown at once, but its request waits for the first answer, so the count is
  // still one.
  expect(wireTo(app, 'Archives/Save')).toHaveLength(1)
  letGo()
  await page.getByText('保存失败，请稍后再试').waitFor()
  // After the refusal the page falls back to the stored value.
  await top(app).getByRole('button', { name: '政治面貌 群众' }).waitFor()
  expect(recordOf(app, 4)).toMatchObject({ education: '硕士', politicalstatus: '群众' })

  await tap(app, /^姓名/)
  await input(app, '姓名').fill('')
  await tap(app, '保存')
  await page.getByText('请填写姓名').waitFor()
  await input(app, '姓名').fill('赵敏华')
  expect(page.url()).not.toMatch(/detail|000000/)
  await tap(app, '保存')
  await top(app).getByRole('button', { name: '姓名 赵敏华' }).waitFor()

  await tap(app, '新建资格证书')
  await input(app, '证书名称').fill('营销师')
  // A refusal leaves the editor open with its text. The corrected entry is then stored once, as
  // the single element of staffqc shows.
  service.refuse('Archives/Save', '证书名称不完整')
  await tap(app, '保存')
  await page.getByText('证书名称不完整').waitFor()
  await input(app, '证书名称').fill('高级营销师')
  await tap(app, '保存')
  await page.waitForURL(/save\/save/)
  expect(recordOf(app, 4)).toMatchObject({
    education: '硕士',
    staffqc: [{ name: '高级营销师', dateofissue: '2026-05-12' }],
  })
  await tap(app, '高级营销师')
  await choose(app, '删除')
  await page.waitForURL(/save\/save/)
  // The education entry must survive: deleting a certificate may not empty the record's other
  // lists.
  expect(recordOf(app, 4)).toMatchObject({ staffqc: [], staffeducation: [{ id: 1 }] })

  // The lock is set behind the page's back, so the pages opened next have to learn of it from the
  // service.
  asOwner(app, 'GET hr/staff/LockEdit', { Id: 4 })
  await go(app, 'pages/hr/archives/archives?id=4')
  await sees(app, '赵敏华')
  expect(
    await top(app)
      .getByRole('button', { name: /^(更多|社保公积金)$/ })
      .count(),
  ).toBe(0)
  await page.goBack()
  await sees(app, '档案已锁定')
  // Asks for enabled buttons, so locked fields may remain visible as long as they can't be tapped.
  expect(
    await top(app)
      .getByRole('button', { name: /^(姓名|性别|新建)/, disabled: false })
      .count(),
  ).toBe(0)
})

test('an editor that waits for a save opens once, and not for somebody who has left the archive', async () => {
  const app = await openApp({ as: '13800000004', at: 'pages/hr/archives/archives?id=4' })
  const { page, service } = app
  await choose(app, '编辑')
  let letGo = service.hold('Archives/Save')
  await pickIn(app, '最高学历', '硕士')
  // two editors would each hold the whole record, and the later save would undo the earlier
  await tap(app, /^籍贯/)
  await tap(app, '新建资格证书')
  // This pick is queued behind the held save. The editor must open after both are stored, or
  // saving the birthplace would write back an old status.
  await pickIn(app, '政治面貌', '中共党员')
  letGo()
  await input(app, '籍贯').fill('山东青岛')
  await tap(app, '保存')
  await top(app).getByRole('button', { name: '籍贯 山东青岛' }).waitFor()
  expect(recordOf(app, 4)).toMatchObject({ education: '硕士', politicalstatus: '中共党员' })

  letGo = service.hold('Archives/Save')
  await pickIn(app, '最高学历', '博士')
  await tap(app, /^籍贯/)
  // The editor was asked for but is still waiting when the user leaves. Releasing the save must
  // store the degree without opening a page any more.
  await tap(app, '返回')
  await sees(app, '入职天数')
  letGo()
  await said(app, '保存成功')
  await expect.poll(() => recordOf(app, 4).education).toBe('博士')
  expect(await page.getByText('页面不存在').count()).toBe(0)
})

test("personnel's card: a refused switch is put back, and the move back doesn't turn the lock over", async () => {
  const app = await openApp({ as: '13800000009', at: 'pages/hr/staff/views/views?id=5' })
  const { page, service } = app
  let letGo!: () => void
  // A promise runs its function at once, so letGo is set before anything can call it; the "!" in
  // the declaration tells TypeScript so.
  const held = new Promise<void>((go) => (letGo = go))
  await bend(
    page,
    /LockEdit/,
    async (route) => {
      await held
      await route.fulfill({ status: 503, json: { message: '操作过于频繁' } })
    },
    { times: 1 },
  )
  await switchOf(app, '编辑权限').click()
  // The second click comes while the first request is unanswered. After the refusal the lock must
  // be off, in the record as well.
  await switchOf(app, '编辑权限').click()
  letGo()
  await page.getByText('操作过于频繁').waitFor()
  await switchOf(app, '登录状态').click()
  await expect.poll(() => recordOf(app, 5)).toMatchObject({ lockedit: false, islock: true })
  expect(() => service.signIn('13800000005')).toThrow('账号已被锁定')
  asOwner(app, 'GET hr/staff/LockEdit', { Id: 5 }) // a colleague was quicker
  // The page still believes the lock is off and wants it on, while the colleague has already set
  // it. LockEdit is sent without a wanted value, so a blind call would switch it off; the record
  // must still say true below.
  await switchOf(app, '编辑权限').click()

  await pickIn(app, '考勤规则', '仓库两段班')
  // BatchEdit serves several kinds of change, told apart by Type: 3 with the attendance rule here,
  // 1 with allowances and 2 with insurance in the next test.
  await expect.poll(() => wireTo(app, 'BatchEdit')).toEqual([{ Ids: 5, AttendanceId: 2, Type: 3 }])
  expect(recordOf(app, 5)).toMatchObject({ lockedit: true })
  await tap(app, '查看人事档案')
  await top(app).getByRole('tab', { name: '员工记录' }).click()
  await sees(app, /标准班\s*变更为\s*仓库两段班/)
  const first = { date: '2026-05-12', typename: '职位', ovalue: null, cvalue: '店长' }
  // The altered answer has to be in place before the page comes back and asks again. With ovalue
  // null, the row may show the new value alone, which the anchored pattern enforces.
  await bend(app, /StaffRecordlog/, (route) => route.fulfill({ json: { rows: [first], total: 1 } }))
  await comeBack(app)
  await sees(app, /^职位\s*店长$/)
})

test('allowances and insurance show only what is stored', async () => {
  const app = await openApp({ at: 'pages/hr/staff/views/views?id=5' })
  const { page, service } = app
  await tap(app, '薪酬')
  await sees(app, '岗位工资')
  await pickIn(app, '津补贴方案', '住房补贴')
  // The scheme was picked but not confirmed, so going back must drop it. The list below still
  // holds the two stored allowances.
  await page.goBack()
  service.refuse('BatchEdit', '本月工资已核算')
  await tap(app, '移除餐补')
  await page.getByText('本月工资已核算').waitFor()
  // The refused removal puts the allowance back in its old place, as the compared order shows.
  await expect.poll(() => top(app).getByRole('listitem').allInnerTexts()).toEqual(['餐补', '交通补贴'])
  await tap(app, '移除餐补')
  await tap(app, '移除交通补贴')
  await expect.poll(() => wireTo(app, 'BatchEdit').at(-1)).toEqual({ Ids: 5, SubsidySchemeIds: [''], Type: 1 })

  await page.goBack()
  await tap(app, '社保公积金')
  await tap(app, '编辑')
  await input(app, '社保基数').fill('9999')
  await page.goBack()
  // 9999 was abandoned, so the stored 4812 is shown again, and the later save sends 4812 as well.
  await sees(app, '4812')
  await tap(app, '编辑')
  await input(app, '公积金基数').fill('5000')
  await tap(app, '保存')
  await page.waitForURL(/views\/views/)
  await sees(app, '5000')
  expect(wireTo(app, 'BatchEdit').at(-1)).toEqual({
    ...{ Ids: 5, Type: 2, SocialSecuritySchemeId: 1, SocialSecurityBase: 4812, TaxBase: '5000' },
    BenefiesTime: '2022-08',
  })
})

test('who has left is found by the filter, and hired again', async () => {
  const app = await openApp({ at: 'pages/hr/hrNavIndex/hrNavIndex' })
  await tap(app, '员工档案')
  await tap(app, '筛选')
  await pickIn(app, '员工状态', '离职')
  await tap(app, '确定')
  await expect.poll(() => top(app).locator('.row').count()).toBe(1)
  // With no superior chosen, the filter leaves the key out altogether.
  expect(wireTo(app, 'Staff/list').at(-1)).not.toHaveProperty('SuperiorId')
  await tap(app, /何志远/)
  await sees(app, '离职时间')
  app.service.lose('Reactivate')
  await choose(app, '返聘')
  await tap(app, '确定')
  await agree(app, '没有收到结果，可能已成功，请先核对')
  // The lost answer doesn't close the way: the same action can be chosen again, and this time it
  // completes.
  await choose(app, '返聘')
  await asksFirst(app, /staff\/view/i, () => tap(app, '确定'))
  await sees(app, '入职天数')
  expect(app.service.signIn('13800000998').token).toBeTruthy()
})

test("without the right, a colleague's record holds only the card, and contracts, pay and log are refused", async () => {
  const app = await openApp({ as: '13800000004', at: 'pages/hr/staff/views/views?id=2' })
  await sees(app, '没有权限查看该员工的档案')
  // The message is awaited first; otherwise the text could be read before the card is drawn and
  // the check would prove nothing.
  expect(await top(app).innerText()).not.toMatch(/合同未签订|激活|0天|登录状态/)
  await tap(app, '签署合同')
  await sees(app, /^没有权限$/)
  const [company] = app.service.companies
  // Returns a function instead of calling at once, because toThrow has to run the call itself to
  // catch the error. The view is called directly, as it is answered, but without the bank account.
  const as4 = (route: string, sent: object) => () => company.call(company.people.get(4), route, sent)
  expect(as4('GET hr/staff/view', { id: 2 })()).not.toHaveProperty('bankaccount')
  expect(as4('GET hr/staff/Salary', { staffid: 2 })).toThrow('没有权限')
  expect(as4('POST hr/staff/StaffRecordlog', { id: 2 })).toThrow('没有权限')
})
