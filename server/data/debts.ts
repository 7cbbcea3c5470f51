import { refuseIf } from '../frame/checks'
import type { Company } from '../frame/company'
import type { Book, Facts } from '../frame/facts'
import { sum } from '../frame/records'

export type Debt = Facts['debt']
export type Side = Debt['partner']

/** What the ledgers call a customer's collection and a supplier's payment. */
export const settlementTypes = { customer: '收回欠款', supplier: '支付欠款' } as const
export const isSettlement = ({ type, partner }: Debt) => type === settlementTypes[partner]

export const unpaid = (debts: Debt[]) => sum(debts.flatMap(({ amount, paid }) => [amount, -paid]))

export const debtsOf = (company: Company, book: Book, side: Side, { withVoided = false } = {}) =>
  company.facts('debt', { book, withVoided }).filter(({ partner }) => partner === side)

/** A return is told with negative amounts, whether or not it names its order. */
export const isReturn = ({ type }: Debt) => type.endsWith('退货')
/** An entry or an order: what a debt arises from. */
export const isOrigin = (debt: Debt) => !isReturn(debt) && !isSettlement(debt)

/** What is left to pay of an entry or an order with all that followed. A surplus and an open refund settle no other debt. */
export const leftToPay = (debts: Debt[]) => Math.max(0, unpaid(debts))
export const owedOn = (company: Company, book: Book, side: Side, id: number) =>
  leftToPay(debtsOf(company, book, side).filter((debt) => (isOrigin(debt) ? debt.id : debt.sourceid) === id))

/** An entry or an order is voided only after what was collected or paid on it. */
export const refuseIfSettled = (company: Company, book: Book, side: Side, id: number) =>
  refuseIf([
    debtsOf(company, book, side).some((debt) => isSettlement(debt) && debt.sourceid === id),
    `该单据已有${settlementTypes[side]}记录，请先作废`,
  ])
