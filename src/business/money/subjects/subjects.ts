/*
 * Describes the subjects of income and expense and reads a stored one from the chosen book, whose
 * name is both a path segment and the key of the required right.
 */
import { uri } from '@/platform/uri'
import { ajaxawait, unwrap } from '@/util/request'
import type { Book } from '../books'

export interface BillProject {
  /** 0 for income, 1 for expense. */
  accounttype: number
  name: string
  pid: number
  pidname: string
  active: boolean
  remark: string
}
export type StoredSubject = BillProject & { id: number }

export const topLevel = { pid: 0, pidname: '顶级' }
export const subjectRights: Record<Book, string> = { fs: '记账.收支科目管理', psi: '进销存.收支科目' }

export async function readSubject(book: Book, id: number | string) {
  const subject = unwrap(
    await ajaxawait<StoredSubject>({ url: uri`/api/${book}/billproject/Views?id=${id}`, quiet: true }),
  )
  // A null or missing remark becomes an empty text, as the type promises.
  return { ...subject, remark: subject.remark ?? '' }
}
