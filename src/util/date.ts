import dayjs, { type Dayjs } from 'dayjs'

/** The last day that date pickers usually offer. */
export const lastDay = () => dayjs().add(50, 'year').format('YYYY-MM-DD')

export const today = () => dayjs().format('YYYY-MM-DD')

export const periods = ['全部', '今日', '昨日', '本月', '上月', '本季度', '上季度', '本年', '上年'] as const
export const periodOptions = periods.map((label) => ({ label, value: label }))

/** The first and the last day of a period. Both are undefined if its name is unknown. */
export interface DateRange {
  time1?: string
  time2?: string
}
export function getDate(period: string, now = dayjs()): DateRange {
  const quarter = now.startOf('month').subtract(now.month() % 3, 'month')
  const range = (first: Dayjs, months: number) => ({
    time1: first.format('YYYY-MM-DD'),
    time2: first.add(months, 'month').subtract(1, 'day').format('YYYY-MM-DD'),
  })
  const day = (at: Dayjs) => ({ time1: at.format('YYYY-MM-DD'), time2: at.format('YYYY-MM-DD') })
  /** Most lists use only the first day, as "最近" means the past. Approvals also use the last one. */
  const around = (unit: 'week' | 'month' | 'year') => ({
    time1: now.subtract(1, unit).format('YYYY-MM-DD'),
    time2: now.add(1, unit).format('YYYY-MM-DD'),
  })
  switch (period) {
    case '最近一周':
      return around('week')
    case '最近一月':
      return around('month')
    case '最近一年':
      return around('year')
    case '今日':
      return day(now)
    case '昨日':
      return day(now.subtract(1, 'day'))
    case '本月':
      return range(now.startOf('month'), 1)
    case '上月':
      return range(now.startOf('month').subtract(1, 'month'), 1)
    case '本季度':
      return range(quarter, 3)
    case '上季度':
      return range(quarter.subtract(3, 'month'), 3)
    case '本年':
      return range(now.startOf('year'), 12)
    case '上年':
      return range(now.startOf('year').subtract(1, 'year'), 12)
    default:
      return {}
  }
}

/**
 * A period as two fields of a list's filter: `key`1 and `key`2. Both hold its name, or '' for "全部". `resolvePeriods`
 * turns the name into days for each request, so that "本月" is right also after the month has ended.
 */
export function periodOf<Key extends string>(period: string, key: Key) {
  const name = getDate(period).time1 ? period : ''
  return { [`${key}1`]: name, [`${key}2`]: name } as Record<`${Key}1` | `${Key}2`, string>
}

/** Puts the first and last day into a filter where it names a period. */
export function resolvePeriods(query: object): Record<string, unknown> {
  const dayOf = (key: string, value: unknown) => getDate(String(value))[`time${key.slice(-1)}` as keyof DateRange]
  return Object.fromEntries(Object.entries(query).map(([key, value]) => [key, dayOf(key, value) ?? value]))
}

/**
 * The name of the period in which a list's business dates lie. Days that the user has chosen have none. Dates of creation
 * and change don't count: their keys end with "DateTime". Some lists send no days, and the name as `Type` or `TimeLimit`.
 */
export function periodIn({ TimeLimit = '', Type = '', ...query }) {
  const days = Object.entries<string>(query).find(([key]) => key.endsWith('Date1'))?.[1] ?? (Type || TimeLimit)
  // beside this month's days, `TimeLimit` holds
  const name = (days === '本月' && TimeLimit) || days
  return getDate(name).time1 ? name : ''
}

/** Removes empty dates from a filter. Some lists don't accept '' there. */
export const withoutOpenEnds = (query: object) =>
  Object.fromEntries(Object.entries(query).filter(([key, day]) => day || !/Date(Time)?[12]$/.test(key)))

/** How long ago this was, in its largest unit. No screen uses it at present. */
export function friendlyDate(time: number) {
  const seconds = Math.floor((Date.now() - time) / 1000)
  const units: [seconds: number, text: string][] = [
    [360 * 86400, '年前'],
    [30 * 86400, '月前'],
    [86400, '天前'],
    [3600, '小时前'],
    [60, '分钟前'],
  ]
  const unit = units.find(([size]) => seconds >= size)
  return unit ? `${Math.floor(seconds / unit[0])} ${unit[1]}` : `${seconds || 1} 秒前`
}
