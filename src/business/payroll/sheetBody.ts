import { orEmpty } from '@/util/empty'
import { ajaxawait, getRecord, noRecord } from '@/util/request'

export interface SheetBody {
  /** Absent in a new one. */
  id?: string
  month: string
  start: string
  end: string
  /** `start` and `end` hold in place of the month. */
  designatedperiod: boolean
  /** Whose income tax it calculates. */
  staffids: (number | string)[]
}
export interface SheetStaff {
  id: number
  name: string
  taxcalculation?: boolean
}
/** A sheet as its form starts. */
export interface SheetStart {
  body: SheetBody
  staffname: string
  candidates?: SheetStaff[]
}

export const candidatesUrl = '/api/hr/StaffManage/SalaryBenefits/GetStaff'
export const readCandidates = async (data: SheetBody, { quiet = false } = {}) =>
  (await ajaxawait<SheetStaff[] | null>({ url: candidatesUrl, data, quiet })) ?? []

/** Only the candidates tell whose tax a sheet calculates, so it can't be edited without them. */
export async function readSheet(id: string): Promise<SheetStart> {
  const { details } = await getRecord<{ details?: SheetBody }>('/api/hr/StaffManage/SalaryBenefits/get', { id })
  if (!details) throw noRecord()
  const { month, start, end, designatedperiod } = orEmpty(details, { start: '', end: '', designatedperiod: false })
  const body = { id, month, start, end, designatedperiod, staffids: [] }
  const candidates = await readCandidates(body, { quiet: true })
  const taxed = candidates.filter(({ taxcalculation }) => taxcalculation)
  return {
    body: { ...body, staffids: taxed.map((person) => person.id) },
    staffname: taxed.map(({ name }) => name).join(','),
    candidates,
  }
}
