import { ajaxawait, unwrap } from '@/util/request'
import { usePick } from '@/composables/usePick'
import { idsOf, type DiskItem } from './items'
import { endShares, type ShareRecord } from './shares'
import ShareDialog from './ShareDialog.vue'

/**
 * Shows the external link of some items of a folder, or makes one. Nothing is shown if they are no longer `wanted` when the
 * service answers.
 */
export function useShare(wanted: () => boolean) {
  const pick = usePick()
  async function show(share: ShareRecord, start: 'view' | 'create') {
    const unwanted = await pick(ShareDialog, { share, start })
    if (unwanted && !(await endShares(String(unwanted.id), '确定取消此分享吗？'))) await show(unwanted, 'view')
  }
  return async (pid: number, items: DiskItem[]) => {
    const ids = idsOf(items)
    const found = unwrap(
      await ajaxawait<Partial<ShareRecord>>({
        url: '/api/CloudStorage/netdiskshare/check',
        method: 'get',
        data: { pid, ...ids },
        isload: true,
      }),
    )
    if (!wanted()) return
    const share = { key: '', name: '', ...found, ...ids }
    await show({ ...share, id: found.id || pid }, found.id ? 'view' : 'create')
  }
}
