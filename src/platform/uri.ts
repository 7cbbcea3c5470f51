/**
 * An address with values in its query: uri`/api/crm/follow/view?Id=${id}`. Each value behind the "?" is escaped here,
 * exactly once, so that it adds nothing to the query. The linter refuses any other way to put one in.
 */
export const uri = (texts: TemplateStringsArray, ...values: unknown[]) =>
  texts.reduce((address, text, i) => {
    const value = String(values[i - 1] ?? '')
    return address + (/[?&]/.test(address) ? encodeURIComponent(value) : value) + text
  })

/** Undoes the escaping. A text with a bare "%" stays as it is. */
export function decoded(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
