import { expect, test } from 'vitest'
import { placeBanners } from './adverts'

const adverts = ['1', '2', '3'].map((bannerPosition, id) => ({ id, pic: '', url: '', type: '4', bannerPosition }))
const LARGE = { width: 390, height: 320, top: 0, hasStopBar: false, hasNews: false }
const SMALL = { ...LARGE, width: 375, height: 228 }

test.each([
  ['a large phone', LARGE, ['top', 'map'], []],
  ['a large phone with a notice on top', { ...LARGE, hasStopBar: true }, ['top', 'map'], []],
  ['the same under a status bar', { ...LARGE, hasStopBar: true, top: 47 }, ['top'], ['map']],
  ['a small phone', SMALL, ['top'], ['map']],
  ['a small phone with an order and a notice', { ...SMALL, hasNews: true, hasStopBar: true }, [], ['top', 'map']],
])('on %s every top banner has a place', (_, room, overMap, inList) => {
  expect(placeBanners(adverts, room)).toMatchObject({ overMap, inList })
})
