import { computed, ref, shallowReactive, shallowRef, type ComputedRef, type Ref, type ShallowRef } from 'vue'
import { useReadSettled, type Show } from '@/platform/pages'
import { resolvePeriods } from '@/util/date'
import { ajaxawait, asFailure, Failure } from '@/util/request'

export interface PagedResult<Row> {
  rows: Row[]
  total: number
}
export type LoadingType = 'more' | 'loading' | 'noMore'
export interface PagedList<Row, Answer = unknown> {
  rows: ShallowRef<Row[]>
  answer: ShallowRef<Answer | undefined>
  /** The query that the rows answer: for a heading that names it. */
  shownQuery?: ShallowRef<Record<string, unknown>>
  loadingType: Ref<LoadingType>
  /** The first page is being read again, while the old rows still show. */
  renewing?: ComputedRef<boolean>
  /** Counts the answers to `load`; the list scrolls to its top with each. */
  starts?: Ref<number>
  failure: Ref<Failure | undefined>
  showFooter: ComputedRef<boolean>
  /** The first page, with the query as it is now. */
  load: () => Promise<void>
  /**
   * Shown again: as many rows as were held, in one answer, so that the user finds the place again. In place the query
   * stays too: a filter may have been touched, and not confirmed.
   */
  refresh: (how?: Show) => Promise<void>
  more: () => Promise<void>
  /** What failed last, once more. */
  retry: () => Promise<void>
  clear: () => void
}

/** For rows that nothing short of all they say tells apart: their ids come from several tables, or they have none. */
export const itself = (row: object): unknown => row

export function usePagedList<Row extends object, Answer extends PagedResult<Row> = PagedResult<Row>>(list: {
  url: string
  /** What goes out beside the paging; worked out for each first page, repeated by the further ones. */
  query?: () => object
  size?: number
  /** The paging fields of a request, where they aren't `offset` and `PageSize`. */
  page?: (offset: number, size: number) => object
  method?: 'get' | 'post'
  prepare?: (row: Row) => void
  /** What tells a row from all others, where its id doesn't. */
  idOf?: (row: Row) => unknown
}): PagedList<Row, Answer> {
  const readSettled = useReadSettled()
  const size = list.size ?? 15
  const page = list.page ?? ((offset, PageSize) => ({ offset, PageSize }))
  const idOf = list.idOf ?? ((row: Row & { id?: unknown }) => row.id || row)
  const rows = shallowRef<Row[]>([])
  const answer = shallowRef<Answer>()
  const loadingType = ref<LoadingType>('more')
  /** The latest load adds to the rows. */
  const adding = ref(false)
  const failure = shallowRef<Failure>()
  const starts = ref(0)
  const shownQuery = shallowRef({})
  /** Rows that came again. The paging counts them. */
  let repeats = 0
  let turn = 0
  let again = async () => {}
  /** The latest query for a first page, answered or not. */
  let asked: object | undefined

  /** The query holds from its first answer on, so that the further pages belong to the rows that are there. */
  async function ask(sent: object, { count = size, anew = false, further = false } = {}) {
    const mine = ++turn
    again = () => ask(sent, { count, anew, further })
    if (!further) asked = sent
    const query = resolvePeriods(sent)
    loadingType.value = 'loading'
    adding.value = further
    const offset = () => (further ? rows.value.length + repeats : 0)
    try {
      const answered = await readSettled(() =>
        ajaxawait<Answer | Row[] | null>({
          url: list.url,
          method: list.method,
          data: { ...page(offset(), count), ...query },
          quiet: true,
        }),
      )
      if (mine !== turn) return
      const reply = answered ?? []
      // a bare array is the whole list
      const got = Array.isArray(reply) ? ({ rows: reply, total: reply.length } as unknown as Answer) : reply
      if (got.rows === null) got.rows = []
      if (!Array.isArray(got.rows)) throw Failure.of('请求失败')
      const held = further ? rows.value : []
      const cameIn = further ? got.total - answer.value!.total : 0
      // where rows have gone, as many have moved up between the pages, unread: all of it is read anew
      if (cameIn < 0) return await ask(asked!, { count: inPages(rows.value.length) + size })
      // what has come in has pushed as many of the last rows on into this page
      const earlier = cameIn > 0 ? held.slice(-cameIn) : further || anew ? [] : rows.value
      // a row that comes again unchanged stays the same object, and is not drawn anew
      const same = new Map(earlier.map((row) => [JSON.stringify(row), row]))
      const known = new Set(held.map(idOf))
      const fresh = got.rows
        .map((row) => {
          list.prepare?.(row)
          const text = same.size ? JSON.stringify(row) : ''
          const before = same.get(text)
          same.delete(text)
          return before ?? (shallowReactive(row) as Row)
        })
        .filter((row) => !known.has(idOf(row)))
      repeats = (further ? repeats : 0) + got.rows.length - fresh.length
      shownQuery.value = query
      rows.value = [...held, ...fresh]
      answer.value = got
      if (anew) starts.value++
      // an empty page ends the list whatever the total says, or it would be asked for again and again
      loadingType.value = got.rows.length && rows.value.length + repeats < got.total ? 'more' : 'noMore'
      failure.value = undefined
    } catch (problem) {
      if (mine !== turn) return
      loadingType.value = 'more'
      failure.value = asFailure(problem)
    }
  }
  /** As many rows, and up to a whole page. */
  const inPages = (count: number) => Math.max(1, Math.ceil(count / size)) * size
  const queryNow = () => ({ ...list.query?.() })
  return {
    rows,
    answer,
    shownQuery,
    loadingType,
    renewing: computed(() => loadingType.value === 'loading' && !adding.value),
    starts,
    failure,
    showFooter: computed(() => rows.value.length > size),
    load: () => ask(queryNow(), { anew: true }),
    refresh: (how) => {
      const query = (how?.inPlace && asked) || queryNow()
      return ask(query, { count: inPages(rows.value.length) })
    },
    more: async () => {
      if (loadingType.value === 'more') await ask(shownQuery.value, { further: true })
    },
    retry: () => again(),
    clear: () => {
      turn++
      asked = undefined
      rows.value = []
      answer.value = undefined
      failure.value = undefined
      loadingType.value = 'more'
    },
  }
}
