import { Converter } from 'opencc-js/t2cn'
import { project } from '../../src/map/mercator'
import type { Pixel } from '../../src/map/types'
import type { LocaleCode } from '../../src/platform/locales'
import { type Name, type Road, cityOutline } from './outline'
import { PLACES, type PlaceKind } from './places'
import { type Spot, toLngLat } from './plane'

/** A name on the map. x and y are the middle of its text, in pixels of the world map at the label's scale. */
export type Label = Pixel & { text: string; angle: number; size: number; isDistrict: boolean }

/** The pixels after which a road's name is repeated. */
const REPEAT = 420
/** The least distance between the middles of two lines of text. */
const ROOM = 24
const STREETS_FROM = 15
const DISTRICTS = { from: 11, to: 14 }
/** The scale from which each kind of place is named. The places that people look for most come first. */
const PLACES_FROM: Record<PlaceKind, number> = {
  sight: 15,
  transport: 16,
  park: 16,
  hospital: 16,
  school: 16,
  museum: 16,
  temple: 17,
  hotel: 17,
  sport: 17,
  office: 17,
  shop: 17,
  building: 17,
  industry: 17,
  address: 19,
}

const toSimplified = Converter({ from: 'hk', to: 'cn' })
const inLanguage: Record<LocaleCode, (name: Name) => string> = {
  'zh-Hant': (name) => name.hant,
  'zh-Hans': (name) => toSimplified(name.hant),
  en: (name) => name.en,
}
export const isLanguage = (text: string): text is LocaleCode => Object.hasOwn(inLanguage, text)

export function toPixel(spot: Spot, scale: number): Pixel {
  const [longitude, latitude] = toLngLat(spot)
  return project({ longitude, latitude }, scale)
}

const apart = (a: Pixel, b: Pixel) => Math.hypot(b.x - a.x, b.y - a.y)

export const textWidth = ({ text, size }: Pick<Label, 'text' | 'size'>) =>
  [...text].reduce((width, letter) => width + size * (letter > '\u2E7F' ? 1 : 0.52), 0)

/** Points along a text, close enough to tell whether two texts meet. */
function pointsOf(label: Label): Pixel[] {
  const half = textWidth(label) / 2
  const count = Math.max(1, Math.round((2 * half) / label.size))
  const turn = (label.angle * Math.PI) / 180
  return Array.from({ length: count }, (_, index) => {
    const along = half * ((2 * index + 1) / count - 1)
    return { x: label.x + along * Math.cos(turn), y: label.y + along * Math.sin(turn) }
  })
}

function meet(a: Label, b: Label): boolean {
  if (a.text === b.text) return apart(a, b) < REPEAT
  if (apart(a, b) > (textWidth(a) + textWidth(b)) / 2 + ROOM) return false
  return pointsOf(a).some((point) => pointsOf(b).some((other) => apart(point, other) < ROOM))
}

/** The point so many pixels along a line. */
function pointAt(line: Pixel[], along: number): Pixel {
  let left = along
  for (let i = 1; i < line.length; i++) {
    const [from, to] = [line[i - 1]!, line[i]!]
    const length = apart(from, to)
    if (left <= length && length > 0)
      return { x: from.x + ((to.x - from.x) * left) / length, y: from.y + ((to.y - from.y) * left) / length }
    left -= length
  }
  return line.at(-1)!
}

/** Writes a road's name wherever the road runs straight for the length of the text. */
function streetLabels(road: Road, text: string, scale: number): Label[] {
  const line = road.line.map((spot) => toPixel(spot, scale))
  const length = line.reduce((sum, point, index) => sum + (index ? apart(line[index - 1]!, point) : 0), 0)
  const size = 11
  const width = textWidth({ text, size }) + 12
  const labels: Label[] = []
  for (let start = 0; start + width < length; start += 40) {
    const [from, to] = [pointAt(line, start), pointAt(line, start + width)]
    if (apart(from, to) < width * 0.995) continue
    const angle = (Math.atan2(to.y - from.y, to.x - from.x) * 180) / Math.PI
    const upright = angle > 90 ? angle - 180 : angle <= -90 ? angle + 180 : angle
    labels.push({ text, x: (from.x + to.x) / 2, y: (from.y + to.y) / 2, angle: upright, size, isDistrict: false })
    start += REPEAT
  }
  return labels
}

function placeLabels(scale: number, say: (name: Name) => string): Label[] {
  return Object.values(PLACES)
    .flat()
    .filter((place) => scale >= PLACES_FROM[place[4]])
    .sort((a, b) => PLACES_FROM[a[4]] - PLACES_FROM[b[4]])
    .map(([hant, en, longitude, latitude]) => ({
      text: say({ hant, en }),
      ...project({ longitude, latitude }, scale),
      angle: 0,
      size: 12,
      isDistrict: false,
    }))
}

function districtLabels(scale: number, say: (name: Name) => string): Label[] {
  if (scale < DISTRICTS.from || scale > DISTRICTS.to) return []
  return cityOutline().districts.map(({ name, spot }) => ({
    text: say(name),
    ...toPixel(spot, scale),
    angle: 0,
    size: 14,
    isDistrict: true,
  }))
}

function draw(language: LocaleCode, scale: number): Label[] {
  const say = inLanguage[language]
  const named = scale < STREETS_FROM ? [] : cityOutline().roads.filter((road) => road.name)
  const wanted = [
    ...districtLabels(scale, say),
    ...placeLabels(scale, say),
    ...named.flatMap((road) => streetLabels(road, say(road.name!), scale)),
  ]
  const kept: Label[] = []
  for (const label of wanted) if (!kept.some((other) => meet(label, other))) kept.push(label)
  return kept
}

const drawn = new Map<string, Label[]>()

/** All names of the city at a scale; none touches another. */
export function labelsAt(language: LocaleCode, scale: number): Label[] {
  const key = `${language} ${scale}`
  const labels = drawn.get(key) ?? draw(language, scale)
  drawn.set(key, labels)
  return labels
}
