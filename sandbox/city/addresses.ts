import { Converter } from 'opencc-js/t2cn'
import { type Name, cityOutline } from './outline'
import { PLACES, PLACE_KINDS, REGIONS } from './places'
import { type LngLat, distance, toLngLat, toSpot } from './plane'
import { nearestRoad } from './streets'

type Region = keyof typeof REGIONS
export type Address = { id: string; name: Name; region: (typeof REGIONS)[Region]; type: string; point: LngLat }

/** Metres. */
const STREET_WITHIN = 200
const ROADSIDE_WITHIN = 250
const NEIGHBOURS_WITHIN = 500
const METRES_A_HOUSE = 12

const apart = (one: LngLat, other: LngLat) => distance(toSpot(one), toSpot(other))
const byDistanceTo = (point: LngLat) => (one: Address, other: Address) =>
  apart(one.point, point) - apart(other.point, point)

function readPlaces(): Address[] {
  const entries = Object.entries(PLACES).flatMap(([region, list]) =>
    list.map((entry) => ({ region: REGIONS[region as Region], entry })),
  )
  return entries.map(({ region, entry: [hant, en, longitude, latitude, kind] }, index) => ({
    id: `P${1000 + index}`,
    name: { hant, en },
    region,
    type: PLACE_KINDS[kind],
    point: [longitude, latitude],
  }))
}

let places: Address[] | undefined
const allPlaces = () => (places ??= readPlaces())
const nearestPlaces = (point: LngLat) => allPlaces().toSorted(byDistanceTo(point))

function readStreets(): Address[] {
  const named = cityOutline().roads.filter((road) => road.name)
  return named.map(({ name, line }, index) => {
    const point = toLngLat(line[line.length >> 1]!)
    return {
      id: `R${1000 + index}`,
      name: name!,
      region: nearestPlaces(point)[0]!.region,
      type: PLACE_KINDS.address,
      point,
    }
  })
}

let streets: Address[] | undefined
const allStreets = () => (streets ??= readStreets())

/** The house number on a street that has a name, or else the roadside by the nearest place. */
function roadside(point: LngLat, neighbour: Address): Address | undefined {
  const road = nearestRoad(point)
  if (road.distance > ROADSIDE_WITHIN || apart(neighbour.point, point) > NEIGHBOURS_WITHIN) return undefined
  const { x, y } = toSpot(road.point)
  const number = 1 + Math.round((Math.abs(x) + Math.abs(y)) / METRES_A_HOUSE)
  const isBridge = road.name?.hant.endsWith('橋')
  const house = road.name && { hant: `${road.name.hant}${number}號`, en: `${number} ${road.name.en}` }
  const beside = { hant: `${neighbour.name.hant}旁`, en: `Next to ${neighbour.name.en}` }
  const name = (isBridge ? road.name : house) ?? beside
  return {
    id: `D${Math.round(x)}.${Math.round(y)}`,
    name,
    region: neighbour.region,
    type: PLACE_KINDS.address,
    point: road.point,
  }
}

/** The street of an address, if it has a name. */
export function streetOf({ point }: Address): Name | undefined {
  const road = nearestRoad(point)
  return road.distance < STREET_WITHIN ? road.name : undefined
}

/** Three to five addresses, the nearest first. */
export function addressesAround(point: LngLat): Address[] {
  const near = nearestPlaces(point)
  const house = roadside(point, near[0]!)
  const known = near.slice(0, 4).filter((place, index) => index < 3 || apart(place.point, point) < NEIGHBOURS_WITHIN)
  return (house ? [house, ...known] : known).sort(byDistanceTo(point))
}

export const isInMacau = (address: Address) => address.region.adcode.startsWith('82')
/** Whether a region, given by code or name, is Macau. */
export const isMacauRegion = (region: string) => /^82|澳[門门]|macau/i.test(region)

export const distanceTo = (point: LngLat, address: Address) => apart(point, address.point)

const toSimplified = Converter({ from: 'hk', to: 'cn' })
/** Makes texts comparable: any script, any case, with or without accents. */
const plain = (text: string) => toSimplified(text).toLowerCase().normalize('NFD').replace(/\p{M}/gu, '').trim()

/** Splits a keyword into words. Each Chinese character is one, so that 氹仔碼頭 finds 氹仔客運碼頭. */
const wordsOf = (keyword: string) => plain(keyword).match(/\p{Script=Han}|[^\p{Script=Han}\s]+/gu) ?? []

/**
 * How badly a name fits: the distance between the words in it, then their distance from its beginning. Infinity if it
 * doesn't hold them in this order.
 */
function farness(name: string, words: string[]): number {
  const text = plain(name)
  const start = text.indexOf(words[0]!)
  let end = start
  for (const word of words) {
    const place = text.indexOf(word, end)
    if (place < 0) return Infinity
    end = place + word.length
  }
  return 1000 * (end - start) + start
}

/** Addresses whose name contains the keyword, the best fit first. */
export function findAddresses(keyword: string): Address[] {
  const words = wordsOf(keyword)
  if (words.length === 0) return []
  return [...allPlaces(), ...allStreets()]
    .map((address) => ({ address, far: Math.min(farness(address.name.hant, words), farness(address.name.en, words)) }))
    .filter(({ far }) => far < Infinity)
    .sort((one, other) => one.far - other.far)
    .map(({ address }) => address)
}
