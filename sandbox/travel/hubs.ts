import type { TrafficHub } from '../../src/common/api/dispatch'
import type { Calls } from '../business'
import { PLACES } from '../city/places'
import { ok } from '../reply'

const HUBS = ['關閘廣場', '青茂口岸', '港珠澳大橋澳門口岸', '外港客運碼頭', '氹仔客運碼頭', '澳門國際機場']

/** Airport, terminals and border crossings. The dispatch system knows their names in one language. */
function hubs(): TrafficHub[] {
  const places = Object.values(PLACES).flat()
  return HUBS.map((name) => {
    const [, , longitude, latitude] = places.find(([hant]) => hant === name)!
    return { name, longitude: longitude.toFixed(6), latitude: latitude.toFixed(6) }
  })
}

export const hubCalls: Calls = (api) => {
  api.get('/prod-api/app/orvexa/trafficHubListSearch', (context) => ok(context, hubs()))
}
