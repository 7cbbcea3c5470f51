/*
 * Puts the customer relations area together for one company. It creates the tables once and builds
 * the five kinds of records on them, so all routes, messages and reminders work on the same data.
 * The kinds are then handed to the route makers, some of which need several of them: clue routes,
 * for instance, get customers, contacts and opportunities as well. The result is one object with
 * the lookups, the hooks and a single merged map of routes.
 */
import type { Team } from '../../data/customers'
import type { MakeArea } from '../../frame/company'
import type { Named } from '../../frame/master'
import { clueRoutes, makeClues } from './clues'
import { contactRoutes, makeContacts } from './contacts'
import { contractRoutes, makeContracts } from './contracts'
import { customerRoutes, makeCustomers } from './customers'
import { seed, seedOrdered } from './demo'
import { followUpRoutes } from './followUps'
import { goodsRoutes } from './goods'
import { lookups } from './lookups'
import { makeOpportunities, opportunityRoutes } from './opportunities'
import { poolRoutes } from './pool'
import type { Records } from './records'
import { reminded, reminderRoutes, tellDue } from './reminders'
import { reportRoutes } from './reports'
import { makeTables } from './tables'
import { handedTo, teamRoutes } from './team'

/** Customer relations: from the lead over customer and opportunity to the contract. */
const crm: MakeArea = (company) => {
  const tables = makeTables(company)
  // Demo rows go in before the kinds of records are built; the rest of the demo data waits for
  // `ready`.
  if (company.demo) seed(tables)
  const customers = makeCustomers(tables)
  const contacts = makeContacts(tables)
  const clues = makeClues(tables)
  const opportunities = makeOpportunities(tables)
  const contracts = makeContracts(tables)
  // Team and reminder routes are the same for customers, clues, opportunities and contracts and
  // differ only in the path word and the kind. Contacts get neither here.
  const workedOn = <R extends Named & Team>(word: string, kind: Records<R>) => ({
    ...teamRoutes(tables, word, kind),
    ...reminderRoutes(tables, word, kind),
  })
  // The route maps are merged in order, so of two equal keys the later one would silently win. A
  // new route needs a method and path of its own.
  return {
    lookups,
    // Does nothing and returns false unless the company is a demo.
    ready: () => company.demo && seedOrdered(tables),
    // Messages are worked out from the tables at each call, for the person asked about.
    messages: (me) => [...reminded(tables, me), ...handedTo(tables, me, clues)],
    catchUp: () => tellDue(tables),
    routes: Object.assign(
      customerRoutes(tables, customers),
      contactRoutes(tables, contacts),
      poolRoutes(tables, customers),
      clueRoutes(tables, { clues, customers, contacts, opportunities }),
      opportunityRoutes(tables, opportunities),
      contractRoutes(tables, contracts, opportunities),
      goodsRoutes(tables, 'Opportunity', opportunities),
      goodsRoutes(tables, 'Contract', contracts),
      followUpRoutes(tables, { Customer: customers, Clue: clues, Opportunity: opportunities, Contract: contracts }),
      reportRoutes(tables),
      workedOn('Customer', customers),
      workedOn('Clue', clues),
      workedOn('Opportunity', opportunities),
      workedOn('Contract', contracts),
    ),
  }
}
export default crm
