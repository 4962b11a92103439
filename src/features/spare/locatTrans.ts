type Coordinate = number | string
export type Point = { latitude: Coordinate; longitude: Coordinate }
type MaybePoint = { latitude?: Coordinate | null; longitude?: Coordinate | null } | null | undefined

const EARTH_CIRCUMFERENCE = 2 * Math.PI * 6_378_137
const METRES_PER_DEGREE = 111_000
const TILE_SIZE = 256
const [FURTHEST, NEAREST, WHEN_UNKNOWN] = [5, 20, 12]

const toRadians = (degrees: number) => (degrees * Math.PI) / 180
const toDegrees = (radians: number) => (radians * 180) / Math.PI
const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0)
const lowest = (numbers: number[]) => numbers.reduce((low, number) => Math.min(low, number), Infinity)
const highest = (numbers: number[]) => numbers.reduce((high, number) => Math.max(high, number), -Infinity)

/** The middle of the points on the globe. It is also right for points on both sides of the 180th meridian. */
export function getCenterWithAntiMeridian(points: readonly Point[]): { longitude: number; latitude: number } {
  const angles = points.map((point) => ({
    latitude: toRadians(Number(point.latitude)),
    longitude: toRadians(Number(point.longitude)),
  }))
  const x = sum(angles.map(({ latitude, longitude }) => Math.cos(latitude) * Math.cos(longitude))) / points.length
  const y = sum(angles.map(({ latitude, longitude }) => Math.cos(latitude) * Math.sin(longitude))) / points.length
  const z = sum(angles.map(({ latitude }) => Math.sin(latitude))) / points.length
  return { longitude: toDegrees(Math.atan2(y, x)), latitude: toDegrees(Math.atan2(z, Math.hypot(x, y))) }
}

type Fitting = {
  centralPoint?: readonly [latitude: Coordinate, longitude: Coordinate]
  otherPoint?: readonly MaybePoint[]
}
type Size = { width?: number; height?: number }

/** The map's scale at which the points fill the container. A larger divisor brings the map nearer. */
export function scaleMapToPoints(
  input: Fitting | null | undefined,
  size: Size | null | undefined,
  spreadDivisor = 2.2,
  decimals = 6,
): number {
  if (!input?.centralPoint || !input.otherPoint) {
    console.error('参数错误：需要提供 centralPoint 和 otherPoint')
    return WHEN_UNKNOWN
  }
  if (!size?.width || !size.height) {
    console.error('需要提供地图容器尺寸')
    return WHEN_UNKNOWN
  }
  const others = input.otherPoint.map((point) => [point?.latitude, point?.longitude])
  const points = [input.centralPoint, ...others]
    .map(
      ([latitude, longitude]) => [Number.parseFloat(String(latitude)), Number.parseFloat(String(longitude))] as const,
    )
    .filter((point) => !point.some(Number.isNaN))
  const latitudes = points.map(([latitude]) => latitude)
  const longitudes = points.map(([, longitude]) => longitude)
  const [north, south] = [highest(latitudes), lowest(latitudes)]
  const parallel = Math.cos(toRadians((north + south) / 2))
  const high = METRES_PER_DEGREE * (north - south)
  const wide = METRES_PER_DEGREE * (highest(longitudes) - lowest(longitudes)) * parallel
  const aspect = size.width / size.height
  const viewHeight = (wide / high > aspect ? wide / aspect : high) / spreadDivisor
  const metresPerPixel = Math.max(viewHeight * aspect, viewHeight) / Math.min(size.width, size.height)
  const zoom = Math.log2((EARTH_CIRCUMFERENCE * parallel) / (TILE_SIZE * metresPerPixel)) - 0.5
  const scale = 10 ** decimals
  return Math.round(Math.min(NEAREST, Math.max(FURTHEST, zoom)) * scale) / scale
}
