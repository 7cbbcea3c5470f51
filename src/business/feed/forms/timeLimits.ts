import dayjs from 'dayjs'

/** How many days an announcement or a ballot stays open. With 0 the user chooses the last day. */
export const timeLimits = [
  { label: '1天', value: 1 },
  { label: '2天', value: 2 },
  { label: '3天', value: 3 },
  { label: '1周', value: 7 },
  { label: '2周', value: 14 },
  { label: '自定义', value: 0 },
]
export const inDays = (days: number) => dayjs().add(days, 'day').format('YYYY-MM-DD')
