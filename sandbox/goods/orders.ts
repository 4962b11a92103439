/*
 * Keeps the orders of kind ZORB and answers the phone's calls about them. The status is not
 * stored: `statusOf` works it out from the payment, the closing and `later`. Time sets `later` to
 * DELIVERED through `deliver`, and the passenger's confirmation then sets it to RECEIVED through
 * `receive`.
 */
import type { ZorbOrder } from '../../src/common/api/zorb'
import type { Calls } from '../business'
import { DAY, now, toldTime } from '../clock'
import { appConfig } from '../config/settings'
import { NO_SUCH_ORDER, type Order, closeOrder, defineOrders, paidAmount } from '../order/book'
import { type Customer, forPassenger } from '../passengers'
import { picture } from '../picture'
import { ok, refuse } from '../reply'

export type Goods = Pick<ZorbOrder, 'address' | 'goodsList' | 'remark'> & {
  /** What has become of it since it was paid. */
  later?: 'DELIVERED' | 'RECEIVED' | 'COMPLETED'
}

export const goodsOrders = defineOrders<Goods>({
  kind: 'ZORB',
  letter: 'Z',
  // A function, so that the setting is read when it is needed and not once on loading.
  closeMinutes: () => Number(appConfig().zorbOrderCloseTime),
})

/**
 * Payment is looked at first, so a paid order shows neither CANCELED nor UNPAID, even if it is
 * closed as well.
 */
const statusOf = ({ payment, closed, detail }: Order<Goods>) =>
  payment ? (detail.later ?? 'PAID') : closed ? 'CANCELED' : 'UNPAID'

export const shownGoods = (order: Order<Goods>): ZorbOrder => ({
  ...order.detail,
  zorbOrderId: order.number,
  status: statusOf(order),
  amount: paidAmount(order),
  createdTime: toldTime(order.createdAt),
})

export const placeSampleGoods = (passenger: Customer) =>
  goodsOrders.place(passenger, {
    amount: 268,
    detail: {
      address: {
        provinceName: '澳門',
        cityName: '澳門半島',
        countyName: '大堂區',
        streetName: '新馬路',
        detailInfo: '88 號',
        userName: passenger.name,
        telNumber: passenger.phone,
      },
      remark: '請刻上「平安」二字',
      goodsList: [{ title: '刻字保溫杯', skuCover: picture('deal/coffee'), quantity: 1, price: 268 }],
    },
  })

/** The post takes three days. */
export function deliver() {
  // `??=` writes only while `later` is unset, so repeated ticks can't set a RECEIVED order back to
  // DELIVERED. An order paid on the 1st at noon is delivered from the 4th at noon.
  for (const { payment, detail } of goodsOrders.all())
    if (payment && now() >= payment.at + 3 * DAY) detail.later ??= 'DELIVERED'
}

function receive(order: Order<Goods>): boolean {
  if (statusOf(order) !== 'DELIVERED') return false
  order.detail.later = 'RECEIVED'
  return true
}

/** Answers a call that changes an order, if its state allows that. */
const changing = (change: (order: Order<Goods>) => boolean, refusal: string) =>
  forPassenger((context, passenger) => {
    const order = goodsOrders.find(context.req.param('id'), passenger)
    if (!order) return refuse(context, NO_SUCH_ORDER)
    // `change` runs here, inside the condition. It must leave the order alone when it returns
    // false, because the passenger is then told that nothing was done.
    return change(order) ? ok(context) : refuse(context, refusal)
  })

export const orderCalls: Calls = (api) => {
  api.get('/prod-api/app/life/zorb/detail/:id', goodsOrders.answer(shownGoods))
  api.get('/prod-api/app/life/zorb/cancelOrder/:id', changing(closeOrder, '訂單當前不可取消'))
  api.get('/prod-api/app/life/zorb/confirmReceipt/:id', changing(receive, '訂單當前不可確認收貨'))
}
