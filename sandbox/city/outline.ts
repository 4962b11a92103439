import source from './data/macau.geojson?raw'
import streetNames from './data/streetNames.json'
import {
  type LngLat,
  type Spot,
  between,
  boxOf,
  distance,
  isNear,
  lengthOf,
  meetings,
  nearestOnLine,
  toSpot,
} from './plane'

export type AreaKind = 'around' | 'land' | 'green' | 'water'
export type RoadKind = 'lane' | 'street' | 'road' | 'bridge'
export type Name = { hant: string; en: string }
export type Area = { kind: AreaKind; ring: Spot[] }
export type Road = { kind: RoadKind; line: Spot[]; name?: Name }
export type District = { name: Name; spot: Spot }
export type Outline = { areas: Area[]; roads: Road[]; runway: Spot[]; districts: District[] }

type Feature = {
  properties: { kind: AreaKind | RoadKind | 'runway' | 'name' } & Partial<Name>
  geometry: { coordinates: unknown }
}

/** A road that ends within this many metres of another one is joined to it. The drawing's bridges are too short. */
const REACH = 70
const BRIDGE_REACH = 450
/** The metres by which a name's place may lie beside its road. */
const BESIDE = 150
/** The outline ends at this latitude, though the mainland goes on. */
const NORTH_END = 22.27
/** The names of districts that the drawing has. Other places are named with their addresses. */
const DISTRICTS = ['澳門半島', '氹仔', '路氹城', '路環', '珠海', '橫琴']
const ROADS: string[] = ['lane', 'street', 'road', 'bridge'] satisfies RoadKind[]
const AREAS: string[] = ['around', 'land', 'green', 'water'] satisfies AreaKind[]

/**
 * A point of a curve from b to c, which continues the line from a and leads on to d. `share` is the part of the way
 * from b.
 */
function curvePoint([a, b, c, d]: [Spot, Spot, Spot, Spot], share: number): Spot {
  const times = [0]
  for (const [from, to] of [
    [a, b],
    [b, c],
    [c, d],
  ] as const)
    times.push(times.at(-1)! + Math.sqrt(distance(from, to)) + 1e-6)
  const [t0, t1, t2, t3] = times as [number, number, number, number]
  const t = t1 + (t2 - t1) * share
  const ab = between(a, b, (t - t0) / (t1 - t0))
  const bc = between(b, c, (t - t1) / (t2 - t1))
  const cd = between(c, d, (t - t2) / (t3 - t2))
  return between(between(ab, bc, (t - t0) / (t2 - t0)), between(bc, cd, (t - t1) / (t3 - t1)), share)
}

/** The same corners, joined by curves in place of straight lines. */
function smooth(line: Spot[], isRing = false): Spot[] {
  if (line.length < 3) return line
  const at = (index: number) =>
    isRing ? line[(index + line.length - 1) % (line.length - 1)]! : line[Math.min(line.length - 1, Math.max(0, index))]!
  const curve = [line[0]!]
  for (let i = 0; i < line.length - 1; i++) {
    const corners: [Spot, Spot, Spot, Spot] = [at(i - 1), at(i), at(i + 1), at(i + 2)]
    const steps = Math.min(6, Math.ceil(distance(corners[1], corners[2]) / 40))
    for (let step = 1; step <= steps; step++)
      curve.push(step === steps ? line[i + 1]! : curvePoint(corners, step / steps))
  }
  return curve
}

/** The nearest place on any of the roads. */
function nearestRoad(spot: Spot, roads: readonly Road[]): { road: Road; spot: Spot; away: number } | undefined {
  let nearest: { road: Road; spot: Spot; away: number } | undefined
  for (const road of roads) {
    if (nearest && !isNear(boxOf(road.line), spot, nearest.away)) continue
    const place = nearestOnLine(road.line, spot)
    if (!nearest || place.away < nearest.away) nearest = { road, spot: place.spot, away: place.away }
  }
  return nearest
}

/** The line without the short piece after its last crossing, if there is one. */
function withoutStub(line: Spot[], others: Spot[][], reach: number): Spot[] | undefined {
  let left = 0
  for (let index = line.length - 1; index > 0 && left < reach; index--) {
    const [end, before] = [line[index]!, line[index - 1]!]
    const [last] = meetings(end, before, others)
    if (last !== undefined)
      return left + last * distance(end, before) < reach
        ? [...line.slice(0, index), between(end, before, last)]
        : undefined
    left += distance(end, before)
  }
  return undefined
}

/**
 * Mends small gaps and stubs of the drawing: a road's end goes straight on to the next road, or ends at the last one
 * that it crosses.
 */
function tidyEnd(line: Spot[], others: Road[], reach: number): Spot[] {
  const [before, end] = line.slice(-2) as [Spot, Spot]
  const nearby = others.filter((road) => isNear(boxOf(road.line), end, reach))
  const lines = nearby.map((road) => road.line)
  const ahead = between(before, end, 1 + reach / distance(before, end))
  const [next] = meetings(end, ahead, lines)
  if (next !== undefined) return [...line, between(end, ahead, next)]
  const trimmed = withoutStub(line, lines, reach)
  if (trimmed) return trimmed
  const nearest = nearestRoad(end, nearby)
  const turnsBack =
    !nearest || (end.x - before.x) * (nearest.spot.x - end.x) + (end.y - before.y) * (nearest.spot.y - end.y) < 0
  return turnsBack || nearest.away > reach ? line : [...line, nearest.spot]
}

function tidyEnds(roads: Road[]) {
  for (const road of roads) {
    const others = roads.filter((other) => other !== road)
    const reach = road.kind === 'bridge' ? BRIDGE_REACH : REACH
    road.line = tidyEnd(road.line, others, reach)
    road.line = tidyEnd(road.line.toReversed(), others, reach).reverse()
  }
}

/** A further lane between two neighbours that run from west to east, so that blocks are as narrow as in life. */
function halfway(line: Spot[], next: Spot[] | undefined): Spot[] | undefined {
  const [start, end] = [line[0]!, line.at(-1)!]
  if (!next || Math.abs(end.x - start.x) < Math.abs(end.y - start.y)) return undefined
  const middle = line[Math.floor(line.length / 2)]!
  const beside = nearestOnLine(next, middle)
  if (beside.away < 60 || beside.away > 140) return undefined
  return line.map(({ x, y }) => ({ x: x + (beside.spot.x - middle.x) / 2, y: y + (beside.spot.y - middle.y) / 2 }))
}

function roadLines(kind: string, drawn: Spot[][]): Spot[][] {
  if (kind !== 'lane') return drawn.map((line) => smooth(line))
  return [...drawn, ...drawn.flatMap((line, index) => [halfway(line, drawn[index + 1]) ?? []])].filter(
    (line) => line.length > 0,
  )
}

function nameRoads(roads: Road[]) {
  const larger = roads.filter((road) => road.kind !== 'lane')
  for (const { at, ...name } of streetNames) {
    const nearest = nearestRoad(toSpot(at as LngLat), larger)
    if (nearest && nearest.away < BESIDE) nearest.road.name = name
  }
}

function read(): Outline {
  const { features } = JSON.parse(source) as { features: Feature[] }
  const outline: Outline = { areas: [], roads: [], runway: [], districts: [] }
  for (const { properties, geometry } of features) {
    const { kind, hant, en } = properties
    const lines = geometry.coordinates as LngLat[][]
    if (AREAS.includes(kind)) {
      const ring = lines[0]!.map(([lng, lat]) => toSpot([lng, lat > NORTH_END ? lat + 1 : lat]))
      outline.areas.push({ kind: kind as AreaKind, ring: smooth(ring, true) })
    }
    if (ROADS.includes(kind)) {
      const drawn = lines.map((line) => line.map(toSpot)).filter((line) => lengthOf(line) > 0)
      outline.roads.push(...roadLines(kind, drawn).map((line) => ({ kind: kind as RoadKind, line })))
    }
    if (kind === 'runway') outline.runway = lines[0]!.map(toSpot)
    if (hant && en && DISTRICTS.includes(hant))
      outline.districts.push({ name: { hant, en }, spot: toSpot(geometry.coordinates as LngLat) })
  }
  tidyEnds(outline.roads)
  nameRoads(outline.roads)
  return outline
}

let outline: Outline | undefined
export const cityOutline = (): Outline => (outline ??= read())
