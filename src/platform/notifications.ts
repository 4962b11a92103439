import { isInstalled, isPlayed } from './host'
import { permission } from './permissions'
import type { PushPayload } from './stand-in/phone'
import { steer } from './standIn'
import { hasPlugin } from './unavailable'

/** Shows a notification of the app's own; a tap on it comes back as a `click`. */
export async function notify({
  title,
  content,
  payload,
}: {
  title: string
  content: string
  payload: PushPayload
}): Promise<void> {
  // Otherwise the phone's plugin would itself ask for the permission at each message.
  if (permission('notification') !== 'authorized') return
  if (isInstalled) {
    const { LocalNotifications } = await import('@capacitor/local-notifications')
    const id = Date.now() % 2 ** 31
    await LocalNotifications.schedule({
      // An exact notification would open Android's settings for alarms.
      notifications: [{ id, title, body: content, extra: payload, isExactNotification: false }],
    })
  } else if (isPlayed) {
    const { showNotification } = await import('./stand-in/notification')
    showNotification(title, content, payload)
  }
}

/** The number on the app's icon; 0 takes it away. */
export async function setBadge(count: number): Promise<void> {
  if (isPlayed) steer({ badge: count })
  if (isInstalled && hasPlugin()) await (await import('./native')).QuvanoPhone.setBadge({ count })
}
