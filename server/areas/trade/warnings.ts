/*
 * Compares the lines of a sales order with earlier sales and with the stock of its warehouse. A
 * line can give two warnings, one for its price and one for its quantity, told apart by
 * waringtype.
 */
import { goodsLineOf, stockOf } from '../../data/goods'
import type { Company } from '../../frame/company'
import { amountOf, partnerOf, type Bill, type Trade } from './bills'

/** Of prices below the last one, this customer's if there is one, and of goods that the warehouse lacks. Or null. */
export function warningsOf(company: Company, order: Trade, sold: Bill[]) {
  // The list is copied before sorting, which would otherwise reorder the caller's array. On the
  // same date the higher id counts as later.
  const latestFirst = [...sold].sort((a, b) => b.servicedate.localeCompare(a.servicedate) || b.id - a.id)
  const warnings = order.detail.flatMap((line) => {
    const { goodsname, goodsunitname: unitname } = goodsLineOf(company, line.goodsid)
    const row = { goodsname, unitname, quantity: line.goodsquantity, price: line.goodsprice, amount: amountOf(line) }

    const lineIn = ({ detail }: Trade) => detail.find(({ goodsid }) => goodsid === line.goodsid)
    // An order without a partner has no sales of its own to look at and falls through to the
    // latest sale to anyone.
    const own = latestFirst.find((bill) => order.partnerid && bill.partnerid === order.partnerid && lineIn(bill))
    const last = own ?? latestFirst.find(lineIn)
    // Goods never sold before get 0, so no price of 0 or more falls below it. After a last price
    // of 12, a price of 10 warns and 12 does not.
    const lastprice = last ? lineIn(last)!.goodsprice : 0
    const relactionname = own ? partnerOf(company, 'sales', own) : ''
    const usablequantity = stockOf(company, line.goodsid, order.warehouseid)
    return [
      ...(line.goodsprice < lastprice ? [{ ...row, waringtype: true, lastprice, relactionname }] : []),
      ...(line.goodsquantity > usablequantity ? [{ ...row, waringtype: false, usablequantity }] : []),
    ]
  })
  return warnings.length ? warnings : null
}
