import { fitting, project } from '@/map/mercator'
import type { Padding, Point } from '@/map/types'

/** The px of the map that lie under the card. All lengths here are in px. */
export const UNDER_CARD = 100
/**
 * The room above the road, for the back button and a callout, and the room below it, for the floating advert and the
 * tip.
 */
const ABOVE = 130
const BELOW = UNDER_CARD + 100
const LEAST_SIDE = 30
const CLOSEST = 17
/** The distances from a marker's middle to its edge, and to the far edge of a callout with two lines. */
const RIM = 16
const REACH = 74
const TIP = { width: 240, height: 34, margin: 16 }

/** An end of the ride, with the width of its callout. */
export type End = { point: Point; width: number }
type Size = { width: number; height: number }
type Box = { x: number; width: number; top: number; bottom: number }

export type Layout = {
  middle: Point
  scale: number
  /** The end whose callout hangs below its marker, because the other callout would hide it. */
  hanging?: End
  tipTop: number
}

const overlap = (one: Box, other: Box) =>
  Math.abs(one.x - other.x) < (one.width + other.width) / 2 && one.top < other.bottom && other.top < one.bottom

/**
 * Finds the part of the map that shows the whole road, with no callout cut off or hidden. `covered` is the height of
 * the phone's own bar at the map's top, and `bar` that of a notice under the back button.
 */
export function layOut(ends: End[], road: readonly Point[], size: Size, { covered = 0, bar = 0 } = {}): Layout {
  const points = [...ends.map(({ point }) => point), ...road]
  const longitudes = points.map(({ longitude }) => longitude)
  const [west, east] = [Math.min(...longitudes), Math.max(...longitudes)]
  /**
   * The room that the callouts need at one side of the map. A callout counts for the side to which its end is nearer.
   */
  const side = (isWest: boolean) =>
    Math.max(
      LEAST_SIDE,
      ...ends.filter(({ point }) => point.longitude < (west + east) / 2 === isWest).map(({ width }) => width / 2 + 8),
    )
  const padding: Padding = { top: covered + bar + ABOVE, right: side(false), bottom: BELOW, left: side(true) }
  const { middle, scale } = fitting(points, size, padding, CLOSEST)

  const origin = project(middle, scale)
  function boxOf({ point, width }: End, hangs = false): Box {
    const { x, y } = project(point, scale)
    const level = y - origin.y + size.height / 2
    return { x: x - origin.x, width, top: level - (hangs ? RIM : REACH), bottom: level + (hangs ? REACH : RIM) }
  }

  const [southern, northern] = [...ends].sort((one, other) => one.point.latitude - other.point.latitude)
  const hanging = southern && northern && overlap(boxOf(southern), boxOf(northern)) ? southern : undefined

  const isFree = (top: number) =>
    !ends.some((end) => overlap({ x: 0, width: TIP.width, top, bottom: top + TIP.height }, boxOf(end, end === hanging)))
  // The tip stands in the middle, or above the card if that is taken, or else over everything.
  const places = [size.height / 2 - 12, size.height - UNDER_CARD - TIP.height - TIP.margin]
  const tipTop = places.find(isFree) ?? covered + TIP.margin
  return { middle, scale, hanging, tipTop }
}
