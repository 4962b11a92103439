import type { Id, Value } from '@/common/api/call'
import type { MaterialSaleOrder, MaterialSaleOrderGoods } from '@/common/api/mall'
import { isCode } from '@/common/util/codes'
import { paymentOf } from '@/features/payment/useLaunched'
import { pageUrl } from '@/shell/address'
import { countOf, unitAmount } from './price'

/** What an order and an after-sale request both say of how it was paid. */
export type PaidWith = Pick<MaterialSaleOrder, 'saleOrderType' | 'exchangeType'>

export const isPointsOrder = ({ saleOrderType }: PaidWith) => Boolean(Number(saleOrderType))
export const hasCashPart = ({ exchangeType }: Pick<PaidWith, 'exchangeType'>) => isCode(exchangeType, 2)
/** Behind points an amount of 0 isn't shown. */
export const cashPart = (amount?: Value | null) => (Number(amount) ? amount : null)

export const isPickup = ({ expressType }: Partial<Pick<MaterialSaleOrder, 'expressType'>>) => isCode(expressType, 2)
export const isMailed = ({ expressType }: Partial<Pick<MaterialSaleOrder, 'expressType'>>) => isCode(expressType, 1)

export const linesOf = (order: MaterialSaleOrder) => order.materialSaleOrderGoodsList ?? []

export const totalNum = (lines: MaterialSaleOrderGoods[]) =>
  lines.reduce((sum, line) => sum + countOf(line.quantity), 0)

/** Of one piece; empty for a line that no coupon has reduced. */
export const priceAfterCoupon = (
  line: Pick<MaterialSaleOrderGoods, 'couponDiscountAmount' | 'orderAmount' | 'quantity'>,
) => (Number(line.couponDiscountAmount) ? unitAmount(line.orderAmount, countOf(line.quantity)) : '')

export const orderUrl = (orderId: Id) => pageUrl('/pagesMall/pages/order/detail', { orderId })

/** Points orders are paid one by one. */
export const paymentOfMall = (order: Pick<MaterialSaleOrder, 'id' | 'batchId'> & PaidWith) =>
  paymentOf('SHOP', order.id, isPointsOrder(order) ? undefined : order.batchId)

/** The cashier pays the whole batch of this order. */
export const batchCashierUrl = ({ id, batchId }: Pick<MaterialSaleOrder, 'id' | 'batchId'>) =>
  pageUrl('/pages/order/paymentOrder', { orderType: 'SHOP', orderId: id, orderInfo: { batchId } })
