import type { AdvertRecord } from '@/common/api/advert'
import { ADVERT_VARIETY, TRAVEL_BANNER_POSITION } from '@/common/const/advert'

type Place = keyof typeof TRAVEL_BANNER_POSITION
const GROUP = ['bottom_2_1', 'bottom_2_2', 'bottom_2_3'] as const

/** The adverts at a place. Both codes are texts and compared as such. */
export const bannersAt = (adverts: readonly AdvertRecord[], place: Place): AdvertRecord[] =>
  adverts.filter(
    ({ type, bannerPosition }) => type === ADVERT_VARIETY.banner && bannerPosition === TRAVEL_BANNER_POSITION[place],
  )

/** The banners of the group, each place with its own adverts. */
export const bannerGroup = (adverts: readonly AdvertRecord[]): AdvertRecord[][] =>
  GROUP.map((place) => bannersAt(adverts, place)).filter((list) => list.length > 0)

export type TopPlace = 'top' | 'map'

/** Heights in rpx. */
export const TOP_HEIGHTS = { top: 180, map: 80 }
const STOP_BAR = 72
const NEWS = 90
/** The px that the pin and its name need. */
const FOR_PIN = 130

type MapRoom = {
  /** The visible part of the map in px, with the panel in the middle. */
  width: number
  height: number
  /** The height of the phone's status bar in px. */
  top: number
  /** The platform's notice stands at the top. */
  hasStopBar: boolean
  /** A bar stands on the panel. */
  hasNews: boolean
}

/**
 * The places of the banners. Top banners lie over the map if they leave room for the pin; the others come first in the
 * panel's list. `covered` is the px of the map under them.
 */
export function placeBanners(adverts: readonly AdvertRecord[], { width, height, top, hasStopBar, hasNews }: MapRoom) {
  const px = (rpx: number) => (rpx * width) / 750
  const room = height - FOR_PIN - (hasNews ? px(NEWS) : 0)
  const places = { overMap: [] as TopPlace[], inList: [] as TopPlace[], covered: hasStopBar ? top + px(STOP_BAR) : 0 }
  for (const place of ['top', 'map'] as const) {
    if (bannersAt(adverts, place).length === 0) continue
    const fits = places.covered + px(TOP_HEIGHTS[place]) <= room
    places[fits ? 'overMap' : 'inList'].push(place)
    if (fits) places.covered += px(TOP_HEIGHTS[place])
  }
  return places
}
