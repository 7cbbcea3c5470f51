import { onPageShow } from '@/platform/pages'
import { today } from '@/util/date'

/** For what is read only once: shown again on another day, it has news, and its "本周" may be another week. */
export function onNewDay(read: () => unknown) {
  let day = today()
  onPageShow(() => {
    if (day === today()) return
    day = today()
    void read()
  })
}
