/*
 * Answers two questions for one side of one book: how much stands open with each partner, and
 * which documents make up one partner's bill. Both read the facts and keep nothing of their own.
 * Open amounts come from the heads, where later returns and settlements are already set against
 * the original document, while the rows of a bill come from the single debts.
 */
import { debtsOf, isOrigin, isReturn, isSettlement, unpaid, type Debt, type Side } from '../../data/debts'
import { holds, paged, type Area, type Ask, type Company } from '../../frame/company'
import { inPeriod, sum } from '../../frame/records'
import { latestFirst, modules, yuan, type MoneyBook } from './books'
import { headsOf, lineIdOf, totalOf } from './heads'

const sides = {
  customer: { right: '客户账单', call: 'Rec', prefix: { fs: 'rec', psi: 'sale' } },
  supplier: { right: '供应商账单', call: 'Pay', prefix: { fs: 'pay', psi: 'stock' } },
} as const

/** What each partner owes or is owed, and the documents that it comes from. */
export function bills(company: Company, book: MoneyBook, side: Side): Area {
  const { right, call } = sides[side]
  const need = (ask: Ask) => ask.need(`${modules[book]}.${right}.查看`)
  // Settled, overpaid and voided heads are left out, so an overpayment on one document doesn't
  // lower what is open on another.
  const openHeads = () => headsOf(company, book, side).filter((head) => head.unpaid > 0 && !head.origin.isvoid)
  const amounts = (debts: Debt[], field: 'amount' | 'paid') => sum(debts.map((debt) => debt[field]))

  function partners(ask: Ask) {
    need(ask)
    const [heads, debts] = [openHeads(), debtsOf(company, book, side)]
    const owed = totalOf(heads, 'unpaid')
    // Covers partners who owe nothing as well, because the counts below need them; the search key
    // and `isshow` narrow only the rows.
    const all = company[`${side}s`].rows.map(({ id, name }) => {
      const own = heads.filter(({ origin }) => origin.partnerid === id)
      // The latest document with money paid on it, whether at once or by a settlement.
      const [lastPaid] = debts.filter(({ partnerid, paid }) => partnerid === id && paid > 0).sort(latestFirst)
      return { id, name, open: totalOf(own, 'unpaid'), count: own.length, newlydate: lastPaid?.date ?? '暂无' }
    })
    // Sorted while `open` is still a number, before it becomes text. The percentage is of all that
    // is owed, not of the rows found: 250 of 1000 gives 25.0%, and with nothing owed it is 0.0%
    // instead of a division by zero.
    const rows = all
      .filter(({ name, open }) => holds(ask.text('key'), name) && (open > 0 || ask.flag('isshow')))
      .sort((a, b) => b.open - a.open)
      .map(({ open, ...row }) => ({
        ...row,
        unpaidamount: yuan(open),
        percent: `${(owed ? (open / owed) * 100 : 0).toFixed(1)}%`,
      }))
    const prefix = call.toLowerCase()
    return {
      ...paged(rows, ask),
      [`${prefix}${side}s`]: all.filter(({ open }) => open > 0).length,
      [`total${side}s`]: all.length,
      [`${prefix}unpaidamount`]: yuan(owed),
    }
  }

  /** The balance is the partner's present one; the other totals are the period's. */
  function bill(ask: Ask) {
    need(ask)
    const { id } = company[`${side}s`].get(ask.int(`${side}id`))
    const inDays = inPeriod(company, ask.text('type'))
    const found = debtsOf(company, book, side, { withVoided: true })
      .filter(({ partnerid, date, number }) => partnerid === id && inDays(date) && holds(ask.text('key'), number))
      .sort(latestFirst)
    // Voided documents stay visible as rows but count in no total.
    const valid = found.filter(({ isvoid }) => !isvoid)
    const [origins, returns, settlements] = [isOrigin, isReturn, isSettlement].map((is) => valid.filter(is))
    const rows = found.map((debt) => ({
      id: lineIdOf(debt),
      relationid: isSettlement(debt) ? debt.sourceid : debt.id,
      type: debt.type,
      number: debt.number,
      servicedate: debt.date,
      payamount: yuan(debt.paid),
      isvoid: !!debt.isvoid,
    }))
    const prefix = sides[side].prefix[book]
    // Not narrowed by the period or the search key, unlike `found`.
    const own = openHeads().filter(({ origin }) => origin.partnerid === id)
    // Settlements carry their discount as a negative `amount`, so the sign is turned for display:
    // -20 is shown as 20.00. Returns are turned in the same way.
    return {
      ...paged(rows, ask),
      [`${prefix}unpaidamount`]: yuan(totalOf(own, 'unpaid')),
      [`${prefix}totalamount`]: yuan(amounts(origins, 'amount')),
      [`${prefix}payamount`]: yuan(amounts([...origins, ...settlements], 'paid')),
      [`${prefix}discountamount`]: yuan(-amounts(settlements, 'amount')),
      [`${prefix}returntotalamount`]: yuan(-amounts(returns, 'amount')),
      [`${prefix}returnamount`]: yuan(-unpaid(returns)),
    }
  }

  return {
    routes: { [`POST ${book}/BillArrears/${call}List`]: partners, [`POST ${book}/BillArrears/${call}Detail`]: bill },
  }
}
