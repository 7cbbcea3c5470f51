import dayjs, { type Dayjs } from 'dayjs'
import { openPage } from '@/platform/pages'

/** A shift with its signs. Times are times of day; a state is "正常" or the name of an anomaly. */
export interface ClockShift {
  id: number
  start: string
  end: string
  /** Signing out before it is leaving early. After a late arrival it lies behind `end`. */
  minendtime: string
  signtime: string | null
  signstate: string | null
  /** "未申诉", or where the latest appeal stands. */
  signabnormalstate: string | null
  signouttime: string | null
  signoutstate: string | null
  signoutabnormalstate: string | null
}

export type Side = ReturnType<typeof sideOf>
/** The sign-in or the sign-out of a shift, under the same names. */
export function sideOf(shift: ClockShift, { isSign }: { isSign: boolean }) {
  const key = isSign ? 'sign' : 'signout'
  const state = shift[`${key}state`] ?? ''
  const appeal = shift[`${key}abnormalstate`] || '未申诉'
  return {
    ...({ isSign, key, state, appeal } as const),
    name: isSign ? '上班' : '下班',
    verb: isSign ? '签到' : '签退',
    due: (isSign ? shift.start : shift.end) ?? '',
    time: shift[`${key}time`] ?? '',
    normal: state === '正常',
    appealed: appeal !== '未申诉',
  }
}
export const bothSides = (shift: ClockShift) => [true, false].map((isSign) => sideOf(shift, { isSign }))

export const openRecord = (id: number, { isSign }: Side, { pending = false } = {}) =>
  openPage('/pages/hr/clockIn/checkSignDetails', { id, issign: isSign ? 0 : 1, ...(pending && { pending: 1 }) })
/** The appeal pages know a sign by its day ("2026-05-12") and the time at which it was due. */
export const openAppeal = (day: string, { due }: Side) =>
  openPage('/pages/hr/clockIn/abnormal', { date: `${day} ${due}` })
export const openAppeals = (day: string, { due }: Side) =>
  openPage('/pages/hr/clockIn/AbnormalDetails', { date: `${day} ${due}` })

/** That time of day on the day of `now`. */
export const timeOn = (now: Dayjs, time: string) => dayjs(`${now.format('YYYY-MM-DD')} ${time}`)

export interface ShiftFlags {
  /** The shift's button signs in. */
  allowsign: boolean
  /** The shift has a button. */
  allowsignout: boolean
  /** Its sign-out may be repeated. */
  signagain: boolean
}
/** A shift can be signed only while no later one has been; one that wasn't signed in by its end can still be signed out. */
export const flagsOf = (shifts: ClockShift[], now: Dayjs): ShiftFlags[] =>
  shifts.map(({ signtime, signouttime, signoutstate, end }, i) => {
    const free = !shifts.slice(i + 1).some((later) => later.signtime || later.signouttime)
    if (signouttime) return { allowsign: false, allowsignout: false, signagain: free && signoutstate !== '正常' }
    return { allowsign: free && !signtime && now.isBefore(timeOn(now, end)), allowsignout: free, signagain: false }
  })

/** The one whose button stands out: of those that can be signed, the shift that runs or comes next. */
export function shiftToSign(shifts: ClockShift[], flags: ShiftFlags[], now: Dayjs) {
  const open = shifts.filter((_, i) => flags[i].allowsignout)
  return open.find(({ end }) => now.isBefore(timeOn(now, end))) ?? open.at(-1)
}

/** What the user is asked before signing out now, if anything. */
export function signOutQuestion({ end, minendtime }: ClockShift, now: Dayjs) {
  if (now.isBefore(timeOn(now, end))) return '早退时间，确定签退吗？'
  if (minendtime && now.isBefore(timeOn(now, minendtime)))
    return `您上班晚到了，${minendtime}前签退将记早退。\r\n确定签退吗？`
}
