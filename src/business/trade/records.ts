import type { StoredFile } from '@/util/files/file'
import type { AccountLine } from '@/business/document/accounts'
import type { GoodsLine } from '@/business/goods/lines'

/** The fields that all four kinds have. An id is 0 if the kind doesn't have it. */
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
  /** For a return, the order that it belongs to. */
  relationid: number
  relationnumber: string
  detail: GoodsLine[]
  accounts: AccountLine[]
  otherexpenses: number | string
  /** For a sales order, "其他" adds the fee to the total. All other types subtract it. */
  amounttype: string
  /** For a return, the refund that is still open. */
  unpaidamount: number | string
  /** For a sales order, who reminds the customer, and when. */
  noticestaffid: number
  noticestaffname: string
  noticedatetime: string
  remarks: string
}

/** A stored document, or the order that a return belongs to. */
export interface TradeDocument extends TradeFields {
  id: number
  state: string
  /** Sales orders have their lines here, not in `detail`. */
  goods?: GoodsLine[]
  quantity: number
  /** The sum of the goods. In a sales return it is `totalgoodsamount`. */
  totalamount: number
  totalgoodsamount?: number
  payamount: number
  /** For a return, the amount that was paid on its order. */
  refundamount?: number
  isunpaidamount?: boolean
  files?: StoredFile[]
  rejectcontent: string
  createpersonname: string
  createddatetime: string
}

/** A document in the list. */
export interface TradeSummary {
  id: number
  stateid: number
  statename: string
  customername?: string
  suppliername?: string
  warehousename: string
  brokeragename: string
  accountname: string
  /** For a return, the names of its goods. */
  goods: string
  servicedate: string
  payamount: number
  ispc: boolean
}

/** A reason why the service hasn't saved or reviewed a sales order. */
export interface SaleWarning {
  /** True if it is about the price, false if it is about the stock. */
  waringtype: boolean
  goodsname: string
  quantity: number
  unitname: string
  price: number
  amount: number
  lastprice: number
  /** The customer's name, if the last price was theirs. */
  relactionname: string
  usablequantity: number
}
export interface Warned {
  /** If this is set, nothing was saved or reviewed, even if the list is empty. */
  warningdata?: SaleWarning[] | null
}
