import { scopeTip } from '@/features/travel/order/call'
import type { Aim, SiteResult } from '@/features/travel/records'
import { isMapPage, takesPointBack } from '@/features/travel/road'

export type Confirmation = {
  aim: Aim
  site: SiteResult
  /** The pin stands, and its place has a name. */
  isNamed: boolean
  /** The page was told of its ride, or has read the points around its pin. */
  hasPointData: boolean
  needsDropOff: boolean
  /** The ride's pick-up is known. */
  hasPickup: boolean
  pRoute: string
}

/** call: as the map's call button does; onward: to the page after the drop-off; answer: back to the page of `pRoute`. */
export type Outcome = { tell: string } | { go: 'call' | 'onward' | 'answer' }

/** What the confirm button does. The first thing in the way decides. */
export function outcomeOf({
  aim,
  site,
  isNamed,
  hasPointData,
  needsDropOff,
  hasPickup,
  pRoute,
}: Confirmation): Outcome {
  if (aim === 'start' && !hasPointData) return { tell: 'places.noPoints' }
  // Until then the place at hand is the one where the pin stood before.
  if (!isNamed) return { tell: aim === 'end' ? 'travel.travel.tip.toAddressEmpty' : 'travel.travel.tip.fromAddress' }
  if (!site.scope) return { tell: scopeTip(aim) }
  // The call takes the point for its pick-up, which a drop-off must never become.
  if (aim === 'start' && !needsDropOff && !takesPointBack(pRoute)) return { go: 'call' }
  return { go: aim === 'end' && hasPickup && isMapPage(pRoute) ? 'onward' : 'answer' }
}
