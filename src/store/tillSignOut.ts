/**
 * The keys in the storage that go at the sign-out: the sign-in itself, a taxi order in doubt and the known orders, the
 * last order's request, the person who is to ride or to fetch the goods, and what the pages of a booking hand to each
 * other. `belongings.ts` names the rest, which the app's start doesn't need.
 */
export const TILL_SIGN_OUT = [
  'token',
  'userInfo',
  'updateOrderReload',
  'doubtfulOrder',
  'knownOrders',
  'keptAside',
  'commitPointData',
] as const
