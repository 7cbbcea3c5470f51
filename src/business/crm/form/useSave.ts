import { shallowRef } from 'vue'
import type { FormRule } from '@/util/form'
import { readOptions, type Option, type Source } from '@/util/options'
import { ajaxawait } from '@/util/request'
import { useForm } from '@/composables/useForm'
import { useLeave } from '@/composables/useLeave'
import { nextNumber } from '../../document/proposals'

/** A form that is posted to one address, says that it was saved, and closes. */
export function useSave<Body extends object>(form: {
  url: string
  /** What the rules test. It is also what is posted, unless `sent` makes another body. */
  body: () => Body
  sent?: (body: Body) => object
  rules: (body: Body) => FormRule[]
  done?: string
}) {
  const leave = useLeave()
  return useForm({
    body: form.body,
    rules: form.rules,
    async send(body) {
      await ajaxawait({ url: form.url, data: form.sent?.(body) ?? body })
      await leave(form.done ?? '保存成功')
    },
  })
}

/** Does any of them hold more than blanks? The id 0 is nothing. */
export const anyGiven = (...values: (string | number | null | undefined)[]) =>
  values.some((value) => !!value && String(value).trim())

export const proposedNumber = async () => ({ Number: (await nextNumber('客户')) ?? '' })

/** The entries for a field that starts on the first of them. Until they are there, the field asks by itself. */
export function useFirstEntry(url: string, take: (first: Option) => void) {
  const from = shallowRef<Source>(url)
  void readOptions(url).then((entries) => {
    from.value = entries
    if (entries.length) take(entries[0])
  })
  return from
}

/** A rule that only some of a form's uses have. */
export const ruleIf = (holds: boolean, ...rules: FormRule[]) => (holds ? rules : [])
