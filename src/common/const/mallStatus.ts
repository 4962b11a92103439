/**
 * An order's `orderStatus`. `pickedUp` is the app's own: the back end goes on calling it 30.
 *
 * A new state also needs a line in
 * - MALL_ORDER_STATUS_ARRAY of order.ts, for its label in the lists;
 * - features/mall/tables.ts, for the header of the order's page;
 * - pagesMall/pages/order/detail/state.ts, or a pick-up in this state loses its QR code;
 * - `WITHOUT_AFTER_SALE` of features/mall/afterStatus.ts, if nothing can be claimed in it.
 */
export const MALL_STATUS = {
  submitted: 0,
  accepted: 1,
  paid: 20,
  sent: 30,
  pickedUp: 35,
  refunding: 40,
  refunded: 50,
  received: 60,
  completed: 61,
  used: 70,
  expired: 80,
  cancelled: 90,
} as const
