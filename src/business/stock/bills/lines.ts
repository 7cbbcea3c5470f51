import type { ChosenGoods } from '@/business/goods/catalogue'

/** A new line in the form of a transfer or a stocktaking. */
export const stockLine = (goods: ChosenGoods) => ({
  goodsid: goods.id,
  goodsname: goods.name,
  goodsnumber: goods.number,
  goodsremark: goods.remark,
  goodsunit: goods.unitname ?? '',
  goodspic: goods.goodspic,
  goodsprice: goods.retailprice,
  paperquantity: goods.paperquantity as number | undefined,
  /** For a transfer, the quantity that is moved. "" if its box is empty. */
  goodsquantity: goods.goodsquantity as number | string,
  /** For a stocktaking, the quantity that was typed. */
  actualquantity: undefined as number | undefined,
})
export type StockLine = ReturnType<typeof stockLine>

/** Until a count is typed, the books hold. */
export const countOf = ({ actualquantity, paperquantity }: StockLine) => actualquantity ?? paperquantity ?? 0

/** The fields of a line's goods that are sent for both kinds. */
export const sentGoods = (line: StockLine) => ({
  GoodsId: line.goodsid,
  GoodsName: line.goodsname,
  GoodsNumber: line.goodsnumber,
  GoodsRemark: line.goodsremark,
  GoodsUnit: line.goodsunit,
  GoodsPic: line.goodspic,
  PaperQuantity: line.paperquantity,
})
