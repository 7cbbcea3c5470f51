/*
 * Records what a stocktaking found in one area and books the differences into the asset register.
 * A count keeps the found quantity beside the one the register held when the count was read, so
 * the detail page can still show both later. The create route saves the count and then passes it
 * to `correct`, and the demo counts go the same way at start-up. The lock is shared with the
 * register and is switched by a route of its own.
 */
import { isAsked, isKnown, refuseIf } from '../../frame/checks'
import type { Area } from '../../frame/company'
import { reviewedTable, type Reviewed } from '../../frame/reviewed'
import { demoCounts } from './demo'
import { linesOf } from './documents'
import type { Line, Register } from './register'

export interface Count {
  areaid: number
  /** `quantity` is what was found. */
  lines: (Line & { paperquantity: number })[]
}
const differs = ({ lines }: Count) => lines.some(({ quantity, paperquantity }) => quantity !== paperquantity)

/** Stocktakings, and the lock that stops all movements meanwhile. Nobody reviews one: it counts as it is saved. */
export function counts(register: Register): Area {
  const { company, areas, lock, described } = register
  const table = reviewedTable<Count>(company, {
    right: '固定资产.盘点管理',
    demo: () => demoCounts(register),
    read(ask) {
      const areaid = ask.int('areaid')
      refuseIf([!isKnown(areas, areaid), '请选择区域'])
      const found = linesOf<{ actualquantity: number }>(ask, 'detail').map(({ inboundid, actualquantity }) => {
        return { inboundid, quantity: Number(actualquantity) }
      })
      register.checkLines(found, { least: 0, area: areaid })
      // The held quantities come from the register at this moment, before `correct` changes them,
      // and not from what was sent.
      return { areaid, lines: found.map((line) => ({ ...line, paperquantity: register.held(line.inboundid) })) }
    },
  })
  // Books found minus held for each line: 11 found of 12 gives -1 as 盘亏, and equal numbers book
  // nothing. Run it once per count, since a second run would book the same difference again.
  function correct({ lines, number, brokerageid: staffid, servicedate: date }: Reviewed<Count>) {
    for (const { inboundid, quantity: found, paperquantity } of lines) {
      const quantity = found - paperquantity
      const source = quantity > 0 ? '盘盈' : '盘亏'
      if (quantity) register.handle({ staffid, date, source, number }, [{ inboundid, quantity }], 1)
    }
  }
  table.rows.forEach(correct)

  return {
    routes: {
      'POST fa/AssetCheck/list': table.list({
        search: ({ lines }) => lines.map(({ inboundid }) => register.titleOf(inboundid)),
        // Type 2 selects counts with at least one differing line, type 1 those where all lines
        // match.
        where: (count, ask) =>
          isAsked(ask, 'areaid', count.areaid) && isAsked(ask, 'searchtype', differs(count) ? 2 : 1),
        totals: () => ({ checkstate: lock.on }),
        row: (count) => ({
          id: count.id,
          assetname: count.lines.map(({ inboundid }) => described(inboundid).modelname).join('、'),
          ispc: count.ispc,
          areaname: areas.get(count.areaid).name,
          servicedate: count.servicedate,
          checkstate: differs(count) ? '<b>有盈亏</b>' : '<span>无盈亏</span>',
        }),
      }),
      'GET fa/assetcheck/views': table.view((count) => {
        const { id, number, servicedate, brokeragename, remarks, files } = table.shown(count)
        // At most one of loss and profit is above zero in a line: 11 found of 12 gives a loss of 1
        // and a profit of 0.
        return {
          ...{ id, number, servicedate, brokeragename, remarks, files },
          areaname: areas.get(count.areaid).name,
          checkstate: differs(count),
          detail: count.lines.map(({ inboundid, quantity, paperquantity }) => ({
            ...described(inboundid),
            paperquantity,
            actualquantity: quantity,
            lossquantity: Math.max(paperquantity - quantity, 0),
            profitquantity: Math.max(quantity - paperquantity, 0),
          })),
        }
      }),
      'POST fa/AssetCheck/create': (ask) => correct(table.get(table.create(ask).id)),
      'GET fa/AssetCheck/LockToggle': (ask) => {
        ask.need('固定资产.盘点管理.查看')
        refuseIf([!['true', 'false'].includes(ask.text('islock')), '参数错误'])
        // Changes the register's own lock object, so whoever holds that object sees the new state.
        lock.on = ask.flag('islock')
      },
    },
  }
}
