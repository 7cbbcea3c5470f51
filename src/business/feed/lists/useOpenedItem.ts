import { onPageShow, openPage, useReadSettled } from '@/platform/pages'
import { Failure, getRecord } from '@/util/request'
import type { PagedList } from '@/composables/usePagedList'
import { detailPage, shorten, type FeedItem } from '../items/item'

/** Opens an item from a list. When the user comes back, only this item is read again, for each tab that has it. */
export function useOpenedItem(tabs: { list: PagedList<FeedItem> }[]) {
  const readSettled = useReadSettled()
  let oaID = 0

  onPageShow(async () => {
    if (!oaID) return
    const id = oaID
    try {
      const item = await readSettled(() => getRecord<Partial<FeedItem>>('/api/oa/get', { id }))
      for (const row of tabs.flatMap(({ list }) => list.rows.value)) {
        if (row.id !== id) continue
        Object.assign(row, Object.fromEntries(Object.entries(item).filter(([key]) => key in row)))
        shorten(row)
      }
    } catch (problem) {
      if (!(problem instanceof Failure)) throw problem
      // remove the item only if the service says that it has gone
      if (!problem.refused || problem.login) return
      for (const { list } of tabs) list.rows.value = list.rows.value.filter((one) => one.id !== id)
    }
  })
  return (id: number) => {
    oaID = id
    return openPage(detailPage, { id })
  }
}
