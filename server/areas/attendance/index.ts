import type { MakeArea } from '../../frame/company'
import { analysis } from './analysis'
import { appeals } from './appeals'
import { clockIn } from './clockIn'
import { makeDays } from './days'
import { makeStates } from './states'

/** Signs, the appeals against them, and what they come to in a month. */
const attendance: MakeArea = (company) => {
  const book = [company, makeDays(company), makeStates(company)] as const
  return { routes: { ...clockIn(...book), ...appeals(...book), ...analysis(...book) } }
}
export default attendance
