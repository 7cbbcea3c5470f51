/*
 * Covers the life of an article's form: empty values, reading a stored article, checking it, and
 * the bodies that are sent. `goodsRules` names the fields that `goodsValues` lays out, including
 * one copy per opening line, so the two have to change together. A new article is sent through
 * `createBody` instead, which has capitalised keys. Opening lines count in rules, row copies and
 * the new body only while `setwarehouse` is on.
 */
import { orEmpty } from '@/util/empty'
import { numbered, rowCopies, rowRules, type FormRule } from '@/util/form'
import { toInt } from '@/util/numbers'
import { getRecord } from '@/util/request'

/** A number. If the user has typed it, it is sent as text. */
type Typed = number | string
/** The opening stock in one warehouse. */
export interface OpeningLine {
  warehouseid: number
  warehousename: string
  initinventory: Typed
  /** The cost of one unit, although the name says something else. */
  amount: Typed
  unsalableday: Typed
  description: string
}
/**
 * Warehouse and amount start empty, which their "notnull" rules in `goodsRules` are there to
 * catch. Opening stock and unsalable days have no such rule.
 */
export const freshLine = (): OpeningLine => ({
  warehouseid: 0,
  warehousename: '',
  initinventory: '',
  amount: '',
  unsalableday: '',
  description: '',
})

/**
 * Prices and stock limits start as "" rather than 0, so that an untouched box differs from a typed
 * 0. `sort` has no "notnull" rule and starts at 0.
 */
export const freshGoods = () => ({
  number: '',
  name: '',
  goodstypeid: 0,
  goodstypename: '',
  unitid: 0,
  unitname: '',
  specification: '',
  sort: 0 as Typed,
  retailprice: '' as Typed,
  lowerprice: '' as Typed,
  stockprice: '' as Typed,
  minstock: '' as Typed,
  maxstock: '' as Typed,
  open: true,
  remark: '',
  setwarehouse: false,
  /** The stored name of the picture. */
  goodspic: '',
  initdetail: [] as OpeningLine[],
})
export type GoodsInput = ReturnType<typeof freshGoods>
/**
 * `goodsValues` spreads whatever it is given, so for a stored article these two fields are sent
 * along with the change.
 */
export interface Goods extends GoodsInput {
  id: number
  costprice: Typed
}

export const goodsView = '/api/psi/goods/views'
/**
 * `initdetail` has to be a list, because `openingOf` passes it on to code that goes through its
 * rows.
 */
export const readGoods = async (Id: number | string) =>
  orEmpty(await getRecord<Goods>(goodsView, { Id }), { initdetail: [] })

/**
 * Switching `setwarehouse` off doesn't clear the lines in the form. With two lines typed and the
 * switch off, this gives [], so neither is checked; switched on again, both are back.
 */
const openingOf = (goods: GoodsInput) => (goods.setwarehouse ? goods.initdetail : [])

/** The record with copies of its lines' fields. The rules check it, and it is sent when an article is changed. */
export const goodsValues = (goods: GoodsInput) => ({
  ...goods,
  goodstypeid: toInt(goods.goodstypeid),
  ...rowCopies(openingOf(goods), 'warehousename', 'initinventory', 'amount', 'unsalableday'),
})

/**
 * The row rules take the same lines as `goodsValues`, so each index `i` has its copied field. The
 * warehouse is checked by its name, not by its id.
 */
export const goodsRules = (goods: GoodsInput): FormRule[] => [
  ['number', 'notnull', '请填写商品编号'],
  ['name', 'notnull', '请填写商品名称'],
  ['goodstypeid', 'chosen', '请选择商品分类'],
  ['unitid', 'chosen', '请选择商品单位'],
  ['sort', 'int', '排序必须是数字', '0,9'],
  ['retailprice', 'notnull', '请填写零售价'],
  ['retailprice', 'Decimal', '零售价格式错误'],
  ['lowerprice', 'notnull', '请填写最低价'],
  ['lowerprice', 'Decimal', '最低价格式错误'],
  ['stockprice', 'notnull', '请填写进货价格'],
  ['stockprice', 'Decimal', '进货价格格式错误'],
  ['minstock', 'notnull', '请填写最低库存量'],
  ['minstock', 'int', '最低库存量必须是数字', '0,8'],
  ['maxstock', 'notnull', '请填写最高库存量'],
  ['maxstock', 'int', '最高库存量必须是数字', '0,8'],
  ...rowRules(openingOf(goods), numbered('仓库信息'), (i, label) => [
    [`warehousename${i}`, 'notnull', `请选择“${label}”仓库`],
    [`initinventory${i}`, 'int', `“${label}”期初库存必须数字`, '0,8'],
    [`amount${i}`, 'notnull', `“${label}”初期成本价不能为空`],
    [`amount${i}`, 'Decimal', `“${label}”初期成本价格式错误`],
    [`unsalableday${i}`, 'int', `“${label}”滞销天数必须数字`, '0,9'],
  ]),
]

/**
 * Field names are written out one by one, so a new field of the form isn't sent until it is added
 * here.
 */
export function createBody(goods: GoodsInput) {
  // Renamed before `rowCopies` runs below, since the copies are made from these capitalised keys.
  const InitDetail = openingOf(goods).map((line) => ({
    WarehouseId: line.warehouseid,
    WarehouseName: line.warehousename,
    InitInventory: line.initinventory,
    Amount: line.amount,
    UnsalableDay: line.unsalableday,
    Description: line.description,
  }))
  return {
    Number: goods.number,
    Name: goods.name,
    GoodsTypeId: toInt(goods.goodstypeid),
    GoodsTypeName: goods.goodstypename,
    UnitId: goods.unitid,
    UnitName: goods.unitname,
    Specification: goods.specification,
    Sort: goods.sort,
    RetailPrice: goods.retailprice,
    LowerPrice: goods.lowerprice,
    StockPrice: goods.stockprice,
    MinStock: goods.minstock,
    MaxStock: goods.maxstock,
    Open: goods.open,
    Remark: goods.remark,
    SetWareHouse: goods.setwarehouse,
    GoodsPic: goods.goodspic,
    InitDetail,
    ...rowCopies(InitDetail, 'WarehouseName', 'InitInventory', 'Amount', 'UnsalableDay'),
  }
}
