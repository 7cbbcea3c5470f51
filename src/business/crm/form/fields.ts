import type { FormRule } from '@/util/form'

/** Whether one of the values isn't empty. Blanks and the id 0 count as empty. */
export const anyGiven = (...values: (string | number | null | undefined)[]) =>
  values.some((value) => !!value && String(value).trim())

/** The rules if `holds` is true, otherwise none. */
export const ruleIf = <Field extends string>(holds: boolean, ...rules: FormRule<Field>[]) => (holds ? rules : [])
