import { reactive } from 'vue'
import { numbered, rowRules, type FormRule } from '@/util/form'
import { suggest } from '@/util/suggest'
import { useFollowedTotal } from '@/composables/useFollowedTotal'
import { defaultAccount } from './proposals'

export interface AccountLine {
  accountid: number
  accountname: string
  amount: string | number
}
export const emptyAccount = (): AccountLine => ({ accountid: 0, accountname: '', amount: '' })

/**
 * Puts the module's default account into these lines as soon as it is known. What comes back is for `AccountLines`, which
 * starts further lines with it.
 */
export function startOnDefault(api: string, lines: AccountLine[]) {
  const account = reactive({ accountid: 0, accountname: '' })
  const known = defaultAccount(api)
  for (const line of [account, ...lines]) void suggest(line, known)
  return account
}

/** The rules read the copies `accountid0`, `amount0` … beside the lines. */
export const accountRules = (lines: AccountLine[]) =>
  rowRules(lines, numbered('结算账户'), (i, label): FormRule[] => [
    [`accountid${i}`, 'chosen', `请选择${label}的账户选项`],
    [`amount${i}`, 'notnull', `${label}金额不能为空`],
    [`amount${i}`, 'Decimal', `${label}金额格式错误`],
  ])

/** A single account line pays the total, as long as no other amount is stored or typed beside that. */
export const followTotal = ({
  accounts,
  ...rest
}: Omit<Parameters<typeof useFollowedTotal>[0], 'holder'> & { accounts: () => AccountLine[] }) =>
  useFollowedTotal({ ...rest, holder: () => (accounts().length === 1 ? accounts()[0] : undefined) })
