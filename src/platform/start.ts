import { startApp } from './app'
import { loadDevice } from './device'
import { isPlayed } from './host'
import { loadPermissions } from './permissions'
import { startPush } from './push'
import { startStandIn } from './standIn'
import { loadStorage } from './storage'
import { followInsets } from './system'

/** Prepares the phone, once, before anything else of the app runs. If one facility fails, the app starts without it. */
export async function startPhone(): Promise<void> {
  if (isPlayed) startStandIn()
  followInsets()
  await Promise.allSettled([loadStorage(), loadDevice(), loadPermissions(), startApp(), startPush()])
}
