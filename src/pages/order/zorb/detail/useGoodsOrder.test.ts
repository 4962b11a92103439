import { expect, it, onTestFinished, vi } from 'vitest'
import { getZorbOrderDetail } from '@/common/api/zorb'
import { openChannel } from '@/shell/channel'
import { navigateTo } from '@/shell/navigation'
import { inPage } from '../../../../../tests/in-page'
import { useGoodsOrder } from './useGoodsOrder'

vi.mock('@/common/api/zorb')
vi.mock('@/store', () => ({ useStore: () => ({ getConfig: async () => ({}) }) }))
vi.mock('@/shell/navigation', async (original) => ({ ...(await original<object>()), navigateTo: vi.fn() }))

const answer = (status: string) => vi.mocked(getZorbOrderDetail).mockResolvedValue({ data: { status } } as never)

it('loads the order again when the cashier asks for it, and only then', async () => {
  const [channel, cashier] = openChannel()
  vi.mocked(navigateTo).mockResolvedValue({ channel } as never)
  answer('UNPAID')
  const { result, page, close } = inPage(useGoodsOrder)
  onTestFinished(close)
  await vi.waitFor(() => expect(result.order.value?.status).toBe('UNPAID'))
  await result.pay()
  page.hide()

  answer('PAID')
  cashier.emit('isRefresh')
  cashier.emit('isRefresh', { value: false })
  expect(getZorbOrderDetail).toHaveBeenCalledTimes(1)
  cashier.emit('isRefresh', { value: true })
  await vi.waitFor(() => expect(result.order.value?.status).toBe('PAID'))
})
