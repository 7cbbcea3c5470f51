import { computed, onScopeDispose, ref } from 'vue'

/** Seconds until something may be asked for again. It ends with its page. */
export function useCountdown(from = 60) {
  const seconds = ref(0)
  let clock: ReturnType<typeof setInterval>
  const stop = () => clearInterval(clock)
  onScopeDispose(stop)
  return {
    seconds,
    /** On the button that asks for a code. */
    label: computed(() => (seconds.value ? `${seconds.value}秒后重发` : '获取验证码')),
    start: () => {
      stop()
      seconds.value = from
      clock = setInterval(() => {
        if (--seconds.value <= 0) stop()
      }, 1000)
    },
  }
}
