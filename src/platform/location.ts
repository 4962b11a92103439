import { isInstalled } from './host'
import { requestPermission } from './permissions'
import { standIn } from './standIn'

export type CoordinateSystem = 'gcj02' | 'wgs84'
export type Position = { latitude: number; longitude: number; accuracy: number }
export type LocationFailure = { errMsg: string; errCode: number }

const REFUSED: LocationFailure = { errMsg: 'getLocation:fail auth deny', errCode: 1 }
const PATIENCE = 10_000

async function convert(position: Position, from: CoordinateSystem, to: CoordinateSystem): Promise<Position> {
  if (from === to) return position
  const { default: gcoord } = await import('gcoord')
  const systems = { gcj02: gcoord.GCJ02, wgs84: gcoord.WGS84 }
  const [longitude, latitude] = gcoord.transform([position.longitude, position.latitude], systems[from], systems[to])
  return { ...position, latitude, longitude }
}

async function phonePosition(): Promise<Position> {
  const { Geolocation } = await import('@capacitor/geolocation')
  const { coords } = await Geolocation.getCurrentPosition({ enableHighAccuracy: true, timeout: PATIENCE }).catch(
    (reason) => {
      throw { errMsg: `getLocation:fail ${reason.message}`, errCode: 2 } satisfies LocationFailure
    },
  )
  return { latitude: coords.latitude, longitude: coords.longitude, accuracy: coords.accuracy }
}

/** Where the phone is. May ask the person for the permission; fails with a LocationFailure. */
export async function getPosition(type: CoordinateSystem = 'gcj02'): Promise<Position> {
  const answer = await requestPermission('location')
  // A phone whose location service is off offers to switch it on.
  if (isInstalled && answer !== 'denied') return convert(await phonePosition(), 'wgs84', type)
  if (answer !== 'authorized') throw REFUSED
  const { positionDelay } = standIn()
  if (positionDelay) await new Promise((resolve) => setTimeout(resolve, positionDelay))
  return convert({ ...standIn().position, accuracy: 20 }, 'gcj02', type)
}
