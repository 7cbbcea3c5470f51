/*
 * Reads how many of a year's leads were converted, for one department and one employee, and writes
 * the rates as text.
 */
import { uri } from '@/platform/uri'
import { ajaxawait, unwrap } from '@/util/request'

export interface Conversion {
  /** The year's new leads, how many of them were converted, and that as percent. */
  cluecount: number
  cluecount2: number
  rate: number | null
  rows: { month: string; count: number; count2: number; rate: number | null }[] | null
}
export async function readConversion({
  departmentid,
  year,
  staffid,
}: Record<'departmentid' | 'year' | 'staffid', string | number>) {
  const url = uri`/api/crm/SalesManageReport/ClueTransforList?departmentid=${departmentid}&year=${year}&staffid=${staffid}`
  return unwrap(await ajaxawait<Conversion>({ url, quiet: true }))
}
/**
 * The rate is in percent already: 12.5 gives "12.50%" and 0 gives "0.00%", while null, undefined
 * and NaN give an empty text.
 */
export const percent = (rate: number | null | undefined) => (Number.isFinite(rate) ? `${rate!.toFixed(2)}%` : '')
