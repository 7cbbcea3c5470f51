import type { StoredFile } from '@/util/files/file'
import type { AccountLine } from '../document/accounts'
import type { GoodsLine } from '../goods/lines'

/** What the four kinds say alike, whoever writes or reads them. An id that a kind doesn't have is 0. */
export interface TradeFields {
  number: string
  servicedate: string
  brokerageid: number
  brokeragename: string
  warehouseid: number
  warehousename: string
  customerid: number
  customername: string
  contractid: number
  contractname: string
  supplierid: number
  suppliername: string
  /** Of a return: the order that it is made against. */
  relationid: number
  relationnumber: string
  detail: GoodsLine[]
  accounts: AccountLine[]
  otherexpenses: number | string
  /** Of a sales order: "其他" adds the fee, every other type takes it off. */
  amounttype: string
  /** Of a return: the refund that is still open. */
  unpaidamount: number | string
  /** Of a sales order: who duns the customer, and when. */
  noticestaffid: number
  noticestaffname: string
  noticedatetime: string
  remarks: string
}

/** A saved document, or the order that a return is made from, as the service gives it. */
export interface TradeDocument extends TradeFields {
  id: number
  state: string
  /** Sales orders have their lines here, not in `detail`. */
  goods?: GoodsLine[]
  quantity: number
  /** What the goods come to; a sales return has that in `totalgoodsamount`. */
  totalamount: number
  totalgoodsamount?: number
  payamount: number
  /** What was paid on a return's order. */
  refundamount?: number
  isunpaidamount?: boolean
  files?: StoredFile[]
  rejectcontent: string
  createpersonname: string
  createddatetime: string
}

/** A row of the lists. */
export interface TradeSummary {
  id: number
  stateid: number
  statename: string
  customername?: string
  suppliername?: string
  warehousename: string
  brokeragename: string
  accountname: string
  /** The goods of a return, as one text. */
  goods: string
  servicedate: string
  payamount: number
  ispc: boolean
}

/** Why the service has not saved or reviewed a sales order. */
export interface SaleWarning {
  /** True: the price; false: the stock. */
  waringtype: boolean
  goodsname: string
  quantity: number
  unitname: string
  price: number
  amount: number
  lastprice: number
  /** The customer, if the last price was made with them. */
  relactionname: string
  usablequantity: number
}
export interface Warned {
  /** Also an empty list means that nothing was done. */
  warningdata?: SaleWarning[] | null
}
