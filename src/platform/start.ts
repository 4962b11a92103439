import { startApp } from './app'
import { loadDevice } from './device'
import { isPlayed } from './host'
import { soon } from './patience'
import { loadPermissions } from './permissions'
import { startPush } from './push'
import { startStandIn } from './standIn'
import { loadStorage } from './storage'
import { followInsets } from './system'

/**
 * Prepares the phone, once, before anything else of the app runs. If a facility fails or stays silent, the app starts
 * without it. Only the storage may take its time: without it the passenger would be signed out.
 */
export async function startPhone(): Promise<void> {
  if (isPlayed) startStandIn()
  followInsets()
  await Promise.allSettled([loadStorage(), ...[loadDevice(), loadPermissions(), startApp(), startPush()].map(soon)])
}
