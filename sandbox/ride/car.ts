import { type LngLat, toLngLat, toSpot } from '../city/plane'
import { drive, lengthOfRoute, nearestRoad, route } from '../city/streets'
import { picture } from '../picture'
import type { Ride, Stage } from './rides'

const DRIVERS = [
  { id: 71, name: '陳師傅', phone: '66880071', avatar: picture('driver/cap'), plate: 'MX-47-82', rides: 2384 },
  { id: 72, name: '何師傅', phone: '66880072', avatar: picture('driver/short'), plate: 'MW-15-63', rides: 917 },
  { id: 73, name: '梁師傅', phone: '66880073', avatar: picture('driver/long'), plate: 'MZ-90-26', rides: 5106 },
]

/** The driver of a ride. Each reassignment brings the next one. */
export function driverOf({ detail }: Ride, liveryId = detail.liveryIds.at(-1)!) {
  const turn = detail.liveryIds.indexOf(liveryId)
  // 1 blue, 2 red: a passenger who takes either gets a blue one first.
  const color = Number(detail.request.infoParam.groupId) || (turn % 2) + 1
  return { ...driverInTurn(turn), color }
}

export const driverInTurn = (turn: number) => DRIVERS[turn % DRIVERS.length]!

export const driverById = (id: unknown) => DRIVERS.find((driver) => driver.id === Number(id))

export const pickupOf = ({ detail: { request } }: Ride): LngLat => [Number(request.lon), Number(request.lat)]
export const dropOffOf = ({ detail: { request } }: Ride): LngLat => [Number(request.toLon), Number(request.toLat)]

/** The places at which drivers are found and earlier trips end, in metres east and north of the pick-up. */
const STANDS = [
  { x: 350, y: -450 },
  { x: 450, y: 350 },
]
const OTHER_TRIP_ENDS = { x: 420, y: -80 }

function beside(point: LngLat, away: { x: number; y: number }): LngLat {
  const { x, y } = toSpot(point)
  return nearestRoad(toLngLat({ x: x + away.x, y: y + away.y })).point
}

const standOf = (ride: Ride) => beside(pickupOf(ride), STANDS[(ride.detail.liveryIds.length - 1) % STANDS.length]!)
export const otherTripEndOf = (ride: Ride) => beside(pickupOf(ride), OTHER_TRIP_ENDS)

function endsOf(ride: Ride, stage: Stage): [LngLat, LngLat] {
  if (stage === 'riding') return [pickupOf(ride), dropOffOf(ride)]
  if (stage === 'onOtherTrip') return [standOf(ride), otherTripEndOf(ride)]
  return [ride.detail.story === 'otherTrip' ? otherTripEndOf(ride) : standOf(ride), pickupOf(ride)]
}

type Leg = 'onOtherTrip' | 'coming' | 'riding'
const ways = new Map<string, LngLat[]>()

/** The streets that the car takes. Each way is searched only once, since every call of the app moves every ride. */
function wayOf(ride: Ride, leg: Leg): LngLat[] {
  const { story, liveryIds } = ride.detail
  const key = [leg, story, liveryIds.length, pickupOf(ride), dropOffOf(ride)].join(' ')
  if (!ways.has(key)) ways.set(key, route(...endsOf(ride, leg)))
  return ways.get(key)!
}

export const metresOf = (ride: Ride, leg: Leg) => lengthOfRoute(wayOf(ride, leg))

/** The car's place after so many metres of the ride's present stage. Nothing while the ride has no car. */
export function carOf(ride: Ride, metres: number) {
  const { stage, story } = ride.detail
  if (stage === 'onOtherTrip' || stage === 'coming' || stage === 'riding') return drive(wayOf(ride, stage), metres)
  if (stage === 'assigned') return drive(wayOf(ride, story === 'otherTrip' ? 'onOtherTrip' : 'coming'), 0)
  if (stage === 'arrived') return drive(wayOf(ride, 'coming'), Infinity)
  if (stage === 'unpaid' || stage === 'paid') return drive(wayOf(ride, 'riding'), Infinity)
}
