import { isMapPage, takesPointBack } from '@/features/travel/bookingPages'
import { scopeTip } from '@/features/travel/order/call'
import type { Aim, SiteResult } from '@/features/travel/records'

export type Confirmation = {
  aim: Aim
  site: SiteResult
  /** The pin stands still, and its place has a name. */
  isNamed: boolean
  /** The page knows its ride, or has loaded the points around its pin. */
  hasPointData: boolean
  needsDropOff: boolean
  /** The ride's pick-up is known. */
  hasPickup: boolean
  pRoute: string
}

/** call: like the map's call button. onward: to the page after the drop-off. answer: back to the page of `pRoute`. */
export type Outcome = { tell: string } | { go: 'call' | 'onward' | 'answer' }

/** Decides what the confirm button does. The first obstacle counts. */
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
  // Until the pin's place has a name, the known place is the earlier one.
  if (!isNamed) return { tell: aim === 'end' ? 'travel.travel.tip.toAddressEmpty' : 'travel.travel.tip.fromAddress' }
  if (!site.scope) return { tell: scopeTip(aim) }
  // A call uses the point as its pick-up, so it must not be a drop-off.
  if (aim === 'start' && !needsDropOff && !takesPointBack(pRoute)) return { go: 'call' }
  return { go: aim === 'end' && hasPickup && isMapPage(pRoute) ? 'onward' : 'answer' }
}
