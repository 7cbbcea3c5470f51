import type { MakeArea } from '../../frame/company'
import { lookups } from './lookups'
import { samples } from './samples'

const staff: MakeArea = (company) => ({ lookups, routes: samples(company) })
export default staff
