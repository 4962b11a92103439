import { expect, it, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import { readdress } from '@/shell/navigation'
import { inPage } from '../../../tests/in-page'
import { useKeptInAddress } from './useKeptInAddress'

vi.mock('@/shell/navigation', async (original) => ({
  ...(await original<object>()),
  readdress: vi.fn((page: { address: string }, address: string) => void (page.address = address)),
}))

it('a choice leaves what else was written into the address since the page opened', async () => {
  const couponId = ref<string>()
  const { page, close } = inPage(() => useKeptInAddress(() => ({ couponId: couponId.value })))
  // The ride goes on as another order.
  readdress(page, `${page.path}?liveryId=2`)
  couponId.value = '7'
  await nextTick()
  expect(page.address).toBe(`${page.path}?liveryId=2&couponId=7`)
  close()
})
