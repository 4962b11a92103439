import { TRAVEL_CAR_KIND, TRAVEL_CAR_KIND_PROMPTLY } from '@/common/const/travel'
import { TAB } from '@/features/ride/kinds'

export type CarKindRow = (typeof TRAVEL_CAR_KIND)[number]
/** The chosen kind, as an order carries it. */
export type CarKind = { carKindId: number; peopleNum: number }

const ORDINARY_KIND = 11
export const ACCESSIBLE_KIND = 13

/** What can be chosen on a ride tab. */
export const carKindsOf = (appointment: number) =>
  appointment === TAB.now ? TRAVEL_CAR_KIND_PROMPTLY : TRAVEL_CAR_KIND

/** The tab's first kind stands in for one that it doesn't have. */
export function carKindRow(appointment: number, carKindId?: number | string): CarKindRow {
  const rows = carKindsOf(appointment)
  return rows.find(({ value }) => value === Number(carKindId)) ?? rows[0]!
}

export const carKindOf = ({ value, peopleNum }: CarKindRow): CarKind => ({ carKindId: value, peopleNum })

/** For a call now the ordinary kind means whichever taxi is nearest. */
export const isAnyTaxi = (appointment: number, carKindId: number) =>
  appointment === TAB.now && carKindId === ORDINARY_KIND
