import { LocalNotifications } from '@capacitor/local-notifications'
import { PushNotifications } from '@capacitor/push-notifications'
import { Badge } from '@capawesome/capacitor-badge'
import { appname } from '@/app.config'
import { system } from '../device'
import { received, tapped, type Notification } from '../push'

/** Whether the build is set up for the system's push service. If it isn't, registering would crash the app. */
const hasPushService = !!(system === 'android' ? import.meta.env.VITE_ANDROID_PUSH : import.meta.env.VITE_PUSH)
function parsed(field: unknown) {
  try {
    return JSON.parse(field as string)
  } catch {
    return field
  }
}
/** The service sends its fields one by one, or all in `payload`. Android's push service makes a text of each. */
const payloadOf = (data: { payload?: unknown }) =>
  data.payload ?? Object.fromEntries(Object.entries(data).map(([name, field]) => [name, parsed(field)]))

let answered: () => void
const answer = new Promise<void>((resolve) => (answered = resolve))
export const askToNotify = () => LocalNotifications.requestPermissions().finally(answered)

export async function start(onToken: (token: string) => void) {
  await LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) =>
    tapped(notification.extra),
  )
  // Android shows this name in its settings, where the plugin's own would be "Default"
  if (system === 'android') await LocalNotifications.createChannel({ id: 'default', name: '消息提醒' })
  if (!hasPushService) return
  await PushNotifications.addListener('registration', ({ value }) => onToken(value))
  await PushNotifications.addListener('registrationError', ({ error }) => console.warn('No push service', error))
  await PushNotifications.addListener('pushNotificationReceived', ({ data }) => received(payloadOf(data)))
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    tapped(payloadOf(notification.data)),
  )
}
/** Each time, the push service tells the phone's token. */
export async function register(on: boolean) {
  if (hasPushService) await (on ? PushNotifications.register() : PushNotifications.unregister())
}

/** Must be new also after a restart: on Android, a notification with the same id replaces the earlier one. */
const freshId = () => crypto.getRandomValues(new Int32Array(1))[0]
export async function notify({ text, payload }: Notification) {
  await LocalNotifications.schedule({
    // iOS has no sound of this name and plays its usual one; without a name it would be silent
    notifications: [{ id: freshId(), title: appname, body: text, extra: payload, sound: 'default' }],
  })
}
export async function clear() {
  await LocalNotifications.removeAllDeliveredNotifications()
  if (hasPushService) await PushNotifications.removeAllDeliveredNotifications()
}
export async function setBadge(count: number) {
  await answer // iOS asks the user only once, and the badge alone would use up that question
  if ((await Badge.isSupported()).isSupported) await Badge.set({ count })
}
