/*
 * Gives an asset list its paged rows, with a query built from the list's filter, and refreshes
 * them through the page's show event.
 */
import { onPageShow } from '@/platform/pages'
import { periodOf, withoutOpenEnds } from '@/util/date'
import type { ListFilter } from '@/composables/useFilter'
import { usePagedList, type PagedResult } from '@/composables/usePagedList'
import type { FormKind } from '../kinds'

/**
 * Each name yields two filter keys, such as `ServiceDate1` and `ServiceDate2`.
 */
type Period = 'ServiceDate' | 'CreatedDateTime' | 'BuyDate' | 'BorrowDate' | 'RecoverDate' | 'PredictRecoverDate'
type Party =
  'Brokerage' | 'Register' | 'Supplier' | 'Account' | 'AssetModel' | 'AssetArea' | 'Area' | 'AreaOut' | 'AreaIn'
/** The filter fields of the asset lists. Each list has some of them. */
export type AssetFilter = Partial<
  Record<'key' | 'Key' | `${Period}${1 | 2}`, string> &
    Record<`${Party}Id` | 'CreatePerson' | 'State' | 'SearchType', number> &
    Record<'isok' | 'RetrunAllField', boolean>
>

export const thisMonth = () => periodOf('本月', 'ServiceDate')

export function useAssetList<Row extends object, Answer extends PagedResult<Row> = PagedResult<Row>>(
  { api }: FormKind,
  filter: ListFilter<AssetFilter>,
) {
  // The query is a function, so each call reads the filter's values of that moment.
  const list = usePagedList<Row, Answer>({ url: `${api}/list`, query: () => withoutOpenEnds(filter.query()) })
  onPageShow(list.refresh)
  return list
}
