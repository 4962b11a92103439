import { openAddress } from './browser/otherApps'
import { device } from './device'
import { isInstalled, isPlayed } from './host'
import { soon } from './patience'
import { hasPlugin, pluginFor } from './unavailable'

/** The names by which Android and iOS know an app: its package, and the scheme of its addresses. */
export type AppName = { androidName: string; iosName: string }
export type MiniProgram = { id: string; path: string; type: number }

const nameHere = ({ androidName, iosName }: AppName) => (device().os === 'ios' ? iosName : androidName)

async function openOnPhone(url: string, androidPackage?: string): Promise<boolean> {
  if (androidPackage && device().os === 'android' && hasPlugin()) {
    const { QuvanoPhone } = await import('./native')
    return (await QuvanoPhone.openIn({ url, androidPackage })).completed
  }
  const { AppLauncher } = await import('@capacitor/app-launcher')
  return (await AppLauncher.openUrl({ url })).completed
}

/** Hands an address to the app that takes it; on Android to the named one. Fails when none does. */
export async function openUrl(url: string, { androidPackage }: { androidPackage?: string } = {}): Promise<void> {
  let isOpened: boolean
  if (isPlayed) isOpened = await (await import('./stand-in/otherApps')).openAddress(url)
  else isOpened = isInstalled ? await openOnPhone(url, androidPackage) : openAddress(url)
  if (!isOpened) throw new Error(`No app opens ${url}`)
}

/** Fails in a browser, which doesn't tell. */
export async function isAppInstalled(app: AppName): Promise<boolean> {
  const url = nameHere(app)
  if (isPlayed) return (await import('./stand-in/otherApps')).canOpen(url)
  if (!isInstalled) throw new Error("A browser can't tell which apps are installed")
  const { AppLauncher } = await import('@capacitor/app-launcher')
  return (await soon(AppLauncher.canOpenUrl({ url })))?.value ?? false
}

/** Brings another app to the front. Fails when it isn't installed. */
export const launchApp = (app: AppName): Promise<void> => openUrl(nameHere(app))

/** Keeps only digits and "+": codes with "*" and "#" would change settings of the phone. */
export const dialable = (phone: string) => phone.replace(/[^\d+]/g, '')

export const dial = (phone: string): Promise<void> => openUrl(`tel:${phone}`)

/** Opens a mini program in WeChat. Fails when WeChat is missing. */
export async function launchMiniProgram(program: MiniProgram): Promise<void> {
  if (isPlayed) return (await import('./stand-in/otherApps')).openMiniProgram(program)
  const { QuvanoPhone } = await pluginFor('weixin')
  await QuvanoPhone.launchMiniProgram(program)
}
