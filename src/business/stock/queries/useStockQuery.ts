import { computed } from 'vue'
import { useFilter } from '@/composables/useFilter'
import { usePagedList, type PagedList, type PagedResult } from '@/composables/usePagedList'
import { wordsOf } from './periods'

/** The totals in a list's answer. Before the first answer they are `zeros`. If it has failed, they are unknown. */
export const figuresOf = <Answer>({ answer, failure }: PagedList<object, Answer>, zeros: NoInfer<Partial<Answer>>) =>
  computed((): Partial<Answer> => answer.value ?? (failure.value ? {} : zeros))

/**
 * The list and the filter of the pages for stock by warehouse, stock by goods, and warnings. Nothing is filtered until
 * the user taps "确定".
 */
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
  /** The period of the shown rows. The filter may already have another one. */
  const period = computed(() => String(list.shownQuery?.value.Type ?? '全部'))
  return { filter, list, period, words: computed(() => wordsOf(period.value)), totals: figuresOf(list, zeros) }
}
