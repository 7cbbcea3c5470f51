/**
 * The service sends `null` for what is empty, or leaves it out. This is the record with the given values in those
 * places: `orEmpty(order, { lines: [], remarks: '' })`.
 */
export function orEmpty<T extends object>(record: T | null | undefined, empty: NoInfer<Partial<T>>): T {
  const filled = { ...record } as T
  for (const key in empty) filled[key] ??= empty[key]!
  return filled
}
