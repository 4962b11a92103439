import { getPosition } from '@/platform/location'
import { type PermissionName, permission } from '@/platform/permissions'
import { registerPush } from '@/platform/push'
import { signInProviders, signOutOf } from '@/platform/signIn'
import { systemInfo } from '@/platform/system'
import { getCid } from './pushId'

export { goThirdAppMap, openBrowserURL, openMapURL } from './mapApps'
export { getCid }

type Setting = `${PermissionName}Authorized`
export type CoordinateSystem = 'gcj02' | 'wgs84'
export type AppLocation =
  | { code: 1; data: { latitude: number; longitude: number; type: CoordinateSystem } }
  | { code: -1; data: { errMsg?: string; errCode?: number; type: CoordinateSystem } }
export type UserLocation = { code: 1; latitude: number; longitude: number } | { code: -1; latitude: null; longitude: null }

const valueOf = (setting: Setting) => permission(setting.replace('Authorized', '') as PermissionName)

export function judgeAppPermission(setting: Setting, raw: true): ReturnType<typeof permission>
export function judgeAppPermission(setting: Setting, raw?: false): boolean
export function judgeAppPermission(setting: Setting, raw = false) {
  return raw ? valueOf(setting) : valueOf(setting) === 'authorized'
}

export const judgeAppPush = () => judgeAppPermission('notificationAuthorized')
/** The phone's own word: "denied" is a refusal, anything else may still be asked. */
export const judgeAppCamera = () => judgeAppPermission('cameraAuthorized', true)
export const judgeAppLocation = () => judgeAppPermission('locationAuthorized')
export const checkLocationPermission = async () => valueOf('locationAuthorized') !== 'denied'

/** Lets the operator's push service reach this phone by the passenger's number. */
export async function pushInfoToCloud(areaCode: string, phone: string): Promise<void> {
  const cid = await getCid()
  if (!cid) return
  await registerPush({ cid, tagVersion: systemInfo().appVersion, aliasAreaCode: areaCode, aliasPhone: phone }).catch(() => {})
}

/** One position; may bring up the permission question. Never fails. */
export async function getAppLocation(type: CoordinateSystem = 'gcj02'): Promise<AppLocation> {
  try {
    const { latitude, longitude } = await getPosition(type)
    return { code: 1, data: { latitude, longitude, type } }
  } catch (failure) {
    return { code: -1, data: { ...(failure as { errMsg: string; errCode: number }), type } }
  }
}

/** One position if the passenger has allowed it before; never asks. */
export async function getUserLocation(type: CoordinateSystem = 'gcj02'): Promise<UserLocation> {
  const answer = judgeAppLocation() ? await getAppLocation(type) : null
  if (answer?.code !== 1) return { code: -1, latitude: null, longitude: null }
  const { latitude, longitude } = answer.data
  return { code: 1, latitude, longitude }
}

/** Without it Apple signs in the last account again, unasked. */
export async function cancelAppleLogout(provider: 'apple' | 'weixin' = 'apple'): Promise<void> {
  const providers = await signInProviders()
  if (!providers.includes(provider)) throw new Error(`${provider} can't sign anybody in here`)
  await signOutOf(provider)
}
