import { useReadOnce } from '@/composables/useRecord'

/** The record that a page was opened with: as it came in memory, or from the JSON text of an address. */
export const useHandedRecord = <T extends object>(detail: T | string | undefined) =>
  useReadOnce<T>(async () => (typeof detail === 'string' ? JSON.parse(detail) : detail))
