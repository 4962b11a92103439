/*
 * Moves rides through their stages by the world's clock. From a ride's stage and story, stepOf
 * tells what comes next and how long after the stage began; take carries that out, sends the
 * notice and charges the card once the ride is unpaid. moveRides catches up on all steps that are
 * due, while stepOn forces a single one. Waiting times and the car's place both count from
 * detail.since, so a wrong since would shift both.
 */
import type { LiveryOrderRequest } from '../../src/common/api/taxi'
import { defineSwitch } from '../business'
import { MINUTE, SECOND, momentOf, now } from '../clock'
import { tellOfStage } from '../messages/rideNotices'
import { closeOrder } from '../order/book'
import type { Customer } from '../passengers'
import { chargeCard } from '../payment/senseless'
import { isFull } from '../travel/ahead'
import { fareOf } from '../travel/tariff'
import { carOf, dropOffOf, metresOf, pickupOf } from './car'
import { type Ride, type Stage, type Story, isAlive, newLiveryId, rides } from './rides'

/** The car's speed in metres a second. */
const CAR_SPEED = 12

/**
 * openRide copies the choice into the new ride, so a change here leaves rides that are already
 * open as they are.
 */
export const story = defineSwitch<Story>('ride.story', 'The next ride', {
  'goes as usual': 'usual',
  'finds nobody who answers': 'nobody',
  'is reassigned on the way': 'reassigned',
  'gets a driver who is on another trip': 'otherTrip',
  'is taken by an ordinary taxi, once that is called too': 'ordinaryTaxi',
  'is ended by the office as unanswered (106)': 'noReply',
  'is cancelled by the office (155)': 'cancelled',
  'fails, if it is booked (120)': 'full',
})

export const pace = defineSwitch(
  'ride.pace',
  'Rides go on',
  { 'as in life': 1, 'five times faster': 5, 'twenty times faster': 20, 'only step by step': 0 },
  // The present stage begins anew, since the time that has passed at the old pace doesn't count at the new one.
  () => aliveRides().forEach(({ detail }) => (detail.since = now())),
)

/** The next stage, and the milliseconds after which it comes. */
type Step = { after: number; to: Stage | 'anotherCar'; remark?: string }

/**
 * In milliseconds at pace 1: 600 metres take 50 seconds.
 */
const driving = (metres: number) => (metres / CAR_SPEED) * SECOND

/** The stage of a booking after the operator has dealt with it. */
const bookingOf = ({ useTime = '', infoParam }: LiveryOrderRequest): Stage =>
  isFull(useTime, infoParam.carKindId) ? 'waitlisted' : 'linedUp'

/**
 * The order of the cases matters: the two endings by the office apply to bookings too, and what
 * follows the orderType line concerns immediate rides only.
 */
function endOfSearch({ detail: { story, request, since, alsoCalledAt } }: Ride): Step {
  if (story === 'noReply') return { after: 20 * SECOND, to: 'noReply' }
  if (story === 'cancelled') return { after: 20 * SECOND, to: 'cancelled', remark: '客服取消' }
  if (request.orderType !== 1) return { after: 10 * SECOND, to: story === 'full' ? 'failed' : bookingOf(request) }
  // Counts from the start of the search, as every step does. If the taxi is called 40 seconds into
  // it, the step is due after 46 seconds at pace 1. Without that call the ride falls through to
  // the 30 minutes below.
  if (story === 'ordinaryTaxi' && alsoCalledAt) return { after: alsoCalledAt - since + 6 * SECOND, to: 'takenOver' }
  if (story === 'nobody' || story === 'ordinaryTaxi') return { after: 30 * MINUTE, to: 'noReply' }
  return { after: 15 * SECOND, to: 'assigned' }
}

function stepOf(ride: Ride): Step | undefined {
  const { stage, story, since, useAt, liveryIds } = ride.detail
  // The time from the start of the stage until so many minutes before departure, but at least 20
  // seconds. For a ride at 14:00, ahead(10) is 50 minutes if the stage began at 13:00, and 20
  // seconds if it began at 13:55.
  const ahead = (minutes: number) => Math.max(20 * SECOND, useAt - minutes * MINUTE - since)
  switch (stage) {
    case 'searching':
      return endOfSearch(ride)
    case 'waitlisted':
      return { after: ahead(55), to: story === 'nobody' ? 'closed' : 'linedUp' }
    case 'linedUp':
      return story === 'nobody' ? { after: ahead(25), to: 'closed' } : { after: ahead(10), to: 'assigned' }
    case 'assigned':
      return { after: 8 * SECOND, to: story === 'otherTrip' ? 'onOtherTrip' : 'coming' }
    case 'onOtherTrip':
      return { after: driving(metresOf(ride, stage)), to: 'coming' }
    case 'coming':
      // The ride has two ids after the first change of car, so the second car drives on to the
      // pick-up. Without the check on the length it would be handed on again and again.
      if (story === 'reassigned' && liveryIds.length === 1) return { after: 15 * SECOND, to: 'anotherCar' }
      return { after: driving(metresOf(ride, stage)), to: 'arrived' }
    case 'arrived':
      return { after: 20 * SECOND, to: 'riding' }
    case 'riding':
      // A trip of less than 240 metres still lasts 20 seconds.
      return { after: Math.max(20 * SECOND, driving(metresOf(ride, stage))), to: 'unpaid' }
  }
}

const WITH_DRIVER: Stage[] = ['assigned', 'onOtherTrip', 'coming', 'arrived', 'riding', 'unpaid']
const WITHOUT_FARE: Stage[] = ['noReply', 'failed', 'cancelled', 'takenOver', 'closed']

/** Moves a ride into a stage. All changes go through this function. Only a payment makes a ride paid. */
export function enter(ride: Ride, stage: Stage, { at = now(), remark }: { at?: number; remark?: string } = {}) {
  // The remark is overwritten even when none is given, so one from an earlier stage doesn't
  // linger.
  Object.assign(ride.detail, { stage, since: at, remark })
  if (WITH_DRIVER.includes(stage)) ride.detail.hasDriver = true
  if (WITHOUT_FARE.includes(stage)) closeOrder(ride, 'cancelled', at)
  if (stage === 'unpaid')
    ride.amount = fareOf({ metres: metresOf(ride, 'riding'), from: pickupOf(ride), to: dropOffOf(ride) })
}

/**
 * The further id also selects the next driver and another stand, so it has to be added before
 * anything reads the ride in its new stage.
 */
export function reassign(ride: Ride, at = now()) {
  ride.detail.liveryIds.push(newLiveryId())
  enter(ride, 'assigned', { at })
}

/**
 * The stage is entered first, because the notice and the charge work on the ride as it then is:
 * enter has set the fare, and an amount is due only in the stage unpaid.
 */
function take(ride: Ride, { to, remark }: Step, at: number) {
  if (to === 'anotherCar') reassign(ride, at)
  else enter(ride, to, { at, remark })
  tellOfStage(ride)
  if (to === 'unpaid') chargeCard(ride)
}

/**
 * Ignores the waiting time and the pace, so it also works when rides go on only step by step. A
 * ride without a next step is left alone.
 */
export function stepOn(ride: Ride) {
  const step = stepOf(ride)
  if (step) take(ride, step, now())
}

const aliveRides = () => rides.all().filter(isAlive)

/** Carries out the steps that are due, each at its own moment. */
export function moveRides() {
  // Pace 0 stops all rides, and it must not reach the division below.
  if (pace.value() === 0) return
  for (const ride of aliveRides()) {
    // One jump of the clock may cover several steps. Each is dated to the moment it was due, not
    // to now: 30 seconds after a usual call at pace 1, the ride was assigned at 15 and has been
    // coming since 23, so its car has driven 84 metres.
    for (let step = stepOf(ride); step; step = stepOf(ride)) {
      const at = ride.detail.since + step.after / pace.value()
      if (at > now()) break
      take(ride, step, at)
    }
  }
}

export const carNow = (ride: Ride) => carOf(ride, ((now() - ride.detail.since) / SECOND) * pace.value() * CAR_SPEED)

export function openRide(passenger: Customer, request: LiveryOrderRequest, createdAt = now()): Ride {
  const wait = (request.fightParam?.afterArrTime ?? 0) * MINUTE
  // For a flight the wait after landing is added: 18:00 and 30 minutes give 18:30. An immediate
  // ride counts from its creation, whatever useTime it carries.
  const useAt = request.orderType !== 1 && request.useTime ? momentOf(request.useTime) + wait : createdAt
  return rides.place(passenger, {
    amount: 0,
    createdAt,
    detail: { request, story: story.value(), liveryIds: [newLiveryId()], stage: 'searching', since: createdAt, useAt },
  })
}
