import { shallowReactive } from 'vue'
import { randomId } from './device'
import { storage } from './storage'
import { noted } from './told'

let id = storage.get<string>('clientid')
/** Names this phone to the service. Until the push service has given one, the app's own serves, and is kept. */
export function clientId() {
  if (!id) storage.set('clientid', (id = randomId()))
  return id
}

type Receive = (payload: unknown) => unknown
const onMessage = new Set<Receive>()
const onTap = new Set<Receive>()
/** A message from the service while the app runs: an object, or the text that came. */
export const onPush = (run: Receive) => void onMessage.add(run)
/** The user tapped a notification; its payload as it was given to `notify` or came from the service. */
export const onPushTap = (run: Receive) => void onTap.add(run)

/** In a browser messages come over a line that the service keeps open; without one, none come. */
export function startPush(service: string) {
  const line = new EventSource(`${service}/push?clientid=${clientId()}`)
  line.onmessage = ({ data }) => {
    try {
      const payload = JSON.parse(data)
      onMessage.forEach((run) => run(payload))
    } catch {
      console.warn('A message that can not be read was dropped')
    }
  }
}

export interface Notification {
  text: string
  payload?: unknown
}
/** What a browser shows at the upper edge of the window, the latest last. */
export const notifications = shallowReactive<Notification[]>([])

/** A notification of the phone's own. Each stands for itself. */
export function notify(text: string, payload?: unknown) {
  noted('notify', text, payload)
  notifications.push({ text, payload })
}
export function tapNotification(notification: Notification) {
  notifications.splice(notifications.indexOf(notification), 1)
  onTap.forEach((run) => run(notification.payload))
}
export function clearNotifications() {
  notifications.length = 0
}
/** The number on the app's icon; 0 takes it away. */
export function setIconBadge(count: number) {
  const browser = navigator as Partial<Navigator>
  if (!noted('badge', count)) void browser.setAppBadge?.(count).catch(() => {})
}
