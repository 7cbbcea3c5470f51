import dayjs from 'dayjs'
import { shallowRef } from 'vue'
import { underCover } from '@/platform/dialogs'
import type { StoredFile } from '@/util/files/file'
import { orEmpty } from '@/util/empty'
import { ajaxawait, aloud, getRecord } from '@/util/request'
import type { MemoRelation } from './links'

export interface MemorandumType {
  id: number
  name: string
  colortype: number
}
/** The colours of categories. `colortype` is the position. */
export const typeColours = ['#00aaef', '#f46e65', '#ffa317', '#ffc55a', '#1dcc5c', '#948aec']

/** In the list it stands for all memos. On a memo it means that it has no category. */
export const anyType: MemorandumType = { id: 0, name: '全部', colortype: 0 }

export function useMemoTypes() {
  const types = shallowRef([anyType])
  let arrived = false
  async function readTypes({ quiet = false } = {}) {
    const url = '/api/mark/MemorandumType/list'
    const stored = await ajaxawait<MemorandumType[] | null>({ url, method: 'get', quiet })
    types.value = [anyType, ...(stored ?? []).map((type) => orEmpty(type, { name: '' }))]
    arrived = true
    return types.value
  }
  /** The categories to choose from. If they haven't come yet, it reads them again. Undefined if the user stops that. */
  const someTypes = async () => (arrived ? types.value : aloud(underCover(readTypes({ quiet: true }))))
  return { types, readTypes, someTypes }
}

/** A memo in the list. */
export interface MemoSummary {
  id: number
  title: string
  remarks: string
  createddatetime: string
  /** The memo also stands in the schedule. */
  asyncschedule: boolean
}
export interface Memorandum extends MemoSummary {
  memorandumtypeid: number
  memorandumtypename: string
  files: StoredFile[] | null
  relations: MemoRelation[] | null
}
export const readMemo = (id: number | string) => getRecord<Memorandum>('/api/mark/Memorandum/Views', { Id: id })
export const newMemo = (memorandumtypeid: number): Memorandum => ({
  id: 0,
  title: '',
  remarks: '',
  createddatetime: dayjs().format('YYYY-MM-DD HH:mm:ss'),
  asyncschedule: false,
  memorandumtypeid,
  memorandumtypename: '',
  files: [],
  relations: [],
})
