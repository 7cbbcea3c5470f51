import type { FormRule } from '@/util/form'
import { ajaxawait } from '@/util/request'
import { useForm } from './useForm'
import { useLeave } from './useLeave'

/** The usual form: it is posted to one address, says that it is done, and closes. */
export function useSave<Body extends object>(form: {
  url: string
  /** What the rules test. It is also what is posted, unless `sent` makes another body. */
  body: () => Body
  sent?: (body: Body) => object | Promise<object>
  rules?: (body: Body) => FormRule<keyof Body>[]
  may?: () => Promise<boolean>
  /** The toast: "保存成功". */
  done: string
}) {
  const leave = useLeave()
  return useForm({
    body: form.body,
    rules: form.rules,
    may: form.may,
    async send(body) {
      await ajaxawait({ url: form.url, data: (await form.sent?.(body)) ?? body, stores: true })
      await leave(form.done)
    },
  })
}
