/*
 * Reads, shows and changes the goods lines that are stored inside opportunities and contracts. A
 * whole form goes through `linesFrom`, which returns a new list for the record, while the routes
 * change one stored line at a time. Both paths take their numbers from `figures`, so the same
 * format checks hold for both. The changing routes reach the record through `kind.open`, which
 * turns down a closed one, and write a log entry for each line they touch.
 */
import { goodsLineOf, isOfType } from '../../data/goods'
import { askedIds, refuseIf } from '../../frame/checks'
import { asking, holds, paged, type Ask } from '../../frame/company'
import type { Named } from '../../frame/master'
import { isAmount, listIn } from './fields'
import type { Records } from './records'
import type { GoodsLine, Tables } from './tables'

/**
 * The line's own fields are spread last, so they win over fields of the same name that come from
 * the goods.
 */
export const shownLines = ({ company }: Tables, lines: GoodsLine[]) =>
  lines.map((line) => ({ ...goodsLineOf(company, line.goodsid), ...line }))

/**
 * The raw text is checked before it is converted. Only digits pass as a quantity: "12" becomes 12,
 * while "", "-1" and "1.5" are refused.
 */
function figures(ask: Ask) {
  refuseIf(
    [!/^\d+$/.test(ask.text('GoodsQuantity')), '商品数量格式错误'],
    [!isAmount(ask.text('GoodsPrice')), '商品单价格式错误'],
  )
  return {
    goodsquantity: ask.int('GoodsQuantity'),
    goodsprice: Number(ask.text('GoodsPrice')),
    goodsremark: ask.text('GoodsRemark'),
  }
}
/** The lines of a form's body. */
export const linesFrom = ({ company, nextLineId }: Tables, ask: Ask, old: GoodsLine[] = []): GoodsLine[] =>
  listIn(ask, 'goodsList').map((sent) => {
    const line = asking(company, ask.me, sent)
    const id = old.find((known) => known.id === line.int('id'))?.id ?? nextLineId()
    return { id, goodsid: company.goods.get(line.int('goodsid')).id, ...figures(line) }
  })

/** The stored lines of opportunities, or of contracts, one at a time. */
export function goodsRoutes<R extends Named & { goods: GoodsLine[] }>(crm: Tables, word: string, kind: Records<R>) {
  const { company } = crm
  const { goods, goodsTypes } = company
  // The callback reads the rows when it is called, so lines added later count too. Each call of
  // `goodsRoutes` registers one for its own kind of record.
  company.goodsUses.push(() => kind.table.rows.flatMap((row) => row.goods))
  const note = (ask: Ask, { id }: R, comment: string, { goodsid }: GoodsLine) =>
    crm.note(ask.me, kind.moduleid, id, { comment, columnname: '关联商品', currentvalue: goods.get(goodsid).name })

  // The request names only the line, so its record is found by searching the lines of all records.
  // An unknown id ends in `open(0)`. A record found this way holds the line, which is why the
  // second `find` may be asserted.
  function storedLine(ask: Ask) {
    ask.need(`${kind.right}.编辑`)
    const isIt = ({ id }: GoodsLine) => id === ask.int('id')
    const row = kind.open(kind.table.rows.find((one) => one.goods.some(isIt))?.id ?? 0)
    return { row, line: row.goods.find(isIt)! }
  }

  const path = `crm/${word}/Goods`
  return {
    [`GET ${path}/Get${word}Goods`]: (ask: Ask) => ({ data: shownLines(crm, kind.seen(ask).goods) }),
    [`POST ${path}/GetGoodsList`]: (ask: Ask) =>
      paged(
        goods.rows
          .filter((one) => one.open && holds(ask.text('Key'), one.name, one.number))
          .filter((one) => isOfType(company, one, ask.ids('GoodsTypeIds')))
          .map(({ id, name, number, retailprice, goodstypeid }) => ({
            ...{ id, name, number, retailprice },
            type: goodsTypes.get(goodstypeid).name,
          })),
        ask,
      ),
    [`POST ${path}/AddGoods`]: (ask: Ask) => {
      ask.need(`${kind.right}.查看`)
      const row = kind.open(ask.int(`${word}Id`))
      // All goods are looked up before the first line is pushed, so a lookup that throws leaves
      // the record as it was.
      for (const { id, retailprice } of askedIds(ask, 'ids').map(goods.get)) {
        // A new line starts with one piece at the retail price; `Save` changes both later.
        const line = { id: crm.nextLineId(), goodsid: id, goodsquantity: 1, goodsprice: retailprice, goodsremark: '' }
        row.goods.push(line)
        note(ask, row, '添加商品', line)
      }
    },
    [`POST ${path}/Save`]: (ask: Ask) => {
      const { row, line } = storedLine(ask)
      // `figures` runs before the assignment, so refused input leaves the stored line untouched.
      note(ask, row, '修改商品', Object.assign(line, figures(ask)))
    },
    [`POST ${path}/Delete`]: (ask: Ask) => {
      const { row, line } = storedLine(ask)
      // The line is compared as an object, not by id. `line` still holds it afterwards for the log
      // entry.
      row.goods = row.goods.filter((other) => other !== line)
      note(ask, row, '删除商品', line)
    },
  }
}
