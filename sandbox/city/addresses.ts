import { Converter } from 'opencc-js/t2cn'
import { type Name, cityOutline } from './outline'
import { PLACES, PLACE_KINDS, REGIONS } from './places'
import { type LngLat, distance, toLngLat, toSpot } from './plane'
import { nearestRoad } from './streets'

type Region = keyof typeof REGIONS
export type Address = { id: string; name: Name; region: (typeof REGIONS)[Region]; type: string; point: LngLat }

/** Metres. */
const STREET_WITHIN = 200
const NEIGHBOURS_WITHIN = 500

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

/** The street of an address, if it has a name. */
export function streetOf({ point }: Address): Name | undefined {
  const road = nearestRoad(point)
  return road.distance < STREET_WITHIN ? road.name : undefined
}

/** Three to five places, the nearest first. The map service knows no others, so the nearest may be some houses away. */
export const addressesAround = (point: LngLat): Address[] =>
  nearestPlaces(point).filter(
    (place, index) => index < 3 || (index < 5 && apart(place.point, point) < NEIGHBOURS_WITHIN),
  )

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
