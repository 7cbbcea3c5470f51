import { uri } from '@/platform/uri'
import { rowCopies } from '@/util/form'
import { toNumber } from '@/util/numbers'
import type { GoodsRow } from '@/business/goods/catalogue'
import type { GoodsLine } from '@/business/goods/lines'
import type { CrmKind } from '../kinds'
import { readRows } from '../reads'

/** The stored lines of an opportunity or a contract. */
export const readLines = ({ table }: CrmKind, id: string | number) =>
  readRows<GoodsLine>(uri`/api/CRM/${table}/Goods/Get${table}Goods?Id=${id}`, 'get')

/** A new line: one piece at the retail price. */
export const lineOf = (goods: GoodsRow): GoodsLine => ({
  goodsid: goods.id,
  goodsnumber: goods.number,
  goodsname: goods.name,
  goodsunitid: goods.unitid,
  goodsunitname: goods.unitname,
  goodsquantity: 1,
  goodsprice: toNumber(goods.retailprice),
  goodsremark: goods.remark,
  goodspic: goods.goodspic,
})

/** Copies a stored line for another record. */
export const copyOf = (line: GoodsLine): GoodsLine => ({
  goodsid: line.goodsid,
  goodsnumber: line.goodsnumber,
  goodsname: line.goodsname,
  goodsunitid: line.goodsunitid,
  goodsunitname: line.goodsunitname,
  goodsquantity: line.goodsquantity,
  goodsprice: line.goodsprice,
  goodsremark: line.goodsremark,
  goodspic: line.goodspic,
})

export const goodsCopies = (lines: GoodsLine[]) => rowCopies(lines, 'goodsid', 'goodsprice')
