import dayjs from 'dayjs'
import { attendanceRuleOf, termsOf, type AttendanceRule } from '../../data/employment'
import { Refusal, type Company, type Person } from '../../frame/company'
import { liveThrough } from './demo'

export interface Sign {
  /** "HH:mm". */
  time: string
  state: '正常' | '迟到' | '早退' | '异常' | '外勤'
  model: 'GPS' | 'WIFI' | '电脑' | '无'
  gpsaddress?: string
  wifiname?: string
  wifimac?: string
}
/** The sign-in or the sign-out of a shift. */
export interface Side {
  /** When it is due. */
  time: string
  sign?: Sign
  /** The approvals that were filed for it, the latest first. */
  appeals: { id: number; isoutside: boolean }[]
}
export interface Shift {
  id: number
  in: Side
  out: Side
}
export interface Day {
  id: number
  person: Person
  date: string
  rule: AttendanceRule
  shifts: Shift[]
  leave?: { typename: string; start: string; end: string }
}

const epoch = dayjs('2020-01-01')
const daysPerPerson = 100_000
export const dateOf = (day: dayjs.Dayjs) => day.format('YYYY-MM-DD')
export const isWeekday = (date: string) => dayjs(date).day() % 6 !== 0

export type Days = ReturnType<typeof makeDays>
/** The working days of everybody. A day is made when it is first asked for; its id tells whose and which it is. */
export function makeDays(company: Company) {
  const started = company.today()
  const first = company.demo ? dateOf(dayjs(started).subtract(2, 'month').startOf('month')) : started
  const made = new Map<number, Day>()
  const ruleOf = (person: Person) => attendanceRuleOf(company, person)

  /** A new rule holds from today on, unless the day has begun under the old one. */
  const isOutdated = ({ person, date, rule, shifts }: Day) =>
    date === company.today() &&
    rule.id !== ruleOf(person)?.id &&
    shifts.flatMap((shift) => [shift.in, shift.out]).every(({ sign, appeals }) => !sign && !appeals.length)

  /** Nothing on a day off. The day on which the service started is a working day, so that the demo has a shift. */
  function of(person: Person, date: string) {
    const id = person.id * daysPerPerson + dayjs(date).diff(epoch, 'day')
    const held = made.get(id)
    if (held && !isOutdated(held)) return held
    if (date < first || date > company.today() || !(isWeekday(date) || date === started)) return
    const { hired, entered, left } = termsOf(company, person)
    const rule = ruleOf(person)
    if (!rule || date < hired || date < entered || (left && date > left)) return
    const side = (time: string): Side => ({ time, appeals: [] })
    const shifts = rule.shifts.map(([start, end], i) => ({ id: id * 10 + i, in: side(start), out: side(end) }))
    const day: Day = { id, person, date, rule, shifts }
    if (date < started) liveThrough(day, started)
    made.set(id, day)
    return day
  }
  function byId(id: number) {
    const day = of(company.people.get(Math.floor(id / daysPerPerson)), dateOf(epoch.add(id % daysPerPerson, 'day')))
    if (!day) throw new Refusal('考勤记录不存在')
    return day
  }
  return {
    of,
    byId,
    ruleOf,
    shiftById(id: number) {
      const day = byId(Math.floor(id / 10))
      const shift = day.shifts[id % 10]
      if (!shift) throw new Refusal('考勤记录不存在')
      return { day, shift }
    },
    between(person: Person, from: string, to: string) {
      const days: Day[] = []
      for (let date = from < first ? first : from; date <= to; date = dateOf(dayjs(date).add(1, 'day'))) {
        if (date > company.today()) break
        days.push(...[of(person, date) ?? []].flat())
      }
      return days
    },
  }
}

export const later = (time: string, minutes: number) =>
  dayjs(`2020-01-01 ${time}`).add(minutes, 'minute').format('HH:mm')
