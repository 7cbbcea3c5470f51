import { computed } from 'vue'
import { useFilter } from '@/composables/useFilter'
import { usePagedList, type PagedList, type PagedResult } from '@/composables/usePagedList'
import { wordsOf } from './periods'

/** The figures of a list's answer: `zeros` while the first one is awaited, and none if that has failed. */
export const figuresOf = <Answer>({ answer, failure }: PagedList<object, Answer>, zeros: NoInfer<Partial<Answer>>) =>
  computed((): Partial<Answer> => answer.value ?? (failure.value ? {} : zeros))

/** What the stock by warehouse, the stock by goods and the warnings share. Their filters hold from "确定" on. */
export function useStockQuery<Row extends object, Totals extends object, Own extends object>(
  url: string,
  own: Own,
  zeros: Partial<Totals & PagedResult<Row>>,
  rows: { idOf?: (row: Row) => unknown } = {},
) {
  const filter = useFilter(() => ({ key: '', RetrunAllField: true, Type: '全部', ...own }), {
    idle: () => ({}),
    sticky: true,
  })
  const list = usePagedList<Row, PagedResult<Row> & Totals>({ url, size: 10, query: filter.query, ...rows })
  /** That of the rows shown, whatever the drawer has marked since. */
  const period = computed(() => String(list.shownQuery?.value.Type ?? '全部'))
  return { filter, list, period, words: computed(() => wordsOf(period.value)), totals: figuresOf(list, zeros) }
}
