import type { AdvertRecord } from '@/common/api/notice'
import { ADVERT_VARIETY, TRAVEL_BANNER_POSITION } from '@/common/const/advert'

type Place = keyof typeof TRAVEL_BANNER_POSITION
const GROUP = ['bottom_2_1', 'bottom_2_2', 'bottom_2_3'] as const

/** Both codes are texts, compared as they are. */
export const bannersAt = (adverts: readonly AdvertRecord[], place: Place): AdvertRecord[] =>
  adverts.filter(
    ({ type, bannerPosition }) => type === ADVERT_VARIETY.banner && bannerPosition === TRAVEL_BANNER_POSITION[place],
  )

/** The banners that stand together, each place with its own adverts. */
export const bannerGroup = (adverts: readonly AdvertRecord[]): AdvertRecord[][] =>
  GROUP.map((place) => bannersAt(adverts, place)).filter((list) => list.length > 0)
