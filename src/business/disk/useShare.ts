/*
 * Asks the service whether these items have a link already, then shows it or offers to create one.
 */
import { underCover } from '@/platform/dialogs'
import { aloud, getRecord } from '@/util/request'
import { usePick } from '@/composables/usePick'
import { idsOf, type DiskItem } from './items'
import { endShares, type ShareRecord } from './shares'
import ShareDialog from './ShareDialog.vue'

/** Shows the external link of some items of a folder, or makes one. */
export function useShare() {
  const pick = usePick()
  async function show(share: ShareRecord, start: 'view' | 'create') {
    const unwanted = await pick(ShareDialog, { share, start })
    // The dialog gives back a link that is to be cancelled. If the user then declines the
    // question, the dialog opens again with that link.
    if (unwanted && !(await endShares(String(unwanted.id), '确定取消此分享吗？'))) await show(unwanted, 'view')
  }
  return async (pid: number, items: DiskItem[]) => {
    const ids = idsOf(items)
    const url = '/api/CloudStorage/netdiskshare/check'
    const found = await aloud(underCover(getRecord<Partial<ShareRecord>>(url, { pid, ...ids })))
    if (!found) return
    // The order matters: the answer replaces the blanks, and the chosen ids replace those in the
    // answer.
    const share = { key: '', name: '', ...found, ...ids }
    // A found link 12 is viewed under 12. Without one, in folder 5, the id is 5 and the dialog
    // starts with creating.
    await show({ ...share, id: found.id || pid }, found.id ? 'view' : 'create')
  }
}
