/*
 * Works out, for each pair of goods and warehouse, the stock, the distance from its limits and the
 * days without a sale. `standing` computes one such row from the stock facts, and `kinds` holds
 * the tests that decide whether a row is a warning. The list builds the rows first, then filters
 * them by kind, while the single view returns one row from the same calculation.
 */
import dayjs from 'dayjs'
import { goodsLineOf, type Goods, type Warehouse } from '../../data/goods'
import { isAsked } from '../../frame/checks'
import { holds, paged, type Ask, type Company } from '../../frame/company'
import type { Facts } from '../../frame/facts'
import { quantityOf } from './queries'

/** Goods whose stock in a warehouse breaks their limits, or has lain there unsold for longer than it should. */
export function warnings(company: Company) {
  function standing(goods: Goods, warehouse: Warehouse, all: Facts['stock'][]) {
    const { id, name, number, specification, minstock, maxstock, createddatetime = '' } = goods
    const moves = all.filter(({ goodsid, warehouseid }) => goodsid === id && warehouseid === warehouse.id)
    const inventory = quantityOf(moves)
    // Only sales count here; other movements, such as transfers, don't restart the count of unsold
    // days.
    const sales = moves.filter(({ type }) => type === '销售').map(({ date }) => date)
    // Dates written year first sort correctly as text, so the last one is the latest sale. Goods
    // never sold from this warehouse count from the day they were created.
    const unsoldDays = dayjs(company.today()).diff(sales.sort().at(-1) ?? createddatetime.slice(0, 10), 'day')
    // The limit is kept per warehouse on the opening stock line. Without a line, or with a limit
    // of 0, there is no warning for unsold stock.
    const allowed = goods.initdetail.find(({ warehouseid }) => warehouseid === warehouse.id)?.unsalableday
    // With 30 days allowed and stock on hand, 45 unsold days give a `warningday` of 45, and
    // exactly 30 give 0. With limits of 10 and 100, a stock of 4 gives a `warningvalue` of -6, 120
    // gives 20 and 50 gives 0.
    return {
      ...{ id, name, number, specification, minstock, maxstock, inventory },
      unitname: goodsLineOf(company, id).goodsunit,
      warehouseid: warehouse.id,
      warehousename: warehouse.name,
      warningday: allowed && inventory > 0 && unsoldDays > allowed ? unsoldDays : 0,
      /** By how much the stock lies below the lower limit, or above the upper one. */
      warningvalue: inventory < minstock ? inventory - minstock : Math.max(0, inventory - maxstock),
      everStocked: moves.length > 0,
    }
  }
  type Standing = ReturnType<typeof standing>
  // The keys are the values that the request sends as `type`.
  const kinds: Record<string, (row: Standing) => boolean> = {
    高库存预警: ({ inventory, maxstock }) => inventory > maxstock,
    低库存预警: ({ inventory, minstock }) => inventory < minstock,
    滞销预警: ({ warningday }) => warningday > 0,
  }

  return {
    'POST psi/InventoryWarning/index': (ask: Ask) => {
      ask.need('进销存.库存预警.查看')
      // Fetched once and passed to every pair, rather than once per row.
      const moves = company.facts('stock')
      const found = company.goods.rows
        .filter(({ id, name, number }) => isAsked(ask, 'goodsid', id) && holds(ask.text('key'), name, number))
        .flatMap((goods) => company.warehouses.rows.map((warehouse) => standing(goods, warehouse, moves)))
        .filter(({ everStocked, warehouseid }) => everStocked && isAsked(ask, 'warehouseid', warehouseid))
      const isWarned = (row: Standing) => Object.values(kinds).some((breaks) => breaks(row))
      // A known type picks its own test. Otherwise the flag lets every row through, and without it
      // only rows with at least one warning remain.
      const rows = found.filter(kinds[ask.text('type')] ?? ((row) => ask.flag('showtowarning') || isWarned(row)))
      // The totals are taken from `found`, before the filter by type, so they stay the same
      // whichever type is chosen. A row can count in more than one.
      return {
        ...paged(rows, ask),
        maxtotal: found.filter(kinds.高库存预警).length,
        mintotal: found.filter(kinds.低库存预警).length,
        warningdaytotal: found.filter(kinds.滞销预警).length,
      }
    },
    'GET psi/InventoryWarning/Views': (ask: Ask) => {
      ask.need('进销存.库存预警.查看')
      return standing(
        company.goods.get(ask.int('id')),
        company.warehouses.get(ask.int('warehouseid')),
        company.facts('stock'),
      )
    },
  }
}
