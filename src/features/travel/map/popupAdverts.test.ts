import { expect, test } from 'vitest'
import type { AdvertRecord } from '@/common/api/advert'
import { popupAdverts } from './popupAdverts'

test('popup adverts are known by their codes, as text or as number', () => {
  const advert = (id: number, type: unknown, bannerPosition?: unknown) => ({ id, type, bannerPosition }) as AdvertRecord
  const adverts = [
    advert(1, '2', '0'),
    advert(2, 2, 0),
    advert(3, '2', ''),
    advert(4, '2'),
    advert(5, '2', null),
    advert(6, '2', '1'),
    advert(7, '4', '0'),
  ]
  expect(popupAdverts(adverts).map(({ id }) => id)).toEqual([1, 2, 3])
})
