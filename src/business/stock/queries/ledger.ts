import { openPage } from '@/platform/pages'
import { itself, usePagedList, type PagedResult } from '@/composables/usePagedList'
import type { Colour } from '@/components/display/colours'

/** A movement of an article. */
export interface MovementLedgerRow {
  id?: number
  /** The kind of movement, in Chinese. */
  type: string
  relationid: number
  relationname: string
  relationnumber: string
  incount: number
  outcount: number
  isvoid: boolean
}
export interface LedgerAnswer extends PagedResult<MovementLedgerRow> {
  /** The stock at the end of the period, and at its start. */
  totalcount: number
  calcount: number
  incount: number
  outcount: number
  timestr: string
}
export interface Badge {
  state: string
  colour: Colour
}
export const inward: Badge = { state: '入库', colour: 'red' }
export const outward: Badge = { state: '出库', colour: 'green' }

export const useLedger = (options: Parameters<typeof usePagedList>[0]) =>
  usePagedList<MovementLedgerRow, LedgerAnswer>({
    ...options,
    idOf: itself,
  })

/** The page folders of the documents behind the rows, by the kind of movement. */
const sources = new Map([
  ['销售', 'sales'],
  ['销售退货', 'salesReturn'],
  ['进货', 'stock'],
  ['进货退货', 'stockReturn'],
  ['库存调拨入库', 'InventoryAllocation'],
  ['库存调拨出库', 'InventoryAllocation'],
  ['库存盘点入库', 'InventoryCheck'],
  ['库存盘点出库', 'InventoryCheck'],
  ['期初库存', 'goods'],
])
export function openSource({ type, relationid }: MovementLedgerRow) {
  if (sources.has(type)) void openPage(`/pages/psi/${sources.get(type)}/views/views`, { id: relationid })
}
