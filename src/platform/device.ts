import { version } from '../../package.json'
import { isInstalled } from './host'
import { standIn } from './standIn'
import type { StandInState } from './stand-in/phone'

/** What the phone tells about itself and the app on it. */
export type Device = Pick<StandInState, 'os' | 'osVersion' | 'language' | 'deviceId'> & {
  brand: string
  model: string
  appVersion: string
  appBuild: string
}

let phone: Device | undefined

export function device(): Device {
  if (phone) return phone
  const { os, osVersion, language, deviceId } = standIn()
  const appBuild = version.replaceAll('.', '')
  return {
    os,
    osVersion,
    language: language || navigator.language,
    deviceId,
    brand: 'browser',
    model: navigator.platform,
    appVersion: version,
    appBuild,
  }
}

/** Phones answer only when asked, so they are asked once, at the start. */
export async function loadDevice(): Promise<void> {
  if (!isInstalled) return
  const [{ Device }, { App }] = await Promise.all([import('@capacitor/device'), import('@capacitor/app')])
  const [info, { identifier }, language, app] = await Promise.all([
    Device.getInfo(),
    Device.getId(),
    Device.getLanguageTag(),
    App.getInfo(),
  ])
  phone = {
    os: info.operatingSystem === 'ios' ? 'ios' : 'android',
    osVersion: info.osVersion,
    language: language.value,
    deviceId: identifier,
    brand: info.manufacturer,
    model: info.model,
    appVersion: app.version,
    appBuild: app.build,
  }
}
