import { shallowReactive } from 'vue'
import { onPhone, randomId } from './device'
import { storage } from './storage'
import { noted } from './told'

let id = storage.get<string>('clientid')
/** The service sends its messages to this id. The app makes one itself, until the phone's push service gives another. */
export function clientId() {
  if (!id) keepClientId(randomId())
  return id!
}
export const keepClientId = (given: string) => storage.set('clientid', (id = given))

type Receive = (payload: unknown) => unknown
const onMessage = new Set<Receive>()
const onTap = new Set<Receive>()
/** Runs with each message that the service sends while the app is open: an object, or its text. */
export const onPush = (run: Receive) => void onMessage.add(run)
/** Runs when the user taps a notification, with the payload that `notify` or the service has given it. */
export const onPushTap = (run: Receive) => void onTap.add(run)
export const received = (payload: unknown) => onMessage.forEach((run) => run(payload))
export const tapped = (payload: unknown) => onTap.forEach((run) => run(payload))

const phone = () => import('./phone/pushOnPhone')
/** If the user has forbidden notifications, everything else must still work. */
export const tryPhone = async (run: (means: Awaited<ReturnType<typeof phone>>) => unknown) => {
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

/** Shows a notification as the phone does. It doesn't replace earlier ones. */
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

/** Sets the number on the app's icon. 0 removes it. */
export async function setIconBadge(count: number) {
  if (onPhone) return tryPhone((means) => means.setBadge(count))
  const browser = navigator as Partial<Navigator>
  if (!noted('badge', count)) await browser.setAppBadge?.(count).catch(() => {})
}
