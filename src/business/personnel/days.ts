import dayjs, { type ConfigType } from 'dayjs'

/** The weekday, such as "星期一". Empty if the text is no date. */
export function weekday(date: ConfigType) {
  const day = dayjs(date ?? null)
  return day.isValid() ? `星期${'日一二三四五六'[day.day()]}` : ''
}
/** "2026年5月12日 星期二" */
export const longDay = (date: ConfigType) => weekday(date) && `${dayjs(date).format('YYYY年M月D日')} ${weekday(date)}`

export const thisMonth = () => dayjs().format('YYYY-MM')
