import type { Id } from '@/common/api/call'
import type { MaterialSaleOrder, MaterialSaleOrderGoods } from '@/common/api/mall'
import { isCode } from '@/common/util/codes'
import { accDiv, twoDecimals } from '@/common/util/number'
import { pageUrl } from '@/shell/address'

/** What an order and an after-sale request both say of how it was paid. */
export type PaidWith = Pick<MaterialSaleOrder, 'saleOrderType' | 'exchangeType'>

export const isPointsOrder = ({ saleOrderType }: PaidWith) => Boolean(Number(saleOrderType))
export const hasCashPart = ({ exchangeType }: PaidWith) => isCode(exchangeType, 2)

export const isPickup = ({ expressType }: Partial<Pick<MaterialSaleOrder, 'expressType'>>) => isCode(expressType, 2)
export const isMailed = ({ expressType }: Partial<Pick<MaterialSaleOrder, 'expressType'>>) => isCode(expressType, 1)

type State = Pick<MaterialSaleOrder, 'orderStatus' | 'payStatus'>

export const isSubmitted = ({ orderStatus }: State) => isCode(orderStatus, 0) || isCode(orderStatus, 1)
export const isUnPay = (order: State) => isSubmitted(order) && isCode(order.payStatus, 0)
export const isCancelled = ({ orderStatus }: State) => isCode(orderStatus, 90)

export const linesOf = (order: MaterialSaleOrder) => order.materialSaleOrderGoodsList ?? []

export const quantityOf = ({ quantity }: Pick<MaterialSaleOrderGoods, 'quantity'>) => Math.trunc(Number(quantity)) || 0
export const totalNum = (lines: MaterialSaleOrderGoods[]) => lines.reduce((sum, line) => sum + quantityOf(line), 0)

/** Of one piece; empty for a line that no coupon has reduced. */
export const priceAfterCoupon = (
  line: Pick<MaterialSaleOrderGoods, 'couponDiscountAmount' | 'orderAmount' | 'quantity'>,
) => (Number(line.couponDiscountAmount) ? twoDecimals(accDiv(line.orderAmount, quantityOf(line) || 1)) : '')

export const orderUrl = (orderId: Id) => pageUrl('/pagesMall/pages/order/detail', { orderId })

/** The cashier pays the whole batch of this order. */
export const batchCashierUrl = ({ id, batchId }: Pick<MaterialSaleOrder, 'id' | 'batchId'>) =>
  pageUrl('/pages/order/paymentOrder', { orderType: 'SHOP', orderId: id, orderInfo: { batchId } })
