import { getRecord } from '@/util/request'
import { useRecord } from '@/composables/useRecord'

/** The fields of a request that belong to its type. They don't change, and are read once. */
export function useTypeRecord<T extends object>(code: string, id: string) {
  const loaded = useRecord(() => getRecord<T>(`/api/apv/${code}/GetDetails`, { id }))
  void loaded.load()
  return loaded
}
