import type { Value } from '@/common/api/call'
import type { UserInfo } from '@/common/api/passenger'
import type { FlightParam, LiveryOrderRequest } from '@/common/api/taxi'
import type { Road } from '@/features/ride/drivingRoute'
import { TAB } from '@/features/ride/kinds'
import type { VicariousPassenger } from '@/store'
import type { SiteResult } from '../records'
import type { CarKind } from './carKinds'

/** The colours of taxis that may answer an order. */
export const TAXI_GROUP = { any: 0, blue: 1, red: 2 } as const

/** All that a booking page knows when its button is pressed. */
export type OrderChoices = {
  /** One of `TAB`. */
  tabIndex: number
  pickup: SiteResult
  dropOff: { toLat: Value; toLon: Value; toAddress: string; isOpenGetOffAddress: Value }
  road?: Pick<Road, 'distanceNum' | 'durationNum'> | null
  /** 1 if the ride goes on the monthly account. */
  isGroupOrder: number
  groupId: number
  carKind: CarKind
  rider?: Partial<VicariousPassenger> | null
  kestoNoCarJumpFlag: number
  /** The time of a booked ride. */
  useTime?: string
  /** The flight of an airport pick-up. */
  fightParam?: FlightParam
}

type Caller = Partial<Pick<UserInfo, 'phoneAreaCode' | 'phone' | 'name'>>

export function buildOrder(choices: OrderChoices, user: Caller): LiveryOrderRequest {
  const { tabIndex, pickup, dropOff, road, isGroupOrder, groupId, carKind, rider, useTime, fightParam } = choices
  return {
    orderType: tabIndex + 1,
    lat: pickup.location.lat,
    lon: pickup.location.lng,
    address: pickup.title,
    adCode: pickup.adCode,
    ...dropOff,
    ...(road && { estimatedDistance: road.distanceNum, estimatedTime: road.durationNum }),
    infoParam: {
      isGroupOrder,
      groupId,
      carKindId: carKind.carKindId,
      peopleNum: carKind.peopleNum,
      isCallOther: rider?.passengerPhone ? 1 : 0,
      // Each field has its own default, since a rider needs no name.
      passengerAreaCode: rider?.passengerAreaCode || user.phoneAreaCode || '',
      passengerPhone: rider?.passengerPhone || user.phone || '',
      passengerName: rider?.passengerName || user.name || '',
    },
    ...(choices.kestoNoCarJumpFlag !== 0 && { kestoNoCarJumpFlag: 1 as const }),
    ...(tabIndex === TAB.booked && { useTime }),
    ...(tabIndex === TAB.airport && { useTime: fightParam?.arrTime, fightParam }),
  }
}
