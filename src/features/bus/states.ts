import type { CharterBusOrder } from '@/common/api/bus'

export const BUS = {
  unpaid: 200,
  processing: 205,
  arranged: 210,
  completed: 215,
  refunding: 220,
  refunded: 225,
  cancelled: 230,
  closed: 235,
} as const

/** `name` is a key, `note` one of the bus's own texts. The unpaid order's note is its countdown. */
const HEADS: Partial<Record<number, { icon: string; name: string; note?: string; goesOn?: true }>> = {
  200: { icon: '/static/images/ddaifukuan.png', name: 'order.allState.pendingPayment' },
  205: {
    icon: '/static/images/dchulizhong.png',
    name: 'order.allState.processing',
    note: 'dispatchOrders',
    goesOn: true,
  },
  210: { icon: '/static/images/dtuikuan.png', name: 'order.allState.inProgress', note: 'arrangedCar', goesOn: true },
  215: { icon: '/static/images/yiwancheng.png', name: 'order.allState.completed', note: 'nextUse' },
  220: { icon: '/static/images/dtuikuan.png', name: 'order.allState.refunding', note: 'refundedToThePayment' },
  225: { icon: '/static/images/dtuikuan.png', name: 'order.allState.refunded', note: 'feeHasBeenRefunded' },
  230: { icon: '/static/images/dguanbi.png', name: 'order.allState.canceled', note: 'orderCancelled' },
  235: { icon: '/static/images/dguanbi.png', name: 'order.allState.closed', note: 'orderClosed' },
}

/** What an order's state shows and offers. */
export function stateOf(order: Pick<CharterBusOrder, 'status' | 'orderEvaluation'>) {
  const status = Number(order.status)
  const isIn = (...states: number[]) => states.includes(status)
  const isRated = Object.keys(order.orderEvaluation ?? {}).length > 0
  return {
    head: HEADS[status],
    isUnpaid: isIn(BUS.unpaid),
    isClosed: isIn(BUS.cancelled, BUS.closed),
    isPaid: isIn(BUS.processing, BUS.arranged, BUS.completed),
    /** No bus will come. */
    isOff: isIn(BUS.refunding, BUS.refunded, BUS.cancelled, BUS.closed),
    isArranged: isIn(BUS.arranged),
    hasService: isIn(BUS.unpaid, BUS.processing, BUS.arranged, BUS.completed),
    hasDriver: isIn(BUS.arranged, BUS.completed),
    hasRating: isIn(BUS.completed) && isRated,
    canRate: isIn(BUS.completed) && !isRated,
    canRefund: isIn(BUS.processing, BUS.arranged),
  }
}

export type BusState = ReturnType<typeof stateOf>
