import { expect, it } from 'vitest'
import { type Launches, launchesAfter, moneyOf } from './launches'

const MINUTE = 60_000

/** Each launch begins a minute after the one before it, and has its number for an amount. */
function after(news: [launch: number, news: Parameters<typeof launchesAfter>[2]][]) {
  const known = news.reduce<Launches>(
    (before, [launch, event]) => launchesAfter(before, { at: launch * MINUTE, amount: launch }, event),
    {},
  )
  return (minutes: number) => {
    const { isCharged, isTaken, isUntold, amount } = moneyOf(known, minutes * MINUTE)
    return [isTaken ? 'taken' : isUntold ? 'untold' : 'free', isCharged, amount]
  }
}

it.each([
  ['the app was ended at the bank', [[1, 'opening']], ['untold', false, 1]],
  [
    'a bank’s page was opened',
    [
      [1, 'opening'],
      [1, 'opened'],
    ],
    ['untold', false, 1],
  ],
  [
    'the phone has no such app',
    [
      [1, 'opening'],
      [1, 'missing'],
    ],
    ['free', false, undefined],
  ],
  [
    'the wallet was closed',
    [
      [1, 'opening'],
      [1, 'cancelled'],
    ],
    ['free', false, undefined],
  ],
  [
    'the wallet has paid',
    [
      [1, 'opening'],
      [1, 'paid'],
    ],
    ['taken', true, 1],
  ],
  [
    'the bank’s app tells late',
    [
      [1, 'opening'],
      [1, 'opened'],
      [1, 'taken'],
    ],
    ['taken', true, 1],
  ],
  [
    'a second try is cancelled',
    [
      [1, 'opening'],
      [2, 'opening'],
      [2, 'cancelled'],
    ],
    ['untold', false, 1],
  ],
  [
    'a second try has no app',
    [
      [1, 'opening'],
      [2, 'opening'],
      [2, 'missing'],
    ],
    ['untold', false, 1],
  ],
  [
    'the first try is cancelled late',
    [
      [1, 'opening'],
      [2, 'opening'],
      [1, 'cancelled'],
    ],
    ['untold', false, 2],
  ],
  [
    'a second try is paid',
    [
      [1, 'opening'],
      [2, 'opening'],
      [2, 'taken'],
    ],
    ['taken', true, 2],
  ],
] as const)('%s', (_, news, money) => expect(after(news.map(([launch, event]) => [launch, event]))(3)).toEqual(money))

it('asks once taken money should long be booked, also after a further try that was cancelled', () => {
  expect(after([[1, 'paid']])(30)).toEqual(['taken', true, 1])
  expect(after([[1, 'paid']])(31)).toEqual(['untold', true, 1])
  expect(
    after([
      [1, 'paid'],
      [32, 'opening'],
      [32, 'cancelled'],
    ])(33),
  ).toEqual(['untold', true, 1])
})
