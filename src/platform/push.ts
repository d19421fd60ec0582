import { Capacitor } from '@capacitor/core'
import type { PushNotificationSchema } from '@capacitor/push-notifications'
import { toast } from './ui'

export interface PushMessage {
  title?: string
  content?: string
  /** A record, or the JSON text of one. */
  payload: unknown
  /** The phone has shown the message itself. */
  shown?: boolean
}

/** A phone app that was built without the settings of a push service comes without the plugin. */
const hasPush = Capacitor.isNativePlatform() && Capacitor.isPluginAvailable('PushNotifications')

/** The id under which pushes reach this phone, as soon as the push service tells it. */
export async function pushClientId(): Promise<string | undefined> {
  if (!hasPush) return undefined
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await PushNotifications.requestPermissions()
  return new Promise((resolve) => {
    void PushNotifications.addListener('registration', ({ value }) => resolve(value))
    void PushNotifications.addListener('registrationError', ({ error }) => {
      console.warn('Push', error)
      // Registering fails without a network, so it is tried again with one.
      addEventListener('online', () => void PushNotifications.register(), { once: true })
    })
    void PushNotifications.register()
  })
}

/** Runs when a message arrives while the app is open. In a browser, whoever tries the app sends one as the window's event `pushmessage`. */
export async function onPushReceived(run: (message: PushMessage) => unknown) {
  if (!hasPush) return addEventListener('pushmessage', (event) => void run((event as CustomEvent<PushMessage>).detail))
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await PushNotifications.addListener('pushNotificationReceived', (notification) => void run(readMessage(notification)))
}

/** Runs when the user taps a notification, even if that starts the app. */
export async function onPushClicked(run: (message: PushMessage) => unknown) {
  const { LocalNotifications } = await import('@capacitor/local-notifications')
  await LocalNotifications.addListener(
    'localNotificationActionPerformed',
    ({ notification: { title, body, extra } }) => void run({ title, content: body, payload: extra }),
  )
  if (!hasPush) return
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) => void run(readMessage(notification)))
}

const readMessage = ({ title, body, data = {} }: PushNotificationSchema): PushMessage => ({
  title: title || data.title,
  content: body || data.content,
  payload: data.payload ?? data,
  shown: Boolean(title || body),
})

/** Shows a notification of the system, or a short message where that isn't allowed. */
export async function showNotification({ title = '', content = '', payload }: Omit<PushMessage, 'shown'>) {
  const { LocalNotifications } = await import('@capacitor/local-notifications')
  const { display } = await LocalNotifications.checkPermissions().catch(() => ({ display: 'denied' }))
  if (display !== 'granted') return toast(content || title)
  // Android takes ids of 32 bits.
  const id = Date.now() % 2 ** 31
  // An exact time would have Android ask the user for the right to set alarms.
  await LocalNotifications.schedule({ notifications: [{ id, title, body: content, extra: payload, isExactNotification: false }] })
}

/** Takes back what the phone still shows of the app: its own notifications, and those of the push service. */
export async function removeNotifications() {
  const { LocalNotifications } = await import('@capacitor/local-notifications')
  await LocalNotifications.removeAllDeliveredNotifications()
}
