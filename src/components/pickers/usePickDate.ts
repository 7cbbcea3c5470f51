import { usePick } from '@/composables/usePick'

/** How fine a date is chosen, and how it is then written. */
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
  /** Offers "清空", which hands back "". */
  mayBeEmpty?: boolean
}

/** Opens the date picker, whose wheels are fetched only then. */
export function usePickDate() {
  const pick = usePick()
  return async (wish: DateWish) => pick((await import('./DatePicker.vue')).default, wish)
}
