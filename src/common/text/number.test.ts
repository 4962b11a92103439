import { describe, expect, it } from 'vitest'
import { accAdd, accDiv, accMul, accSub, getByteLength, showSaleNumber } from './number'

describe('exact decimals', () => {
  it.each([
    ['0.1 + 0.2', accAdd(0.1, 0.2), 0.3],
    ['two decimals, whatever comes in', accAdd('1.005', 0), 1.01],
    ['0.3 - 0.1', accSub(0.3, 0.1), 0.2],
    ['nothing left is 0, not -0', accSub(0, '0.001'), 0],
    ['halves go up, also below zero', accSub(0, 0.125), -0.12],
    ['1.1 × 3', accMul(1.1, 3), 3.3],
    ['19.99 × 3', accMul(19.99, 3, 2), 59.97],
    ['1.15 × 0.9 = 1.035', accMul(1.15, 0.9, 2), 1.04],
    ['whole numbers', accMul('2.5', 1, 0), 3],
    ['0.3 ÷ 0.1', accDiv(0.3, 0.1), 3],
    ['10 ÷ 3', accDiv(10, 3, 2), 3.33],
    ['1 ÷ 3 as a number has it', accDiv(1, 3), 1 / 3],
    ['an empty text is 0', accAdd('', '5.50'), 5.5],
    ['by zero', accDiv(5, 0, 2), Infinity],
    ['0 ÷ 0', accDiv(0, ''), NaN],
    ['no number', accMul('abc', 2), NaN],
  ])('%s', (_case, result, expected) => expect(result).toBe(expected))
})

it.each([
  ['', undefined, 0],
  ['的士A', undefined, 5.2],
  ['的士A', 0.1, 5.4],
])('"%s" is drawn %s wider: %d', (text, extra, width) => expect(getByteLength(text, extra)).toBeCloseTo(width))

it.each([
  [99, 99],
  [undefined, undefined],
  [100, '100+'],
  ['950', '900+'],
  [9999, '9000+'],
  [10_000, '1.0万+'],
  [12_500, '1.3万+'],
  [99_999, '10.0万+'],
  [109_999, '10万+'],
])('%s sold is shown as %s', (count, expected) => expect(showSaleNumber(count)).toBe(expected))
