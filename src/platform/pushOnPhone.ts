import { LocalNotifications } from '@capacitor/local-notifications'
import { PushNotifications } from '@capacitor/push-notifications'
import { Badge } from '@capawesome/capacitor-badge'
import { appname } from '@/app.config'
import { system } from './device'
import { received, tapped, type Notification } from './push'

/** Set when the build has what the maker's push service asks for; registering without it ends the app. */
const hasPushService = !!(system === 'android' ? import.meta.env.VITE_ANDROID_PUSH : import.meta.env.VITE_PUSH)
/** The service's own fields travel as they are, or as one text. */
const payloadOf = (data: { payload?: unknown }) => data.payload ?? data

let answered: () => void
const answer = new Promise<void>((resolve) => (answered = resolve))
export const askToNotify = () => LocalNotifications.requestPermissions().finally(answered)

export async function start(onToken: (token: string) => void) {
  await LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) =>
    tapped(notification.extra),
  )
  // Android shows the name in its settings; the plugin has called it "Default"
  if (system === 'android') await LocalNotifications.createChannel({ id: 'default', name: '消息提醒' })
  if (!hasPushService) return
  await PushNotifications.addListener('registration', ({ value }) => onToken(value))
  await PushNotifications.addListener('registrationError', ({ error }) => console.warn('No push service', error))
  await PushNotifications.addListener('pushNotificationReceived', ({ data }) => received(payloadOf(data)))
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    tapped(payloadOf(notification.data)),
  )
  await PushNotifications.register()
}

/** Android remembers them across starts by their number, so a count from 1 would replace earlier ones. */
const freshId = () => crypto.getRandomValues(new Int32Array(1))[0]
export async function notify({ text, payload }: Notification) {
  await LocalNotifications.schedule({
    // iOS is silent without a sound, and plays its own for a name that it doesn't know
    notifications: [{ id: freshId(), title: appname, body: text, extra: payload, sound: 'default' }],
  })
}
export async function clear() {
  await LocalNotifications.removeAllDeliveredNotifications()
  if (hasPushService) await PushNotifications.removeAllDeliveredNotifications()
}
export async function setBadge(count: number) {
  await answer // on iOS the badge would ask first, for itself alone, and iOS asks only once
  if ((await Badge.isSupported()).isSupported) await Badge.set({ count })
}
