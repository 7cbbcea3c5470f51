import type { Area, Company, Facts } from '../../frame/company'
import { inPeriod, sum } from '../../frame/records'
import { balanceOf, debtsOf, unpaid } from './balances'

type Side = Facts['debt']['partner']

/** What follows from bookkeeping's documents: unpaid totals and the brief report. */
export function reports(company: Company): Area['routes'] {
  const unpaidBy = (side: Side, id: number) =>
    unpaid(debtsOf(company, 'fs', side).filter(({ partnerid }) => partnerid === id))
  return {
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
      const owed = (side: Side) => unpaid(debtsOf(company, 'fs', side).filter(({ date }) => inTerm(date)))
      return {
        incomeamount: moved('收入管理', 1),
        payamount: moved('支出管理', -1),
        receivableamount: owed('customer'),
        payableamount: owed('supplier'),
      }
    },
  }
}
