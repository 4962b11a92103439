import { expect, it, vi } from 'vitest'
import { type LiveryOrderRequest, reservationSubmit } from '@/common/api/taxi'
import { setStorage } from '@/platform/storage'
import { isInDoubt, submitOrder } from './doubt'

vi.mock('@/common/api/taxi', () => ({ reservationSubmit: vi.fn() }))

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
