/*
 * Connects the shown folder and its ticks with the calls for disk items. Each action takes a list
 * of items, or a single one, so the menu of one row and the buttons for ticked rows run the same
 * code. The folder's id is read when an action runs, not when this is set up, because the user
 * moves between folders meanwhile.
 */
import { toast } from '@/platform/dialogs'
import { openPage } from '@/platform/pages'
import { offerActions } from '@/util/actions'
import { useAction } from '@/composables/useAction'
import { download, idsOf, keyOf, openItem, remove, toggleFavorite, type DiskItem } from './items'
import type { Folder } from './useFolder'
import type { Selection } from './useSelection'
import { useShare } from './useShare'
import type { Operation } from './useTransfer'

/** The actions for the items of a folder: for one, or for the ticked ones. */
export function useItemActions({ id, readwrite, list, open: openFolder }: Folder, chosen: Selection) {
  const { act: open } = useAction((item: DiskItem) => (item.isFile ? openItem(item) : openFolder(item.id)))
  // toggleFavorite flips the mark on the object it was given. If the list was read again during
  // the call, that object is no longer the one shown, so the mark is copied to the row with the
  // same key.
  const { act: toggleStar } = useAction(async (item: DiskItem) => {
    await toggleFavorite(item)
    // the list may have been read again, with new rows
    const row = list.rows.value.find((other) => keyOf(other) === keyOf(item))
    // There is no row if the item has left the list or another folder is open.
    if (row) row.favorite = item.favorite
  })
  const { act: fetchItems } = useAction((items: DiskItem[]) => download(items, id.value))
  // A refusal keeps the ticks. After a deletion they end before the list is read again, so none is
  // left on an item that is gone.
  const { act: removeItems } = useAction(async (items: DiskItem[]) => {
    if (!(await remove(items, id.value))) return
    chosen.end()
    await list.refresh()
    toast('删除成功', 'success')
  })
  const showShare = useShare()
  const { act: share } = useAction((items: DiskItem[]) => showShare(id.value, items))
  // The ids travel to the page as JSON text. Folder 3 and file 8 in folder 5 give
  // {"pid":5,"dirids":"3","fileids":"8"}.
  const transfer = (operation: Operation, items: DiskItem[]) =>
    openPage('/pages/sys/netDisk/move/move', {
      operation,
      data: JSON.stringify({ pid: id.value, ...idsOf(items) }),
    })

  return {
    open,
    toggleStar,
    showActions(item: DiskItem) {
      const { name } = item
      // Here a file is 0 and a folder 1, the reverse of the `type` that toggleFavorite sends. The
      // two can't share a value.
      const type = item.isFile ? 0 : 1
      const about = { id: item.id, isfile: item.isFile }
      return offerActions(
        [
          { text: item.favorite ? '取消收藏' : '收藏', run: () => toggleStar(item) },
          { text: '下载', run: () => fetchItems([item]) },
          {
            text: id.value ? '重命名' : '编辑',
            show: readwrite.value,
            // The same page serves both texts of this entry: at id 0 it reads 编辑, in other folders
            // 重命名.
            run: () => openPage('/pages/sys/netDisk/files/save/save', { pid: id.value, id: item.id, name, type }),
          },
          { text: '复制到', run: () => transfer('复制', [item]) },
          { text: '移动到', show: readwrite.value, run: () => transfer('移动', [item]) },
          { text: '属性', run: () => openPage('/pages/sys/netDisk/attribute/attribute', about) },
          { text: '删除', show: readwrite.value, run: () => removeItems([item]) },
        ],
        name,
      )
    },
    /** These run for the ticked items. */
    remove: () => chosen.use('删除', removeItems),
    download: () => chosen.use('下载', fetchItems),
    share: () => chosen.use('分享', share),
    // The count in the title is taken when the menu opens. The ticked items are read when an entry
    // is chosen, and without ticks `use` shows its message instead.
    showMore: () =>
      offerActions(
        [
          { text: '移动到', run: () => chosen.use('移动', (items) => transfer('移动', items)) },
          { text: '复制到', run: () => chosen.use('复制', (items) => transfer('复制', items)) },
        ],
        `已选 ${chosen.items.value.length} 项`,
      ),
  }
}
