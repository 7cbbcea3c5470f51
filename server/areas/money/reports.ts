import { debtsOf, unpaid, type Side } from '../../data/debts'
import type { Area, Company } from '../../frame/company'
import { inPeriod, sum } from '../../frame/records'
import { balanceOf } from './accounts'
import { headsOf, totalOf } from './heads'

/** What follows from bookkeeping's documents: unpaid totals and the brief report. */
export function reports(company: Company): Area {
  const unpaidBy = (side: Side, id: number) =>
    unpaid(debtsOf(company, 'fs', side).filter(({ partnerid }) => partnerid === id))
  return {
    routes: {
      'GET fs/IncomeDaily/GetCustomerUnpaidAmount': (ask) => unpaidBy('customer', ask.int('customerid')),
      'GET fs/PayDaily/GetSupplierUnpaidAmount': (ask) => unpaidBy('supplier', ask.int('supplierid')),
      'GET fs/BriefReport/GetAccountTotal': (ask) => {
        ask.need('记账.统计报表.记账简报')
        return sum(company.accounts.rows.map((account) => balanceOf(company, account)))
      },
      'GET fs/BriefReport/GetInAndOutData': (ask) => {
        ask.need('记账.统计报表.记账简报')
        const inTerm = inPeriod(company, ask.text('term'))
        const moved = (type: string, sign: 1 | -1) =>
          sum(
            company
              .facts('money', { book: 'fs' })
              .filter((money) => money.type === type && inTerm(money.date))
              .map(({ amount }) => sign * amount),
          )
        /** What is still unpaid of the period's entries, as the list behind the figure shows it. */
        const owed = (side: Side) =>
          totalOf(
            headsOf(company, 'fs', side).filter(({ origin }) => inTerm(origin.date)),
            'unpaid',
          )
        return {
          incomeamount: moved('收入管理', 1),
          payamount: moved('支出管理', -1),
          receivableamount: owed('customer'),
          payableamount: owed('supplier'),
        }
      },
    },
  }
}
