import { type Name, type Road, type RoadKind, cityOutline } from './city/outline'
import { type LngLat, type Spot, between, boxOf, crossing, distance, lengthOf, nearestOn, toLngLat, toSpot, touches } from './city/plane'

export type { LngLat } from './city/plane'

/** A piece of road between two corners. */
export type Street = { line: Spot[]; ends: [Corner, Corner]; length: number; effort: number; name?: Name }
/** Where streets meet or end. */
export type Corner = { spot: Spot; streets: Street[] }
/** A place on a street, behind so many points of its line. */
type Place = { street: Street; spot: Spot; behind: number; away: number }

/** Drivers prefer the larger roads. */
const EFFORT: Record<RoadKind, number> = { lane: 2, street: 1.2, road: 1, bridge: 1 }

/** The points of a road with those where it meets others; the latter are corners. */
function withCorners(road: Road, roads: Road[]): { spot: Spot; isCorner: boolean }[] {
  const others = roads.filter((other) => other !== road && touches(boxOf(other.line), boxOf(road.line)))
  const points = [{ spot: road.line[0]!, isCorner: true }]
  for (let index = 1; index < road.line.length; index++) {
    const [from, to] = [road.line[index - 1]!, road.line[index]!]
    const shares: number[] = []
    for (const { line } of others) {
      for (let i = 1; i < line.length; i++) {
        const meeting = crossing(from, to, line[i - 1]!, line[i]!)
        if (meeting) shares.push(meeting[0])
      }
    }
    for (const share of shares.sort((a, b) => a - b)) points.push({ spot: between(from, to, share), isCorner: true })
    points.push({ spot: to, isCorner: index === road.line.length - 1 })
  }
  return points
}

/** All streets that can be reached from the first corner given. */
function reachable(start: Corner): Set<Street> {
  const streets = new Set<Street>()
  const corners = [start]
  for (const corner of corners) {
    for (const street of corner.streets) {
      if (streets.has(street)) continue
      streets.add(street)
      corners.push(...street.ends)
    }
  }
  return streets
}

function build(): Street[] {
  const { roads } = cityOutline()
  const corners = new Map<string, Corner>()
  const cornerAt = (spot: Spot): Corner => {
    const key = `${Math.round(spot.x)} ${Math.round(spot.y)}`
    const corner = corners.get(key) ?? { spot, streets: [] }
    corners.set(key, corner)
    return corner
  }
  for (const road of roads) {
    let line: Spot[] = []
    for (const { spot, isCorner } of withCorners(road, roads)) {
      line.push(spot)
      if (!isCorner || line.length < 2) continue
      const ends: [Corner, Corner] = [cornerAt(line[0]!), cornerAt(spot)]
      const length = lengthOf(line)
      if (ends[0] !== ends[1]) {
        const street: Street = { line, ends, length, effort: length * EFFORT[road.kind], name: road.name }
        for (const end of ends) end.streets.push(street)
      }
      line = [spot]
    }
  }
  // A few roads of the drawing lie apart; nobody drives there.
  let largest = new Set<Street>()
  const seen = new Set<Street>()
  for (const corner of corners.values()) {
    if (corner.streets.some((street) => seen.has(street))) continue
    const group = reachable(corner)
    group.forEach((street) => seen.add(street))
    if (group.size > largest.size) largest = group
  }
  return [...largest]
}

let streets: Street[] | undefined
const allStreets = () => (streets ??= build())

function nearestPlace(spot: Spot): Place {
  let nearest: Place | undefined
  for (const street of allStreets()) {
    for (let behind = 1; behind < street.line.length; behind++) {
      const place = nearestOn(street.line[behind - 1]!, street.line[behind]!, spot)
      const away = distance(place, spot)
      if (!nearest || away < nearest.away) nearest = { street, spot: place, behind, away }
    }
  }
  return nearest!
}

/** The place on a road that is nearest to a point, its road's name if it has one, and how many metres it is away. */
export function nearestRoad(point: LngLat): { point: LngLat; name?: Name; distance: number } {
  const { spot, street, away } = nearestPlace(toSpot(point))
  return { point: toLngLat(spot), name: street.name, distance: away }
}

/** The street from one of its ends to the other. */
export const lineFrom = (street: Street, corner: Corner): Spot[] => (street.ends[0] === corner ? street.line : street.line.toReversed())

/** From a place to one end of its street. */
function lineTo(place: Place, end: 0 | 1): Spot[] {
  const { line } = place.street
  return [place.spot, ...(end === 1 ? line.slice(place.behind) : line.slice(0, place.behind).reverse())]
}

type Step = { corner: Corner; effort: number; before?: Step; street?: Street }

function stepsBetween(from: Place, to: Place): Step | undefined {
  const effortOf = (place: Place, end: 0 | 1) => (lengthOf(lineTo(place, end)) / place.street.length) * place.street.effort
  const open: Step[] = ([0, 1] as const).map((end) => ({ corner: from.street.ends[end], effort: effortOf(from, end) }))
  const done = new Set<Corner>()
  let best: (Step & { total: number }) | undefined
  while (open.length > 0) {
    const index = open.reduce((least, step, i) => (step.effort < open[least]!.effort ? i : least), 0)
    const [step] = open.splice(index, 1) as [Step]
    if (best && step.effort >= best.total) return best
    if (done.has(step.corner)) continue
    done.add(step.corner)
    const end = to.street.ends.indexOf(step.corner)
    if (end >= 0) {
      const total = step.effort + effortOf(to, end as 0 | 1)
      if (!best || total < best.total) best = { ...step, total }
    }
    for (const street of step.corner.streets) {
      const next = street.ends[0] === step.corner ? street.ends[1] : street.ends[0]
      if (!done.has(next)) open.push({ corner: next, effort: step.effort + street.effort, before: step, street })
    }
  }
  return best
}

function lineBetween(from: Place, to: Place): Spot[] {
  if (from.street === to.street) {
    const isForward = from.behind < to.behind || (from.behind === to.behind && distance(from.street.line[from.behind - 1]!, from.spot) <= distance(from.street.line[from.behind - 1]!, to.spot))
    const [first, last] = isForward ? [from, to] : [to, from]
    const line = [first.spot, ...first.street.line.slice(first.behind, last.behind), last.spot]
    return isForward ? line : line.reverse()
  }
  const steps: Step[] = []
  for (let step = stepsBetween(from, to); step; step = step.before) steps.unshift(step)
  const start = from.street.ends.indexOf(steps[0]!.corner) as 0 | 1
  const end = to.street.ends.indexOf(steps.at(-1)!.corner) as 0 | 1
  const way = steps.slice(1).flatMap(({ street, before }) => lineFrom(street!, before!.corner))
  return [...lineTo(from, start), ...way, ...lineTo(to, end).reverse()]
}

/** The way by road between the places on the roads that are nearest to two points. */
export function route(from: LngLat, to: LngLat): LngLat[] {
  const line = lineBetween(nearestPlace(toSpot(from)), nearestPlace(toSpot(to)))
  return line.filter((spot, index) => index === 0 || distance(spot, line[index - 1]!) > 0.01).map(toLngLat)
}

/** Metres. */
export const lengthOfRoute = (path: LngLat[]): number => lengthOf(path.map(toSpot))

/** Where somebody is who has driven so many metres along a way, and where the car points: degrees clockwise from north. */
export function drive(path: LngLat[], metres: number): { point: LngLat; direction: number } {
  const { spot, direction } = driveLine(path.map(toSpot), metres)
  return { point: toLngLat(spot), direction }
}

export function driveLine(line: Spot[], metres: number): { spot: Spot; direction: number } {
  let left = Math.max(0, metres)
  let index = 1
  while (index < line.length - 1 && left > distance(line[index - 1]!, line[index]!)) {
    left -= distance(line[index - 1]!, line[index]!)
    index++
  }
  const [from, to = from] = [line[index - 1]!, line[index]]
  const length = distance(from!, to!)
  const direction = (Math.atan2(to!.x - from!.x, to!.y - from!.y) * 180) / Math.PI
  return { spot: length > 0 ? between(from!, to!, Math.min(1, left / length)) : from!, direction: Math.round((direction + 360) % 360) }
}
