import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useOrderMoney } from '@/features/payment/useOrderMoney'
import { phoneFetch } from '@/platform/network'
import { bankPlugin } from '@/platform/payment'
import { clearStorage } from '@/platform/storage'
import { currentPage } from '@/shell/navigation'
import { inPage } from '../../../../../tests/in-page'
import { useBusOrder } from './useBusOrder'
import { useBusPayment } from './useBusPayment'

vi.mock('@/platform/network', () => ({ phoneFetch: vi.fn(), onNetworkChange: () => () => {} }))
vi.mock('@/platform/payment', () => ({
  bankPlugin: { initPay: async () => {}, openPay: async () => {}, onResult: vi.fn(() => () => {}) },
}))
vi.mock('@/shell/navigation', async (original) => ({ ...(await original<object>()), currentPage: vi.fn() }))
vi.mock('@/shell/toast')

const NOON = new Date(2027, 0, 5, 12).getTime()
const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds)
let close = () => {}

beforeEach(() => {
  vi.useFakeTimers({ now: NOON })
  clearStorage()
})
afterEach(() => {
  close()
  vi.useRealTimers()
})

/** Opens an order. `loads` holds the milliseconds at which it was asked for. */
async function open(fields: object) {
  const server = { isDown: false, isEmpty: false, order: { status: 200, createTime: '2027-01-05 12:00:00', ...fields } }
  const loads: number[] = []
  vi.mocked(phoneFetch).mockImplementation(async (address) => {
    const isOrder = String(address).includes('/charterBus/order/7')
    if (isOrder) loads.push(Date.now() - NOON)
    if (server.isDown) throw new TypeError('offline')
    const others = String(address).includes('payConfig') ? { payOrderString: {} } : []
    const data = isOrder ? { ...server.order } : String(address).includes('payTimeLimit') ? '30' : others
    return {
      ok: true,
      status: 200,
      headers: new Headers(),
      json: async () => ({ code: 200, data: server.isEmpty ? null : data }),
    } as Response
  })
  const opened = inPage(() => {
    const order = useBusOrder(7)
    return { ...order, payment: useBusPayment(7, order, () => {}) }
  })
  close = opened.close
  vi.mocked(currentPage).mockReturnValue(opened.page)
  await pass(1000)
  return { ...opened.result, page: opened.page, server, loads }
}

it('counts far beyond a day, and loads a hire once more at its pick-up and not again', async () => {
  const { countdown, loads } = await open({ status: 210, useTime: '2027-01-10 12:00:00' })
  expect(countdown.value).toBe('119:59:59')
  vi.setSystemTime(NOON + 120 * 3_600_000 - 2000)
  await pass(60_000)
  expect([countdown.value, loads.length]).toEqual(['00:00:00', 2])
})

it('asks after an overdue order until it is closed, but not from behind another page', async () => {
  const { page, server, loads, details, countdown } = await open({ createTime: '2027-01-05 11:00:00' })
  await pass(9000)
  expect([countdown.value, loads]).toEqual(['00:00:00', [800, 2600, 4400, 6200, 8000, 9800]])
  page.hide()
  server.order.status = 235
  await pass(60_000)
  expect(loads).toHaveLength(6)
  page.show()
  await pass(60_000)
  expect([details.value?.status, loads.length]).toEqual([235, 7])
})

it('waits for a payment at the bank at the return, through failed loads, until it is booked', async () => {
  const { page, server, loads, details, awaitPayment } = await open({})
  awaitPayment()
  page.hide()
  server.isDown = true
  page.show()
  await pass(3000)
  server.isDown = false
  await pass(2000)
  server.order.status = 205
  await pass(60_000)
  expect(loads).toEqual([800, 1800, 3600, 5400, 7200])
  expect(details.value?.status).toBe(205)
})

it.each([
  ['BUS 7', 205],
  ['BUS 8', 200],
])('opened anew after a bank was opened for %s, it comes through a failed load to %i', async (key, status) => {
  const earlier = useOrderMoney()
  earlier.recall(key)
  earlier.begin()
  const { server, details } = await open({})
  server.isDown = true
  await pass(3000)
  server.isDown = false
  server.order.status = 205
  await pass(3000)
  expect(details.value?.status).toBe(status)
})

it('takes no empty answer for the order that was changed', async () => {
  const { server, details, isOutdated, loadChanged } = await open({})
  server.isEmpty = true
  loadChanged()
  await pass(3000)
  expect(isOutdated.value).toBe(true)
  server.isEmpty = false
  server.order.status = 230
  await pass(3000)
  expect([details.value?.status, isOutdated.value]).toEqual([230, false])
})

it('comes to the payment 2 s after the bank’s app has told of it', async () => {
  const { server, loads, payment } = await open({})
  await payment.selectBank(1)
  const [report] = vi.mocked(bankPlugin.onResult).mock.lastCall!
  server.order.status = 205
  report({ result: '{"resultCode":2000}' })
  expect(payment.isTaken.value).toBe(true)
  await pass(30_000)
  // The bank's app had opened first, and may stand beside this one.
  expect(loads).toEqual([800, 1800, 3800])
})
