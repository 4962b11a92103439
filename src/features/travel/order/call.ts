import { TAB } from '@/features/ride/kinds'
import { BOOKING_PAGES, pageAfterDropOff } from '../bookingPages'
import type { Aim, SiteResult } from '../records'

const TIP = 'travel.travel.tip.'

export type Ride = {
  /** One of `TAB`. */
  tabIndex: number
  pickup: SiteResult
  /** The pin stands still, and its place has a name. */
  isNamed: boolean
  /** Immediate calls are suspended. */
  isStopCall: boolean
  /** An order is still under way. */
  hasOrder: boolean
  hasFlight: boolean
  /** The reason why no taxi can stop at the pick-up. Empty if one can. */
  forbidden: string
  /** The drop-off's name, if the operator requires one. */
  dropOff?: string
  aimType: Aim
}

/** The result of a tap on the call button: a message, a reminder of the order, the next page, or nothing. */
export type Step = { tell?: string; remind?: true; open?: string }

export const scopeTip = (aimType: Aim) => `${TIP}${aimType === 'end' ? 'scopeEnd' : 'scope'}`

const ORDINARY_KIND = 11
const SEARCH_RADIUS = 100

/** The query for the empty taxis around a place. Its answer also tells whether the place is served. */
export const taxisAt = ({ location, adCode }: SiteResult) => ({
  lat: location.lat,
  lon: location.lng,
  adCode,
  carKindId: ORDINARY_KIND,
  searchRedius: SEARCH_RADIUS,
})

/** Decides what the call button does. The first obstacle counts. */
export function nextStep(ride: Ride): Step {
  const { tabIndex, dropOff } = ride
  if (tabIndex === TAB.now && ride.isStopCall) return {}
  if (!ride.isNamed) return { tell: `${TIP}fromAddress` }
  if (tabIndex === TAB.now && ride.hasOrder) return { remind: true }
  if (tabIndex === TAB.airport)
    return ride.hasFlight ? { open: BOOKING_PAGES.confirmCar } : { tell: 'travel.pickUp_pickUp.enterFlightNumber' }
  if (!ride.pickup.scope) return { tell: scopeTip(ride.aimType) }
  if (ride.forbidden) return { tell: ride.forbidden }
  if (dropOff === undefined) return { open: BOOKING_PAGES.confirmCar }
  if (!dropOff) return { tell: `${TIP}toAddressEmpty` }
  return { open: pageAfterDropOff(tabIndex) }
}
