/*
 * Follows requests after they have been filed: through reminders, changes of approver, agreement,
 * forwarding and revocation, and through withdrawal, comments and the lists on the hub. `file`
 * creates a request through the form and leaves the app on its detail page, where the tests carry
 * on. In the long test one browser page passes from person to person with `become`, and every step
 * relies on the state that the one before has left in the service. The posted bodies are compared
 * exactly, down to whether an id is a number or a string.
 */
import { expect, test } from 'vitest'
import { become, openApp, type App } from '../app'
import { asOwner, choose, comeBack, go, input, menuOf, said, tap, top, wireTo } from '../steps'
import { pick, shows, submit } from './steps'

/**
 * The last digit of each number is the person's id in the posted bodies: 赵敏 is 4, 王磊 3, the owner
 * 1 and 陈静 2.
 */
const [zhao, wang, owner, chen] = ['13800000004', '13800000003', '13800000001', '13800000002']

/**
 * Signs in as the reminder's receiver and follows it from the first tab through its list to the
 * detail. The last check names the remarks of one request, so this serves the long test alone. The
 * list may hold the same words more than once, hence `first`.
 */
async function followReminder(app: App, mobile: string, text: string) {
  await become(app, mobile)
  await top(app).getByText(text).click()
  await app.page.locator('[data-page="pages/news/list/list"]').getByText(text).first().click()
  await shows(app).toContain('陪客户看展')
}
/**
 * Returns the id as a number, taken from the detail page's address: "id=12" gives 12. The address
 * is read after the approver's line has appeared, when the detail is sure to be open. Where the
 * app posts the id as a string, the tests convert it.
 */
async function file(app: App, remarks: string) {
  await go(app, 'pages/apv/index/index')
  await tap(app, '新建')
  await tap(app, '出差申请')
  await input(app, '出差地点').fill('上海')
  await input(app, '情况说明').fill(remarks)
  await pick(app, '审批人', '陈静')
  await submit(app)
  await tap(app, '返回')
  await top(app).getByText(remarks).click()
  await shows(app).toContain('该审批由 陈静 执行')
  return Number(/id=(\d+)/.exec(app.page.url())![1])
}
/**
 * The entry carries the department, the page shows the name alone: '[销售部]王磊' is cut at the bracket
 * to 王磊.
 */
async function changeApprover(app: App, entry: string) {
  await choose(app, '换审批人')
  await tap(app, entry)
  await shows(app).toContain(`该审批由 ${entry.split(']')[1]} 执行`)
}

// The long limit makes room for the many sign-ins, each of which loads the app anew.
test('a request goes through the hands of three people, and each reminder opens it', { timeout: 240_000 }, async () => {
  const app = await openApp({ as: zhao })
  const id = await file(app, '陪客户看展')
  await shows(app).toMatch(/出差申请- ?待审批 .*发送范围：私密.* 转发 评论$/)
  expect(await menuOf(app)).toEqual(['撤回', '换审批人', '提醒'])

  // `requests` is how many calls there must have been by now, not how many to make. The message of
  // success comes even when nothing is sent, so the calls are what tells the two apart.
  async function remind(requests: number) {
    await choose(app, '提醒')
    await said(app, '提醒设置成功')
    await expect.poll(() => wireTo(app, 'RemindPeople')).toEqual(Array(requests).fill({ Id: `${id}` }))
  }
  await remind(1)
  // back and forth: the second change is one, too
  for (const entry of ['[销售部]王磊', '[财务部]陈静', '[销售部]王磊', '[销售部]王磊']) await changeApprover(app, entry)
  // The new approver has to be reminded, which makes the second call. Repeating it for the same
  // approver sends nothing, and after `comeBack` a third call goes out.
  await remind(2)
  await remind(2)
  await comeBack(app)
  await remind(3)
  // Four changes were tapped, but the last picked the approver already in place, so three are
  // posted. The list of approvers was fetched once for all four; the call cut off below came from
  // the form.
  expect(wireTo(app, 'changeapprover')).toEqual([3, 2, 3].map((Approver) => ({ id, Approver })))
  expect(wireTo(app, 'ApproverPerson').slice(1)).toEqual([{ ApplyId: '4', ApvType: '出差申请', oneself: 'true' }])

  await followReminder(app, wang, '赵敏提醒您尽快审批赵敏的出差申请')
  await tap(app, '评论')
  await input(app, '请输入评论...').fill('去几天？')
  await tap(app, '发送')
  await shows(app).toMatch(/王磊 评论 \S+ \S+ 去几天？/)
  await followReminder(app, zhao, '王磊评论了赵敏的出差申请')

  await become(app, wang)
  await go(app, 'pages/apv/index/index')
  await app.page.getByRole('tab', { name: '待我审批' }).click()
  await top(app).getByText('陪客户看展').click()
  await tap(app, '同意')
  await pick(app, '下级审批人', '[总经办]林晓峰')
  // The list for the next approver is asked for with oneself 'false', the one for a change of
  // approver with 'true'.
  expect(wireTo(app, 'ApproverPerson').at(-1)).toEqual({ ApplyId: '4', ApvType: '出差申请', oneself: 'false' })
  await submit(app)
  await shows(app).toMatch(/该审批由 林晓峰 执行.* 转发 评论$/)

  // The owner names no next approver, which is posted as 0 with an empty name and settles the
  // request as agreed.
  await followReminder(app, owner, '赵敏的出差申请等待您审批')
  await tap(app, '同意')
  await input(app, '同意理由').fill('注意安全')
  await submit(app)
  await shows(app).toMatch(/出差申请- ?同意 /)
  // `count` doesn't wait; the state checked just before shows that the page has been drawn anew.
  expect(await top(app).getByRole('button', { name: '更多' }).count()).toBe(0)
  expect(wireTo(app, 'approval/Agree')).toEqual([
    { id, Remarks: '', Files: '', apvtype: '出差申请', Approver: 1, ApproverName: '[总经办]林晓峰' },
    { id, Remarks: '注意安全', Files: '', apvtype: '出差申请', Approver: 0, ApproverName: '' },
  ])
  await tap(app, '转发')
  await app.page.getByRole('dialog').waitFor()
  await tap(app, '确定')
  await said(app, '请选择转发范围')
  await app.page.getByRole('dialog').getByText('陈静').click()
  await tap(app, '确定')
  await said(app, '转发成功')
  expect(wireTo(app, 'approval/forward')).toEqual([{ id, SendRangeStaff: '2', SendRangeDepartment: '' }])
  await followReminder(app, chen, '林晓峰把赵敏的出差申请转发给您')

  await followReminder(app, zhao, '赵敏的出差申请已同意')
  // An agreed request can be revoked, but that needs an approval of its own. The approver is asked
  // for first and the reason second. Until it is decided, the request stays 同意, with the
  // revocation named beside it.
  await choose(app, '撤销')
  await tap(app, '确定')
  await said(app, '请选择审批人')
  await pick(app, '下级审批人', '[销售部]王磊')
  await tap(app, '确定')
  await said(app, '请填写撤销原因')
  await input(app, '撤销原因').fill('展会延期')
  await submit(app)
  await shows(app).toMatch(/同意 \(撤销申请\).*该审批由 王磊 执行/)
  expect(wireTo(app, 'approval/Revoke')).toEqual([
    { id, Remarks: '展会延期', Files: '', apvtype: '出差申请', Approver: 3, ApproverName: '[销售部]王磊' },
  ])

  await followReminder(app, wang, '赵敏的出差申请申请撤销，等待您审批')
  await tap(app, '不同意')
  await input(app, '不同意理由').waitFor()
  // Refusing needs no reason: the empty text is accepted and posted as it is.
  await submit(app)
  expect(wireTo(app, 'approval/Cancel')).toEqual([{ id: `${id}`, Remarks: '', Files: '' }])
  await followReminder(app, zhao, '赵敏的出差申请被拒绝撤销')
  // A refused revocation leaves the agreement standing.
  await shows(app).toMatch(/同意 \(拒绝撤销\)/)

  // Somebody who has had no part in the request. The whole text of the page is compared, so
  // nothing of the request may show beside the refusal.
  await become(app, '13800000005')
  await go(app, `pages/apv/detail/detail?id=${id}`)
  await shows(app).toBe('审批详情 没有权限查看该审批 重试')
})

test('a request is withdrawn, and then deleted', async () => {
  const app = await openApp({ as: zhao })
  const id = await file(app, '写错了')
  // The first try fails and must leave the request pending, with 撤回 still in the menu. After the
  // second, 删除 is all that the menu offers.
  app.service.refuse('Revocation', '服务暂停')
  await choose(app, '撤回')
  await tap(app, '确定')
  await said(app, '服务暂停')
  await shows(app).toMatch(/- ?待审批/)
  await choose(app, '撤回')
  await tap(app, '确定')
  await said(app, '审批撤回成功')
  await shows(app).toMatch(/- ?撤回/)
  expect(await menuOf(app)).toEqual(['删除'])
  await choose(app, '删除')
  await tap(app, '确定')
  await app.page.waitForURL(/index/)
  await shows(app).not.toContain('写错了')
  expect(wireTo(app, 'Approval/delete')).toEqual([{ ids: `${id}` }])
})

test('a comment takes its file from the cloud disk along, and the next one starts empty', async () => {
  const app = await openApp({ at: 'pages/apv/detail/detail?id=1' })
  const text = input(app, '请输入评论...')
  await tap(app, '评论')
  // The box gets the focus a little after the tap, so this is polled.
  await expect.poll(() => text.evaluate((box) => box === document.activeElement)).toBe(true)
  // Both refusals leave the box open for the next text. With 501 characters, the second is one
  // over the limit of 500.
  for (const [typed, message] of [
    ['', '请填写评论内容'],
    ['长'.repeat(501), '评论内容应为500个字符'],
  ]) {
    await text.fill(typed)
    await tap(app, '发送')
    await said(app, message)
  }
  await text.fill('见制度')
  await tap(app, '网盘')
  await tap(app, '公司制度')
  await top(app).getByText('员工手册').click()
  await tap(app, '确定')
  await app.page.getByRole('button', { name: /^移除员工手册/ }).waitFor()
  // The percentage has to be gone before sending; the comment is expected to carry the stored
  // file's name.
  await shows(app).not.toMatch(/\d%/)
  await tap(app, '发送')
  await top(app).getByRole('region', { name: '审批流程' }).getByText('员工手册').waitFor()
  await tap(app, '评论')
  expect(await text.inputValue()).toBe('')
  await text.fill('再说')
  await tap(app, '发送')
  await shows(app).toMatch(/评论 \S+ \S+ 再说/)

  await go(app, 'pages/apv/detail/Comment/Comment?id=1')
  await input(app, '评论内容').fill('单独一页')
  await submit(app)
  // Written on the detail page, a comment posts the id as a number; the separate page posts the
  // string "1". The second comment has no file, so the first one's hasn't been carried over.
  expect(wireTo(app, 'approval/Comment')).toEqual([
    { id: 1, Remarks: '见制度', Files: expect.stringMatching(/\.\w+$/) },
    { id: 1, Remarks: '再说', Files: '' },
    { id: '1', Remarks: '单独一页', Files: '' },
  ])
})

test('who agrees to a new pay says from when; an unknown type has no link, and an unknown icon gives way to the state', async () => {
  const app = await openApp({ at: 'pages/apv/detail/detail?id=6' })
  await tap(app, '同意')
  await shows(app).toContain('生效日期 2026-05-12')
  await submit(app)
  expect(wireTo(app, 'approval/Agree')).toEqual([
    {
      ...{ Remarks: '', id: 6, Approver: 0, ApproverName: '', apvtype: '薪资调整', Files: '' },
      OffectiveDate: '2026-05-12',
    },
  ])
  await tap(app, /查看详情/)
  await shows(app).toContain('申请人 赵敏 生效日期 2026-05-12')

  // The route reads this variable at each request, so assigning a new record below changes the
  // next answer without another route. With `isrevoke` set, the same type asks for no effective
  // date.
  let record: object = { id: 6, type: '薪资调整', isrevoke: 1, applyid: 4, allowedit: true }
  await app.page.route(/GetDetialData/, (route) => route.fulfill({ json: record }))
  await go(app, 'pages/apv/detail/detail?id=6')
  await tap(app, '同意')
  await shows(app).toContain('同意理由')
  await shows(app).not.toContain('生效日期')

  const approver = [{ apvstate: '不同意', icon: 'icon-refused' }]
  // For a type that the app doesn't know, `modular` mustn't become a link, whatever it holds. The
  // unknown icon is replaced by the state's words in red.
  record = { id: 2, type: '新类型', modular: '../../my/set', state: '同意', approver }
  await go(app, 'pages/apv/detail/detail?id=2')
  await shows(app).toContain('新类型')
  await shows(app).not.toContain('查看详情')
  expect(await top(app).locator('.state.red').innerText()).toBe('不同意')
})

test('the next approver agrees to the day that the first one has set', async () => {
  const app = await openApp({ as: chen, at: 'pages/apv/index/index' })
  // The owner agrees behind the app's back, before the detail is opened. The day is not the
  // clock's own, so finding it in the form proves that it came from the first approver.
  asOwner(app, 'POST apv/approval/Agree', { id: 6, Approver: 2, OffectiveDate: '2026-06-01' })
  await go(app, 'pages/apv/detail/detail?id=6')
  await tap(app, '同意')
  await shows(app).toContain('生效日期 2026-06-01')
  await submit(app)
  expect(wireTo(app, 'approval/Agree')).toMatchObject([{ OffectiveDate: '2026-06-01' }])
})

test('each tab has its own list; a second tap takes a choice back, and a change of tabs clears the filter', async () => {
  const app = await openApp({ at: 'pages/apv/index/index' })
  // What a list asks for without a filter. The expectations below spread it first, so that their
  // own fields win.
  const all = { offset: 0, pageSize: 10, Key: '', APVType: '0', SearchState: '0', CreatedDateTime2: '' }
  const asked = () => expect.poll(() => wireTo(app, 'myapply/list').at(-1))
  await asked().toEqual({ ...all, modular: '' })

  await tap(app, '筛选')
  // 不同意 takes the place of 同意, and its second tap clears it, so SearchState is back at '0'. The
  // type and the time stay chosen.
  for (const chip of ['费用报销', '同意', '不同意', '不同意', '最近一月', '确定']) await tap(app, chip)
  await asked().toEqual({ ...all, modular: '', APVType: 10, CreatedDateTime2: '2026-06-12' })
  await expect.poll(() => top(app).getByRole('article').count()).toBe(1)

  await app.page.getByRole('tab', { name: '待我审批' }).click()
  // Type and time are back at their defaults after the change of tabs. The '1' in SearchState
  // belongs to this tab, whose filter has no group for the state.
  await asked().toEqual({ ...all, modular: 'myapv', SearchState: '1' })
  await shows(app).toContain('孙浩然已提交，待林晓峰审批。')
  await tap(app, '筛选')
  await app.page.getByRole('group', { name: '时间' }).waitFor()
  expect(await app.page.getByRole('group', { name: '状态' }).count()).toBe(0)
  await tap(app, '取消')

  await app.page.getByRole('tab', { name: '抄送给我' }).click()
  await asked().toEqual({ ...all, modular: 'sendtome' })
  // Lets the new list come in first, so that the tap doesn't meet one about to be replaced.
  await app.settled()
  await tap(app, '吴国栋的名片')
  await app.page.waitForURL(/personinfo\?id=7/)
  // The types for the filter are fetched once, though it was opened on two tabs.
  expect(wireTo(app, 'Enums/List')).toEqual([{ name: 'APV.APVType' }])
})
