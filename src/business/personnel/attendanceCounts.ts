import { openPage } from '@/platform/pages'
import { ajaxawait } from '@/util/request'
import type { AttendanceCounts, AttendanceType } from './attendanceTypes'

export const analysisUrl = '/api/hr/Report/AttendanceAnalysis/list'

/** Reads one person's counts for a month ("2026-05"): one row or none. */
export async function readCounts(staffid: number | string, month: string) {
  const answer = await ajaxawait<{ rows?: AttendanceCounts[] | null } | null>({
    url: analysisUrl,
    data: { Date: month, RelationId: staffid },
    quiet: true,
  })
  return answer?.rows ?? []
}

/** Opens the days of a month on which a person had this type. */
export const openAttendanceRecords = (staffid: number | string, month: string, { code, name }: AttendanceType) =>
  openPage('/pages/hr/attendanceAnalysis/checkSignDate/checkSignDate', {
    type: code,
    date: month,
    staffid,
    title: name,
  })
