import dayjs from 'dayjs'
import { dateOf, isWeekday, later, type Day, type Sign } from './days'

type Event = '迟到' | '早退' | '请假' | '漏签到' | '漏签退' | '缺勤' | '异常' | '外勤'

/** The demo's two main users have had every kind of anomaly, each so many working days ago. */
export const storied = [1, 4]
const story: Record<number, Event> = {
  1: '漏签退',
  2: '迟到',
  4: '外勤',
  5: '异常',
  6: '早退',
  9: '请假',
  13: '缺勤',
  17: '迟到',
  24: '漏签到',
  30: '外勤',
  33: '迟到',
}
/** For the others, about one day in eight is out of the ordinary. */
const nowAndThen: Event[] = ['迟到', '外勤', '漏签退', '迟到', '请假', '早退', '外勤', '异常', '漏签到', '迟到', '缺勤']
const chance = (day: Day, of: number) => ((day.id * 2654435761) % 4093) % of

export function workdayBefore(date: string, count: number) {
  for (let left = count; left > 0; left -= Number(isWeekday(date))) date = dateOf(dayjs(date).subtract(1, 'day'))
  return date
}
function workdaysBetween(from: string, to: string) {
  const first = dayjs(from).day()
  return Array.from({ length: dayjs(to).diff(from, 'day') }, (_, i) => (first + i) % 7).filter((day) => day % 6).length
}

/** Fills in what happened on a day before the service started. */
export function liveThrough(day: Day, started: string) {
  const { rule, shifts, person, date } = day
  const event = storied.includes(person.id) ? story[workdaysBetween(date, started)] : nowAndThen[chance(day, 88)]
  const [first, last] = [shifts[0].in, shifts.at(-1)!.out]
  if (event === '请假')
    day.leave = {
      typename: chance(day, 2) ? '事假' : '病假',
      start: `${date} ${first.time}`,
      end: `${date} ${last.time}`,
    }
  if (event === '请假' || event === '缺勤') return

  const gpsaddress = rule.places[0]?.name
  const [wifi] = rule.wifi
  const usual = (time: string, minutes: number): Sign => ({
    time: later(time, minutes),
    state: '正常',
    gpsaddress,
    ...(wifi ? { model: 'WIFI', wifiname: wifi.name, wifimac: wifi.mac } : { model: gpsaddress ? 'GPS' : '电脑' }),
  })
  for (const shift of shifts) {
    shift.in.sign = usual(shift.in.time, -2 - chance(day, 19))
    shift.out.sign = usual(shift.out.time, 1 + chance(day, 23))
  }
  if (event === '迟到') {
    first.sign = { ...usual(first.time, 4 + chance(day, 20)), state: '迟到' }
    shifts[0].out.sign = usual(shifts[0].out.time, 31)
  }
  if (event === '早退') last.sign = { ...usual(last.time, -25 - chance(day, 30)), state: '早退' }
  if (event === '漏签到') first.sign = undefined
  if (event === '漏签退') last.sign = undefined
  if (event === '异常' || event === '外勤')
    for (const side of [first, last])
      side.sign = { time: side.sign!.time, state: event, model: 'GPS', gpsaddress: '杭州市滨江区棹歌路588号' }
}

/** What those two have appealed against: how many working days ago, which side, and what came of it. */
export const pastAppeals = [
  { ago: 2, side: 'in', state: '不同意', Remarks: '早高峰堵车，晚到了十几分钟' },
  { ago: 6, side: 'out', state: '待审批', Remarks: '提前出发去客户处送合同，已口头报备' },
  { ago: 17, side: 'in', state: '同意', Remarks: '地铁 2 号线故障停运，附延误证明' },
] as const
