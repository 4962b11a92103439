import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { request } from '@/common/request'
import { setStorage } from '@/platform/storage'
import { useStore } from '@/store'
import { inPage } from '../../../tests/in-page'
import { useOrderReminder } from './useOrderReminder'

vi.mock('@/common/request', () => ({ requestNeeds: {}, request: vi.fn() }))

beforeEach(() => {
  setStorage('token', 'T1')
  setActivePinia(createPinia())
})

async function remindedOf(status: number) {
  const row = { orderType: 1, status, orderId: 7, detail: { id: 8, telecallOrderNo: 'D8' } }
  vi.mocked(request).mockResolvedValue({ code: 200, rows: [row] })
  const { result } = inPage(() => useOrderReminder())
  const { noPayinfo, noProgressinfo, modalvisible, modalvisibles, getOrder } = result
  const shown = () => [noPayinfo, noProgressinfo, modalvisible, modalvisibles].filter(({ value }) => value).length
  await getOrder()
  return { shown, getOrder }
}

test.each([140, 145])('bar and window of a ride in state %i go with its passenger, for good', async (status) => {
  const { shown, getOrder } = await remindedOf(status)
  expect(shown()).toBe(2)

  const late = getOrder()
  useStore().signOut()
  expect(shown()).toBe(0)
  await late
  expect(shown()).toBe(0)
})
