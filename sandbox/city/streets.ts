import { type Name, type Road, type RoadKind, cityOutline } from './outline'
import { type LngLat, type PlaceOnLine, type Spot, between, boxOf, distance, isNear, lengthOf } from './plane'
import { meetings, nearestOnLine, toLngLat, toSpot, touches } from './plane'

export type { LngLat } from './plane'

/** A piece of road between two corners. */
export type Street = { line: Spot[]; ends: [Corner, Corner]; length: number; effort: number; name?: Name }
/** A place where streets meet or end. */
export type Corner = { spot: Spot; streets: Street[] }
type Place = PlaceOnLine & { street: Street }
type End = 0 | 1

/** The effort of a metre on each kind of road. Drivers prefer the larger ones. */
const EFFORT: Record<RoadKind, number> = { lane: 2, street: 1.2, road: 1, bridge: 1 }

/** Cuts a road into pieces at the places where it meets others. */
function piecesOf(road: Road, roads: Road[]): Spot[][] {
  const others = roads
    .filter((other) => other !== road && touches(boxOf(other.line), boxOf(road.line)))
    .map((other) => other.line)
  const pieces = [[road.line[0]!]]
  for (let index = 1; index < road.line.length; index++) {
    const [from, to] = [road.line[index - 1]!, road.line[index]!]
    for (const share of meetings(from, to, others)) {
      const corner = between(from, to, share)
      pieces.at(-1)!.push(corner)
      pieces.push([corner])
    }
    pieces.at(-1)!.push(to)
  }
  return pieces
}

/** All streets that can be reached from a corner. */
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
    for (const line of piecesOf(road, roads)) {
      const ends: [Corner, Corner] = [cornerAt(line[0]!), cornerAt(line.at(-1)!)]
      if (ends[0] === ends[1]) continue
      const length = lengthOf(line)
      const street = { line, ends, length, effort: length * EFFORT[road.kind], name: road.name }
      for (const end of ends) end.streets.push(street)
    }
  }
  // A few roads of the drawing are joined to no other. Only the largest network is used.
  let largest = new Set<Street>()
  const seen = new Set<Street>()
  for (const corner of corners.values()) {
    if (corner.streets.some((street) => seen.has(street))) continue
    const group = reachable(corner)
    for (const street of group) seen.add(street)
    if (group.size > largest.size) largest = group
  }
  return [...largest]
}

let streets: Street[] | undefined
export const allStreets = () => (streets ??= build())

export const otherEnd = (street: Street, corner: Corner): Corner =>
  street.ends[0] === corner ? street.ends[1] : street.ends[0]

/** The points of a street, driven from one of its corners. */
export const lineFrom = (street: Street, corner: Corner): Spot[] =>
  street.ends[0] === corner ? street.line : street.line.toReversed()

function nearestPlace(point: LngLat): Place {
  const spot = toSpot(point)
  let nearest: Place | undefined
  for (const street of allStreets()) {
    if (nearest && !isNear(boxOf(street.line), spot, nearest.away)) continue
    const place = nearestOnLine(street.line, spot)
    if (!nearest || place.away < nearest.away) nearest = { ...place, street }
  }
  return nearest!
}

/** The place on a road that is nearest to a point, its road's name if it has one, and how many metres it is away. */
export function nearestRoad(point: LngLat): { point: LngLat; name?: Name; distance: number } {
  const { spot, street, away } = nearestPlace(point)
  return { point: toLngLat(spot), name: street.name, distance: away }
}

/** The line from a place to an end of its street. */
function lineTo({ street: { line }, spot, behind }: Place, end: End): Spot[] {
  return [spot, ...(end === 1 ? line.slice(behind) : line.slice(0, behind).reverse())]
}

function effortTo(place: Place, end: End): number {
  return (lengthOf(lineTo(place, end)) / place.street.length) * place.street.effort
}

type Step = { corner: Corner; effort: number; before?: Step; street?: Street }

/** Finds the way of least effort from one street to another, and gives its last step. */
function search(from: Place, to: Place): Step {
  const open: Step[] = ([0, 1] as const).map((end) => ({ corner: from.street.ends[end], effort: effortTo(from, end) }))
  const done = new Set<Corner>()
  let best: { step: Step; effort: number } | undefined
  while (open.length > 0) {
    const next = open.reduce((least, step, index) => (step.effort < open[least]!.effort ? index : least), 0)
    const [step] = open.splice(next, 1) as [Step]
    if (best && step.effort >= best.effort) break
    if (done.has(step.corner)) continue
    done.add(step.corner)
    const end = to.street.ends.indexOf(step.corner)
    const effort = end < 0 ? Infinity : step.effort + effortTo(to, end as End)
    if (effort < (best?.effort ?? Infinity)) best = { step, effort }
    for (const street of step.corner.streets)
      open.push({ corner: otherEnd(street, step.corner), effort: step.effort + street.effort, before: step, street })
  }
  return best!.step
}

function lineAlong(from: Place, to: Place): Spot[] {
  const before = (place: Place) => lengthOf(lineTo(place, 0))
  if (before(from) > before(to)) return lineAlong(to, from).reverse()
  return [from.spot, ...from.street.line.slice(from.behind, to.behind), to.spot]
}

function lineBetween(from: Place, to: Place): Spot[] {
  if (from.street === to.street) return lineAlong(from, to)
  const last = search(from, to)
  const way: Spot[][] = [lineTo(to, to.street.ends.indexOf(last.corner) as End).reverse()]
  let step = last
  for (; step.before; step = step.before) way.unshift(lineFrom(step.street!, step.before.corner))
  return [lineTo(from, from.street.ends.indexOf(step.corner) as End), ...way].flat()
}

/** The way by road between two points, from the nearest road to the nearest road. */
export function route(from: LngLat, to: LngLat): LngLat[] {
  const line = lineBetween(nearestPlace(from), nearestPlace(to))
  return line.filter((spot, index) => index === 0 || distance(spot, line[index - 1]!) > 0.01).map(toLngLat)
}

/** Metres. */
export const lengthOfRoute = (path: LngLat[]): number => lengthOf(path.map(toSpot))

/** The place of a car after so many metres along a line, and its direction in degrees clockwise from north. */
export function driveLine(line: Spot[], metres: number): { spot: Spot; direction: number } {
  let left = Math.max(0, metres)
  let index = 1
  while (index < line.length - 1 && left > distance(line[index - 1]!, line[index]!)) {
    left -= distance(line[index - 1]!, line[index]!)
    index++
  }
  const from = line[index - 1]!
  const to = line[index] ?? from
  const direction = (Math.atan2(to.x - from.x, to.y - from.y) * 180) / Math.PI
  const share = Math.min(1, left / (distance(from, to) || 1))
  return { spot: between(from, to, share), direction: Math.round(direction + 360) % 360 }
}

export function drive(path: LngLat[], metres: number): { point: LngLat; direction: number } {
  const { spot, direction } = driveLine(path.map(toSpot), metres)
  return { point: toLngLat(spot), direction }
}
