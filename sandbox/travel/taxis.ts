import { type LngLat, type Spot, distance, toLngLat, toSpot } from '../city/plane'
import { type Corner, type Street, allStreets, driveLine, lineFrom, otherEnd } from '../city/streets'

/** An empty taxi. `color` is the dispatch's number: 1 blue, 2 red. `direction` is in degrees clockwise from north. */
export type Taxi = { id: number; color: 1 | 2; point: LngLat; direction: number }

/** The speed in metres a second. */
const SPEED = 7
/** The distance in metres from its stand within which a taxi looks for passengers. */
const BEAT = 350
/** The metres of street between two stands. */
const STAND = 700
/** The seconds after which a taxi begins anew at its stand. */
const SHIFT = 1200

type Driver = { id: number; home: Street }
type Tour = { shift: number; line: Spot[] }

/** A number from 0 to below 1 that looks random, but is always the same for the same arguments. */
function chance(...numbers: number[]): number {
  let hash = 2166136261
  for (const number of numbers) hash = Math.imul(hash ^ number, 16777619) ^ (hash >>> 13)
  hash = Math.imul(hash ^ (hash >>> 15), 2246822507)
  return ((hash ^ (hash >>> 13)) >>> 0) / 2 ** 32
}

let drivers: Driver[] | undefined
function allDrivers(): Driver[] {
  if (drivers) return drivers
  drivers = []
  let metres = 0
  for (const home of allStreets()) {
    for (metres += home.length; metres > STAND; metres -= STAND) drivers.push({ id: drivers.length, home })
  }
  return drivers
}

/** The next street of a taxi. It turns round only at the end of a blind alley. */
function nextStreet(corner: Corner, from: Street, home: Spot, luck: number): Street {
  const ways = corner.streets.filter((street) => street !== from)
  const far = (street: Street) => distance(otherEnd(street, corner).spot, home)
  const near = ways.filter((street) => far(street) < BEAT)
  if (near.length > 0) return near[Math.floor(luck * near.length)]!
  return ways.sort((a, b) => far(a) - far(b))[0] ?? from
}

function drawTour({ id, home }: Driver, shift: number): Spot[] {
  const start = home.ends[0].spot
  const line = [...home.line]
  let street = home
  let corner = home.ends[1]
  let length = street.length
  for (let turn = 0; length < SPEED * SHIFT; turn++) {
    street = nextStreet(corner, street, start, chance(id, shift, turn))
    line.push(...lineFrom(street, corner).slice(1))
    corner = otherEnd(street, corner)
    length += street.length
  }
  return line
}

const tours = new Map<number, Tour>()

function taxiAt(driver: Driver, time: number): Taxi {
  const { id } = driver
  // Not all taxis begin anew at the same time.
  const worked = time / 1000 + chance(id, 1) * SHIFT
  const shift = Math.floor(worked / SHIFT)
  const known = tours.get(id)
  const tour = known?.shift === shift ? known : { shift, line: drawTour(driver, shift) }
  tours.set(id, tour)
  const { spot, direction } = driveLine(tour.line, (worked % SHIFT) * SPEED)
  return { id, color: chance(id, 2) < 0.5 ? 1 : 2, point: toLngLat(spot), direction }
}

/** The five to nine empty taxis nearest to a point, the nearest first, as they drive at a time. */
export function taxisAround(point: LngLat, time: number): Taxi[] {
  const middle = toSpot(point)
  const wanted = 5 + Math.floor(chance(Math.round(middle.x / 500), Math.round(middle.y / 500)) * 5)
  const away = new Map(allDrivers().map((driver) => [driver, distance(driver.home.ends[0].spot, middle)]))
  const nearest = [...away].sort((a, b) => a[1] - b[1])
  const reach = Math.max(2 * BEAT, nearest[wanted - 1]![1] + 2 * BEAT)
  return nearest
    .filter(([, metres]) => metres <= reach)
    .map(([driver]) => taxiAt(driver, time))
    .sort((a, b) => distance(toSpot(a.point), middle) - distance(toSpot(b.point), middle))
    .slice(0, wanted)
}
