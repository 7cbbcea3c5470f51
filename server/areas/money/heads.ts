import { debtsOf, isOrigin, isReturn, isSettlement, leftToPay, unpaid, type Debt, type Side } from '../../data/debts'
import type { Company } from '../../frame/company'
import { sum } from '../../frame/records'
import type { MoneyBook } from './books'

/** An entry or an order that was not paid in full, with all that has happened to its debt. It goes by that document's id. */
export interface Head {
  origin: Debt
  /** Its valid returns, collections and payments. */
  later: Debt[]
  /** Left unpaid by the document itself. */
  difference: number
  unpaid: number
}

export function headsOf(company: Company, book: MoneyBook, side: Side): Head[] {
  const debts = debtsOf(company, book, side, { withVoided: true })
  return debts
    .filter((debt) => isOrigin(debt) && unpaid([debt]) > 0)
    .map((origin) => {
      const later = debts.filter(({ sourceid, isvoid }) => sourceid === origin.id && !isvoid)
      return { origin, later, difference: unpaid([origin]), unpaid: leftToPay([origin, ...later]) }
    })
}

/** What has lessened a debt since. */
export function lessened(later: Debt[]) {
  const settlements = later.filter(isSettlement)
  return {
    /** Collected or paid. */
    settled: sum(settlements.map(({ paid }) => paid)),
    discount: sum(settlements.map(({ amount }) => -amount)),
    returned: -unpaid(later.filter(isReturn)),
  }
}

/** One of their figures over the heads that are not void. */
export const totalOf = (heads: Head[], figure: 'difference' | 'unpaid') =>
  sum(heads.filter(({ origin }) => !origin.isvoid).map((head) => head[figure]))

/** Collections and payments count from 1; the lines that other documents make lie far above them. */
export function lineIdOf(debt: Debt) {
  if (isSettlement(debt)) return debt.id
  return debt.id + (isReturn(debt) ? 2_000_000 : 1_000_000)
}
