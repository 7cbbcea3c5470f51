import { onPageShow } from '@/platform/pages'
import { useTabbedList } from '@/composables/useTabbedList'

/** Lists of what concerns the user, under tabs that the service knows by their position. */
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
