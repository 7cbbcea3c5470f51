/*
 * Sums up sales, returns and open debts for one period and one branch of the departments. Bills
 * and debts pass through the same test of date and handler, so the figures cover the same
 * selection.
 */
import { debtsOf, isOrigin, owedOn, type Side } from '../../data/debts'
import type { Ask, Company } from '../../frame/company'
import { inPeriod, sum } from '../../frame/records'
import { liesUnder } from '../../frame/tree'
import { totalOf, type Bill } from './bills'

/** A period's turnover, less its returns, and what it has left unpaid. A department counts with those below it. */
export function briefReport(company: Company, ask: Ask, sold: Bill[], returned: Bill[]) {
  ask.need('进销存.统计报表.进销存简报')
  const inTerm = inPeriod(company, ask.text('term'))
  // An unknown or missing handler falls into department 0.
  const departmentOf = (staff?: number) => company.people.everybody().find(({ id }) => id === staff)?.departmentid ?? 0
  const counts = (date: string, handler?: number) =>
    inTerm(date) && liesUnder(company.departments, departmentOf(handler), ask.int('DepartmentId'))
  const asked = (bills: Bill[]) => bills.filter((bill) => counts(bill.servicedate, bill.brokerageid))
  // The period applies to the date of the debt itself; the amount is what `owedOn` gives for it.
  const owed = (side: Side) =>
    sum(
      debtsOf(company, 'psi', side)
        .filter((debt) => isOrigin(debt) && counts(debt.date, debt.brokerageid))
        .map(({ id }) => owedOn(company, 'psi', side, id)),
    )
  // Returns count by their own date, not that of their order: 900 sold and 100 returned give 800.
  // They don't lower the number of sales.
  return {
    saleamount: sum([...asked(sold).map(totalOf), ...asked(returned).map((bill) => -totalOf(bill))]),
    salecount: asked(sold).length,
    receivableamount: owed('customer'),
    payableamount: owed('supplier'),
  }
}
