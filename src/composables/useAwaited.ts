import { inject, onBeforeUnmount } from 'vue'
import { formWaits } from './formChecks'

/**
 * For a field that starts with what the service says. The returned function takes the answer that is on its way: until it
 * is there, a form whose field still `lacks` it isn't sent.
 */
export function useAwaited(field: { label: string }, lacks: () => boolean) {
  let awaited = 0
  const fault = () => (awaited && lacks() ? `${field.label}尚未加载，请稍候` : undefined)
  const form = inject(formWaits, undefined)
  form?.add(fault)
  onBeforeUnmount(() => form?.delete(fault))
  return function holdBack<Answer>(answer: Promise<Answer>) {
    awaited++
    return answer.finally(() => awaited--)
  }
}
