import type { Book, Money } from '../books'
import { isSettlement, viewOf } from '../ledgers'
import type { Side } from '../sides'

export interface PartnerBillRow {
  id: number
  name: string
  unpaidamount: Money
  count: number
  newlydate: string
  percent: string
}
export interface BillLedgerRow {
  /** For a collection or a payment, its own id. */
  id: number
  relationid: number
  type: string
  number: string
  servicedate: string
  payamount: Money
  isvoid?: boolean
}
type Totals = [label: string, field: string][]

interface BillSide {
  /** The calls' names begin with it. */
  call: 'Rec' | 'Pay'
  pageSize: number
  totals: Totals
  owed: string
  detailPage: string
}
export const billSides: Record<Side, BillSide> = {
  customer: {
    call: 'Rec',
    pageSize: 15,
    totals: [
      ['总欠款客户（家）', 'reccustomers'],
      ['总客户（家）', 'totalcustomers'],
      ['欠款合计（元）', 'recunpaidamount'],
    ],
    owed: '欠款交易信息：',
    detailPage: '../recDetail/detail',
  },
  supplier: {
    call: 'Pay',
    pageSize: 10,
    totals: [
      ['总欠款供应商（家）', 'paysuppliers'],
      ['总供应商（家）', 'totalsuppliers'],
      ['欠款合计（元）', 'payunpaidamount'],
    ],
    owed: '欠款交易金额：',
    detailPage: '../payDetail/payDetail',
  },
}

interface Bill {
  /** The types of rows that open a document. */
  types: string[]
  /** The totals that are shown first: the balance, and in PSI also the returns. */
  head: Totals
  totals: Totals
}
// prettier-ignore
export const partnerBills: Record<Book, Record<Side, Bill>> = {
  fs: {
    customer: {
      types: ['收入管理', '收回欠款'],
      head: [['往来余额', 'recunpaidamount']],
      totals: [['总计金额', 'rectotalamount'], ['实收总额', 'recpayamount'], ['优惠总额', 'recdiscountamount']],
    },
    supplier: {
      types: ['支出管理', '支付欠款'],
      head: [['往来余额', 'payunpaidamount']],
      totals: [['总计金额', 'paytotalamount'], ['实付总额', 'paypayamount'], ['优惠总额', 'paydiscountamount']],
    },
  },
  psi: {
    customer: {
      types: ['销售单出货', '销售单退货', '收回欠款'],
      head: [['往来余额：', 'saleunpaidamount'], ['退款总额：', 'salereturntotalamount']],
      totals: [['销售总额', 'saletotalamount'], ['实收总额', 'salepayamount'], ['优惠总额', 'salediscountamount'], ['未收退款总额', 'salereturnamount']],
    },
    supplier: {
      types: ['进货单进货', '进货单退货', '支付欠款'],
      head: [['往来余额：', 'stockunpaidamount'], ['退款总额：', 'stockreturntotalamount']],
      totals: [['进货总额', 'stocktotalamount'], ['实付总额', 'stockpayamount'], ['优惠总额', 'stockdiscountamount'], ['未付退款总额', 'stockreturnamount']],
    },
  },
}

/** The filter as the service wants it. Only PSI's supplier bills don't send `isok`. */
export const billBody = (book: Book, side: Side, query: object) =>
  book === 'psi' && side === 'supplier' ? { ...query, isok: undefined } : query

/** The page of a row's document, and its id. Undefined for an unknown type. */
export function documentOf(book: Book, side: Side, { type, id, relationid }: BillLedgerRow) {
  if (!partnerBills[book][side].types.includes(type)) return
  return { page: viewOf(book, type)!, id: isSettlement(type) ? id : relationid }
}
