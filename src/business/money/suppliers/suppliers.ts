/*
 * Describes a supplier's record and reads it by id from the chosen book; the answer is returned as
 * getRecord gives it, so no empty fields are filled in here.
 */
import type { StoredFile } from '@/util/files/file'
import { getRecord } from '@/util/request'
import type { Stamps } from '@/components/display/RecordStamps.vue'
import type { Book } from '../books'

export interface Supplier extends Stamps {
  id: number
  number: string
  name: string
  /** The contact person's name. */
  contacts: string
  tel: string
  mobile: string
  qq: string
  weixin: string
  fax: string
  email: string
  address: string
  remarks: string
  files?: StoredFile[]
}

export const readSupplier = (book: Book, Id: number | string) =>
  getRecord<Supplier>(`/api/${book}/supplier/Views`, { Id })
