/*
 * Works out what the signs of a day amount to: the state of each side, the earliest regular end of
 * a shift, and the counts over a run of days. No result is kept; appeals, and leave that the day
 * itself does not hold, are asked of the approvals at each call, so a decision there shows in the
 * next answer. signOf is the base of the rest, because an agreed appeal can change a state that
 * side.sign still holds.
 */
import type { Company } from '../../frame/company'
import { later, type Day, type Shift, type Side, type Sign } from './days'

export interface Standing {
  id: number
  state: string
  createddatetime: string
  approvername: string
  isdelandrevoke: number
}
/** The names of the counts, in the order of the types' codes. */
export const kinds = [
  ['迟到', 'latenum'],
  ['早退', 'leaveearlynum'],
  ['请假', 'leavenum'],
  ['缺卡', 'missingcardnum'],
  ['缺勤', 'lackattendnum'],
  ['异常', 'abnormalnum'],
  ['外勤', 'outsidenum'],
] as const

export type States = ReturnType<typeof makeStates>
/** What the signs of a day come to, with the appeals as the approvals have them now. */
export function makeStates(company: Company) {
  const appealsOf = ({ person }: Day, { appeals }: Side) =>
    appeals.flatMap(({ id, isoutside }) => {
      // Asked in the name of the day's person, whoever is looking. An appeal without a standing
      // drops out, and the others keep their order, the latest first.
      const standing = company.call<Standing | undefined>(person, 'CALL apv/Standing', { id })
      return standing ? { ...standing, isoutside } : []
    })

  /** An agreed appeal clears the anomaly, and stands in for a missing sign. */
  function signOf(day: Day, side: Side): Sign | undefined {
    const agreed = appealsOf(day, side).find(({ state }) => state === '同意')
    if (!agreed) return side.sign
    // The order of the spreads matters. The due time and 无 only fill in for a missing sign, while
    // the state comes last and wins: a 迟到 at 09:12 keeps its time and turns 正常.
    return { time: side.time, model: '无', ...side.sign, state: agreed.isoutside ? '外勤' : '正常' }
  }
  const leaveOn = ({ person, date, leave }: Day) =>
    leave
      ? [leave]
      : company.call<NonNullable<Day['leave']>[]>(person, 'CALL apv/LeaveOn', { staffid: person.id, date })
  const isExcused = (day: Day, { time }: Side) =>
    leaveOn(day).some(({ start, end }) => start <= `${day.date} ${time}` && `${day.date} ${time}` <= end)

  /** Who comes late stays longer, by half an hour at most. */
  function minEnd(day: Day, shift: Shift) {
    const sign = signOf(day, shift.in)
    if (sign?.state !== '迟到' || isExcused(day, shift.in)) return shift.out.time
    // Counts the minutes from the start that lie before the sign. In at 09:12 for 09:00 makes 12,
    // so an end of 18:00 moves to 18:12; in at 09:45 stops at 30 and gives 18:30.
    const minutes = Array.from({ length: 30 }, (_, i) => i).filter((i) => later(shift.in.time, i) < sign.time).length
    return later(shift.out.time, minutes)
  }
  /** Too late to sign it. */
  function isMissed(day: Day, side: Side) {
    if (signOf(day, side)) return false
    if (day.date < company.today()) return true
    const sides = day.shifts.flatMap((shift) => [shift.in, shift.out])
    const ended = day.shifts.some((shift) => shift.in === side && shift.out.time <= company.time().slice(11))
    // A sign on any later side closes the earlier ones. indexOf compares by identity, so the side
    // must be the day's own object, not a copy.
    return ended || sides.slice(sides.indexOf(side)).some(({ sign }) => sign)
  }

  function facts(day: Day, side: Side, key: 'sign' | 'signout') {
    const sign = signOf(day, side)
    const { gpsaddress = '', wifiname = '', wifimac = '' } = sign ?? {}
    const own = {
      time: sign?.time ?? null,
      state: sign?.state ?? '缺卡',
      model: sign?.model ?? '无',
      address: wifiname || gpsaddress,
      abnormalstate: appealsOf(day, side)[0]?.state ?? '未申诉',
      ...{ gpsaddress, wifiname, wifimac },
    }
    return Object.fromEntries(Object.entries(own).map(([name, value]) => [key + name, value]))
  }
  const shown = (day: Day, shift: Shift) => ({
    id: shift.id,
    date: day.date,
    start: shift.in.time,
    end: shift.out.time,
    minendtime: minEnd(day, shift),
    ...facts(day, shift.in, 'sign'),
    ...facts(day, shift.out, 'signout'),
  })

  /** Each thing that counts on that day, with its shift. Leave and absence count once a day; leave excuses what it covers. */
  function findings(day: Day): { kind: string; shift: Shift }[] {
    const [first] = day.shifts
    const found = day.shifts
      .flatMap((shift) => [shift.in, shift.out].map((side) => ({ shift, side })))
      .map((at) => ({ ...at, kind: isMissed(day, at.side) ? '缺卡' : (signOf(day, at.side)?.state ?? '正常') }))
      .filter(({ kind }) => kind !== '正常')
    // Leave counts only if something is amiss that day. Sides outside its hours still count beside
    // it.
    if (found.length && leaveOn(day).length)
      return [{ kind: '请假', shift: first }, ...found.filter(({ side }) => !isExcused(day, side))]
    // With two shifts, four missing sides make one 缺勤, but three missing sides stay three 缺卡.
    const absent = found.filter(({ kind }) => kind === '缺卡').length === day.shifts.length * 2
    return absent ? [{ kind: '缺勤', shift: first }] : found
  }
  function counts(days: Day[]) {
    const found = days.flatMap(findings)
    return {
      ...Object.fromEntries(kinds.map(([name, key]) => [key, found.filter(({ kind }) => kind === name).length])),
      originalattend: days.length,
      actualattend: days.filter((day) => day.shifts.some((shift) => signOf(day, shift.in) || signOf(day, shift.out)))
        .length,
    } as Record<(typeof kinds)[number][1] | 'originalattend' | 'actualattend', number>
  }
  return { appealsOf, signOf, minEnd, isMissed, shown, leaveOn, findings, counts }
}
