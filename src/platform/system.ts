import { version } from '../../package.json'
import { device } from './device'
import { isInstalled, isPlayed } from './host'
import { appLocale } from './language'
import type { StandInState } from './stand-in/phone'
import { onSteer, standIn } from './standIn'

/** Up to this width in px, the app fills the window. In a wider one it stands in a frame, as `AppFrame` draws it. */
const WIDEST_PHONE = 500
const FRAME = 430
const [, browserName = '', browserVersion = ''] =
  /.*(Firefox|Chrome|AppleWebKit)\/([\d.]+)/.exec(navigator.userAgent) ?? []

export type SystemInfo = {
  platform: StandInState['os']
  osName: StandInState['os']
  osVersion: string
  osLanguage: string
  /** The size of the app's frame, in px. */
  windowWidth: number
  windowHeight: number
  screenWidth: number
  screenHeight: number
  pixelRatio: number
  statusBarHeight: number
  safeAreaInsets: { top: number; right: number; bottom: number; left: number }
  deviceId: string
  deviceBrand: string
  deviceModel: string
  deviceType: 'phone'
  appVersion: string
  appVersionCode: string
  appWgtVersion: string
  appLanguage: string
  browserName: string
  browserVersion: string
  brand: string
  system: string
}

const inset = (end: 'top' | 'bottom') =>
  parseFloat(getComputedStyle(document.documentElement).getPropertyValue(`--safe-${end}`)) || 0

export function systemInfo(): SystemInfo {
  const { os, osVersion, language, deviceId, brand, model, appVersion, appBuild } = device()
  const windowWidth = innerWidth > WIDEST_PHONE ? FRAME : innerWidth
  return {
    platform: os,
    osName: os,
    osVersion,
    osLanguage: language,
    windowWidth,
    windowHeight: innerHeight,
    screenWidth: windowWidth,
    screenHeight: isInstalled ? screen.height : innerHeight,
    pixelRatio: devicePixelRatio,
    // Measured only when somebody reads it, since measuring makes the browser finish its styles.
    get statusBarHeight() {
      return inset('top')
    },
    get safeAreaInsets() {
      return { top: inset('top'), right: 0, bottom: inset('bottom'), left: 0 }
    },
    deviceId,
    deviceBrand: brand,
    deviceModel: model,
    deviceType: 'phone',
    appVersion,
    appVersionCode: appBuild,
    appWgtVersion: version,
    appLanguage: appLocale(),
    browserName,
    browserVersion,
    brand,
    system: `${os} ${osVersion}`,
  }
}

/** Sets --safe-top and --safe-bottom, by which styles keep clear of the phone's own bars. */
export function followInsets(): void {
  const { style } = document.documentElement
  const follow = () => {
    for (const end of ['top', 'bottom'] as const)
      style.setProperty(`--safe-${end}`, isPlayed ? `${standIn().insets[end]}px` : `env(safe-area-inset-${end}, 0px)`)
  }
  follow()
  if (isPlayed) onSteer(follow)
}
