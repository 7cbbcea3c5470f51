import type { MakeArea } from '../../frame/company'
import { contactRoutes, makeContacts } from './contacts'
import { customerRoutes, makeCustomers } from './customers'
import { lookups } from './lookups'
import { samples } from './samples'
import { makeTables } from './tables'

const crm: MakeArea = (company) => {
  const tables = makeTables(company)
  const customers = makeCustomers(tables)
  const contacts = makeContacts(tables)
  return {
    lookups,
    routes: { ...samples(company), ...customerRoutes(tables, customers), ...contactRoutes(tables, contacts) },
  }
}
export default crm
