import { expect, test, vi } from 'vitest'
import { logPageOf, partnerPageOf } from './mode'

vi.mock('@/common/settings', () => ({
  settings: { lunetOrigins: ['https://h5.lunet.example', 'http://test.lunet.example', ''] },
  webAddress: (address: string) => address,
}))

test.each<[string | undefined, boolean, string | undefined]>([
  [undefined, false, '04'],
  ['', false, '04'],
  ['h5.lunet.example/?from=https://quvano', false, '04'],
  ['HTTPS://h5.lunet.example', false, '04'],
  ['https://h5.lunet.example/#/deals', true, '07'],
  ['http://test.lunet.example/deals', true, '07'],
  ['https://other.example/deals', true, undefined],
])('the address %s: a partner’s page %s, logged as %s', (businessLifeAddress, isPartner, log) => {
  const page = partnerPageOf({ businessLifeAddress })
  expect([page, logPageOf(page)]).toEqual([isPartner ? businessLifeAddress : '', log])
})
