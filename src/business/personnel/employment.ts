import dayjs from 'dayjs'
import type { Colour } from '@/components/display/colours'

/** The states of employment. `value` is their code in the filter of the staff list. */
export const employmentStates = [
  { value: 1, label: '试用期', colour: 'yellow' },
  { value: 2, label: '正式', colour: 'green' },
  { value: 3, label: '合同未签订', colour: 'red' },
  { value: 4, label: '离职', colour: 'grey' },
] as const satisfies { value: number; label: string; colour: Colour }[]
const [onProbation, regular, withoutContract, left] = employmentStates

export interface Employment {
  leave?: unknown
  /** The end of probation, if there is one. */
  regulardate?: string | null
  contractsign?: unknown
}
export function employmentState({ leave, regulardate, contractsign }: Employment, now = dayjs()) {
  if (leave) return left
  if (regulardate && now.isBefore(regulardate)) return onProbation
  return contractsign ? regular : withoutContract
}
