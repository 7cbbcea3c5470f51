/*
 * Describes stock transfers as the list and the detail page receive them, and says how to read
 * one. `transfers` takes the shared review calls and adds its own GET call for reading. The two
 * functions turn a row into its state and its route.
 */
import type { StoredFile } from '@/util/files/file'
import { reviews } from '@/business/document/families'
import type { Family } from '@/business/document/reviewed'

export interface TransferSummary {
  id: number
  warehouseoutname: string
  warehouseinname: string
  brokeragename: string
  servicedate: string
  isreview: boolean
  /** True if the transfer was rejected. Transfers are never voided. */
  isvoid: boolean
  ispc: boolean
}
export interface Transfer extends TransferSummary {
  number: string
  detail:
    { goodspic: string; goodsname: string; goodsunit: string; goodsquantity: number; goodsremark: string }[] | null
  quantity: number
  remarks: string
  rejectcontent: string
  files: StoredFile[]
}

export const transfers: Family<Transfer> = {
  ...reviews['psi/InventoryAllocation'],
  read: { url: '/api/PSI/InventoryAllocation/views', id: 'id', method: 'get' },
}

/**
 * Rejection is tested first, so a row with both flags set reads "已驳回".
 */
export const transferState = ({ isreview, isvoid }: TransferSummary) =>
  isvoid ? '已驳回' : isreview ? '已审核' : '未审核'

/**
 * A missing name leaves its label standing: without both, the result is "[转出] - [转入]".
 */
export const routeOf = ({ warehouseoutname, warehouseinname }: TransferSummary) =>
  `[转出]${warehouseoutname ?? ''} - [转入]${warehouseinname ?? ''}`
