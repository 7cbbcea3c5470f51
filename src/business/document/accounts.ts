import { reactive, watch } from 'vue'
import { numbered, rowRules, type FormRule } from '@/util/form'
import { isNumber, tidyNumber, toFloat } from '@/util/numbers'
import { suggest } from '@/util/suggest'
import { defaultAccount } from './proposals'

export interface AccountLine {
  accountid: number
  accountname: string
  amount: string | number
}
export const emptyAccount = (): AccountLine => ({ accountid: 0, accountname: '', amount: '' })

/**
 * Puts the module's default account into these lines as soon as it is known. Give the returned account to `AccountLines`,
 * which puts it into new lines.
 */
export function startOnDefault(api: string, lines: AccountLine[]) {
  const account = reactive({ accountid: 0, accountname: '' })
  const known = defaultAccount(api)
  for (const line of [account, ...lines]) void suggest(line, known)
  return account
}

/** The rules for the account lines of a form. They check the body's `accountid0`, `amount0` and so on. */
export const accountRules = (lines: AccountLine[]) =>
  rowRules(lines, numbered('结算账户'), (i, label): FormRule[] => [
    [`accountid${i}`, 'chosen', `请选择${label}的账户选项`],
    [`amount${i}`, 'notnull', `${label}金额不能为空`],
    [`amount${i}`, 'Decimal', `${label}金额格式错误`],
  ])

/**
 * A single account pays the total, until another amount is typed or stored there: that one is the user's own and stays,
 * whatever the total does. With several accounts nothing follows.
 */
export function followTotal({
  accounts,
  total,
  source = () => undefined,
}: {
  accounts: () => AccountLine[]
  total: () => number | ''
  /** The document that the accounts are taken from, such as the order of a return. Another one replaces them all. */
  source?: () => unknown
}) {
  const single = () => (accounts().length === 1 ? accounts()[0] : undefined)
  const isOther = (amount: unknown) => isNumber(tidyNumber(String(amount))) && toFloat(amount) !== total()
  /** The amount of the single account is the user's own. */
  let isOwn = isOther(single()?.amount)

  // the total may change a moment later, so a typed amount is compared with it at once
  const atOnce = { flush: 'sync' } as const
  watch(
    [single, () => single()?.amount],
    ([line, amount], [former]) => {
      if (line === former) isOwn = isOther(amount)
    },
    atOnce,
  )
  watch(source, () => (isOwn = false), atOnce)
  watch(
    [source, single, total],
    ([, line, now]) => {
      if (line && !isOwn) line.amount = now
    },
    // a stored amount stays as it is until something changes
    { immediate: single()?.amount === '' },
  )
}
