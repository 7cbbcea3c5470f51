import type { MakeArea } from '../../frame/company'
import { joined } from '../../frame/joined'
import { choices } from './choices'
import { entries } from './entries'
import { lookups } from './lookups'
import { reports } from './reports'
import { samples } from './samples'

/** Money and what is owed. Balances, unpaid totals and reports are sums over what the reviewed documents tell. */
const money: MakeArea = (company) => ({
  lookups,
  ...joined(
    entries(company, 'income'),
    entries(company, 'expense'),
    { routes: choices(company) },
    { routes: reports(company) },
    { routes: samples(company) },
  ),
})
export default money
