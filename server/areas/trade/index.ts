import type { MakeArea } from '../../frame/company'
import { samples } from './samples'

const trade: MakeArea = (company) => ({ routes: samples(company) })
export default trade
