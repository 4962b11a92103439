import { expect, test } from 'vitest'
import type { PricingRule } from '@/common/api/fare'
import { loadTexts, setLocale } from '@/locale'
import { meterSections, surchargeSections } from './sections'

const read = (rule: object) =>
  [...meterSections(rule), ...surchargeSections(rule)].flatMap(({ heading, lines }) =>
    lines.map(({ text, amount }) => `${heading}|${text}|${amount}`),
  )
const FIRST: Partial<PricingRule> = { firstDistance: 1600, firstCharge: 15 }
const routeFeeList = [
  { feeGroup: 'A', origin: '氹仔', destination: '路環', chargeAmount: '2' },
  { feeGroup: 'B', origin: '機場', destination: '路環', chargeAmount: null },
  { feeGroup: 'C', origin: '碼頭', chargeAmount: 1.005 },
]

test.each([
  ['zh-Hant', {}, ['起步價|首 – 米|– MOP']],
  [
    'zh-Hant',
    { ...FIRST, stepCharge: 0, waitingCharge: '', luggageCharge: null, routeFeeList: null },
    ['起步價|首1600米|15.00 MOP'],
  ],
  [
    'zh-Hant',
    { ...FIRST, routeFeeList },
    ['起步價|首1600米|15.00 MOP', '附加費|由氹仔往路環|2.00 MOP', '附加費|於機場上車|0.00 MOP', '附加費||1.01 MOP'],
  ],
  [
    'en',
    {
      ...FIRST,
      stepDistance: '220',
      stepCharge: '2.5',
      waitingSecond: 60,
      waitingCharge: 2,
      routeFeeList: routeFeeList.slice(0, 2),
    },
    [
      'Initial Fare|First1600米|15.00 MOP',
      'Meter Tick|Every220米|2.50 MOP',
      'Waiting Fee|Every60seconds|2.00 MOP',
      'Additional Fee|氹仔 to 路環|2.00 MOP',
      'Additional Fee|When boarding a taxi at 機場|0.00 MOP',
    ],
  ],
])('the fare rules in %s of %j', async (language, rule, lines) => {
  await setLocale(language)
  await loadTexts('start')
  expect(read(rule)).toEqual(lines)
})
