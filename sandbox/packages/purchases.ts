import type { BenefitPackageOrder } from '../../src/common/api/benefit'
import { DAY, now, timeText } from '../clock'
import { appConfig } from '../config/settings'
import { grantCoupon } from '../coupons/coupons'
import { bookPayment, closeOrder, defineOrders } from '../order/book'
import { type Customer, passengers } from '../passengers'
import { slice } from '../world'
import { type Pack, packOf, packs } from './shelf'

export type Purchase = { id: number; packageId: number; orderNo: string; amount: number; at: number; held: number[] }

const bought = slice('packagePurchases', () => ({ lastId: 800, by: {} as Record<number, Purchase[]> }))

/** The newcomers' package, which every passenger bought long ago and can't buy again. */
function firstPurchase(): Purchase {
  const [id, at] = [++bought().lastId, now() - 50 * DAY]
  return { id, packageId: 5, orderNo: `B${timeText(at, 'YYYYMMDD')}80${id}`, amount: 1, at, held: [] }
}

/** The packages that a passenger has bought, newest first. */
export const purchasesOf = ({ id }: Customer): Purchase[] => (bought().by[id] ??= [firstPurchase()])

export const payCount = (passenger: Customer, pack: Pack) =>
  purchasesOf(passenger).filter(({ packageId }) => packageId === pack.id).length

export const endOf = ({ at, packageId }: Pick<Purchase, 'at' | 'packageId'>) =>
  at + packOf(packageId)!.effectiveDay * DAY

export const packageOrders = defineOrders<{ packageId: number }>({
  kind: 'BENEFIT',
  letter: 'B',
  closeMinutes: () => Number(appConfig().saleOrderCloseTime),
  onPaid({ customerId, number, payment, detail: { packageId } }) {
    const passenger = passengers().customers.find(({ id }) => id === customerId)
    if (!passenger) return
    const { amount, at } = payment!
    const terms = { begin: at, end: endOf({ at, packageId }), isPackage: 1 } as const
    const held = packOf(packageId)!.coupons.map(
      ([couponId, couponNumber]) => grantCoupon(passenger, couponId, { ...terms, couponNumber }).id,
    )
    purchasesOf(passenger).unshift({ id: ++bought().lastId, packageId, orderNo: number, amount, at, held })
  },
})

/** The reason why the passenger can't buy a package. Nothing if they can. */
export function refusalOf(passenger: Customer, pack: Pack | undefined): string | undefined {
  if (!pack) return '福利包不存在'
  if (pack.limitNumber !== -1 && payCount(passenger, pack) >= pack.limitNumber) return '已達到購買上限'
  return pack.packageStatus === 2 ? '福利包已售罄' : undefined
}

/** Added to an order's id. One of the two ids pays a package's order, the other one loads it. */
export const PLATFORM_IDS = 700_000

/** Places an order, and closes an earlier one that is still unpaid: paying both would get round the limit. */
function place(passenger: Customer, pack: Pack) {
  for (const order of packageOrders.of(passenger)) if (order.detail.packageId === pack.id) closeOrder(order)
  return packageOrders.place(passenger, { amount: pack.salePrice, detail: { packageId: pack.id } })
}

export function orderPackage(passenger: Customer, pack = packs[0]!): BenefitPackageOrder {
  const { id } = place(passenger, pack)
  return { orderType: 'Benefit', orderId: id, platformOrderId: PLATFORM_IDS + id }
}

export const buyAndPay = (passenger: Customer, pack: Pack) => void bookPayment(place(passenger, pack))
