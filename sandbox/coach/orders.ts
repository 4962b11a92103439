/*
 * Keeps the coach orders and derives from them what others need: status, seats held, tickets and
 * the order as the app shows it. The status isn't stored but worked out from payment, closing and
 * `later`, so it can't disagree with them. Booking and the sample buttons both add to the same
 * store, and the timetable subtracts the seats that its orders hold.
 */
import type { ExpressOrder } from '../../src/common/api/coach'
import type { Calls, List } from '../business'
import { DAY, MINUTE, now, timeText } from '../clock'
import { appConfig } from '../config/settings'
import { type Order, defineOrders, paidAmount, toCents } from '../order/book'
import type { Customer, PhoneNumber } from '../passengers'
import { qrPicture } from '../qrPicture'

export type Trip = Pick<ExpressOrder, 'orderType' | 'expressInfoList' | 'expressPassengerList'> & {
  /** The contact's number; without one the passenger's own. */
  contact?: PhoneNumber
  /** The order's state after the payment. */
  later?: 11 | 30 | 40
}

export const coachOrders = defineOrders<Trip>({
  kind: 'EXPRESS',
  letter: 'E',
  // A function, so that the setting is read when it is called and not once at loading.
  closeMinutes: () => Number(appConfig().expressOrderCloseTime),
})

/**
 * 0 is open and unpaid, 20 closed without payment, 10 paid. `later` replaces the 10 and has no
 * effect before the payment. With 20 and 40 the order's seats become free again in seatsTaken.
 */
export const statusOf = ({ payment, closed, detail }: Order<Trip>) => (payment ? (detail.later ?? 10) : closed ? 20 : 0)

/**
 * Adds up people, not rows: two adults and a child are two rows but 3 seats. No rows give 0.
 */
export const seatsOf = (passengers: { num: number }[]) => passengers.reduce((sum, { num }) => sum + num, 0)

/** The seats that orders hold. An order holds them until it is cancelled or refunded. */
export const seatsTaken = (code: string, day: string) =>
  seatsOf(
    coachOrders
      .all()
      .filter((order) => ![20, 40].includes(statusOf(order)))
      .filter(({ detail }) => detail.expressInfoList.some((leg) => leg.trainCode === code && leg.useDate === day))
      .flatMap(({ detail }) => detail.expressPassengerList),
  )

/**
 * The stored reduction is for one person, so a row of two with 30 each counts 60.
 */
const reductionOf = ({ expressPassengerList }: Trip) =>
  toCents(expressPassengerList.reduce((sum, { num, discountAmount }) => sum + num * discountAmount, 0))

/** A ticket for each seat and way. */
function ticketsOf({ id, detail }: Order<Trip>): ExpressOrder['expressTicketList'] {
  const seats = seatsOf(detail.expressPassengerList)
  // These are the same leg types that a booking must have: 2 and 3 for a return, 1 for a single
  // trip.
  return (detail.orderType === 5 ? [2, 3] : [1]).flatMap((type) =>
    Array.from({ length: seats }, (_, seat) => {
      // The type keeps the two ways apart: the second seat of return order 7 has T7202 and T7302.
      const ticketNo = `T${id}${type}${String(seat + 1).padStart(2, '0')}`
      return { type, ticketNo, qrCodeUrl: qrPicture(ticketNo) }
    }),
  )
}

/**
 * The detail is spread first, so that the fields below win over it. Status 40 arises only with a
 * payment, which is why the refund time can rely on `payment`; it lies 10 minutes after paying. An
 * unpaid order shows no tickets.
 */
const shownTrip = (order: Order<Trip>, passenger: Customer): ExpressOrder => ({
  ...order.detail,
  status: statusOf(order),
  orderNo: order.number,
  createTime: timeText(order.createdAt),
  amount: paidAmount(order),
  discountAmount: reductionOf(order.detail),
  payType: order.payment?.payType ?? 0,
  refundTime: statusOf(order) === 40 ? timeText(order.payment!.at + 10 * MINUTE) : '',
  phoneAreaCode: (order.detail.contact ?? passenger).phoneAreaCode,
  customerPhone: (order.detail.contact ?? passenger).phone,
  expressTicketList: order.payment ? ticketsOf(order) : [],
})

/**
 * Goes straight to `place` without the checks of a booking, so Z110 needn't be in the timetable.
 * The amount is that of two adults at 160.
 */
export const placeSampleTrip = (passenger: Customer) =>
  coachOrders.place(passenger, {
    amount: 320,
    detail: {
      orderType: 4,
      expressInfoList: [
        {
          fromCityName: '澳門',
          toCityName: '香港',
          trainCode: 'Z110',
          upStationName: '外港碼頭',
          upStationCode: 'MA01',
          downStationName: '太子',
          downStationCode: 'HK01',
          upTime: '10:00',
          useDate: timeText(now() + 3 * DAY, 'YYYY-MM-DD'),
        },
      ],
      expressPassengerList: [{ type: 1, num: 2, price: 160, discountAmount: 0 }],
    },
  })

/** Turns a sample order into a return trip with a child. */
export function addWayBack(order: Order<Trip>, useDate = timeText(now() + 5 * DAY, 'YYYY-MM-DD')) {
  // The order is changed in place and not copied. It must be a single trip: a second call would
  // add one more leg and double the amount again.
  const { detail } = order
  const out = detail.expressInfoList[0]!
  detail.orderType = 5
  // The way back swaps the stations of the first leg. Z218 is a run of the timetable with 9 seats,
  // so this sample's three people leave 6 on that day.
  detail.expressInfoList.push({
    fromCityName: out.toCityName,
    upStationName: out.downStationName,
    upStationCode: out.downStationCode,
    toCityName: out.fromCityName,
    downStationName: out.upStationName,
    downStationCode: out.upStationCode,
    trainCode: 'Z218',
    upTime: '18:00',
    useDate,
  })
  detail.expressPassengerList.push({ type: 2, num: 1, price: 120, discountAmount: 0 })
  // The prices in the rows are for one way: (320 + 120) * 2 = 880.
  order.amount = 2 * (order.amount + 120)
  return order
}

function lineOf(order: Order<Trip>): string {
  const { expressInfoList, expressPassengerList } = order.detail
  const legs = expressInfoList.map(
    (leg) => `${leg.trainCode} ${leg.useDate} ${leg.upTime} ${leg.upStationName} → ${leg.downStationName}`,
  )
  const facts = [`seats ${seatsOf(expressPassengerList)}`, `MOP ${order.amount}`, `status ${statusOf(order)}`]
  return [order.number, ...legs, ...facts].join(' · ')
}

export const orderList = (open: (id: number) => string): List => ({
  name: 'coach.orders',
  title: 'Orders',
  // The lines are built anew at each call, so they show the status of that moment.
  lines: () => coachOrders.all().map((order) => ({ text: lineOf(order), open: open(order.id) })),
})

export const orderCalls: Calls = (api) => {
  api.get('/prod-api/app/express/order/:id', coachOrders.answer(shownTrip))
}
