import { onAppHide } from './app'
import { isInstalled, isPlayed } from './host'
import { listeners } from './listeners'
import { permission } from './permissions'
import type { PushPayload } from './stand-in/phone'
import { happen, onStandInEvent, standIn, steer } from './standIn'
import { hasPlugin } from './unavailable'

export type { PushPayload }

/** `receive`: a message came while the app ran; `click`: the person tapped one. */
export type PushEvent = { type: 'receive' | 'click'; payload: PushPayload }

const events = listeners<PushEvent>()
/** A message that was tapped while nobody listened: at the start, or before the passenger has signed in. */
let unheard: PushPayload | null = null
let clientId: Promise<string> | undefined

export function onPush(listener: (event: PushEvent) => void): () => void {
  if (unheard) listener({ type: 'click', payload: unheard })
  unheard = null
  return events.add(listener)
}

/** The message whose tap started the app. `onPush` doesn't report it again. */
export function takeLaunchPush(): PushPayload | null {
  const launch = unheard
  unheard = null
  return launch
}

function tap(payload: PushPayload) {
  if (events.isEmpty()) unheard = payload
  else events.tell({ type: 'click', payload })
}

const payloadOf = ({ title = '', body = '', data }: { title?: string; body?: string; data?: object }): PushPayload => ({
  title,
  content: body,
  ...data,
})

async function listenToPhone() {
  const [{ PushNotifications }, { LocalNotifications }] = await Promise.all([
    import('@capacitor/push-notifications'),
    import('@capacitor/local-notifications'),
  ])
  await PushNotifications.addListener('pushNotificationReceived', (message) =>
    events.tell({ type: 'receive', payload: payloadOf(message) }),
  )
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    tap(payloadOf(notification)),
  )
  await LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) =>
    tap(notification.extra),
  )
  // Phones answer in order: once these answers are here, a tap that started the app has been reported.
  await Promise.all([PushNotifications.checkPermissions(), LocalNotifications.checkPermissions()])
}

function listenToStandIn() {
  unheard = standIn().launchPush
  steer({ launchPush: null })
  onStandInEvent((event) => {
    if (!('push' in event)) return
    if (!event.tapped) return events.tell({ type: 'receive', payload: event.push })
    happen({ foreground: true })
    tap(event.push)
  })
}

export async function startPush(): Promise<void> {
  onAppHide(() => (unheard = null))
  if (isPlayed) listenToStandIn()
  // An Android app that was built without `google-services.json` lacks the plugin for push messages.
  if (isInstalled) await listenToPhone().catch(() => {})
}

async function register(): Promise<string> {
  const { PushNotifications } = await import('@capacitor/push-notifications')
  return new Promise((resolve, reject) => {
    Promise.all([
      PushNotifications.addListener('registration', ({ value }) => resolve(value)),
      PushNotifications.addListener('registrationError', ({ error }) => reject(new Error(error))),
      PushNotifications.register(),
    ]).catch(reject)
  })
}

/** The push service's name for this phone. Fails if the service gives none; the next call asks again. */
export async function pushClientId(): Promise<string> {
  if (isPlayed) return standIn().deviceId
  if (!isInstalled) throw new Error('getPushClientId:fail not available')
  clientId ??= register()
  return clientId.catch((reason) => {
    clientId = undefined
    throw reason
  })
}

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
