import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { request } from '@/common/request'
import { setStorage } from '@/platform/storage'
import { useStore } from '@/store'
import { inPage } from '../../../../tests/in-page'
import { useOrderReminder } from './useOrderReminder'

vi.mock('@/common/request', () => ({
  requestNeeds: {},
  request: vi.fn(),
  inBackground: (_: unknown, call: () => unknown) => call(),
}))

beforeEach(() => {
  setStorage('token', 'T1')
  setActivePinia(createPinia())
})

afterEach(() => void vi.useRealTimers())

async function remindedOf(status: number) {
  const row = { orderType: 1, status, orderId: 7, detail: { id: 8, telecallOrderNo: 'D8' } }
  vi.mocked(request).mockResolvedValue({ code: 200, rows: [row] })
  const { result, page } = inPage(() => useOrderReminder())
  const { noPayinfo, noProgressinfo, modalvisible, modalvisibles, getOrder } = result
  const shown = () => [noPayinfo, noProgressinfo, modalvisible, modalvisibles].filter(({ value }) => value).length
  await getOrder()
  return { shown, getOrder, page }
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

test('bar and window go when another page has cancelled the ride late', async () => {
  const { shown, page } = await remindedOf(140)
  vi.mocked(request).mockResolvedValue({ code: 200, rows: [] })
  page.run('change')
  await vi.waitFor(() => expect(shown()).toBe(0))
})

test('a late cancellation is asked about at once, and the answer to an earlier check brings no ride back', async () => {
  const { shown, getOrder, page } = await remindedOf(140)
  const withRide = await request({ url: '' })
  let answer: (late: typeof withRide) => void = () => {}
  vi.mocked(request).mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  const earlier = getOrder()
  vi.mocked(request).mockResolvedValue({ code: 200, rows: [] })
  page.run('change')
  await vi.waitFor(() => expect(shown()).toBe(0), 500)
  answer(withRide)
  await earlier
  expect(shown()).toBe(0)
})

test.each([
  { state: 'shows', reminders: 2 },
  { state: 'is covered', reminders: 0 },
])('after a failed check a page that $state has $reminders reminders', async ({ state, reminders }) => {
  vi.useFakeTimers()
  vi.mocked(request).mockRejectedValueOnce({ errMsg: 'request:fail' })
  const { shown, page } = await remindedOf(135)
  expect(shown()).toBe(0)
  if (state === 'is covered') page.hide()
  await vi.advanceTimersByTimeAsync(5000)
  expect(shown()).toBe(reminders)
})
