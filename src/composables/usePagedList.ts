import { computed, ref, shallowReactive, shallowRef, type ComputedRef, type Ref, type ShallowRef } from 'vue'
import { useReadSettled } from '@/platform/pages'
import { periodIn, resolvePeriods } from '@/util/date'
import { ajaxawait, asFailure, Failure } from '@/util/request'

export interface PagedResult<Row> {
  rows: Row[]
  total: number
}
export type LoadingType = 'more' | 'loading' | 'noMore'
export interface PagedList<Row, Answer = unknown> {
  rows: ShallowRef<Row[]>
  answer: ShallowRef<Answer | undefined>
  /** The query that the rows belong to. Headings read it. */
  shownQuery?: ShallowRef<Record<string, unknown>>
  /** The name of the period that the rows belong to, such as "本月", if it has one. */
  period?: Ref<string>
  loadingType: Ref<LoadingType>
  /** The rows are being replaced. Until then the old ones are shown. */
  renewing?: ComputedRef<boolean>
  /** Goes up with each answer to `load`. The list then scrolls to its top. */
  starts?: Ref<number>
  failure: Ref<Failure | undefined>
  showFooter: ComputedRef<boolean>
  /** Reads the first page, with the present query. */
  load: () => Promise<void>
  /** Reads as many rows as there are now, so that the user finds the place again. */
  refresh: () => Promise<void>
  more: () => Promise<void>
  /** Repeats the request that failed. */
  retry: () => Promise<void>
  clear: () => void
}

/** Some calls answer with the whole list as a plain array. */
function resultOf<Row, Answer extends PagedResult<Row>>(reply: Answer | Row[] | null) {
  if (!reply || Array.isArray(reply)) return { rows: reply ?? [], total: reply?.length ?? 0 } as unknown as Answer
  const rows = reply.rows === null ? [] : reply.rows
  if (!Array.isArray(rows)) throw Failure.of('请求失败')
  return { ...reply, rows }
}

/** An `idOf` for rows without a unique id. Two rows are then the same if all their fields are. */
export const itself = (row: object): unknown => row

export function usePagedList<Row extends object, Answer extends PagedResult<Row> = PagedResult<Row>>(list: {
  url: string
  /** The rest of the request. Further pages repeat what the first one has sent. */
  query?: () => object
  size?: number
  /** The paging fields, if the service doesn't call them `offset` and `PageSize`. */
  page?: (offset: number, size: number) => object
  method?: 'get' | 'post'
  prepare?: (row: Row) => void
  /** For rows whose `id` is not unique. */
  idOf?: (row: Row) => unknown
}): PagedList<Row, Answer> {
  const readSettled = useReadSettled()
  const size = list.size ?? 15
  const page = list.page ?? ((offset, PageSize) => ({ offset, PageSize }))
  const idOf = list.idOf ?? ((row: Row & { id?: unknown }) => row.id || row)
  const rows = shallowRef<Row[]>([])
  const answer = shallowRef<Answer>()
  const loadingType = ref<LoadingType>('more')
  const adding = ref(false)
  const failure = shallowRef<Failure>()
  const starts = ref(0)
  const shownQuery = shallowRef({})
  const period = ref('')
  /** The latest query for a first page, even if it has not been answered. */
  let asked: object | undefined
  /** How many rows have come twice. They are shown once, but count for the offset. */
  let repeats = 0
  let turn = 0
  let retry = async () => {}

  /** Sends a request and hands its answer to `take`. If another request has followed, the answer is dropped. */
  async function ask(query: object, offset: number, count: number, take: (got: Answer) => unknown) {
    const mine = ++turn
    loadingType.value = 'loading'
    try {
      const data = { ...page(offset, count), ...query }
      const reply = await readSettled(() =>
        ajaxawait<Answer | Row[] | null>({ url: list.url, method: list.method, data, quiet: true }),
      )
      if (mine === turn) await take(resultOf(reply))
    } catch (problem) {
      if (mine !== turn) return
      loadingType.value = 'more'
      failure.value = asFailure(problem)
    }
  }
  function show(all: Row[], got: Answer) {
    rows.value = all
    answer.value = got
    // a total may be wrong, so an empty page ends the list too
    loadingType.value = got.rows.length && all.length + repeats < got.total ? 'more' : 'noMore'
    failure.value = undefined
  }
  /** Where a row equals an `earlier` one, that object is kept, and Vue doesn't draw it again. */
  function keepEqual(came: Row[], earlier: Row[]) {
    const same = new Map(earlier.map((row) => [JSON.stringify(row), row]))
    return came.map((row) => {
      list.prepare?.(row)
      const text = same.size ? JSON.stringify(row) : ''
      const before = same.get(text)
      same.delete(text)
      return before ?? (shallowReactive(row) as Row)
    })
  }

  /** Replaces all rows. `anew` means that the query may be another one. */
  async function readFirst(sent: object, count: number, { anew = false } = {}) {
    asked = sent
    adding.value = false
    retry = () => readFirst(sent, count, { anew })
    const query = resolvePeriods(sent)
    await ask(query, 0, count, (got) => {
      repeats = 0
      shownQuery.value = query
      period.value = periodIn(sent)
      show(keepEqual(got.rows, anew ? [] : rows.value), got)
      if (anew) starts.value++
    })
  }
  /** Adds a page, with the query of the rows that are there. */
  async function readFurther() {
    adding.value = true
    retry = readFurther
    await ask(shownQuery.value, rows.value.length + repeats, size, (got) => {
      const cameIn = got.total - answer.value!.total
      // rows were deleted, and others have moved up into the pages that were read: read them all again
      if (cameIn < 0) return readFirst(asked!, inPages(rows.value.length) + size)
      // rows were added, and have pushed as many of the last ones into this page
      const pushed = cameIn > 0 ? rows.value.slice(-cameIn) : []
      const known = new Set(rows.value.map(idOf))
      const added = keepEqual(got.rows, pushed).filter((row) => !known.has(idOf(row)))
      repeats += got.rows.length - added.length
      show([...rows.value, ...added], got)
    })
  }
  /** Rounds up to whole pages. */
  const inPages = (count: number) => Math.max(1, Math.ceil(count / size)) * size
  const queryNow = () => ({ ...list.query?.() })
  return {
    rows,
    answer,
    shownQuery,
    period,
    loadingType,
    renewing: computed(() => loadingType.value === 'loading' && !adding.value),
    starts,
    failure,
    showFooter: computed(() => rows.value.length > size),
    load: () => readFirst(queryNow(), size, { anew: true }),
    refresh: () => readFirst(queryNow(), inPages(rows.value.length)),
    more: async () => {
      if (loadingType.value === 'more') await readFurther()
    },
    retry: () => retry(),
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
