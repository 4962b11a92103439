import { expect, test } from 'vitest'
import type { AppNotice } from '@/common/api/notice'
import { detailDecode } from './notices'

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
