import { isInstalled } from './host'
import { onSteer, standIn } from './standIn'

export type NetworkType = 'none' | 'wifi' | 'cellular' | 'unknown'
export type NetworkStatus = { isConnected: boolean; networkType: NetworkType }

function browserStatus(): NetworkStatus {
  const { online, networkType } = standIn()
  const isConnected = online && navigator.onLine
  return { isConnected, networkType: isConnected ? networkType : 'none' }
}

export async function networkType(): Promise<NetworkType> {
  if (!isInstalled) return browserStatus().networkType
  const { Network } = await import('@capacitor/network')
  return (await Network.getStatus()).connectionType
}

function onBrowserChange(listener: (status: NetworkStatus) => void): () => void {
  let last = browserStatus().networkType
  const check = () => {
    const status = browserStatus()
    if (status.networkType === last) return
    last = status.networkType
    listener(status)
  }
  const ending = new AbortController()
  for (const event of ['online', 'offline']) addEventListener(event, check, ending)
  const off = onSteer(check)
  return () => {
    ending.abort()
    off()
  }
}

export function onNetworkChange(listener: (status: NetworkStatus) => void): () => void {
  if (!isInstalled) return onBrowserChange(listener)
  const handle = import('@capacitor/network').then(({ Network }) =>
    Network.addListener('networkStatusChange', ({ connected, connectionType }) =>
      listener({ isConnected: connected, networkType: connectionType }),
    ),
  )
  return () => void handle.then(({ remove }) => remove())
}

function needNetwork() {
  if (!standIn().online) throw new TypeError('Failed to fetch')
}

/** `fetch` that fails like a phone's while the stand-in has no network; an answer on its way is lost too. */
export const phoneFetch: typeof fetch = async (...call) => {
  needNetwork()
  const response = await fetch(...call)
  needNetwork()
  const sms = isInstalled ? null : response.headers.get('x-stand-in-sms')
  if (sms) void import('./stand-in/notification').then(({ showSms }) => showSms(sms)).catch(() => {})
  return response
}
