/*
 * Sells one benefit package and reports how far its payment has come. Placing an order returns two
 * ids, the book's own and the same number raised by `PLATFORM_IDS`. The status call expects the
 * raised one and takes the offset off again before it searches, so both places must use the same
 * constant.
 */
import type { BenefitPackageOrder } from '../../src/common/api/benefit'
import type { Calls } from '../business'
import { timeText } from '../clock'
import { appConfig } from '../config/settings'
import { NO_SUCH_ORDER, defineOrders } from '../order/book'
import { type Customer, forPassenger } from '../passengers'
import { ok, refuse } from '../reply'
import { pack } from './fixed'

export const packageOrders = defineOrders<{ packageId: number }>({
  kind: 'BENEFIT',
  letter: 'B',
  // A function, so the setting is read when the time is asked for and not once at loading.
  closeMinutes: () => Number(appConfig().saleOrderCloseTime),
})

/** A package's order is paid by one id and asked for by another. */
const PLATFORM_IDS = 700_000

export function orderPackage(passenger: Customer): BenefitPackageOrder {
  const { id } = packageOrders.place(passenger, {
    amount: Number(pack.salePrice),
    detail: { packageId: Number(pack.id) },
  })
  return { orderType: 'Benefit', orderId: id, platformOrderId: PLATFORM_IDS + id }
}

export const orderCalls: Calls = (api) => {
  api.post(
    '/prod-api/app/bizLifeBenefitPackage/order/:id',
    forPassenger((context, passenger) =>
      context.req.param('id') === String(pack.id)
        ? ok(context, orderPackage(passenger))
        : refuse(context, '禮包不存在'),
    ),
  )
  api.post(
    '/prod-api/app/bizLifeBenefitPackage/getOrder/:id',
    forPassenger((context, passenger) => {
      // 700012 leads to order 12. The plain id 12 would give a negative number, so the two ids
      // can't stand in for each other.
      const order = packageOrders.find(Number(context.req.param('id')) - PLATFORM_IDS, passenger)
      if (!order) return refuse(context, NO_SUCH_ORDER)
      // A payment outranks `isBeingPaid`: 2 once paid, 1 while only being paid, 0 otherwise.
      const { amount, createdAt, payment, isBeingPaid } = order
      return ok(context, {
        orderAmount: amount,
        orderTime: timeText(createdAt),
        payStatus: payment ? 2 : isBeingPaid ? 1 : 0,
      })
    }),
  )
}
