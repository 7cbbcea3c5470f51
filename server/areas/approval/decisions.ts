/*
 * Moves a filed request between its states through routes that change the request object in place.
 * Routes that decide, move or delete it go through allowed first; commenting, forwarding and
 * reminding only take it. settle sets a final state and carries out or undoes the effect on the
 * staff records, while handTo keeps the request open under another approver. As later steps read
 * what earlier ones wrote, the order inside a route matters.
 */
import { askedIds, refuseIf } from '../../frame/checks'
import type { Area, Ask, Company } from '../../frame/company'
import { isEmpty, together } from '../../frame/ranges'
import { takeEffect } from './effects'
import { flagsOf, isdelandrevoke, reminders, type Request, type Requests, type State, type Step } from './requests'

/** All that moves a request on once it is filed. */
export function decisions(company: Company, requests: Requests): Area['routes'] {
  const { take, remind, shown, needApprover } = requests

  // The flags are worked out from the caller and the request as it stands now, so a button on a
  // page that has gone stale ends in a refusal.
  function allowed(ask: Ask, flag: keyof ReturnType<typeof flagsOf>, id?: number) {
    const request = take(ask, id)
    refuseIf([!flagsOf(ask.me, request)[flag], '审批状态已变化，不能执行该操作'])
    return request
  }
  function note(ask: Ask, request: Request, apvstate: Step['apvstate'], remarks = ask.text('Remarks')) {
    request.flow.push({
      personid: ask.me.id,
      apvstate,
      createddatetime: company.time(),
      remarks,
      files: ask.text('Files'),
    })
  }
  function tellStarter({ me }: Ask, { id, notify }: Request, state: State | '删除') {
    if (notify) company.call(me, notify, { id, state })
  }
  // Agreeing stores in `undo` what takes the effect back, and any other state runs it. A request
  // refused before it was ever agreed has no `undo`, so nothing runs.
  function settle(ask: Ask, request: Request, state: State) {
    tellStarter(ask, request, state) // first, because it may refuse
    if (state === '同意') request.undo = takeEffect(company, ask.me, request)
    else request.undo?.()
    Object.assign(request, { state, isrevoke: 0 })
  }
  /** The approver need no longer read that it waits. */
  const endWait = ({ me }: Ask, { id }: Request) =>
    company.call(me, 'CALL Remind/Done', { type: reminders.toDecide, relationid: id })
  function handTo(ask: Ask, request: Request, approverid: number) {
    // Comes before the new reminder, because the wait is named by type and request id alone and
    // not by person.
    endWait(ask, request)
    request.approverid = approverid
    const text = request.isrevoke ? '{}申请撤销，等待您审批' : '{}等待您审批'
    remind(ask.me, request, reminders.toDecide, [approverid], text)
  }
  function tellOutcome(ask: Ask, request: Request, text: string) {
    endWait(ask, request)
    remind(ask.me, request, reminders.decided, requests.hearers(request), text)
  }

  return {
    'POST apv/approval/Agree': (ask) => {
      const request = allowed(ask, 'allowedit')
      // Read before settle, which puts isrevoke back to 0 while the texts below still depend on
      // it.
      const revoking = request.isrevoke === 1
      const next = ask.int('Approver') && needApprover(ask, request.applyid)
      // The date must be on the request before settle, since takeEffect uses it to place the new
      // pay among the earlier ones. An approver who only passes the request on has to give it too;
      // a revocation leaves it alone.
      if (request.modular === 'wageadjus' && !revoking) {
        refuseIf([!ask.text('OffectiveDate'), '请选择生效日期'])
        request.details.date = ask.text('OffectiveDate')
      }
      if (next) handTo(ask, request, next)
      else {
        settle(ask, request, revoking ? '撤回' : '同意')
        tellOutcome(ask, request, revoking ? '{}已撤销' : '{}已同意')
      }
      note(ask, request, revoking ? '同意撤销' : '同意')
    },
    'POST apv/approval/Cancel': (ask) => {
      const request = allowed(ask, 'allowedit')
      const revoking = request.isrevoke === 1
      // The agreed state and `undo` stay: only the wish to revoke is turned down.
      if (revoking) request.isrevoke = 2
      else settle(ask, request, '不同意')
      note(ask, request, revoking ? '拒绝撤销' : '不同意')
      tellOutcome(ask, request, revoking ? '{}被拒绝撤销' : '{}未被同意')
    },
    'POST apv/approval/Revoke': (ask) => {
      const request = allowed(ask, 'successrevoke')
      const approverid = needApprover(ask, request.applyid)
      refuseIf([!ask.text('Remarks').trim(), '请填写撤销原因'])
      // Set before handTo, which chooses its text by it.
      request.isrevoke = 1
      note(ask, request, '申请撤销')
      handTo(ask, request, approverid)
    },
    'POST apv/approval/changeapprover': (ask) => {
      const request = allowed(ask, 'allowchangeapprover')
      handTo(ask, request, needApprover(ask, request.applyid))
      const createpersonname = company.nameOf(request.approverid)
      note(ask, request, '更换审批人', `转给${createpersonname}审批`)
      return { createpersonname, approval: shown(ask.me, request) }
    },
    'GET apv/MyApply/Revocation': (ask) => {
      const request = allowed(ask, 'allowrevoke')
      settle(ask, request, '撤回')
      endWait(ask, request)
      note(ask, request, '撤回')
      return { ...shown(ask.me, request), isdelandrevoke: isdelandrevoke(request) }
    },
    'GET apv/Approval/delete': (ask) => {
      // Every id is checked before the first request is removed, so one that isn't allowed keeps
      // the whole batch.
      for (const request of askedIds(ask, 'ids').map((id) => allowed(ask, 'allowdel', id))) {
        tellStarter(ask, request, '删除')
        requests.table.remove([request.id])
      }
    },
    'POST apv/approval/Comment': (ask) => {
      const request = take(ask)
      refuseIf([!ask.text('Remarks').trim(), '请填写评论内容'])
      note(ask, request, '评论')
      const people = [request.applyid, request.approverid, ...request.flow.map(({ personid }) => personid)]
      remind(ask.me, request, reminders.commented, people, `${ask.me.name}评论了{}`)
    },
    'POST apv/approval/forward': (ask) => {
      const request = take(ask)
      const range = requests.copiesIn(ask)
      refuseIf([isEmpty(range), '请选择转发范围'])
      request.copies = together(request.copies, range)
      remind(ask.me, request, reminders.copied, requests.ranges.members(range), `${ask.me.name}把{}转发给您`)
    },
    'GET apv/myapply/RemindPeople': (ask) => {
      const request = take(ask)
      refuseIf([request.state !== '待审批', '该审批已处理'])
      remind(ask.me, request, reminders.toDecide, [request.approverid], `${ask.me.name}提醒您尽快审批{}`)
    },
  }
}
