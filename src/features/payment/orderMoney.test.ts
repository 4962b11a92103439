import { expect, it } from 'vitest'
import { type Openings, openingsAfter, openingsUnpaid, moneyOf } from './orderMoney'

const MINUTE = 60_000

type News = Parameters<typeof openingsAfter>[2]
/** The news about the first or second opening. "not paid" is the passenger's answer to the question before a payment. */
type Event = `${number} ${News}` | 'not paid'

/** Adds an event. Each opening has a number, which is also its minute and its amount. */
function after(known: Openings, event: Event) {
  if (event === 'not paid') return openingsUnpaid(known)
  const [opening, news] = event.split(' ') as [string, News]
  return openingsAfter(known, { at: Number(opening) * MINUTE, amount: Number(opening) }, news)
}

const PAGE: Event[] = ['1 opening', '1 opened']
const APP: Event[] = ['1 opening', '1 opened', '1 taken']

/**
 * The state at a minute after these events. taken: the order can't be paid. asks: the passenger is asked before paying
 * or cancelling. charged, perhaps, unpaid: what the app remembers about the money for a week.
 */
it.each<[what: string, minute: number, events: Event[], stands: 'taken' | 'asks' | 'free', is: string, of?: number]>([
  ['no bank was opened', 3, [], 'free', 'unpaid'],
  ['the app was ended at the bank', 3, ['1 opening'], 'asks', 'perhaps', 1],
  ['a bank’s page was opened', 30, PAGE, 'asks', 'perhaps', 1],
  ['it was opened half an hour ago', 31, PAGE, 'free', 'perhaps', 1],
  ['the phone has no such app', 3, ['1 opening', '1 missing'], 'free', 'unpaid'],
  ['the wallet was closed', 3, ['1 opening', '1 cancelled'], 'free', 'unpaid'],
  ['the wallet has paid', 3, ['1 opening', '1 paid'], 'taken', 'charged', 1],
  ['the bank’s app tells late', 30, APP, 'taken', 'charged', 1],
  ['taken money should long be booked', 31, APP, 'asks', 'charged', 1],

  ['a second try is cancelled', 3, [...PAGE, '2 opening', '2 cancelled'], 'asks', 'perhaps', 1],
  ['a second try has no app', 3, [...PAGE, '2 opening', '2 missing'], 'asks', 'perhaps', 1],
  ['the first try is cancelled late', 3, ['1 opening', '2 opening', '1 cancelled'], 'asks', 'perhaps', 2],
  ['only the second try is recent', 31, [...PAGE, '2 opening'], 'asks', 'perhaps', 2],
  ['a second try is paid', 3, [...PAGE, '2 opening', '2 taken'], 'taken', 'charged', 2],
  ['a try long after taken money is cancelled', 33, [...APP, '32 opening', '32 cancelled'], 'asks', 'charged', 1],

  ['the passenger hasn’t paid', 3, [...PAGE, 'not paid'], 'free', 'unpaid'],
  ['… in two tries', 3, [...PAGE, '2 opening', 'not paid'], 'free', 'unpaid'],
  ['… and the wallet fails only then', 3, ['1 opening', 'not paid', '1 opened'], 'free', 'unpaid'],
  ['… and tries again', 3, [...PAGE, 'not paid', '2 opening'], 'asks', 'perhaps', 2],
  ['… and tries again, in vain', 3, [...PAGE, 'not paid', '2 opening', '2 cancelled'], 'free', 'unpaid'],
  ['… but the bank’s app tells otherwise', 3, [...PAGE, 'not paid', '1 taken'], 'taken', 'charged', 1],
  ['… as they say long after the bank’s app has told otherwise', 31, [...APP, 'not paid'], 'asks', 'charged', 1],
])('%s: at minute %i', (_, minute, events, stands, is, of) => {
  const money = moneyOf(events.reduce(after, {}), minute * MINUTE)
  expect([
    money.isTaken ? 'taken' : money.isUntold ? 'asks' : 'free',
    money.isCharged ? 'charged' : money.mayHavePaid ? 'perhaps' : 'unpaid',
    money.amount,
  ]).toEqual([stands, is, of])
})
