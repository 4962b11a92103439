/*
 * Lists the reasons that a passenger may give for cancelling or refunding; `orderCalls.ts` refuses
 * a reason whose id isn't in the list for that action.
 */
import type { OrderLabel } from '../../src/common/api/order'

export const cancelReasons: OrderLabel[] = [
  { id: 1, zhTwText: '不想買了', zhChText: '不想买了', enText: 'I no longer want it' },
  { id: 2, zhTwText: '選錯了套餐或數量', zhChText: '选错了套餐或数量', enText: 'Wrong package or quantity' },
  { id: 3, zhTwText: '忘了使用優惠券', zhChText: '忘了使用优惠券', enText: 'I forgot to use a coupon' },
  { id: 4, zhTwText: '找到更合適的優惠', zhChText: '找到更合适的优惠', enText: 'I found a better deal' },
]

/**
 * The ids aren't in ascending order, 32 coming last, so find a reason by its id and not by its
 * place. None of them occurs among the cancel reasons.
 */
export const refundReasons: OrderLabel[] = [
  { id: 31, zhTwText: '買多了', zhChText: '买多了', enText: 'Bought too many' },
  { id: 33, zhTwText: '計劃有變，沒時間去', zhChText: '计划有变，没时间去', enText: 'My plans have changed' },
  { id: 34, zhTwText: '預約不上', zhChText: '预约不上', enText: "I couldn't get a booking" },
  { id: 32, zhTwText: '商品與描述不符', zhChText: '商品与描述不符', enText: 'Not as described' },
]

/** The deals' lists that differ from those of rides, by `businessType`. */
export const dealLabels: Record<string, OrderLabel[]> = { 1: cancelReasons, 3: refundReasons }
