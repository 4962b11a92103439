import { expect, test } from 'vitest'
import { offeredProviders } from './providers'

test.each([
  { platform: 'ios', osVersion: '12.5.7', answer: '1', offered: ['weixin'] },
  { platform: 'ios', osVersion: '13.0', answer: '1', offered: ['weixin', 'apple'] },
  { platform: 'ios', osVersion: '16', answer: '1', offered: ['weixin', 'apple'] },
  { platform: 'ios', osVersion: '16', answer: '0', offered: [] },
  { platform: 'ios', osVersion: '16', answer: '', offered: [] },
  { platform: 'ios', osVersion: '16', answer: undefined, offered: ['weixin'] },
  { platform: 'android', osVersion: '14', answer: undefined, offered: ['weixin'] },
])('$platform $osVersion with the switch at "$answer" offers $offered', ({ answer, offered, ...phone }) => {
  expect(offeredProviders(phone, answer)).toEqual(offered)
})
