/*
 * Declares what a person or a test can steer about rides: switches for the search and the chat,
 * buttons that make or move a ride, and a list of the orders received. A button that makes a ride
 * builds it with `sampleRide` and answers with the page on which to open it. A button that changes
 * one looks the ride up among the passenger's rides at the moment of the press, so nothing here
 * remembers which ride was made last.
 */
import type { Button, List } from '../business'
import { DAY, MINUTE, timeText } from '../clock'
import { configSwitch } from '../config/settings'
import type { Customer } from '../passengers'
import { bodyOf } from '../reply'
import { enter, pace, reassign, stepOn, story } from './life'
import { type Ride, idsOf, isAlive, pageOfRide, rides, statusOf } from './rides'
import { type Sample, sampleRide } from './samples'

/**
 * Seconds, in the order of the parameters: 60 and 120 are the 1:00 and 2:00 in the labels below.
 */
const times = (searchDuration: number, firstNotifyTime: number, lastNotifyTime: number) => ({
  searchDuration,
  firstNotifyTime,
  lastNotifyTime,
})

/**
 * The keys are the labels by which an option is chosen, so rewording one breaks tests that set the
 * switch by its label. In the once-call option the search lasts 60 seconds and both notices come
 * after it; in the other two it lasts 180 and outlasts them.
 */
const noCar = configSwitch('ride.noCar', 'While no car is found', {
  'final search: choices at 1:00, last notice at 2:00': {
    isOpenOnceCall: 0,
    enableFinalFixedSearch: 1,
    ...times(180, 60, 120),
  },
  'once-call: choices at 1:00 and 2:00, last notice at 3:00': {
    isOpenOnceCall: 1,
    enableFinalFixedSearch: 0,
    ...times(60, 120, 180),
  },
  'plain: last notice at 1:00': { isOpenOnceCall: 0, enableFinalFixedSearch: 0, ...times(180, 60, 120) },
})

const chat = configSwitch('ride.chat', 'The chat with the driver is', {
  open: { openExchangeSwitch: '1' },
  closed: { openExchangeSwitch: '0' },
})

export const switches = [story, pace, noCar, chat]

/** A button that makes a ride. A test may send a `Sample` of its own, whose fields replace the button's. */
const making = (name: string, title: string, sample: Sample, isShare = false): Button => ({
  name: `ride.${name}`,
  title,
  // The fields of the body are spread last and so win, but only at the top level. A body of `{
  // request: { address } }` sent to `ride.booking` replaces that button's whole `request`, its
  // `orderType: 2` included, and an ordinary ride comes out.
  async press(passenger, context) {
    const ride = sampleRide(passenger, { ...sample, ...(await bodyOf<Sample>(context)) })
    const { isHistory, useAt } = ride.detail
    // For a button that doesn't share, this is `false`, and spreading `false` adds no fields to
    // the page's address. The time is read from the finished ride, since the body may have changed
    // it.
    const shared = isShare && { id: idsOf(ride).liveryId, isShare, useTime: timeText(useAt) }
    return pageOfRide(ride, { ...shared, ...(isHistory && { historyOrder: 1 }) })
  },
})

const changing = (name: string, title: string, change: (ride: Ride) => void): Button => ({
  name: `ride.${name}`,
  title,
  // `find` takes the first match, so the word "newest" in the titles holds as long as `rides.of`
  // lists the newest first. Without a living ride the press does nothing and is still answered as
  // done.
  press(passenger: Customer) {
    const ride = rides.of(passenger).find(isAlive)
    if (ride) change(ride)
  },
})

/**
 * `sampleRide` ends a ride 20 minutes after its call, but not later than now. With an age of 20
 * minutes the unpaid ride has just ended; with 25 the paid one ended five minutes ago. The stages
 * that only bookings have get `orderType` 2 by themselves, while a booking that still searches has
 * to ask for it.
 */
export const buttons: Button[] = [
  making('searching', 'A ride that searches (100)', {}),
  making('assigned', 'A ride with a driver (130)', { stage: 'assigned' }),
  making('onOtherTrip', 'The driver is on another trip (135)', { stage: 'onOtherTrip' }),
  making('coming', 'The driver is coming (135)', { stage: 'coming' }),
  making('arrived', 'The driver waits (135)', { stage: 'arrived' }),
  making('riding', 'A ride under way (140)', { stage: 'riding' }),
  making('unpaid', 'An unpaid ride (145)', { stage: 'unpaid', age: 20 * MINUTE }),
  making('paid', 'A paid ride (150)', { stage: 'paid', age: 25 * MINUTE }),
  making('cancelled', 'Cancelled while searching (155)', { stage: 'cancelled', remark: '行程有變' }),
  making('cancelledLate', 'Cancelled with a driver (155)', { stage: 'cancelled', hasDriver: true, remark: '行程有變' }),
  making('noReply', 'Not answered (106)', { stage: 'noReply' }),
  making('booking', 'A booking, just made (100)', { request: { orderType: 2 } }),
  making('waitlisted', 'A booking on the waiting list (115)', { stage: 'waitlisted' }),
  making('linedUp', 'A booking with its car (125)', { stage: 'linedUp', ahead: 25 * MINUTE }),
  making('failed', 'A failed booking (120)', { stage: 'failed' }),
  making('closed', 'A closed booking (160)', { stage: 'closed' }),
  making('shared', 'A shared trip', { stage: 'coming' }, true),
  making('sharedOld', 'A shared trip of two days ago', { stage: 'paid', age: 2 * DAY }, true),
  changing('next', 'The newest ride takes its next step', stepOn),
  changing('reassign', 'The newest ride gets another car', reassign),
  {
    name: 'ride.correctFare',
    title: 'The newest unpaid fare is corrected to MOP 95',
    // Searches by stage, so a newer ride that isn't unpaid is passed over. The fare is set in
    // place without entering a stage, and the ride stays unpaid.
    press(passenger) {
      const ride = rides.of(passenger).find(({ detail }) => detail.stage === 'unpaid')
      if (ride) ride.amount = 95
    },
  },
  changing('end', 'The office cancels the newest ride', (ride) => enter(ride, 'cancelled', { remark: '客服取消' })),
]

/**
 * Optional parts are undefined when their field is, and the filter drops them: an ordinary order
 * has no `useTime`. Parts such as `groupId 0` stay, because the text around the zero makes them
 * truthy.
 */
function lineOf(ride: Ride): string {
  const { request, stage, remark, alsoCalledAt } = ride.detail
  const { orderType, useTime, address, toAddress, fightParam, infoParam } = request
  return [
    idsOf(ride).telecallOrderNo,
    `orderType ${orderType}`,
    useTime && `useTime ${useTime}`,
    `${address} → ${toAddress}`,
    fightParam && `flight ${fightParam.flightNo} + ${fightParam.afterArrTime} min`,
    `carKindId ${infoParam.carKindId}`,
    `peopleNum ${infoParam.peopleNum}`,
    `groupId ${infoParam.groupId}`,
    `isGroupOrder ${infoParam.isGroupOrder}`,
    request.estimatedDistance && `estimatedDistance ${request.estimatedDistance}`,
    `for ${infoParam.passengerName} ${infoParam.passengerAreaCode} ${infoParam.passengerPhone}`,
    alsoCalledAt && 'ordinary taxi called too',
    `${statusOf(ride)} ${stage}`,
    remark,
  ]
    .filter(Boolean)
    .join(' · ')
}

export const lists: List[] = [
  {
    name: 'ride.orders',
    title: 'Orders received, the newest first',
    // A function, so that each look at the list reads the rides as they are then.
    lines: () => rides.all().map((ride) => ({ text: lineOf(ride), open: pageOfRide(ride) })),
  },
]
