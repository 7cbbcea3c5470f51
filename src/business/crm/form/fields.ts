import { shallowRef } from 'vue'
import type { FormRule } from '@/util/form'
import { readOptions, type Option, type Source } from '@/util/options'

/** Whether one of the values isn't empty. Blanks and the id 0 count as empty. */
export const anyGiven = (...values: (string | number | null | undefined)[]) =>
  values.some((value) => !!value && String(value).trim())

/** Reads the entries of a field that starts with the first one. Until they have come, the result is their address. */
export function useFirstEntry(url: string, take: (first: Option) => void) {
  const from = shallowRef<Source>(url)
  void readOptions(url).then((entries) => {
    from.value = entries
    if (entries.length) take(entries[0])
  })
  return from
}

/** The rules if `holds` is true, otherwise none. */
export const ruleIf = <Field extends string>(holds: boolean, ...rules: FormRule<Field>[]) => (holds ? rules : [])
