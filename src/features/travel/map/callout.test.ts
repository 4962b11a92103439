import { expect, test } from 'vitest'
import { type CalloutLine, calloutWidth, markerMaxWidth } from './callout'

test.each<[CalloutLine[], number]>([
  [[{ text: '澳門國際機場航站樓' }], 126],
  [[{ text: 'Macau Tower' }], 93],
  [[{ text: 'Rua do Campo, 1' }], 126],
  [[{ text: '咪錶計價中', fontSize: '12px' }, { text: '' }], 60],
  [[{ text: '車輛已到達' }, { textArr: [{ text: '已等待 ' }, { text: '01:05' }] }], 93],
  [[], 0],
])('%j counts as %d px wide', (lines, width) => expect(calloutWidth(lines)).toBe(width))

test('the text may take two fifths of a wide window', () => {
  expect([360, 768].map(markerMaxWidth)).toEqual([185, 307])
})
