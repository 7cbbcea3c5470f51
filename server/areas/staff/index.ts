import type { MakeArea } from '../../frame/company'
import { hiring } from './hiring'
import { lookups } from './lookups'
import { reading } from './reading'
import { settings } from './settings'
import { writing } from './writing'

/** Personnel's files on the company's people. */
const staff: MakeArea = (company) => ({
  lookups,
  routes: { ...settings, ...reading(company), ...writing(company), ...hiring(company) },
})
export default staff
