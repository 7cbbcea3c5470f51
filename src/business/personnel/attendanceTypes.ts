import type { Colour } from '@/components/display/colours'

/** The types of attendance that are counted. A type's position is its code in addresses and for the service. */
export const attendanceTypes = [
  { code: 0, name: '迟到', field: 'latenum', colour: 'yellow' },
  { code: 1, name: '早退', field: 'leaveearlynum', colour: 'yellow' },
  { code: 2, name: '请假', field: 'leavenum', colour: 'blue' },
  { code: 3, name: '缺卡', field: 'missingcardnum', colour: 'red' },
  { code: 4, name: '缺勤', field: 'lackattendnum', colour: 'red' },
  { code: 5, name: '异常', field: 'abnormalnum', colour: 'red' },
  { code: 6, name: '外勤', field: 'outsidenum', colour: 'blue' },
] as const satisfies { code: number; name: string; field: string; colour: Colour }[]

export type AttendanceType = (typeof attendanceTypes)[number]
export type AttendanceCounts = Partial<Record<AttendanceType['field'], number | null>>

/** The type with this code, or the first type. */
export const attendanceType = (code?: string | number): AttendanceType =>
  attendanceTypes[Number(code)] ?? attendanceTypes[0]
