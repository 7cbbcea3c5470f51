/*
 * Joins the money families into one area. Entries, reports, daily and dunning staff are made once
 * for the company, the other families once for each book, and arrears and bills once for each book
 * and side.
 */
import type { MakeArea } from '../../frame/company'
import { joined } from '../../frame/joined'
import { accounts } from './accounts'
import { arrears, dunningStaff } from './arrears'
import { bills } from './bills'
import { daily } from './daily'
import { entries } from './entries'
import { fundsFlow } from './fundsFlow'
import { lookups } from './lookups'
import { reports } from './reports'
import { subjects } from './subjects'
import { suppliers } from './suppliers'
import { transfers } from './transfers'

/**
 * These words become part of route paths and pick the rights, so a further book also needs its key
 * in tables such as `rights` of the subjects.
 */
const books = ['fs', 'psi'] as const
const sides = ['customer', 'supplier'] as const

/** Money and what is owed. Balances, unpaid totals and reports are sums over what the reviewed documents tell. */
const money: MakeArea = (company) => ({
  lookups,
  ...joined(
    entries(company, 'income'),
    entries(company, 'expense'),
    reports(company),
    daily(company),
    dunningStaff(company),
    ...books.flatMap((book) => [
      ...[accounts, subjects, suppliers, transfers, fundsFlow].map((family) => family(company, book)),
      ...sides.flatMap((side) => [arrears(company, book, side), bills(company, book, side)]),
    ]),
  ),
})
export default money
