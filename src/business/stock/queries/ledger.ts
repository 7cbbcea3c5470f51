import { openPage } from '@/platform/pages'
import { itself, usePagedList, type PagedResult } from '@/composables/usePagedList'
import type { Colour } from '@/components/display/colours'
import { mayUse } from '@/components/menus/menu'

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

/** A page folder, and the rights of which one is needed to see its documents. */
const source = (folder: string, ...rights: string[]) => ({
  folder,
  right: rights.map((right) => `进销存.${right}.查看`).join('|'),
})
const allocation = source('InventoryAllocation', '库存调拨')
const stocktaking = source('InventoryCheck', '库存盘点')
/** The documents behind the rows, by the kind of movement. */
const sources = new Map([
  ['销售', source('sales', '销售单')],
  ['销售退货', source('salesReturn', '销售退货')],
  ['进货', source('stock', '进货单')],
  ['进货退货', source('stockReturn', '进货退货')],
  ['库存调拨入库', allocation],
  ['库存调拨出库', allocation],
  ['库存盘点入库', stocktaking],
  ['库存盘点出库', stocktaking],
  ['期初库存', source('goods', '商品信息', '库存查询')],
])
/** Whether the row opens nothing: its document is unknown, or not for this user. */
export function isClosed({ type }: MovementLedgerRow) {
  const known = sources.get(type)
  return !known || !mayUse(known.right)
}
export const openSource = ({ type, relationid }: MovementLedgerRow) =>
  openPage(`/pages/psi/${sources.get(type)!.folder}/views/views`, { id: relationid })
