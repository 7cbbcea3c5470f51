import { usePick } from '@/composables/usePick'

export interface DateWish {
  title: string
  start?: string
  grain?: 'day' | 'minute' | 'month'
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
