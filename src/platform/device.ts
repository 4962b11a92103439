import { version } from '../../package.json'
import { newDeviceId, systemOf } from './browser/identity'
import { isInstalled, isPlayed } from './host'
import type { StandInState } from './stand-in/phone'
import { standIn } from './standIn'
import { getStorage, PHONE_KEY, setStorage } from './storage'

/** The phone's data about itself and about the app on it. */
export type Device = Pick<StandInState, 'os' | 'osVersion' | 'language' | 'deviceId'> & {
  brand: string
  model: string
  appVersion: string
  appBuild: string
}

let phone: Device | undefined

/** A browser has no device id, so the app makes one and keeps it. */
function browserDevice() {
  const key = `${PHONE_KEY}deviceId`
  if (!getStorage(key)) setStorage(key, newDeviceId())
  return { ...systemOf(navigator.userAgent), language: '', deviceId: getStorage(key)! }
}

export function device(): Device {
  if (phone) return phone
  const { os, osVersion, language, deviceId } = isPlayed ? standIn() : browserDevice()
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
