import type { ExpressOrder } from '../../src/common/api/coach'
import type { Calls } from '../business'
import { DAY, now, timeText } from '../clock'
import { appConfig } from '../config/settings'
import { picture } from '../fixed'
import { type Order, defineOrders, paidAmount } from '../order/book'
import type { Customer } from '../passengers'

export type Trip = Pick<ExpressOrder, 'orderType' | 'expressInfoList' | 'expressPassengerList'> & {
  /** What has become of it since it was paid. */
  later?: 11 | 30 | 40
}

export const coachOrders = defineOrders<Trip>({
  kind: 'EXPRESS',
  letter: 'E',
  closeMinutes: () => Number(appConfig().expressOrderCloseTime),
})

export const statusOf = ({ payment, closed, detail }: Order<Trip>) => (payment ? (detail.later ?? 10) : closed ? 20 : 0)

function ticketsOf({ id, detail }: Order<Trip>): ExpressOrder['expressTicketList'] {
  const seats = detail.expressPassengerList.reduce((sum, { num }) => sum + num, 0)
  return Array.from({ length: seats }, (_, seat) => ({
    type: 1,
    ticketNo: `T${id}${seat + 1}`,
    qrCodeUrl: picture('service/express'),
  }))
}

export const shownTrip = (order: Order<Trip>, { phone, phoneAreaCode }: Customer): ExpressOrder => ({
  ...order.detail,
  status: statusOf(order),
  orderNo: order.number,
  createTime: timeText(order.createdAt),
  amount: paidAmount(order),
  discountAmount: order.payment?.payCoupon?.off ?? 0,
  payType: order.payment?.payType ?? 0,
  phoneAreaCode,
  customerPhone: phone,
  expressTicketList: order.payment ? ticketsOf(order) : [],
})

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

export const orderCalls: Calls = (api) => {
  api.get('/prod-api/app/express/order/:id', coachOrders.answer(shownTrip))
}
