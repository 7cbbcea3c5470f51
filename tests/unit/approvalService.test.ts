/*
 * Runs approvals against one started service and checks what agreeing and revoking do to pay,
 * staff records, sessions and reminders. Most requests are filed with file and decided with agree,
 * and a revocation goes through agree as well. The tests share the company and the clock in now,
 * so whatever one leaves behind, a moved clock included, is there for the next.
 */
import { afterAll, expect, test } from 'vitest'
import { termsOf } from '../../server/data/employment'
import { fileOf } from '../../server/data/staffFiles'
import { startService } from '../../server/service'

let now = new Date()
const service = await startService({ now: () => now })
afterAll(service.stop)
const [company] = service.companies
const [owner, accountant, manager, zhao, sun] = company.people.rows

/**
 * The owner files on behalf of zhao by default. fields is spread last and can override that, as
 * the departure test does with its own ApplyId.
 */
const file = (code: string, fields: object) =>
  company.call<{ id: number }>(owner, `POST apv/${code}/create`, {
    ...{ ApplyId: zhao.id, Approver: owner.id, Remarks: '请批准' },
    ...fields,
  }).id
const agree = (id: number, more = {}, by = owner) => company.call(by, 'POST apv/approval/Agree', { id, ...more })
/**
 * A revocation is itself a request, on the same id, and needs a second agreement from the
 * approver.
 */
function revoke(id: number) {
  company.call(zhao, 'POST apv/approval/Revoke', { id, Approver: owner.id, Remarks: '不用了' })
  agree(id)
}

test('a new pay holds from the last agreement and its date on, until it is revoked', () => {
  const pay = () => termsOf(company, zhao).fixedwage.map(({ amount }) => amount)
  const raise = (...wages: number[]) =>
    file('wageadjus', { wageadjus: wages.map((changewages, i) => ({ wageid: i + 1, changewages })) })
  const before = pay()
  agree(raise(9000, 900), { OffectiveDate: company.today(30) })
  const id = raise(5000, 500)
  // Agreeing while naming another Approver passes the request on, so the old pay still holds until
  // the accountant has agreed too.
  agree(id, { OffectiveDate: company.today(), Approver: accountant.id })
  expect(pay()).toEqual(before)
  agree(id, { OffectiveDate: company.today() }, accountant)
  expect(pay()).toEqual([5000, 500])
  // The raise to 9000 was agreed first but is listed last; its date is 30 days ahead, so today's
  // pay is 5000.
  expect(fileOf(company, zhao).adjustments.at(-1)?.wages).toEqual([9000, 900])
  revoke(id)
  expect(pay()).toEqual(before)
})

test('a manager who may not see pay can ask for another one only for himself', () => {
  const offered = (apvType: string) =>
    company.call<object[]>(manager, 'GET apv/Approval/ApplyStaff', { apvType }).length
  // The manager is offered one person for 薪资调整 but everybody for 浮动工资申请. The service also refuses
  // a direct request for somebody else, so the rule doesn't rest on the offered list.
  expect(['薪资调整', '浮动工资申请'].map(offered)).toEqual([1, company.people.rows.length])
  expect(() => company.call(manager, 'POST apv/wageadjus/create', { ApplyId: zhao.id })).toThrow('没有权限')
})

const texts = { EmploymentDate: '2020-01-01', Savvy: '甲', WorkSummary: '乙', Idea: '丙' }
test.each([
  [
    'staffadjus',
    { positionid: 3, staffnatureid: 2, departmentid: 2, SuperiorId: 0, subordinatesid: [sun.id] },
    { position: '主管', staffnatureid: 2, departmentid: 2, sunsSuperior: zhao.id },
  ],
  [
    'employed',
    { ...texts, PositionId: 4, QualifyingPeriodDate: '2020-04-01' },
    { position: '专员', regulardate: '2020-04-01' },
  ],
])('an agreed %s changes the staff record, and its revocation changes it back', (code, fields, changed) => {
  // Spreading copies the fields, so before keeps its values even if the record is changed in
  // place. Comparing whole records shows that nothing but the listed fields moved; sunsSuperior
  // adds the effect on a second person.
  const record = () => ({
    ...zhao,
    ...fileOf(company, zhao).terms,
    sunsSuperior: fileOf(company, sun).terms.superiorid,
  })
  const before = record()
  const id = file(code, fields)
  expect(record()).toEqual(before)
  agree(id)
  expect(record()).toEqual({ ...before, ...changed })
  revoke(id)
  expect(record()).toEqual(before)
})

test('who has the morning off and comes at its end need not stay longer', () => {
  const day = company.today()
  agree(file('leave', { BeginTime: `${day} 09:00`, EndTime: `${day} 13:00`, HolidayTypeId: 1 }))
  // The service reads its time through now, so this assignment moves its clock, here to two
  // minutes before the leave ends. Signing in then still gives 18:00 as the earliest end.
  now = new Date(`${day}T12:58:00+08:00`)
  const { details } = company.call<{ details: { id: number }[] }>(zhao, 'GET hr/my/clockin/toDaysRecord', {})
  const sign = { Id: details[0].id, IsSign: true, MAC: 'A4:56:02:7C:1E:10', Address: '/', UUID: 'phone' }
  expect(company.call(zhao, 'POST hr/my/clockin/WAPSign', sign)).toMatchObject({ minendtime: '18:00' })
})

test('an agreed departure takes effect on its day and ends the session; its revocation brings the person back', async () => {
  // The token is taken before the departure is filed, so both checks below use one session:
  // accepted while the departure is a day ahead, refused once the clock has moved on by that day.
  const headers = { Authorization: `Bearer ${service.signIn(sun.mobile).token}` }
  const isSignedIn = async () => (await fetch(`${service.url}/api/reload`, { headers })).ok
  const id = file('departure', { ApplyId: sun.id, Type: 1, ReasonId: 1, EndTime: company.today(1) })
  agree(id)
  expect(await isSignedIn()).toBe(true)
  now = new Date(company.time(1))
  expect(await isSignedIn()).toBe(false)
  expect(company.call(owner, 'GET hr/staff/view', { id: sun.id })).toMatchObject({ leave: true })
  // revoke acts as zhao, so the owner files this revocation directly; it needs an agreement just
  // the same.
  company.call(owner, 'POST apv/approval/Revoke', { id, Approver: owner.id, Remarks: '留下了' })
  agree(id)
  // toContain compares objects by identity, so it is the very same record that is back in the
  // rows.
  expect(company.people.rows).toContain(sun)
})

test('a start behind the end counts no hours, and is refused only when the leave is filed', () => {
  const span = { ApplyId: zhao.id, BeginTime: '2026-05-14 09:00', EndTime: '2026-05-12 11:00' }
  expect(company.call(zhao, 'GET apv/leave/Check', span)).toEqual({ hours: 0 })
  expect(() => file('leave', { ...span, HolidayTypeId: 1 })).toThrow('结束时间不能早于开始时间')
})

test('who decides hears of what waits until somebody has decided, and who has a copy hears of the outcome', () => {
  // Narrows a person's reminders to those of one document, so that those left by other requests
  // don't count.
  const told = (person: typeof owner, module: string, relationid: number) =>
    company
      .call<{ rows: { relationid: number; remarks: string }[] }>(person, 'POST Remind/RemindList', { module, type: 2 })
      .rows.filter((row) => row.relationid === relationid)
      .map(({ remarks }) => remarks)
  const request = file('general', { Title: '团建', SendRangeStaff: String(manager.id) })
  company.call(owner, 'POST apv/approval/changeapprover', { id: request, Approver: accountant.id })
  expect([owner, accountant].map((one) => told(one, 'apv', request))).toEqual([[], ['赵敏的通用审批等待您审批']])
  agree(request, {}, accountant)
  expect(told(accountant, 'apv', request)).toEqual([])
  expect(told(manager, 'apv', request)).toEqual(['赵敏的通用审批已同意', '赵敏的通用审批抄送给您'])

  const transfer = { Number: 'ZZ-1', ServiceDate: company.today(), BrokerageId: 1, AccountOutId: 1, AccountInId: 2 }
  const { id } = company.call<{ id: number }>(accountant, 'POST fs/BillTransfer/create', { ...transfer, Amount: 5 })
  // Only the owner is asked to review; the accountant, who entered the transfer, isn't. The
  // accountant's own review below still clears the owner's reminder, so it goes away even when
  // somebody else decides.
  expect([owner, accountant, zhao].map((one) => told(one, 'fs', id))).toEqual([['提交了一笔账户转账，请审核'], [], []])
  company.call(accountant, 'POST fs/BillTransfer/Examine', { ids: id })
  expect(told(owner, 'fs', id)).toEqual([])
})

test.each([
  ['MaintenanceRegister', 'GET fa/MaintenanceRegister/Views', 'registerid'],
  ['BorrowRecover', 'POST fa/BorrowRecover/GetEditData', 'borrowid'],
])('a %s that is corrected keeps its people when they have left', (entity, read, key) => {
  const bill = () => company.call<Record<string, unknown>>(owner, read, { id: 1 })
  // Both people named in the bill leave before it is corrected. What was read is then sent back
  // with details under the name assetdetails and a new remark, so any other difference afterwards
  // would mean the edit had lost something.
  const before = bill()
  for (const id of [before[key], before.brokerageid])
    company.call(owner, 'CALL hr/Staff/Depart', { id, day: company.today() })
  const sent = { ...before, assetdetails: before.details, files: '', remarks: '更正' }
  company.call(owner, `POST fa/${entity}/edit`, sent)
  expect(bill()).toEqual({ ...before, remarks: '更正' })
})
