/*
 * Drives the request forms in a browser and compares what they show with what the service
 * receives. One test files every type in `cases`; the others take up single forms, above all what
 * happens when the applicant changes or an answer is refused, lost or late. They fill forms
 * through `enter`, steer the service's answers with `refuse`, `hold` and `lose`, and read the
 * posted bodies with `wireTo`. A refusal set up this way meets one call, so the next try succeeds.
 */
import { expect, test } from 'vitest'
import { openApp, type App } from '../app'
import {
  agree,
  answerChooser,
  bend,
  firstTap,
  go,
  input,
  lastTo,
  liftCover,
  pixel,
  refused,
  said,
  sheet,
  tap,
  tooEarly,
  top,
  wireTo,
} from '../steps'
import { cases, minute, type Entry } from './cases'
import { field, pick, shows, submit } from './steps'

/**
 * Goes through the entries one after another, since a later one may need a field that an earlier
 * one has brought up.
 */
async function enter(app: App, entries: Entry[]) {
  // The bare string must be tested for first: the second character of '添加明细' is a string as well,
  // so a button would otherwise be taken for a field to fill.
  for (const entry of entries)
    if (typeof entry === 'string') await tap(app, entry)
    else if (typeof entry[1] === 'string') await input(app, entry[0]).fill(entry[1])
    else await pick(app, entry[0], ...entry[1])
}
/**
 * What the forms have in common. It goes last, so a change of applicant among a test's own entries
 * comes before the approver is picked.
 */
const closing: Entry[] = [
  ['情况说明', '请批准'],
  ['审批人', ['陈静']],
]
/**
 * Without `as` the owner is signed in, because `openApp` puts its default in the place of
 * undefined.
 */
const openForm = (code: string, as?: string) => openApp({ as, at: `pages/apv/create/${code}/${code}` })

test.each(Object.entries(cases))('%s is filed, and its detail shows what was entered', async (code, own) => {
  const app = await openForm(code)
  // Must come before anything is entered: `first` is what the form says while it is still empty.
  await refused(app, own.first, '确定')
  await enter(app, [...own.entries, ...closing])
  await submit(app)

  // The pattern ignores case because the leave's route ends in "Create" and the others in
  // "create". If nothing was posted, the destructuring throws.
  const { route, wire } = app.service.calls.findLast((call) => /create$/i.test(call.route))!
  expect(route).toBe(code === 'leave' ? 'POST /api/apv/Leave/Create' : `POST /api/apv/${code}/create`)
  expect(wire).toEqual({
    ...{ ApplyId: 1, ApplyName: '林晓峰', Approver: 2, ApproverName: '陈静', Remarks: '请批准' },
    ...{ SendRangeStaff: '', SendRangeDepartment: '', Files: '' },
    ...own.body,
  })

  // The request is found in the list by the remarks from `closing`, so those words must stay the
  // same in both places.
  await go(app, 'pages/apv/index/index')
  await top(app).getByText('请批准').click()
  await tap(app, /查看详情/)
  await shows(app).toMatch(/^\S+详情 (付款申请 )?申请人 林晓峰/)
  await shows(app).toMatch(own.rows)
})

test('the frame: another applicant keeps the approver, and a refused request stays as it was typed', async () => {
  const app = await openForm('general')
  await enter(app, [['申请标题', '加班餐']])
  await refused(app, '请填写情况说明', '确定')
  await enter(app, [['情况说明', '盘点']])
  await refused(app, '请选择审批人', '确定')
  // 陈静 is picked as approver first and then becomes the applicant. She stays in the field, and the
  // form is refused when it is sent.
  await enter(app, [
    ['审批人', ['陈静']],
    ['申请人', ['陈静']],
    ['抄送范围', ['王磊', '赵敏']],
  ])
  await refused(app, '该审批人不能审批此申请', '确定')
  await enter(app, [['审批人', ['冯雪']]])
  expect(wireTo(app, 'ApplyStaff')).toEqual([{ apvType: '通用审批' }])
  // The approvers depend on the applicant: the list is asked for with ApplyId 1, and again with 2
  // after the change. The list of applicants is fetched once.
  expect(wireTo(app, 'ApproverPerson')).toEqual(
    ['1', '2'].map((ApplyId) => ({ ApplyId, ApvType: '通用审批', oneself: 'false' })),
  )
  // Nothing is entered again after the lost answer, so the second try also proves that the form
  // has kept its values. That answer is held until the button has been seen disabled.
  app.service.lose('general/create')
  await tap(app, '确定')
  await agree(app, '没有收到结果，可能已成功，请先核对')
  const answer = app.service.hold('general/create')
  await tap(app, '确定')
  await app.page.getByRole('button', { name: '确定', disabled: true }).waitFor()
  answer()
  await lastTo(app, 'general/create').toMatchObject({
    ApplyId: 2,
    ApplyName: '陈静',
    Approver: 9,
    Title: '加班餐',
    SendRangeStaff: '3,4',
  })
})

test('lines: messages count them in their own way, one list serves all, and a removed one leaves no copies', async () => {
  const app = await openForm('businesstripreimb')
  // The empty list is given once and doesn't reach the service. It mustn't be kept: the next
  // opening asks again, and that is the single call counted below, though two lines pick from the
  // list.
  await bend(app, /category\/list/, (route) => route.fulfill({ json: [] }), { times: 1 })
  await field(app, '报销类别').click()
  await said(app, '没有数据')
  await enter(app, [
    ['出发地', '杭州'],
    ['目的地', '苏州'],
    ['报销类别', ['机票']],
    ['报销金额(元)', '1'],
    ['费用说明', '甲'],
    '添加明细',
    ['报销类别', ['餐费']],
    ['报销金额(元)', '二'],
  ])
  // The message counts from the second line, so 明细1 is the line with '二'. The heading 明细(1), used
  // for the removal below, is the first line.
  await refused(app, '明细1报销金额格式错误', '确定')
  expect(wireTo(app, 'category/list')).toEqual([{ type: '39' }])
  await enter(app, [['报销金额(元)', '2'], ['费用说明', '乙'], ...closing])
  await top(app).getByRole('region', { name: '明细(1)' }).getByRole('button', { name: '删除' }).click()
  await submit(app)
  const [body] = wireTo(app, 'businesstripreimb/create')
  // With the first line gone, the second moves up: its amount is posted as Amount0, and no Amount1
  // is left behind.
  expect(body).toMatchObject({ Amount0: '2', Details: [{ TypeName: '餐费', Note: '乙' }] })
  expect(body).not.toHaveProperty('Amount1')
})

test('a typed nature is asked for after the budget, and can be taken back; totals are exact', async () => {
  const app = await openForm('procurement')
  await enter(app, [['采购类型', ['其他']]])
  await refused(app, '请填写采购预算', '确定')
  await enter(app, [['采购预算(元)', '9']])
  await refused(app, '请填写采购类型', '确定')
  await tap(app, '重新选择采购类型')
  await refused(app, '请选择物品性质', '确定')
  // In floating point 3 × 1.1 gives 3.3000000000000003. The space after each number in the pattern
  // rules out such a tail. The lines must read 3.3 and 0.2, and the total 3.5.
  await enter(app, [['数量', '3'], ['单价', '1.1'], '添加明细', ['数量', '2.5'], ['单价', '0.1']])
  await shows(app).toMatch(/费用合计 3\.3 .*费用合计 0\.2 .*总费用合计 3\.5 /)
})

test('the departure knows only the answer about its present applicant', async () => {
  const app = await openForm('departure')
  await enter(app, [...cases.departure.entries, ...closing])
  await submit(app)
  await go(app, 'pages/apv/create/departure/departure')
  await said(app, '你已提交过离职申请')

  // The owner's answer must go when the applicant changes, even if the new check fails: the fields
  // fall back to 自动获取, and the form asks for its first field instead of speaking of an earlier
  // request.
  app.service.refuse('CheckEmploymentDate', '服务暂停')
  await enter(app, [['申请人', ['赵敏']]])
  await said(app, '服务暂停')
  await shows(app).toContain('所属职位 自动获取 入职日期 自动获取')
  await refused(app, '请选择离职类型', '确定')

  // Holds the check for 陈静 while the one for 王磊 gets through. When hers arrives last, it mustn't
  // replace his position.
  const letGo = app.service.hold('CheckEmploymentDate')
  await enter(app, [
    ['申请人', ['陈静']],
    ['申请人', ['王磊']],
  ])
  await shows(app).toContain('所属职位 销售经理')
  letGo()
  await app.settled()
  await enter(app, [['离职类型', ['退休']]])
  await shows(app).toContain('所属职位 销售经理')

  await enter(app, [['申请人', ['林晓峰']]])
  await shows(app).toContain('所属职位 总经理')
  // With the upload held, the form can't be sent. Once the file's size is shown, sending gets as
  // far as the refusal for an earlier request.
  const stored = app.service.hold('storage/object')
  await tap(app, '添加附件')
  const letter = { name: '辞职信.png', mimeType: 'image/png', buffer: pixel }
  await answerChooser(app, () => tap(app, '照片'), letter)
  await tooEarly(app, '请等待文件上传完成。', '确定')
  stored()
  await shows(app).toContain('67B')
  await refused(app, '你已提交过离职申请', '确定')
})

test('the pay adjustment takes a template only with its amounts, and asks again for another applicant', async () => {
  const app = await openForm('wageadjus')
  const basicPay = () => expect.poll(() => input(app, '基本工资').inputValue())
  await top(app).getByPlaceholder('请输入调整的基本工资').fill('1')

  app.service.refuse('GetStaffWageInfo', '服务暂停')
  await enter(app, [['薪资模板', ['主管']]])
  await said(app, '服务暂停')
  await shows(app).toContain('请选择薪资模板')
  // The cover is lifted while the amounts are still held. Coming late, they must leave the typed 1
  // alone.
  const late = app.service.hold('GetStaffWageInfo')
  await enter(app, [['薪资模板', ['主管']]])
  await liftCover(app)
  late()
  await app.settled()
  await basicPay().toBe('1')
  const answer = app.service.hold('GetStaffWageInfo')
  await enter(app, [['薪资模板', ['主管']]])
  // Not awaited yet: the tap can't land before `answer` is called, so waiting for it here would
  // block the test.
  const entered = input(app, '基本工资').tap() // not before the amounts are there
  answer()
  await entered
  await app.page.keyboard.type('6500')
  await basicPay().toBe('6500')

  app.service.refuse('GetStaffWageInfo', '服务暂停')
  await enter(app, [['薪资模板', ['主管']], ['申请人', ['赵敏']], ...closing])
  await tooEarly(app, '工资单尚未加载', '确定')
  await tap(app, '服务暂停，点击重试')
  await basicPay().toBe('6000')
  await submit(app)
  expect(wireTo(app, 'FixedWageTpl/list')).toEqual([{ PageSize: 100 }])
  // The first call, from opening the form, is cut off. Three picks for applicant 1 follow:
  // refused, late and taken. Picking the same template again asks nothing; the change to applicant
  // 4 asks once, and the retry once more.
  expect(wireTo(app, 'GetStaffWageInfo').slice(1)).toEqual(
    ['1', '1', '1', '4', '4'].map((staffid) => ({ staffid, TplId: '2' })),
  )
  // Amounts left as they were loaded are posted as numbers, typed ones as strings.
  expect(wireTo(app, 'wageadjus/create')).toMatchObject([{ ApplyId: 4, wageid1: 6000, wageid2: 2200 }])
})

test('superior and subordinates belong to the applicant; the rest of an adjustment stays', async () => {
  const app = await openForm('staffadjus')
  await enter(app, [['申请人', ['冯雪']], ...cases.staffadjus.entries, ['所属上级', ['王磊']], ['申请人', ['褚建国']]])
  await shows(app).toContain('部门 销售部 所属上级 请选择所属上级 下属 请选择下属')
  await enter(app, [['所属上级', ['吴国栋']], ...closing])
  await submit(app)
  // One call for each applicant serves both the superior and the subordinates.
  expect(wireTo(app, 'staff/superiorid')).toEqual([{ id: '9' }, { id: '10' }])
  expect(wireTo(app, 'staffadjus/create')).toMatchObject([{ SuperiorId: 7, subordinatesid: [] }])
})

test("a leave's hours follow its applicant, and its end can't be put before its start", async () => {
  const app = await openForm('leave')
  await shows(app).toContain('1 (小时)')
  app.service.refuse('leave/Check', '没有排班')
  await enter(app, [['申请人', ['赵敏']]])
  await said(app, '没有排班')
  await shows(app).toContain('0 (小时)')
  expect(wireTo(app, 'leave/Check').at(-1)).toEqual({
    ...{ BeginTime: minute, EndTime: expect.any(String) },
    ApplyId: '4',
  })

  await field(app, '结束时间').click()
  await app.page.getByRole('tab', { name: '时间' }).click()
  // `count` doesn't wait, so the picker must be there first; otherwise the missing 09时 would prove
  // nothing.
  await app.page.getByText('10时').waitFor({ state: 'attached' })
  expect(await app.page.getByText('09时').count()).toBe(0)
})

test('an end that a later start has overtaken is offered from that start on', async () => {
  const app = await openForm('businesstrip')
  await field(app, '开始时间').click()
  // The event is sent straight to the element, without Playwright's check that it can be seen and
  // hit.
  for (const part of ['2027年', '01月']) await sheet(app).getByText(part).dispatchEvent('click')
  const next = sheet(app).getByRole('button', { name: '下一步' })
  await (
    await firstTap(app, next)
  )()
  await app.page.getByText('11时').click()
  await tap(app, '确定')
  await shows(app).toMatch(/开始时间 2027-01-12 11:\d\d 结束时间 2026-05-12 10:/)
  await field(app, '结束时间').click()
  await next.click()
  await tap(app, '确定')
  // The back-reference asks for the same minute in both fields: accepting what is offered takes
  // over the start exactly.
  await shows(app).toMatch(/开始时间 (2027-01-12 11:\d\d) 结束时间 \1/)
})

test('who may not ask for regular employment is told why, and the form closes', async () => {
  const app = await openApp({ as: '13800000012', at: 'pages/apv/create/create' })
  // Waits for a button that is there before counting one that isn't.
  await top(app).getByRole('button', { name: '请假申请' }).waitFor()
  expect(await top(app).getByRole('button', { name: '招聘申请' }).count()).toBe(0)
  await tap(app, '转正申请')
  await said(app, '你已提交过转正申请')
  await app.page.waitForURL(/create\/create/)
})

test('the hub says "没有权限" only when the service has said so', async () => {
  const app = await openApp({ at: 'pages/apv/index/index' })
  // A failed call must offer a retry and not pass for a missing right. The next answer grants one
  // type, so the two other groups say 没有权限.
  app.service.refuse('ApvPerssion', '服务暂停')
  await tap(app, '新建')
  await shows(app).toBe('发审批 服务暂停 重试')
  await app.page.route(/ApvPerssion/, (route) => route.fulfill({ json: { unbind: { isshow: true, type: '解绑' } } }))
  await tap(app, '重试')
  await shows(app).toBe('发审批 人事 解绑 财务 没有权限 其他 没有权限')
})
