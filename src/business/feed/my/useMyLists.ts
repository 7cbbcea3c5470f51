import { onPageShow } from '@/platform/pages'
import { useTabbedList } from '@/composables/useTabbedList'

/** Tabs with lists about the user. The service knows the tabs by their positions. */
export function useMyLists<Row extends object>(
  url: string,
  labels: string[],
  {
    modular = '',
    ...rows
  }: {
    modular?: string
    prepare?: (row: Row, tab: { searchtype: number }) => void
    idOf?: (row: Row, tab: { searchtype: number }) => unknown
  },
) {
  const lists = useTabbedList({
    url,
    tabs: labels.map((label, searchtype) => ({ label, searchtype })),
    query: ({ searchtype }) => ({ modular, searchtype }),
    ...rows,
  })
  onPageShow(lists.refresh)
  return lists
}
