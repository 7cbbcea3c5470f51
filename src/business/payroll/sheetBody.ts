import { orEmpty } from '@/util/empty'
import { ajaxawait, getRecord, noRecord } from '@/util/request'

export interface SheetBody {
  /** Undefined for a new sheet. */
  id?: string
  month: string
  start: string
  end: string
  /** True if the period is `start` to `end`, and not the month. */
  designatedperiod: boolean
  /** The people whose income tax the sheet calculates. */
  staffids: (number | string)[]
}
export interface SheetStaff {
  id: number
  name: string
  taxcalculation?: boolean
}
/** What the form of a sheet starts with. */
export interface SheetStart {
  body: SheetBody
  staffname: string
  candidates?: SheetStaff[]
}

export const candidatesUrl = '/api/hr/StaffManage/SalaryBenefits/GetStaff'
export const readCandidates = async (data: SheetBody, { quiet = false } = {}) =>
  (await ajaxawait<SheetStaff[] | null>({ url: candidatesUrl, data, quiet })) ?? []

export async function readPeriod(id: string) {
  const { details } = await getRecord<{ details?: SheetBody }>('/api/hr/StaffManage/SalaryBenefits/get', { id })
  if (!details) throw noRecord()
  const { month, start, end, designatedperiod } = orEmpty(details, {
    month: '',
    start: '',
    end: '',
    designatedperiod: false,
  })
  return { month, start, end, designatedperiod }
}

/** Reads a stored sheet. It fails if the candidates can't be read, because only they tell whose tax is calculated. */
export async function readSheet(id: string): Promise<SheetStart> {
  const body = { id, ...(await readPeriod(id)), staffids: [] }
  const candidates = await readCandidates(body, { quiet: true })
  const taxed = candidates.filter(({ taxcalculation }) => taxcalculation)
  return {
    body: { ...body, staffids: taxed.map((person) => person.id) },
    staffname: taxed.map(({ name }) => name).join(','),
    candidates,
  }
}
