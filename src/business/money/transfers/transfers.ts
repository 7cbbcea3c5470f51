/*
 * Describes a transfer of money between two accounts and builds, for a given book, the family that
 * its review actions use.
 */
import type { StoredFile } from '@/util/files/file'
import { reviews } from '@/business/document/families'
import type { Family } from '@/business/document/reviewed'
import type { Book, Money } from '../books'

export interface Transfer {
  id: number
  number: string
  servicedate: string
  brokeragename: string
  accountinname: string
  accountoutname: string
  amount: Money
  remark?: string
  files?: StoredFile[]
  ispc?: boolean
  /** The state in bookkeeping's list, whose rows may lack the flags. */
  statename?: string
  isreview?: boolean
  isreject?: boolean
  isvoid?: boolean
  rejectcontent?: string
  createpersonname: string
  createddatetime: string
  reviewer?: string
  reviewertime?: string
}

/**
 * The book selects both the shared review settings and the read address. `read` stands after the
 * spread, so it takes precedence over one from there.
 */
export const transferFamily = (book: Book): Family<Transfer> => ({
  ...reviews[`${book}/billtransfer`],
  read: { url: `/api/${book}/BillTransfer/views`, id: 'id', method: 'get' },
})
