import type { ZorbOrder } from '../../src/common/api/zorb'
import type { Calls } from '../business'
import { phoneTime } from '../clock'
import { appConfig } from '../config/settings'
import { picture } from '../fixed'
import { type Order, defineOrders, paidAmount } from '../order/book'
import type { Customer } from '../passengers'

export type Goods = Pick<ZorbOrder, 'address' | 'goodsList' | 'remark'> & {
  /** What has become of it since it was paid. */
  later?: 'DELIVERED' | 'RECEIVED' | 'COMPLETED'
}

export const goodsOrders = defineOrders<Goods>({
  kind: 'ZORB',
  letter: 'Z',
  closeMinutes: () => Number(appConfig().zorbOrderCloseTime),
})

const statusOf = ({ payment, closed, detail }: Order<Goods>) =>
  payment ? (detail.later ?? 'PAID') : closed ? 'CANCELED' : 'UNPAID'

export const shownGoods = (order: Order<Goods>): ZorbOrder => ({
  ...order.detail,
  zorbOrderId: order.number,
  status: statusOf(order),
  amount: paidAmount(order),
  createdTime: phoneTime(order.createdAt),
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
      goodsList: [{ title: '刻字保溫杯', skuCover: picture('deal/coffee'), quantity: 1, price: 268 }],
    },
  })

export const orderCalls: Calls = (api) => {
  api.get('/prod-api/app/life/zorb/detail/:id', goodsOrders.answer(shownGoods))
}
