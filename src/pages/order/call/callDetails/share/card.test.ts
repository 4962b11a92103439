import { beforeAll, expect, it } from 'vitest'
import { RIDE_PAGE, readLink } from '@/features/ride/link'
import type { RideInfo } from '@/features/ride/states'
import { loadTexts, setLocale } from '@/locale'
import { splitAddress } from '@/shell/address'
import { tripCard } from './card'

const ride = { useTime: '2026-03-05 14:30:00', carNumber: 'MX-47-82', liveryInfo: { respondGroupId: 1 } } as RideInfo

beforeAll(async () => {
  await loadTexts(RIDE_PAGE)
  await setLocale('zh-Hant')
})

it('names the car, and links to the trip in plain JSON', () => {
  const { title, href, miniProgram } = tripCard({ liveryId: 31, orderId: 9 }, ride)
  const query = 'info={"liveryId":31,"orderId":9,"id":31,"isShare":true,"useTime":"2026-03-05 14:30:00"}'
  expect(title).toBe('我正在用Quvano打車，車牌號為【MX-47-82】，藍的')
  expect(href.endsWith(`/callDetails?${query}`)).toBe(true)
  expect(miniProgram?.path).toBe(`/pagesOrder/pages/order/call/callDetails?${query}`)
})

it.each(['100%', '%41', 'a&isShare=0', '#top', '大三巴?=/'])('brings %j to the reader as it was', (note) => {
  const { href } = tripCard({ liveryId: 31, telecallOrderNo: note }, ride)
  const expected = { telecallOrderNo: note, isShare: true }
  expect(JSON.parse(new URL(href, 'https://example.com').searchParams.get('info')!)).toMatchObject(expected)
  expect(readLink(splitAddress(href).query)).toMatchObject(expected)
})
