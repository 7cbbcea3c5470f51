import { periodOf, withoutOpenEnds } from '@/util/date'
import { pickerCreateArr } from '@/util/options'
import { checkPermission } from '@/util/session/permission'
import type { Colour } from '@/components/display/colours'
import { anyoneIn } from '@/business/document/handlers'
import { stateOf } from '@/business/document/states'

/**
 * Bookkeeping (`fs`) and purchase–sales–stock (`psi`) have the same pages for money, but other addresses and rights.
 */
export type Book = 'fs' | 'psi'

interface BookRow {
  /** The root of its rights. */
  module: string
  ModuleId: string
  /** Put before the kind when a number is proposed: "记账账户转账". */
  numbers: string
  /** Its own colours for states. */
  colours?: Record<string, Colour>
}
export const books: Record<Book, BookRow> = {
  fs: {
    module: '记账',
    ModuleId: 'FS',
    numbers: '记账',
    colours: { 未审核: 'grey', 已驳回: 'yellow', 已作废: 'red' },
  },
  psi: { module: '进销存', ModuleId: 'PSI', numbers: '' },
}

/** Whether the user has a right of the book's module, such as "账户转账.新建". */
export const may = (book: Book, right: string) => checkPermission(`${books[book].module}.${right}`)

/** The filter as the service wants it. PSI doesn't accept empty days, and doesn't send `isok`. */
export function filterBody(book: Book, query: object) {
  return book === 'fs' ? query : withoutOpenEnds({ ...query, isok: undefined })
}

/**
 * A list that a brief report opens sends the name of its period as `TimeLimit`, and the days of this month. When the
 * user has chosen other days, these are sent, and `TimeLimit` is "本月" as in a list that no report has opened.
 */
export function byTerm(query: Record<string, unknown>, days: string) {
  const TimeLimit = query.TimeLimit as string | undefined
  if (!TimeLimit) return query
  const holds = Object.entries(periodOf(TimeLimit, days)).every(([key, name]) => query[key] === name)
  return holds ? { ...query, ...periodOf('本月', days) } : { ...query, TimeLimit: '本月' }
}

/** All accounts, for a filter. */
export const anyAccount = (book: Book) => ({ url: `/api/${book}/Account/List`, placeholder: '全部' })
export const anyStaff = (book: Book) => anyoneIn(books[book].ModuleId)
/** The accounts in use, for a form. */
export const openAccount = (book: Book) => ({ url: `/api/${book}/Account/List`, params: { showopen: true } })

/** The state of a transfer or a daily document. If it is rejected, the other flags don't matter. */
export const flaggedState = (bill: Parameters<typeof stateOf>[0]) => (bill.isreject ? '已驳回' : stateOf(bill))
export const stateOptions = pickerCreateArr('全部', '未审核', '已审核', '已驳回', '已作废')

/** The service sends amounts as texts or as numbers. */
export type Money = string | number

/** PSI has its own texts at the end of the lists of accounts and suppliers. */
export const masterFooter = { fs: undefined, psi: { more: '上拉显示更多', noMore: '没有数据了哦' } }
