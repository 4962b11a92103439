import type { CapacitorGlobal } from '@capacitor/core'
import { isInstalled, isPlayed } from './host'
import { listeners } from './listeners'

/** What a browser lacks, and a phone without the operator's plugin. */
export type Facility = 'scanner' | 'weixin' | 'apple' | 'banks' | 'contacts' | 'album' | 'sharing' | 'settings'

const missed = listeners<Facility>()

/** The passenger has asked for something that isn't there, and should be told. */
export const onUnavailable = missed.add

/** A failure of which the passenger has been told already. */
export class Unavailable extends Error {}

export function unavailable(facility: Facility): never {
  missed.tell(facility)
  throw new Unavailable(`${facility}:fail not available`)
}

/** Whether the app was packed with the plugin "QuvanoPhone". The phone's bridge stands before any script runs. */
export const hasPlugin = (): boolean =>
  isInstalled && (globalThis as { Capacitor?: CapacitorGlobal }).Capacitor?.isPluginAvailable('QuvanoPhone') === true

/** For a step that shouldn't begin without a facility of the plugin. Where it is missing, the passenger is told. */
export function lacks(facility: Facility): boolean {
  if (isPlayed || hasPlugin()) return false
  missed.tell(facility)
  return true
}

/** The plugin's module; the plugin itself answers to every name, "then" included. Without it the passenger is told. */
export async function pluginFor(facility: Facility): Promise<typeof import('./native')> {
  return isInstalled && hasPlugin() ? import('./native') : unavailable(facility)
}
