import dayjs, { type Dayjs } from 'dayjs'

/** A week runs from Monday to Sunday. */
export const mondayOf = (day: Dayjs) => day.startOf('day').subtract((day.day() + 6) % 7, 'day')

export const weekText = (day: string) => {
  const monday = mondayOf(dayjs(day))
  return `${monday.format('YYYY/MM/DD')}~${monday.add(6, 'day').format('YYYY/MM/DD')}`
}

/** The kinds of report. `grain` says what the user chooses, and `written` gives the date as the service wants it. */
export const reportPeriods = [
  { label: '日报', ReportType: '日报告', grain: 'day', written: (day: Dayjs) => day.format('YYYY年MM月DD日') },
  {
    label: '周报',
    ReportType: '周报告',
    grain: 'week',
    written: (day: Dayjs) => mondayOf(day).format('YYYY年MM月DD日'),
  },
  { label: '月报', ReportType: '月报告', grain: 'month', written: (day: Dayjs) => day.format('YYYY年MM月') },
] as const
