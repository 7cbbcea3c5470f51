/*
 * Checks payslips and attendance in the first company that the service starts with, mostly through
 * calls made as the staff member with the id 9. A payslip is reached in two steps: the sheet gives
 * the row of a person, and the row's id gives the details. The tests share the company, so the
 * wage agreed and the person added stay in it.
 */
import { afterAll, expect, test } from 'vitest'
import { blankFile, staffFiles } from '../../server/data/staffFiles'
import { startService } from '../../server/service'

const service = await startService({ now: () => new Date('2026-05-12T10:00:00+08:00') })
afterAll(service.stop)
const [company] = service.companies
const personnel = 9
const sheets = 'hr/StaffManage/SalaryBenefits'
const call = <Answer>(route: string, sent: object) => company.call<Answer>(company.people.get(personnel), route, sent)

/** The demo's sheets count backwards from 1, which is April's. */
const sheet = (id: number) => call<{ rows: { id: number; staffname: string }[] }>(`POST ${sheets}/Payrolls`, { id })
/**
 * Gives undefined for somebody who isn't on the sheet, which the tests use to tell who was
 * employed at the time.
 */
const payslipOf = (name: string, sheetid: number) => {
  const id = sheet(sheetid).rows.find(({ staffname }) => staffname === name)?.id
  return id ? call<{ fixedwage: { amount: number }[]; floatwage: object[] }>(`GET ${sheets}/Detail`, { id }) : undefined
}

test('an old payslip has the wage of its time, and whoever has left is on the sheets of his time', () => {
  // Sheet 12 lies eleven months before April 2026, so it is that of May 2025.
  const [now, lastYear] = [1, 12].map((id) => payslipOf('赵敏', id)!.fixedwage[0].amount)
  expect(now - lastYear).toBe(400)
  expect([1, 12].map((id) => !!payslipOf('何志远', id))).toEqual([false, true])
})

test('an agreed floating wage is on the payslip of its month', () => {
  const [owner, , , , , , , , , , , alex] = company.people.rows
  const { id } = company.call<{ id: number }>(alex, 'POST apv/floatwageadjus/create', {
    ...{ ApplyId: alex.id, Approver: owner.id, Remarks: '请批准', EffectiveDate: '2026-04-30' },
    Details: [{ WageId: 3, Amount: 300, Note: '' }],
  })
  const bonus = expect.objectContaining({ name: '高温补贴', amount: 300 })
  const floating = (sheetid: number) => {
    // Sheet 1 goes through the accounting before each look, so that a look after the approval
    // doesn't rest on figures from before it.
    call(`GET ${sheets}/Accountings`, { id: 1 })
    return payslipOf(alex.name, sheetid)!.floatwage
  }
  // Filing alone changes nothing. Once the owner agrees, the 300 appear on April's sheet, as the
  // adjustment takes effect on 30 April, and March's sheet stays without them.
  expect(floating(1)).not.toContainEqual(bonus)
  company.call(owner, 'POST apv/approval/Agree', { id })
  expect(floating(1)).toContainEqual(bonus)
  expect(floating(2)).not.toContainEqual(bonus)
})

test('somebody who is entered late gets no made-up past', () => {
  const person = company.people.add({ ...company.people.get(4), name: '许文静', mobile: '13612345678' })
  const file = blankFile(company, personnel)
  file.terms.employmentdate = '2026-04-01'
  staffFiles.set(person, file)
  const counts = call('CALL hr/Attendance/Counts', { staffid: person.id, from: '2026-04-01', to: '2026-05-31' })
  // The range begins on the day of employment in April, but just one day counts as due, and none
  // as missed.
  expect(counts).toMatchObject({ originalattend: 1, actualattend: 0, lackattendnum: 0 })
  call(`GET ${sheets}/Accountings`, { id: 1 })
  // No absences of the weeks before may turn up as debits either.
  expect(payslipOf('许文静', 1)).toMatchObject({ floatwage: [], debit: [] })
})
