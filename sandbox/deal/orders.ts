import type { PurchaseOrder } from '../../src/common/api/purchase'
import type { Calls } from '../business'
import { DAY, SECOND, now, timeText } from '../clock'
import { appConfig } from '../config/settings'
import { picture } from '../fixed'
import { type Order, defineOrders, paidAmount } from '../order/book'
import type { Customer } from '../passengers'

export type Purchase = Pick<PurchaseOrder, 'orderType' | 'orderGoods' | 'saleGoods' | 'saleGoodsExtent'> & {
  /** What has become of it since it was paid. */
  later?: 9 | 20 | 30 | 40 | 50 | 60 | 70 | 80
}

export const dealOrders = defineOrders<Purchase>({
  kind: 'SALE',
  letter: 'L',
  closeMinutes: () => Number(appConfig().saleOrderCloseTime),
})

/** The vouchers come a moment after the payment. */
const ISSUING = 2 * SECOND

export const statusOf = ({ payment, closed, detail }: Order<Purchase>) =>
  payment ? (detail.later ?? 10) : closed ? 90 : 0

function vouchersOf({ id, payment, detail }: Order<Purchase>): Pick<PurchaseOrder, 'ticket' | 'qrCodeFile'> {
  if (!payment || now() < payment.at + ISSUING) return { ticket: [] }
  const ticket = Array.from({ length: detail.orderGoods.quantity }, (_, index) => ({
    ticket: `880${id}${String(index + 1).padStart(4, '0')}`,
    status: 0,
  }))
  return { ticket, qrCodeFile: picture('deal/tea') }
}

export function shownPurchase(order: Order<Purchase>, { phone }: Customer): PurchaseOrder {
  const { id, number, createdAt, payment, detail } = order
  return {
    ...detail,
    ...vouchersOf(order),
    id,
    orderNo: number,
    orderStatus: statusOf(order),
    orderAmount: paidAmount(order),
    createTime: timeText(createdAt),
    orderTime: timeText(createdAt),
    customerPhone: phone,
    ...(payment && {
      payTime: timeText(payment.at),
      payType: payment.payType,
      transactionNo: payment.number,
      totalUserCouponAmount: payment.payCoupon?.off,
      expirationTime: timeText(payment.at + 90 * DAY),
    }),
  }
}

const tea = { saleName: '葡式下午茶雙人套餐', saleFileIdsUrl: [picture('deal/tea')] }

export const placeSamplePurchase = (passenger: Customer) =>
  dealOrders.place(passenger, {
    amount: 168,
    detail: {
      orderType: 1,
      orderGoods: {
        ...tea,
        goodsId: 301,
        saleId: 201,
        goodsName: '雙人套餐',
        quantity: 1,
        totalAmount: 168,
        orderAmount: 168,
        excludeDates: [],
      },
      saleGoods: { ...tea, serviceNames: '隨時退 · 過期退' },
      saleGoodsExtent: {
        isNeedBook: 0,
        validPeriod: 2,
        validPeriodValues: 90,
        weekUse: 1,
        holidayUse: 1,
        isApplyRefund: 1,
        isAutoRefund: 1,
      },
    },
  })

export const orderCalls: Calls = (api) => {
  api.get('/prod-api/app/life/saleOrder/getInfo/:id', dealOrders.answer(shownPurchase))
}
