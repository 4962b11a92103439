import type { AdvertRecord } from '@/common/api/notice'

/** The adverts that open over a taxi map. An absent place is no place, an empty one is the first. */
export function popupAdverts(adverts: readonly AdvertRecord[]): AdvertRecord[] {
  return adverts.filter(({ type, bannerPosition }) => Number(type) === 2 && Number(bannerPosition ?? NaN) === 0)
}
