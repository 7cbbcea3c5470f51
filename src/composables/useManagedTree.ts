import { ref } from 'vue'
import { confirm, toast } from '@/platform/dialogs'
import { onPageShow, openPage } from '@/platform/pages'
import { uri } from '@/platform/uri'
import { ajaxawait } from '@/util/request'
import { checkPermission } from '@/util/session/permission'
import type { TreeRow } from '@/util/tree'
import { useAction } from './useAction'

/** The list page of master data in a tree: a node opens its edit page, and ticked ones are deleted together. */
export function useManagedTree(tree: {
  /** The entity's address, before the action. */
  api: string
  /** Module and function: "进销存.商品分类". */
  right: string
  question: string
  reload: () => Promise<void>
}) {
  const batch = ref(false)
  /** The key of the tree, which begins anew with each reading, but not when the user returns to the app. */
  const reading = ref(0)
  onPageShow(({ inPlace }) => {
    if (!inPlace) reading.value++
    return tree.reload()
  })
  function open({ id }: TreeRow) {
    if (checkPermission(`${tree.right}.编辑`)) void openPage('../edit/edit', { id })
    else toast('权限不足')
  }
  const { act: remove } = useAction(async (ids: string) => {
    if (!(await confirm(tree.question))) return
    await ajaxawait({ url: uri`${tree.api}/Delete?id=${ids}`, method: 'get' })
    toast('删除成功', 'success')
    batch.value = false
    reading.value++
    await tree.reload()
  })
  return { batch, reading, open, remove }
}
