import { expect, test } from 'vitest'
import { tipFor } from './usePlaceTips'

const label = (name: string, en = '') => ({
  keyTextHant: name,
  keyTextHans: name,
  keyTextEn: en,
  tipsTextHant: `${name} tip`,
  tipsTextHans: '',
  tipsTextEn: 'Ground floor',
})
const labels = [label('碼頭', 'Ferry'), label('關閘'), label('外港碼頭')]

test.each([
  ['外港碼頭旁', 'zh-Hant', '碼頭 tip'],
  ['議事亭前地', 'zh-Hant', ''],
  ['Ferry Terminal', 'en', 'Ground floor'],
  // The second label has no English text: it must not match every place.
  ['Senado Square', 'en', ''],
] as const)('what is told about %s in %s', (title, language, tip) => {
  expect(tipFor(title, labels, language)).toBe(tip)
})
