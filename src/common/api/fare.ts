import { get, type Value } from './call'

/** MOP */
export type FareEstimate = { minAmount: Value; maxAmount: Value }

/** Distances in metres, times in seconds, amounts in MOP. */
export type PricingRule = {
  firstDistance: Value
  firstCharge: Value
  stepDistance: Value
  stepCharge: Value
  waitingSecond: Value
  waitingCharge: Value
  luggageCharge: Value
  /** "A" for a way from one place to another, "B" for boarding at `origin` */
  routeFeeList: { feeGroup: 'A' | 'B'; origin: string; destination: string; chargeAmount: Value }[]
}

type PlannedRide = {
  distance: Value
  startLatitude: Value
  startLongitude: Value
  endLatitude: Value
  endLongitude: Value
}

export const getEstimatedAmount = get<(ride: PlannedRide) => FareEstimate | null>('/app/livery/getEstimatedAmount')
export const sysPricingRuleInfo = get<(query?: object) => PricingRule>('/app/sysPricingRule/getInfo')
