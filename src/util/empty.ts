/**
 * The service sends `null` for empty fields, or leaves them out. This fills in the given values there:
 * `orEmpty(order, { lines: [], remarks: '' })`.
 */
export function orEmpty<T extends object>(record: T | null | undefined, empty: NoInfer<Partial<T>>): T {
  const filled = { ...record } as T
  for (const key in empty) filled[key] ??= empty[key]!
  return filled
}
