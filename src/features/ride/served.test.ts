import { beforeEach, expect, test, vi } from 'vitest'
import { type LiveryOrder, liveryOrder } from '@/common/api/taxi'
import { strToDate } from '@/common/time/date'
import { ownKey } from '@/common/token'
import { clearStorage } from '@/platform/storage'
import { sampleOrder } from '../../../tests/sample-ride'
import { isServed, learnOfTaxis, mayBeServed, noteTaxi } from './served'
import { shownOrder } from './states'

vi.mock('@/common/api/taxi', () => ({ liveryOrder: vi.fn() }))
const answer = <Data>(data: Data) => ({ code: 200, msg: '', data })

const at = (clock: string) => strToDate(`2026-03-05 ${clock}:00`).getTime()
type Changes = Partial<LiveryOrder> & { isForOther?: boolean }
/** The order of nine o'clock, which has changed at two minutes past. */
function order(status: number, { isForOther = false, ...more }: Changes = {}) {
  const { liveryInfo, ...sample } = sampleOrder({ status, updateTime: '2026-03-05 09:02:00', ...more })
  return { ...sample, liveryInfo: { ...liveryInfo, isCallOther: isForOther ? 1 : 0 } }
}
/** The order's page shows these states, one after the other. */
const show = (...orders: LiveryOrder[]) => orders.forEach((one) => noteTaxi(shownOrder(one, false)))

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
  show({ ...record, status: 100 }, record)
  expect([isServed(at('08:59')), isServed(at('09:03'))]).toEqual([isOver, false])
})

test.each([
  ['the passenger', false],
  ['somebody else', true],
])(
  'whether the passenger may have left a place that became known while a taxi was awaited for %s',
  (_who, isForOther) => {
    show(order(100, { isForOther }), order(140, { isForOther }))
    expect([isServed(at('09:01')), mayBeServed(at('09:01'))]).toEqual([false, !isForOther])
  },
)

test('a ride that the app first sees after it has ended has taken the passenger along', () => {
  show(order(150))
  expect([isServed(at('08:59')), isServed(at('09:01'))]).toEqual([true, false])
})

test('the taxi of somebody else’s shared trip changes nothing', () => {
  for (const status of [100, 140]) noteTaxi(shownOrder(order(status), true))
  expect(isServed(at('08:59'))).toBe(false)
})

test('a place is doubtful if it was known before the passenger boarded, and later if before the ride’s end', () => {
  const places = () => ['09:01', '09:03', '09:05'].map((clock) => mayBeServed(at(clock) + 500))
  show(order(100), order(140))
  expect(places()).toEqual([true, false, false])
  // The passenger has got off in the same second.
  show(order(145, { updateTime: '2026-03-05 09:03:00' }))
  expect(places()).toEqual([true, true, false])
  // The fare is paid later, and the passenger looks at the ride again.
  show(order(150, { updateTime: '2026-03-05 09:06:00' }))
  expect(places()).toEqual([true, true, false])
})

test('a ride by a clock that was ahead says nothing of a place that becomes known once the clock is right', () => {
  show(order(100), order(145))
  vi.setSystemTime(at('06:10'))
  expect(isServed(at('06:05'))).toBe(false)
})

test('a taxi that nobody has followed is looked at when it is due, and until it has come', async () => {
  show(order(100), order(110, { id: 2, orderType: 2, useTime: '2026-03-05 20:00:00' }))
  vi.mocked(liveryOrder).mockRejectedValueOnce({ errMsg: 'request:fail timeout' })
  await learnOfTaxis()
  // Nobody knows whether it has come.
  expect([isServed(at('08:59')), mayBeServed(at('08:59')), mayBeServed(at('09:06'))]).toEqual([false, true, false])
  vi.mocked(liveryOrder).mockResolvedValue(answer(order(145)))
  await learnOfTaxis()
  await learnOfTaxis()
  expect([isServed(at('08:59')), mayBeServed(at('09:04'))]).toEqual([true, false])
  expect(vi.mocked(liveryOrder).mock.calls).toEqual([[{ id: 1, showLoading: -1 }], [{ id: 1, showLoading: -1 }]])
})

test('what another tab knows counts here too, and is never overwritten', () => {
  show(order(100))
  const known = { awaited: [], calledAt: at('09:05') }
  localStorage.setItem(`quvano:${ownKey('taxisCalled')}`, JSON.stringify(known))
  expect(isServed(at('09:04'))).toBe(true)
  show(order(100, { id: 2 }))
  expect(isServed(at('09:04'))).toBe(true)
})
