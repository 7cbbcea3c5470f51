import { alert, confirm } from '@/platform/dialogs'
import { today } from '@/util/date'
import { ajaxawait, beforeStoring } from '@/util/request'
import type { PagedResult } from '@/composables/usePagedList'

/** The list from which the lines of a stocktaking were chosen, and the names of their fields. */
interface Books<Line> {
  url: string
  params: object
  /** The book quantity in the list. */
  held: 'paperquantity' | 'quantity'
  /** The field of a line that holds the id from the list. */
  id: keyof Line
  /** The one that holds the count. A count that equals the books follows them. */
  counted: keyof Line
  text: (line: Line) => string
}

type Row = { id: number } & Record<Books<object>['held'], number>
/** Quietly reads the whole list, however few rows the service gives at a time. */
export async function readBooks({ url, params }: Pick<Books<object>, 'url' | 'params'>) {
  const all: Row[] = []
  for (;;) {
    const data = { key: '', offset: all.length, PageSize: 1000, ...params }
    const { rows, total } = await ajaxawait<PagedResult<Row>>({ url, data, quiet: true })
    all.push(...(rows ?? []))
    if (!rows?.length || all.length >= total) return all
  }
}

/**
 * Gives the lines the book quantities that were read. Returns those whose quantity has moved. One that wasn't known has
 * moved, too, and no count equals it.
 */
export function takeBooks<Line extends { paperquantity?: number }>(lines: Line[], books: Books<Line>, rows: Row[]) {
  const bookOf = (line: Line) => rows.find(({ id }) => id === line[books.id])?.[books.held] ?? line.paperquantity ?? 0
  const moved = lines.filter((line) => Number(bookOf(line)) !== Number(line.paperquantity))
  for (const line of moved) {
    const now = bookOf(line)
    if (Number(line[books.counted]) === Number(line.paperquantity)) Object.assign(line, { [books.counted]: now })
    line.paperquantity = now
  }
  return moved
}

/**
 * Runs before a stocktaking of that day is saved. The books are those of now: the user is asked whether they may stand
 * for another day. Then they are read again. If some have moved since their lines were chosen, it returns false, and the
 * user is told to check these lines.
 */
export async function booksStand<Line extends { paperquantity?: number }>(
  lines: Line[],
  books: Books<Line>,
  day: string,
) {
  if (day !== today() && !(await confirm('账面数量为当前库存，不是业务日期当天的库存，是否继续？'))) return false
  const moved = takeBooks(lines, books, await beforeStoring(readBooks(books)))
  if (moved.length) void alert('盘点未保存', `以下账面数量已变动，请核对：\n${moved.map(books.text).join('\n')}`)
  return !moved.length
}
