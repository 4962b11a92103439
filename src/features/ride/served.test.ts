import { beforeEach, expect, test, vi } from 'vitest'
import { type LiveryOrder, liveryOrder } from '@/common/api/taxi'
import { strToDate } from '@/common/time/date'
import { clearStorage } from '@/platform/storage'
import { sampleOrder } from '../../../tests/sample-ride'
import { awaitTaxi, isServed, learnOfTaxis, mayBeServed, noteTaxi } from './served'
import { shownOrder } from './states'

vi.mock('@/common/api/taxi', () => ({ liveryOrder: vi.fn() }))

const at = (clock: string) => strToDate(`2026-03-05 ${clock}:00`).getTime()
/** The order of nine o'clock. */
function order(status: number, { isForOther = false, ...more }: Partial<LiveryOrder> & { isForOther?: boolean } = {}) {
  const { liveryInfo, ...sample } = sampleOrder({ status, ...more })
  return { ...sample, liveryInfo: { ...liveryInfo, isCallOther: isForOther ? 1 : 0 } }
}

beforeEach(() => {
  clearStorage()
  vi.useFakeTimers({ now: at('09:06') })
})

test.each([
  ['whose driver is on the way', order(135), false],
  ['that has fetched the passenger', order(140), true],
  ['that is paid', order(150), true],
  ['that nobody has answered', order(106), false],
  ['that was cancelled', order(155), false],
  ['for somebody else, before a driver has taken it', order(100, { isForOther: true }), false],
  ['for somebody else, whose driver is on the way', order(130, { isForOther: true }), true],
])('a place that was known before the call of a taxi %s is over: %s', (_case, record, isOver) => {
  noteTaxi(shownOrder(record, false))
  expect([isServed(at('08:59')), isServed(at('09:01'))]).toEqual([isOver, false])
})

test.each([
  ['the passenger', false],
  ['somebody else', true],
])('whether the passenger may have left a place that was known while a taxi was awaited for %s', (_who, isForOther) => {
  noteTaxi(shownOrder(order(100, { isForOther }), false))
  noteTaxi(shownOrder(order(140, { isForOther }), false))
  expect([isServed(at('09:03')), mayBeServed(at('09:03'))]).toEqual([false, !isForOther])
})

test('the taxi of somebody else’s shared trip changes nothing', () => {
  noteTaxi(shownOrder(order(140), true))
  expect(isServed(at('08:59'))).toBe(false)
})

test('a booked taxi takes the passenger away at its time, not at that of the booking', () => {
  noteTaxi(shownOrder(order(140, { createTime: '2026-03-04 20:00:00', useTime: '2026-03-05 09:05:00' }), false))
  expect([isServed(at('09:04')), isServed(at('09:05'))]).toEqual([true, false])
})

test('a taxi that nobody has followed is looked for', async () => {
  awaitTaxi(1, '2026-03-05 09:00:00')
  awaitTaxi(2, '2026-03-05 20:00:00')
  expect(mayBeServed(at('08:59'))).toBe(false)
  vi.advanceTimersByTime(60_000)
  expect([isServed(at('08:59')), mayBeServed(at('08:59')), mayBeServed(at('09:01'))]).toEqual([false, true, false])
  vi.mocked(liveryOrder).mockResolvedValue({ code: 200, msg: '', data: order(145) })
  await learnOfTaxis()
  await learnOfTaxis()
  expect(isServed(at('08:59'))).toBe(true)
  expect(vi.mocked(liveryOrder).mock.calls).toEqual([[{ id: 1, showLoading: -1 }]])
})
