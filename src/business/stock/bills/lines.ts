import type { ChosenGoods } from '../../goods/catalogue'

/** A line of a transfer or of a stocktaking while its form is open. */
export const stockLine = (goods: ChosenGoods) => ({
  goodsid: goods.id,
  goodsname: goods.name,
  goodsnumber: goods.number,
  goodsremark: goods.remark,
  goodsunit: goods.unitname ?? '',
  goodspic: goods.goodspic,
  goodsprice: goods.retailprice,
  paperquantity: goods.paperquantity,
  /** What a transfer moves; "" while its box is empty. */
  goodsquantity: goods.goodsquantity as number | string,
  /** What a stocktaking has counted. */
  actualquantity: goods.paperquantity,
})
export type StockLine = ReturnType<typeof stockLine>

/** What the service is told of the goods on either kind of line. */
export const sentGoods = (line: StockLine) => ({
  GoodsId: line.goodsid,
  GoodsName: line.goodsname,
  GoodsNumber: line.goodsnumber,
  GoodsRemark: line.goodsremark,
  GoodsUnit: line.goodsunit,
  GoodsPic: line.goodspic,
  PaperQuantity: line.paperquantity,
})
