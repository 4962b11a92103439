import { expect, test } from 'vitest'
import type { AdvertRecord, AppNotice } from '@/common/api/notice'
import { detailDecode, popupAdverts } from './notices'

const rich = '<p style="color: red">新</p>'
const notice = (contentZhHant: string, contentEn = ''): AppNotice => ({
  id: 1,
  openInterval: 1,
  contentZhHant,
  contentZhHans: '',
  contentEn,
})

test.each([
  ['plain', '八折 100% 優惠', '', 1, '八折 100% 優惠', ''],
  ['encoded as an address', encodeURI(rich), encodeURI('<b>50%</b>'), 2, rich, '<b>50%</b>'],
  [
    'encoded whole',
    encodeURIComponent(rich),
    encodeURIComponent('<a href="/a?b=c">d</a>'),
    2,
    rich,
    '<a href="/a?b=c">d</a>',
  ],
  ['encoded in one language', encodeURIComponent(rich), '100% new', 2, rich, '100% new'],
])('a notice that comes %s', (_case, hant, en, renderType, shownHant, shownEn) => {
  expect(detailDecode(notice(hant, en))).toMatchObject({ renderType, contentZhHant: shownHant, contentEn: shownEn })
})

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
