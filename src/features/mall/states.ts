import type { MaterialSaleOrder } from '@/common/api/mall'
import { MALL_STATUS } from '@/common/const/mallStatus'
import { isCode } from '@/common/text/codes'

type State = Pick<MaterialSaleOrder, 'orderStatus' | 'payStatus'>

export const isSubmitted = ({ orderStatus }: State) =>
  isCode(orderStatus, MALL_STATUS.submitted) || isCode(orderStatus, MALL_STATUS.accepted)
export const isUnPay = (order: State) => isSubmitted(order) && isCode(order.payStatus, 0)
export const isCancelled = ({ orderStatus }: State) => isCode(orderStatus, MALL_STATUS.cancelled)
export const wasPaid = (order: State) => !isUnPay(order) && !isCancelled(order)
