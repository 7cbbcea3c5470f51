import { shallowReactive } from 'vue'
import { onPhone, randomId } from './device'
import { storage } from './storage'
import { noted } from './told'

let id = storage.get<string>('clientid')
/** Names this phone to the service. Until the push service has given one, the app's own serves, and is kept. */
export function clientId() {
  if (!id) keepClientId(randomId())
  return id!
}
export const keepClientId = (given: string) => storage.set('clientid', (id = given))

type Receive = (payload: unknown) => unknown
const onMessage = new Set<Receive>()
const onTap = new Set<Receive>()
/** A message from the service while the app runs: an object, or the text that came. */
export const onPush = (run: Receive) => void onMessage.add(run)
/** The user tapped a notification; its payload as it was given to `notify` or came from the service. */
export const onPushTap = (run: Receive) => void onTap.add(run)
export const received = (payload: unknown) => onMessage.forEach((run) => run(payload))
export const tapped = (payload: unknown) => onTap.forEach((run) => run(payload))

const phone = () => import('./pushOnPhone')
/** The user may have forbidden notifications: nothing else may fail over that. */
const tryPhone = async (run: (means: Awaited<ReturnType<typeof phone>>) => unknown) => {
  try {
    await run(await phone())
  } catch (problem) {
    console.warn('Not notified', problem)
  }
}

/** Asks the user once whether the app may notify. */
export async function askToNotify() {
  if (onPhone) await tryPhone((means) => means.askToNotify())
}

export interface Notification {
  text: string
  payload?: unknown
}
/** What a browser shows for a while in the place of the page's title, the latest last. */
export const notifications = shallowReactive<Notification[]>([])
export function dismiss(notification: Notification) {
  const at = notifications.indexOf(notification)
  if (at >= 0) notifications.splice(at, 1)
}

/** A notification of the phone's own. Each stands for itself. */
export async function notify(text: string, payload?: unknown) {
  const notification: Notification = { text, payload }
  if (onPhone) return tryPhone((means) => means.notify(notification))
  noted('notify', text, payload)
  notifications.push(notification)
  setTimeout(() => dismiss(notification), 6000)
}
export async function clearNotifications() {
  if (onPhone) return tryPhone((means) => means.clear())
  notifications.length = 0
}

/** The number on the app's icon; 0 takes it away. */
export async function setIconBadge(count: number) {
  if (onPhone) return tryPhone((means) => means.setBadge(count))
  const browser = navigator as Partial<Navigator>
  if (!noted('badge', count)) await browser.setAppBadge?.(count).catch(() => {})
}
