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

export const openRecord = (id: number, { isSign }: Side) =>
  openPage('/pages/hr/clockIn/checkSignDetails', { id, issign: isSign ? 0 : 1 })
/** The appeal pages know a sign by its day ("2026-05-12") and the time at which it was due. */
export const openAppeal = (day: string, { due }: Side) =>
  openPage('/pages/hr/clockIn/abnormal', { date: `${day} ${due}` })
export const openAppeals = (day: string, { due }: Side) =>
  openPage('/pages/hr/clockIn/AbnormalDetails', { date: `${day} ${due}` })

/** That time of day on the day of `now`. */
export const timeOn = (now: Dayjs, time: string) => dayjs(`${now.format('YYYY-MM-DD')} ${time}`)

/** The shifts of one day, in their order. */
export interface ShiftDay {
  date: string
  details: ClockShift[]
}
export interface ShiftFlags {
  /** The shift's button signs in. */
  allowsign: boolean
  /** The shift has a button. */
  allowsignout: boolean
  /** Its sign-out counts against the user, and may be repeated. */
  signagain: boolean
}
/** It isn't signed, but can still be. */
export const isPending = ({ isSign }: Side, { allowsign, allowsignout }: ShiftFlags) =>
  isSign ? allowsign : allowsignout

/**
 * A shift can be signed on its own day, while no later one has been; one that wasn't signed in by its end can still be
 * signed out.
 */
export const flagsOf = ({ date, details }: ShiftDay, now: Dayjs): ShiftFlags[] =>
  details.map((shift, i) => {
    const free = now.isSame(date, 'day') && !details.slice(i + 1).some((later) => later.signtime || later.signouttime)
    const { time, normal, appealed } = sideOf(shift, { isSign: false })
    return {
      allowsign: free && !time && !shift.signtime && now.isBefore(timeOn(now, shift.end)),
      allowsignout: free && !time,
      signagain: free && !!time && !normal && !appealed,
    }
  })

/**
 * Signed out between the shift's end and `minendtime`: after a late arrival that was too soon, and is repeated. Whoever signs
 * out before the end means to leave.
 */
export function outTooSoon({ end, signouttime, minendtime }: ClockShift, { signagain }: ShiftFlags, now: Dayjs) {
  if (!signagain) return false
  const out = timeOn(now, signouttime!)
  return !out.isBefore(timeOn(now, end)) && out.isBefore(timeOn(now, minendtime))
}

/**
 * The shift that is to be signed now, by hand or by itself. One that can still be signed has its turn until its end. If it
 * was signed in and its sign-out is due, it has its turn until midway between the time when the user may leave and the next
 * start.
 */
export function shiftInTurn(day: ShiftDay, now: Dayjs) {
  const flags = flagsOf(day, now)
  return day.details.find((shift, i) => {
    const { signtime, end, minendtime } = shift
    const { allowsignout, signagain } = flags[i]
    if (now.isBefore(timeOn(now, end))) return allowsignout || signagain
    if (!allowsignout && !outTooSoon(shift, flags[i], now)) return false
    const next = day.details.at(i + 1)
    if (!next) return true
    const mayLeave = timeOn(now, minendtime > end ? minendtime : end)
    return !!signtime && now.diff(mayLeave) < timeOn(now, next.start).diff(now)
  })
}

/** What the user is asked before signing that shift now, if anything. */
export function questionBefore(at: number, day: ShiftDay, now: Dayjs) {
  const flags = flagsOf(day, now)
  if (flags.slice(0, at).some(({ allowsignout }) => allowsignout))
    return '签到后上个时段的签退会被判断为缺卡，是否继续？'
  if (flags[at].allowsign) return
  const { end, minendtime } = day.details[at]
  if (now.isBefore(timeOn(now, end))) return '早退时间，确定签退吗？'
  if (minendtime && now.isBefore(timeOn(now, minendtime)))
    return `您上班晚到了，${minendtime}前签退将记早退。\r\n确定签退吗？`
}
