import { t } from '@/locale'

/** A request of an embedded page. Others have written that page, so every field may have any value. */
export type H5BridgeRequest = {
  action: string
  /** The page that the four navigation actions open, with its query. */
  url?: unknown
  params?: Record<string, unknown>
  type?: unknown
  imgUrl?: unknown
  navigateTo?: unknown
}

export type H5BridgeReply = {
  /** 200 done, 500 failed, -1 cancelled by the passenger */
  code: number
  /** `action` names the page's function that takes the reply. */
  data?: Record<string, unknown> & { action?: string }
  msg: string
}

/** The answer when the passenger doesn't want the page to know who they are. */
export const refusal = (): H5BridgeReply => ({
  code: -1,
  data: { action: 'getLogin' },
  msg: t('outside.userInfo.cancelAuto'),
})

/** The passenger has left the partners' cashier without a result. */
export const paymentLeft = (): H5BridgeReply => ({
  code: -1,
  data: { action: 'requestPayment' },
  msg: t('outside.paymentOrder.exitPay'),
})

/** The functions of an embedded page that the app may call. No other function can be called. */
const PAGE_FUNCTIONS = [
  'checkLogin',
  'getLogin',
  'requestPayment',
  'QVSScanCode',
  'QVSUserLocation',
  'QVSKeyboardHeight',
  'QVSDeviceInfo',
  'QVSNoticeInfo',
  'QVSUndefined',
  'webViewShare',
  'getScanCode',
] as const
export type PageFunction = (typeof PAGE_FUNCTIONS)[number]

export const isPageFunction = (name: unknown): name is PageFunction => PAGE_FUNCTIONS.some((known) => known === name)

/**
 * A message of an embedded page, with one request or a list of them, and the page's origin as the browser or the phone
 * reports it.
 */
export type PageMessage = { readonly origin: string; readonly data: unknown }

/** The view that shows an embedded page. */
export type WebView = {
  /** Calls a function of the page with one argument, unless the page has moved on to another origin. */
  call(origin: string, name: PageFunction, argument: unknown): void
}

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

function toRequest(value: unknown): H5BridgeRequest[] {
  if (!isRecord(value) || typeof value.action !== 'string') return []
  const { action, params } = value
  return [{ ...value, action, params: isRecord(params) ? params : undefined }]
}

/** The requests in a message. Entries that are no requests are left out. */
export const requestsIn = (data: unknown): H5BridgeRequest[] => [data].flat().flatMap(toRequest)

/** The text of a parameter; empty if it is missing. */
export const textOf = (value: unknown): string => (value === undefined || value === null ? '' : String(value))
