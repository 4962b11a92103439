import { expect, it } from 'vitest'
import { amountDue } from './amountDue'

it.each([
  [{}, 52.5],
  [{ amount: 47 }, 52.5],
  [{ discountAmount: 47.5 }, 52.5],
  [{ id: 7 }, 52.5],
  [{ id: 7, amount: 5 }, 47.5],
  [{ id: 7, amount: '5.00', discountAmount: 1 }, 47.5],
  [{ id: 7, amount: 60 }, 0.1],
  [{ id: 7, discountAmount: '47.50' }, 47.5],
  [{ id: 7, amount: 0, discountAmount: 47.5 }, 47.5],
  [{ id: 7, amount: -5 }, 52.5],
  [{ id: 7, discountAmount: 0 }, 52.5],
  [{ id: 7, discountAmount: 99 }, 52.5],
  [{ id: 7, discountAmount: 'free' }, 52.5],
])('of MOP 52.5 and the coupon %j, MOP %d is due', (coupon, due) => expect(amountDue(52.5, coupon)).toBe(due))
