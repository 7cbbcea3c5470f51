import { reactive, watch } from 'vue'
import { confirm } from '@/platform/dialogs'
import { numbered, rowRules, type FormRule } from '@/util/form'
import { suggest } from '@/util/suggest'
import { readDefault } from './proposals'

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
  const known = readDefault(`${api}/Account/GetDefault`).then(({ id, name }) => ({ accountid: id, accountname: name }))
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
 * Asks the user before more is paid than the total. `what` begins with "实收" or "实付". A surplus settles none of the
 * partner's other debts: they are collected or paid on pages of their own. The total of a credit note is negative, but who
 * pays nothing pays no surplus.
 */
export async function mayPay(what: string, { paid, total, debts }: { paid: number; total: number; debts: boolean }) {
  if (paid <= Math.max(0, total)) return true
  return confirm(`${what}大于合计金额，${debts ? `原有欠款请另行${what[1]}款，` : ''}是否继续？`)
}

/**
 * A single account follows the total if its amount equalled it when it was typed or read. Any other amount stays, as does
 * an emptied box. An empty line that is added or removed changes nothing.
 */
export function followTotal({
  accounts,
  total,
  isReturn = false,
}: {
  accounts: () => AccountLine[]
  /** Empty while there is nothing yet that could be paid. */
  total: () => number | ''
  /** An account that remains, or that comes from another order, takes the total. */
  isReturn?: boolean
}) {
  /** What is filled in. Several amounts, "600+300", are no number, and so never the total. */
  const paid = () =>
    accounts()
      .map(({ amount }) => String(amount ?? ''))
      .filter(Boolean)
      .join('+')
  const isTotal = () => (paid() && Number(paid())) === total()
  let follows = !paid() || isTotal()

  watch(
    [paid, accounts],
    ([now, lines], [before, former]) => {
      if (now !== before) follows = isTotal() || (isReturn && lines !== former)
    },
    // the total may change a moment later
    { flush: 'sync' },
  )
  watch(
    [() => (accounts().length === 1 ? accounts()[0] : undefined), total],
    ([single, now]) => {
      if (single && follows) single.amount = now
    },
    // a stored amount stays as it is until something changes
    { immediate: !paid() },
  )
}
