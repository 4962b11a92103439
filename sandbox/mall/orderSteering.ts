/*
 * Gives the buttons that place sample orders or take the seller's next step, and a list of the
 * mall's orders. A press gives the path of the page to open, if there is one. The seller's buttons
 * choose an order by its present status, so a pick-up order has to be stocked up before it can be
 * handed over.
 */
import { MALL_STATUS } from '../../src/common/const/mallStatus'
import type { Button, List } from '../business'
import { bodyOf } from '../reply'
import { type MallOrder, handOver, mallOrders, ship, statusOf, stockUp } from './orders'
import { type Sample, type Stage, placeParcels, placeSampleBatch, sampleParcel } from './orderSamples'

const pageOfOrder = ({ id }: MallOrder) => `/pagesMall/pages/order/detail?orderId=${id}`

/** A button that places an order and opens it. A test may send other fields of a `Sample` along. */
const sampleButton = (name: string, title: string, stage: Stage, sample: Sample = {}): Button => ({
  name: `mallOrder.${name}`,
  title: `An order: ${title}`,
  // Fields from the body are spread last and win: `pickup: false` sent to the `ready` button gives
  // a mailed order.
  press: async (passenger, context) =>
    pageOfOrder(sampleParcel(passenger, stage, { ...sample, ...(await bodyOf<Sample>(context)) })),
})

/** A button with which the seller takes a step with the passenger's newest order that waits for it. */
const sellerButton = (
  name: string,
  title: string,
  waits: (order: MallOrder) => unknown,
  step: (order: MallOrder) => void,
): Button => ({
  name: `mallOrder.${name}`,
  title: `The seller ${title}`,
  press(passenger) {
    // `find` stops at the first match, so taking the newest order relies on `of` giving the newest
    // first.
    const order = mallOrders.of(passenger).find(waits)
    // With no order waiting, nothing changes and no page is given.
    if (!order) return
    step(order)
    return pageOfOrder(order)
  },
})

/**
 * Paid orders are split by `pickup`, so `ship` and `stockUp` never compete for the same one. A
 * missing `sentAt` in the sent state marks an order that still waits at the store.
 */
export const orderButtons: Button[] = [
  sellerButton(
    'ship',
    'ships a paid order',
    (order) => statusOf(order) === MALL_STATUS.paid && !order.detail.pickup,
    ship,
  ),
  sellerButton(
    'stockUp',
    'stocks a pick-up order up',
    (order) => statusOf(order) === MALL_STATUS.paid && order.detail.pickup,
    stockUp,
  ),
  sellerButton(
    'handOver',
    'hands a pick-up order over',
    (order) => statusOf(order) === MALL_STATUS.sent && !order.detail.sentAt,
    handOver,
  ),
  {
    name: 'mallOrder.samples',
    title: 'Orders in every state',
    // `placeParcels` gives no order back, so this opens the list of orders instead.
    press(passenger) {
      placeParcels(passenger)
      return '/pages/order/index?type=SHOP'
    },
  },
  {
    name: 'mallOrder.batch',
    title: 'Two orders to be paid together',
    press: (passenger) => pageOfOrder(placeSampleBatch(passenger)),
  },
  sampleButton('unpaid', 'unpaid', 'unpaid'),
  sampleButton('points', 'points and cash, unpaid', 'unpaid', { points: 'and cash' }),
  sampleButton('paid', 'to be shipped', 'paid'),
  sampleButton('shipped', 'shipped', 'sent'),
  sampleButton('ready', 'waiting at the store', 'ready', { pickup: true }),
  sampleButton('received', 'received', 'received'),
  sampleButton('cancelled', 'cancelled', 'cancelled'),
]

/**
 * Empty facts, such as a missing cancel reason, are dropped before joining. An amount of 12.5 with
 * 500 points reads "MOP 12.50 and 500 points"; without points the second half is left out.
 */
function lineOf(order: MallOrder) {
  const { businessName, batchId, pickup, express, payPoints, cancelReason } = order.detail
  const way = pickup ? `store ${pickup.storeId} for ${pickup.userName}` : `to ${express?.receiveAddress}`
  const price = `MOP ${order.amount.toFixed(2)}${payPoints ? ` and ${payPoints} points` : ''}`
  const facts = [order.number, `batch ${batchId}`, businessName, price, way, `state ${statusOf(order)}`, cancelReason]
  return { text: facts.filter(Boolean).join(' · '), open: pageOfOrder(order) }
}

export const orderList: List = {
  name: 'mallOrder.orders',
  title: 'Orders of the mall',
  // As a function this reads the orders anew on each call. It covers all passengers and skips
  // archived orders.
  lines: () =>
    mallOrders
      .all()
      .filter(({ isArchived }) => !isArchived)
      .map(lineOf),
}
