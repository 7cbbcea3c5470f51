import { getRecord } from '@/util/request'
import { useReadOnce } from '@/composables/useRecord'

/** The fields of a request that belong to its type. They don't change, and are read once. */
export const useTypeRecord = <T extends object>(code: string, id: string) =>
  useReadOnce(() => getRecord<T>(`/api/apv/${code}/GetDetails`, { id }))
