import type { MakeArea } from '../../frame/company'
import { samples } from './samples'

const feed: MakeArea = (company) => ({ routes: samples(company) })
export default feed
