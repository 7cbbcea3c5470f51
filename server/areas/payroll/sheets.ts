import dayjs from 'dayjs'
import { termsOf } from '../../data/employment'
import type { Company, Row } from '../../frame/company'
import { named } from '../../frame/lookups'
import { computePayslip, daysOf, type Payslip, type Period } from './payslip'

export const state = { open: 0, waiting: 1, agreed: 2, refused: 3, paid: 4, closed: 5 }
export const stateNames = named('待提交 待审批 审批通过 审批未通过 已发放 已归档', 0)

export interface Sheet extends Row, Period {
  stateid: number
  /** Whose income tax it calculates. */
  staffids: number[]
  /** The latest approval that was started for it. */
  approvalid?: number
  /** By staff id. Worked out when first read, and again on request. */
  payslips?: Map<number, Payslip>
}
/** A payslip's id tells its sheet and its owner. */
export const payslipsPerSheet = 100_000
export const payslipId = ({ id }: Sheet, staffid: number) => id * payslipsPerSheet + staffid

export type Sheets = ReturnType<typeof makeSheets>
export function makeSheets(company: Company) {
  const table = company.table<Sheet>(company.demo ? demoSheets(company) : [])

  /** Those who were employed at some time of the period. */
  function staffOf(period: Period) {
    const { from, to } = daysOf(period)
    return company.people.everybody().filter((person) => {
      const { hired, left } = termsOf(company, person)
      return hired <= to && (!left || left >= from)
    })
  }
  /** Of everybody, or only of these. */
  function recompute(sheet: Sheet, only?: number[]) {
    const payslips = only ? held(sheet) : new Map<number, Payslip>()
    for (const person of staffOf(sheet).filter(({ id }) => !only || only.includes(id)))
      payslips.set(person.id, computePayslip(company, person, sheet, { taxed: sheet.staffids.includes(person.id) }))
    return (sheet.payslips = payslips)
  }
  const held = (sheet: Sheet): Map<number, Payslip> => sheet.payslips ?? recompute(sheet)

  return {
    table,
    staffOf,
    recompute,
    newestFirst: () => [...table.rows].sort((a, b) => b.month.localeCompare(a.month)),
    payslipsOf: (sheet: Sheet) =>
      [...held(sheet)].map(([staffid, payslip]) => ({
        ...payslip,
        staffid,
        id: payslipId(sheet, staffid),
      })),
  }
}

/** Pay goes out on the 15th of the month after. */
export const payday = (month: string) => dayjs(month).add(1, 'month').format('YYYY-MM-15')

/** A year and a half of sheets. The newest, with the id 1, is still open. */
function demoSheets(company: Company) {
  const today = dayjs(company.today())
  const newest = today.subtract(today.date() < 15 ? 1 : 0, 'month')
  return Array.from({ length: 18 }, (_, ago) => ({
    month: newest.subtract(ago, 'month').format('YYYY-MM'),
    ...{ start: '', end: '', designatedperiod: false },
    stateid: !ago ? state.open : ago <= 12 ? state.paid : state.closed,
    staffids: company.people.rows.slice(0, 11).map(({ id }) => id),
  }))
}
