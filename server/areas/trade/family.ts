/*
 * Builds what the trade kinds have in common: a reviewed table, the list with its totals, the
 * default warehouse answer and the facts. The caller passes in how a bill is read, and may replace
 * its state and balances and add checks before review and voiding. The list rows, the state filter
 * and the totals all go through these replacements, so they tell the same story about a bill.
 */
import { defaultWarehouse, needUnlocked } from '../../data/goods'
import { isAsked } from '../../frame/checks'
import type { Ask, Company } from '../../frame/company'
import { sum } from '../../frame/records'
import { reviewedTable, type Head } from '../../frame/reviewed'
import {
  goodsTotalOf,
  kinds,
  paidOf,
  partnerOf,
  quantityOf,
  shownTrade,
  totalOf,
  type Bill,
  type Kind,
  type Trade,
} from './bills'
import { factsOf } from './facts'

/**
 * The State filter and the label class both use these numbers. A state that is missing here would
 * be shown with the class label-undefined.
 */
const stateIds: Record<string, number> = { 未审核: 0, 已审核: 1, 已驳回: 2, 全部退货: 3, 部分退货: 4, 已作废: 6 }

interface Balance {
  paid: number
  unpaid: number
}
/**
 * Serves kinds that pass no balances of their own. It looks at the bill alone: a total of 100 with
 * 30 paid leaves 70 unpaid.
 */
const asWritten = (bill: Bill): Balance => ({ paid: paidOf(bill), unpaid: sum([totalOf(bill), -paidOf(bill)]) })

/** The table of one kind, with what the four answer alike. */
export function family(
  company: Company,
  kind: Kind,
  own: {
    read(ask: Ask, old?: Bill): Trade
    demo(): (Trade & Head)[]
    /** An order's state also tells of its returns. */
    stateOf?(bill: Bill): string
    /** An order is also paid later, and owed less by its returns. */
    balances?(): (bill: Bill) => Balance
    beforeReview?(bill: Bill): void
    beforeVoid?(bill: Bill): void
  },
) {
  const { right, partner, tells } = kinds[kind]
  // The second part of the dotted right, such as 销售单 in 进销存.销售单, doubles as the document's name in
  // the notice.
  const noun = right.split('.')[1]
  const stateOf = own.stateOf ?? (({ state }: Bill) => state)
  const table = reviewedTable<Trade>(company, {
    right,
    setting: { book: 'psi', key: kind },
    notice: {
      type: tells,
      text: (bill) => `提交了${noun}：${partnerOf(company, kind, bill) || '门店零售'}，请审核`,
    },
    read: own.read,
    demo: own.demo,
    // The company's lock is checked ahead of the kind's own check, here and before voiding.
    beforeReview(bill) {
      needUnlocked(company)
      own.beforeReview?.(bill)
    },
    beforeVoid(bill) {
      needUnlocked(company)
      own.beforeVoid?.(bill)
    },
  })
  // A function is registered, not a list, so the uses are worked out from the rows as they stand
  // when asked. Rows of any state count as a use.
  company.goodsUses.push(() =>
    table.rows.flatMap(({ detail, warehouseid }) => detail.map(({ goodsid }) => ({ goodsid, warehouseid }))),
  )
  const goodsNames = ({ detail }: Trade) => detail.map(({ goodsid }) => company.goods.get(goodsid).name)

  /** The document as it is read, but for its lines. */
  function shown(bill: Bill) {
    // The raw fields are taken out before shownTrade adds its own. State and totalamount come last
    // so that the derived state replaces the stored one; totalamount is the goods total here,
    // unlike in the list totals.
    const { detail: _lines, fee: _fee, contract: _contract, partnerid: _partner, ...head } = table.shown(bill)
    return { ...head, ...shownTrade(company, kind, bill), state: stateOf(bill), totalamount: goodsTotalOf(bill) }
  }
  // In the list, state carries markup and statename the plain text. The accounts are reduced to
  // one joined string of names.
  function row(bill: Bill) {
    const { accounts, ...trade } = shownTrade(company, kind, bill)
    const state = stateOf(bill)
    return {
      ...trade,
      id: bill.id,
      number: bill.number,
      servicedate: bill.servicedate,
      ispc: bill.ispc,
      brokeragename: company.nameOf(bill.brokerageid),
      stateid: stateIds[state],
      statename: state,
      state: `<span class="label label-${stateIds[state]}">${state}</span>`,
      goods: goodsNames(bill).join('、'),
      accountname: accounts.map(({ accountname }) => accountname).join('、'),
    }
  }
  /** Rejected and voided documents are listed, but not counted. */
  function totals(found: Bill[], balanceOf: (bill: Bill) => Balance) {
    // This compares the stored state, not the derived one, so an order shown as 部分退货 or 全部退货 is
    // still 已审核 here and is counted.
    const valid = found.filter(({ state }) => state === '未审核' || state === '已审核')
    const balances = valid.map(balanceOf)
    return {
      quantity: quantityOf(valid.flatMap(({ detail }) => detail)),
      totalamount: sum(valid.map(totalOf)),
      payamount: sum(balances.map(({ paid }) => paid)),
      unpaidamount: sum(balances.map(({ unpaid }) => unpaid)),
    }
  }

  /** Asked for the source of a return, it lists the reviewed orders, and on request marks those with nothing left. */
  function list(ask: Ask) {
    const asSource = ask.flag('isRelation')
    const anyState = ['', '-1'].includes(ask.text('State'))
    // Taken once per list request, so that rows and totals share one set of balances and
    // settlements are not gathered again for each bill.
    const balanceOf = own.balances?.() ?? asWritten
    return table.list({
      // Choosing the source of a return asks for the return's right: a sales list with isRelation
      // needs the right of salesreturn, not that of sales.
      right: () => (asSource ? kinds[`${kind}return` as Kind].right : right),
      search: (bill) => [partnerOf(company, kind, bill), ...goodsNames(bill)],
      // The source condition reads the stored state, so partly returned orders still qualify. The
      // State filter reads the derived one, so State 1 leaves out a reviewed order with returns,
      // which is found under 3 or 4.
      where: (bill) =>
        (!asSource || bill.state === '已审核') &&
        (anyState || stateIds[stateOf(bill)] === ask.int('State')) &&
        isAsked(ask, `${partner}id`, bill.partnerid) &&
        isAsked(ask, 'WarehouseId', bill.warehouseid) &&
        isAsked(ask, 'AccountId', ...bill.accounts.map(({ accountid }) => accountid)),
      row: (bill) => ({
        ...row(bill),
        payamount: balanceOf(bill).paid,
        mark: ask.flag('SetMark') && stateOf(bill) === '全部退货',
      }),
      totals: (found) => totals(found, balanceOf),
    })(ask)
  }

  return {
    table,
    shown,
    uses: () => ({
      accounts: table.rows.flatMap(({ accounts }) => accounts.map(({ accountid }) => accountid)),
      [`${partner}s`]: table.rows.map(({ partnerid }) => partnerid),
    }),
    facts: factsOf(company, kind, table, stateOf),
    messages: table.messages,
    routes: {
      [`POST psi/${kind}/list`]: list,
      [`GET psi/${kind}/GetDefaultWarehouse`]: () => {
        // Without a default warehouse the answer is id 0 and an empty name.
        const { id = 0, name = '' } = defaultWarehouse(company) ?? {}
        return { id, name }
      },
      [`POST psi/${kind}/RejectHandle`]: table.reject('id'),
    },
  }
}
