import { expect, it } from 'vitest'
import { amountText, priceDot, shortAmount, stockOf, sumOf, unitAmount, wholePart } from './price'

it.each([
  [12.5, '12.50', '12', '.50'],
  ['12', '12.00', '12', ''],
  [0.05, '0.05', '0', '.05'],
  [1.005, '1.01', '1', '.01'],
  [12.999, '13.00', '13', ''],
  [null, '0.00', '0', ''],
  ['', '0.00', '0', ''],
])('writes %s as %s', (amount, text, whole, dot) => {
  expect([amountText(amount), wholePart(amount), priceDot(amount)]).toEqual([text, whole, dot])
  expect(shortAmount(amount)).toBe(whole + dot)
})

it('adds and divides exactly', () => {
  expect(sumOf([0.1, '0.2', undefined])).toBe('0.30')
  expect([unitAmount(100, '3'), unitAmount('2.01', 2), unitAmount(5, 0)]).toEqual(['33.33', '1.01', '5.00'])
})

it.each([
  [{ stock: '3' }, 3],
  [{ stock: 0 }, 0],
  [{ stock: null }, 99],
  [{}, 99],
])('counts the stock of %o as %i', (sku, stock) => expect(stockOf(sku)).toBe(stock))
