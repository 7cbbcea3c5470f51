import type { StoredFile } from '@/util/files/file'
import { getRecord } from '@/util/request'
import { reviews } from '@/business/document/families'
import type { Family } from '@/business/document/reviewed'
import type { Book, Money } from '../books'
import type { Side } from '../sides'

/** The debt of a customer, or to a supplier, from one document. */
export interface ArrearsHeader {
  id: number
  customername?: string
  suppliername?: string
  belongername: string
  servicedate: string
  totalamount: Money
  payamount: Money
  discountamount: Money
  unpaidamount: Money
  issettled: boolean
  /** Set for a void document in bookkeeping. PSI has `state` instead. */
  isvoid?: boolean
  state?: string
  /** Only for receivables in PSI. 0 if the order doesn't have it. */
  customerid?: number
  contactsid?: number
  contactsname?: string
  contractid?: number
  contractname?: string
}
/** A collection or a payment in the list below its debt. */
export interface ArrearsLineRow {
  id: number
  number: string
  ispc?: boolean
  accountname: string
  payamount: Money
  /** Its position in `lineStates`. */
  status: number
  /** Only in bookkeeping. */
  statusname?: string
}
export const lineStates = ['未审核', '已审核', '已驳回', '已作废']

/** A collection or a payment on its own page. */
export interface ArrearsLine {
  id: number
  number: string
  createddatetime: string
  createpersonname: string
  type: string
  debtamount: Money
  payamount: Money
  discountamount: Money
  unpaidreturnamount?: Money
  unpaidamount: Money
  accountname: string
  belongername: string
  reviewername?: string
  status: string
  files?: StoredFile[]
  remarks?: string
  rejectcontent?: string
}

const bySide = {
  customer: {
    folder: 'receivable',
    entity: 'Receivable',
    /** A part of words such as 应收, 实收 and 收款. */
    verb: '收',
    totals: 'rec',
    listTitle: '客户应收欠款',
    /** The beginning of the other pages' titles. */
    title: '客户应收欠款',
    create: 'CreateDetails',
    numberKind: '收回欠款',
  },
  supplier: {
    folder: 'payable',
    entity: 'Payable',
    verb: '付',
    totals: 'pay',
    listTitle: '供应商应付欠款',
    title: '供应商应收欠款',
    create: 'DetailCreate',
    numberKind: '支付欠款',
  },
} as const

// prettier-ignore
const byBookAndSide = {
  fs: {
    customer: { days: 'BusinessDate', settled: '回收欠款', partners: '/api/crm/Customer/list', overpaid: '实收金额不能大于原单欠款' },
    supplier: { days: 'ServiceDate',  settled: '支付欠款', partners: '/api/fs/supplier/List',  overpaid: '实付金额不能大于原单欠款' },
  },
  psi: {
    customer: { days: 'ServiceDate',  settled: '回收欠款', partners: '/api/crm/Customer/list', overpaid: '实收金额不能大于原单欠款' },
    supplier: { days: 'ServiceDate',  settled: '回付欠款', partners: '/api/psi/supplier/List', overpaid: '实付金额不能大于应付金额' },
  },
} as const

/** Receivables or payables of one book. */
export function arrearsKind(book: Book, side: Side) {
  const api = `/api/${book}/${bySide[side].entity}`
  const family: Family<ArrearsLine> = {
    ...reviews[`${book}/${bySide[side].folder}`],
    read: { url: `${api}/detailViews`, id: 'Id', method: 'get' },
  }
  return {
    ...bySide[side],
    ...byBookAndSide[book][side],
    ...family,
    api,
    readHead: (id: string) => getRecord<ArrearsHeader>(`${api}/GetInfo`, { Id: id }),
  }
}

export const isVoid = ({ isvoid, state }: ArrearsHeader) => !!isvoid || state === '已作废'

/** The state of a debt, and its colour. If it is both settled and void, it is "已结清", but grey. */
export function standing(head: ArrearsHeader) {
  const state = head.issettled ? '已结清' : isVoid(head) ? '已作废' : '未结清'
  return { state, colour: isVoid(head) ? 'grey' : head.issettled ? 'green' : 'red' } as const
}
