/*
 * Records stock counts and turns their differences into stock movements. A bill is read from the
 * request with the book quantity and unit cost looked up on the spot, and from then on its gain is
 * derived from the stored line. The same entries feed two consumers: the company's list of goods
 * uses, and `moves`, which leaves out lines without a difference. The routes also switch the lock
 * flag that the company shares.
 */
import { goodsLineOf, stockOf } from '../../data/goods'
import { isAsked, refuseIf } from '../../frame/checks'
import type { Ask, Company } from '../../frame/company'
import { sum } from '../../frame/records'
import { demoHead, reviewedTable, sourceOf, type Reviewed } from '../../frame/reviewed'
import { costOf } from './goods'
import { sentLines, sentWarehouse } from './lines'

interface Counted {
  goodsid: number
  goodsremark: string
  /** The cost of one unit. */
  goodsprice: number
  paperquantity: number
  actualquantity: number
}
interface Stocktaking {
  warehouseid: number
  detail: Counted[]
}
/**
 * Positive for a surplus, negative for a loss: 94 counted against 100 on paper gives -6.
 */
const gainOf = (line: Counted) => line.actualquantity - line.paperquantity
/**
 * One line with a difference is enough to make a bill uneven. Gains aren't added up, so +2 on one
 * line and -2 on another don't cancel out.
 */
const isEven = ({ detail }: Stocktaking) => !detail.some(gainOf)

/** Each counts goods that haven't moved in that warehouse since their opening stock. */
const counts: [daysAgo: number, warehouseid: number, gains: Record<number, number>][] = [
  [0, 1, { 15: -6, 16: 0, 17: 4 }],
  [3, 2, { 13: 0, 15: 0 }],
  [8, 2, { 16: -2, 17: 0 }],
  [40, 1, { 13: 0, 14: 0, 18: 0, 19: 0 }],
]
const demo = (company: Company) =>
  counts.map(([daysAgo, warehouseid, gains], i) => ({
    ...demoHead(company, 'PD', daysAgo, { brokerageid: 8, ispc: i === 2, remarks: i ? '' : '例行抽盘' }),
    warehouseid,
    detail: Object.entries(gains).map(([id, gain]) => {
      const { id: goodsid, initdetail, stockprice: goodsprice } = company.goods.get(Number(id))
      // The opening stock serves as the paper quantity, so the goods in `counts` must have an
      // opening line for that warehouse; without one the destructuring throws.
      const paperquantity = initdetail.find((line) => line.warehouseid === warehouseid)!.initinventory
      return {
        goodsid,
        goodsprice,
        paperquantity,
        actualquantity: paperquantity + gain,
        goodsremark: gain < 0 ? '包装破损' : '',
      }
    }),
  }))

/**
 * Call it once per company: it adds to `company.goodsUses`, and a second call would list the uses
 * twice.
 */
export function stocktakings(company: Company) {
  const bills = reviewedTable<Stocktaking>(company, {
    right: '进销存.库存盘点',
    optional: ['number'],
    read(ask) {
      const warehouseid = sentWarehouse(company, ask, 'warehouseid', '仓库')
      // Only the goods, the remark and the counted quantity come from the request. Cost and paper
      // quantity are looked up here, so the gain is measured against the stock at the time of
      // reading.
      const detail = sentLines(company, ask, 'actualquantity').map(({ goodsid, goodsremark, quantity }) => ({
        goodsid,
        goodsremark,
        goodsprice: costOf(company, goodsid),
        paperquantity: stockOf(company, goodsid, warehouseid),
        actualquantity: quantity,
      }))
      // An empty number falls through to a generated one, fetched through the company's own route
      // on behalf of the same person.
      const number =
        ask.text('number') || company.call<string>(ask.me, 'GET Common/Enums/GenerateNumber', { type: '库存盘点' })
      // it counts as soon as it is saved
      return { warehouseid, detail, number, state: '已审核' }
    },
    demo: () => demo(company),
  })

  const goodsNames = ({ detail }: Stocktaking) => detail.map(({ goodsid }) => company.goods.get(goodsid).name)
  const shown = (bill: Reviewed<Stocktaking>) => ({
    ...bills.shown(bill),
    warehousename: company.warehouses.get(bill.warehouseid).name,
    goods: goodsNames(bill).join('、'),
    checkstate: `<span>${isEven(bill) ? '无盈亏' : '<b>有盈亏</b>'}</span>`,
    detail: bill.detail.map((line) => {
      // Splits the signed gain into two figures that are never negative: -6 gives a loss of 6 and
      // a profit of 0, +4 a loss of 0 and a profit of 4.
      const [lossquantity, profitquantity] = [Math.max(0, -gainOf(line)), Math.max(0, gainOf(line))]
      return {
        ...goodsLineOf(company, line.goodsid),
        ...line,
        lossquantity,
        profitquantity,
        lossamount: sum([lossquantity * line.goodsprice]),
        profitamount: sum([profitquantity * line.goodsprice]),
      }
    }),
  })
  // Keeps lines with a gain of zero, because counted goods are in use even if no stock moved.
  const uses = () =>
    bills.rows.flatMap((bill) =>
      bill.detail.map((line) => ({
        ...sourceOf('psi', gainOf(line) > 0 ? '库存盘点入库' : '库存盘点出库', bill),
        goodsid: line.goodsid,
        warehouseid: bill.warehouseid,
        quantity: gainOf(line),
      })),
    )
  // The function is handed over, not its result, so that bills saved later are seen too.
  company.goodsUses.push(uses)

  return {
    routes: {
      'POST psi/InventoryCheck/list': bills.list({
        row: shown,
        search: goodsNames,
        // Search type 1 stands for bills without a difference, 2 for those with one.
        where: (bill, ask) =>
          isAsked(ask, 'warehouseid', bill.warehouseid) && isAsked(ask, 'searchtype', isEven(bill) ? 1 : 2),
        totals: () => ({ checkstate: company.stockLock.locked }),
      }),
      'GET psi/InventoryCheck/views': bills.view(shown),
      'POST psi/InventoryCheck/create': bills.create,
      'GET psi/InventoryCheck/LockToggle': (ask: Ask) => {
        ask.need('进销存.库存盘点.查看')
        refuseIf([!ask.text('islock'), '参数错误'])
        company.stockLock.locked = ask.flag('islock')
      },
    },
    moves: () => uses().filter(({ quantity }) => quantity),
  }
}
