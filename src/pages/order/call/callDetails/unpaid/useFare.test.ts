import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { getCouponList, getPayCoupon } from '@/common/api/coupon'
import { wait } from '@/common/time/wait'
import { shownOrder } from '@/features/ride/states'
import { inPage } from '../../../../../../tests/in-page'
import { sampleOrder } from '../../../../../../tests/sample-ride'
import { useFare } from './useFare'

const world = vi.hoisted(() => ({ top: undefined as unknown, opened: [] as string[], openedAt: 0 }))
vi.mock('@/common/api/coupon')
vi.mock('@/shell/navigation', async (original) => ({
  ...(await original<object>()),
  currentPage: () => world.top,
  async navigateTo(address: string) {
    world.opened.push(decodeURIComponent(address))
    world.openedAt = Date.now()
  },
}))
beforeEach(() => {
  vi.useFakeTimers()
  world.opened = []
})
afterEach(() => void vi.useRealTimers())

const rain = { id: 7, available: true, discountAmount: '10.00' }
const known = async () => ({ code: 200, data: [rain] }) as never
const lost = () => Promise.reject({ errMsg: 'request:fail' })
const silent = () => new Promise<never>(() => {})

it.each([
  ['lost once', 0, '48.50', [lost, known]],
  ['lost', 0, '58.50', [lost, lost]],
  ['slow', 3, '48.50', [() => wait(3000).then(known), silent]],
  ['silent', 10, '58.50', [silent, () => wait(10_000).then(lost)]],
])('a fare whose coupons are %s is paid after %i s with %s', async (_, seconds, amount, answers) => {
  vi.mocked(getCouponList).mockImplementation(lost)
  for (const answer of answers) vi.mocked(getCouponList).mockImplementationOnce(answer)
  vi.mocked(getPayCoupon).mockResolvedValue({ code: 200, data: [] })
  const ride = shownOrder(sampleOrder({ status: 145, orderAmount: '58.50' }), false)
  const { result, page, close } = inPage(() => useFare(() => ride))
  world.top = page
  await vi.advanceTimersByTimeAsync(0)
  expect(result.usableCount.value).toBeUndefined()
  const begin = Date.now()
  await Promise.all([result.pay(), vi.advanceTimersByTimeAsync(12_000)])
  expect(world.opened).toEqual([expect.stringContaining(`"discountAmount":"${amount}"`)])
  expect(world.openedAt - begin).toBe(1000 * seconds)
  close()
})

it.each([
  ['anew', async () => ({ code: 200, data: [{ ...rain, discountAmount: '7.00' }] }) as never, '35.00'],
  ['no longer', lost, '48.50'],
])('after a correction of the fare the coupons come %s', async (_, answer, left) => {
  vi.mocked(getCouponList).mockImplementation(known)
  vi.mocked(getPayCoupon).mockResolvedValue({ code: 200, data: [] })
  const ride = ref(shownOrder(sampleOrder({ status: 145, orderAmount: '58.50' }), false))
  const { result, page, close } = inPage(() => useFare(() => ride.value))
  world.top = page
  await vi.advanceTimersByTimeAsync(0)
  vi.mocked(getCouponList).mockImplementation(answer)
  ride.value = { ...ride.value, orderAmount: '42.00' }
  await vi.advanceTimersByTimeAsync(0)
  await result.pay()
  // The cashier takes a discount without asking only if the fare is still the one that leaves this amount.
  expect(world.opened).toEqual([expect.stringContaining(`"discountAmount":"${left}"`)])
  close()
})
