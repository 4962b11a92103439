import { MALL_STATUS } from '../../src/common/const/mallStatus'
import { DAY, HOUR, MINUTE, now } from '../clock'
import { bookPayment, closeOrder } from '../order/book'
import type { Customer } from '../passengers'
import { STORE_BY_POST, TEA_HOUSE, goodsOf } from './catalogue'
import {
  type LineWish,
  type MallOrder,
  type ParcelWish,
  cancelBatch,
  handOver,
  receive,
  ship,
  stockUp,
  writeBatch,
} from './orders'

const HOME: ParcelWish['address'] = {
  type: '0',
  userName: '陳小敏',
  phoneAreaCode: '00853',
  phone: '66123456',
  isDefault: 0,
  provinceCode: '820000',
  provinceName: '澳門特別行政區',
  cityCode: '820100',
  cityName: '澳門半島',
  countyCode: '820003',
  countyName: '大堂區',
  address: '南灣大馬路 409 號 12 樓 B 座',
}
const COUNTER = { storeId: 51, userName: '陳小敏', areaCode: '00853', phone: '66123456' }

/** SKUs of the catalogue. */
const [BISCUITS, EGG_ROLLS, MUG, SHIRT, COFFEE] = [4011, 4021, 4041, 4062, 4081]
const [MUG_FOR_POINTS, UMBRELLA_FOR_POINTS] = [4511, 4521]

/** The stages of a parcel. `ready`: waits at the store, or is shipped. `sent`: is shipped, or was picked up. */
export type Stage = 'unpaid' | 'paid' | 'ready' | 'sent' | 'received' | 'completed' | 'cancelled' | 'closed'
export type Sample = {
  pickup?: boolean
  /** With 'only' there is no cash to pay but postage. */
  points?: 'only' | 'and cash' | boolean
  lines?: LineWish[]
  /** Milliseconds since the order. */
  age?: number
}

const AGES: Record<Stage, number> = {
  unpaid: 0,
  paid: HOUR,
  ready: 5 * HOUR,
  sent: 2 * DAY,
  received: 4 * DAY,
  completed: 30 * DAY,
  cancelled: 3 * DAY,
  closed: 6 * DAY,
}

function linesOf({ pickup, points }: Sample): LineWish[] {
  if (points) return [{ goodsId: points === 'only' || pickup ? MUG_FOR_POINTS : UMBRELLA_FOR_POINTS, quantity: 1 }]
  return [
    { goodsId: BISCUITS, quantity: 1, postageAmount: pickup ? 0 : 10 },
    { goodsId: EGG_ROLLS, quantity: 2, couponAmount: 5 },
  ]
}

/** Brings an order to a stage. The steps are spread evenly between the order and now. */
function bringTo(order: MallOrder, stage: Stage) {
  const after = (share: number) => order.createdAt + (now() - order.createdAt) * share
  const isMailed = !order.detail.pickup
  if (stage === 'cancelled') cancelBatch(order, '不想買了', after(0))
  if (stage === 'closed') closeOrder(order, 'timeout', order.closesAt!)
  if (stage === 'unpaid' || !bookPayment(order, { at: Math.min(order.createdAt + MINUTE, now()) })) return
  if (stage === 'paid') return
  if (isMailed) ship(order, after(0.25))
  else if (stage === 'ready') stockUp(order)
  else handOver(order, after(0.25))
  if (stage === 'received' || stage === 'completed') receive(order, after(0.5))
  if (stage === 'completed') order.detail.later = MALL_STATUS.completed
}

/** Places an order in this stage. It takes neither stock nor points. */
export function sampleParcel(passenger: Customer, stage: Stage, sample: Sample = {}): MallOrder {
  const { lines = linesOf(sample), age = AGES[stage] } = sample
  const { businessId } = goodsOf(lines[0]!.goodsId)!.product
  const way = sample.pickup ? { pickup: COUNTER } : { address: HOME }
  const [order] = writeBatch(passenger, [{ businessId, lines, ...way }], now() - age)
  bringTo(order!, stage)
  return order!
}

/** Places two parcels for MOP 152.50 in one batch, and gives the first one. */
export const placeSampleBatch = (passenger: Customer) =>
  writeBatch(passenger, [
    {
      businessId: TEA_HOUSE,
      address: HOME,
      lines: [{ goodsId: BISCUITS, quantity: 1, postageAmount: 12, couponAmount: 3 }],
    },
    { businessId: STORE_BY_POST, address: HOME, lines: [{ goodsId: MUG, quantity: 1, couponAmount: 4.5 }] },
  ])[0]!

const SHIRTS: Sample = { lines: [{ goodsId: SHIRT, quantity: 2 }] }

/** Places orders in every state except those of a refund, newest first. */
export function placeParcels(passenger: Customer) {
  placeSampleBatch(passenger)
  const samples: [Stage, Sample?][] = [
    ['unpaid', { points: 'and cash', age: MINUTE }],
    ['unpaid', { pickup: true, age: 2 * MINUTE }],
    ['paid', SHIRTS],
    ['paid', { pickup: true, points: 'only', age: 2 * HOUR }],
    ['ready', { pickup: true }],
    ['sent', { pickup: true, lines: [{ goodsId: COFFEE, quantity: 3 }], age: DAY }],
    ['sent'],
    ['cancelled', SHIRTS],
    ['received', { points: 'and cash' }],
    ['closed'],
    ['received', { age: 20 * DAY }],
    ['completed', SHIRTS],
  ]
  for (const [stage, sample] of samples) sampleParcel(passenger, stage, sample)
}
