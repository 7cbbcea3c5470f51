import type { FormRule } from '@/util/form'
import { ajaxawait } from '@/util/request'
import { useForm } from '@/composables/useForm'
import { useLeave } from '@/composables/useLeave'

/** The "保存" of a master record's form: posts it, says so and leaves. */
export function useSave(url: string, body: () => object, rules: FormRule[]) {
  const leave = useLeave()
  return useForm({
    body,
    rules: () => rules,
    async send(data) {
      await ajaxawait({ url, data })
      await leave('提交成功')
    },
  })
}
