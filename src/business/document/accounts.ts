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
