import { scopeTip } from '@/features/travel/order/call'
import { type Refusal, checkTimeChosen } from '@/features/travel/order/orderChecks'
import type { SiteResult } from '@/features/travel/records'

export type RideAhead = {
  useTime: string
  pickup: SiteResult
  dropOff: SiteResult
  /** The message about the forbidden area around the pick-up. */
  forbidden?: string
}

export function checkPickup({ title, scope }: SiteResult): Refusal | undefined {
  if (!title) return { tell: 'travel.travel.tip.fromAddress' }
  if (!scope) return { tell: scopeTip('start') }
}

/** The first reason why the ride can't be booked as it was chosen. */
export function checkRideAhead({ useTime, pickup, dropOff, forbidden }: RideAhead): Refusal | undefined {
  const refusal = checkTimeChosen(useTime) ?? checkPickup(pickup)
  if (refusal) return refusal
  if (forbidden !== undefined) return { tell: forbidden || 'travel.travel.carNumTop' }
  if (!dropOff.title) return { tell: 'travel.travel.tip.toAddressEmpty' }
}
