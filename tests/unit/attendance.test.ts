import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { dueSigns, type ExpressSettings } from '@/business/attendance/clock/express'
import { entriesOf, lineOf, oneADay, type AttendanceRecordRow } from '@/business/attendance/records'
import { flagsOf, shiftToSign, signOutQuestion, type ClockShift } from '@/business/attendance/shifts'
import { attendanceType } from '@/business/personnel/attendanceTypes'
import { employmentState } from '@/business/personnel/employment'

const at = (time: string) => dayjs(`2026-05-12 ${time}`)
const shift = (facts: Partial<ClockShift> = {}): ClockShift => ({
  ...{ id: 1, start: '09:00', end: '18:00', minendtime: '18:00' },
  ...{ signtime: null, signstate: '缺卡', signabnormalstate: '未申诉' },
  ...{ signouttime: null, signoutstate: '缺卡', signoutabnormalstate: '未申诉' },
  ...facts,
})
const signedIn = { signtime: '08:55', signstate: '正常' }
const leftEarly = { ...signedIn, signouttime: '11:00', signoutstate: '早退' }

test.each<[string, Partial<ClockShift>[], string, string[]]>([
  ['unsigned', [{}], '17:59:59', ['签到']],
  ['unsigned at its end', [{}], '18:00:00', ['签退']],
  ['signed in', [signedIn], '10:00', ['签退']],
  ['left early', [leftEarly], '12:00', ['重签']],
  ['done', [{ ...leftEarly, signoutstate: '正常' }], '19:00', ['']],
  ['two, the first signed in', [signedIn, {}], '12:00', ['签退', '签到']],
  ['two, the second signed in', [signedIn, signedIn], '14:00', ['', '签退']],
  ['two, the first left early', [leftEarly, signedIn], '14:00', ['', '签退']],
])('the buttons of shifts: %s', (_, shifts, time, buttons) => {
  const flags = flagsOf(shifts.map(shift), at(time))
  expect(flags.map((is) => (is.allowsign ? '签到' : is.allowsignout ? '签退' : is.signagain ? '重签' : ''))).toEqual(
    buttons,
  )
})

test.each([
  ['11:59', '08:30'],
  ['12:55', '13:30'],
  ['18:00', '13:30'],
])('of two open shifts, the button that stands out at %s is for %s', (time, start) => {
  const shifts = [shift({ start: '08:30', end: '12:00' }), shift({ start: '13:30' })]
  expect(shiftToSign(shifts, flagsOf(shifts, at(time)), at(time))?.start).toBe(start)
})

test.each([
  ['17:30', '早退时间，确定签退吗？'],
  ['18:10', '您上班晚到了，18:30前签退将记早退。\r\n确定签退吗？'],
  ['18:30', undefined],
])('after a late arrival, signing out at %s', (time, question) => {
  expect(signOutQuestion(shift({ minendtime: '18:30' }), at(time))).toBe(question)
})

const labels = ['a', 'b', 'c', 'd', 'e']
const settings: ExpressSettings = {
  ...{ clockgo: '极速打卡', gostart: 'c', goend: 'b', clockknock: '极速打卡', knockstart: 'a', knockend: 'a' },
  ...{ gostartstr: labels, goendstr: labels, knockstartstr: labels, knockendstr: labels },
}
test.each<[string, Partial<ExpressSettings>, Partial<ClockShift>, boolean[]]>([
  ['08:30:00.900', {}, {}, []],
  ['08:30:01', {}, {}, [true]],
  ['09:15:58', {}, {}, [true]],
  ['09:15:59', {}, {}, []],
  ['09:00:00', {}, signedIn, []],
  ['09:00:00', { clockgo: '关闭' }, {}, []],
  ['09:00:00', { gostart: 'unknown' }, {}, []],
  ['09:00:00', { gostart: 'd' }, {}, []],
  ['18:00:00', {}, {}, []],
  ['19:00:58', { gostart: 'unknown' }, {}, [false]],
  ['19:00:59', {}, {}, []],
  ['09:12:00', {}, { end: '09:10' }, [true, false]],
])('express clock-in at %s with %o for %o', (time, chosen, facts, due) => {
  expect(dueSigns({ ...settings, ...chosen }, [shift(facts)], at(time)).map(({ IsSign }) => IsSign)).toEqual(due)
})

const row = (facts: Partial<AttendanceRecordRow>) => ({
  ...shift({ signtime: '09:10', signouttime: '17:00' }),
  ...{ detailid: 1, date: '2026-05-12', ...facts },
})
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
  const rows = [row({ id: 10, detailid: 1 }), row({ id: 9, detailid: 2 }), row({ id: 10, detailid: 3 })]
  expect(oneADay(entriesOf(rows, attendanceType(3))).map((entry) => entry.row.detailid)).toEqual([2, 1])
})

test.each([
  [{ leave: true, regulardate: '2027-01-01' }, '离职'],
  [{ regulardate: '2026-05-13', contractsign: true }, '试用期'],
  [{ regulardate: '2026-05-12', contractsign: true }, '正式'],
  [{ regulardate: null }, '合同未签订'],
])('the employment of %o', (record, state) => {
  expect(employmentState(record, at('10:00')).label).toBe(state)
})
