import { onPageShow } from '@/platform/pages'
import { periodOf, withoutOpenEnds } from '@/util/date'
import { useFilter } from '@/composables/useFilter'
import { usePagedList, type PagedResult } from '@/composables/usePagedList'

/** The filter fields that are sent only when the user has set them. */
interface Picked {
  Key?: string
  WarehouseId?: number
  WarehouseOutId?: number
  WarehouseInId?: number
  BrokerageId?: number
  CreatePerson?: number
  CreatedDateTime1?: string
  CreatedDateTime2?: string
}
const month = () => periodOf('本月', 'ServiceDate')

/** The list of transfers or of stocktakings. Until the user confirms a filter, it shows this month. */
export function useBillList<Row extends object, Answer extends PagedResult<Row> = PagedResult<Row>>(
  url: string,
  { SearchType }: { SearchType: number },
) {
  const filter = useFilter(() => ({ key: '', SearchType, RetrunAllField: true, ...month(), ...({} as Picked) }), {
    idle: month,
  })
  const list = usePagedList<Row, Answer>({ url, query: () => withoutOpenEnds(filter.query()) })
  onPageShow(list.refresh)
  return { filter, list }
}
export type BillFilter = ReturnType<typeof useBillList>['filter']
