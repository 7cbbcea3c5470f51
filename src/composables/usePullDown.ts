import { ref, type Ref } from 'vue'

const enough = 64

/** The user drags the top of a scrolled area down and lets go. The pull stays in sight until the run has ended. */
export function usePullDown(area: Readonly<Ref<HTMLElement | null>>, run: () => unknown) {
  const pull = ref(0)
  const running = ref(false)
  let from: Touch | undefined

  const start = (event: TouchEvent) => {
    from = !running.value && area.value!.scrollTop <= 0 ? event.touches[0] : undefined
  }
  const drag = (event: TouchEvent) => {
    if (from === undefined) return
    const way = event.touches[0].clientY - from.clientY
    const sideways = Math.abs(event.touches[0].clientX - from.clientX)
    if (way <= sideways && !pull.value) from = undefined
    else pull.value = Math.min(Math.max(way, 0) / 2, enough * 1.5)
  }
  const end = async () => {
    from = undefined
    if (running.value) return
    if (pull.value >= enough) {
      pull.value = enough
      running.value = true
      await Promise.resolve(run()).finally(() => {
        running.value = false
        pull.value = 0
      })
    }
    pull.value = 0
  }
  return { pull, running, start, drag, end }
}
