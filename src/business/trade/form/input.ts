import { today } from '@/util/date'
import { storedNames, type StoredFile } from '@/util/files/file'
import { sumMoney, toFloat } from '@/util/numbers'
import { account } from '@/util/session/account'
import { emptyAccount } from '@/business/document/accounts'
import { quantityOf, totalAmount, type GoodsLine } from '@/business/goods/lines'
import type { TradeKind } from '../kinds'
import type { TradeDocument, TradeFields } from '../records'

/** The amounts of the order that a return belongs to. If it can't be read, those of the stored return. */
export interface OrderAmounts {
  /** The quantity of all goods of the order. `fee` and `unpaid` are valid only if all are returned. */
  quantity: number
  fee: number
  unpaid: number
  /** The fee is a discount, although `fee` has no sign. */
  isdiscount: boolean
  /** The open refund is shown. */
  isunpaidamount: boolean
  /** What was paid on the order. */
  refund: number
  /** What can still be paid back of it: no more than the rest of the order is worth, less what is open. */
  refundable: number
  /** The open refund that the user has typed for a part of the goods. It is valid only for goods of the same worth. */
  partly?: { worth: number; unpaid: number | string }
}
/** The fields of the form. */
export interface TradeInput extends TradeFields {
  id?: number | string
  /** The stored attachments. */
  files: StoredFile[]
  /** The stored names of the present attachments, joined by ",". */
  attached: string
  ignorewarning: boolean
  /** Asks the user if the order or contract has changed since the form has taken it over. */
  maySave?: () => Promise<boolean>
  /** Undefined if there is no order, or if it hasn't been read yet. */
  source?: OrderAmounts
  /** For a stored return: the amounts of its order as they are now. The form starts with the stored ones. */
  latest?: OrderAmounts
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

/** The amounts that a return takes from its order, or from itself if it is stored. */
function sourceOf({ isSale }: TradeKind, record: TradeDocument, lines: GoodsLine[]): OrderAmounts {
  const fee = toFloat(record.otherexpenses)
  const unpaid = toFloat(record.unpaidamount)
  const refund = toFloat(record.refundamount)
  return {
    quantity: Number(record.quantity) || 0,
    fee: isSale ? Math.abs(fee) : fee,
    isdiscount: isSale && fee < 0,
    unpaid,
    isunpaidamount: !!record.isunpaidamount,
    refund,
    refundable: Math.min(refund, sumMoney([totalAmount(lines), fee, -unpaid])),
  }
}
function returnFields(kind: TradeKind, record: TradeDocument, lines: GoodsLine[]) {
  const source = sourceOf(kind, record, lines)
  return { source, otherexpenses: source.fee, unpaidamount: source.unpaid }
}
const orderLines = ({ isSale }: TradeKind, order: TradeDocument) => (isSale ? order.goods : order.detail) ?? []

/**
 * The fields that change when another order is chosen. In a purchase return, goods that were already returned are left
 * out.
 */
export const fromOrder = (kind: TradeKind, order: TradeDocument) => ({
  ...returnFields(kind, order, orderLines(kind, order)),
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
  detail: orderLines(kind, order)
    .filter((line) => kind.isSale || quantityOf(line) > 0)
    .map((line) => ({ ...line, id: 0, relationreturnid: line.id, fixcount: quantityOf(line) })),
})

/** The fields of the form for a stored document. A return may come with its order. */
export function storedInput(kind: TradeKind, record: TradeDocument, order?: TradeDocument): TradeInput {
  const given = Object.fromEntries(Object.entries(record).filter(([, value]) => value !== null))
  const detail = (kind.key === 'sales' ? record.goods : record.detail) ?? []
  const files = record.files ?? []
  return {
    ...newInput(),
    ...{ brokerageid: 0, brokeragename: '', accounts: [] },
    ...given,
    ...(kind.source && returnFields(kind, record, detail)),
    latest: order && {
      ...sourceOf(kind, order, orderLines(kind, order)),
      partly: { worth: totalAmount(detail), unpaid: toFloat(record.unpaidamount) },
    },
    relationid: Number(record.relationid) || 0,
    ignorewarning: false,
    detail,
    files,
    attached: storedNames(files),
  }
}
