import type { MakeArea } from '../../frame/company'
import { lookups } from './lookups'

const approval: MakeArea = () => ({ lookups, routes: {} })
export default approval
