import { device } from './device'
import { isInstalled, isPlayed, isWeb } from './host'
import { listeners } from './listeners'
import { loadPermissions } from './permissions'
import { onStandInEvent, standIn, steer } from './standIn'
import { hasPlugin } from './unavailable'

const shows = listeners()
const hides = listeners()
const backKey = listeners()
const links = listeners()

let link = ''
let isInFront = true
/** Another app lies over this one on the stand-in phone. */
let isAway = false

/** The whole link by which another app opened this one. Empty without such a link, and once it is cleared. */
export const launchArgument = (): string => link
export const clearLaunchArgument = (): void => void (link = '')

/** Reports a link that comes while the app is in front, for example from a web page in one of its frames. */
export const onLink = links.add
/** Reports each return to the app, but not its start. */
export const onAppShow = shows.add
/** Reports that the app goes to the background. */
export const onAppHide = hides.add
/** Reports the back key of an Android phone. */
export const onBackKey = backKey.add

function checkFront() {
  const isNowInFront = !isAway && !document.hidden
  if (isNowInFront === isInFront) return
  isInFront = isNowInFront
  if (isInFront) shows.tell()
  else hides.tell()
}

async function visibilityChanged() {
  // The person may have changed permissions in the phone's settings. The app must know them when it shows again.
  if (!isPlayed && !document.hidden) await loadPermissions()
  checkFront()
}

function goAway(isGone: boolean) {
  isAway = isGone
  checkFront()
}

export async function startApp(): Promise<void> {
  document.addEventListener('visibilitychange', visibilityChanged)
  if (isInstalled) {
    const { App } = await import('@capacitor/app')
    await App.addListener('appUrlOpen', ({ url }) => {
      link = url
      if (isInFront) links.tell()
    })
    await App.addListener('backButton', () => backKey.tell())
  }
  if (isPlayed) listenToStandIn()
}

function listenToStandIn() {
  link = standIn().launchLink
  steer({ launchLink: '' })
  onStandInEvent((event) => {
    // The back key goes to the app in front.
    if ('back' in event && !isAway) backKey.tell()
    if ('background' in event) goAway(true)
    if ('foreground' in event) goAway(false)
    if ('link' in event) {
      // The other app was in front when this one was started again.
      goAway(true)
      link = event.link
      goAway(false)
    }
  })
}

export async function quitApp(): Promise<void> {
  if (isPlayed) return (await import('./stand-in/closed')).showClosed().then(restartApp)
  // A script can't close the browser's window, only leave the page. The browser's back button leads here again.
  if (isWeb) return location.assign('about:blank')
  if (isInstalled && device().os === 'android') return (await import('@capacitor/app')).App.exitApp()
  // On an iPhone without the plugin the app can't be closed.
  if (isInstalled && hasPlugin()) return (await import('./native')).QuvanoPhone.quit()
}

/**
 * Starts anew on the first page. `location.replace` won't do: Safari then forgets the states of all earlier history
 * entries, which say whose pages they are.
 */
export function restartApp(): void {
  history.replaceState(null, '', location.pathname + location.search)
  location.reload()
}
