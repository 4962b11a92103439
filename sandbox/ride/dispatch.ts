/*
 * Answers the app's questions to the dispatch about a ride, found by its dispatch number. The
 * stage, story and ids of the ride are turned into the dispatch's own codes, and the car's place
 * is worked out afresh for each question. The functions here only read the ride; life.ts moves it
 * from stage to stage.
 */
import type { Context } from 'hono'
import type { DispatchOrderStatus, DispatchSearchResult } from '../../src/common/api/dispatch'
import type { Calls } from '../business'
import { MINUTE, now, timeText } from '../clock'
import { NO_SUCH_ORDER } from '../order/book'
import { ok, refuse } from '../reply'
import { driverOf, otherTripEndOf } from './car'
import { carNow } from './life'
import { type Ride, type Stage, dispatchNumberOf, liveryIdOf, rideByDispatchNumber } from './rides'

const [ENDED, REASSIGNED] = [2, 11]
/** How many milliseconds before a booked ride its car is named. */
const CAR_SHOWS = 30 * MINUTE
/** The dispatch's own numbers of the stages. Those that are missing count as the end. */
const STEPS: Partial<Record<Stage, number>> = {
  searching: 1,
  waitlisted: 1,
  linedUp: 3,
  assigned: 5,
  onOtherTrip: 6,
  coming: 7,
  arrived: 8,
  riding: 9,
}

function searchOf(ride: Ride): DispatchSearchResult {
  const { stage, hasDriver, useAt } = ride.detail
  const carList = [{ carNum: driverOf(ride).plate }]
  // Comes before the other cases, since a ride taken over by an ordinary taxi is closed and would
  // otherwise be answered as having no car.
  if (stage === 'takenOver')
    return { status: 2, carList: [{ carNum: 'MT-31-08' }], orderType: 'KESTO', id: `K${ride.id}` }
  // The plate is known before the ride is assigned, since driverOf goes by the ride's ids. A
  // booking for 14:00 that is still lined up gets 6 from 13:30 on.
  if (stage === 'linedUp' && useAt - now() <= CAR_SHOWS) return { status: 6, carList, orderType: 'CALL' }
  // hasDriver stays true after a cancellation, so closed has to be asked as well.
  return hasDriver && !ride.closed ? { status: 2, carList, orderType: 'CALL' } : { status: 1, carList: [] }
}

function otherTripOf(ride: Ride): Partial<DispatchOrderStatus> {
  const { story, stage } = ride.detail
  if (story !== 'otherTrip') return { isPreOrder: 0, preOrderIsOver: 0 }
  const [preLon, preLat] = otherTripEndOf(ride)
  return { isPreOrder: 1, preOrderIsOver: stage === 'assigned' || stage === 'onOtherTrip' ? 0 : 1, preLon, preLat }
}

function statusOf(ride: Ride, askedNumber: string): DispatchOrderStatus {
  const newLiveryOrderId = liveryIdOf(ride)
  const newOrderId = dispatchNumberOf(newLiveryOrderId)
  // With the ids 3001 and 3002, D3001 is answered by 11 together with D3002 and 3002, under which
  // the caller can go on asking.
  if (askedNumber !== newOrderId) return { newStatus: REASSIGNED, newOrderId, newLiveryOrderId }
  const { stage, since } = ride.detail
  const car = carNow(ride)
  return {
    newStatus: STEPS[stage] ?? ENDED,
    gpsData: car && { lon: car.point[0].toFixed(6), lat: car.point[1].toFixed(6), direction: car.direction },
    driverArriveTime: stage === 'arrived' ? timeText(since, 'YYYYMMDDHHmmss') : '',
    ...otherTripOf(ride),
  }
}

/**
 * A number that is not a D followed by digits, or that belongs to no ride, is refused before
 * answer runs.
 */
const about = (answer: (ride: Ride, dispatchNumber: string) => unknown) => (context: Context) => {
  const dispatchNumber = context.req.query('orderId') ?? ''
  const ride = rideByDispatchNumber(dispatchNumber)
  return ride ? ok(context, answer(ride, dispatchNumber)) : refuse(context, NO_SUCH_ORDER)
}

export const dispatchCalls: Calls = (api) => {
  api.get('/prod-api/app/orvexa/realTimeOrderSearch', about(searchOf))
  api.get('/prod-api/app/orvexa/scheduleOrderSearch', about(searchOf))
  api.get('/prod-api/app/orvexa/orderStatusSearch', about(statusOf))
}
