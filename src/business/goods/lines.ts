import { numbered, rowRules } from '@/util/form'
import { amountFor, sumMoney } from '@/util/numbers'
import type { ChosenGoods, GoodsRow } from './catalogue'

/** A line of a document. A number that the user types is a text. */
export interface GoodsLine {
  /** The id of a saved line. */
  id?: number
  goodsid: number
  goodsnumber: string
  goodsname: string
  goodsunitid: number
  /** The name of the unit in sales, their returns, opportunities and contracts. */
  goodsunitname?: string
  /** The name of the unit in purchases and their returns. */
  goodsunit?: string
  goodsquantity: number | string
  goodsprice: number | string
  goodsremark: string
  goodspic: string
  goodstypename?: string
  /** The amount when the line was created. The service wants it, but the screens show `lineAmount`. */
  goodsamount?: number
  /** The stock in the document's warehouse when the line was created. */
  paperquantity?: number
  /** In a return: how many may be returned, and the id of the line that it returns. */
  fixcount?: number
  relationreturnid?: number
}
type Counted = Pick<GoodsLine, 'goodsquantity'>
type Priced = Pick<GoodsLine, 'goodsquantity' | 'goodsprice'>

/** The quantity of a line. Users can type only whole numbers, but the service may send a fraction. */
export const quantityOf = ({ goodsquantity }: Counted) => Number(goodsquantity) || 0
export const totalQuantity = (lines: Counted[]) =>
  Number(lines.reduce((total, line) => total + quantityOf(line), 0).toFixed(6))

/** The amount of a line, rounded to the cent. Rows and totals both use it. */
export const lineAmount = (line: Priced) => amountFor(quantityOf(line), line.goodsprice)
export const totalAmount = (lines: Priced[]) => sumMoney(lines.map(lineAmount))

/** The rules for the lines of a form. */
export const goodsRules = (lines: GoodsLine[]) =>
  rowRules(lines, numbered('商品'), (i, label) => [
    [`goodsid${i}`, 'pint', `请选择${label}的商品选项`],
    [`goodsprice${i}`, 'notnull', `${label}金额不能为空`],
    [`goodsprice${i}`, 'Decimal', `${label}金额格式错误`],
  ])

export const priceOf = (goods: GoodsRow, { isSale }: { isSale: boolean }) =>
  isSale ? goods.retailprice : goods.stockprice

/** A new line of a sale, a purchase or a return. */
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

/** The lines after the user has chosen goods. Lines that stay get the new quantity; `fresh` creates the others. */
export function withChosen<Line extends Counted & { goodsid: number }>(
  lines: Line[],
  chosen: ChosenGoods[],
  fresh: (goods: ChosenGoods) => Line,
): Line[] {
  return chosen.flatMap((goods) => {
    const own = lines.filter(({ goodsid }) => goodsid === goods.id)
    if (!own.length) return [fresh(goods)]
    if (totalQuantity(own) === goods.goodsquantity) return own
    // an article from a contract may be on several lines: fill them one by one, and put the rest into the last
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
