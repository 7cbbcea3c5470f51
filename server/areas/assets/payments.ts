/*
 * Reads the payment lines of a document from a request and prepares them for display. Both
 * functions look accounts up in the same master table, so an id accepted on reading has a name on
 * showing.
 */
import { isKnown, refuseIf } from '../../frame/checks'
import type { Ask } from '../../frame/company'
import { sum } from '../../frame/records'
import type { MasterData } from './masterData'

export interface Paid {
  accounts: { accountid: number; amount: number }[]
}

/**
 * A request without accounts gives an empty list, and an amount of zero is accepted. The negated
 * comparison also refuses NaN, which `amount < 0` would let through.
 */
export function readPayments(known: MasterData['accounts'], ask: Ask): Paid {
  const sent = (ask.sent as Partial<Paid>).accounts ?? []
  const accounts = sent.map(({ accountid, amount }) => ({ accountid: Number(accountid), amount: sum([amount]) }))
  refuseIf(
    [accounts.some(({ accountid }) => !isKnown(known, accountid)), '请选择结算账户'],
    [accounts.some(({ amount }) => !(amount >= 0)), '金额格式错误'],
  )
  return { accounts }
}

export const shownPayments = (known: MasterData['accounts'], { accounts }: Paid) =>
  accounts.map((line, i) => ({ ...line, id: i + 1, accountname: known.get(line.accountid).name }))
