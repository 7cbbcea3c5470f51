/*
 * Makes a form's starting time range, and requires both ends of a trip.
 */
import dayjs from 'dayjs'
import type { FormRule } from '@/util/form'

export interface Span {
  BeginTime: string
  EndTime: string
}
/** From this minute on, for that many hours. */
export function newSpan(hours = 0): Span {
  const now = dayjs()
  const minute = 'YYYY-MM-DD HH:mm'
  // Both ends derive from one reading: `newSpan(2)` at 23:30 ends at 01:30 the next day.
  return { BeginTime: now.format(minute), EndTime: now.add(hours, 'hour').format(minute) }
}
export const tripRules: FormRule[] = [
  ['BeginTime', 'notnull', '请选择出差开始日期'],
  ['EndTime', 'notnull', '请选择出差结束日期'],
]
