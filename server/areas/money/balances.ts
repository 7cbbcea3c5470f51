/*
 * Works out account balances and what is left of debts from the company's facts whenever asked,
 * keeping no running total.
 */
import type { Account, Book, Company, Facts } from '../../frame/company'
import { sum } from '../../frame/records'

/** Every book moves the same accounts. */
export function balanceOf(company: Company, { id, start }: Account) {
  const moved = company.facts('money').filter(({ accountid }) => accountid === id)
  return sum([start, ...moved.map(({ amount }) => amount)])
}

export const debtsOf = (company: Company, book: Book, partner: Facts['debt']['partner']) =>
  company.facts('debt', { book }).filter((debt) => debt.partner === partner)

/**
 * A debt of 500 with 200 paid adds 300; negative amounts lower the sum.
 */
export const unpaid = (debts: Facts['debt'][]) => sum(debts.flatMap(({ amount, paid }) => [amount, -paid]))
