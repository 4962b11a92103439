import { beforeEach, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { inPage } from '../../../../../tests/in-page'
import { useChooser } from './useChooser'

vi.mock('@/common/request', () => ({ request: vi.fn() }))
beforeEach(() => void vi.mocked(request).mockReset())

const coupon = (discountAmount: number) => ({ id: 7, available: true, discountAmount, orderTotalAmount: 90 })

async function pullDown(offer: object) {
  const { result, page } = inPage(useChooser)
  page.channel.emit('couponList', { couponList: [coupon(10)], unavailableCoupon: [], ...offer })
  page.isRefreshing.value = true
  page.run('pullDownRefresh')
  await vi.waitFor(() => expect(page.isRefreshing.value).toBe(false))
  const answers: unknown[] = []
  page.channel.on('selectCoupon', (choice) => answers.push(choice))
  await result.confirmCoupon()
  return answers
}

it.each([
  [{ businessType: 'CALL', orderId: 1 }, 'GET', 'query'],
  [{ businessParamList: [{ businessId: 1 }] }, 'POST', 'body'],
])('repeats the request %j by %s, and keeps the choice with its earlier amounts', async (params, method, place) => {
  vi.mocked(request).mockResolvedValue({ data: [coupon(12)] })
  expect(await pullDown({ couponId: '7', params })).toEqual([
    { userCouponId: 7, userCouponAmount: 10, orderTotalAmount: 90 },
  ])
  expect(request).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ method, [place]: params }))
})

it('asks for nothing and has no lists when no order has opened it', () => {
  const { result, page } = inPage(useChooser)
  page.isRefreshing.value = true
  page.run('pullDownRefresh')
  expect([result.lists.value, page.isRefreshing.value]).toEqual([undefined, false])
  expect(request).not.toHaveBeenCalled()
})
