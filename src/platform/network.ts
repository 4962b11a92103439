import { isInstalled, isPlayed } from './host'
import { listeners } from './listeners'
import { soon } from './patience'
import { onSteer, standIn } from './standIn'

export type NetworkType = 'none' | 'wifi' | 'cellular' | 'unknown'
export type NetworkStatus = { isConnected: boolean; networkType: NetworkType }

function browserStatus(): NetworkStatus {
  // The played phone's back ends lie on this machine, which itself may have no network.
  const { online, networkType } = isPlayed ? standIn() : ({ online: navigator.onLine, networkType: 'unknown' } as const)
  return { isConnected: online, networkType: online ? networkType : 'none' }
}

export async function networkType(): Promise<NetworkType> {
  if (!isInstalled) return browserStatus().networkType
  const { Network } = await import('@capacitor/network')
  return (await soon(Network.getStatus()))?.connectionType ?? 'unknown'
}

const changes = listeners<NetworkStatus>()
let isWatched = false
let last: NetworkType | undefined

/**
 * Tells of each change once. Android also reports a network that has stayed the same: at each return to the app, and
 * whenever the signal changes.
 */
function take(status: NetworkStatus) {
  const now = status.isConnected ? status.networkType : 'none'
  if (now === last) return
  last = now
  changes.tell(status)
}

function watchBrowser() {
  last = browserStatus().networkType
  const check = () => take(browserStatus())
  for (const event of ['online', 'offline']) addEventListener(event, check)
  if (isPlayed) onSteer(check)
}

async function watchPhone() {
  const { Network } = await import('@capacitor/network')
  await Network.addListener('networkStatusChange', ({ connected, connectionType }) =>
    take({ isConnected: connected, networkType: connectionType }),
  )
}

/** All listeners share one question to the phone, since every picture on the screen may listen. */
export function onNetworkChange(listener: (status: NetworkStatus) => void): () => void {
  if (!isWatched) void (isInstalled ? watchPhone() : watchBrowser())
  isWatched = true
  return changes.add(listener)
}

function needNetwork() {
  if (!standIn().online) throw new TypeError('Failed to fetch')
}

/** Fails as on a phone while the stand-in has no network. An answer on its way is lost too. */
const playedFetch: typeof fetch = async (...call) => {
  needNetwork()
  const response = await fetch(...call)
  needNetwork()
  const sms = response.headers.get('x-stand-in-sms')
  if (sms) void import('./stand-in/notification').then(({ showSms }) => showSms(sms)).catch(() => {})
  return response
}

/**
 * Capacitor sends the page's `fetch` by the phone's own HTTP, which can't be cancelled. So an aborted call only stops
 * waiting.
 */
const nativeFetch: typeof fetch = (address, options) =>
  new Promise((resolve, reject) => {
    const signal = options?.signal
    signal?.throwIfAborted()
    const giveUp = () => reject(signal?.reason)
    signal?.addEventListener('abort', giveUp)
    fetch(address, options)
      .then(resolve, reject)
      .finally(() => signal?.removeEventListener('abort', giveUp))
  })

/** The `fetch` for calls to back ends. */
export const phoneFetch: typeof fetch = (...call) =>
  isPlayed ? playedFetch(...call) : isInstalled ? nativeFetch(...call) : fetch(...call)

/** Browsers often say that they are online when they aren't, so this asks the app's own host. */
export async function isOnline(): Promise<boolean> {
  if (isInstalled) return (await networkType()) !== 'none'
  return phoneFetch(location.origin, { method: 'HEAD', cache: 'no-store' }).then(
    () => true,
    () => false,
  )
}
