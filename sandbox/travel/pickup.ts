/*
 * Holds the fixed data behind the taxi map: areas closed to taxis, areas with recommended points,
 * the points themselves and tips on places. Points are tied to an area by its id and not by their
 * position. The calls in `index.ts` select points by that id, and the guide page looks up one
 * point by its own id.
 */
import type { AddressLabel } from '../../src/common/api/signIn'
import type { PickupPoint, ServiceArea } from '../../src/common/api/taxi'

/** A pick-up point. `areaId` is empty if it belongs to no area. */
type Point = PickupPoint & { areaId: string }

/**
 * The corners run counterclockwise from the south-west, and the first isn't repeated at the end.
 */
const box = (west: number, south: number, east: number, north: number): ServiceArea['lngLatPairs'] => [
  { longitude: west, latitude: south },
  { longitude: east, latitude: south },
  { longitude: east, latitude: north },
  { longitude: west, latitude: north },
]

/** Areas in which no taxi may stop. */
export const forbiddenAreas: ServiceArea[] = [
  {
    id: 'F1',
    lngLatPairs: box(113.5552, 22.1858, 113.5568, 22.1874),
    describeTw: '皇朝廣場一帶正在修路，的士不能停車，請選擇鄰近街道上車。',
    describeCn: '皇朝广场一带正在修路，的士不能停车，请选择邻近街道上车。',
    describeEn: 'Roadworks at Dynasty Plaza: taxis can’t stop here. Please choose a street nearby.',
  },
]

/** Areas in which taxis stop only at the recommended points. */
export const limitAreas: ServiceArea[] = [
  {
    id: 'L1',
    lngLatPairs: box(113.55925, 22.1843, 113.561, 22.18665),
    areaNameTw: '澳門文化中心',
    areaName: '澳门文化中心',
    areaNameEn: 'Macao Cultural Centre',
    describeTw: '場館門前人多，請到以下地點上車。',
    describeCn: '场馆门前人多，请到以下地点上车。',
    describeEn: 'It is crowded at the doors. Please board at one of these points.',
  },
]

/**
 * The order matters: swapping two names or the two coordinates would still compile.
 */
type Line = [id: number, areaId: string, hant: string, hans: string, en: string, longitude: number, latitude: number]

/**
 * Each id must stay unique, since the guide page takes the first match. A request for 'L1' gets
 * points 1 to 4, and one without an `areaId` gets 5 to 8, because the call's default is the empty
 * string that they carry.
 */
const lines: Line[] = [
  [1, 'L1', '藝術博物館門口', '艺术博物馆门口', 'Museum of Art, Entrance', 113.559519, 22.186205],
  [2, 'L1', '文化中心正門', '文化中心正门', 'Cultural Centre, Main Door', 113.55994, 22.185743],
  [3, 'L1', '文化中心海旁', '文化中心海旁', 'Cultural Centre, Waterfront', 113.560358, 22.184659],
  // The point belongs to the area, but lies beyond its border.
  [4, 'L1', '科學館巴士站', '科学馆巴士站', 'Science Center Bus Stop', 113.561149, 22.185562],
  [5, '', '冼星海大馬路巴士站', '冼星海大马路巴士站', 'Av. Xian Xing Hai Bus Stop', 113.558213, 22.18573],
  [6, '', '文化中心對面', '文化中心对面', 'Opposite the Cultural Centre', 113.559031, 22.186027],
  [7, '', '停車場出口', '停车场出口', 'Car Park Exit', 113.558393, 22.185178],
  [8, '', '花園入口', '花园入口', 'Garden Entrance', 113.559057, 22.185149],
]

/**
 * The simplified name goes into the plain `address`, the traditional one into `addressZhTw`.
 */
export const pickupPoints: Point[] = lines.map(
  ([id, areaId, addressZhTw, address, addressEn, gcjLongitude, gcjLatitude]) => ({
    id,
    areaId,
    addressZhTw,
    address,
    addressEn,
    gcjLongitude,
    gcjLatitude,
  }),
)
// The guide is attached by position, so the museum must remain the first line. The other points
// have none, and their guide page shows just the name.
Object.assign(pickupPoints[0]!, {
  guideContent: '面向正門，在右邊的斜道旁等候。',
  guideTitleFileIdUrl: ['/static/sandbox/guide/museum.png'],
})

/** Tips for places with special rules for taxis. The last one has no English text yet. */
export const addressLabels: AddressLabel[] = [
  {
    keyTextHant: '外港客運碼頭',
    keyTextHans: '外港客运码头',
    keyTextEn: 'Outer Harbour Ferry Terminal',
    tipsTextHant: '電召的士在碼頭地下層的上落客區等候。',
    tipsTextHans: '电召的士在码头地下层的上落客区等候。',
    tipsTextEn: 'Radio taxis wait in the drop-off zone on the ground floor of the terminal.',
  },
  {
    keyTextHant: '關閘',
    keyTextHans: '关闸',
    keyTextEn: '',
    tipsTextHant: '關閘廣場不設電召上車點，請到關閘馬路上車。',
    tipsTextHans: '关闸广场不设电召上车点，请到关闸马路上车。',
    tipsTextEn: '',
  },
]
