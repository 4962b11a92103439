import { startApp } from './app'
import { loadDevice } from './device'
import { isPlayed } from './host'
import { loadPermissions } from './permissions'
import { startPush } from './push'
import { startStandIn } from './standIn'
import { loadStorage } from './storage'
import { followInsets } from './system'

/** Makes the phone ready, once, before anything else of the app runs. A facility that fails keeps the app from nothing but itself. */
export async function startPhone(): Promise<void> {
  if (isPlayed) startStandIn()
  followInsets()
  await Promise.allSettled([loadStorage(), loadDevice(), loadPermissions(), startApp(), startPush()])
}
