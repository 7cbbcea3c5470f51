/*
 * Builds the area where one side's debts in one book are listed and settled. A request to settle
 * passes through `read` and `withOpenDebt` into the reviewed table, and once booked it goes out
 * twice, as a `money` fact that moves an account and as a `debt` fact that lowers what is owed.
 * The heads are asked for again on every request, so no balance is stored here that could fall out
 * of step with the documents. The settlement rows in `table` are the only state, and `ready` fills
 * them for the demo.
 */
import {
  debtsOf,
  isReturn,
  isSettlement,
  owedOn,
  settlementTypes,
  unpaid,
  type Debt,
  type Side,
} from '../../data/debts'
import { isAsked, isKnown, refuseIf } from '../../frame/checks'
import { holds, paged, Refusal, type Area, type Ask, type Company } from '../../frame/company'
import { sum, within } from '../../frame/records'
import { reviewedTable, sourceOf, type Reviewed } from '../../frame/reviewed'
import { accountName, amountOf, askedDays, latestFirst, modules, partnerName, yuan, type MoneyBook } from './books'
import { demoSettlements } from './demo'
import { headsOf, lessened, lineIdOf, totalOf, type Head } from './heads'

/** A collection from a customer, or a payment to a supplier. */
export interface Settlement {
  /**
   * Points to the document that the debt started from, and goes out as `sourceid` in the debt
   * fact.
   */
  headid: number
  /**
   * Taken from the original document by `withOpenDebt`, never from the request, so a settlement
   * can't name another partner than its debt does.
   */
  partnerid: number
  accountid: number
  /**
   * The money that really moves through the account.
   */
  payamount: number
  /**
   * Lowers the debt without moving money, so it appears in the debt fact but not in the money
   * fact.
   */
  discountamount: number
  /** What was unpaid before it. */
  debtamount: number
}
// prettier-ignore
const sides = {
  customer: { entity: 'Receivable', right: '客户应收',   create: 'CreateDetails', totals: 'rec', sign: 1,  paid: '实收' },
  supplier: { entity: 'Payable',    right: '供应商应付', create: 'DetailCreate',  totals: 'pay', sign: -1, paid: '实付' },
} as const
/** By their numbers in a head's list of lines. */
const states = ['未审核', '已审核', '已驳回', '已作废']

/** What one side owes or is owed in one book: the heads follow from the facts, the settlements are kept here. */
export function arrears(company: Company, book: MoneyBook, side: Side): Area {
  const { entity, create, totals, sign, paid } = sides[side]
  const right = `${modules[book]}.${sides[side].right}`
  const type = settlementTypes[side]
  const path = `${book}/${entity}`

  // Searches only the heads of this book and side, so an id that belongs elsewhere is refused as
  // not existing.
  function headOf(id: number) {
    const head = headsOf(company, book, side).find(({ origin }) => origin.id === id)
    if (!head) throw new Refusal('数据不存在')
    return head
  }
  /** Asked when a settlement is made and again at its review: others may have come first. */
  function withOpenDebt<S extends Pick<Settlement, 'headid' | 'payamount' | 'discountamount'>>(settlement: S) {
    const { origin } = headOf(settlement.headid)
    // Worked out anew on both occasions. With 100 owed, paying 60 with a discount of 20 passes; if
    // only 70 is still owed at the review, the same 80 is refused.
    const debtamount = owedOn(company, book, side, origin.id)
    refuseIf(
      [origin.isvoid, '原单已作废'],
      [debtamount <= 0, '该单据已结清'],
      [sum([settlement.payamount, settlement.discountamount]) > debtamount, `${paid}金额不能大于原单欠款`],
    )
    // The order matters: the fresh `partnerid` and `debtamount` come after the spread, so they
    // replace what an older settlement carried.
    return { ...settlement, partnerid: origin.partnerid, debtamount }
  }
  function read(ask: Ask) {
    // The date is the company's today and can't be chosen in the request. Amounts left empty
    // arrive as 0, and negative ones are refused by `amountOf`.
    const settlement = {
      headid: ask.int(`${entity}id`),
      accountid: ask.int('accountid'),
      payamount: amountOf(ask, 'payamount'),
      discountamount: amountOf(ask, 'discountamount'),
      brokerageid: ask.int('belongerid'),
      servicedate: company.today(),
    }
    // A pure discount with nothing paid is allowed; only when both amounts are 0 is there nothing
    // to settle.
    refuseIf(
      [!isKnown(company.accounts, settlement.accountid), '请选择结算账户'],
      [!settlement.payamount && !settlement.discountamount, '金额必须大于0'],
    )
    return withOpenDebt(settlement)
  }
  const table = reviewedTable<Settlement>(company, {
    right,
    setting: { book, key: entity.toLowerCase() },
    read,
    // `Object.assign` changes the settlement it is given, so after the review `debtamount` tells
    // what was owed at that moment and not when the settlement was made.
    beforeReview: (settlement) => Object.assign(settlement, withOpenDebt(settlement)),
  })

  // What was paid with the document and what was settled later are shown as one sum: 300 at once
  // and 200 afterwards give a `payamount` of 500.00. Voiding wins over the document's own state,
  // and a document without a state counts as reviewed.
  const shownHead = (head: Head) => {
    const { origin } = head
    const { settled, discount } = lessened(head.later)
    return {
      id: origin.id,
      number: origin.number,
      [`${side}id`]: origin.partnerid,
      [`${side}name`]: partnerName(company, side, origin.partnerid),
      contactsid: origin.contactsid ?? 0,
      contactsname: origin.contactsname ?? '',
      contractid: origin.contractid ?? 0,
      contractname: origin.contractname ?? '',
      belongername: company.nameOf(origin.brokerageid ?? 0),
      servicedate: origin.date,
      totalamount: yuan(origin.amount),
      payamount: yuan(sum([origin.paid, settled])),
      discountamount: yuan(discount),
      unpaidamount: yuan(head.unpaid),
      issettled: head.unpaid <= 0,
      isvoid: !!origin.isvoid,
      state: origin.isvoid ? '已作废' : (origin.state ?? '已审核'),
    }
  }
  // Narrows in three steps: `asked` by the search fields, `arisen` by the period, `found` by the
  // flags for voided and settled. Each total depends on which of these it is taken from, so moving
  // a filter from one step to another changes the figures.
  function list(ask: Ask) {
    ask.need(`${right}.查看`)
    // The period has another key in the request for customers in `fs` than elsewhere.
    const inDays = askedDays(company, ask, book === 'fs' && side === 'customer' ? 'businessdate' : 'servicedate')
    const asked = headsOf(company, book, side).filter(
      ({ origin }) =>
        within(origin.date, ask.text('createddatetime1'), ask.text('createddatetime2')) &&
        holds(ask.text('key'), origin.number, partnerName(company, side, origin.partnerid)) &&
        isAsked(ask, `${side}id`, origin.partnerid) &&
        isAsked(ask, 'belongerid', origin.brokerageid),
    )
    const arisen = asked.filter(({ origin }) => inDays(origin.date))
    // An overpaid head, with less than 0 unpaid, counts as settled here.
    const found = arisen
      .filter(({ origin, unpaid }) =>
        origin.isvoid ? ask.flag('showtovoid') : unpaid > 0 || ask.flag('showtosettled'),
      )
      .sort((a, b) => latestFirst(a.origin, b.origin))
    // what was collected, paid or returned in the period, whatever month the debt is from
    const { settled, discount, returned } = lessened(
      asked.flatMap(({ later }) => later).filter(({ date }) => inDays(date)),
    )
    // Only the rows come from `found`. The unpaid and difference totals come from `arisen`, so
    // they stay the same when the page or the flags change.
    return {
      ...paged(found.map(shownHead), ask),
      [`${totals}unpaidamount`]: yuan(totalOf(arisen, 'unpaid')),
      [`${totals}differenceamount`]: yuan(totalOf(arisen, 'difference')),
      [`${totals}payamount`]: yuan(settled),
      [`${totals}discountamount`]: yuan(discount),
      [`${totals}returnamount`]: yuan(returned),
    }
  }

  // Shows the debt as it stood for this settlement: 500 owed, 400 paid and 20 discount leave
  // 80.00, whatever was settled later.
  function shownSettlement(settlement: Reviewed<Settlement>) {
    const { state, debtamount, payamount, discountamount } = settlement
    return {
      ...table.shown(settlement),
      type,
      status: state,
      debtamount: yuan(debtamount),
      payamount: yuan(payamount),
      discountamount: yuan(discountamount),
      unpaidreturnamount: yuan(0),
      unpaidamount: yuan(sum([debtamount, -payamount, -discountamount])),
      accountname: accountName(company, settlement.accountid),
      belongername: company.nameOf(settlement.brokerageid),
    }
  }
  /** What was paid with the entry or order itself, or paid back with a return, stands among the lines too. */
  function shownDocument(debt: Debt) {
    // Matched by type as well as id, since an id alone may belong to a document of another type.
    // Voided facts are included so that a voided document still shows its accounts.
    const accounts = company
      .facts('money', { book, withVoided: true })
      .filter((money) => money.type === debt.type && money.id === debt.id)
    const handler = company.nameOf(debt.brokerageid ?? 0)
    // A document that owes the other way shows its rest as `unpaidreturnamount`: an amount of -300
    // with -100 paid leaves -200, shown as 200.00 there and as 0.00 in `unpaidamount`.
    return {
      id: lineIdOf(debt),
      number: debt.number,
      ispc: false,
      type: debt.type,
      status: debt.isvoid ? '已作废' : '已审核',
      createddatetime: debt.date,
      createpersonname: handler,
      debtamount: yuan(debt.amount),
      payamount: yuan(debt.paid),
      discountamount: yuan(0),
      unpaidreturnamount: yuan(Math.max(-unpaid([debt]), 0)),
      unpaidamount: yuan(Math.max(unpaid([debt]), 0)),
      accountname: accounts.map(({ accountid }) => accountName(company, accountid)).join('、'),
      belongername: handler,
      remarks: debt.remarks,
    }
  }
  function lines(ask: Ask) {
    ask.need(`${right}.查看`)
    const { origin, later } = headOf(ask.int('relationid'))
    // Taken from the table and not from the facts, so that settlements which aren't booked are
    // listed too. This is also why `later` is cut down to returns below: booked settlements would
    // otherwise stand there twice.
    const settlements = table.rows.filter(({ headid }) => headid === origin.id)
    // Reversed after joining, so settlements come first and the original document last.
    return [...[origin, ...later.filter(isReturn)].map(shownDocument), ...settlements.map(shownSettlement)]
      .reverse()
      .map(({ id, number, ispc, accountname, payamount, status }) => ({
        ...{ id, number, ispc, accountname, payamount },
        status: states.indexOf(status),
        statusname: status,
      }))
  }
  function line(ask: Ask) {
    ask.need(`${right}.查看`)
    // A document whose `lineIdOf` equals the id is preferred to a settlement, so the two kinds of
    // id must not overlap.
    const document = debtsOf(company, book, side, { withVoided: true }).find(
      (debt) => !isSettlement(debt) && lineIdOf(debt) === ask.int('id'),
    )
    return document ? shownDocument(document) : table.view(shownSettlement)(ask)
  }

  return {
    routes: {
      [`POST ${path}/list`]: list,
      [`GET ${path}/GetInfo`]: (ask) => {
        ask.need(`${right}.查看`)
        return shownHead(headOf(ask.int('id')))
      },
      [`POST ${path}/Details`]: lines,
      [`GET ${path}/detailViews`]: line,
      [`POST ${path}/${create}`]: table.create,
      [`GET ${path}/Examine`]: table.examine('id'),
      [`POST ${path}/RejectHandle`]: table.reject('id'),
      [`POST ${path}/ToVoid`]: table.tovoid('ids'),
    },
    facts: {
      // Collections count up and payments count down, by `sign`. The discount is left out because
      // no account sees it.
      money: () =>
        table.booked().map((settlement) => ({
          ...sourceOf(book, type, settlement),
          accountid: settlement.accountid,
          amount: sign * settlement.payamount,
          partnerid: settlement.partnerid,
          partnername: partnerName(company, side, settlement.partnerid),
        })),
      // Unpaid is `amount` less `paid`, so both parts lower the debt: 480 paid with a discount of
      // 20 gives -20 - 480 = -500.
      debt: () =>
        table.booked().map((settlement) => ({
          ...sourceOf(book, type, settlement),
          partner: side,
          partnerid: settlement.partnerid,
          sourceid: settlement.headid,
          amount: -settlement.discountamount,
          paid: settlement.payamount,
        })),
    },
    // Names the accounts of all rows, booked or not.
    uses: () => ({ accounts: table.rows.map(({ accountid }) => accountid) }),
    // the debts that the demo's settlements answer are other areas' too
    ready: () => demoSettlements(company, book, side).forEach(table.add),
  }
}

/** Who may be asked to chase what a customer still owes: those who sell, and those who collect. */
export const dunningStaff = (company: Company): Area => ({
  routes: {
    'POST psi/Receivable/NoticeStaff': () => {
      // Either of the two rights is enough.
      const rows = company.people.rows
        .filter((person) => ['进销存.销售单.查看', '进销存.客户应收.查看'].some((right) => company.may(person, right)))
        .map(({ id, name }) => ({ id, name }))
      return { rows, total: rows.length }
    },
  },
})
