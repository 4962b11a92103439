import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { paymentOf, useOrderMoney } from '@/features/payment/useOrderMoney'
import { loading } from '@/shell/loading'
import { inPage } from '../../../tests/in-page'
import { useOrderDetail } from './useOrderDetail'

vi.mock('@/shell/toast')
const getConfig = vi.hoisted(() => vi.fn(async () => ({})))
vi.mock('@/store', () => ({ useStore: () => ({ getConfig }) }))

type Order = { state: string }
const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds)
let close = () => {}

beforeEach(() => void vi.useFakeTimers({ now: 0 }))
afterEach(() => {
  close()
  vi.useRealTimers()
})

/**
 * Opens an order's page. `asked` holds the second of each request, and `server.next` the answers that come before the
 * usual one.
 */
async function open(closesAt: number, state = 'unpaid', payment = 'ZORB 7') {
  const server = { state, next: [] as (() => Promise<{ data: Order }>)[] }
  const asked: number[] = []
  async function request() {
    asked.push(Date.now() / 1000)
    return server.next.shift()?.() ?? { data: { state: server.state } }
  }
  const isUnpaid = ({ state }: Order) => state === 'unpaid'
  const isIssuing = ({ state }: Order) => state === 'issuing'
  const opened = inPage(() =>
    useOrderDetail({ payment, request, isUnpaid, isIssuing, closesAt: () => closesAt, masksAtEnd: true }),
  )
  close = opened.close
  await pass(0)
  return { ...opened.result, page: opened.page, server, asked }
}

const lost = () => Promise.reject({ errMsg: 'request:fail' })

it('asks at 0, 1, 2, 5 and 8 s after the load, through lost answers, until the order is paid', async () => {
  const { server, asked, order } = await open(60_000)
  server.next.push(lost, lost)
  await pass(7000)
  server.state = 'paid'
  await pass(120_000)
  expect(asked).toEqual([0, 0, 1, 2, 5, 8])
  expect(order.value).toEqual({ state: 'paid' })
  expect(loading.value).toBeNull()
})

it('shows the order before a slow configuration, and counts once that has come', async () => {
  getConfig.mockImplementationOnce(() => new Promise((resolve) => setTimeout(resolve, 20_000, {})))
  const { order, left, isTimeKnown } = await open(60_000)
  expect([order.value, isTimeKnown.value]).toEqual([{ state: 'unpaid' }, false])
  await pass(20_000)
  expect([left.value.countdown, isTimeKnown.value]).toEqual(['00:00:40', true])
})

it.each([-1, NaN])('neither counts nor asks again where the order closes at %d', async (closesAt) => {
  const { asked, left, hasCountdown } = await open(closesAt)
  await pass(30_000)
  expect([asked, left.value.countdown, hasCountdown.value, loading.value]).toEqual([[0], '00:00:00', false, null])
})

it.each(['third try', 'failed try', 'closed order', 'hidden page'])('lifts the mask with the %s', async (cause) => {
  const { server, page, order } = await open(10_000)
  await pass(10_500)
  expect(loading.value?.mask).toBe(true)
  if (cause === 'failed try') server.next.push(lost)
  if (cause === 'closed order') server.state = 'closed'
  if (cause === 'hidden page') page.hide()
  await pass(600)
  expect(loading.value !== null).toBe(cause === 'third try')
  await pass(1000)
  expect(loading.value).toBeNull()

  server.state = 'closed'
  await pass(3000)
  expect(order.value?.state).toBe(cause === 'hidden page' ? 'unpaid' : 'closed')
})

it('asks at the end of the time, 1, 2, 5 and 8 s later, and so on until the back end has closed the order', async () => {
  const { server, asked, order, load } = await open(4000)
  await pass(17_000)
  expect(asked).toEqual([0, 0, 1, 2, 4, 5, 6, 9, 12, 15])
  // The page may load in between, as when the network returns.
  await load()
  server.state = 'closed'
  await pass(1000)
  expect(order.value?.state).toBe('closed')
})

it('rests while covered, and shows a payment at the return although the load is slow and outdated', async () => {
  const { server, page, order, asked } = await open(600_000)
  page.hide()
  await pass(60_000)
  expect(asked).toEqual([0, 0])

  server.state = 'paid'
  server.next.push(() => new Promise((resolve) => setTimeout(resolve, 5000, { data: { state: 'unpaid' } })))
  page.show()
  await pass(1000)
  expect(order.value?.state).toBe('paid')
  await pass(5000)
  expect(order.value?.state).toBe('paid')
})

it('shows a payment at once, and asks on without a countdown until the order is issued', async () => {
  const { server, order, asked } = await open(4000)
  server.state = 'issuing'
  await pass(1000)
  expect(order.value?.state).toBe('issuing')
  server.next.push(lost)
  await pass(3500)
  expect(loading.value).toBeNull()
  server.state = 'paid'
  await pass(60_000)
  expect([order.value?.state, asked]).toEqual(['paid', [0, 0, 1, 2, 5]])
})

it('offers nothing for money that was taken, and asks on without a countdown until that is booked', async () => {
  const cashier = useOrderMoney()
  cashier.recall(paymentOf('ZORB', 7))
  const tell = cashier.begin()
  const { server, order, asked, isConfirming } = await open(NaN)
  expect(isConfirming.value).toBe(false)
  // The bank's app may report after the passenger has come back.
  tell('taken')
  expect(isConfirming.value).toBe(true)
  await pass(7000)
  server.state = 'paid'
  await pass(60_000)
  expect([order.value?.state, isConfirming.value, asked]).toEqual(['paid', false, [0, 0, 1, 2, 5, 8]])
  close()
  expect((await open(NaN, 'unpaid', 'ZORB 8')).isConfirming.value).toBe(false)
})

it('waits for an order that is being issued only while its page shows', async () => {
  const { server, page, order, asked } = await open(NaN, 'issuing')
  await pass(1500)
  page.hide()
  await pass(60_000)
  expect(asked).toEqual([0, 0, 1])
  server.state = 'paid'
  server.next.push(lost)
  page.show()
  await pass(1000)
  expect(order.value?.state).toBe('paid')
})
