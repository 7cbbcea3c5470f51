import dayjs from 'dayjs'
import { today } from '@/util/date'
import { orEmpty } from '@/util/empty'
import { readOptions } from '@/util/options'
import { ajaxawait, aloud, getRecord } from '@/util/request'
import { usePagedList } from '@/composables/usePagedList'
import type { Colour } from '@/components/display/colours'

export interface ContractRow {
  id: number
  type: string
  state: string
}
export const stateColours: Record<string, Colour> = { 待签署: 'yellow', 已签署: 'green', 已过期: 'red', 已终止: 'red' }
export const awaitsSignature = ({ state }: ContractRow) => state === '待签署'

/** All contracts of a person. The service sends them at once. */
export const useContracts = (staffid: string) =>
  usePagedList<ContractRow>({
    url: 'api/hr/StaffContract/GetContractData',
    method: 'get',
    page: () => ({}),
    query: () => ({ id: staffid }),
  })

export const signOrEnd = (id: number | string, { isSign }: { isSign: boolean }) =>
  ajaxawait({ url: '/api/hr/StaffContract/SignAndEnd', method: 'get', data: { id, isSign } })

const contractUrl = '/api/hr/StaffContract/views'
export interface ContractContent {
  /** The text as HTML. */
  content: string | null
}
export const readContract = (Id: string) => getRecord<ContractContent>(contractUrl, { Id })
export const readTemplate = (Id: string) =>
  getRecord<ContractContent>('/api/hr/setting/ContractTemplate/GetTplData', { Id })

export const newTerms = () => ({
  TypeId: 0,
  Type: '',
  ContractId: 0,
  ContractName: '',
  StartDate: today(),
  EndDate: today(),
  WorkLocation: '',
  ContractWage: 0 as number | string,
})
export type ContractTerms = ReturnType<typeof newTerms>

type SavedContract = { [Key in keyof ContractTerms as Lowercase<Key>]: ContractTerms[Key] }
export async function readTerms(Id: string) {
  const saved = await getRecord<SavedContract>(contractUrl, { Id })
  const terms: ContractTerms = {
    TypeId: saved.typeid,
    Type: saved.type,
    ContractId: saved.contractid,
    ContractName: saved.contractname,
    StartDate: saved.startdate,
    EndDate: saved.enddate,
    WorkLocation: saved.worklocation,
    ContractWage: saved.contractwage,
  }
  return orEmpty(terms, { ...newTerms(), StartDate: '', EndDate: '' })
}

export const readTemplates = (TypeId: number) =>
  aloud(readOptions('/api/hr/setting/ContractTemplate/List', 'post', { TypeId, pageSize: 1000 }))

export const contractAges = [
  { label: '请选择合同年限', value: 0 },
  ...[1, 3, 5].map((years) => ({ label: `${years}年`, value: years })),
]
export const yearsAfter = (start: string, years: number) => dayjs(start).add(years, 'year').format('YYYY-MM-DD')
export const dayAfter = (day: string) => dayjs(day).add(1, 'day').format('YYYY-MM-DD')

/** The end of a contract that begins on that day and runs as long as the other one. */
export function endLike(other: Pick<ContractTerms, 'StartDate' | 'EndDate'>, start: string) {
  const after = dayjs(dayAfter(other.EndDate)) // whole months end where the next ones begin
  const months = after.diff(other.StartDate, 'month')
  const days = after.diff(dayjs(other.StartDate).add(months, 'month'), 'day')
  return dayjs(start)
    .add(months, 'month')
    .add(days - 1, 'day')
    .format('YYYY-MM-DD')
}
