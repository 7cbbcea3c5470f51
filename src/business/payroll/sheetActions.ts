/*
 * Builds the action menu of a payroll sheet. The function returned by useSheetActions takes the
 * sheet's state code and decides which entries show. Recalculating, in full or for some people,
 * and granting pay send a request and then call `reload`, so that the page picks up the new state.
 * Submitting and editing just open another page with the sheet's id.
 */
import { toast } from '@/platform/dialogs'
import { openPage } from '@/platform/pages'
import type { MenuItem } from '@/util/actions'
import { ajaxawait } from '@/util/request'
import { checkPermission } from '@/util/session/permission'
import { useAction } from '@/composables/useAction'
import { usePick } from '@/composables/usePick'
import StaffRange from '@/components/pickers/StaffRange.vue'

const state = { open: 0, agreed: 2, refused: 3 }

/** The actions for a payroll sheet, which depend on its state. `reload` reads the sheet again. */
export function useSheetActions(id: string, reload: () => Promise<void>) {
  const pick = usePick()
  const { act } = useAction((run: () => Promise<unknown>) => run())

  // The sheet is read again after the request has finished. If the request rejects, `reload` isn't
  // reached.
  async function recompute() {
    await ajaxawait({
      url: '/api/HR/StaffManage/SalaryBenefits/Accountings',
      method: 'get',
      data: { id },
      isload: '核算中...',
    })
    await reload()
  }
  async function recomputeSome() {
    const people = await pick(StaffRange, {
      title: '部分核算',
      url: '/api/hr/staff/all',
      method: 'get',
      multiple: true,
    })
    // Without a selection there is nothing to calculate, so neither the request nor the reload
    // happens.
    if (!people?.staffids) return
    // String() and split() bring a list and a joined text to the same form: [3, 5] and "3,5" both
    // become ["3", "5"].
    await ajaxawait({
      url: '/api/hr/StaffManage/SalaryBenefits/PartialAccounting',
      data: { Id: id, StaffIds: String(people.staffids).split(',') },
      isload: '核算中...',
    })
    await reload()
  }
  async function grant() {
    await ajaxawait({ url: '/api/HR/StaffManage/SalaryBenefits/Grant', method: 'get', data: { id }, stores: true })
    toast('工资发放通知成功', 'success')
    await reload()
  }
  const submit = () => openPage('../salaryApprover/salaryApprover', { id })

  // A refused sheet (3) can be recalculated, edited and submitted like an open one (0), with
  // another label for submitting. For 2 just the grant entry shows, and for a code such as 1 every
  // entry is hidden.
  return (stateid: number): MenuItem[] => {
    if (!checkPermission('人事.薪酬福利.管理')) return []
    const refused = stateid === state.refused
    const unsettled = refused || stateid === state.open
    return [
      { text: '重新核算', show: unsettled, run: () => act(recompute) },
      { text: '部份核算', show: unsettled, run: () => act(recomputeSome) },
      { text: refused ? '重新提交审核' : '提交审核', show: unsettled, run: submit },
      { text: '工资发放', show: stateid === state.agreed, run: () => act(grant) },
      { text: '编辑', show: unsettled, run: () => openPage('../edit/edit', { id }) },
    ]
  }
}
