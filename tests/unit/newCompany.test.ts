/*
 * Registers a firm over HTTP with a service started in the test's own process, then calls the
 * resulting company object directly, as its owner or as an employee. The service's clock stands at
 * 10:00 on 12 May 2026, China time, so "today" and lateness don't depend on when the tests run.
 * The tests share this one company in the order they stand in, and what one of them creates, signs
 * or changes is still there for the next.
 */
import { afterAll, expect, test } from 'vitest'
import { startService } from '../../server/service'

const service = await startService({ now: () => new Date('2026-05-12T10:00:00+08:00') })
afterAll(service.stop)
const form = { Mobile: '13912345678', MobileCaptcha: '246810', Password: '123456', Name: '青禾茶社', Header: '何青' }
await fetch(`${service.url}/api/Account/Register?${new URLSearchParams(form)}`, { method: 'POST' })
/**
 * Registration must have been awaited by now: the new firm is taken to be the last of the
 * service's companies, and its first person to be the owner.
 */
const company = service.companies.at(-1)!
const [owner] = company.people.rows
company.call(owner, 'POST hr/staff/BatchCreate', { Staff: [{ Name: '周宁', Mobile: '13900001111' }] })
const [, employee] = company.people.rows

test('its first pool group is listed on the page that the app asks for as number 1', () => {
  company.call(owner, 'POST crm/SeaManagement/create', { Name: '公海', Participant: [owner.id] })
  expect(company.call(owner, 'POST crm/SeaManagement/list', { PageIndex: 1 })).toMatchObject({ rows: [{ id: 1 }] })
})

test('its first employee clocks in wherever the firm is, and is not fined out of a wage that nobody has set', () => {
  const { details } = company.call<{ details: { id: number }[] }>(employee, 'GET hr/my/clockin/toDaysRecord')
  // No place has been set for clocking in, so any coordinates must do. What the fixed clock
  // decides is the state: at 10:00 the employee is late.
  const sign = { Id: details[0].id, IsSign: true, UUID: 'phone', Lat: 31.2, Lng: 121.4 }
  expect(company.call(employee, 'POST hr/my/clockin/WAPSign', sign)).toMatchObject({ signstate: '迟到' })
  company.call(owner, 'POST hr/StaffManage/SalaryBenefits/Save', { Month: '2026-05', StaffIds: [] })
  // The lateness signed above must not push the wage below zero while no wage is set.
  expect(company.call(employee, 'POST hr/my/wage/list')).toMatchObject({ rows: [{ total: 0, finalpaying: 0 }] })
})

test('a new attendance rule holds on the same day', () => {
  // A function, so that the shifts are asked for anew after the rule has changed, rather than
  // compared with the first answer.
  const shifts = () => company.call<{ details: object[] }>(owner, 'GET hr/my/clockin/toDaysRecord').details
  expect(shifts()).toHaveLength(1)
  company.call(owner, 'POST hr/staff/BatchEdit', { Ids: owner.id, Type: 3, AttendanceId: 2 })
  expect(shifts()).toHaveLength(2)
})

test("an employee sees the own attendance, and not the colleagues'", () => {
  // Gives back a function instead of calling at once, because `toThrow` has to make the call
  // itself to catch what it throws.
  const counts = (RelationId: number) => () =>
    company.call(employee, 'POST hr/Report/AttendanceAnalysis/list', { Date: '2026-05', RelationId })
  expect(counts(employee.id)).not.toThrow()
  expect(counts(owner.id)).toThrow('没有权限')
  expect(counts(0)).toThrow('没有权限')
})

test('its owner, who alone may approve, is offered to whoever files a request, and for whomever', () => {
  const approvers = (me: typeof owner, { id: ApplyId }: typeof owner) =>
    company.call(me, 'GET apv/Approval/ApproverPerson', { ApplyId, ApvType: '通用审批', oneself: 'false' })
  for (const [me, applicant] of [
    [employee, employee],
    [owner, employee],
    [owner, owner],
  ])
    expect(approvers(me, applicant)).toMatchObject([{ name: '何青' }])
})

test('newcomers keep their day, and get the numbers above the highest, though its owner has left', () => {
  // Counted up for each newcomer, so that no two of them share a mobile; a refusal can then only
  // be about the staff number.
  let mobile = 13900002000
  function hire(...numbers: string[]) {
    const staff = numbers.map((number) => ({
      Name: '新同事',
      Mobile: String(++mobile),
      Number: number,
      EmploymentDate: '2026-04-01',
    }))
    company.call(owner, 'POST hr/staff/BatchCreate', { Staff: staff })
    // Relies on newcomers being added at the end of the rows, in the order they were sent.
    return company.people.rows.slice(-numbers.length)
  }
  const [{ id }] = hire('1010')
  expect(company.call(owner, 'GET hr/staff/view', { id })).toMatchObject({ employmentdate: '2026-04-01' })
  company.call(owner, 'CALL hr/Staff/Depart', { id, day: company.today() })
  // Numbers given by hand count before blanks are filled: with 1012 in the same batch, the first
  // blank gets 1013 and the last 1014. The number of the person who left stays taken, as the next
  // line shows.
  expect(hire('', '1012', '').map(({ number }) => number)).toEqual(['1013', '1012', '1014'])
  expect(() => hire('1010')).toThrow('该工号已存在')
})
