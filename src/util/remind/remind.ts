import { openPage } from '@/platform/pages'
import { clearNotifications, notify, onPush, onPushTap } from '@/platform/push'
import { fallBehind } from '@/platform/pushLine'
import { uri } from '@/platform/uri'
import { account, isLogin, sessionPage } from '@/util/session/account'
import { openReminded } from './remindRoute'
import { addReminder, initRemind, updatePushMessage, type CountAnswer, type RemindItem } from './remindStore'
import { ajaxawait, sessionEnded } from '@/util/request'
import { reload } from '@/util/session/session'

type Id = number | string
interface RemindPush {
  type: 'remind'
  data: RemindItem
  /** The people that it is for. */
  enterpriseid: Id
  staffid: Id | Id[]
}
/** The messages that the service pushes. */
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
/** Reads a message, which may be an object or its text. Undefined if something is missing. */
function decode(payload: unknown) {
  try {
    const push = (typeof payload === 'string' ? JSON.parse(payload) : payload) as PushPayload
    return isComplete(push) ? push : undefined
  } catch {
    return undefined
  }
}

const same = (one: unknown, other: unknown) => String(one) === String(other)

/** Whether a reminder is for the user. Undefined if it names nobody, or belongs to another enterprise. */
function isMine({ enterpriseid, staffid }: RemindPush) {
  const people = String(staffid).match(/[1-9]\d*/g) // it may also be "1,2", and 0 is nobody
  if (!people || !same(enterpriseid, account.enterpriseid)) return undefined
  return people.includes(String(account.id))
}

/** Handles a message that comes while the app is open. */
async function receive(push: PushPayload) {
  // the phone still gets messages for its last user, which nobody else may see
  if (!isLogin() && push.type !== 'url') return
  switch (push.type) {
    case 'remind':
      if (isMine(push) === false) return
      void notify(push.data.remarks, push)
      return addReminder(push.data)
    case 'RemindCount':
      if (same(push.count?.count, 0)) void clearNotifications()
      return updatePushMessage(push)
    case 'clockin':
      return notify('记得打卡啊', push)
    case 'url':
      return (await import('@/util/files/file')).down({ url: push.url })
    case 'reload':
      return reload().catch(fallBehind)
    case 'outlogin':
      return sessionEnded('账号在其它手机登录')
  }
}

async function openReminder(reminder: RemindItem) {
  if ((await openReminded(reminder)) && !reminder.isread && reminder.id)
    await ajaxawait({ url: uri`/api/Remind/SetRead?id=${reminder.id}`, method: 'get' })
}
/** Handles a tap on a notification. It may have started the app. */
async function click(push: PushPayload) {
  if (push.type !== 'remind' && push.type !== 'clockin') return
  await sessionPage()
  if (push.type !== 'remind') await openPage('/pages/hr/clockIn/clockIn')
  else if (isMine(push)) await openReminder(push.data)
}

/**
 * For the time in which no message could come: rights may have changed, and reminders come in. These are read last: the
 * service may end the old token when it gives a new one.
 */
export async function readMissed() {
  if (isLogin()) await reload().finally(initRemind)
}

/** Connects all this when the app starts. */
export function plusBind() {
  const decoded = (run: (push: PushPayload) => unknown) => (payload: unknown) => {
    const push = decode(payload)
    if (push) return run(push)
  }
  onPush(decoded(receive))
  onPushTap(decoded(click))
}
