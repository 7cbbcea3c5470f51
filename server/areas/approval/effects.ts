import { fileOf } from '../../data/staffFiles'
import type { Company, Person } from '../../frame/company'
import type { Request } from './requests'

/** New values for the staff record of the person `id`. */
export interface StaffChange {
  id: number
  position?: string
  departmentid?: number
  staffnatureid?: number
  superiorid?: number
  regulardate?: string
}

function changeStaff(company: Company, me: Person, changes: StaffChange[]) {
  const adjust = (change: StaffChange) => company.call<StaffChange>(me, 'CALL hr/Staff/Adjust', change)
  const former = changes.map(adjust)
  return () => former.toReversed().forEach(adjust)
}

function changePay(company: Company, { applyid, details }: Request) {
  const { adjustments } = fileOf(company, company.people.get(applyid))
  const adjustment = {
    id: Math.max(...adjustments.map(({ id }) => id)) + 1,
    date: String(details.date),
    wages: (details.details as { changesum: number }[]).map(({ changesum }) => changesum),
  }
  // by date, but never before the pay at hiring
  const follows = adjustments.findLastIndex(({ date }, i) => !i || date <= adjustment.date)
  adjustments.splice(follows + 1, 0, adjustment)
  return () => adjustments.splice(adjustments.indexOf(adjustment), 1)
}

function depart(company: Company, me: Person, { applyid: id, details }: Request) {
  company.call(me, 'CALL hr/Staff/Depart', { id, day: String(details.endtime).slice(0, 10) })
  return () => company.call(me, 'CALL hr/Staff/Stay', { id })
}

/** Carries an agreed request into the staff records, and hands back what a revocation has to run. */
export function takeEffect(company: Company, me: Person, request: Request) {
  if (request.modular === 'wageadjus') return changePay(company, request)
  if (request.modular === 'departure') return depart(company, me, request)
  return changeStaff(company, me, (request.details.staffchanges ?? []) as StaffChange[])
}
