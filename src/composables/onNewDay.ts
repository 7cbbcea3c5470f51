import { onPageShow } from '@/platform/pages'
import { today } from '@/util/date'

/** For what is read once and names a period: shown again on another day, "本周" may be another week. */
export function onNewDay(read: () => unknown) {
  let day = today()
  onPageShow(() => {
    if (day === today()) return
    day = today()
    void read()
  })
}
