import { today } from '@/util/date'
import { storedNames, type StoredFile } from '@/util/files/file'
import { toFloat } from '@/util/numbers'
import { account } from '@/util/session/account'
import { emptyAccount } from '../../document/accounts'
import { quantityOf } from '../../goods/lines'
import type { TradeKind } from '../kinds'
import type { TradeDocument, TradeFields } from '../records'

/** What a return remembers of its order or, once it is saved, of itself. */
export interface Source {
  /** The quantity of a full return, with which alone `fee` and `unpaid` hold. */
  quantity: number
  fee: number
  unpaid: number
  /** A sales return's fee is written without its sign. */
  isdiscount: boolean
  /** The open refund is shown. */
  isunpaidamount: boolean
  /** What was paid on the order. */
  refund: number
  /** The open refund as it was typed for a part of the goods. */
  partly?: { quantity: number; unpaid: number | string }
}
/** A document while it is written. */
export interface TradeInput extends TradeFields {
  id?: number | string
  /** The attachments that it was opened with. */
  files: StoredFile[]
  /** The stored names of the attachments as they stand, joined by ",". */
  attached: string
  ignorewarning: boolean
  /** Absent while a new return's order has not been read. */
  source?: Source
}

export const newInput = (): TradeInput => ({
  number: '',
  servicedate: today(),
  brokerageid: account.id,
  brokeragename: account.name,
  warehouseid: 0,
  warehousename: '',
  customerid: 0,
  customername: '',
  contractid: 0,
  contractname: '',
  supplierid: 0,
  suppliername: '',
  relationid: 0,
  relationnumber: '',
  detail: [],
  accounts: [emptyAccount()],
  otherexpenses: 0,
  amounttype: '其他',
  unpaidamount: 0,
  noticestaffid: 0,
  noticestaffname: '',
  noticedatetime: '',
  remarks: '',
  files: [],
  attached: '',
  ignorewarning: false,
})

/** What a return takes over from its order, and from itself when it is opened again. */
function returnFields({ isSale }: TradeKind, record: TradeDocument) {
  const fee = toFloat(record.otherexpenses)
  const source: Source = {
    quantity: Number(record.quantity) || 0,
    fee: isSale ? Math.abs(fee) : fee,
    isdiscount: isSale && fee < 0,
    unpaid: toFloat(record.unpaidamount),
    isunpaidamount: !!record.isunpaidamount,
    refund: toFloat(record.refundamount),
  }
  return { source, otherexpenses: source.fee, unpaidamount: source.unpaid }
}

/** All that changes with a return's order. A purchase return leaves out what has all gone back already. */
export const fromOrder = (kind: TradeKind, order: TradeDocument) => ({
  ...returnFields(kind, order),
  relationid: order.id,
  warehouseid: order.warehouseid,
  warehousename: order.warehousename ?? '',
  customerid: order.customerid ?? 0,
  customername: order.customername ?? '',
  contractid: order.contractid ?? 0,
  contractname: order.contractname ?? '',
  supplierid: order.supplierid ?? 0,
  suppliername: order.suppliername ?? '',
  accounts: order.accounts ?? [],
  detail: (kind.isSale ? (order.goods ?? []) : (order.detail ?? []).filter((line) => quantityOf(line) > 0)).map(
    (line) => ({ ...line, id: 0, relationreturnid: line.id, fixcount: quantityOf(line) }),
  ),
})

/** A saved document as its edit page starts with it. */
export function storedInput(kind: TradeKind, record: TradeDocument): TradeInput {
  const given = Object.fromEntries(Object.entries(record).filter(([, value]) => value !== null))
  const files = record.files ?? []
  return {
    ...newInput(),
    ...{ brokerageid: 0, brokeragename: '', accounts: [] },
    ...given,
    ...(kind.source && returnFields(kind, record)),
    relationid: Number(record.relationid) || 0,
    ignorewarning: false,
    detail: (kind.key === 'sales' ? record.goods : record.detail) ?? [],
    files,
    attached: storedNames(files),
  }
}
