/*
 * Runs made-up shift rows through the attendance rules, from rows to entries of one type and on to
 * display lines, and names an employment at a fixed moment. Two factories fill in defaults, so
 * each case states just what differs.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { entriesOf, lineOf, oneADay, type AttendanceRecordRow } from '@/business/attendance/records'
import type { ClockShift } from '@/business/attendance/shifts'
import { attendanceType } from '@/business/personnel/attendanceTypes'
import { employmentState } from '@/business/personnel/employment'

const at = (time: string) => dayjs(`2026-05-12 ${time}`)
const shift = (facts: Partial<ClockShift> = {}): ClockShift => ({
  ...{ id: 1, start: '09:00', end: '18:00', minendtime: '18:00' },
  ...{ signtime: null, signstate: '缺卡', signabnormalstate: '未申诉' },
  ...{ signouttime: null, signoutstate: '缺卡', signoutabnormalstate: '未申诉' },
  ...facts,
})
const row = (facts: Partial<AttendanceRecordRow>) => ({
  ...shift({ signtime: '09:10', signouttime: '17:00' }),
  ...{ detailid: 1, date: '2026-05-12', ...facts },
})
// The default row comes at 09:10 and leaves at 17:00 with both states 缺卡, yet type 3 yields a
// single line for it.
test.each<[number, Partial<AttendanceRecordRow>, string[]]>([
  [0, {}, ['迟到 09:10']],
  [1, {}, ['早退 17:00']],
  [3, {}, ['缺卡']],
  [5, { signstate: '异常', signoutstate: '异常' }, ['异常09:10', '异常17:00']],
  [6, { signstate: '外勤' }, ['外勤09:10']],
  [6, {}, ['外勤17:00']],
])('a record of type %i with %o', (code, facts, lines) => {
  const type = attendanceType(code)
  expect(entriesOf([row(facts)], type).map((entry) => lineOf(entry, type))).toEqual(lines)
})

test('missing cards are listed once a day, by rising id', () => {
  // The two rows with id 10 collapse into the first, detailid 1, and id 9 moves ahead of it.
  const rows = [row({ id: 10, detailid: 1 }), row({ id: 9, detailid: 2 }), row({ id: 10, detailid: 3 })]
  expect(oneADay(entriesOf(rows, attendanceType(3))).map((entry) => entry.row.detailid)).toEqual([2, 1])
})

// Seen from 2026-05-12, a regulardate of 05-13 is still probation while 05-12 already counts as
// regular; leave wins over a later regulardate.
test.each([
  [{ leave: true, regulardate: '2027-01-01' }, '离职'],
  [{ regulardate: '2026-05-13', contractsign: true }, '试用期'],
  [{ regulardate: '2026-05-12', contractsign: true }, '正式'],
  [{ regulardate: null }, '合同未签订'],
])('the employment of %o', (record, state) => {
  expect(employmentState(record, at('10:00')).label).toBe(state)
})
