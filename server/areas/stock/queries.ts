/*
 * Sums up stock per goods and per warehouse, and lists the movements behind it. No balance is
 * stored: `askedMoves` fetches the movements that fit the call, and `periodOf` splits them by date
 * into opening, start and end figures. Both overviews and both ledgers use the same split, so
 * their figures follow the same rules. Quantities are signed, with goods going out below zero.
 */
import dayjs from 'dayjs'
import { getDate } from '../../../src/util/date'
import { goodsLineOf, isOfType } from '../../data/goods'
import { isAsked } from '../../frame/checks'
import { holds, paged, type Ask, type Company } from '../../frame/company'
import type { Facts } from '../../frame/facts'
import { sum, within } from '../../frame/records'
import { costOf, opening } from './goods'
import { bySort } from './sort'

type Move = Facts['stock']
export const quantityOf = (moves: Move[]) => sum(moves.map(({ quantity }) => quantity))

/** The period that a call names in `Type`. What all time starts with is the opening stock. */
function periodOf({ world }: Company, ask: Ask) {
  const { time1, time2 } = getDate(ask.text('type'), dayjs(world.now()))
  // Without a start date nothing could be earlier, so the opening movements take that place.
  const isBefore = (move: Move) => (time1 ? move.date < time1 : move.type === opening)
  const isInside = ({ date }: Move) => within(date, time1, time2)
  return {
    isBefore,
    isInside,
    timestr: time1 ? `${time1} 至 ${time2}` : '全部时间',
    // The start and end figures depend on the period, `initinventory` doesn't. Over all time, an
    // opening of 100, then 30 in and 20 out, give 100, 100 and 110.
    balances: (moves: Move[]) => ({
      initinventory: quantityOf(moves.filter(({ type }) => type === opening)),
      lastinventory: quantityOf(moves.filter(isBefore)),
      inventory: quantityOf(moves.filter(({ date }) => within(date, '', time2))),
    }),
  }
}

/** Stock and its ledgers, summed up from what all areas tell of their movements. */
export function queries(company: Company) {
  const askedMoves = (ask: Ask, withVoided = false) =>
    company
      .facts('stock', { withVoided })
      .filter((move) => isAsked(ask, 'goodsid', move.goodsid) && isAsked(ask, 'warehouseid', move.warehouseid))

  /** `nameOf` heads a row with what the ledger's own head doesn't say. */
  const ledger = (right: string, nameOf: (move: Move) => string) => (ask: Ask) => {
    ask.need(right)
    const { isBefore, isInside, balances, timestr } = periodOf(company, ask)
    const valid = askedMoves(ask)
    // Over all time the opening stock is both before and inside. It is taken out here because
    // `calcount` holds it already: 100 + 30 - 20 = 110 has to add up.
    const moved = valid.filter((move) => isInside(move) && !isBefore(move))
    // Voided movements may be listed if asked for, but the totals come from `valid`, without them.
    // The keyword narrows the rows and not the totals either. Rows run from the newest day back,
    // with opening stock last within its day.
    const rows = askedMoves(ask, ask.flag('showtovoid'))
      .filter((move) => isInside(move) && holds(ask.text('key'), move.number, move.partnername, nameOf(move)))
      .sort((a, b) => b.date.localeCompare(a.date) || Number(a.type === opening) - Number(b.type === opening))
      .map((move) => ({
        type: move.type,
        relationid: move.id,
        relationname: nameOf(move),
        relationnumber: move.number,
        incount: Math.max(0, move.quantity),
        outcount: Math.max(0, -move.quantity),
        isvoid: !!move.isvoid,
      }))
    const { inventory: totalcount, lastinventory: calcount } = balances(valid)
    return {
      // one of the two ledgers sends its offset as `PageIndex`
      ...paged(rows, ask, ask.int('offset') || ask.int('PageIndex')),
      ...{ totalcount, calcount, timestr },
      incount: quantityOf(moved.filter(({ quantity }) => quantity > 0)),
      outcount: -quantityOf(moved.filter(({ quantity }) => quantity < 0)),
    }
  }

  return {
    'POST psi/InventorySearch/list': (ask: Ask) => {
      ask.need('进销存.库存查询.查看')
      const { balances } = periodOf(company, ask)
      const moves = askedMoves(ask)
      const rows = company.goods.rows
        .filter(
          (goods) =>
            holds(ask.text('key'), goods.name, goods.number) && isOfType(company, goods, ask.ids('goodstypeids')),
        )
        .sort(bySort)
        .map(({ id, name }) => {
          const stock = balances(moves.filter(({ goodsid }) => goodsid === id))
          // The average over all warehouses and dates, whatever warehouse or period was asked for.
          const costprice = costOf(company, id)
          const amount = (stock.inventory * costprice).toFixed(2)
          return { id, name, unitname: goodsLineOf(company, id).goodsunit, costprice, amount, ...stock }
        })
        .filter(({ inventory }) => inventory || !ask.flag('ishide'))
      // The totals cover all rows that were found, not just the page sent. `totalamount` adds up
      // the rounded amounts, so it agrees with the lines.
      return {
        ...paged(rows, ask),
        ...balances(moves.filter(({ goodsid }) => rows.some(({ id }) => id === goodsid))),
        totalamount: sum(rows.map(({ amount }) => amount)).toFixed(2),
      }
    },
    'POST psi/InventorySearch/Detail': ledger(
      '进销存.库存查询.查看',
      (move) => move.partnername || company.warehouses.get(move.warehouseid).name,
    ),

    'POST psi/GoodsInventorySearch/list': (ask: Ask) => {
      ask.need('进销存.商品查询.查看')
      const { balances } = periodOf(company, ask)
      const moves = askedMoves(ask)
      const rows = company.warehouses.rows
        .filter(({ name }) => holds(ask.text('key'), name))
        .sort(bySort)
        .map(({ id, name }) => ({ id, name, ...balances(moves.filter(({ warehouseid }) => warehouseid === id)) }))
      // Renames the end figure to `totalcount`; `starts` keeps the opening and start figures.
      const { inventory: totalcount, ...starts } = balances(
        moves.filter(({ warehouseid }) => rows.some(({ id }) => id === warehouseid)),
      )
      // `filter` makes a copy, so sorting it leaves `rows` in their order for paging. With equal
      // stock the warehouse listed first wins, and without any stock above 0 the name is empty.
      const [fullest] = rows.filter(({ inventory }) => inventory > 0).sort((a, b) => b.inventory - a.inventory)
      return { ...paged(rows, ask), ...starts, totalcount, championname: fullest?.name ?? '' }
    },
    'POST psi/GoodsInventorySearch/Detail': ledger(
      '进销存.商品查询.查看',
      (move) => company.goods.get(move.goodsid).name,
    ),
  }
}
