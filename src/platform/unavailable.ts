import type { CapacitorGlobal } from '@capacitor/core'
import { device } from './device'
import { isInstalled, isPlayed } from './host'
import { listeners } from './listeners'

/** The facilities that a browser lacks, and also a phone without the operator's plugin. */
export type Facility = 'scanner' | 'weixin' | 'apple' | 'banks' | 'contacts' | 'album' | 'sharing' | 'settings'

const missed = listeners<Facility>()

/** Reports that the passenger has asked for a missing facility and should be told so. */
export const onUnavailable = missed.add

/** A failure that the passenger has been told of already. */
export class Unavailable extends Error {}

export function unavailable(facility: Facility): never {
  missed.tell(facility)
  throw new Unavailable(`${facility} is not available`)
}

/** Whether the app was packed with the plugin "QuvanoPhone". The phone's bridge stands before any script runs. */
export const hasPlugin = (): boolean =>
  isInstalled && (globalThis as { Capacitor?: CapacitorGlobal }).Capacitor?.isPluginAvailable('QuvanoPhone') === true

/** Whether a facility can be used here. A screen asks before it offers something that needs one. */
export function has(facility: Facility): boolean {
  if (isPlayed || hasPlugin()) return true
  if (facility === 'sharing') return isInstalled || Boolean(navigator.share)
  return facility === 'settings' && isInstalled && device().os === 'ios'
}

/** Checks a facility before a step that needs it. If it is missing, the passenger is told. */
export function lacks(facility: Facility): boolean {
  if (has(facility)) return false
  missed.tell(facility)
  return true
}

/**
 * The plugin's module, not the plugin itself, which answers to every name, "then" included. If the plugin is missing,
 * the passenger is told.
 */
export async function pluginFor(facility: Facility): Promise<typeof import('./native')> {
  return isInstalled && hasPlugin() ? import('./native') : unavailable(facility)
}
