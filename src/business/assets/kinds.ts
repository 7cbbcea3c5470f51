import type { StoredFile } from '@/util/files/file'
import { pickerCreateArr, type Option } from '@/util/options'
import type { Colour } from '@/components/display/colours'
import { reviews } from '@/business/document/families'
import type { Family, ReviewedDocument } from '@/business/document/reviewed'

/** What every asset document has when it is read. */
export interface AssetBill {
  id: number
  state: string
  remarks: string
  rejectcontent?: string
  files?: StoredFile[]
}
/** Most also have a number, a business date and a handler. */
export interface HandledBill extends AssetBill {
  number: string
  servicedate: string
  brokerageid: number
  brokeragename: string
}

/** What a form needs of its kind. */
export interface FormKind {
  /** "/api/fa/AssetScrap" */
  api: string
  right: string
  /** The service proposes a number for this kind. Intake records have none. */
  numberKind?: string
}
export interface AssetKind extends FormKind, Family<AssetBill> {
  /** Of the states that only this kind has. */
  colours?: Record<string, Colour>
  /** The entries of the state filter. The same code means another state in another kind. */
  states: Option[]
}

/**
 * The last action on a reviewed document, such as the return. It is offered in `state`, and its name is also that of
 * its right.
 */
export interface Closing<Bill extends AssetBill> {
  name: string
  state: string
  run: (document: ReviewedDocument<Bill>) => unknown
}

type Folder = Extract<keyof typeof reviews, `fa/${string}`>
function kind(entity: string, own: Partial<AssetKind> = {}): AssetKind {
  const api = `/api/fa/${entity}`
  return {
    ...reviews[`fa/${entity.toLowerCase()}` as Folder],
    api,
    read: { url: `${api}/Views`, id: 'Id', method: 'get' },
    states: pickerCreateArr('未审核', '已审核', '已驳回'),
    ...own,
  }
}

export const intake = kind('Inbound')
export const transfer = kind('AssetAllocation', { numberKind: '资产调拨' })
export const maintenanceChange = kind('MaintenanceChange', { numberKind: '维保变更' })
export const repair = kind('MaintenanceRegister', {
  numberKind: '维修信息',
  colours: { 维修中: 'green', 已完成: 'green' },
})
export const scrap = kind('AssetScrap', { numberKind: '清理报废' })
/** Stocktakings aren't reviewed. */
export const stocktaking: FormKind = { api: '/api/fa/AssetCheck', right: '固定资产.盘点管理', numberKind: '盘点管理' }

/** Issue and lending: assets go out to somebody, and come back. */
export interface HandoutKind extends AssetKind {
  /** The words for going out and for coming back. */
  out: string
  back: string
}
function handout(entity: string, out: string, back: string, own: Partial<AssetKind>): HandoutKind {
  const read = { url: `/api/fa/${entity}/GetEditData`, id: 'Id' } as const
  return { ...kind(entity, { read, numberKind: out + back, ...own }), out, back }
}
export const issue = handout('AssetUseRecover', '领用', '退库', {
  colours: { 已领用: 'green', 已退库: 'red' },
  states: pickerCreateArr('未审核', '已驳回', '已领用', '已退库'),
})
export const lending = handout('BorrowRecover', '借用', '归还', {
  colours: { 已借用: 'green', 已归还: 'green' },
  states: pickerCreateArr('未审核', '已借用', '已驳回', '已归还'),
})
