import { confirm, toast } from '@/platform/dialogs'
import { ajaxawait, webUrl } from '@/util/request'

/** An external link to folders and files. */
export interface ShareRecord {
  /** The id of the link. Before it is created, that of the folder with the items. */
  id: number
  /** The last part of the link's address. */
  key?: string | null
  name: string
  /** The last day on which the link works. Empty if it always does. */
  endtime?: string
  /** The password for the link. Empty if there is none. */
  pass?: string
  dirids?: string
  fileids?: string
}
export const linkOf = ({ key }: ShareRecord) => (key ? `${webUrl}/share/${key}` : '')

/** Deletes links, if the user is sure. Gives false if not. */
export async function endShares(ids: string, question: string, afterwards?: () => unknown) {
  if (!(await confirm(question))) return false
  await ajaxawait({ url: '/api/CloudStorage/netdiskshare/delete', method: 'get', data: { id: ids }, isload: true })
  await afterwards?.()
  toast('操作成功', 'success')
  return true
}
