import type { MakeArea } from '../../frame/company'
import { decisions } from './decisions'
import { seedRequests } from './demo'
import { forms } from './forms'
import { lists } from './lists'
import { lookups } from './lookups'
import { isdelandrevoke, makeRequests, type Request, type State } from './requests'
import { typeOf } from './types'

/** Requests, from their filing to their last decision. */
const approval: MakeArea = (company) => {
  const requests = makeRequests(company)
  if (company.demo) seedRequests(company, requests)
  return {
    lookups,
    messages: (me) => requests.table.rows.flatMap((request) => requests.messages(me, request)),
    routes: {
      ...lists(company, requests),
      ...decisions(company, requests),
      ...forms(company, requests),

      /**
       * For the appeals and the payroll: files a request of the caller's, from the common fields of a form, `modular`
       * and `details`. The call named in `notify` gets `id` and `state` at each change, "删除" included. With `past`
       * ({ createddatetime, state, decided }) it is a piece of the demo's history, and nobody is told.
       */
      'CALL apv/Start': (ask) => {
        const fresh = {
          ...requests.read(ask, ask.me.id),
          modular: typeOf(ask.text('modular')).code,
          details: (ask.sent.details ?? {}) as Request['details'],
          notify: ask.text('notify'),
        }
        const past = ask.sent.past as { createddatetime: string; state: State; decided: string } | undefined
        if (!past) return { id: requests.file(ask.me, fresh).id }
        const { decided, ...known } = past
        const personid = past.state === '撤回' ? fresh.applyid : fresh.approverid
        const step = { personid, apvstate: past.state, createddatetime: decided, remarks: '', files: '' }
        return { id: requests.add({ ...fresh, ...known, flow: past.state === '待审批' ? [] : [step] }).id }
      },
      /** Where a request stands; nothing once it is deleted. */
      'CALL apv/Standing': (ask) => {
        const request = requests.table.rows.find(({ id }) => id === ask.int('id'))
        if (!request) return undefined
        const { id, state, createddatetime, approvername } = requests.shown(ask.me, request)
        return { id, state, createddatetime, approvername, isdelandrevoke: isdelandrevoke(request) }
      },
    },
  }
}
export default approval
