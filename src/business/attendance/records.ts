import { alert } from '@/platform/dialogs'
import { useOnTop } from '@/platform/pages'
import { ajaxawait, getQuietly } from '@/util/request'
import { useAction } from '@/composables/useAction'
import type { AttendanceType } from '@/business/personnel/attendanceTypes'
import { bothSides, sideOf, type ClockShift, type Side } from './shifts'

/** A shift in the month's records. `id` is that of the day, `detailid` that of the shift. */
export interface AttendanceRecordRow extends ClockShift {
  detailid: number
  date: string
}
/** An entry of a month's records. Leave, missing cards and absence have no `side`. */
export interface RecordEntry {
  row: AttendanceRecordRow
  side?: Side
}

export function entriesOf(rows: AttendanceRecordRow[], { name }: AttendanceType): RecordEntry[] {
  return rows.flatMap((row) => {
    if (name === '迟到' || name === '早退') return { row, side: sideOf(row, { isSign: name === '迟到' }) }
    if (name !== '异常' && name !== '外勤') return { row }
    const sides = bothSides(row).filter(({ state }) => state === name)
    return (sides.length ? sides : [sideOf(row, { isSign: false })]).map((side) => ({ row, side }))
  })
}

/** The first entry of each day, in the order of the days' ids. */
export const oneADay = (entries: RecordEntry[]) =>
  entries
    .filter(({ row }, i) => entries.findIndex((other) => other.row.id === row.id) === i)
    .sort((a, b) => a.row.id - b.row.id)

export const lineOf = ({ side }: RecordEntry, { name }: AttendanceType) =>
  `${name}${name === '迟到' || name === '早退' ? ' ' : ''}${side?.time ?? ''}`

export async function readEntries(staffid: number | string, month: string, type: AttendanceType) {
  const query = { Date: month, staffid, TypeId: type.code }
  const rows = await getQuietly<AttendanceRecordRow[] | null>('/api/hr/Report/AttendanceAnalysis/RecordDetail', query)
  return entriesOf(rows ?? [], type)
}

/** Shows the leave that was taken on a day, if there was any. */
export function useLeaveInfo(url: string, query: object = {}) {
  const onTop = useOnTop()
  return useAction(async (date: string) => {
    type Answer = { outtime?: { typename: string; start: string; end: string }[] | null } | null
    const answer = await ajaxawait<Answer>({ url, method: 'get', data: { date, ...query } })
    const lines = answer?.outtime?.map(
      ({ typename, start, end }) => `${typename ?? ''}:${start ?? ''}~${end ?? ''}\r\n`,
    )
    if (lines?.length && onTop()) await alert('请假信息', lines.join(''))
  }).act
}
