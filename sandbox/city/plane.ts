/** Longitude first, as in the city's data. */
export type LngLat = [number, number]

/** Macau is small enough to be flat: metres east and north of a point in its middle. */
const MIDDLE: LngLat = [113.555, 22.17]
const METRES_NORTH = 110_750
const METRES_EAST = 111_320 * Math.cos((MIDDLE[1] * Math.PI) / 180)

export type Spot = { x: number; y: number }

export const toSpot = ([lng, lat]: LngLat): Spot => ({
  x: (lng - MIDDLE[0]) * METRES_EAST,
  y: (lat - MIDDLE[1]) * METRES_NORTH,
})
export const toLngLat = ({ x, y }: Spot): LngLat => [x / METRES_EAST + MIDDLE[0], y / METRES_NORTH + MIDDLE[1]]

export const distance = (a: Spot, b: Spot) => Math.hypot(b.x - a.x, b.y - a.y)

export const between = (a: Spot, b: Spot, share: number): Spot => ({
  x: a.x + (b.x - a.x) * share,
  y: a.y + (b.y - a.y) * share,
})

/** The place on a line, the number of the line's points before it, and its distance in metres. */
export type PlaceOnLine = { spot: Spot; behind: number; away: number }

function nearestOn(a: Spot, b: Spot, spot: Spot): Spot {
  const squared = (b.x - a.x) ** 2 + (b.y - a.y) ** 2
  if (squared === 0) return a
  const share = ((spot.x - a.x) * (b.x - a.x) + (spot.y - a.y) * (b.y - a.y)) / squared
  return between(a, b, Math.min(1, Math.max(0, share)))
}

/** The place on a line that is nearest to a spot. */
export function nearestOnLine(line: readonly Spot[], spot: Spot): PlaceOnLine {
  let nearest: PlaceOnLine = { spot: line[0]!, behind: 1, away: Infinity }
  for (let behind = 1; behind < line.length; behind++) {
    const place = nearestOn(line[behind - 1]!, line[behind]!, spot)
    const away = distance(place, spot)
    if (away < nearest.away) nearest = { spot: place, behind, away }
  }
  return nearest
}

export function lengthOf(line: readonly Spot[]): number {
  let length = 0
  for (let i = 1; i < line.length; i++) length += distance(line[i - 1]!, line[i]!)
  return length
}

/** The distance by which a line that ends on another one may miss it. */
const ROUNDING = 1e-6

/** The point where the way from a to b crosses the one from c to d, as a share of the first way. */
function crossing(a: Spot, b: Spot, c: Spot, d: Spot): number | undefined {
  if (Math.max(a.x, b.x) < Math.min(c.x, d.x) || Math.max(c.x, d.x) < Math.min(a.x, b.x)) return undefined
  if (Math.max(a.y, b.y) < Math.min(c.y, d.y) || Math.max(c.y, d.y) < Math.min(a.y, b.y)) return undefined
  const turn = (b.x - a.x) * (d.y - c.y) - (b.y - a.y) * (d.x - c.x)
  if (turn === 0) return undefined
  const onFirst = ((c.x - a.x) * (d.y - c.y) - (c.y - a.y) * (d.x - c.x)) / turn
  const onSecond = ((c.x - a.x) * (b.y - a.y) - (c.y - a.y) * (b.x - a.x)) / turn
  const isWithin = (share: number) => share >= -ROUNDING && share <= 1 + ROUNDING
  return isWithin(onFirst) && isWithin(onSecond) ? onFirst : undefined
}

/** The points where the way from a to b meets any of the lines, as shares of the way, in order. */
export function meetings(a: Spot, b: Spot, lines: readonly (readonly Spot[])[]): number[] {
  const found: number[] = []
  const box = boxOf([a, b])
  for (const line of lines) {
    if (!touches(boxOf(line), box)) continue
    for (let i = 1; i < line.length; i++) {
      const share = crossing(a, b, line[i - 1]!, line[i]!)
      if (share !== undefined) found.push(share)
    }
  }
  return found.sort((one, other) => one - other)
}

export type Box = { left: number; right: number; bottom: number; top: number }
const boxes = new WeakMap<readonly Spot[], Box>()

/** The smallest box around a line. It is remembered, so never change a line in place. */
export function boxOf(line: readonly Spot[]): Box {
  const known = boxes.get(line)
  if (known) return known
  const box = { left: Infinity, right: -Infinity, bottom: Infinity, top: -Infinity }
  for (const { x, y } of line) {
    box.left = Math.min(box.left, x)
    box.right = Math.max(box.right, x)
    box.bottom = Math.min(box.bottom, y)
    box.top = Math.max(box.top, y)
  }
  boxes.set(line, box)
  return box
}

export const touches = (a: Box, b: Box) =>
  a.left <= b.right && b.left <= a.right && a.bottom <= b.top && b.bottom <= a.top

/** Whether a box comes within so many metres of a spot. */
export const isNear = (box: Box, { x, y }: Spot, reach: number) =>
  box.left - reach <= x && x <= box.right + reach && box.bottom - reach <= y && y <= box.top + reach
