import { useReadOnce } from '@/composables/useRecord'

/** The record that a page was opened with. An address names it as JSON text. */
export const useHandedRecord = <T extends object>(detail: T | string | undefined) =>
  useReadOnce<T>(async () => (typeof detail === 'string' ? JSON.parse(detail) : detail))
