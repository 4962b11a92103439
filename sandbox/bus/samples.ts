/*
 * Makes the buttons that put a passenger's hire into a chosen state and open its page. As the
 * state follows from times, a sample sets how far off the pick-up is and how old the order is,
 * then pays, refunds, rates or closes it as needed. All samples share one trip and the first bus.
 * One more button places no order and opens the booking page with a trip filled in.
 */
import { pageUrl } from '../../src/shell/address'
import type { Button } from '../business'
import { DAY, HOUR, MINUTE, momentOf, now, timeText } from '../clock'
import { bookPayment, closeOrder } from '../order/book'
import type { Customer } from '../passengers'
import { bodyOf } from '../reply'
import { type Hire, type HireDetail, PAY_MINUTES, hires } from './hires'
import { BUSES, MERCHANT, costOf } from './offers'

const bus = BUSES[0]!
const TRIP = {
  address: '澳門國際機場',
  lat: '22.154620',
  lon: '113.579540',
  toAddress: '澳門旅遊塔',
  toLat: '22.176680',
  toLon: '113.542020',
  useDay: 2,
}

export const hireUrl = ({ id }: Hire) => pageUrl('/pages/order/charteredBus/orderDetails', { id })

type Sample = {
  title: string
  /** The milliseconds until the pick-up, and since the order. */
  ahead: number
  /**
   * An hour if left out.
   */
  age?: number
  isPaid?: true
  /**
   * Runs last, on the placed and possibly paid order. Its result is ignored.
   */
  then?: (hire: Hire) => unknown
}

/**
 * Takes the time since the refund and returns the step that records it.
 */
const refund = (age: number) => (hire: Hire) => (hire.detail.refund = { at: now() - age, reason: '行程有變' })
const rate = (hire: Hire) => (hire.detail.rating = { starLevel: 1, desc: '服務周到', at: now() - HOUR })

/**
 * The times must fit the limits in `statusOf`. A bus is arranged six hours ahead, so 12.5 hours
 * give 205 and two hours give 210. The trip lasts two days and the package eight hours, so a hire
 * ends 32 hours after its pick-up, and one that began 48 hours ago is completed. A refund takes
 * ten minutes, so one made 30 minutes ago is done.
 */
const SAMPLES: Record<string, Sample> = {
  unpaid: { title: 'unpaid (200)', ahead: 3 * DAY, age: 0 },
  processing: { title: 'paid, 12 h 30 min ahead (205)', ahead: 12.5 * HOUR, isPaid: true },
  arranged: { title: 'arranged (210)', ahead: 2 * HOUR, isPaid: true },
  completed: { title: 'completed (215)', ahead: -2 * DAY, age: 5 * DAY, isPaid: true },
  rated: { title: 'completed and rated', ahead: -2 * DAY, age: 5 * DAY, isPaid: true, then: rate },
  refunding: { title: 'refunding (220)', ahead: 3 * DAY, isPaid: true, then: refund(0) },
  refunded: { title: 'refunded (225)', ahead: 3 * DAY, isPaid: true, then: refund(30 * MINUTE) },
  cancelled: { title: 'cancelled (230)', ahead: 3 * DAY, then: (hire) => closeOrder(hire) },
  closed: { title: 'closed unpaid (235)', ahead: 3 * DAY, age: (PAY_MINUTES + 1) * MINUTE },
}

/**
 * Places the order in the past by its age, since the state depends on when it was made and paid.
 */
function placeSample(passenger: Customer, { ahead, age = HOUR, isPaid, then }: Sample): Hire {
  const request: HireDetail['request'] = {
    ...TRIP,
    orderType: 6,
    useTime: timeText(now() + ahead, 'YYYY-MM-DD HH:mm:00'),
    productId: bus.productId,
    carId: bus.carId,
    isCallOther: 0,
    passengerRemark: '有四件大行李',
    passengerName: passenger.name,
    passengerAreaCode: passenger.phoneAreaCode,
    passengerPhone: passenger.phone,
  }
  const cost = costOf(bus, request)
  // The start is read back from the text, which is cut to the minute, so the two agree.
  const detail = { request, bus, cost, startsAt: momentOf(request.useTime) }
  const hire = hires.place(passenger, { amount: Number(cost.amount), detail, createdAt: now() - age })
  // Paid a minute after the order, which for the usual age is 59 minutes ago. That is past the
  // minute that `statusOf` waits after a payment before it shows 210.
  if (isPaid) bookPayment(hire, { at: hire.createdAt + MINUTE })
  then?.(hire)
  return hire
}

/**
 * The pick-up at nine in the morning lies outside the hours of the night fee.
 */
function bookingUrl() {
  const { package: packageDetail, productId, carId, attrName, brandName } = bus
  const info = {
    ...TRIP,
    useTime: timeText(now() + 3 * DAY, 'YYYY-MM-DD 09:00:00'),
    VehicleModel: { productId, carId, attrName, brandName, merchantId: MERCHANT.id },
    businessDetails: { merchantName: MERCHANT.name },
    packageDetail,
  }
  return pageUrl('/pages/order/charteredBus/ToBeSubmitted', { info })
}

/** A test may send other values for `ahead` and `age`. */
export const buttons: Button[] = [
  { name: 'bus.booking', title: 'A booking to confirm', press: bookingUrl },
  ...Object.entries(SAMPLES).map(([name, sample]): Button => ({
    name: `bus.${name}`,
    title: `An order: ${sample.title}`,
    // The body comes last, so its values replace the sample's. The order is placed at the press,
    // and its times count from then.
    press: async (passenger, context) => hireUrl(placeSample(passenger, { ...sample, ...(await bodyOf(context)) })),
  })),
]
