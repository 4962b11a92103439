import { expect, it, vi } from 'vitest'
import { type TaxiOrderListItem, orderList } from '@/common/api/order'
import { type LiveryOrder, type LiveryOrderRequest, reservationSubmit } from '@/common/api/taxi'
import { isUnanswered } from '@/common/request'
import { wait } from '@/common/time/wait'
import { removeStorage, setStorage } from '@/platform/storage'
import { findDoubtful, isInDoubt, noteTold, requestOf, submitOrder, unknownTaxis } from './doubt'

vi.mock('@/common/api/taxi', () => ({ reservationSubmit: vi.fn() }))
vi.mock('@/common/api/order', () => ({ orderList: vi.fn() }))

it.each([
  { next: 'B', isStillInDoubt: true },
  { next: 'A', isStillInDoubt: false },
])('a refusal that comes when $next is signed in ends only the doubt of A', async ({ next, isStillInDoubt }) => {
  const refusals: ((answer: object) => void)[] = []
  vi.mocked(reservationSubmit).mockImplementation(() => new Promise((_, reject) => refusals.push(reject)))
  setStorage('token', 'A')
  const first = submitOrder({} as LiveryOrderRequest)
  setStorage('token', next)
  if (next === 'B') void submitOrder({} as LiveryOrderRequest)
  refusals[0]!({ code: 500, msg: '暫無法叫車' })
  await expect(first).rejects.toBeDefined()
  expect(isInDoubt()).toBe(isStillInDoubt)
})

it('the order in doubt is the taxi on its way from its place of which the passenger doesn’t know', async () => {
  noteTold({ orderId: 'R1' })
  vi.mocked(reservationSubmit).mockRejectedValueOnce({ errMsg: 'request:fail timeout' })
  const request = { orderType: 1, address: 'Square' } as LiveryOrderRequest
  await submitOrder(request).catch(() => {})
  const row = (orderId: string, address: string) => ({ orderType: 1, status: 100, detail: { orderId, address } })
  const rows = [row('R1', 'Square'), row('R2', 'Border gate'), row('R3', 'Square')]
  vi.mocked(orderList).mockResolvedValue({ rows } as never)
  expect(await findDoubtful()).toEqual({ taxi: rows[2], request })
})

it('an order that is found after the sign-out leaves nothing to the next passenger', async () => {
  vi.mocked(reservationSubmit).mockRejectedValueOnce({ errMsg: 'request:fail timeout' })
  await submitOrder({ orderType: 1, address: 'Square' } as LiveryOrderRequest).catch(() => {})
  vi.mocked(orderList).mockImplementation(async () => {
    removeStorage('doubtfulOrder')
    return { rows: [{ orderType: 1, status: 100, detail: { orderId: 'R4', address: 'Square' } }] } as never
  })
  expect(await findDoubtful()).toBeDefined()
  expect(isInDoubt()).toBe(false)
})

it('a good answer that names no order leaves it in doubt', async () => {
  vi.mocked(reservationSubmit).mockResolvedValueOnce({ code: 200, data: null } as never)
  await expect(submitOrder({} as LiveryOrderRequest)).rejects.toSatisfy(isUnanswered)
  expect(isInDoubt()).toBe(true)
})

it('an order that never arrived counts as such, though the last answer is slow', async () => {
  vi.useFakeTimers()
  vi.mocked(reservationSubmit).mockRejectedValueOnce({ errMsg: 'request:fail timeout' })
  await submitOrder({} as LiveryOrderRequest).catch(() => {})
  const sentAt = Date.now()
  vi.mocked(orderList).mockImplementation(async () => {
    if (Date.now() - sentAt > 9000) await wait(4000)
    return { code: 200, rows: [], total: 0, data: null }
  })
  const found = findDoubtful().catch(() => 'nobody knows')
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await found).toBeUndefined()
  vi.useRealTimers()
})

it('what an earlier release has noted of an order bars no taxi', () => {
  setStorage('doubtfulOrder', { orderType: 1, adCode: '820001' })
  expect(isInDoubt()).toBe(false)
})

it.each([
  ['for now', undefined, 29, true],
  ['for now', undefined, 31, false],
  ['booked for ten', '2026-03-05 10:00:00', 89, true],
  ['booked for ten', '2026-03-05 10:00:00', 91, false],
])('an order %s (%s) that was sent at nine is in doubt after %i minutes: %s', async (_, useTime, minutes, is) => {
  vi.useFakeTimers({ now: new Date('2026-03-05T09:00:00+08:00') })
  vi.mocked(reservationSubmit).mockRejectedValueOnce({ errMsg: 'request:fail timeout' })
  await submitOrder({ useTime } as LiveryOrderRequest).catch(() => {})
  vi.advanceTimersByTime(minutes * 60_000)
  expect(isInDoubt()).toBe(is)
  vi.useRealTimers()
})

it('each of two orders keeps the request by which it can be sent anew', async () => {
  for (const [orderId, adCode] of [
    ['R1', '820001'],
    ['R2', '820002'],
  ]) {
    vi.mocked(reservationSubmit).mockResolvedValueOnce({ code: 200, data: { orderId } } as never)
    await submitOrder({ adCode } as LiveryOrderRequest)
    noteTold({ orderId: orderId! })
  }
  expect(['R1', 'R2'].map((orderId) => requestOf({ orderId } as LiveryOrder))).toEqual([
    { adCode: '820001' },
    { adCode: '820002' },
  ])
})

const [now, booked] = [{ orderType: 1 }, { orderType: 2, useTime: '2026-03-06 09:00:00' }]
it.each([
  ['for now, which is sought', { ...now, status: 100 }, now, true],
  ['for now, on its way, where kinds come as text', { orderType: '1', status: '135' }, now, true],
  ['for now, in which the passenger sits', { ...now, status: 140 }, now, false],
  ['for now, which is cancelled', { ...now, status: 155 }, now, false],
  ['for tomorrow', { ...booked, status: 110 }, now, false],
  ['for tomorrow', { ...booked, status: 110 }, { ...booked, useTime: '2026-03-06 10:30:00' }, true],
  ['for tomorrow', { ...booked, status: 110 }, { ...booked, useTime: '2026-03-06 18:00:00' }, false],
])(
  'a taxi %s (%j), of which the passenger doesn’t know, matters to the one for %j: %s',
  (_, { status, orderType, ...times }, wish, matters) => {
    const taxi = { orderType, status, detail: { orderId: 'R9', ...times } } as unknown as TaxiOrderListItem
    const find = () => unknownTaxis([taxi], wish as LiveryOrderRequest)
    expect(find()).toEqual(matters ? [taxi] : [])
    noteTold({ orderId: 'R9' })
    expect(find()).toEqual([])
  },
)
