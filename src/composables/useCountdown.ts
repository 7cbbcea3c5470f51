import { computed, onScopeDispose, ref } from 'vue'

/** Counts down the minute until a code may be asked for again. It ends with its page. */
export function useCountdown() {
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
      seconds.value = 60
      clock = setInterval(() => {
        if (--seconds.value <= 0) stop()
      }, 1000)
    },
  }
}
