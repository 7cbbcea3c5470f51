import { alert } from '@/platform/dialogs'
import { ajaxawait } from '@/util/request'
import type { PagedResult } from '@/composables/usePagedList'

/** The list from which the lines of a stocktaking were chosen, and the names of their fields. */
interface Books<Line> {
  url: string
  params: object
  /** The book quantity in the list. */
  held: 'paperquantity' | 'quantity'
  /** The fields of a line that hold the id from the list, and what was counted. */
  id: keyof Line
  counted: keyof Line
  text: (line: Line) => string
}

type Row = { id: number } & Record<Books<object>['held'], number>
/** Reads the whole list, however few rows the service gives at a time. */
async function readAll({ url, params }: Pick<Books<object>, 'url' | 'params'>) {
  const all: Row[] = []
  for (;;) {
    const data = { key: '', offset: all.length, PageSize: 1000, ...params }
    const { rows, total } = await ajaxawait<PagedResult<Row>>({ url, data })
    all.push(...(rows ?? []))
    if (!rows?.length || all.length >= total) return all
  }
}

/**
 * Reads the book quantities again before a stocktaking is saved. Returns false if some have moved since their lines were
 * chosen. Then these lines have the present ones, also as the count if both were equal, and the user is told to check them.
 */
export async function booksStand<Line extends { paperquantity: number }>(lines: Line[], books: Books<Line>) {
  const rows = await readAll(books)
  const bookOf = (line: Line) => rows.find(({ id }) => id === line[books.id])?.[books.held] ?? line.paperquantity
  const moved = lines.filter((line) => Number(bookOf(line)) !== Number(line.paperquantity))
  for (const line of moved) {
    const now = bookOf(line)
    const wereEqual = Number(line[books.counted]) === Number(line.paperquantity)
    Object.assign(line, { paperquantity: now, ...(wereEqual && { [books.counted]: now }) })
  }
  if (moved.length) void alert('盘点未保存', `以下账面数量已变动，请核对：\n${moved.map(books.text).join('\n')}`)
  return !moved.length
}
