import type { HistoryName } from './histories'
import type { TILL_SIGN_OUT } from './tillSignOut'

/*
 * Names every key of the storage by the time for which it stays. Only these keys can be stored. What tells anything of a
 * passenger belongs to `tillSignOut.ts` or to one of the lists here, or the next passenger on this phone will find it.
 */

/**
 * Removed when the account is closed: the passenger's last position, and the name and number under which goods were
 * fetched.
 */
export const TILL_CLOSING = ['mapAddress', 'quvano_consignee_info'] as const

/**
 * Notes of payments, orders, second taxis and packages that are under way, and the drafts of feedback, after-sale
 * requests and returns, stored by `ownKey`. They are removed only when the account is closed. A sign-out and a clearing
 * of the cache leave them: without the notes the passenger might pay twice.
 */
export const UNDER_WAY = [
  'launchedPayments',
  'ordersOut',
  'alsoCalledRide',
  'taxisCalled',
  'packageOrders',
  'feedbackDraft',
  'afterSaleDraft',
] as const

/** Stays over a sign-out, since it tells nothing of the passenger. Clearing the cache removes most of it. */
type ForGood =
  // The phone and its owner's answers
  | 'new_quva_agreement'
  | 'quva_guide'
  | 'quva_noticeTime'
  | 'quvano_app_location_auth'
  | 'quvano_cid'
  | 'quvano_keyboardHeight'
  | 'quvs_applicationLocale'
  | 'quvs_font_scale'
  | 'notification_config'
  | 'notification_status'
  | 'notification_check_count'
  | 'last_remind_date'
  // The operator's data, shown until the new ones have come
  | 'imgCache'
  | 'mine_joinUsList'
  | 'mine_joinUsTitle'
  | 'quvano_adminList'
  | 'quvano_appConfig'
  | 'quvano_boothLayout'
  | 'quvano_indexTabList'
  | 'quvano_orderTabList'
  | 'quvanoCityTree'
  | 'quvanoMapKey'
  // Notes between pages
  | 'isLogout'
  | 'isPointBack'
  | 'isPush'
  | 'paytype'
  | 'qvs_loginBackUrl'

declare module '@/platform/storage' {
  interface StoredKeys {
    whole: ForGood | (typeof TILL_SIGN_OUT | typeof TILL_CLOSING)[number]
    /** The passenger's id follows, or the phone number. */
    begun: `${(typeof UNDER_WAY)[number]}_${string}` | HistoryName | `${HistoryName}_${string}`
  }
}
