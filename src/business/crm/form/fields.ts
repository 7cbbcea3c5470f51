import { shallowRef } from 'vue'
import type { FormRule } from '@/util/form'
import { readOptions, type Option, type Source } from '@/util/options'

/** Does any of them hold more than blanks? The id 0 is nothing. */
export const anyGiven = (...values: (string | number | null | undefined)[]) =>
  values.some((value) => !!value && String(value).trim())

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
export const ruleIf = <Field extends string>(holds: boolean, ...rules: FormRule<Field>[]) => (holds ? rules : [])
