import { type QueryValue, pageUrl } from '../../src/shell/address'
import type { Button } from '../business'
import { type Hire, cashierQueryOf, charterOrders, surcharges } from '../charter/orders'
import { timeText } from '../clock'
import { placeSampleTrip } from '../coach/orders'
import { grant } from '../coupons/coupons'
import { placeSamplePurchase } from '../deal/orderSamples'
import { placeSampleGoods } from '../goods/orders'
import { pointsOrders } from '../mall/orders'
import { placeSampleBatch, sampleParcel } from '../mall/orderSamples'
import { orderPackage } from '../packages/purchases'
import type { Customer } from '../passengers'
import { liveryIdOf } from '../ride/rides'
import { unpaidRide } from '../ride/samples'

/** Places an order, and gives the query that opens its cashier. */
type Sample = (passenger: Customer) => Record<string, QueryValue>

const hire =
  (subType: Hire['subType'], amount: number): Sample =>
  (passenger) =>
    cashierQueryOf(charterOrders.place(passenger, { amount, detail: { subType } }))

const samples: Record<string, [title: string, sample: Sample]> = {
  taxi: [
    'A taxi fare',
    (passenger) => {
      const ride = unpaidRide(passenger, 50)
      return { orderType: 'CALL', orderId: ride.id, detailId: liveryIdOf(ride) }
    },
  ],
  deal: ['A deal', (passenger) => ({ orderType: 'purchase', orderId: placeSamplePurchase(passenger).id })],
  coach: ['Coach tickets', (passenger) => ({ orderType: 'HkMacao', orderId: placeSampleTrip(passenger).id })],
  goods: ['Customised goods', (passenger) => ({ orderType: 'ZORB', orderId: placeSampleGoods(passenger).id })],
  package: ['A benefit package', orderPackage],
  oneWay: ['A car, one way', hire('ONEWAY', 380)],
  charter: ['A car for a day', hire('CHARTER', 1280)],
  transfer: ['An airport transfer', hire('TRANSFER', 260)],
  crossBorder: ['A car over the border', hire('CROSSBORDER', 1680)],
  surcharge: [
    'A surcharge',
    (passenger) => ({
      orderType: 'CHARTER_SURCHARGE',
      orderId: surcharges.place(passenger, { amount: 120, detail: null }).id,
      couponInfo: { createTime: timeText() },
    }),
  ],
  mall: [
    'Two mall orders together',
    (passenger) => {
      const { id, detail } = placeSampleBatch(passenger)
      return { orderType: 'SHOP', orderId: id, orderInfo: { batchId: detail.batchId }, prevType: 'create' }
    },
  ],
  mallPoints: [
    'A mall order with points',
    (passenger) => ({
      orderType: 'SHOP',
      orderSubType: 'POINTS',
      orderId: sampleParcel(passenger, 'unpaid', { points: 'and cash' }).id,
      prevType: 'create',
    }),
  ],
  pointsMall: [
    'A coupon of the points mall',
    (passenger) => ({
      orderType: 'POINTS_MALL',
      orderId: pointsOrders.place(passenger, { amount: 10, detail: { orderType: 1 } }).id,
      prevType: 'create',
    }),
  ],
}

export const buttons: Button[] = [
  ...Object.entries(samples).map(([name, [title, sample]]) => ({
    name: `payment.${name}`,
    title: `Pay: ${title.toLowerCase()}`,
    press: (passenger: Customer) => pageUrl('/pages/order/paymentOrder', sample(passenger)),
  })),
  { name: 'payment.coupons', title: 'Give payment coupons', press: (passenger) => void grant(passenger, 'promotion') },
]
