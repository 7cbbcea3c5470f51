/*
 * Serves bookkeeping's income and its expense entries from one implementation, with `kinds`
 * supplying the names, sign and settings that differ. A request passes through `read`, which
 * shapes and checks it, into the reviewed table; party names and sums are worked out from the
 * stored entry whenever a list or view is answered. Booked entries are told on as facts: `money`
 * for each account line and `debt` for each entry.
 */
import { refuseIfSettled } from '../../data/debts'
import { isAsked, isKnown, refuseIf } from '../../frame/checks'
import type { Area, Ask, Company } from '../../frame/company'
import { sum } from '../../frame/records'
import { reviewedTable, sourceOf, usualCodes } from '../../frame/reviewed'
import { liesUnder } from '../../frame/tree'
import { demoEntries, demoWages } from './demo'

export type Kind = keyof typeof kinds
/**
 * `relationid` is a customer's id for income and a supplier's for expense, so it means nothing
 * without the kind.
 */
export interface Entry {
  relationid: number
  detail: { projectid: number; projectname: string; projectamount: number; projectremark: string }[]
  accounts: { accountid: number; amount: number }[]
}
/**
 * Detail lines give what the entry is worth, account lines what was paid on it. Nothing here makes
 * them equal: 500 in detail with 300 over the accounts tells a debt of amount 500 and paid 300.
 */
const totalOf = ({ detail }: Entry) => sum(detail.map((line) => line.projectamount))
const paidOf = ({ accounts }: Entry) => sum(accounts.map((line) => line.amount))

// prettier-ignore
const kinds = {
  income:  { entity: 'IncomeDaily', type: '收入管理', partner: 'customer', noun: '客户',   sign: 1,  waits: 'incomestatus', tells: 600, message: '新增了一笔收入' },
  expense: { entity: 'PayDaily',    type: '支出管理', partner: 'supplier', noun: '供应商', sign: -1, waits: 'paystatus',    tells: 601, message: '登记了一笔支出' },
} as const

/** Bookkeeping's entries of income or of expense. */
export function entries(company: Company, kind: Kind) {
  const { entity, type, partner, noun, sign, waits, tells, message } = kinds[kind]
  const { accounts, subjects } = company
  // The word in `partner` makes this table's name, the request field such as `customerid` and the
  // key in `uses`, so its spelling ties all three together.
  const partners = company[`${partner}s`]
  const partnerOf = ({ relationid }: Entry) => partners.rows.find(({ id }) => id === relationid)?.name ?? ''

  function read(ask: Ask): Entry {
    const sent = ask.sent as Partial<Entry>
    // A list that was not sent becomes empty, so the checks below refuse it instead of `map`
    // failing. `id` stands after the spread, so the position from 1 replaces an id that was sent.
    const entry = {
      relationid: ask.int(`${partner}id`),
      detail: (sent.detail ?? []).map((line, i) => ({ ...line, id: i + 1, projectamount: sum([line.projectamount]) })),
      accounts: (sent.accounts ?? []).map((line, i) => ({ ...line, id: i + 1, amount: sum([line.amount]) })),
    }
    // Empty lists are tested apart because `every` is true of no lines.
    refuseIf(
      [!isKnown(partners, entry.relationid), `请选择${noun}`],
      [!entry.detail.length || !entry.detail.every((line) => isKnown(subjects, line.projectid)), '请选择科目'],
      [!entry.accounts.length || !entry.accounts.every((line) => isKnown(accounts, line.accountid)), '请选择结算账户'],
    )
    return entry
  }
  const table = reviewedTable<Entry>(company, {
    right: `记账.${type}`,
    setting: { book: 'fs', key: waits },
    notice: { type: tells, text: (entry) => `${message}：${partnerOf(entry)}，请审核` },
    read,
    beforeVoid: ({ id }) => refuseIfSettled(company, 'fs', partner, id),
    demo: () => demoEntries(company, kind),
  })

  return {
    routes: {
      [`POST FS/${entity}/list`]: table.list({
        states: { key: 'status', codes: usualCodes },
        search: (entry) => [partnerOf(entry)],
        // One detail line under the asked subject is enough for the entry to be found, and the
        // account filter is offered the ids of all its account lines.
        where: (entry, ask) =>
          isAsked(ask, 'relationid', entry.relationid) &&
          isAsked(ask, 'accountid', ...entry.accounts.map(({ accountid }) => accountid)) &&
          entry.detail.some(({ projectid }) => liesUnder(subjects, projectid, ask.int('projectids'))),
        // `projects` keeps the last part of each subject's path and drops repeats: lines named
        // `办公/纸张` and `耗材/纸张` show a single `纸张`.
        row: (entry) => ({
          id: entry.id,
          number: entry.number,
          statename: entry.state,
          projects: [...new Set(entry.detail.map(({ projectname }) => projectname.split('/').at(-1)))].join('、'),
          ispc: entry.ispc,
          relationname: partnerOf(entry),
          servicedate: entry.servicedate,
          payamount: paidOf(entry),
        }),
      }),
      [`GET fs/${entity}/views`]: table.view((entry) => ({
        data: {
          ...table.shown(entry),
          relationname: partnerOf(entry),
          accounts: entry.accounts.map((line) => ({ ...line, accountname: accounts.get(line.accountid).name })),
          totalamount: totalOf(entry),
          payamount: paidOf(entry),
        },
      })),
      [`POST fs/${entity}/create`]: table.create,
      [`POST fs/${entity}/Edit`]: table.edit,
      [`POST fs/${entity}/Examine`]: table.examine('ids'),
      [`POST fs/${entity}/RejectHandle`]: table.reject('id'),
      [`POST fs/${entity}/ToVoid`]: table.tovoid('ids'),
    },
    facts: {
      // An entry paid from two accounts gives two movements, with `lineid` 1 and 2. The sign makes
      // an expense line of 80 count as -80, so movements can simply be added up.
      money: () =>
        table.booked().flatMap((entry) =>
          entry.accounts.map(({ accountid, amount }, i) => ({
            ...sourceOf('fs', type, entry),
            lineid: i + 1,
            accountid,
            amount: sign * amount,
            partnerid: entry.relationid,
            partnername: partnerOf(entry),
          })),
        ),
      // Amounts keep their stored sign for both kinds here; `partner` tells which side owes.
      debt: () =>
        table.booked().map((entry) => ({
          ...sourceOf('fs', type, entry),
          partner,
          partnerid: entry.relationid,
          amount: totalOf(entry),
          paid: paidOf(entry),
        })),
    },
    // Goes over the table's rows and not just the booked ones, so an entry that is not booked
    // still counts as using its accounts, subjects and partner.
    uses: () => ({
      accounts: table.rows.flatMap((entry) => entry.accounts.map(({ accountid }) => accountid)),
      subjects: table.rows.flatMap(({ detail }) => detail.map(({ projectid }) => projectid)),
      [`${partner}s`]: table.rows.map(({ relationid }) => relationid),
    }),
    messages: table.messages,
    ready: () => (kind === 'expense' ? demoWages(company) : []).forEach(table.add),
  } satisfies Area
}
