import { holds, paged, type Ask, type Company, type Row } from './company'

/** The list of records that have no table yet: enough to link a memo to one. It goes when the real list comes. */
export const sampleList = (right: string, rows: () => Row[]) => (ask: Ask) => {
  ask.need(`${right}.查看`)
  return paged(
    rows().filter(({ id: _, ...texts }) => holds(ask.text('key'), ...Object.values<string>(texts))),
    ask,
  )
}

/** One document for each partner, who is named under `partnerKey`. */
export const sampleDocuments =
  ({ today }: Company, prefix: string, partners: { id: number; name: string }[], partnerKey: string) =>
  () =>
    partners.map(({ id, name }) => ({
      id,
      number: `${prefix}${today(-id).replaceAll('-', '')}001`,
      [partnerKey]: name,
      servicedate: today(-id),
    }))
