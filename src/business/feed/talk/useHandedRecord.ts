import { useRecord } from '@/composables/useRecord'

/** The record that a page was opened with: as it came in memory, or from the JSON text of an address. */
export function useHandedRecord<T extends object>(detail: T | string | undefined) {
  const handed = useRecord<T>(async () => (typeof detail === 'string' ? JSON.parse(detail) : detail))
  void handed.load()
  return handed
}
