import dayjs from 'dayjs'
import { refuseIf } from '../../frame/checks'
import { Refusal, type Ask, type Person } from '../../frame/company'

type Sent = Record<string, unknown>
/** Checks what a form has sent, and makes of it what the type's detail page reads. */
export type Reader = (ask: Ask, applicant: Person) => Record<string, unknown>

/** These fields as they were sent. None may be empty. */
export function texts(sent: Sent, ...keys: string[]) {
  refuseIf([keys.some((key) => !String(sent[key] ?? '').trim()), '请填写完整的申请内容'])
  return Object.fromEntries(keys.map((key) => [key, String(sent[key])]))
}
export function amount(value: unknown) {
  refuseIf([value === '' || !Number.isFinite(Number(value)), '金额格式错误'])
  return Number(value)
}
export function entry<Entry extends { id: number }>(entries: Entry[], id: unknown) {
  const found = entries.find((one) => one.id === id)
  if (!found) throw new Refusal('所选的项目不存在')
  return found
}
export function linesOf(ask: Ask, key = 'details') {
  const lines = ask.sent[key]
  refuseIf([!Array.isArray(lines) || !lines.length, '请填写明细'])
  return lines as Sent[]
}

/** A leave or a trip. */
export function spanOf(ask: Ask) {
  const { begintime, endtime } = texts(ask.sent, 'begintime', 'endtime')
  refuseIf([endtime < begintime, '结束时间不能早于开始时间'])
  return span(begintime, endtime)
}
export const span = (begintime: string, endtime: string) => ({
  begintime,
  endtime,
  time: `${begintime}\n至 ${endtime}`,
})
type Span = Record<'begintime' | 'endtime', string>

export const calendarDays = ({ begintime, endtime }: Span) => dayjs(endtime).diff(begintime.slice(0, 10), 'day') + 1

/** Only office hours count: Monday to Friday, 9 to 12 and 13 to 18. */
export function workingHours(of: Span) {
  const [begin, end] = [dayjs(of.begintime), dayjs(of.endtime)]
  const days = Array.from({ length: calendarDays(of) }, (_, i) => begin.startOf('day').add(i, 'day'))
  const overlap = (from: dayjs.Dayjs, to: dayjs.Dayjs) => Math.max(0, Math.min(+end, +to) - Math.max(+begin, +from))
  const time = days
    .filter((day) => day.day() % 6)
    .reduce((sum, day) => sum + overlap(day.hour(9), day.hour(12)) + overlap(day.hour(13), day.hour(18)), 0)
  return Math.round(time / 360_000) / 10
}
