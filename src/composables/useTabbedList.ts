import { computed, ref, watch, type ComputedRef, type Ref } from 'vue'
import type { ListFilter } from './useFilter'
import { usePagedList, type PagedList } from './usePagedList'

export interface TabbedList<Tab, Row> {
  tabs: (Tab & { list: PagedList<Row> })[]
  /** The position of the current tab. */
  at: Ref<number>
  /** The current tab. Undefined if the user may see none. */
  tab: ComputedRef<(Tab & { list: PagedList<Row> }) | undefined>
  filter?: ListFilter<object>
  /** Reads the first page of the current tab. */
  load: () => Promise<void>
  /** Reads the rows of the current tab again. */
  refresh: PagedList<Row>['refresh']
  /** Tells that something on this tab has changed. The other tabs, which may have it too, are read again. */
  changedOn: (tab: Tab) => void
}

/**
 * A paged list for each tab, with ten rows a page. Changing the tab clears the filter. The page itself has to start the
 * first reading, as a rule with `onPageShow(lists.refresh)`. The other lists are read when their tabs are next shown.
 */
export function useTabbedList<Tab extends { label: string }, Row extends object>({
  url,
  tabs: given,
  query,
  filter,
  start = 0,
  prepare,
  idOf,
}: {
  url: string
  tabs: Tab[]
  /** The body of the request without `offset` and `pageSize`, but with the filter's fields. */
  query: (tab: Tab) => object
  filter?: ListFilter<object>
  /** The position of the first tab shown. */
  start?: number
  prepare?: (row: Row, tab: Tab) => void
  idOf?: (row: Row, tab: Tab) => unknown
}): TabbedList<Tab, Row> {
  const filterNow = () => JSON.stringify(filter?.query())
  const filterOfRows = new Map<number, string>()
  const tabs = given.map((tab, position) => ({
    ...tab,
    list: usePagedList<Row>({
      url,
      size: 10,
      page: (offset, pageSize) => ({ offset, pageSize }),
      prepare: (row) => prepare?.(row, tab),
      idOf: idOf && ((row) => idOf(row, tab)),
      query() {
        filterOfRows.set(position, filterNow())
        return query(tab)
      },
    }),
  }))
  const at = ref(tabs[start] ? start : 0)
  const tab = computed(() => tabs[at.value])
  /** These are read again when their tabs are next shown. Until then they keep their rows, and the user's place. */
  const outdated = new Set<PagedList<Row>>()

  watch(at, (now, before) => {
    filter?.reset()
    // the filter is empty now, so rows that it had chosen must be read again
    if (filterOfRows.get(before) !== filterNow()) tabs[before].list.clear()
    const { list } = tabs[now]
    if (outdated.delete(list) || list.failure.value || !list.rows.value.length) void list.refresh()
  })
  function outdateOthers() {
    for (const other of tabs) if (other !== tab.value) outdated.add(other.list)
  }
  async function refresh() {
    outdateOthers()
    await tab.value?.list.refresh()
  }
  return {
    tabs,
    at,
    tab,
    filter,
    load: async () => tab.value?.list.load(),
    refresh,
    // after a slow answer, the user may be on another tab
    changedOn: (changed) => (changed === tab.value ? outdateOthers() : void refresh()),
  }
}
