import { describe, expect, it } from 'vitest'
import { type Sku, choose, defaultSku, shownGroups, specsOf } from './specs'

const product = (specsIds: string | undefined, skus: Record<string, Partial<Sku>>) =>
  specsOf({
    specsIds,
    materialSpecsGoodsList: Object.entries(skus).map(
      ([specsIds, sku]) => ({ specsIds, status: 0, stock: '9', ...sku }) as Sku,
    ),
  })

const socks = product('c:Colour;1:Red;12:Blue|s:Size;5:S;6:M', {
  '1-5': { stock: 3 },
  '12-6': { stock: '0' },
  '12-5': { status: 1 },
})
/** A product with the same values in both groups. */
const twins = product('a:A;1:a1;2:a2;3:a3|b:B;1:b1;2:b2;3:b3', { '1-2': {}, '2-1': {}, '2-3': { stock: 0 } })
const points = product('m:Motif;1:one;2:two;3:three', {
  1: { pointsMallSaleStatus: 1 },
  2: { pointsMallSaleStatus: 4, stock: 0 },
  3: { pointsMallSaleStatus: '0' },
})

/** "*" marks the chosen option, "!" a sold-out one. */
const drawn = (...input: Parameters<typeof shownGroups>) =>
  shownGroups(...input)
    .map(({ options }) =>
      options.map((one) => `${one.isChosen ? '*' : ''}${one.isSoldOut ? '!' : ''}${one.label}`).join(' '),
    )
    .join(' | ')

describe('the options that a sheet offers', () => {
  it.each([
    ['only sizes of the chosen colour', socks, '1-5', false, '*Red Blue | *S'],
    ['a sold-out choice, not drawn as chosen', socks, '12-6', false, 'Red !Blue | !M'],
    ['no value that only the other group carries', twins, '1-2', false, '*a1 a2 | *b2'],
    ['what is sold out with the other choice', twins, '2-1', false, 'a1 *a2 | *b1 !b3'],
    ['points goods by their state, not their stock', points, '1', true, '*!one two three'],
    ['not 1 because of 12', product('c:C;1:one;12:twelve', { 12: {} }), '12', false, '*twelve'],
    ['a label with a colon', product('c:Scale;1:1:43', { 1: {} }), '1', false, '*1:43'],
    ['nothing without a tree', product(undefined, { '': {} }), '', false, ''],
  ])('%s', (_, specs, chosen, isPoints, expected) => {
    expect(drawn(specs, chosen.split('-'), isPoints)).toBe(expected)
  })
})

it.each([
  [twins, '2-1', 1, '3', '2-3'],
  [twins, '1-2', 0, '2', '2-1'],
  [socks, '1-5', 0, '12', '12-6'],
  [socks, '7-5', 1, '6', undefined],
])('a tap leads to an SKU that exists (%#)', (specs, chosen, at, value, expected) => {
  expect(choose(specs, chosen.split('-'), at, value)?.specsIds).toBe(expected)
})

it.each([
  ['the first in stock', product('', { a: { status: 2 }, b: { stock: '0' }, c: {} }), false, 'c'],
  ['the first when all are sold out', product('', { a: { stock: 0 }, b: { stock: 0 } }), false, 'a'],
  ['the first redeemable', points, true, '3'],
  ['none when none is on sale', product('', { a: { status: 1 }, b: { status: undefined } }), false, undefined],
])('a product opens on %s', (_, specs, isPoints, expected) => {
  expect(defaultSku(specs, isPoints)?.specsIds).toBe(expected)
})
