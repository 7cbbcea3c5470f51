import { computed, onScopeDispose, shallowRef, watch } from 'vue'
import { system } from '@/platform/device'
import { onNetworkChange } from '@/platform/network'
import { onPageShow } from '@/platform/pages'
import { useRecord } from '@/composables/useRecord'
import { flagsOf } from '../shifts'
import { readDay, serverNow } from './day'
import { expressSigns } from './express'
import { makeWhereabouts } from './whereabouts'

export type Today = ReturnType<typeof useDay>

/** It outlives the page: where no position can be found at the desk, the one from the entrance counts. */
const where = makeWhereabouts()

/** Today's shifts, the present time, and where the phone is. */
export function useDay() {
  const loaded = useRecord(readDay)
  const { record: day } = loaded
  const look = (options?: { ask: boolean }) => day.value && where.refresh(day.value, options)

  const now = shallowRef(serverNow())
  let clock: ReturnType<typeof setInterval> | undefined
  let ticks = 0
  const stopClock = () => clearInterval(clock)
  function tick() {
    const before = now.value
    now.value = serverNow(day.value)
    if (!now.value.isSame(before, 'day')) void loaded.load()
    else if (++ticks % 5 === 0) void look()
  }
  watch(day, (_, former) => {
    stopClock()
    now.value = serverNow(day.value)
    clock = setInterval(tick, 1000)
    void look({ ask: !former })
  })
  onScopeDispose(stopClock)
  onScopeDispose(onNetworkChange(() => look()))
  // Who has just unlocked the phone may tap before the day has been read. Many browsers don't say that they may find the
  // position: they look for it at each return, as at the opening. Their question may hide the page. When it shows again,
  // they have just answered, and asking anew would never end.
  onPageShow(() => look({ ask: system === 'web' && !where.hasJustAnswered() }))
  onPageShow(loaded.load)
  watch(expressSigns, loaded.load)

  const flags = computed(() => (day.value ? flagsOf(day.value, now.value) : []))
  return { loaded, day, now, flags, where, look, stopClock }
}
