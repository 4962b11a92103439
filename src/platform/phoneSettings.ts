import { device } from './device'
import { isInstalled, isPlayed } from './host'
import { lacks, pluginFor } from './unavailable'

async function openSettings(screen: 'app' | 'notification'): Promise<boolean> {
  if (isPlayed) {
    void import('./stand-in/permission').then(({ showSettings }) => showSettings())
    return true
  }
  if (isInstalled && device().os === 'ios') {
    const { AppLauncher } = await import('@capacitor/app-launcher')
    return (await AppLauncher.openUrl({ url: 'app-settings:' })).completed
  }
  if (lacks('settings')) return false
  const { QuvanoPhone } = await pluginFor('settings')
  return (await QuvanoPhone.openSettings({ screen })).opened
}

/** The app's own page in the phone's settings. */
export const openAppSettings = () => openSettings('app')

/** Resolves with false when the phone has no such page to open. */
export const openNotificationSettings = () => openSettings('notification')
