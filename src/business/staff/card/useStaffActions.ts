/*
 * Builds the menu of a staff card: edit, invite, rehire and unbind the phone. Editing opens a
 * page, while the other three go through one shared sequence of question, request, message and
 * reload. Each entry decides from the person's fields or the user's permissions whether it shows.
 */
import { confirm, toast } from '@/platform/dialogs'
import { openPage } from '@/platform/pages'
import { uri } from '@/platform/uri'
import type { MenuItem } from '@/util/actions'
import { ajaxawait, type RequestOptions } from '@/util/request'
import { checkPermission } from '@/util/session/permission'
import { renewDirectory } from '@/util/session/session'
import { useAction } from '@/composables/useAction'
import { mayEditStaff, type Staff } from '../record/record'

/** The menu of a staff card. It depends on the person's state and on the user's rights. */
export function useStaffActions(reload: () => Promise<unknown>) {
  // The order matters: nothing is sent before the user agrees, and a rejected request skips the
  // success message, the reload and the directory renewal. `stores` comes after the spread, so a
  // request can't switch it off.
  const { act } = useAction(async (question: string, request: RequestOptions, done: string) => {
    if (!(await confirm(question))) return
    await ajaxawait({ ...request, stores: true })
    toast(done, 'success')
    await reload()
    renewDirectory() // a person who had left may be back
  })
  return ({ id, active, leave }: Staff): MenuItem[] => [
    { text: '编辑', show: mayEditStaff(), run: () => openPage('/pages/hr/staff/edit/edit', { id }) },
    {
      text: '邀请激活',
      show: !active && checkPermission('人事.员工档案.新建'),
      // Here the id is part of the address, put in by the `uri` tag, and not in `data` as in the
      // two requests below.
      run: () => act('确定要发送邀请吗？', { url: uri`/api/hr/Staff/Activate?ids=${id}` }, '已成功发送邀请'),
    },
    {
      text: '返聘',
      show: !!leave && checkPermission('人事.员工档案.员工返聘'),
      run: () => act('确定返聘吗？', { url: '/api/hr/staff/Reactivate', method: 'get', data: { id } }, '返聘成功'),
    },
    {
      text: '解绑手机设备',
      show: checkPermission('人事.员工档案.解绑手机设备'),
      run: () =>
        act(
          '确定解绑所选员工手机设备？',
          { url: '/api/HR/Staff/UnBindApp', method: 'get', data: { ids: id } },
          '操作成功',
        ),
    },
  ]
}
