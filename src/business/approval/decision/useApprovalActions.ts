/*
 * Builds the menu of an approval's detail page from the record that is shown. Each entry runs its
 * action through `act`, which passes in the current record. Withdrawing and changing the approver
 * write the answer back into that same record, so the menu is computed again from the new flags;
 * deleting leaves the page, and revoking opens another.
 */
import { computed, type Ref } from 'vue'
import { confirm, toast, underCover } from '@/platform/dialogs'
import { onPageShow, openPage } from '@/platform/pages'
import type { MenuItem } from '@/util/actions'
import type { Option } from '@/util/options'
import { ajaxawait, aloud, unwrap } from '@/util/request'
import { useAction } from '@/composables/useAction'
import { useLeave } from '@/composables/useLeave'
import { usePick } from '@/composables/usePick'
import ListPicker from '@/components/pickers/ListPicker.vue'
import type { ApprovalRecord } from '../record'
import { readApprovers } from './approvers'

/** The fields that change when a request is withdrawn or gets another approver. */
const flagsAndFlow = ({ allowchangeapprover, allowdel, allowedit, allowrevoke, approver }: ApprovalRecord) => ({
  allowchangeapprover,
  allowdel,
  allowedit,
  allowrevoke,
  approver,
})

/** The detail's menu. The service's flags say what it offers. */
export function useApprovalActions(shown: Ref<ApprovalRecord | undefined>) {
  const pick = usePick()
  const leave = useLeave()
  // Changes the record in place, so there must be one. Fields that aren't named keep their values.
  const renew = (change: Partial<ApprovalRecord>) => Object.assign(shown.value!, change)

  async function withdraw({ id }: ApprovalRecord) {
    if (!(await confirm('确定撤回该审批吗？'))) return
    const now = unwrap(
      await ajaxawait<ApprovalRecord>({ url: '/API/APV/MyApply/Revocation', method: 'get', data: { id } }),
    )
    renew({ ...flagsAndFlow(now), state: now.state })
    toast('审批撤回成功', 'success')
  }
  const revoke = ({ id, type, applyid }: ApprovalRecord) =>
    openPage('/pages/apv/detail/Revoke/Revoke', { id, type, applyid })

  async function remove({ id }: ApprovalRecord) {
    if (!(await confirm('确定删除该审批吗？'))) return
    await ajaxawait({ url: '/api/APV/Approval/delete', method: 'get', data: { ids: id } })
    await leave()
  }

  // Kept between openings of the picker. An empty or failed read is tried again the next time.
  let options: Option[] | undefined
  async function changeApprover({ id, applyid, type, approverid }: ApprovalRecord) {
    const query = { ApplyId: applyid, ApvType: type, oneself: true }
    if (!options?.length) options = await aloud(underCover(readApprovers(query)))
    // Undefined means that the read failed; an empty list means that there is nobody to choose,
    // which gets its own message.
    if (!options) return
    if (!options.length) return toast('没有审批人数据')
    const choice = await pick(ListPicker, { title: '换审批人', options, start: approverid })
    // Closing the picker or choosing the present approver sends nothing.
    if (!choice || Number(choice.value) === approverid) return
    const Approver = Number(choice.value)
    const { createpersonname, approval } = await ajaxawait<{ createpersonname: string; approval: ApprovalRecord }>({
      url: '/api/apv/approval/changeapprover',
      data: { id, Approver },
    })
    // The new `approverid` also lets `remind` send again, as it remembers people and not requests.
    renew({ ...flagsAndFlow(approval), approverid: Approver, approvername: createpersonname })
    toast('审批处理成功', 'success')
  }

  /** The approvers who have been reminded since the page was shown. Once is enough. */
  const reminded = new Set<number>()
  onPageShow(() => reminded.clear())
  async function remind({ id, approverid }: ApprovalRecord) {
    // A second tap sends nothing but still shows the success message. The approver is noted only
    // after the call, so one that throws can be repeated.
    if (!reminded.has(approverid))
      await ajaxawait({ url: '/api/apv/myapply/RemindPeople', method: 'get', data: { Id: id } })
    reminded.add(approverid)
    toast('提醒设置成功', 'success')
  }

  // The record is read when the action starts, not when the menu was built.
  const { act } = useAction((action: (record: ApprovalRecord) => Promise<unknown>) => action(shown.value!))
  return computed((): MenuItem[] => {
    const record = shown.value
    if (!record) return []
    return [
      { text: '撤回', show: !!record.allowrevoke, run: () => act(withdraw) },
      { text: '撤销', show: !!record.successrevoke, run: () => act(revoke) },
      { text: '删除', show: !!record.allowdel, run: () => act(remove) },
      { text: '换审批人', show: !!record.allowchangeapprover, run: () => act(changeApprover) },
      { text: '提醒', show: record.state === '待审批', run: () => act(remind) },
    ]
  })
}
