import { TAB } from '@/features/ride/kinds'
import type { Aim, SiteResult } from '../records'
import { ROAD, pageAfterDropOff } from '../road'

const TIP = 'travel.travel.tip.'

export type Ride = {
  /** One of `TAB`. */
  tabIndex: number
  pickup: SiteResult
  /** The pin stands, and its place has a name. */
  isNamed: boolean
  /** Immediate calls are suspended. */
  isStopCall: boolean
  /** An order is still under way. */
  hasOrder: boolean
  hasFlight: boolean
  /** Why no taxi can stop at the pick-up; empty where one can. */
  forbidden: string
  /** Title of the drop-off where one is required. */
  dropOff?: string
  aimType: Aim
}

/** What the call button does: nothing, tell something, remind of the order, or open the page that comes next. */
export type Step = { tell?: string; remind?: true; open?: string }

export const scopeTip = (aimType: Aim) => `${TIP}${aimType === 'end' ? 'scopeEnd' : 'scope'}`

const ORDINARY_KIND = 11
const SEARCH_RADIUS = 100

/** The question for the empty taxis around a place; its answer also tells whether the place is served. */
export const taxisAt = ({ location, adCode }: SiteResult) => ({
  lat: location.lat,
  lon: location.lng,
  adCode,
  carKindId: ORDINARY_KIND,
  searchRedius: SEARCH_RADIUS,
})

/** The first thing in the way decides. */
export function nextStep(ride: Ride): Step {
  const { tabIndex, dropOff } = ride
  if (tabIndex === TAB.now && ride.isStopCall) return {}
  if (!ride.isNamed) return { tell: `${TIP}fromAddress` }
  if (tabIndex === TAB.now && ride.hasOrder) return { remind: true }
  if (tabIndex === TAB.airport)
    return ride.hasFlight ? { open: ROAD.confirmCar } : { tell: 'travel.pickUp_pickUp.enterFlightNumber' }
  if (!ride.pickup.scope) return { tell: scopeTip(ride.aimType) }
  if (ride.forbidden) return { tell: ride.forbidden }
  if (dropOff === undefined) return { open: ROAD.confirmCar }
  if (!dropOff) return { tell: `${TIP}toAddressEmpty` }
  return { open: pageAfterDropOff(tabIndex) }
}
