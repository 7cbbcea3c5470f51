import type { Book } from './books'

const settlements = { 收回欠款: 'receivable', 支付欠款: 'payable' }
const transfers = { 转入金额: 'billtransfer', 转出金额: 'billtransfer' }

/** The page folder of the document behind a row of a ledger, by the row's type. */
const folders: Record<Book, Record<string, string>> = {
  fs: { 收入管理: 'incomedaily', 支出管理: 'paydaily', ...transfers, ...settlements },
  psi: {
    日常收入: 'incomeDaily',
    日常支出: 'payDaily',
    销售单出货: 'sales',
    销售单退货: 'salesReturn',
    进货单进货: 'stock',
    进货单退货: 'stockReturn',
    ...transfers,
    ...settlements,
  },
}

export const isSettlement = (type: string) => Object.hasOwn(settlements, type)

/** The page that shows the document behind a row. Undefined for an unknown type. */
export function viewOf(book: Book, type: string) {
  if (!Object.hasOwn(folders[book], type)) return
  return `/pages/${book}/${folders[book][type]}/${isSettlement(type) ? 'detailviews/detailviews' : 'views/views'}`
}
