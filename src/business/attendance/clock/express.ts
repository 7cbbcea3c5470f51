import type { Dayjs } from 'dayjs'
import { orEmpty } from '@/util/empty'
import { getRecord } from '@/util/request'
import { timeOn, type ClockShift } from '../shifts'
import type { WantedSign } from './signing'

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

/** The signs that are missing and whose window is open, both ends excluded. A label that isn't known opens none. */
export function dueSigns(settings: ExpressSettings, shifts: ClockShift[], now: Dayjs): WantedSign[] {
  const offsetOf = (end: WindowEnd) => offsets[end][settings[`${end}str`].indexOf(settings[end])] ?? NaN
  return shifts.flatMap((shift) =>
    expressSides
      .filter((side) => {
        if (settings[side.switch] !== expressOn || (side.IsSign ? shift.signtime : shift.signouttime)) return false
        const since = now.startOf('second').diff(timeOn(now, side.IsSign ? shift.start : shift.end), 'second')
        return offsetOf(side.from) < since && since < offsetOf(side.to)
      })
      .map(({ IsSign }) => ({ Id: shift.id, IsSign })),
  )
}
