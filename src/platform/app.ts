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
/** Another app of the browser's phone lies over this one. */
let isAway = false

/** The whole link with which another app opened this one; empty when none did, and once it is cleared. */
export const launchArgument = (): string => link
export const clearLaunchArgument = (): void => void (link = '')

/** A link has come while the app was in front, as from a page in one of its frames. */
export const onLink = links.add
/** At each return to the app. Its start is no return. */
export const onAppShow = shows.add
/** The app goes to the background. */
export const onAppHide = hides.add
/** The back key of an Android phone. */
export const onBackKey = backKey.add

function checkFront() {
  const isNowInFront = !isAway && !document.hidden
  if (isNowInFront === isInFront) return
  isInFront = isNowInFront
  if (isInFront) shows.tell()
  else hides.tell()
}

async function visibilityChanged() {
  // What was allowed in the phone's settings must be known when the app shows again.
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
    // The key belongs to the app in front.
    if ('back' in event && !isAway) backKey.tell()
    if ('background' in event) goAway(true)
    if ('foreground' in event) goAway(false)
    if ('link' in event) {
      // The other app was in front.
      goAway(true)
      link = event.link
      goAway(false)
    }
  })
}

export async function quitApp(): Promise<void> {
  if (isPlayed) return (await import('./stand-in/closed')).showClosed().then(restartApp)
  // A page can't close its window, only leave it.
  if (isWeb) return location.replace('about:blank')
  if (isInstalled && device().os === 'android') return (await import('@capacitor/app')).App.exitApp()
  // Without the plugin an iPhone's app stays where it is.
  if (isInstalled && hasPlugin()) return (await import('./native')).QuvanoPhone.quit()
}

/** Starts anew on the first page. */
export const restartApp = (): void => location.replace(location.pathname + location.search)
