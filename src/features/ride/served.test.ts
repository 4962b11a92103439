import { beforeEach, expect, test, vi } from 'vitest'
import { tolvikOrderSearch } from '@/common/api/dispatch'
import { orderList } from '@/common/api/order'
import { type LiveryOrder, liveryOrder } from '@/common/api/taxi'
import { strToDate } from '@/common/time/date'
import { ownKey } from '@/common/token'
import { clearStorage, setStorage } from '@/platform/storage'
import { sampleOrder } from '../../../tests/sample-ride'
import { awaitTaxi, isServed, learnOfTaxis, mayBeServed, noteTaxi } from './served'
import { shownOrder } from './states'

vi.mock('@/common/api/taxi', () => ({ liveryOrder: vi.fn() }))
vi.mock('@/common/api/order', () => ({ orderList: vi.fn() }))
vi.mock('@/common/api/dispatch', () => ({ tolvikOrderSearch: vi.fn() }))
const answer = <Data>(data: Data) => ({ code: 200, msg: '', data })

const at = (clock: string) => strToDate(`2026-03-05 ${clock}:00`).getTime()
/** The order of nine o'clock. */
function order(status: number, { isForOther = false, ...more }: Partial<LiveryOrder> & { isForOther?: boolean } = {}) {
  const { liveryInfo, ...sample } = sampleOrder({ status, ...more })
  return { ...sample, liveryInfo: { ...liveryInfo, isCallOther: isForOther ? 1 : 0 } }
}

beforeEach(() => {
  clearStorage()
  vi.clearAllMocks()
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

test('a taxi in a state of a newer back end may have come', () => {
  noteTaxi(shownOrder(order(147), false))
  expect([isServed(at('08:59')), mayBeServed(at('09:03')), mayBeServed(at('09:06'))]).toEqual([false, true, false])
})

test('the taxi of somebody else’s shared trip changes nothing', () => {
  noteTaxi(shownOrder(order(140), true))
  expect(isServed(at('08:59'))).toBe(false)
})

test('a booked taxi takes the passenger away at its time, not at that of the booking', () => {
  noteTaxi(shownOrder(order(140, { createTime: '2026-03-04 20:00:00', useTime: '2026-03-05 09:05:00' }), false))
  expect([isServed(at('09:04')), isServed(at('09:05'))]).toEqual([true, false])
})

test('a ride by a clock that was ahead says nothing of a place that becomes known once the clock is right', () => {
  noteTaxi(shownOrder(order(100), false))
  noteTaxi(shownOrder(order(145), false))
  expect(mayBeServed(at('08:59'))).toBe(true)
  vi.setSystemTime(at('06:10'))
  expect(mayBeServed(at('06:10'))).toBe(false)
  // A place from before that ride is still in doubt.
  expect(mayBeServed(at('08:59'))).toBe(true)
})

test('a taxi that nobody has followed is looked for', async () => {
  awaitTaxi(1, '2026-03-05 09:00:00')
  awaitTaxi(2, '2026-03-05 20:00:00')
  expect(mayBeServed(at('08:59'))).toBe(false)
  vi.advanceTimersByTime(60_000)
  expect([isServed(at('08:59')), mayBeServed(at('08:59')), mayBeServed(at('09:01'))]).toEqual([false, true, true])
  expect(mayBeServed(Date.now() - 30_000)).toBe(false)
  vi.mocked(liveryOrder).mockResolvedValue(answer(order(145)))
  await learnOfTaxis()
  await learnOfTaxis()
  expect(isServed(at('08:59'))).toBe(true)
  expect(vi.mocked(liveryOrder).mock.calls).toEqual([[{ id: 1, showLoading: -1 }]])
})

test('a place is doubtful if it was known before the passenger boarded, and later if before the ride’s end', () => {
  const doubts = () => ['09:01', '09:03', '09:05'].map((clock) => mayBeServed(at(clock) + 500))
  awaitTaxi(1, '2026-03-05 09:00:00')
  noteTaxi(shownOrder(order(140, { updateTime: '2026-03-05 09:02:00' }), false))
  expect(doubts()).toEqual([true, false, false])
  // The passenger has got off in the same second.
  noteTaxi(shownOrder(order(150, { updateTime: '2026-03-05 09:03:00' }), false))
  expect(doubts()).toEqual([true, true, false])
})

test.each([
  ['has taken it over', 155, async () => answer({ status: 2, carList: [{}], orderType: 'KESTO' }), [true, true]],
  ['has not come', 106, async () => answer({ status: 1, carList: [] }), [false, false]],
  ['may have come, as nobody answers', 155, () => Promise.reject({ errMsg: 'request:fail timeout' }), [false, true]],
])('an order has ended, and the ordinary taxi that was called too %s', async (_case, status, search, served) => {
  setStorage(ownKey('alsoCalledRide'), '1')
  awaitTaxi(1, '2026-03-05 09:00:00')
  vi.mocked(liveryOrder).mockResolvedValue(answer(order(status)))
  vi.mocked(tolvikOrderSearch).mockImplementation(search)
  noteTaxi(shownOrder(order(status), false))
  await learnOfTaxis()
  vi.advanceTimersByTime(60_000)
  expect([isServed(at('08:59')), mayBeServed(at('08:59'))]).toEqual(served)
})

test('a taxi that was called on another phone counts too, and is looked at once', async () => {
  setStorage('token', 'A')
  const rows = [order(100, { id: 3 }), order(145, { id: 2 }), order(150, { id: 1 })]
  vi.mocked(orderList).mockResolvedValue({
    rows: rows.map((detail) => ({ status: `${detail.status}`, detail })),
  } as never)
  vi.mocked(liveryOrder).mockResolvedValue(answer(order(145, { id: 2 })))
  await learnOfTaxis()
  // The passenger looks at an earlier ride.
  noteTaxi(shownOrder(order(150, { id: 1 }), false))
  await learnOfTaxis()
  expect([isServed(at('08:59')), isServed(at('09:01'))]).toEqual([true, false])
  expect(vi.mocked(liveryOrder).mock.calls).toEqual([[{ id: 2, showLoading: -1 }]])
})

test('what another tab knows counts here too, and is never overwritten', () => {
  awaitTaxi(1)
  const known = { awaited: [], servedUntil: at('09:05') }
  localStorage.setItem(`quvano:${ownKey('taxisCalled')}`, JSON.stringify(known))
  expect(isServed(at('09:04'))).toBe(true)
  awaitTaxi(2)
  expect(isServed(at('09:04'))).toBe(true)
})
