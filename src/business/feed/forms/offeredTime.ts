import dayjs from 'dayjs'
import { computed, onScopeDispose, ref } from 'vue'

export const nextFullHour = () => dayjs().add(1, 'hour').format('YYYY-MM-DD HH:00')

/** A field of a form: the time that is offered, which moves on with the clock until the user chooses another. */
export function useOfferedTime(offer: () => string) {
  const offered = ref(offer())
  const clock = setInterval(() => (offered.value = offer()), 1000)
  onScopeDispose(() => clearInterval(clock))
  const chosen = ref('')
  return computed({ get: () => chosen.value || offered.value, set: (time) => (chosen.value = time) })
}
