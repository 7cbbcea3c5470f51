import { amountFor } from '../../../src/util/numbers'
import { goodsLineOf } from '../../data/goods'
import { isKnown, refuseIf } from '../../frame/checks'
import type { Ask, Company } from '../../frame/company'
import { priceOf, sum } from '../../frame/records'
import type { Reviewed } from '../../frame/reviewed'

export interface Line {
  id: number
  goodsid: number
  goodsquantity: number
  goodsprice: number
  goodsremark: string
  /** Of a return: the line of its order. */
  relationreturnid?: number
}
/** An order or a return, of either side. */
export interface Trade {
  /** The customer or the supplier; a sale may have none. */
  partnerid: number
  warehouseid: number
  detail: Line[]
  accounts: { accountid: number; amount: number }[]
  /** A discount is negative. */
  fee: number
  /** Of a sale and its returns. */
  contract?: { contractid: number; contractname: string; contactsid?: number; contactsname?: string }
  /** Of a sales order. */
  amounttype?: string
  noticestaffid?: number
  noticedatetime?: string
  /** Of a return. */
  relationid?: number
  unpaidamount?: number
}
export type Bill = Reviewed<Trade>

/** `sign` is the way that the money goes; the goods go the other way. `tells` is the code of a reminder. */
// prettier-ignore
export const kinds = {
  sales:       { right: '进销存.销售单',   partner: 'customer', sign: 1,  moved: '销售',     booked: '销售单出货', tells: 405 },
  salesreturn: { right: '进销存.销售退货', partner: 'customer', sign: -1, moved: '销售退货', booked: '销售单退货', tells: 406 },
  stock:       { right: '进销存.进货单',   partner: 'supplier', sign: -1, moved: '进货',     booked: '进货单进货', tells: 407 },
  stockreturn: { right: '进销存.进货退货', partner: 'supplier', sign: 1,  moved: '进货退货', booked: '进货单退货', tells: 408 },
} as const
export type Kind = keyof typeof kinds

export const amountOf = (line: Line) => amountFor(line.goodsquantity, line.goodsprice)
export const quantityOf = (lines: Line[]) => sum(lines.map((line) => line.goodsquantity))
export const goodsTotalOf = ({ detail }: Pick<Trade, 'detail'>) => sum(detail.map(amountOf))
export const totalOf = (bill: Pick<Trade, 'detail' | 'fee'>) => sum([goodsTotalOf(bill), bill.fee])
export const paidOf = ({ accounts }: Trade) => sum(accounts.map(({ amount }) => amount))

export const partnerOf = (company: Company, kind: Kind, { partnerid }: Trade) =>
  company[`${kinds[kind].partner}s`].rows.find(({ id }) => id === partnerid)?.name ?? ''

/** A line as it is read: each side has its own key for the unit. */
export function shownLine(company: Company, kind: Kind, line: Line) {
  const { goodsunit, goodsunitname, ...goods } = goodsLineOf(company, line.goodsid)
  const unit = kinds[kind].partner === 'customer' ? { goodsunitname } : { goodsunit }
  return { ...line, ...goods, ...unit, goodsamount: amountOf(line) }
}

/** What every read says beside the head. */
export function shownTrade(company: Company, kind: Kind, bill: Trade) {
  const { partner } = kinds[kind]
  return {
    [`${partner}id`]: bill.partnerid,
    [`${partner}name`]: partnerOf(company, kind, bill),
    ...(partner === 'customer' && { contractid: 0, contractname: '', ...bill.contract }),
    warehouseid: bill.warehouseid,
    warehousename: company.warehouses.get(bill.warehouseid).name,
    accounts: bill.accounts.map((line) => ({ ...line, accountname: company.accounts.get(line.accountid).name })),
    quantity: quantityOf(bill.detail),
    otherexpenses: bill.fee,
    payamount: paidOf(bill),
  }
}

/** What the bodies of all four kinds have. A line that was there before keeps its id. */
export function readTrade(company: Company, kind: Kind, ask: Ask, old?: Trade): Trade {
  const { partner } = kinds[kind]
  const sent = ask.sent as Partial<Trade>
  const oldIds = old?.detail.map(({ id }) => id) ?? []
  let lastId = Math.max(0, ...oldIds)
  const trade = {
    partnerid: ask.int(`${partner}id`),
    warehouseid: ask.int('warehouseid'),
    fee: sum([ask.text('otherexpenses')]),
    detail: (sent.detail ?? []).map((line) => ({
      id: oldIds.includes(line.id) ? line.id : ++lastId,
      goodsid: Number(line.goodsid),
      goodsquantity: Number(line.goodsquantity),
      goodsprice: priceOf(line.goodsprice),
      goodsremark: line.goodsremark ?? '',
      relationreturnid: line.relationreturnid,
    })),
    accounts: (sent.accounts ?? []).map((line) => ({ accountid: Number(line.accountid), amount: sum([line.amount]) })),
  }
  refuseIf(
    [!isKnown(company.warehouses, trade.warehouseid), '请选择仓库'],
    [partner === 'supplier' && !isKnown(company.suppliers, trade.partnerid), '请选择供应商'],
    [partner === 'customer' && trade.partnerid && !isKnown(company.customers, trade.partnerid), '客户不存在'],
    [!trade.detail.length || !trade.detail.every((line) => isKnown(company.goods, line.goodsid)), '请选择商品'],
    [!trade.detail.every((line) => line.goodsquantity >= 0) || !quantityOf(trade.detail), '请填写商品数量'],
    [trade.detail.some((line) => line.goodsprice < 0), '商品单价不能为负数'],
    [
      !trade.accounts.length || !trade.accounts.every((line) => isKnown(company.accounts, line.accountid)),
      '请选择结算账户',
    ],
  )
  return trade
}
