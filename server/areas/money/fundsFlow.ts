/*
 * Lists one book's account movements, built from the `money` facts at each request and stored
 * nowhere here. `list` filters and sorts the facts once, then makes both the rows and the four
 * totals from that result. The totals therefore cover everything found, not just the page that is
 * answered.
 */
import { isAsked } from '../../frame/checks'
import { holds, paged, type Area, type Ask, type Company } from '../../frame/company'
import type { Facts } from '../../frame/facts'
import { sum } from '../../frame/records'
import { accountName, askedDays, latestFirst, modules, yuan, type MoneyBook } from './books'

/** By their codes, from 1. */
const types =
  '日常收入 日常支出 转入金额 转出金额 收回欠款 支付欠款 销售单出货 销售单退货 进货单进货 进货单退货 收入管理 支出管理'.split(
    ' ',
  )

/** Every movement of one book through the accounts. */
export function fundsFlow(company: Company, book: MoneyBook): Area {
  const nameOf = (money: Facts['money']) => money.partnername ?? accountName(company, money.accountid)

  function list(ask: Ask) {
    ask.need(`${modules[book]}.资金流水.查看`)
    const inDays = askedDays(company, ask, 'businessdate')
    // Flags that are not set leave `false`, which is filtered out. With neither set the type is
    // not narrowed; with both, either type passes.
    const arrears = [ask.flag('showtorec') && '收回欠款', ask.flag('showtopay') && '支付欠款'].filter(Boolean)
    const found = company
      .facts('money', { book, withVoided: ask.flag('showtovoid') })
      .filter(
        (money) =>
          money.amount &&
          inDays(money.date) &&
          holds(ask.text('key'), money.number, nameOf(money), money.remarks) &&
          isAsked(ask, 'type', types.indexOf(money.type) + 1) &&
          isAsked(ask, 'accountid', money.accountid) &&
          isAsked(ask, 'belongerid', money.brokerageid) &&
          (!arrears.length || arrears.includes(money.type)),
      )
      .sort(latestFirst)
    // Adds up one direction only, as the other is cut to 0: movements of 100 and -30 give 100 for
    // sign 1 and 30 for sign -1.
    const total = (sign: 1 | -1, isvoid: boolean) =>
      yuan(sum(found.filter((money) => !!money.isvoid === isvoid).map(({ amount }) => Math.max(sign * amount, 0))))
    const rows = found.map((money) => ({
      relationdataid: money.id,
      relationname: nameOf(money),
      type: money.type,
      businessdate: money.date,
      amountin: yuan(Math.max(money.amount, 0)),
      amountout: yuan(Math.max(-money.amount, 0)),
      isvoid: !!money.isvoid,
    }))
    return {
      ...paged(rows, ask),
      inamount: total(1, false),
      invoidamount: total(1, true),
      outamount: total(-1, false),
      outvoidamount: total(-1, true),
    }
  }
  return { routes: { [`POST ${book}/FundsFlow/list`]: list } }
}
