import dayjs from 'dayjs'
import { getDate } from '../../../src/util/date'
import type { Side } from '../../data/debts'
import { refuseIf } from '../../frame/checks'
import type { Ask, Company } from '../../frame/company'
import { inPeriod, sum, within } from '../../frame/records'

/** The two books that keep money, and the module whose rights guard each. */
export const modules = { fs: '记账', psi: '进销存' } as const
export type MoneyBook = keyof typeof modules

/** An amount as the service writes it. */
export const yuan = (amount: number) => (amount || 0).toFixed(2)

/** The amount under that key, in whole cents; refuses what is no number, or below zero. Empty is 0. */
export function amountOf(ask: Ask, key: string) {
  const amount = sum([ask.text(key)])
  refuseIf([amount < 0, '金额格式错误'])
  return amount
}

export const partnerName = (company: Company, side: Side, id: number) =>
  company[`${side}s`].rows.find((row) => row.id === id)?.name ?? ''
export const accountName = ({ accounts }: Company, id?: number) =>
  accounts.rows.find((row) => row.id === id)?.name ?? ''

/** Days other than this month's hold over `TimeLimit`, which the app sends beside its own default days. */
export function askedDays(company: Company, ask: Ask, key: string) {
  const [from, to] = [ask.text(`${key}1`), ask.text(`${key}2`)]
  const { time1, time2 } = getDate('本月', dayjs(company.world.now()))
  if (ask.text('timelimit') && from === time1 && to === time2) return inPeriod(company, ask.text('timelimit'))
  return (day: string) => within(day, from, to)
}

export const latestFirst = (a: { date: string; id: number }, b: { date: string; id: number }) =>
  b.date.localeCompare(a.date) || b.id - a.id
