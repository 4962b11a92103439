import type { Pixel } from '../../src/map/types'
import type { LocaleCode } from '../../src/platform/locales'
import { type Label, labelsAt, textWidth, toPixel } from './labels'
import { type AreaKind, type RoadKind, cityOutline } from './outline'
import { type Spot, between } from './plane'

/** Twice as wide as usual, so that a phone's screen needs six tiles and not fifteen. */
export const TILE_SIZE = 512
/** Each tile shows one pixel more than its field, so that no gap opens between two tiles. */
const SHOWN = TILE_SIZE + 1
/** Lines that lie within these pixels outside a tile can still reach into it. */
const MARGIN = 40

const SEA = '#D5E4EB'
const AREAS: Record<AreaKind, string> = { around: '#ECEEEC', land: '#ECEEEC', water: SEA, green: '#DDE9DA' }
const EDGE = '#DFE2E0'
const TEXT = '#747B80'
/** The roads in the order in which they are drawn, each from its scale on. Widths are pixels at scale 17. */
const ROADS: { kind: RoadKind; width: number; from: number; color: string }[] = [
  { kind: 'lane', width: 4, from: 15, color: '#F9FAF9' },
  { kind: 'street', width: 9, from: 13, color: '#FFFFFF' },
  { kind: 'road', width: 12, from: 10, color: '#FFFFFF' },
  { kind: 'bridge', width: 12, from: 10, color: '#FFFFFF' },
]
const FONTS: Record<LocaleCode, string> = {
  'zh-Hant': "'PingFang TC','Noto Sans TC','Noto Sans CJK TC','Microsoft JhengHei',sans-serif",
  'zh-Hans': "'PingFang SC','Noto Sans SC','Noto Sans CJK SC','Microsoft YaHei',sans-serif",
  en: 'system-ui,sans-serif',
}

const short = (value: number) => String(Math.round(value * 10) / 10)
const escape = (text: string) => text.replace(/[&<>]/g, (letter) => `&#${letter.charCodeAt(0)};`)

/** The city's lines in pixels of the smallest world map, calculated once for all scales. */
const projected = new WeakMap<Spot[], Pixel[]>()
function pixelsOf(line: Spot[]): Pixel[] {
  const pixels = projected.get(line) ?? line.map((spot) => toPixel(spot, 0))
  projected.set(line, pixels)
  return pixels
}

/** Whether a line misses the tile, because both its ends lie beyond the same side. */
function isMissed(a: Pixel, b: Pixel): boolean {
  const [low, high] = [-MARGIN, SHOWN + MARGIN]
  return Math.max(a.x, b.x) < low || Math.min(a.x, b.x) > high || Math.max(a.y, b.y) < low || Math.min(a.y, b.y) > high
}

/** The pieces of a line that can be seen. */
function linePath(points: Pixel[]): string {
  let path = ''
  let isDrawing = false
  points.slice(1).forEach((to, index) => {
    const from = points[index]!
    if (!isMissed(from, to))
      path += `${isDrawing ? '' : `M${short(from.x)} ${short(from.y)}`}L${short(to.x)} ${short(to.y)}`
    isDrawing = !isMissed(from, to)
  })
  return path
}

/**
 * The part of a ring on one side of a limit. SVG cuts areas at the tile's edge by itself, but a tile would then weigh
 * 100 kB, not 3.
 */
function cut(ring: Pixel[], axis: 'x' | 'y', limit: number, side: 1 | -1): Pixel[] {
  const isKept = (point: Pixel) => (point[axis] - limit) * side <= 0
  return ring.flatMap((to, index) => {
    const from = ring.at(index - 1)!
    const kept = isKept(to) ? [to] : []
    if (isKept(from) === isKept(to)) return kept
    return [between(from, to, (limit - from[axis]) / (to[axis] - from[axis])), ...kept]
  })
}

function areaPath(ring: Pixel[]): string {
  const [low, high] = [-MARGIN, SHOWN + MARGIN]
  const seen = cut(cut(cut(cut(ring, 'x', low, -1), 'x', high, 1), 'y', low, -1), 'y', high, 1)
  return seen.length ? `M${seen.map(({ x, y }) => `${short(x)} ${short(y)}`).join('L')}Z` : ''
}

function label({ x, y, text, angle, size, isDistrict }: Label): string {
  const turn = angle ? ` transform="rotate(${short(angle)} ${short(x)} ${short(y)})"` : ''
  const style = isDistrict ? ' font-weight="bold" letter-spacing="2"' : ''
  return `<text x="${short(x)}" y="${short(y + size * 0.36)}" font-size="${size}"${style}${turn}>${escape(text)}</text>`
}

type Path = { color: string; width: number; d: string }

const area = (color: string, d: string) => d && `<path fill="${color}" d="${d}"/>`
const stroke = ({ color, width, d }: Path) => d && `<path stroke="${color}" stroke-width="${short(width)}" d="${d}"/>`

/** One field of the city's map. `column` and `row` count the tiles of the world at a scale. */
export function drawTile(language: LocaleCode, scale: number, column: number, row: number): string {
  const { areas, roads, runway } = cityOutline()
  const [left, top] = [column * TILE_SIZE, row * TILE_SIZE]
  const inTile = (line: Spot[]) =>
    pixelsOf(line).map(({ x, y }) => ({ x: x * 2 ** scale - left, y: y * 2 ** scale - top }))

  const paths = ROADS.filter(({ from }) => scale >= from).map(({ kind, color, width }) => ({
    kind,
    color,
    width: Math.max(1, width * 1.55 ** (scale - 17)),
    d: roads.map((road) => (road.kind === kind ? linePath(inTile(road.line)) : '')).join(''),
  }))
  const lanes = paths.filter(({ kind }) => kind === 'lane')
  const larger = paths.filter(({ kind }) => kind !== 'lane')
  const edges = larger.map((path) => ({ ...path, color: EDGE, width: path.width + 2 }))
  const strip = { color: EDGE, width: 40 * 2 ** (scale - 17), d: linePath(inTile(runway)) }

  const names = labelsAt(language, scale)
    .map((name) => ({ ...name, x: name.x - left, y: name.y - top }))
    .filter((name) => {
      const reach = textWidth(name) / 2 + name.size
      return name.x > -reach && name.y > -reach && name.x < SHOWN + reach && name.y < SHOWN + reach
    })

  return [
    `<svg xmlns="http://www.w3.org/2000/svg" width="${SHOWN}" height="${SHOWN}" viewBox="0 0 ${SHOWN} ${SHOWN}">`,
    `<rect width="100%" height="100%" fill="${SEA}"/>`,
    ...areas.map(({ kind, ring }) => area(AREAS[kind], areaPath(inTile(ring)))),
    '<g fill="none" stroke-linejoin="round" stroke-linecap="round">',
    ...[strip, ...lanes, ...edges, ...larger].map(stroke),
    `</g><g xml:lang="${language}" font-family="${FONTS[language]}" text-anchor="middle" fill="${TEXT}"`,
    ' stroke="#FFFFFF" stroke-opacity=".85" stroke-width="3" stroke-linejoin="round" paint-order="stroke">',
    ...names.map(label),
    '</g></svg>',
  ].join('')
}
