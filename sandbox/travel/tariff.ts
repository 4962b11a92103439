import type { FareEstimate, PricingRule } from '../../src/common/api/fare'
import type { LngLat } from '../city/plane'

/** The meter's tariff, in metres, seconds and MOP. */
export const tariff = {
  firstDistance: 1600,
  firstCharge: 21,
  stepDistance: 220,
  stepCharge: 2,
  waitingSecond: 60,
  waitingCharge: 2,
  luggageCharge: 3,
  routeFeeList: [
    { feeGroup: 'A', origin: '澳門半島', destination: '路環', chargeAmount: 5 },
    { feeGroup: 'A', origin: '氹仔', destination: '路環', chargeAmount: 2 },
    { feeGroup: 'B', origin: '澳門國際機場', destination: '', chargeAmount: 8 },
  ],
} satisfies PricingRule

export type Trip = {
  metres: number
  /** The seconds for which the taxi stood still. */
  waitingSeconds?: number
  /** The ends of the trip. With them the trip also costs the fees of its route. */
  from?: LngLat
  to?: LngLat
}

/** The latitudes at which Taipa and Coloane begin, seen from the north. */
const TAIPA = 22.172
const COLOANE = 22.137
/** The terminal, and about 300 m around it in degrees. */
const AIRPORT: LngLat = [113.57954, 22.15462]
const AROUND = 0.003
/** On a bad day a taxi stands still for so many seconds on each kilometre, and drives a little farther. */
const JAM_SECONDS = 60
const DETOUR = 1.08

const islandOf = ([, latitude]: LngLat) => (latitude > TAIPA ? '澳門半島' : latitude > COLOANE ? '氹仔' : '路環')
const isAtAirport = (point: LngLat) => point.every((degrees, axis) => Math.abs(degrees - AIRPORT[axis]!) < AROUND)

function routeFees(from: LngLat, to: LngLat): number {
  const boarding = isAtAirport(from) ? '澳門國際機場' : ''
  return tariff.routeFeeList
    .filter(({ feeGroup, origin, destination }) =>
      feeGroup === 'B' ? origin === boarding : origin === islandOf(from) && destination === islandOf(to),
    )
    .reduce((sum, { chargeAmount }) => sum + chargeAmount, 0)
}

/** The fare in whole MOP. Each begun step counts, and each full period of waiting. */
export function fareOf({ metres, waitingSeconds = 0, from, to }: Trip): number {
  const steps = Math.ceil(Math.max(0, metres - tariff.firstDistance) / tariff.stepDistance)
  const waits = Math.floor(waitingSeconds / tariff.waitingSecond)
  const fees = from && to ? routeFees(from, to) : 0
  return tariff.firstCharge + steps * tariff.stepCharge + waits * tariff.waitingCharge + fees
}

/** The estimated fares on empty streets and on a bad day. */
export function estimateOf(trip: Trip): FareEstimate {
  const waitingSeconds = Math.ceil(trip.metres / 1000) * JAM_SECONDS
  return { minAmount: fareOf(trip), maxAmount: fareOf({ ...trip, metres: trip.metres * DETOUR, waitingSeconds }) }
}
