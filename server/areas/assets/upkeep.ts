/*
 * Defines three documents about the condition of assets: changes of maintenance data, repairs and
 * scrappings. Each reads its lines, has the register check them, and books them with handle when
 * it takes effect. The sign tells them apart: maintenance and repairs are noted with 0 and leave
 * the stock alone, scrapping takes units out with -1. Repairs also carry payments and a completion
 * step of their own.
 */
import { isAsked, refuseIf } from '../../frame/checks'
import type { Area, Ask } from '../../frame/company'
import { sum } from '../../frame/records'
import { demoChanges, demoRepairs, demoScraps } from './demo'
import { assetDocuments, bareLines, linesOf, shownLines, unitsOf, type Lined } from './documents'
import { readPayments, shownPayments, type Paid } from './payments'
import type { Line, Maintenance, Register } from './register'

export interface Change extends Lined {
  maintenance: Maintenance
}
/** Its reporter is kept as the document's handler. */
export interface Repair extends Paid {
  /**
   * `price` is for one unit, so the cost of a line is quantity times price.
   */
  lines: (Line & { price: number })[]
  wxremarks: string
  /**
   * Kept beside the review state, not in it: a completed repair is still a reviewed document.
   */
  done?: boolean
}

/** A review writes the new maintenance data into the batches. */
export const maintenanceChanges = (register: Register): Area =>
  assetDocuments<Change>(register, {
    ...{ entity: 'MaintenanceChange', right: '维保信息变更', source: '维保变更' },
    demo: () => demoChanges(register.company),
    // A quantity of 0 is allowed because the change concerns the batch as a whole, even one with
    // no units left.
    read(ask) {
      const lines = bareLines(ask, 'details')
      register.checkLines(lines, { least: 0 })
      return { lines, maintenance: register.readMaintenance(ask) }
    },
    // Writes into the stored batches, not into copies, so later readers of a batch see the new
    // data. All five maintenance fields are replaced together, including texts that were left
    // blank.
    effect({ lines, maintenance }, deed) {
      for (const { inboundid } of lines) Object.assign(register.batch(inboundid), maintenance)
      register.handle(deed, lines, 0)
    },
    where: ({ maintenance }, ask) => isAsked(ask, 'supplierid', maintenance.supplierid),
    shown: ({ lines, maintenance }) => ({
      ...maintenance,
      suppliername: register.suppliers.get(maintenance.supplierid).name,
      details: shownLines(register, lines),
    }),
  })

/** What is being repaired stays in its batch. */
export function repairs(register: Register): Area {
  const { company } = register
  const { table, routes } = assetDocuments<Repair>(register, {
    ...{ entity: 'MaintenanceRegister', right: '维修信息登记', source: '维修' },
    demo: () => demoRepairs(company),
    // The reporter is stored as brokerageid, which takes the place of a separate field; the filter
    // and the display read it from there.
    read(ask) {
      const lines = linesOf<{ price: number }>(ask, 'details').map(({ inboundid, quantity, price }) => {
        return { inboundid, quantity, price: sum([price]) }
      })
      // Negating the comparison makes a price that is NaN fail as well.
      refuseIf(
        [!company.nameOf(ask.int('registerid')), '请选择报修人'],
        [!ask.text('wxremarks'), '请填写维修内容'],
        [lines.some(({ price }) => !(price >= 0)), '单价格式错误'],
      )
      register.checkLines(lines)
      // Repairs do not reduce the stock, but more units than the batch holds cannot be reported.
      // This follows checkLines, which makes sure that the batches exist and occur once.
      register.needHeld(lines)
      return {
        lines,
        brokerageid: ask.int('registerid'),
        wxremarks: ask.text('wxremarks'),
        ...readPayments(register.accounts, ask),
      }
    },
    effect: ({ lines }, deed) => register.handle(deed, lines, 0),
    where: ({ brokerageid, accounts }, ask) =>
      isAsked(ask, 'registerid', brokerageid) &&
      isAsked(ask, 'accountid', ...accounts.map(({ accountid }) => accountid)),
    // Splits the reviewed state in two by `done`: 维修中 until completion, then 已完成. Two units at 150
    // and one at 80 give a cost of 380.
    shown: (repair) => ({
      state: repair.state !== '已审核' ? repair.state : repair.done ? '已完成' : '维修中',
      registerid: repair.brokerageid,
      register: company.nameOf(repair.brokerageid),
      quantity: unitsOf(repair),
      cost: sum(repair.lines.map(({ quantity, price }) => quantity * price)),
      details: shownLines(register, repair.lines),
      accounts: shownPayments(register.accounts, repair),
    }),
  })
  // Takes reviewed repairs by their ids and marks them done. Nothing is booked, since the units
  // never left their batch.
  function complete(ask: Ask) {
    for (const repair of table.take(ask, 'ids', '完成', '已审核')) {
      refuseIf([repair.done, '该单据已完成'])
      repair.done = true
    }
  }
  return { routes: { ...routes, 'POST fa/MaintenanceRegister/Complete': complete } }
}

/**
 * What is scrapped leaves the stock, and unlike a handout there is no step here that brings it
 * back.
 */
export const scraps = (register: Register): Area =>
  assetDocuments<Lined>(register, {
    ...{ entity: 'AssetScrap', right: '清理报废', source: '报废' },
    moves: true,
    demo: () => demoScraps(register.company),
    read(ask) {
      const lines = bareLines(ask, 'detail')
      register.checkLines(lines)
      return { lines }
    },
    effect: ({ lines }, deed) => register.handle(deed, lines, -1),
    shown: (scrap) => ({ quantity: unitsOf(scrap), detail: shownLines(register, scrap.lines) }),
  })
