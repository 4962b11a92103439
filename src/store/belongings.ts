/*
 * Names all that the storage holds of a passenger besides the histories and the keys of `tillSignOut.ts`. When you store
 * something of a passenger under a new key, name it there or here, or the next passenger on this phone will find it.
 */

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
