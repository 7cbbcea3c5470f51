import { confirm, toast } from '@/platform/dialogs'
import { ajaxawait, webUrl } from '@/util/request'

/** An external link to folders and files. */
export interface ShareRecord {
  /** While it is being created, the folder that holds the items. */
  id: number
  /** The end of its link. */
  key?: string | null
  name: string
  /** The last day; empty for no end. */
  endtime?: string
  /** Asked of whoever opens the link; empty for none. */
  pass?: string
  dirids?: string
  fileids?: string
}
export const linkOf = ({ key }: ShareRecord) => (key ? `${webUrl}/share/${key}` : '')

/** False when the user thought better of it. */
export async function endShares(ids: string, question: string, afterwards?: () => unknown) {
  if (!(await confirm(question))) return false
  await ajaxawait({ url: '/api/CloudStorage/netdiskshare/delete', method: 'get', data: { id: ids }, isload: true })
  await afterwards?.()
  toast('操作成功', 'success')
  return true
}
