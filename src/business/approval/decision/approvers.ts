/*
 * Turns the approvers that the service names for a query into picker options, with the department
 * before the name.
 */
import type { Option } from '@/util/options'
import { getQuietly } from '@/util/request'
import type { Candidate } from '@/components/pickers/StaffRange.vue'
import { approversUrl, type ApproverQuery } from '../form/request'

/** Who may decide, as entries of a picker: "[财务部]陈静". */
export async function readApprovers(data: ApproverQuery): Promise<Option[]> {
  // `null` becomes an empty list, which callers can tell from a failed read.
  const people = await getQuietly<Candidate[] | null>(approversUrl, data)
  return (people ?? []).map(({ id, name, department }) => ({ label: `[${department ?? ''}]${name ?? ''}`, value: id }))
}
