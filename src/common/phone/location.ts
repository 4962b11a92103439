import { getPosition } from '@/platform/location'
import { permission } from '@/platform/permissions'

export type CoordinateSystem = 'gcj02' | 'wgs84'
/** `accuracy` is in metres: the phone is probably within it. */
export type AppLocation =
  | { code: 1; data: { latitude: number; longitude: number; accuracy: number; type: CoordinateSystem } }
  | { code: -1; data: { errMsg?: string; errCode?: number; type: CoordinateSystem } }
export type UserLocation =
  { code: 1; latitude: number; longitude: number; accuracy: number } | { code: -1; latitude: null; longitude: null }

export const judgeAppLocation = () => permission('location') === 'authorized'
export const checkLocationPermission = async () => permission('location') !== 'denied'

/** One position; may bring up the permission question. Never fails. */
export async function getAppLocation(type: CoordinateSystem = 'gcj02'): Promise<AppLocation> {
  try {
    return { code: 1, data: { ...(await getPosition(type)), type } }
  } catch (failure) {
    return { code: -1, data: { ...(failure as { errMsg: string; errCode: number }), type } }
  }
}

/** One position if the passenger has allowed it before; never asks. */
export async function getUserLocation(type: CoordinateSystem = 'gcj02'): Promise<UserLocation> {
  const answer = judgeAppLocation() ? await getAppLocation(type) : null
  if (answer?.code !== 1) return { code: -1, latitude: null, longitude: null }
  const { latitude, longitude, accuracy } = answer.data
  return { code: 1, latitude, longitude, accuracy }
}
