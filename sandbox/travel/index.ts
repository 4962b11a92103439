import type { Context } from 'hono'
import type { EmptyVehicleResult } from '../../src/common/api/taxi'
import type { Business, Calls } from '../business'
import { type Address, addressesAround, isInMacau } from '../city/addresses'
import { REGIONS } from '../city/places'
import type { LngLat } from '../city/plane'
import { nearestRoad } from '../city/streets'
import { now } from '../clock'
import { ok } from '../reply'
import { aheadCalls, aheadSwitches } from './ahead'
import { bookingCalls, groupAccount } from './booking'
import { flightCalls } from './flights'
import { hubCalls } from './hubs'
import { addressLabels, forbiddenAreas, limitAreas, pickupPoints } from './pickup'
import { stopSwitches } from './stops'
import { taxisAround } from './taxis'

/** The regions with areas: all areas lie in one part of the city. Places from a search carry the code of all Macau. */
const AREA_CODES = [REGIONS.se.adcode, '820000']
/** The distance in metres within which a place counts as on the road. */
const ON_THE_ROAD = 30

const inItsRegion = (context: Context, areas: object[]) =>
  ok(context, AREA_CODES.includes(context.req.param('adCode') ?? '') ? areas : [])

/** A better place for a pick-up on a bridge, where nobody can board: the nearest one on land. */
function betterPlace(point: LngLat, places: Address[]): Address | undefined {
  const { name, distance } = nearestRoad(point)
  const isOnBridge = name?.hant.endsWith('橋') && distance < ON_THE_ROAD
  return isOnBridge ? places[0] : undefined
}

function emptyTaxis(point: LngLat): EmptyVehicleResult {
  const places = addressesAround(point)
  const scope = isInMacau(places[0]!)
  const better = scope ? betterPlace(point, places) : undefined
  const [lon, lat] = better?.point ?? point
  const taxis = scope ? taxisAround([lon, lat], now()) : []
  return {
    scope,
    reseatGps: better !== undefined,
    address: better?.name.hant ?? '',
    adCode: better?.region.adcode ?? '',
    lat,
    lon,
    carCount: taxis.length,
    carList: taxis.map(({ color, direction, point: [carLon, carLat] }) => ({
      vehicleColor: color,
      lat: carLat,
      lon: carLon,
      direction,
    })),
  }
}

/** The calls of the taxi map: where the service runs, where taxis may stop, and which taxis are free. */
const calls: Calls = (api) => {
  api.get('/prod-api/app/sysAdmin/getDeployedAdminList', (context) =>
    ok(
      context,
      Object.values(REGIONS)
        .filter(({ adcode }) => adcode.startsWith('82'))
        .map(({ adcode }) => ({ adminCode: adcode })),
    ),
  )
  api.get('/prod-api/app/sysArea/list/:adCode/Forbid_Area', (context) => inItsRegion(context, forbiddenAreas))
  api.get('/prod-api/app/sysArea/list/:adCode/GetOnLimit_Area', (context) => inItsRegion(context, limitAreas))
  api.get('/prod-api/app/sysRecommend/list', (context) => {
    const { adminCode = '', areaId = '' } = context.req.query()
    return ok(context, AREA_CODES.includes(adminCode) ? pickupPoints.filter((point) => point.areaId === areaId) : [])
  })
  api.get('/prod-api/app/bizSearchAddressLabel/list', (context) => ok(context, addressLabels))

  api.get('/prod-api/app/livery/queryEmptyVehicleList', (context) => {
    const [lon, lat] = [Number(context.req.query('lon')), Number(context.req.query('lat'))]
    return ok(context, emptyTaxis([lon, lat]))
  })

  /** The way to a pick-up point in pictures, on the operator's web host. */
  api.get('/guideImg', (context) => {
    const { id } = JSON.parse(context.req.query('paramsData') ?? '{}')
    const point = pickupPoints.find((candidate) => candidate.id === id)
    if (!point) return context.notFound()
    const pictures = (point.guideTitleFileIdUrl ?? []).map(
      (address) => `<img src="${address}" alt="" style="width:100%;border-radius:12px">`,
    )
    return context.html(`<!doctype html><html lang="zh-Hant"><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1"><title>${point.addressZhTw}</title>
<body style="margin:20px;font:16px/1.6 sans-serif"><h1 style="font-size:22px">${point.addressZhTw}</h1>${pictures.join('')}<p>${point.guideContent ?? ''}</p></body></html>`)
  })
}

export default {
  title: 'Taxi map and booking',
  place: 1,
  calls: [calls, hubCalls, bookingCalls, aheadCalls, flightCalls],
  switches: [...stopSwitches, groupAccount, ...aheadSwitches],
} satisfies Business
