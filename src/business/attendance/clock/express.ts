import type { Dayjs } from 'dayjs'
import { ref } from 'vue'
import { orEmpty } from '@/util/empty'
import { getRecord } from '@/util/request'
import { flagsOf, outTooSoon, shiftInTurn, timeOn, type ClockShift, type ShiftDay, type ShiftFlags } from '../shifts'
import type { WantedSign } from './signing'

/** How many signs the app has made by itself since it started. An open clock-in screen reads the day after each. */
export const expressSigns = ref(0)

export const expressOn = '极速打卡'
export const expressOff = '关闭'

/** The ends of the two windows, in seconds from the shift's start or end, by the position of the chosen label. */
const offsets = {
  gostart: [-7200, -3600, -1800],
  goend: [0, 959, 1859, 3659],
  knockstart: [0, 300, 600, 900, 1800],
  knockend: [3659, 7259, 10859],
}
export type WindowEnd = keyof typeof offsets
/** Each end holds the chosen label, and under "…str" those that are offered. Their wording is the service's. */
export type ExpressSettings = Record<'clockgo' | 'clockknock' | WindowEnd, string> & Record<`${WindowEnd}str`, string[]>

export const expressSides = [
  { name: '上班', IsSign: true, switch: 'clockgo', from: 'gostart', to: 'goend' },
  { name: '下班', IsSign: false, switch: 'clockknock', from: 'knockstart', to: 'knockend' },
] as const

export const readSettings = async () =>
  orEmpty(await getRecord<ExpressSettings>('/api/hr/my/ClockIn/MyClockInSetData'), {
    ...{ gostartstr: [], goendstr: [], knockstartstr: [], knockendstr: [] },
  })

export const isSwitchedOn = (settings: ExpressSettings) =>
  expressSides.some((side) => settings[side.switch] === expressOn)

/** Nothing can become due any more today. */
export const isSettled = (day: ShiftDay, now: Dayjs) =>
  flagsOf(day, now).every((flags, i) => !flags.allowsignout && !outTooSoon(day.details[i], flags, now))

/** The signs whose turn and window have come, both ends excluded. A label that isn't known opens no window. */
export function dueSigns(settings: ExpressSettings, day: ShiftDay, now: Dayjs): WantedSign[] {
  const offsetOf = (end: WindowEnd) => offsets[end][settings[`${end}str`].indexOf(settings[end])] ?? NaN
  function isOpen(time: string, from: number, to: number) {
    const since = now.startOf('second').diff(timeOn(now, time), 'second')
    return from < since && since < to
  }
  const inTurn = shiftInTurn(day, now)
  function isDue({ IsSign, from, to }: (typeof expressSides)[number], shift: ClockShift, flags: ShiftFlags) {
    if (IsSign) return shift === inTurn && !shift.signtime && isOpen(shift.start, offsetOf(from), offsetOf(to))
    if (outTooSoon(shift, flags, now)) return isOpen(shift.minendtime, 0, offsetOf(to))
    // the next shift's sign-in would close this one: its sign-out waits no longer than its turn
    const latest = shift === inTurn ? Infinity : 0
    return flags.allowsignout && isOpen(shift.end, Math.min(offsetOf(from), latest), offsetOf(to))
  }
  const switchedOn = expressSides.filter((side) => settings[side.switch] === expressOn)
  const flags = flagsOf(day, now)
  return day.details.flatMap((shift, i) =>
    switchedOn.filter((side) => isDue(side, shift, flags[i])).map(({ IsSign }) => ({ Id: shift.id, IsSign })),
  )
}
