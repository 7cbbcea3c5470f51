import type { Book } from './books'

const settlements = { 收回欠款: 'receivable/detailviews/detailviews', 支付欠款: 'payable/detailviews/detailviews' }
const transfers = { 转入金额: 'billtransfer/views/views', 转出金额: 'billtransfer/views/views' }

/** The page that a row of a ledger opens, by its type. */
const views: Record<Book, Record<string, string>> = {
  fs: { 收入管理: 'incomedaily/views/views', 支出管理: 'paydaily/views/views', ...transfers, ...settlements },
  psi: {
    日常收入: 'incomeDaily/views/views',
    日常支出: 'payDaily/views/views',
    销售单出货: 'sales/views/views',
    销售单退货: 'salesReturn/views/views',
    进货单进货: 'stock/views/views',
    进货单退货: 'stockReturn/views/views',
    ...transfers,
    ...settlements,
  },
}
export const viewOf = (book: Book, type: string) =>
  Object.hasOwn(views[book], type) ? `/pages/${book}/${views[book][type]}` : undefined

export const isSettlement = (type: string) => Object.hasOwn(settlements, type)
