import { onPageShow } from '@/platform/pages'
import { ajaxawait } from '@/util/request'
import { useRecord } from '@/composables/useRecord'

type Listed<Row> = Row[] | { rows?: Row[] | null; data?: Row[] | null } | null

/** Reads a whole list. The service sends it as an array, as `rows` or as `data`. The caller shows a failure. */
export async function readRows<Row>(url: string, method: 'get' | 'post', data?: object): Promise<Row[]> {
  const answer = await ajaxawait<Listed<Row>>({ url, method, data, quiet: true })
  return Array.isArray(answer) ? answer : (answer?.rows ?? answer?.data ?? [])
}

export interface ContactRow {
  id: number
  name: string
  mobile: string
}
export const contactList = '/api/crm/Contacts/List'
export const readContacts = (CustomerId: number | string) =>
  readRows<ContactRow>(contactList, 'post', { CustomerId, PageSize: 1000 })

/** A list of a page that is read each time the page is shown. */
export function useShownRows<Row>(read: () => Promise<Row[]>) {
  const rows = useRecord(read)
  onPageShow(rows.load)
  return rows
}
