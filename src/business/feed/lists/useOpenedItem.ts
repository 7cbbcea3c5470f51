import { onPageShow, openPage, useReadSettled } from '@/platform/pages'
import { Failure, getRecord } from '@/util/request'
import type { PagedList } from '@/composables/usePagedList'
import { detailPage, shorten, type FeedItem } from '../items/item'

/** Opens items from a list that isn't read again on return: only the item opened last is. */
export function useOpenedItem(shownList: () => PagedList<FeedItem>) {
  const readSettled = useReadSettled()
  let oaID = 0

  onPageShow(async () => {
    if (!oaID) return
    const [id, { rows }] = [oaID, shownList()]
    try {
      const item = await readSettled(() => getRecord<Partial<FeedItem>>('/api/oa/get', { id }))
      const row = rows.value.find((one) => one.id === id)
      if (!row) return
      Object.assign(row, Object.fromEntries(Object.entries(item).filter(([key]) => key in row)))
      shorten(row)
    } catch (problem) {
      if (!(problem instanceof Failure)) throw problem
      // without an answer nobody knows whether the item has gone
      if (problem.refused && !problem.login) rows.value = rows.value.filter((one) => one.id !== id)
    }
  })
  return (id: number) => {
    oaID = id
    return openPage(detailPage, { id })
  }
}
