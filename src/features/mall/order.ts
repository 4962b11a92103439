import type { Id, Value } from '@/common/api/call'
import type { MaterialSaleOrder, MaterialSaleOrderGoods } from '@/common/api/mall'
import { isCode } from '@/common/text/codes'
import { paymentOf } from '@/features/payment/useOrderMoney'
import { pageUrl } from '@/shell/address'
import { countOf, unitAmount } from './price'

/** The fields by which orders and after-sale requests tell how the order was paid. */
export type PaidWith = Pick<MaterialSaleOrder, 'saleOrderType' | 'exchangeType'>

export const isPointsOrder = ({ saleOrderType }: PaidWith) => Boolean(Number(saleOrderType))
export const hasCashPart = ({ exchangeType }: Pick<PaidWith, 'exchangeType'>) => isCode(exchangeType, 2)
/** The cash behind points. An amount of 0 isn't shown. */
export const cashPart = (amount?: Value | null) => (Number(amount) ? amount : null)

export const isPickup = ({ expressType }: Partial<Pick<MaterialSaleOrder, 'expressType'>>) => isCode(expressType, 2)
export const isMailed = ({ expressType }: Partial<Pick<MaterialSaleOrder, 'expressType'>>) => isCode(expressType, 1)

export const linesOf = (order: MaterialSaleOrder) => order.materialSaleOrderGoodsList ?? []

export const totalNum = (lines: MaterialSaleOrderGoods[]) =>
  lines.reduce((sum, line) => sum + countOf(line.quantity), 0)

/** The price of one piece after the coupon. Empty for a line without a coupon. */
export const priceAfterCoupon = (
  line: Pick<MaterialSaleOrderGoods, 'couponDiscountAmount' | 'orderAmount' | 'quantity'>,
) => (Number(line.couponDiscountAmount) ? unitAmount(line.orderAmount, countOf(line.quantity)) : '')

export const orderUrl = (orderId: Id) => pageUrl('/pagesMall/pages/order/detail', { orderId })

/** The payment of a mall order. Points orders are paid one by one, others by batches. */
export const paymentOfMall = (order: Pick<MaterialSaleOrder, 'id' | 'batchId'> & PaidWith) =>
  paymentOf('SHOP', order.id, isPointsOrder(order) ? undefined : order.batchId)

/** The address of the cashier, which pays the whole batch of this order. */
export const batchCashierUrl = ({ id, batchId }: Pick<MaterialSaleOrder, 'id' | 'batchId'>) =>
  pageUrl('/pages/order/paymentOrder', { orderType: 'SHOP', orderId: id, orderInfo: { batchId } })
