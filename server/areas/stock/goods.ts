/*
 * Serves the goods, and derives their opening movements and average cost. The opening stock is
 * kept on the goods as one line per warehouse; `openingMoves` turns these lines into stock facts,
 * and `costOf` reads them back together with the purchases. `goods` hands `masterTable` the
 * reading and the rules of a form and adds the worked-out columns for display. Changing opening
 * quantities, or deleting goods that have stock, has to pass `needUnlocked` first.
 */
import {
  goodsLineOf,
  isOfType,
  isUsed,
  needUnlocked,
  stockOf,
  units,
  type Goods,
  type OpeningStock,
} from '../../data/goods'
import { isKnown, refuseIf } from '../../frame/checks'
import type { Ask, Company } from '../../frame/company'
import type { Facts } from '../../frame/facts'
import { nameIn } from '../../frame/lookups'
import { masterTable } from '../../frame/master'
import { priceOf, sum } from '../../frame/records'
import { lineage } from '../../frame/tree'
import { bySort, nextSort } from './sort'

/**
 * Marks the opening movements: `costOf` and the stock queries recognise them by this type.
 */
export const opening = '期初库存'
/**
 * `amount` is the cost of one unit, not of the whole line. The date is the day part of the
 * creation time, or empty if there is none.
 */
export const openingMoves = (company: Company): Facts['stock'][] =>
  company.goods.rows.flatMap(({ id, number, initdetail, createddatetime = '' }) =>
    initdetail.map(({ warehouseid, initinventory, amount }) => ({
      ...{ book: 'psi', type: opening, id, number, date: createddatetime.slice(0, 10) },
      ...{ goodsid: id, warehouseid, quantity: initinventory, cost: amount },
    })),
  )

/** The average cost of the opening stock and of all purchases; without any, the purchase price. */
export function costOf(company: Company, id: number) {
  // Movements without a cost are left out, or they would make the sum NaN.
  const bought = company
    .facts('stock')
    .filter(({ goodsid, type, cost }) => goodsid === id && [opening, '进货'].includes(type) && cost !== undefined)
  const count = sum(bought.map(({ quantity }) => quantity))
  // Weighted by quantity: 10 at 5 and 30 at 7 make 260 paid for 40, so 6.5 each.
  const paid = sum(bought.map(({ quantity, cost }) => quantity * cost!))
  return count ? sum([paid / count]) : company.goods.get(id).stockprice
}

function readOpening(company: Company, ask: Ask): OpeningStock[] {
  // With the flag off, lines that were sent are ignored and the goods end up without opening
  // stock.
  const sent = ask.flag('setwarehouse') ? ((ask.sent.initdetail ?? []) as Record<string, unknown>[]) : []
  const lines = sent.map((line) => ({
    warehouseid: Number(line.warehouseid),
    initinventory: Number(line.initinventory) || 0,
    amount: priceOf(line.amount),
    unsalableday: Number(line.unsalableday) || 0,
    description: String(line.description ?? ''),
  }))
  refuseIf(
    [lines.some(({ warehouseid }) => !isKnown(company.warehouses, warehouseid)), '请选择仓库'],
    [new Set(lines.map(({ warehouseid }) => warehouseid)).size < lines.length, '同一仓库只能填写一条期初信息'],
  )
  return lines
}
/**
 * Sums up the opening quantities as text, such as '1:10,2:5', for comparing old with new. Lines
 * with 0 are left out, and prices and remarks don't show, so changing those doesn't count as a
 * change of stock. The order of the lines does count.
 */
const quantities = (lines: OpeningStock[] = []) =>
  lines.flatMap(({ warehouseid, initinventory }) => (initinventory ? `${warehouseid}:${initinventory}` : [])).join()

export function goods(company: Company) {
  const table = masterTable(company, company.goods, {
    right: '进销存.商品信息',
    noun: '商品',
    read(ask, old) {
      const price = (key: string) => Number(ask.text(key))
      // Existing goods keep their number, whatever is sent; `old` is missing for new ones.
      const fields = {
        number: old?.number ?? ask.text('number').trim(),
        name: ask.text('name'),
        goodstypeid: ask.int('goodstypeid'),
        unitid: ask.int('unitid'),
        specification: ask.text('specification'),
        sort: ask.int('sort'),
        retailprice: price('retailprice'),
        lowerprice: price('lowerprice'),
        stockprice: price('stockprice'),
        minstock: ask.int('minstock'),
        maxstock: ask.int('maxstock'),
        open: ask.flag('open'),
        remark: ask.text('remark'),
        goodspic: ask.text('goodspic'),
        initdetail: readOpening(company, ask),
      }
      // A price that isn't a number is NaN, and `NaN >= 0` is false, so it is refused along with
      // negative ones.
      refuseIf(
        [!fields.number, '请填写商品编号'],
        [company.goods.rows.some((other) => other !== old && other.number === fields.number), '该商品编号已存在'],
        [!isKnown(company.goodsTypes, fields.goodstypeid), '请选择商品分类'],
        [!nameIn(units, fields.unitid), '请选择商品单位'],
        [![fields.retailprice, fields.lowerprice, fields.stockprice].every((one) => one >= 0), '价格格式错误'],
      )
      // New goods without opening quantities compare '' with '' and pass.
      if (quantities(fields.initdetail) !== quantities(old?.initdetail)) needUnlocked(company)
      return fields
    },
    rivals: (one, other) => one.specification === other.specification,
    inUse: ({ id }) => isUsed(company, ({ goodsid }) => goodsid === id),
  })

  // The cost is worked out anew for each row from the stock facts. `setwarehouse` isn't stored: it
  // follows from there being opening lines.
  const shown = (row: Goods) => ({
    ...row,
    goodstypename: lineage(company.goodsTypes, row.goodstypeid)
      .map(({ name }) => name)
      .join('/'),
    unitname: nameIn(units, row.unitid),
    costprice: costOf(company, row.id),
    setwarehouse: row.initdetail.length > 0,
    initdetail: row.initdetail.map((line) => ({
      ...line,
      warehousename: company.warehouses.get(line.warehouseid).name,
    })),
  })
  const list = (row: (goods: Goods) => object) =>
    table.list({
      row,
      forAll: true,
      search: ({ number }) => [number],
      // An empty `open` lists goods of both kinds, so it has to be told apart from a sent false.
      where: (one, ask) =>
        isOfType(company, one, ask.ids('goodstypeids')) && (!ask.text('open') || one.open === ask.flag('open')),
      order: bySort,
    })

  return {
    'POST psi/goods/list': list(shown),
    'POST psi/InventoryCheck/InventoryList': (ask: Ask) =>
      list((row) => {
        // Spread after `shown`, so these two replace the picture and the type name from there.
        const { goodspic, goodstypename } = goodsLineOf(company, row.id)
        return {
          ...shown(row),
          goodspic,
          goodstypename,
          paperquantity: stockOf(company, row.id, ask.int('warehouseid')),
        }
      })(ask),
    'GET psi/goods/GenerateSort': () => nextSort(table),
    'GET psi/goods/views': (ask: Ask) => {
      // the stock ledger is headed by its goods
      if (!company.may(ask.me, '进销存.库存查询.查看')) ask.need('进销存.商品信息.查看')
      return shown(table.get(ask.int('id')))
    },
    'POST psi/goods/create': table.create,
    'POST psi/goods/Edit': table.edit,
    'GET psi/goods/delete': (ask: Ask) => {
      // Goods whose stock is 0 can go without this check.
      if (ask.ids('ids').some((id) => stockOf(company, id))) needUnlocked(company)
      table.delete('ids')(ask)
    },
  }
}
