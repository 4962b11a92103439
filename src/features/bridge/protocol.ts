import { t } from '@/locale'

/** What embedded pages ask of the app. They are written by others: every field may be anything. */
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

/** The passenger doesn't let the page know who they are. */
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

/** The functions of an embedded page that the app may call; no other name ever reaches the page. */
export const PAGE_FUNCTIONS = [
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

/** What an embedded page has posted, one request or a list, and the origin that the browser or the phone gives it. */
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

/** The requests in what a page has posted: one, or a list, in which rubbish is left out. */
export const requestsIn = (data: unknown): H5BridgeRequest[] => [data].flat().flatMap(toRequest)

/** Of a parameter that should be a text. */
export const textOf = (value: unknown): string => (value === undefined || value === null ? '' : String(value))
