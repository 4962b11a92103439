import type { FlightInfo, FlightParam } from '@/common/api/taxi'
import { createNum } from '@/common/text/text'
import { TAB } from '@/features/ride/kinds'
import { NO_DROP_OFF } from '@/features/ride/states'
import { isSite } from '@/features/travel/bookingPages'
import { type CarKind, carKindsOf } from '@/features/travel/order/carKinds'
import { type OrderChoices, TAXI_GROUP } from '@/features/travel/order/order'
import { type GroupAccount, type Refusal, checkGroup, checkTimeChosen } from '@/features/travel/order/orderChecks'
import type { Booking } from '@/features/travel/records'
import { isFlight } from '@/features/travel/time/flight'
import { type Opened, readOwnRecord } from '@/shell/address'
import type { VicariousPassenger } from '@/store'

/** The choices on the page when its button is pressed. */
export type Ride = Booking & {
  /** The ticked taxi colours. */
  colours: number[]
  group: GroupAccount
  carKind: CarKind
  rider: VicariousPassenger | null
  useTime: string
  flight: FlightInfo | null
  /** Minutes after the landing; 0 until they are chosen. */
  afterArrTime: number
}

const LIFTING_SEAT_KIND = 15

/** The kinds of cars on offer. Only red taxis have a lifting seat. */
export const offeredKinds = (tabIndex: number, colours: number[]) =>
  carKindsOf(tabIndex).filter(({ value }) => value !== LIFTING_SEAT_KIND || colours.includes(TAXI_GROUP.red))

export function readFlight(page: Opened): FlightInfo | null {
  const flight = readOwnRecord<FlightInfo>(page, 'fightParam')
  return isFlight(flight) ? flight : null
}

/** The choices for the minutes from the landing to the taxi. */
export const LANDING_TIMES = createNum(30, 120, 5).map(Number)
export const readLandingTime = (text?: string) => LANDING_TIMES.find((minutes) => minutes === Number(text)) ?? 0

function checkLanding({ flight, afterArrTime }: Ride): Refusal | undefined {
  if (!flight) return { tell: 'travel.pickUp_pickUp.enterFlightNumber' }
  if (!afterArrTime) return { tell: 'travel.confirmCar_reservation.selectFlightTime' }
}

/** The first reason why the ride can't be ordered as it was chosen. */
export function checkRide(ride: Ride): Refusal | undefined {
  if (!isSite(ride.addressDetails.result)) return { tell: 'travel.travel.tip.fromAddress' }
  if (ride.colours.length === 0) return { tell: 'travel.confirmCar_flight.tip.noSelect' }
  const refusal = checkGroup(ride.group)
  if (refusal || ride.tabIndex === TAB.now) return refusal
  return ride.tabIndex === TAB.airport ? checkLanding(ride) : checkTimeChosen(ride.useTime)
}

const flightParamOf = (flight: FlightInfo, afterArrTime: number): FlightParam => ({
  flightNo: flight.flightNo,
  company: flight.flightCompany,
  dep: flight.flightDep,
  depAirport: flight.flightDepAirport,
  planDate: flight.flightPlanDate,
  arr: flight.flightArr,
  arrAirport: flight.flightArrAirport,
  arrTime: flight.flightArrtimeReadyDate,
  afterArrTime,
})

export function orderChoicesOf(ride: Ride): OrderChoices {
  const { tabIndex, colours, carKind, rider, useTime, flight } = ride
  return {
    tabIndex,
    pickup: ride.addressDetails.result,
    dropOff: NO_DROP_OFF,
    isGroupOrder: ride.group.order,
    groupId: colours.length === 1 ? colours[0]! : TAXI_GROUP.any,
    carKind,
    rider,
    kestoNoCarJumpFlag: tabIndex === TAB.airport ? 0 : ride.kestoNoCarJumpFlag,
    useTime,
    fightParam: flight ? flightParamOf(flight, ride.afterArrTime) : undefined,
  }
}
