import { useFilter } from '@/composables/useFilter'
import { usePagedList, type PagedResult } from '@/composables/usePagedList'

/** What the service sums up beside the rows of a sheet. "ss" is social security, "af" the housing fund. */
interface SheetTotals {
  stateid?: number
  totalcount: number
  totalpay: number
  finalpaying: number
  personaltax: number
  sspersonal: number
  sscompany: number
  afpersonal: number
  afcompany: number
}

export interface Contribution {
  staffname: string
  socialsecuritypersonal: number
  socialsecuritycompany: number
  personaltax: number
  accumulationfundpersonal: number
  accumulationfundcompany: number
}

/** The people of one sheet, by department and by the nature of their employment. */
export function useSheetRows<Row extends object>(url: string, id: string) {
  const filter = useFilter(() => ({ StaffNatureId: 0, DepartmentIds: 0 }))
  const list = usePagedList<Row, PagedResult<Row> & SheetTotals>({ url, query: () => ({ id, ...filter.query() }) })
  return { filter, list }
}
