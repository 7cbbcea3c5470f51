/*
 * Ties the orders of one side to their returns, in both directions. An order's state and balance
 * are worked out from its counted returns, and a return is checked against what its order has
 * left. Both tables come from family, and the helpers reach them through constants assigned
 * further down, so no helper may run before the constant it uses is set. Nothing derived is stored
 * on the order.
 */
import { debtsOf, isSettlement, refuseIfSettled } from '../../data/debts'
import { refuseIf } from '../../frame/checks'
import type { Ask, Company } from '../../frame/company'
import { sum } from '../../frame/records'
import {
  kinds,
  paidOf,
  quantityOf,
  readTrade,
  shownLine,
  shownTrade,
  totalOf,
  type Bill,
  type Line,
  type Trade,
} from './bills'
import { demoOrders, demoReturns } from './demo'
import { family } from './family'

/** The orders of one side together with their returns. */
export function side(company: Company, kind: 'sales' | 'stock', readOrder: (ask: Ask, old?: Bill) => Trade) {
  const returnKind = `${kind}return` as const
  const { partner } = kinds[kind]

  const returnsOf = (order: Bill): Bill[] => returns.table.counted().filter(({ relationid }) => relationid === order.id)
  // Adds up over all bills and lines given, so a return that lists the same order line twice, with
  // 3 and 4, counts as 7.
  const returnedOf = (bills: Trade[], lineid?: number) =>
    quantityOf(bills.flatMap(({ detail }) => detail).filter(({ relationreturnid }) => relationreturnid === lineid))
  /** The order's lines with what may still be returned of each. */
  const leftOf = (order: Bill): Line[] =>
    order.detail.map((line) => ({
      ...line,
      goodsquantity: sum([line.goodsquantity, -returnedOf(returnsOf(order), line.id)]),
    }))
  // Only a reviewed order with counted returns gets a derived state. Of 10 sold, 4 returned leaves
  // 6 and gives 部分退货; 10 returned leaves 0 and gives 全部退货.
  function stateOf(order: Bill): string {
    if (order.state !== '已审核' || !returnsOf(order).length) return order.state
    return quantityOf(leftOf(order)) ? '部分退货' : '全部退货'
  }

  /** Tells how the orders stand today, after their collections or payments, the discounts given there, and returns. */
  function balances() {
    // Gathered once per call of balances; the function returned then picks out the settlements of
    // one order.
    const settlements = debtsOf(company, 'psi', partner).filter(isSettlement)
    return (order: Bill) => {
      const own = settlements.filter(({ sourceid }) => sourceid === order.id)
      const paid = sum([paidOf(order), ...own.map((settlement) => settlement.paid)])
      const returned = sum(returnsOf(order).flatMap((bill) => [totalOf(bill), -paidOf(bill)]))
      // Take a total of 100 with 30 paid at once, a settlement with amount -5 and paid 45, and a
      // return of 15 with 5 refunded. Paid is 75, returned is 10, and unpaid is 100 - 5 - 75 - 10
      // = 10. Below, a surplus is cut to 0.
      const unpaid = sum([totalOf(order), ...own.map(({ amount }) => amount), -paid, -returned])
      return { paid, unpaid: Math.max(0, unpaid) }
    }
  }

  // Gives the order if it is reviewed and has something left to return, and refuses otherwise.
  function returnable(id: number): Bill {
    const order = orders.table.get(id)
    refuseIf([order.state !== '已审核' || stateOf(order) === '全部退货', `该单据${stateOf(order)}，不能退货`])
    return order
  }
  // A return that names no order is not checked against one. Otherwise its lines must match the
  // order's, and it may not exceed what is left.
  function checkReturn(trade: Trade) {
    if (!trade.relationid) return
    const left = leftOf(returnable(trade.relationid))
    for (const { goodsid, relationreturnid } of trade.detail) {
      // Both the line id and the goods must match, so a return cannot point at one line and bring
      // back other goods.
      const most = left.find((line) => line.id === relationreturnid && line.goodsid === goodsid)?.goodsquantity
      const { name } = company.goods.get(goodsid)
      refuseIf(
        [most === undefined, `${name}不在关联单据中`],
        [returnedOf([trade], relationreturnid) > most!, `${name}最多可退${most}`],
      )
    }
  }
  // Reads a return and fits it to its order: the partner must be the same, the contract is taken
  // over, and the quantities are checked. A sales return without an order gets no fee.
  function readReturn(ask: Ask, old?: Bill): Trade {
    const trade = {
      ...readTrade(company, returnKind, ask, old),
      relationid: ask.int('relationid'),
      unpaidamount: sum([ask.text('unpaidamount')]),
    }
    if (!trade.relationid) return kind === 'sales' ? { ...trade, fee: 0 } : trade
    checkReturn(trade)
    const order = orders.table.get(trade.relationid)
    refuseIf([trade.partnerid !== order.partnerid, '往来单位与关联单据不符'])
    // a sales return's fee comes without its sign
    const fee = kind === 'sales' ? Math.abs(trade.fee) * Math.sign(order.fee) || 0 : trade.fee
    // The fee has the sign of the order's: 3 on an order with fee -10 becomes -3, and on an order
    // without a fee it becomes 0.
    return { ...trade, fee, contract: order.contract }
  }

  const orders = family(company, kind, {
    read: readOrder,
    demo: () => demoOrders(company, kind),
    stateOf,
    balances,
    // Returns and settlements point to the order by its id, so an order that has either cannot be
    // voided.
    beforeVoid(order) {
      refuseIf([returnsOf(order).length, '该单据已有退货，不能作废'])
      refuseIfSettled(company, 'psi', partner, order.id)
    },
  })
  const returns = family(company, returnKind, {
    read: readReturn,
    // Demo returns are made from the order rows, so the orders table has to exist first. The same
    // check runs at saving and again before review, since other returns may have used up the rest
    // in between.
    demo: () => demoReturns(company, kind, orders.table.rows),
    beforeReview: checkReturn,
  })

  // Tells the client what can be refunded, which is what was paid so far, and what is still owed.
  function paymentOf(order: Bill) {
    const { paid, unpaid } = balances()(order)
    return { refundamount: paid, unpaidamount: unpaid, isunpaidamount: unpaid > 0 }
  }
  // The right needed is that of the return, although the document given back is the order.
  function sourceAsked(ask: Ask) {
    const { right } = kinds[returnKind]
    ask.need(`${right}.新建|${right}.编辑`)
    return returnable(ask.int('id'))
  }
  return {
    orders,
    returns,
    // The answer is true or a refusal, as sourceAsked gives back an order or does not return.
    checkSource: (ask: Ask) => !!sourceAsked(ask),
    /** An order as a return starts from it. */
    source(ask: Ask) {
      const order = sourceAsked(ask)
      // The lines carry the quantity still returnable, not the quantity ordered.
      const left = leftOf(order)
      return {
        ...shownTrade(company, kind, order),
        ...paymentOf(order),
        id: order.id,
        quantity: quantityOf(left),
        [kind === 'sales' ? 'goods' : 'detail']: left.map((line) => shownLine(company, kind, line)),
      }
    },
    shownReturn(bill: Bill) {
      const order = bill.relationid ? orders.table.get(bill.relationid) : undefined
      // What is left takes off all counted returns, including this one if it is counted. Without
      // an order the list is empty and fixcount stays undefined.
      const left = order ? leftOf(order) : []
      // The return's own fields are spread after the order's payment figures and win where names
      // coincide.
      return {
        ...(order && paymentOf(order)),
        ...returns.shown(bill),
        relationnumber: order?.number ?? '',
        detail: bill.detail.map((line) => ({
          ...shownLine(company, kind, line),
          fixcount: left.find(({ id }) => id === line.relationreturnid)?.goodsquantity,
        })),
      }
    },
  }
}
