import { alert } from '@/platform/dialogs'
import { openPage } from '@/platform/pages'
import { clearNotifications, notify, onPush, onPushTap } from '@/platform/push'
import { uri } from '@/platform/uri'
import { account, isLogin, sessionPage } from '@/util/session/account'
import { opensFromPush, remindRoute } from './remindRoute'
import { addReminder, updatePushMessage, type CountAnswer, type RemindItem } from './remindStore'
import { ajaxawait, sessionEnded } from '@/util/request'
import { reload } from '@/util/session/session'

type Id = number | string
interface RemindPush {
  type: 'remind'
  data: RemindItem
  /** Whom it is for. */
  enterpriseid: Id
  staffid: Id | Id[]
}
/** What the service pushes. */
type PushPayload =
  | RemindPush
  | ({ type: 'RemindCount' } & CountAnswer)
  | { type: 'url'; url: string }
  | { type: 'reload' | 'outlogin' | 'clockin' | 'Broadcast' }

function isComplete(push: PushPayload) {
  if (push.type === 'remind') return push.data.type !== undefined
  if (push.type === 'RemindCount') return !!push.count
  return push.type !== 'url' || !!push.url
}
/** Comes as an object or as its text. Nothing when it lacks what its kind needs. */
function decode(payload: unknown) {
  try {
    const push = (typeof payload === 'string' ? JSON.parse(payload) : payload) as PushPayload
    return isComplete(push) ? push : undefined
  } catch {
    return undefined
  }
}

const same = (one: unknown, other: unknown) => String(one) === String(other)

/** A push that comes while the app runs. */
async function receive(push: PushPayload) {
  // a phone still gets what is meant for its last user; it is not for whoever is about to sign in or to register
  if (!isLogin() && push.type !== 'url') return
  switch (push.type) {
    case 'remind':
      void notify(push.data.remarks, push)
      return addReminder(push.data)
    case 'RemindCount':
      if (same(push.count?.count, 0)) void clearNotifications()
      return updatePushMessage(push)
    case 'clockin':
      return notify('记得打卡啊')
    case 'url':
      return (await import('@/util/files/file')).down({ url: push.url })
    case 'reload':
      return reload()
    case 'outlogin':
      return sessionEnded('账号在其它手机登录')
  }
}

async function openReminder({ data, enterpriseid, staffid }: RemindPush) {
  if (!same(enterpriseid, account.enterpriseid) || ![staffid].flat().some((id) => same(id, account.id))) return
  if (data.type <= 0) return void alert('通知', data.remarks)
  const place = opensFromPush(data.type) && remindRoute(data)
  if (!place || !(await openPage(...place))) return
  if (!data.isread && data.id) await ajaxawait({ url: uri`/api/Remind/SetRead?id=${data.id}`, method: 'get' })
}
/** A notification was tapped, perhaps before the app had started. */
async function click(push: PushPayload) {
  if (push.type !== 'remind' && push.type !== 'clockin') return
  await sessionPage()
  if (push.type === 'remind') await openReminder(push)
  else await openPage('/pages/hr/clockIn/clockIn')
}

/** Once, at the start of the app. */
export function plusBind() {
  const decoded = (run: (push: PushPayload) => unknown) => (payload: unknown) => {
    const push = decode(payload)
    if (push) return run(push)
  }
  onPush(decoded(receive))
  onPushTap(decoded(click))
}
