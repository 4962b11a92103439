import type { PermissionState } from '@capacitor/core'
import { locationPermission, watchLocationPermission } from './browser/position'
import { device } from './device'
import { isInstalled, isPlayed, isWeb } from './host'
import { soon } from './patience'
import type { Permission, PermissionName } from './stand-in/phone'
import { standIn, steer } from './standIn'
import { hasPlugin, pluginFor } from './unavailable'

export type { Permission, PermissionName }

type Answer = PermissionState | 'limited'
/** Reads a permission from the phone. If `ask` is true, the phone may ask the person. */
type Source = (ask: boolean) => Promise<Answer>

const sources: Record<PermissionName, Source> = {
  async notification(ask) {
    const { LocalNotifications } = await import('@capacitor/local-notifications')
    return (await (ask ? LocalNotifications.requestPermissions() : LocalNotifications.checkPermissions())).display
  },
  async location(ask) {
    const { Geolocation } = await import('@capacitor/geolocation')
    return (await (ask ? Geolocation.requestPermissions() : Geolocation.checkPermissions())).coarseLocation
  },
  async camera(ask) {
    const { Camera } = await import('@capacitor/camera')
    return (await (ask ? Camera.requestPermissions({ permissions: ['camera'] }) : Camera.checkPermissions())).camera
  },
  async album(ask) {
    const { Camera } = await import('@capacitor/camera')
    return (await (ask ? Camera.requestPermissions({ permissions: ['photos'] }) : Camera.checkPermissions())).photos
  },
  async contacts(ask) {
    if (!hasPlugin()) return 'denied'
    const { QuvanoPhone } = await pluginFor('contacts')
    return (await QuvanoPhone.contactsPermission({ ask })).state
  },
}

const meanings: Record<Answer, Permission> = {
  granted: 'authorized',
  limited: 'authorized',
  prompt: 'not determined',
  // The person has refused once. The phone would ask again, but the app counts it as refused.
  'prompt-with-rationale': 'denied',
  denied: 'denied',
}

/** The phone's last answers. They are read at the start and at each return to the app. */
const answers: Partial<Record<PermissionName, Permission>> = {}

async function read(name: PermissionName, ask = false): Promise<Permission> {
  const answer = sources[name](ask).then(
    (state) => (answers[name] = meanings[state]),
    // The phone's location service is switched off.
    () => (answers[name] = 'config error'),
  )
  // While a phone is silent, its last answer holds.
  await (ask ? answer : soon(answer))
  return permission(name)
}

export async function loadPermissions(): Promise<void> {
  if (isInstalled) await Promise.all((Object.keys(sources) as PermissionName[]).map((name) => read(name)))
  if (isWeb) await watchLocationPermission()
}

/** A browser needs no permission for its file chooser, which offers camera and album. */
function browserPermission(name: PermissionName): Permission {
  if (name === 'location') return locationPermission()
  return name === 'camera' || name === 'album' ? 'authorized' : 'config error'
}

export function permission(name: PermissionName): Permission {
  if (isPlayed) return standIn().permissions[name]
  return isInstalled ? (answers[name] ?? 'not determined') : browserPermission(name)
}

/** Questions that are waiting for the person's answer. */
const open: Partial<Record<PermissionName, Promise<Permission>>> = {}
let last: Promise<unknown> = Promise.resolve()

/**
 * Asks one question after the other. Android shows only one at a time, and answers a second one as refused without
 * showing it.
 */
async function askInTurn(name: PermissionName): Promise<Permission> {
  // A permission that was already given needn't wait for the answer to another question.
  if ((await read(name)) === 'authorized') return 'authorized'
  if (!open[name]) last = open[name] = last.then(() => read(name, true)).finally(() => delete open[name])
  return open[name]
}

/** Asks the person, unless they have decided before. A browser asks only when the facility is used. */
export async function requestPermission(name: PermissionName): Promise<Permission> {
  if (isInstalled) return askInTurn(name)
  if (isPlayed && permission(name) === 'not determined') {
    const { askPermission } = await import('./stand-in/permission')
    steer({ permissions: { [name]: await askPermission(name) } })
  }
  return permission(name)
}

/** Whether the system lets an app read its own notification permission. */
export const canReadNotificationPermission = (): boolean => !isWeb && device().os !== 'harmonyos'
