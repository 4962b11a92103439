/*
 * What the storage holds of a passenger beside the histories. Whoever keeps something of theirs under a new key names it
 * here, or the next one on this phone finds it.
 */

/**
 * Goes at the sign-out: a taxi order in doubt and those that are known, the last one's request, who is to ride or to
 * fetch the goods, and what the pages of a booking hand to each other.
 */
export const TILL_SIGN_OUT = [
  'updateOrderReload',
  'doubtfulOrder',
  'knownOrders',
  'keptAside',
  'pickupPointInfo',
  'commitPointData',
]

/** Goes with the account: where the passenger last stood, and the name and number under which goods were fetched. */
export const TILL_CLOSING = ['mapAddress', 'quvano_consignee_info']

/**
 * Notes of payments, orders, a second taxi and packages that are under way, and a feedback that isn't sent yet, by
 * `ownKey`. They go with the account too. Without the notes the money would be taken twice: a sign-out leaves them all,
 * and so does a clearing of the cache.
 */
export const UNDER_WAY = ['launchedPayments', 'ordersOut', 'alsoCalledRide', 'packageOrders', 'feedbackDraft']
