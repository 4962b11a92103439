import type { AdvertRecord } from '@/common/api/advert'
import { ADVERT_VARIETY } from '@/common/const/advert'

/**
 * Whether an advert belongs to the deals, which have one place for a banner and one for a popup. A popup's empty
 * position counts as 0.
 */
export const isPlaced = ({ type, bannerPosition }: AdvertRecord) =>
  String(type) === ADVERT_VARIETY.banner ? bannerPosition === '1' : Number(bannerPosition) === 0
