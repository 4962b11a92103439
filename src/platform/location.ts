import { browserPosition } from './browser/position'
import { isInstalled, isPlayed } from './host'
import { permission, requestPermission } from './permissions'
import { standIn } from './standIn'

export type CoordinateSystem = 'gcj02' | 'wgs84'
export type Position = { latitude: number; longitude: number; accuracy: number }
export type LocationFailure = { errMsg: string; errCode: number }

const REFUSED: LocationFailure = { errMsg: 'No permission for the position', errCode: 1 }
const PATIENCE = 10_000

async function convert(position: Position, from: CoordinateSystem, to: CoordinateSystem): Promise<Position> {
  if (from === to) return position
  const { default: gcoord } = await import('gcoord')
  const systems = { gcj02: gcoord.GCJ02, wgs84: gcoord.WGS84 }
  const [longitude, latitude] = gcoord.transform([position.longitude, position.latitude], systems[from], systems[to])
  return { ...position, latitude, longitude }
}

async function phonePosition() {
  const { Geolocation } = await import('@capacitor/geolocation')
  return (await Geolocation.getCurrentPosition({ enableHighAccuracy: true, timeout: PATIENCE })).coords
}

async function playedPosition(): Promise<Position> {
  const { positionDelay } = standIn()
  if (positionDelay) await new Promise((resolve) => setTimeout(resolve, positionDelay))
  return { accuracy: 20, ...standIn().position }
}

function fail({ message }: Error): never {
  throw permission('location') === 'denied' ? REFUSED : { errMsg: `No position: ${message}`, errCode: 2 }
}

/** The phone's position. May ask the person for the permission. Fails with a LocationFailure. */
export async function getPosition(type: CoordinateSystem = 'gcj02'): Promise<Position> {
  const answer = await requestPermission('location')
  if (isPlayed) {
    if (answer !== 'authorized') throw REFUSED
    return convert(await playedPosition(), 'gcj02', type)
  }
  // After any other answer the position is worth a try: a phone whose location service is off offers to switch it on.
  if (isInstalled && answer === 'denied') throw REFUSED
  const { latitude, longitude, accuracy } = await (isInstalled ? phonePosition() : browserPosition(PATIENCE)).catch(
    fail,
  )
  return convert({ latitude, longitude, accuracy }, 'wgs84', type)
}
