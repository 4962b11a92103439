import type { H5BridgeReply } from '@/features/bridge/protocol'
import { t } from '@/locale'

type Numbers = { orderNo?: string; thirdOrderNo?: string }

const action = 'requestPayment'

/**
 * The answer after a payment. `isShowCoupon` comes only from the success page: 1 if the passenger has left it by its
 * own button.
 */
export const paidReply = ({ orderNo, thirdOrderNo }: Numbers, isShowCoupon?: 0 | 1): H5BridgeReply => ({
  code: 200,
  msg: t('outside.paymentOrder.successTitle'),
  data: { action, orderNo, thirdOrderNo, payStatus: 0, ...(isShowCoupon !== undefined && { isShowCoupon }) },
})

export const unpaidReply = ({ orderNo, thirdOrderNo, txnResult }: Numbers & { txnResult: string }): H5BridgeReply => ({
  code: 500,
  msg: t('outside.paymentOrder.cancelTitle'),
  data: { action, orderNo, thirdOrderNo, payStatus: 1, txnResult },
})
