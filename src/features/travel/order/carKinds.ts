import { TRAVEL_CAR_KIND, TRAVEL_CAR_KIND_PROMPTLY } from '@/common/const/travel'
import { TAB } from '@/features/ride/kinds'

export type CarKindRow = (typeof TRAVEL_CAR_KIND)[number]
/** The chosen kind, as an order carries it. */
export type CarKind = { carKindId: number; peopleNum: number }

const ORDINARY_KIND = 11
export const ACCESSIBLE_KIND = 13

/** The kinds of cars on a ride tab. */
export const carKindsOf = (appointment: number) =>
  appointment === TAB.now ? TRAVEL_CAR_KIND_PROMPTLY : TRAVEL_CAR_KIND

/** The row of a chosen kind. If the tab doesn't have it, the tab's first kind. */
export function carKindRow(appointment: number, carKindId?: number | string): CarKindRow {
  const rows = carKindsOf(appointment)
  return rows.find(({ value }) => value === Number(carKindId)) ?? rows[0]!
}

export const carKindOf = ({ value, peopleNum }: CarKindRow): CarKind => ({ carKindId: value, peopleNum })

/** Whether any taxi will do: for a call now the ordinary kind means the nearest taxi. */
export const isAnyTaxi = (appointment: number, carKindId: number) =>
  appointment === TAB.now && carKindId === ORDINARY_KIND
