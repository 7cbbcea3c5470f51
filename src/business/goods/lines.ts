import { numbered, rowRules } from '@/util/form'
import { amountFor, sumMoney } from '@/util/numbers'
import type { ChosenGoods, GoodsRow } from './catalogue'

/** One article of a document. What the user is typing is a text. */
export interface GoodsLine {
  /** Of a saved line. */
  id?: number
  goodsid: number
  goodsnumber: string
  goodsname: string
  goodsunitid: number
  /** The unit's name in sales, their returns, opportunities and contracts. */
  goodsunitname?: string
  /** The unit's name in purchases and their returns. */
  goodsunit?: string
  goodsquantity: number | string
  goodsprice: number | string
  goodsremark: string
  goodspic: string
  goodstypename?: string
  /** The amount when the line was made; the service expects it, the screens use `lineAmount`. */
  goodsamount?: number
  /** The stock in the document's warehouse when the line was made. */
  paperquantity?: number
  /** Of a return: the most that may be returned, and the line that it returns. */
  fixcount?: number
  relationreturnid?: number
}
type Counted = Pick<GoodsLine, 'goodsquantity'>
type Priced = Pick<GoodsLine, 'goodsquantity' | 'goodsprice'>

/** The boxes take whole numbers only; a fraction that the service sent counts in full. */
export const quantityOf = ({ goodsquantity }: Counted) => Number(goodsquantity) || 0
export const totalQuantity = (lines: Counted[]) =>
  Number(lines.reduce((total, line) => total + quantityOf(line), 0).toFixed(6))

/** To the cent, for a line's row and for every total alike. */
export const lineAmount = (line: Priced) => amountFor(quantityOf(line), line.goodsprice)
export const totalAmount = (lines: Priced[]) => sumMoney(lines.map(lineAmount))

/** The rules of a form's lines; they test the copies of `goodsid` and `goodsprice`. */
export const goodsRules = (lines: GoodsLine[]) =>
  rowRules(lines, numbered('商品'), (i, label) => [
    [`goodsid${i}`, 'pint', `请选择${label}的商品选项`],
    [`goodsprice${i}`, 'notnull', `${label}金额不能为空`],
    [`goodsprice${i}`, 'Decimal', `${label}金额格式错误`],
  ])

export const priceOf = (goods: GoodsRow, { isSale }: { isSale: boolean }) =>
  isSale ? goods.retailprice : goods.stockprice

/** A new line of a sale, of a purchase, or of their returns. */
export function tradeLine(goods: ChosenGoods, side: { isSale: boolean }): GoodsLine {
  const line = {
    goodsid: goods.id,
    goodsname: goods.name,
    goodsnumber: goods.number,
    goodsunitid: goods.unitid,
    ...(side.isSale ? { goodsunitname: goods.unitname } : { goodsunit: goods.unitname }),
    goodsprice: priceOf(goods, side),
    goodsquantity: goods.goodsquantity,
    goodsremark: goods.remark,
    paperquantity: goods.paperquantity,
    goodspic: goods.goodspic,
    goodstypename: goods.goodstypename,
  }
  return { ...line, goodsamount: lineAmount(line) }
}

/** The lines after "选好了": a line that stays takes the chosen quantity and keeps all else; `fresh` makes the others. */
export function withChosen<Line extends Counted & { goodsid: number }>(
  lines: Line[],
  chosen: ChosenGoods[],
  fresh: (goods: ChosenGoods) => Line,
): Line[] {
  return chosen.flatMap((goods) => {
    const own = lines.filter(({ goodsid }) => goodsid === goods.id)
    if (!own.length) return [fresh(goods)]
    if (totalQuantity(own) === goods.goodsquantity) return own
    // goods from a contract may stand on several lines: they are filled in turn, and the last takes what is left
    let left = goods.goodsquantity
    return own
      .map((line) => {
        const goodsquantity = line === own.at(-1) ? left : Math.min(left, quantityOf(line))
        left -= goodsquantity
        return { ...line, goodsquantity }
      })
      .filter(quantityOf)
  })
}
