/*
 * Maps the purchase routes onto the order and return tables that side builds for the stock kind.
 * Orders and returns go through the same table operations, while the checks that link them come
 * from side.
 */
import type { Company } from '../../frame/company'
import { joined } from '../../frame/joined'
import { readTrade, shownLine } from './bills'
import { side } from './side'

/** Purchase orders and their returns. */
export function purchases(company: Company) {
  // A purchase order is taken just as readTrade gives it, with none of the fee and contract
  // handling that sales orders get.
  const { orders, returns, checkSource, source, shownReturn } = side(company, 'stock', (ask, old) =>
    readTrade(company, 'stock', ask, old),
  )
  // The order view adds its lines here because shown leaves them out; shownReturn already brings
  // its own.
  return joined(orders, returns, {
    routes: {
      'GET psi/Stock/Views': orders.table.view((order) => ({
        ...orders.shown(order),
        detail: order.detail.map((line) => shownLine(company, 'stock', line)),
      })),
      'POST psi/Stock/Create': orders.table.create,
      'POST psi/Stock/Edit': orders.table.edit,
      'POST psi/Stock/Examine': orders.table.examine('ids'),
      'POST psi/Stock/ToVoid': orders.table.tovoid('ids'),

      'GET psi/StockReturn/CheckBill': checkSource,
      'GET psi/StockReturn/GetStockData': source,
      'GET psi/StockReturn/Views': returns.table.view(shownReturn),
      'POST psi/StockReturn/create': returns.table.create,
      'POST psi/StockReturn/Edit': returns.table.edit,
      'GET psi/StockReturn/Examine': returns.table.examine('ids'),
      'POST psi/StockReturn/ToVoid': returns.table.tovoid('ids'),
    },
  })
}
