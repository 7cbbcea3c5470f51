/*
 * Answers bookkeeping's summary figures, computed anew at each request. Unpaid amounts come from
 * the debt heads by way of `owed`, balances from the accounts, and income and expense from the
 * `money` facts.
 */
import type { Debt, Side } from '../../data/debts'
import type { Area, Company } from '../../frame/company'
import { inPeriod, sum } from '../../frame/records'
import { balanceOf } from './accounts'
import { headsOf, totalOf } from './heads'

/** What follows from bookkeeping's documents: unpaid totals and the brief report. */
export function reports(company: Company): Area {
  /** What is still unpaid of these entries, as the list of debts shows it. */
  const owed = (side: Side, counts: (entry: Debt) => boolean) =>
    totalOf(
      headsOf(company, 'fs', side).filter(({ origin }) => counts(origin)),
      'unpaid',
    )
  return {
    routes: {
      'GET fs/IncomeDaily/GetCustomerUnpaidAmount': (ask) =>
        owed('customer', ({ partnerid }) => partnerid === ask.int('customerid')),
      'GET fs/PayDaily/GetSupplierUnpaidAmount': (ask) =>
        owed('supplier', ({ partnerid }) => partnerid === ask.int('supplierid')),
      'GET fs/BriefReport/GetAccountTotal': (ask) => {
        ask.need('记账.统计报表.记账简报')
        return sum(company.accounts.rows.map((account) => balanceOf(company, account)))
      },
      'GET fs/BriefReport/GetInAndOutData': (ask) => {
        ask.need('记账.统计报表.记账简报')
        const inTerm = inPeriod(company, ask.text('term'))
        // Expense movements are negative, so sign -1 turns them round: -80 and -20 make a
        // `payamount` of 100.
        const moved = (type: string, sign: 1 | -1) =>
          sum(
            company
              .facts('money', { book: 'fs' })
              .filter((money) => money.type === type && inTerm(money.date))
              .map(({ amount }) => sign * amount),
          )
        // The term picks debts by the date of the document they began with. What was settled or
        // returned on them later counts whatever its date, so these two figures can still change
        // after the term has ended.
        return {
          incomeamount: moved('收入管理', 1),
          payamount: moved('支出管理', -1),
          receivableamount: owed('customer', ({ date }) => inTerm(date)),
          payableamount: owed('supplier', ({ date }) => inTerm(date)),
        }
      },
    },
  }
}
