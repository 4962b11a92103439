import type { AdvertRecord } from '@/common/api/advert'

/**
 * The adverts that open over a taxi map: the popups for the first position. An empty position counts as the first one,
 * but an advert without any position isn't shown.
 */
export function popupAdverts(adverts: readonly AdvertRecord[]): AdvertRecord[] {
  return adverts.filter(({ type, bannerPosition }) => Number(type) === 2 && Number(bannerPosition ?? NaN) === 0)
}
