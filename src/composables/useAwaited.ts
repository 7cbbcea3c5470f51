import { inject, onBeforeUnmount } from 'vue'
import { insist } from '@/util/insist'
import { aloud } from '@/util/request'
import { formFields } from './formChecks'

/**
 * For a field that starts with what the service says. While that is on its way and the field `lacks` it, the form isn't
 * sent. The returned function reads it.
 */
export function useAwaited(field: { label: string }, lacks: () => boolean) {
  let awaited = 0
  const fault = () => (awaited && lacks() ? `${field.label}尚未加载，请稍候` : undefined)
  const form = inject(formFields, undefined)
  form?.add(fault)
  onBeforeUnmount(() => form?.delete(fault))
  return function read<Answer>(quiet: () => Promise<Answer>) {
    awaited++
    return aloud(insist(quiet)).finally(() => awaited--)
  }
}
