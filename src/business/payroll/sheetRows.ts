import { useFilter } from '@/composables/useFilter'
import { usePagedList, type PagedResult } from '@/composables/usePagedList'

/** The totals that the service sends with the rows. "ss" is social security, "af" is the housing fund. */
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

/** The rows of a sheet, one for each person, with filters by department and by kind of employment. */
export function useSheetRows<Row extends object>(url: string, id: string) {
  const filter = useFilter(() => ({ StaffNatureId: 0, DepartmentIds: 0 }))
  const list = usePagedList<Row, PagedResult<Row> & SheetTotals>({ url, query: () => ({ id, ...filter.query() }) })
  return { filter, list }
}
