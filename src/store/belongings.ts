/*
 * Names all that the storage holds of a passenger besides the histories. When you store something of a passenger under
 * a new key, name the key here, or the next passenger on this phone will find it.
 */

/**
 * Removed at the sign-out: a taxi order in doubt and the known orders, the last order's request, what was typed into
 * forms about people and addresses, and what the pages of a booking hand to each other.
 */
export const TILL_SIGN_OUT = [
  'updateOrderReload',
  'doubtfulOrder',
  'knownOrders',
  'keptAside',
  'pickupPointInfo',
  'commitPointData',
]

/**
 * Removed when the account is closed: the passenger's last position, and the name and number under which goods were
 * fetched.
 */
export const TILL_CLOSING = ['mapAddress', 'quvano_consignee_info']

/**
 * Notes of payments, orders, second taxis and packages that are under way, and the drafts of feedback, after-sale
 * requests and returns, stored by `ownKey`. They are removed only when the account is closed. A sign-out and a clearing
 * of the cache leave them: without the notes the passenger might pay twice.
 */
export const UNDER_WAY = [
  'launchedPayments',
  'ordersOut',
  'alsoCalledRide',
  'packageOrders',
  'feedbackDraft',
  'afterSaleDraft',
]
