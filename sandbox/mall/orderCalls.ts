/*
 * Answers the calls with which passengers read and change their mall orders. Reads pass an order
 * through a function that shapes it for the app. The four changes share `changing`, which gathers
 * the fields, finds the order and runs a step. A step gives a text to refuse and nothing on
 * success, so it must make its checks before it writes.
 */
import type { Context } from 'hono'
import type { MaterialOrderExpress, MaterialSaleOrder } from '../../src/common/api/mall'
import type { PointsMallOrder } from '../../src/common/api/order'
import { MALL_STATUS } from '../../src/common/const/mallStatus'
import type { Calls } from '../business'
import { timeText } from '../clock'
import { storeOf } from '../deal/stores'
import { NO_SUCH_ORDER, type Order, isOpen } from '../order/book'
import { forPassenger } from '../passengers'
import { bodyOf, lacking, ok, pageOf, refuse, refuseLacking, rows } from '../reply'
import {
  type MallOrder,
  batchOf,
  cancelBatch,
  isReceivable,
  mallOrders,
  pointsOrders,
  receive,
  shownParcel,
} from './orders'

const ORDERS = '/prod-api/app/material/saleOrder'
const NOT_CHANGEABLE = '只有待付款的訂單可以修改'

const shownPoints = ({ id, amount, createdAt, payment, detail }: Order<{ orderType: number }>): PointsMallOrder => ({
  id,
  orderType: detail.orderType,
  totalAmount: amount,
  orderTime: timeText(createdAt),
  payStatus: payment ? 1 : 0,
})

/** Answers a call that changes one of the passenger's orders, which the first of `needs` names. The step may refuse. */
const changing = <Fields extends Record<string, unknown>>(
  needs: (keyof Fields & string)[],
  step: (order: MallOrder, fields: Fields) => string | undefined,
) =>
  forPassenger(async (context: Context, passenger) => {
    // Fields may come in the query or the body; the body wins if both have one. Values from the
    // query are strings, whatever `Fields` says.
    const fields = { ...context.req.query(), ...(await bodyOf<Fields>(context)) } as Fields
    const missing = lacking(fields, needs)
    if (missing) return refuseLacking(context, missing)
    // The first name in `needs` must be the field with the order's id, and the list may not be
    // empty.
    const order = mallOrders.find(fields[needs[0]!], passenger)
    const objection = order ? step(order, fields) : NO_SUCH_ORDER
    return objection ? refuse(context, objection) : ok(context)
  })

const cancel = changing<{ orderId: number; cancelReason: string }>(
  ['orderId', 'cancelReason'],
  (order, { cancelReason }) => (cancelBatch(order, cancelReason) ? undefined : '訂單狀態已變更，無法取消'),
)

/**
 * `void` drops whatever `receive` gives back, as any truthy result would be sent as a refusal.
 */
const confirmReceipt = changing<{ id: string }>(['id'], (order) =>
  isReceivable(order) ? void receive(order) : '訂單狀態已變更，無法確認收貨',
)

type PickupChange = Required<
  Pick<MaterialSaleOrder, 'id' | 'selfPickupStoreId' | 'spUserName' | 'spAreaCode' | 'spPhone'>
>

const changePickup = changing<PickupChange>(
  ['id', 'selfPickupStoreId', 'spUserName', 'spAreaCode', 'spPhone'],
  (order, { selfPickupStoreId, spUserName, spAreaCode, spPhone }) => {
    const store = storeOf(selfPickupStoreId)
    // A mailed order has no `pickup` and is refused, so this call can't turn mail into pick-up.
    if (!isOpen(order) || !order.detail.pickup) return NOT_CHANGEABLE
    // The store must belong to the order's own merchant: an order from merchant 61 can't move to a
    // store of merchant 66.
    if (!store || store.businessId !== order.detail.businessId) return '自提門店不存在'
    order.detail.pickup = { storeId: store.id, userName: spUserName, areaCode: spAreaCode, phone: spPhone }
  },
)

/** Changes the address, but not its region, since the postage depends on it. */
const changeAddress = changing<MaterialOrderExpress & { id: number }>(
  ['id', 'receiveUserName', 'receivePhoneAreaCode', 'receivePhone', 'receiveAddress'],
  (order, { receiveUserName, receivePhoneAreaCode, receivePhone, receiveAddress }) => {
    if (!isOpen(order) || !order.detail.express) return NOT_CHANGEABLE
    // Only these four fields are copied, so a region that is sent along is ignored.
    Object.assign(order.detail.express, { receiveUserName, receivePhoneAreaCode, receivePhone, receiveAddress })
  },
)

export const orderCalls: Calls = (api) => {
  api.get(`${ORDERS}/getInfo/:id`, mallOrders.answer(shownParcel))
  api.get('/prod-api/app/pointsMallSaleOrder/getInfo/:id', pointsOrders.answer(shownPoints))
  api.get(
    `${ORDERS}/saleHisOrder`,
    forPassenger((context, passenger) => {
      // Both states are compared as text, and an empty one filters nothing. Asking by `payStatus`
      // leaves cancelled orders out; asking by `orderStatus` alone can still find them.
      const { batchId, payStatus, orderStatus } = context.req.query()
      // `batchOf` isn't told who asks, so the filter on `customerId` is what keeps other
      // passengers' orders out of the answer.
      const found = (batchId ? batchOf(batchId) : mallOrders.of(passenger))
        .filter(({ customerId }) => customerId === passenger.id)
        .map(shownParcel)
        .filter(
          (order) =>
            !payStatus || (String(order.payStatus) === payStatus && order.orderStatus !== MALL_STATUS.cancelled),
        )
        .filter((order) => !orderStatus || String(order.orderStatus) === orderStatus)
      // A batch is sent whole, without paging, so that none of its orders is left out.
      return rows(context, batchId ? found : pageOf(context, found), found.length)
    }),
  )
  api.post(`${ORDERS}/orderCancel`, cancel)
  api.post(`${ORDERS}/confirmReceipt`, confirmReceipt)
  api.post(`${ORDERS}/updatePickupInfo`, changePickup)
  api.put('/prod-api/app/bizLifeMaterialOrderExpress/edit', changeAddress)
}
