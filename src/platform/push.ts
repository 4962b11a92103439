import type { PluginListenerHandle } from '@capacitor/core'
import { onAppHide } from './app'
import { isInstalled, isPlayed } from './host'
import { listeners } from './listeners'
import type { PushPayload } from './stand-in/phone'
import { happen, onStandInEvent, standIn, steer } from './standIn'

export type { PushPayload }

/** `receive`: a message came while the app ran; `click`: the person tapped one. */
export type PushEvent = { type: 'receive' | 'click'; payload: PushPayload }

/** Milliseconds until a push service that has given no id is asked again. */
const PAUSE = 60_000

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
  let listening: Promise<PluginListenerHandle>[] = []
  const answer = new Promise<string>((resolve, reject) => {
    listening = [
      PushNotifications.addListener('registration', ({ value }) => resolve(value)),
      PushNotifications.addListener('registrationError', ({ error }) => reject(new Error(error))),
    ]
    Promise.all([...listening, PushNotifications.register()]).catch(reject)
  })
  const stopListening = () => listening.forEach((one) => void one.then((handle) => handle.remove()).catch(() => {}))
  return answer.finally(stopListening)
}

/**
 * The push service's name for this phone, however late it comes. Fails if the service gives none, as on phones without
 * Google's services. Those may be added later, so a call after a minute asks again.
 */
export async function pushClientId(): Promise<string> {
  if (isPlayed) return standIn().deviceId
  if (!isInstalled) throw new Error('A browser gets no push messages')
  if (!clientId) {
    clientId = register()
    clientId.catch(() => setTimeout(() => (clientId = undefined), PAUSE))
  }
  return clientId
}
