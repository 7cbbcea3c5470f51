/*
 * Joins the routes for personnel into one area. The departure routes and catchUp must come from
 * the same call of departures, as they share its plans.
 */
import type { MakeArea } from '../../frame/company'
import { departures } from './departures'
import { hiring } from './hiring'
import { lookups } from './lookups'
import { reading } from './reading'
import { settings } from './settings'
import { writing } from './writing'

/** Personnel's files on the company's people. */
const staff: MakeArea = (company) => {
  const { routes, catchUp } = departures(company)
  return {
    lookups,
    catchUp,
    routes: { ...settings, ...reading(company), ...writing(company), ...hiring(company), ...routes },
  }
}
export default staff
