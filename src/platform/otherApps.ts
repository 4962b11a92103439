import { device } from './device'
import { isInstalled } from './host'

/** How Android and iOS know an app: by its package, and by the scheme of its addresses. */
export type AppName = { androidName: string; iosName: string }
export type MiniProgram = { id: string; path: string; type: number }

const nameHere = ({ androidName, iosName }: AppName) => (device().os === 'ios' ? iosName : androidName)

async function openOnPhone(url: string, androidPackage?: string): Promise<boolean> {
  if (androidPackage && device().os === 'android') {
    const { QuvanoPhone } = await import('./native')
    return (await QuvanoPhone.openIn({ url, androidPackage })).completed
  }
  const { AppLauncher } = await import('@capacitor/app-launcher')
  return (await AppLauncher.openUrl({ url })).completed
}

/** Hands an address to the app that takes it; on Android to the named one. Fails when none does. */
export async function openUrl(url: string, { androidPackage }: { androidPackage?: string } = {}): Promise<void> {
  const isOpened = isInstalled
    ? await openOnPhone(url, androidPackage)
    : await (await import('./stand-in/otherApps')).openAddress(url)
  if (!isOpened) throw new Error(`openURL:fail ${url}`)
}

export async function isAppInstalled(app: AppName): Promise<boolean> {
  const url = nameHere(app)
  if (!isInstalled) return (await import('./stand-in/otherApps')).canOpen(url)
  const { AppLauncher } = await import('@capacitor/app-launcher')
  return (await AppLauncher.canOpenUrl({ url })).value
}

/** Brings another app to the front. Fails when it isn't installed. */
export const launchApp = (app: AppName): Promise<void> => openUrl(nameHere(app))

/** Digits only: codes with "*" and "#" would act on the phone. */
export const dialable = (phone: string) => phone.replace(/[^\d+]/g, '')

export const dial = (phone: string): Promise<void> => openUrl(`tel:${phone}`)

/** Opens a mini program in WeChat. Fails when WeChat is missing. */
export async function launchMiniProgram(program: MiniProgram): Promise<void> {
  if (!isInstalled) return (await import('./stand-in/otherApps')).openMiniProgram(program)
  const { QuvanoPhone } = await import('./native')
  await QuvanoPhone.launchMiniProgram(program)
}
