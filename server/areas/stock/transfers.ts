/*
 * Moves goods from one warehouse to another by way of bills that are reviewed. Reading a bill
 * checks its form, while the stock is checked only when the bill comes up for review. `movesOf`
 * then expresses each line as a pair of opposite entries. The company's goods uses take these from
 * all bills, `moves` only from those that `bills.counted()` returns.
 */
import { goodsLineOf, needUnlocked, stockOf } from '../../data/goods'
import { isAsked, refuseIf } from '../../frame/checks'
import type { Company } from '../../frame/company'
import { demoHead, demoState, reviewedTable, sourceOf, usualCodes, type Reviewed } from '../../frame/reviewed'
import { sentLines, sentWarehouse } from './lines'

interface Transfer {
  /**
   * The goods leave this warehouse; it is the one whose stock is checked before review.
   */
  warehouseoutid: number
  warehouseinid: number
  detail: { goodsid: number; quantity: number; goodsremark: string }[]
}

/** The main warehouse supplies the shop and the branch. */
const demo = (company: Company) =>
  [0, 1, 2, 4, 6, 9, 16, 23, 37, 52, 66, 95].map((daysAgo, i) => ({
    ...demoHead(company, 'DB', daysAgo, {
      state: demoState(i, { voids: false }),
      brokerageid: 7,
      ispc: i % 4 === 2,
      remarks: ['门店补货', '', '', '苏州分仓月度补货'][i % 4],
    }),
    warehouseoutid: 1,
    warehouseinid: i % 2 ? 3 : 2,
    detail: [1, 3, 5, 2].slice(i % 2, 3 + (i % 3) - (i % 2)).map((goodsid, at) => ({
      goodsid,
      quantity: 5 * (1 + ((i + at) % 3)),
      goodsremark: i + at ? '' : '整箱发出，勿拆零',
    })),
  }))

export function transfers(company: Company) {
  // Takes the id of a warehouse, not the warehouse itself.
  const nameOf = (warehouse: number) => company.warehouses.get(warehouse).name
  const bills = reviewedTable<Transfer>(company, {
    right: '进销存.库存调拨',
    setting: { book: 'psi', key: 'inventoryallocation' },
    read(ask) {
      const warehouseoutid = sentWarehouse(company, ask, 'warehouseoutid', '调出仓库')
      const warehouseinid = sentWarehouse(company, ask, 'warehouseinid', '调入仓库')
      const detail = sentLines(company, ask, 'goodsquantity')
      // With the same warehouse on both sides the two entries of a line would cancel out, and a
      // quantity of zero would move nothing, so neither is accepted.
      refuseIf(
        [warehouseoutid === warehouseinid, '调出仓库与调入仓库不能相同'],
        [detail.some(({ quantity }) => !quantity), '调拨数量必须大于0'],
      )
      return { warehouseoutid, warehouseinid, detail }
    },
    // Stock may change between saving and review, so this looks at the quantities of the moment.
    // The whole stock may go: with 10 on hand, a line of 10 passes and one of 11 is refused.
    beforeReview({ detail, warehouseoutid }) {
      needUnlocked(company)
      for (const { goodsid, quantity } of detail)
        refuseIf([quantity > stockOf(company, goodsid, warehouseoutid), `“${company.goods.get(goodsid).name}”库存不足`])
    },
    demo: () => demo(company),
  })

  // The general fields are spread first so that `isvoid` and `detail` below replace theirs. The
  // client knows the quantity of a line as `goodsquantity`, the same key that `read` takes it
  // from.
  const shown = (bill: Reviewed<Transfer>) => ({
    ...bills.shown(bill),
    // a transfer is never voided: its flag stands for a rejection
    isvoid: bill.state === '已驳回',
    warehouseoutname: nameOf(bill.warehouseoutid),
    warehouseinname: nameOf(bill.warehouseinid),
    quantity: bill.detail.reduce((total, { quantity }) => total + quantity, 0),
    detail: bill.detail.map(({ goodsid, quantity, goodsremark }) => ({
      ...goodsLineOf(company, goodsid),
      goodsquantity: quantity,
      goodsremark,
    })),
  })
  // A line of 5 from warehouse 1 to warehouse 2 becomes -5 in 1 and +5 in 2, so the total across
  // warehouses stays the same.
  const movesOf = (bill: Reviewed<Transfer>) =>
    bill.detail.flatMap(({ goodsid, quantity }) => {
      const { warehouseoutid: from, warehouseinid: to } = bill
      return [
        { ...sourceOf('psi', '库存调拨出库', bill), goodsid, warehouseid: from, quantity: -quantity },
        { ...sourceOf('psi', '库存调拨入库', bill), goodsid, warehouseid: to, quantity },
      ]
    })
  // Goes over all rows whatever their state, so goods and warehouses on a bill still waiting for
  // review count as used. It is a function so that each call sees the current rows.
  company.goodsUses.push(() => bills.rows.flatMap(movesOf))

  return {
    routes: {
      'POST psi/InventoryAllocation/list': bills.list({
        row: shown,
        search: ({ detail }) => detail.map(({ goodsid }) => company.goods.get(goodsid).name),
        states: { key: 'searchtype', codes: usualCodes },
        // Both sides have to match: a bill is listed only if it passes the test for the warehouse
        // it leaves and the one it enters.
        where: (bill, ask) =>
          isAsked(ask, 'warehouseoutid', bill.warehouseoutid) && isAsked(ask, 'warehouseinid', bill.warehouseinid),
      }),
      'GET psi/InventoryAllocation/views': bills.view(shown),
      'POST psi/InventoryAllocation/create': bills.create,
      'GET psi/InventoryAllocation/Examine': bills.examine('ids'),
      'POST psi/InventoryAllocation/RejectHandle': bills.reject('id'),
    },
    // Unlike the uses above, this yields only entries of counted bills, since the others must not
    // change the stock.
    moves: () => bills.counted().flatMap(movesOf),
  }
}
