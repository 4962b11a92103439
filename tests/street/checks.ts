import type { LiveryOrder, LiveryOrderRequest } from '../../src/common/api/taxi'
import type { Deed } from './passenger'
import { type Leg, places } from './plan'
import { PAGES, type Route, type Sight, legOf, rideLegOf } from './sight'

/** The rules for every ride. Each check below gives a complaint, or nothing. */
export const RULES = {
  ownTap: 'No order or payment without a tap of its own',
  once: 'None twice for a double tap',
  places: 'The places ordered are those shown',
  whereabouts: 'The taxi comes to where the passenger is, or has chosen',
  questions: 'No question about a pick-up that is known',
  truth: 'Once the network is calm the screen says what the sandbox knows',
  free: 'Nothing stays blocked',
}
export type Complaint = { rule: keyof typeof RULES; about: string } | undefined

/** The last tap that was meant to order, or to pay. */
export type Wish = { isDouble: boolean; isGranted: boolean }

export function hasOwnTap(deed: Deed, wish?: Wish): Complaint {
  if (wish?.isGranted && wish.isDouble) return { rule: 'once', about: `a second ${deed} went out for one double tap` }
  if (!wish || wish.isGranted) return { rule: 'ownTap', about: `nobody has asked for this ${deed}` }
}

/** The metres by which a pick-up may be moved to a stop nearby. It keeps its name. */
const NEARBY = 150

function isAt(name: string, lat: unknown, lon: unknown) {
  const place = places.find((one) => one.name === name)
  return !place || Math.hypot(place.latitude - Number(lat), place.longitude - Number(lon)) * 111_000 < NEARBY
}

export function ordersWhatIsShown(order: LiveryOrderRequest, { from, to }: Route): Complaint {
  const { address, lat, lon, toAddress, toLat, toLon } = order
  if (address === from && toAddress === to && isAt(address, lat, lon) && isAt(toAddress, toLat, toLon)) return
  const ordered = `${address} (${lat}, ${lon}) → ${toAddress} (${toLat}, ${toLon})`
  return { rule: 'places', about: `shown was ${from} → ${to}, ordered is ${ordered}` }
}

const [ASSIGNED, UNPAID, PAID, CANCELLED] = [130, 145, 150, 155]
const LEG_OF_STATUS: Record<number, Leg> = {
  100: 'finding',
  130: 'pick-up',
  135: 'pick-up',
  140: 'on the way',
  145: 'fare',
  150: 'finished',
}

function lieOfRidePage(sight: Sight, ride: LiveryOrder) {
  const { status, carNumber, orderAmount, orderEvaluation, address, toAddress } = ride
  if (rideLegOf(sight) !== LEG_OF_STATUS[status]) return `the ride is at ${status}, its page at "${rideLegOf(sight)}"`
  const owed = [
    status !== CANCELLED && carNumber,
    ...(status === UNPAID ? [`MOP ${orderAmount}`, address, toAddress] : []),
    status === PAID && (orderEvaluation ? '查看評價' : '非常滿意'),
  ]
  const missing = owed.find((words) => words && !sight.text.includes(words))
  return missing && `the ride's page doesn't say "${missing}"`
}

function lieOfCashier(sight: Sight, { status, amount }: LiveryOrder) {
  // The screen says that it knows nothing, and offers another try.
  if (sight.text.includes('重試')) return
  if ((legOf(sight) === 'paid') !== (status === PAID))
    return `the ride is at ${status}, the cashier at "${legOf(sight)}"`
  const shown = /MOP ?([\d.]+)/.exec(sight.text)?.[1]
  // A coupon reduces a fare only when the fare is paid.
  if (status === PAID ? Number(shown) !== Number(amount) : !(Number(shown) <= Number(amount)))
    return `the fare is ${amount}, the cashier says ${shown}`
}

/**
 * The map's false words about unfinished orders. It asks for them when it comes into view, and doesn't mention a ride
 * whose driver has only just been found.
 */
function lieOfMap({ text }: Sight, rides: LiveryOrder[], ridesWhenAsked = rides) {
  const [now, then] = [rides, ridesWhenAsked].map((list) => list.find(({ status }) => status < PAID)?.status)
  if (now !== then || now === ASSIGNED) return
  if (text.includes('去看看') !== Boolean(now))
    return now ? `the map is silent about a ride at ${now}` : 'the map reminds of no ride'
}

export function saysWhatIsKnown(sight: Sight, rides: LiveryOrder[], ridesWhenAsked?: LiveryOrder[]): Complaint {
  const ride = rides.find(({ orderId }) => new RegExp(`orderId\\W+${orderId}`).test(sight.address))
  const lies: Record<string, () => string | false | undefined> = {
    [PAGES.map]: () => lieOfMap(sight, rides, ridesWhenAsked),
    [PAGES.ride]: () => (ride ? lieOfRidePage(sight, ride) : 'the page shows no ride that is known'),
    [PAGES.cashier]: () => (ride ? lieOfCashier(sight, ride) : 'the cashier shows no ride that is known'),
  }
  const about = lies[sight.path]?.()
  return about ? { rule: 'truth', about } : undefined
}

export function isFree(sight: Sight): Complaint {
  if (sight.isWaiting) return { rule: 'free', about: 'the page still waits and takes no tap' }
  if (legOf(sight) === 'calling') return { rule: 'free', about: 'the call button is still locked' }
  if (sight.controls.length === 0) return { rule: 'free', about: 'there is nothing to tap' }
}
