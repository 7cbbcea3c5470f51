import { shallowRef, watch } from 'vue'
import { insist } from '@/util/insist'
import { ajaxawait, type RequestOptions } from '@/util/request'

/**
 * Asks the service again whenever the request changes. Until the answer has come, the value is undefined. If it is refused,
 * the value is null.
 */
export function useLookup<Answer>(request: () => RequestOptions) {
  const answer = shallowRef<Answer | null>()
  watch(
    () => JSON.stringify(request()),
    async (_now, _before, onOvertaken) => {
      let latest = true
      onOvertaken(() => (latest = false))
      answer.value = undefined
      const asked = { ...request(), quiet: true }
      const said = await insist(async () => (latest ? ajaxawait<Answer>(asked) : null)).catch(() => null)
      if (latest) answer.value = said ?? null
    },
    { immediate: true },
  )
  return answer
}
