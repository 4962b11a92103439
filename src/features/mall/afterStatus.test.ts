import { describe, expect, it } from 'vitest'
import { countdownOf, withDays } from '@/common/time/countdown'
import { afterStatus, allowedTypes, isAwaitingGoods, isLocked } from './afterStatus'

describe('an after-sale request', () => {
  const STATES = [0, 1, 2, 3, 4, 5, 6, 7]

  it.each([
    ['money back only', { afterType: 1, experssType: 2 }, [99, 99, 99, 99, 4, 5, 6, 7], []],
    ['a return by post', { afterType: '2', experssType: '1' }, [0, 1, 2, 3, 4, 5, 6, 7], [1]],
    ['a return to a store', { afterType: 2, experssType: 2 }, [0, 1, 1, 3, 4, 5, 6, 7], [2]],
  ])('for %s shows its states, and its card counts down while goods are awaited', (_, kind, shown, awaiting) => {
    const inState = (state: number) => ({ ...kind, saleAfterStatus: String(state) })
    expect(STATES.map(inState).map(afterStatus)).toEqual(shown)
    expect(STATES.filter((state) => isAwaitingGoods(inState(state)))).toEqual(awaiting)
  })

  it.each([{}, { afterType: 3, saleAfterStatus: 0 }, { afterType: 1, saleAfterStatus: '' }])(
    '%j has no state',
    (record) => expect(afterStatus(record)).toBeUndefined(),
  )

  it('locks its line until it has ended without a refund', () => {
    const locking = STATES.filter((state) => isLocked({ saleOrderAfter: { id: 1, saleAfterStatus: String(state) } }))
    expect(locking).toEqual([0, 1, 2, 3, 4])
    expect(isLocked({})).toBe(false)
  })

  it.each([
    [{ expressType: 1 }, ['1']],
    [{ expressType: '1', expressTime: '2026-03-01 10:00:00' }, ['1', '2']],
    [{ expressType: 2, selfPickupStatus: '1' }, ['1']],
    [{ expressType: 2, selfPickupStatus: 2 }, ['1', '2']],
    [undefined, ['1', '2']],
  ])('for the order %j may be of the types %j', (order, types) =>
    expect(allowedTypes(order).map(({ value }) => value)).toEqual(types),
  )
})

it.each([
  [(72 * 60 + 30) * 60_000, '03天00時30分'],
  [(47 * 60 + 59) * 60_000 + 59_000, '01天23時59分'],
  [-1, '00天00時00分'],
])('%i ms are left as %s', (left, text) => expect(withDays(countdownOf(left), 'DD天HH時mm分')).toBe(text))
