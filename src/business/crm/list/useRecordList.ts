import { onPageShow } from '@/platform/pages'
import { pickerCreateArr } from '@/util/options'
import { useBatch } from '@/composables/useBatch'
import { useFilter } from '@/composables/useFilter'
import { usePagedList } from '@/composables/usePagedList'

/**
 * A list with its filter and its ticks. Each time the page is shown, the filters in `reset` start again, and those in
 * `kept` stay. The type of the rows needs a call of its own, so that TypeScript infers those of the filters.
 */
export function useRecordList<Row extends { id: number }>(url: string) {
  return <Reset extends object, Kept extends object>({ reset, kept }: { reset: Reset; kept: Kept }) => {
    const filter = useFilter(() => ({ ...reset, ...kept }))
    const list = usePagedList<Row>({ url, query: () => ({ RetrunAllField: true, ...filter.query() }) })
    const batch = useBatch(list)
    onPageShow(({ inPlace }) => {
      if (!inPlace) {
        filter.set(reset)
        batch.end()
      }
      return list.refresh()
    })
    return { filter, fields: filter.fields, list, batch }
  }
}

/** "全部客户", "我负责的客户" and so on. */
export const scopesOf = (noun: string) =>
  ['全部', '我负责的', '我下属的', '我参与的', '我下属参与的'].map((scope) => scope + noun)

/** The filters by who made a record or changed it last, and when. */
export const stampFilters = {
  CreatePersonId: 0,
  UpdatePersonId: 0,
  CreatedDateTime1: '',
  CreatedDateTime2: '',
  UpdateDateTime1: '',
  UpdateDateTime2: '',
}
export const transferStates = pickerCreateArr('全部', '已转', '未转')

/** The words below most of the module's lists. */
export const shortFooter = { more: '上拉显示更多', noMore: '没有数据了哦' }
