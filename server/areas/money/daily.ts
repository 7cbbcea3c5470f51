/*
 * Keeps simple income and expense bills that name one subject and one account, and turns the
 * booked ones into `money` facts. Both kinds share one reviewed table, so the right, the setting
 * and the sign are each derived from `accounttype`. No debt arises here: a bill counts as paid in
 * full.
 */
import { isAsked, isKnown, refuseIf } from '../../frame/checks'
import type { Area, Ask, Company } from '../../frame/company'
import { reviewedTable, sourceOf, usualCodes, type Reviewed } from '../../frame/reviewed'
import { liesUnder } from '../../frame/tree'
import { accountName, amountOf, yuan } from './books'
import { demoDaily } from './demo'

export interface Daily {
  /** An expense. */
  accounttype: boolean
  /**
   * Must be a subject of the same kind as the bill, which `read` checks.
   */
  projectid: number
  accountid: number
  /**
   * Above 0 for both kinds; the sign is added only in the money fact.
   */
  amount: number
}
const typeOf = (isExpense: boolean) => (isExpense ? '日常支出' : '日常收入')

/** The daily income and expense of purchase–sales–stock: one collection, told apart by `AccountType`. */
export function daily(company: Company): Area {
  const { subjects } = company
  function read(ask: Ask) {
    const bill = {
      accounttype: ask.flag('accounttype'),
      projectid: ask.int('projectid'),
      accountid: ask.int('accountid'),
      amount: amountOf(ask, 'amount'),
      remarks: ask.text('remark'),
    }
    // The subject has to exist and agree in kind, so an expense can't be filed under an income
    // subject.
    refuseIf(
      [!subjects.rows.some((row) => row.id === bill.projectid && !!row.accounttype === bill.accounttype), '请选择科目'],
      [!isKnown(company.accounts, bill.accountid), '请选择结算账户'],
      [!bill.amount, '金额必须大于0'],
    )
    return bill
  }
  const table = reviewedTable<Daily>(company, {
    // Worked out for each bill, since the two kinds are guarded by different rights.
    right: ({ accounttype }) => `进销存.${typeOf(accounttype)}`,
    setting: { book: 'psi', key: ({ accounttype }) => (accounttype ? 'expenditurestatus' : 'incomestatus') },
    read,
    demo: () => demoDaily(company),
  })
  const subjectOf = ({ projectid }: Daily) => subjects.get(projectid).name
  // The table keeps `remarks`, but this row is sent with `remark`, so the field is renamed on the
  // way out.
  function shown(bill: Reviewed<Daily>) {
    const { remarks, ...head } = table.shown(bill)
    return {
      ...head,
      projectname: subjectOf(bill),
      accountname: accountName(company, bill.accountid),
      amount: yuan(bill.amount),
      remark: remarks,
    }
  }

  return {
    routes: {
      'POST PSI/IncomeAndPay/list': table.list({
        // There is no bill yet to take the kind from, so the request's flag decides the right.
        // `where` below must compare with the same flag, or someone with the right to see income
        // would also get expenses.
        right: (ask) => `进销存.${typeOf(ask.flag('accounttype'))}`,
        row: shown,
        states: { key: 'status', codes: usualCodes },
        search: (bill) => [subjectOf(bill)],
        where: ({ accounttype, accountid, projectid }, ask) =>
          accounttype === ask.flag('accounttype') &&
          isAsked(ask, 'accountid', accountid) &&
          liesUnder(subjects, projectid, ask.int('projectids')),
      }),
      'POST PSI/IncomeAndPay/views': table.view(shown),
      'POST PSI/IncomeAndPay/Create': table.create,
      'GET PSI/IncomeAndPay/Examine': table.examine('ids'),
      'POST PSI/IncomeAndPay/RejectHandle': table.reject('id'),
      'GET PSI/IncomeAndPay/ToVoid': table.tovoid('ids'),
    },
    facts: {
      // An expense of 86 becomes -86, an income of 120 stays 120.
      money: () =>
        table.booked().map((bill) => ({
          ...sourceOf('psi', typeOf(bill.accounttype), bill),
          accountid: bill.accountid,
          amount: bill.accounttype ? -bill.amount : bill.amount,
          partnername: subjectOf(bill),
        })),
    },
    // Counts bills in every state, not only the booked ones.
    uses: () => ({
      accounts: table.rows.map(({ accountid }) => accountid),
      subjects: table.rows.map(({ projectid }) => projectid),
    }),
  }
}
