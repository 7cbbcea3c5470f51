import { computed, watch } from 'vue'
import { numbered, rowRules, type FormRule } from '@/util/form'

export interface AccountLine {
  accountid: number
  accountname: string
  amount: string | number
}
/** The rules read the copies `accountid0`, `amount0` … beside the lines. */
export const accountRules = (lines: AccountLine[]) =>
  rowRules(lines, numbered('结算账户'), (i, label): FormRule[] => [
    [`accountid${i}`, 'chosen', `请选择${label}的账户选项`],
    [`amount${i}`, 'notnull', `${label}金额不能为空`],
    [`amount${i}`, 'Decimal', `${label}金额格式错误`],
  ])

/**
 * A single account line takes over the total whenever that changes, and only then: a stored document that was paid in
 * part stays so while lines are added and removed again.
 */
export function followTotal({
  accounts,
  total,
  alsoOn = () => undefined,
}: {
  accounts: () => AccountLine[]
  total: () => number | string
  /** For a new document: what else sets the line back to the total, such as the number of lines. */
  alsoOn?: () => unknown
}) {
  watch([computed(total), computed(alsoOn)], () => {
    const lines = accounts()
    if (lines.length === 1) lines[0].amount = total()
  })
}
