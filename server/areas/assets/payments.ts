import { isKnown, refuseIf } from '../../frame/checks'
import type { Ask, Company, Facts, Row } from '../../frame/company'
import { sum } from '../../frame/records'
import { sourceOf, type Head } from '../../frame/reviewed'
import { usualAccount } from './masterData'

export interface Paid {
  accounts: { accountid: number; amount: number }[]
}

export function readPayments(company: Company, ask: Ask): Paid {
  const sent = (ask.sent as Partial<Paid>).accounts ?? []
  const accounts = sent.map(({ accountid, amount }) => ({ accountid: Number(accountid), amount: sum([amount]) }))
  refuseIf(
    [accounts.some(({ accountid }) => !isKnown(company.accounts, accountid)), '请选择结算账户'],
    [accounts.some(({ amount }) => !(amount >= 0)), '金额格式错误'],
  )
  return { accounts }
}

export const shownPayments = (company: Company, { accounts }: Paid) =>
  accounts.map((line, i) => ({
    ...line,
    id: i + 1,
    accountname: company.accounts.rows.find(({ id }) => id === line.accountid)?.name ?? '',
  }))

export const paymentFacts = (type: string, bills: (Paid & Head & Row)[]): Facts['money'][] =>
  bills.flatMap((bill) =>
    bill.accounts.map(({ accountid, amount }, i) => ({
      ...sourceOf('fa', type, bill),
      lineid: i + 1,
      accountid,
      amount: -amount,
    })),
  )

export const demoPayment = (company: Company, amount: number): Paid => ({
  accounts: [{ accountid: usualAccount(company)!.id, amount }],
})
