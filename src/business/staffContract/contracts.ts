/*
 * Reads a person's contracts, their text and their terms, and sends signing or ending to the
 * service. The terms exist in two spellings: the form uses keys such as TypeId, while a stored
 * contract comes with lowercase ones, and readTerms translates between them. New contracts start
 * from newTerms, whose shape also defines the type of the terms.
 */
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
/**
 * The keys are the state texts of the service, so a state that isn't listed has no colour.
 */
export const stateColours: Record<string, Colour> = { 待签署: 'yellow', 已签署: 'green', 已过期: 'red', 已终止: 'red' }
export const awaitsSignature = ({ state }: ContractRow) => state === '待签署'

/** All contracts of a person. The service sends them at once. */
export const useContracts = (staffid: string) =>
  usePagedList<ContractRow>({
    url: 'api/hr/StaffContract/GetContractData',
    method: 'get',
    // An empty object, so this list adds no page parameters of its own to the query.
    page: () => ({}),
    query: () => ({ id: staffid }),
  })

/**
 * One address serves both actions: `isSign` true signs the contract, false ends it.
 */
export const signOrEnd = (id: number | string, { isSign }: { isSign: boolean }) =>
  ajaxawait({ url: '/api/hr/StaffContract/SignAndEnd', method: 'get', data: { id, isSign }, stores: true })

const contractUrl = '/api/hr/StaffContract/views'
export interface ContractContent {
  /** The text as HTML. */
  content: string | null
}
export const readContract = (Id: string) => getRecord<ContractContent>(contractUrl, { Id })
export const readTemplate = (Id: string) =>
  getRecord<ContractContent>('/api/hr/setting/ContractTemplate/GetTplData', { Id })

/**
 * A function, because the dates must be those of the call and each form needs its own object to
 * change.
 */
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

/**
 * Derives the stored keys from the form's, for example ContractWage to contractwage. A term added
 * to newTerms must then also be copied in readTerms, or the types no longer fit.
 */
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
  // The blank dates replace today's from newTerms. Otherwise a stored contract without an end date
  // would seem to end today.
  return orEmpty(terms, { ...newTerms(), StartDate: '', EndDate: '' })
}

export const readTemplates = (TypeId: number) =>
  aloud(readOptions('/api/hr/setting/ContractTemplate/List', 'post', { TypeId, pageSize: 1000 }))

/**
 * 0 stands for no choice yet. The rest pair a number with its label, such as 3 with "3年".
 */
export const contractAges = [
  { label: '请选择合同年限', value: 0 },
  ...[1, 3, 5].map((years) => ({ label: `${years}年`, value: years })),
]
