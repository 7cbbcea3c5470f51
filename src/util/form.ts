import { isMobile, isNumber } from './numbers'

export type CheckType = 'notnull' | 'chosen' | 'pint' | 'int' | 'Decimal' | 'betweenF' | 'string' | 'phoneno' | 'email'
/** `Field` is what the body has. In a list that is declared apart from its form, only `checkRules` finds a wrong name. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- it has to fit every body
export type FormRule<Field = any> = [name: Field, checkType: CheckType, errorMsg: string, checkRule?: string]

/** Blanks alone are nothing. */
const given = (value: unknown) => (Array.isArray(value) ? value.length > 0 : String(value ?? '').trim() !== '')
const within = (length: number, range?: string) => {
  const [least, most] = (range ?? '').split(',').map((end) => parseInt(end, 10))
  return length >= (least || 0) && length <= (most || Infinity)
}

/** "chosen" is "notnull" for ids, where 0 means that nothing is chosen. */
const checks: Record<CheckType, (value: unknown, text: string, rule?: string) => boolean> = {
  notnull: (value) => given(value),
  chosen: (value) => given(value) && Number(value) !== 0,
  pint: (_, text) => /^\d+$/.test(text) && Number(text) > 0,
  int: (_, text, rule) => /^\d*$/.test(text) && within(text.length, rule),
  Decimal: (_, text) => isNumber(text),
  betweenF: (_, text) => isNumber(text),
  string: (_, text, rule) => within([...text].length, rule),
  phoneno: (_, text) => isMobile(text),
  email: (_, text) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text),
}

/** The message of the first rule that the record breaks. */
export function checkRules<Body extends object>(body: Body, rules: FormRule<keyof Body>[]) {
  for (const [name] of rules)
    if (name && !(name in body)) console.error(`A rule checks "${String(name)}", which the body lacks`)
  return rules.find(([name, type, , rule]) => !checks[type](body[name], String(body[name] ?? '').trim(), rule))?.[2]
}

/** Copies of row fields under field + position: the rules test them and the server gets them beside the rows. */
export function rowCopies<Row extends object>(rows: Row[], ...keys: (keyof Row & string)[]): Record<string, unknown> {
  return Object.fromEntries(rows.flatMap((row, i) => keys.map((key) => [key + i, row[key]])))
}
/** The rules of each row in turn; `label` names the row in the messages. */
export function rowRules(
  rows: object[],
  label: (i: number) => string,
  rules: (i: number, label: string) => FormRule[],
) {
  return rows.flatMap((_, i) => rules(i, label(i)))
}
export const numbered = (word: string) => (i: number) => (i ? word + (i + 1) : word)
