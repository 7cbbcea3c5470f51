import { Refusal, type Company, type Row } from '../frame/company'
import { named, nameIn } from '../frame/lookups'
import { liesUnder } from '../frame/tree'

export interface GoodsType extends Row {
  pid: number
  name: string
  remark: string
  isdefault: boolean
}
export interface Warehouse extends Row {
  name: string
  sort: number
  isuse: boolean
  isdefault: boolean
  remarks: string
}
/** What lay in a warehouse when the goods was first entered. */
export interface OpeningStock {
  warehouseid: number
  initinventory: number
  /** The cost of one unit. */
  amount: number
  /** After that many days without a sale the goods counts as unsold; 0 is never. */
  unsalableday: number
  description: string
}
export interface Goods extends Row {
  number: string
  name: string
  goodstypeid: number
  unitid: number
  specification: string
  sort: number
  retailprice: number
  lowerprice: number
  stockprice: number
  minstock: number
  maxstock: number
  open: boolean
  remark: string
  /** A stored name, or "". */
  goodspic: string
  initdetail: OpeningStock[]
  createddatetime?: string
}
/** A line of some record, in whatever state that is. */
export interface GoodsUse {
  goodsid: number
  warehouseid?: number
}
export const isUsed = ({ goodsUses }: Company, test: (use: GoodsUse) => boolean) =>
  goodsUses.some((uses) => uses().some(test))

export const units = named('个 件 箱 盒 台 包 支 本 卷 把 套 千克 米')

export const defaultWarehouse = ({ warehouses }: Company) => warehouses.rows.find(({ isdefault }) => isdefault)

/** Is the goods of one of these types, or of a type below them? No types is all. */
export const isOfType = ({ goodsTypes }: Company, { goodstypeid }: Goods, types: number[]) =>
  !types.length || types.some((type) => liesUnder(goodsTypes, goodstypeid, type))

/** What every line of a document says of its goods. There the picture is an address. */
export function goodsLineOf(company: Company, goodsid: number) {
  const { number, name, unitid, goodstypeid, goodspic } = company.goods.get(goodsid)
  const unit = nameIn(units, unitid)
  return {
    goodsid,
    goodsnumber: number,
    goodsname: name,
    goodsunitid: unitid,
    goodsunitname: unit,
    goodsunit: unit,
    goodstypename: company.goodsTypes.get(goodstypeid).name,
    goodspic: goodspic && `/${goodspic}`,
  }
}

/** How much of the goods lies in that warehouse, or in all of them. */
export const stockOf = (company: Company, goodsid: number, warehouseid = 0) =>
  company
    .facts('stock')
    .filter((move) => move.goodsid === goodsid && (!warehouseid || move.warehouseid === warehouseid))
    .reduce((total, { quantity }) => total + quantity, 0)

/** To be called by whatever is about to move stock, a stocktaking aside. */
export function needUnlocked({ stockLock }: Company) {
  if (stockLock.locked) throw new Refusal('库存已锁定，无法进行出入库操作')
}
