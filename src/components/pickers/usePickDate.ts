import { underCover } from '@/platform/dialogs'
import { usePick } from '@/composables/usePick'

/** What is chosen, from a year to a minute, and its format. */
export const dateFormats = {
  year: 'YYYY',
  month: 'YYYY-MM',
  day: 'YYYY-MM-DD',
  minute: 'YYYY-MM-DD HH:mm',
  second: 'YYYY-MM-DD HH:mm:ss',
}
export type Grain = keyof typeof dateFormats

export interface DateWish {
  title: string
  start?: string
  grain?: Grain
  from?: string
  to?: string
  /** There is a button "清空", which gives "". */
  mayBeEmpty?: boolean
}

/** Opens the date picker. Its code is fetched only then. */
export function usePickDate() {
  const pick = usePick()
  return async (wish: DateWish) => {
    const picker = await underCover(import('./DatePicker.vue'))
    return picker && pick(picker.default, wish)
  }
}
