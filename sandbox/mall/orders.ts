import type { MaterialSaleOrder, MaterialSaleOrderGoods } from '../../src/common/api/mall'
import type { PointsMallOrder } from '../../src/common/api/order'
import type { Calls } from '../business'
import { timeText } from '../clock'
import { appConfig } from '../config/settings'
import { picture } from '../fixed'
import { type Order, defineOrders, less, paidAmount } from '../order/book'
import { type Customer, forPassenger, newId } from '../passengers'
import { pageOf, rows } from '../reply'

/** What one shop sends; the parcels of a batch were ordered together and are paid together. */
export type Parcel = Pick<
  MaterialSaleOrder,
  | 'batchId'
  | 'businessId'
  | 'businessName'
  | 'saleOrderType'
  | 'payPoints'
  | 'expressType'
  | 'materialSaleOrderGoodsList'
> & {
  /** What has become of it since it was paid. */
  later?: 9 | 10 | 30 | 40 | 50 | 60 | 70 | 80
}

const batchOf = (batchId: unknown): Order<Parcel>[] =>
  mallOrders
    .all()
    .filter(({ detail }) => String(detail.batchId) === String(batchId))
    .reverse()

export const mallOrders = defineOrders<Parcel>({
  kind: 'SHOP',
  letter: 'M',
  closeMinutes: () => Number(appConfig().saleOrderCloseTime),
  paidTogether: ({ detail }) => batchOf(detail.batchId),
})

/** `orderType`: 1 a coupon, 2 goods, 3 a deal */
export const pointsOrders = defineOrders<{ orderType: 1 | 2 | 3 }>({
  kind: 'POINTS_MALL',
  letter: 'P',
  closeMinutes: () => Number(appConfig().pointsMallSaleOrderCloseTime),
})

export const statusOf = ({ payment, closed, detail }: Order<Parcel>) =>
  payment ? (detail.later ?? 20) : closed ? 90 : 0
const sumOf = (lines: MaterialSaleOrderGoods[], field: 'totalAmount' | 'postageAmount' | 'orderCouponAmount') =>
  less(lines.reduce((sum, line) => sum + (line[field] ?? 0), 0))

export function shownParcel(order: Order<Parcel>): MaterialSaleOrder {
  const { id, number, amount, createdAt, chosen, payment, detail } = order
  const payCouponId = (payment ?? chosen)?.payCoupon?.id
  const lines = detail.materialSaleOrderGoodsList.map((line) => ({ ...line, payCouponId }))
  return {
    ...detail,
    id,
    orderNo: number,
    orderStatus: statusOf(order),
    payStatus: payment ? 1 : 0,
    totalAmount: sumOf(lines, 'totalAmount'),
    postageAmount: sumOf(lines, 'postageAmount'),
    totalUserCouponAmount: sumOf(lines, 'orderCouponAmount'),
    orderAmount: amount,
    payAmount: paidAmount(order),
    createTime: timeText(createdAt),
    orderTime: timeText(createdAt),
    payTime: payment && timeText(payment.at),
    materialSaleOrderGoodsList: lines,
  }
}

const shownPoints = ({ id, amount, createdAt, payment, detail }: Order<{ orderType: number }>): PointsMallOrder => ({
  id,
  orderType: detail.orderType,
  totalAmount: amount,
  orderTime: timeText(createdAt),
  payStatus: payment ? 1 : 0,
})

type Sample = { shop: [id: number, name: string]; goods: [name: string, picture: string] }
type Amounts = Required<Pick<MaterialSaleOrderGoods, 'totalAmount' | 'postageAmount' | 'orderCouponAmount'>>

const BISCUITS: Sample = { shop: [61, '濠江手信'], goods: ['杏仁餅禮盒', 'deal/biscuits'] }
const COFFEE: Sample = { shop: [62, '路環咖啡'], goods: ['掛耳咖啡十包', 'deal/coffee'] }

function placeParcel(
  passenger: Customer,
  { shop, goods }: Sample,
  amounts: Amounts,
  rest: Pick<Parcel, 'batchId' | 'payPoints'>,
) {
  const amount = less(amounts.totalAmount + amounts.postageAmount, amounts.orderCouponAmount)
  const line: MaterialSaleOrderGoods = {
    ...amounts,
    id: newId(),
    saleId: 401,
    goodsName: goods[0],
    goodsSpecsName: '一盒',
    goodsFileIdsUrl: [picture(goods[1])],
    quantity: 1,
    unitPrice: amounts.totalAmount,
    unitPoints: rest.payPoints,
    orderAmount: amount,
  }
  const [businessId, businessName] = shop
  const saleOrderType = rest.payPoints ? 1 : 0
  return mallOrders.place(passenger, {
    amount,
    detail: { ...rest, businessId, businessName, saleOrderType, expressType: 1, materialSaleOrderGoodsList: [line] },
  })
}

/** Two parcels for MOP 152.50; gives the first. */
export function placeSampleBatch(passenger: Customer) {
  const batch = { batchId: newId() }
  const first = placeParcel(passenger, BISCUITS, { totalAmount: 68, postageAmount: 12, orderCouponAmount: 3 }, batch)
  placeParcel(passenger, COFFEE, { totalAmount: 76, postageAmount: 0, orderCouponAmount: 0.5 }, batch)
  return first
}

export const placeSampleForPoints = (passenger: Customer) =>
  placeParcel(
    passenger,
    BISCUITS,
    { totalAmount: 18, postageAmount: 0, orderCouponAmount: 0 },
    { batchId: newId(), payPoints: 600 },
  )

export const orderCalls: Calls = (api) => {
  api.get('/prod-api/app/material/saleOrder/getInfo/:id', mallOrders.answer(shownParcel))
  api.get('/prod-api/app/pointsMallSaleOrder/getInfo/:id', pointsOrders.answer(shownPoints))
  api.get(
    '/prod-api/app/material/saleOrder/saleHisOrder',
    forPassenger((context, passenger) => {
      const { batchId, payStatus, orderStatus } = context.req.query()
      const found = (batchId ? batchOf(batchId) : mallOrders.of(passenger))
        .filter(({ customerId }) => customerId === passenger.id)
        .map(shownParcel)
        .filter((order) => !payStatus || (String(order.payStatus) === payStatus && order.orderStatus !== 90))
        .filter((order) => !orderStatus || String(order.orderStatus) === orderStatus)
      return rows(context, batchId ? found : pageOf(context, found), found.length)
    }),
  )
}
