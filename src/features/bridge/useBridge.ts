import type { Ref } from 'vue'
import { hasPage } from '@/common/opening/hasPage'
import { rethrowBug } from '@/common/rethrowBug'
import { onShow, usePage } from '@/shell/lifecycle'
import { currentPage, navigateTo } from '@/shell/navigation'
import { findRoute } from '@/shell/routes'
import { useStore } from '@/store'
import { isOfPartner, isTrusted } from '../trust/trust'
import {
  type H5BridgeReply,
  type H5BridgeRequest,
  type PageMessage,
  type WebView,
  isPageFunction,
  paymentLeft,
  refusal,
  requestsIn,
} from './protocol'

/** A request, and the ways back to the page that made it. */
export type Asked = {
  request: H5BridgeRequest
  params: Record<string, unknown>
  /**
   * Answers the request. The page's function is the request's own unless `data.action` names another. Without a code
   * the answer means success.
   */
  reply(reply?: { code?: number; data?: object; msg?: string }): void
  /** Calls one of the page's functions with a single argument. */
  call(name: string, argument: unknown): void
  /**
   * Opens a page of the app that leaves its answer in the store. The asking page gets the answer when it shows again.
   */
  goNextPage(route: string): void
  /** For a page of the app that opens in another way: if it leaves an answer, the asking page gets that too. */
  awaitAnswer(route: string): void
  /** Whether a page that this web page opens counts as opened by a link from outside. */
  isFromOutside(route: string): boolean
  /** The passenger is being asked whether this page may know them. */
  isActionLock: boolean
}

export type Action = (asked: Asked) => unknown
/** Functions by the names of the requests. "*" handles every name that the table lacks. */
export type Actions = Record<string, Action>

/** Requests that a page may make even while another page covers it. All others open something or take the screen. */
const QUIET = ['checkLogin', 'QVSUserLocation', 'QVSDeviceInfo', 'QVSNoticeInfo', 'QVSUpdateTitle']

/** This page is opened only to fetch an answer that was left in the store. */
const BLANK_PAGE = '/pagesPublic/pages/webview/blank'
const PARTNER_CASHIER = '/pages/outside/paymentOrder'

/**
 * Pages that partners open as the app itself does: their next web page needs the token, and their cashier the coupon in
 * its address.
 */
const OPEN_TO_PARTNERS = ['/pages/webview/webview', PARTNER_CASHIER]

/**
 * A partner may open any other page only like a link from outside, so that it can't decide where a taxi goes or what
 * else is to be paid.
 */
const isFromOutside = (origin: string, route: string) =>
  isOfPartner(origin) && !OPEN_TO_PARTNERS.includes(findRoute(route)?.path ?? '')

/**
 * Connects a page of the app with the web page in `currentWebview`, whose messages go to `postMess`. Only messages of
 * trusted origins are handled, and an answer goes only to the origin that has asked.
 */
export function useBridge(currentWebview: Readonly<Ref<WebView | null>>, actions: Actions) {
  const store = useStore()
  const page = usePage()
  /** The web page that waits for the answer of a page of the app. */
  let waiting: { origin: string; action: string; route: string } | null = null
  let isIntroduced = false

  function call(origin: string, name: string, argument: unknown) {
    // Only plain data can be sent.
    if (isPageFunction(name) && isTrusted(origin))
      currentWebview.value?.call(origin, name, JSON.parse(JSON.stringify(argument)))
  }

  function pushDataToH5({ origin, action }: { origin: string; action: string }, { code, data, msg }: H5BridgeReply) {
    const name = data?.action || action
    call(origin, name, { code, data: { ...data, action: name }, msg })
  }

  function awaitAnswer(route: string, from: { origin: string; action: string }) {
    waiting = { ...from, route }
    // An answer that no page has taken belongs to an earlier question.
    if (findRoute(route)?.path !== BLANK_PAGE) store.updateThirdAction({ isChange: false, data: null })
  }

  function goNextPage(route: string, from: { origin: string; action: string }, params: object) {
    if (!hasPage(route)) return
    awaitAnswer(route, from)
    store.updateWebviewAction({ action: from.action, data: params })
    void navigateTo(route, isFromOutside(from.origin, route))
  }

  async function handle(origin: string, request: H5BridgeRequest) {
    const { action } = request
    const params = request.params ?? {}
    const from = { origin, action }
    const run = Object.hasOwn(actions, action) ? actions[action] : actions['*']
    await run?.({
      request,
      params,
      reply: ({ code = 200, data, msg = '' } = {}) => pushDataToH5(from, { code, data: { ...data }, msg }),
      call: (name, argument) => call(origin, name, argument),
      goNextPage: (route) => goNextPage(route, from, params),
      awaitAnswer: (route) => awaitAnswer(route, from),
      isFromOutside: (route) => isFromOutside(origin, route),
      isActionLock: waiting?.action === 'getLogin',
    })
  }

  function postMess(message: PageMessage) {
    // Messages of other origins aren't even read: a huge one would stop the app.
    if (!isTrusted(message.origin)) return
    for (const request of requestsIn(message.data)) {
      if (currentPage() !== page && !QUIET.includes(request.action)) continue
      handle(message.origin, request).catch(rethrowBug)
    }
  }

  onShow(() => {
    const asked = waiting
    waiting = null
    isIntroduced = false
    if (!asked) return
    const { isChange, data } = store.thirdAction
    isIntroduced = asked.action === 'getLogin' && isChange && (data as H5BridgeReply).code === 200
    store.updateThirdAction({ isChange: false, data: null })
    if (isChange) pushDataToH5(asked, data as H5BridgeReply)
    // The passenger has left the consent page before it had loaded.
    else if (asked.action === 'getLogin') pushDataToH5(asked, refusal())
    else if (asked.route.startsWith(PARTNER_CASHIER)) pushDataToH5(asked, paymentLeft())
  })

  return {
    postMess,
    /** Whether this show of the page has told the web page who the passenger is. */
    isIntroduced: () => isIntroduced,
  }
}
