/*
 * Holds the coach stations, which the timetable turns into stops, and serves them as lists and as
 * small maps. A map is cut from a city tile drawn around the station, with a pin laid over it.
 * Stations on the Hong Kong side carry no map address.
 */
import type { CoachCity, ExpressStation } from '../../src/common/api/coach'
import { project } from '../../src/map/mercator'
import type { Calls } from '../business'
import { TILE_SIZE, drawTile } from '../city/tile'
import { picture } from '../picture'
import { ok } from '../reply'

/**
 * People get off where they get on, unless an entry of the list overrides the address.
 */
const station = (
  stationCode: string,
  cityCode: CoachCity,
  stationName: string,
  getOnAddress: string,
  lat: string,
  lon: string,
): ExpressStation => ({
  stationCode,
  stationName,
  cityCode,
  cityName: cityCode === 'MA00' ? '澳門' : '香港',
  getOnAddress,
  getOffAddress: getOnAddress,
  // The sandbox's map ends at the border.
  mapFileUrl: cityCode === 'MA00' ? `/sandbox/coach/maps/${stationCode}` : undefined,
  lat,
  lon,
})

const fileUrl = picture('coach/station')

/**
 * The order within a city is the order of travel: the timetable adds 15 minutes per place and
 * takes the first station when none is chosen. Moving an entry changes times and defaults.
 */
export const stations: ExpressStation[] = [
  {
    ...station('MA01', 'MA00', '外港碼頭', '友誼大馬路外港客運碼頭', '22.194130', '113.563970'),
    getOffAddress: '外港客運碼頭一樓落客區',
    fileUrl,
  },
  station('MA02', 'MA00', '威尼斯人', '路氹金光大道西門', '22.144840', '113.567060'),
  station('MA03', 'MA00', '氹仔碼頭', '氹仔北安大馬路客運碼頭巴士站', '22.160300', '113.579500'),
  station('HK01', 'HK00', '太子', '九龍太子道西 193 號', '22.325500', '114.173000'),
  { ...station('HK02', 'HK00', '上環', '信德中心地下', '22.289000', '114.157000'), fileUrl },
  station('HK03', 'HK00', '尖沙咀（中港城）', '尖沙咀廣東道 33 號地下巴士總站', '22.296800', '114.172900'),
]

const SCALE = 16
const HEIGHT = 232

/** A strip of the city's map with the station in its middle. */
function drawMap({ lat, lon }: ExpressStation): string {
  const { x, y } = project({ latitude: Number(lat), longitude: Number(lon) }, SCALE)
  // Column and row may be fractions, because drawTile just multiplies them by the tile's size. For
  // x = 1000 the column is 1.453125, the left edge 744, and the station lies at 256, the middle.
  const tile = drawTile('zh-Hant', SCALE, x / TILE_SIZE - 0.5, y / TILE_SIZE - 0.5)
  const middle = TILE_SIZE / 2
  const pin = `<g transform="translate(${middle} ${middle})" stroke="#1A1A1A" stroke-width="3" stroke-linejoin="round"><path d="M0 0C-12-12-18-20-18-30a18 18 0 0 1 36 0C18-20 12-12 0 0z" fill="#FFD102"/><circle cy="-30" r="6" fill="#fff"/></g>`
  // The view box cuts the square tile to its middle strip, from y 140 to 372, so the pin's tip at
  // 256 is halfway down.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${TILE_SIZE}" height="${HEIGHT}" viewBox="0 ${middle - HEIGHT / 2} ${TILE_SIZE} ${HEIGHT}">${tile}${pin}</svg>`
}

export const stationCalls: Calls = (api) => {
  // The same stations in two shapes: here under a key, below as a bare list.
  api.get('/prod-api/app/express/getStations', (context) => ok(context, { stations }))
  api.get('/prod-api/app/sysExpressTrains/getTrainsList', (context) => ok(context, stations))
  api.get('/sandbox/coach/maps/:code', (context) => {
    const found = stations.find(({ stationCode }) => stationCode === context.req.param('code'))
    return found ? context.body(drawMap(found), 200, { 'content-type': 'image/svg+xml' }) : context.notFound()
  })
}
