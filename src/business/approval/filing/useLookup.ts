import { shallowRef, watch } from 'vue'
import { ajaxawait, type RequestOptions } from '@/util/request'

/** What the service says about the form as it is now. After a change nothing is known until its own answer is there. */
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
