import { shallowRef, watch } from 'vue'
import { ajaxawait, type RequestOptions } from '@/util/request'

/** Asks the service again whenever the request changes. Until the answer has come, the value is undefined. */
export function useLookup<Answer>(request: () => RequestOptions) {
  const answer = shallowRef<Answer>()
  watch(
    () => JSON.stringify(request()),
    async (_now, _before, onOvertaken) => {
      let latest = true
      onOvertaken(() => (latest = false))
      answer.value = undefined
      const said = await ajaxawait<Answer>(request())
      if (latest) answer.value = said
    },
    { immediate: true },
  )
  return answer
}
