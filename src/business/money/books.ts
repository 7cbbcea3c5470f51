import { periodOf, resolvePeriods, withoutOpenEnds } from '@/util/date'
import { pickerCreateArr } from '@/util/options'
import { checkPermission } from '@/util/session/permission'
import type { Colour } from '@/components/display/colours'
import { anyoneIn } from '../document/handlers'
import { stateColours, stateOf } from '../document/states'

/** Bookkeeping and purchase–sales–stock keep money alike, each under its own addresses and rights. */
export type Book = 'fs' | 'psi'

interface BookRow {
  /** The root of its rights. */
  module: string
  ModuleId: string
  /** Stands before the name of a kind of number: "记账账户转账". */
  numbers: string
  colours: Record<string, Colour>
}
export const books: Record<Book, BookRow> = {
  fs: { module: '记账', ModuleId: 'FS', numbers: '记账', colours: stateColours },
  psi: {
    module: '进销存',
    ModuleId: 'PSI',
    numbers: '',
    colours: { 未审核: 'yellow', 已审核: 'green', 已驳回: 'red', 已作废: 'grey' },
  },
}

/** A right below the book's module: "账户转账.新建". */
export const may = (book: Book, right: string) => checkPermission(`${books[book].module}.${right}`)

/** A list's filter as the book sends it: PSI leaves out the days that are empty, and doesn't say `isok`. */
export function filterBody(book: Book, query: object) {
  return book === 'fs' ? query : withoutOpenEnds({ ...query, isok: undefined })
}

/** The brief report's period goes out by its name, `TimeLimit`, beside the days of this month; other days as they are. */
export function byTerm(query: { TimeLimit?: string }, days: string) {
  const { TimeLimit } = query
  const given = resolvePeriods(query)
  const holds = (period: string) =>
    Object.entries(resolvePeriods(periodOf(period, days))).every(([key, day]) => given[key] === day)
  if (TimeLimit && holds(TimeLimit)) return { ...query, ...periodOf('本月', days) }
  return TimeLimit && holds('本月') ? { ...query, TimeLimit: '本月' } : query
}

/** For the choosers of a filter. */
export const anyAccount = (book: Book) => ({ url: `/api/${book}/Account/List`, placeholder: '全部' })
export const anyStaff = (book: Book) => anyoneIn(books[book].ModuleId)
/** For the chooser of a form: the accounts that are in use. */
export const openAccount = (book: Book) => ({ url: `/api/${book}/Account/List`, params: { showopen: true } })

/** A rejected transfer or daily document is that, whatever its other flags say. */
export const flaggedState = (bill: Parameters<typeof stateOf>[0]) => (bill.isreject ? '已驳回' : stateOf(bill))
export const stateOptions = pickerCreateArr('全部', '未审核', '已审核', '已驳回', '已作废')

/** The service writes an amount as a text or as a number; it is shown as it comes. */
export type Money = string | number

/** PSI words the foot of its account and supplier lists in its own way. */
export const masterFooter = { fs: undefined, psi: { more: '上拉显示更多', noMore: '没有数据了哦' } }
