/*
 * Answers AMap's requests for the address of a point, search tips and a driving route from the
 * city's own places and streets. Each handler runs inside `answering`, which first checks the key
 * and then wraps the result in AMap's status fields. A handler returns undefined if it can't read
 * a point in the query, which becomes INVALID_PARAMS. The list of used-up keys is shared with the
 * Tencent calls.
 */
import type { Context } from 'hono'
import type { Calls } from '../business'
import {
  type Address,
  addressesAround,
  distanceTo,
  findAddresses,
  isInMacau,
  isMacauRegion,
  streetOf,
} from '../city/addresses'
import type { Name } from '../city/outline'
import { MACAU, REGIONS, ZHUHAI } from '../city/places'
import type { LngLat } from '../city/plane'
import { lengthOfRoute, nearestRoad, route } from '../city/streets'
import { spentMapKeys } from './keys'

const CITY = { hant: '澳門', en: 'Macau' }
const MOST_TIPS = 10
/** The speed through the city's traffic, in metres a second. */
const SPEED = 7
/**
 * Counts the stretches between points, so a full step holds 13 points.
 */
const POINTS_A_STEP = 12
/** A point that is so many metres from every road lies outside the map. */
const OUTSIDE = 3000
const NO_ROAD = { status: '0', info: 'NO_ROADS_NEARBY', infocode: '20801' }

const wordIn = (context: Context) => (name: Name) => (context.req.query('language') === 'en' ? name.en : name.hant)
const textOf = ([longitude, latitude]: LngLat) => `${longitude.toFixed(6)},${latitude.toFixed(6)}`

/**
 * A missing text yields a single number and so no point, while '0,0' is a valid one.
 */
function pointOf(text = ''): LngLat | undefined {
  const [longitude, latitude] = text.split(',').map(Number)
  return Number.isFinite(longitude) && Number.isFinite(latitude) ? [longitude!, latitude!] : undefined
}

/** The service gives an empty list for a text that it doesn't know. */
function streetNameOf(address: Address, say: (name: Name) => string) {
  const street = streetOf(address)
  return street ? say(street) : []
}

function geocode(context: Context) {
  const point = pointOf(context.req.query('location'))
  if (!point) return undefined
  const say = wordIn(context)
  const found = addressesAround(point)
  // The `!` relies on addressesAround finding at least one address for any point, even at sea.
  const { region } = found[0]!
  const province = say(isInMacau(found[0]!) ? MACAU : ZHUHAI)
  const pois = found.map((address) => ({
    id: address.id,
    name: say(address.name),
    type: address.type,
    address: streetNameOf(address, say),
    distance: distanceTo(point, address).toFixed(3),
    location: textOf(address.point),
  }))
  // The islands belong to no city.
  const city = region.adcode < REGIONS.taipa.adcode && isInMacau(found[0]!) ? say(CITY) : []
  const addressComponent = { province, city, district: say(region.name), adcode: region.adcode }
  return { regeocode: { formatted_address: `${province}${say(region.name)}${pois[0]!.name}`, addressComponent, pois } }
}

function inputTips(context: Context) {
  const { keywords = '', city } = context.req.query()
  const say = wordIn(context)
  // Keeps places on the same side of the border as the region asked for. Without `city`, both
  // sides stay.
  const places = findAddresses(keywords).filter((address) => !city || isInMacau(address) === isMacauRegion(city))
  // Every name includes the empty string, so without the check on `keywords` an empty search would
  // list all regions.
  const regions = Object.values(REGIONS).filter(({ name }) => keywords && say(name).includes(keywords))
  // Regions come first, so the cut to ten tips drops places before it drops regions.
  const tips = [
    // Regions are found too, but have no position.
    ...regions.map(({ name, adcode }) => ({
      id: [],
      name: say(name),
      district: say(MACAU),
      adcode,
      location: [],
      address: [],
      city: [],
    })),
    ...places.map((address) => ({
      id: address.id,
      name: say(address.name),
      district: `${say(isInMacau(address) ? MACAU : ZHUHAI)}${say(address.region.name)}`,
      adcode: address.region.adcode,
      location: textOf(address.point),
      address: streetNameOf(address, say),
      city: [],
    })),
  ].slice(0, MOST_TIPS)
  return { count: String(tips.length), tips }
}

function driving(context: Context) {
  const [origin, destination] = [pointOf(context.req.query('origin')), pointOf(context.req.query('destination'))]
  if (!origin || !destination) return undefined
  // NO_ROAD has status fields of its own, which replace the OK ones in `answering`.
  if ([origin, destination].some((point) => nearestRoad(point).distance > OUTSIDE)) return NO_ROAD
  const line = route(origin, destination)
  const steps = []
  // Each step begins at the point where the last one ended, so the drawn line has no gaps. A line
  // of 26 points gives the steps 0–12, 12–24 and 24–25. The test for 0 keeps one step for a line
  // of a single point.
  for (let start = 0; start === 0 || start < line.length - 1; start += POINTS_A_STEP) {
    const part = line.slice(start, start + POINTS_A_STEP + 1)
    steps.push({ distance: lengthOfRoute(part).toFixed(0), polyline: part.map(textOf).join(';') })
  }
  // Measured over the whole line, so the rounding of the steps doesn't add up. 4200 metres at 7
  // metres a second give 600 seconds.
  const metres = lengthOfRoute(line)
  return {
    count: '1',
    route: { paths: [{ distance: metres.toFixed(0), duration: (metres / SPEED).toFixed(0), steps }] },
  }
}

/**
 * `found` is spread last so that a handler can override the status. Refusals too are sent as
 * ordinary JSON replies, with the error in `infocode`.
 */
const answering = (answer: (context: Context) => object | undefined) => (context: Context) => {
  const { key } = context.req.query()
  if (!key) return context.json({ status: '0', info: 'INVALID_USER_KEY', infocode: '10001' })
  if (spentMapKeys().includes(key))
    return context.json({ status: '0', info: 'DAILY_QUERY_OVER_LIMIT', infocode: '10003' })
  const found = answer(context)
  return context.json(
    found
      ? { status: '1', info: 'OK', infocode: '10000', ...found }
      : { status: '0', info: 'INVALID_PARAMS', infocode: '20000' },
  )
}

/** AMap, which knows Macau and a little of Zhuhai. */
export const amapCalls: Calls = (api) => {
  api.get('/amap-api/v3/geocode/regeo', answering(geocode))
  api.get('/amap-api/v3/assistant/inputtips', answering(inputTips))
  api.get('/amap-api/v3/direction/driving', answering(driving))
}
