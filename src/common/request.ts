import { t } from '@/locale'
import { phoneFetch } from '@/platform/network'
import { type QueryValue, pageUrl } from '@/shell/address'
import { currentPage, isCovered, pages, reLaunch } from '@/shell/navigation'
import type { Page } from '@/shell/page'
import { shellConfig } from '@/shell/routes'
import { type Answer, isMapHost, isSignedOut, isSuccess, toastOf, withoutGaps } from './answers'
import { type HostKey, getBaseUrl, getCommonHeader, ownHosts } from './env'
import { getCid } from './phone/pushId'
import { alert, error, hideLoading, showLoading } from './showing/toast'
import { patienceNow, timed } from './slowLine'
import { compareClocks } from './time/backEndClock'
import { followPassenger, storedToken } from './token'

export type Custom = {
  /** Send the stored sign-in token. */
  auth: boolean
  /** 0 none, 1 while the call runs, 2 until the caller hides it. */
  loading: 0 | 1 | 2
  apiHostKey: HostKey | ''
  /** No error toast and no way to the sign-in page. */
  notShowErr: boolean
}

export type RequestOptions = {
  method?: 'GET' | 'POST' | 'PUT' | 'DELETE'
  /** The path on the host that `custom.apiHostKey` names. */
  url: string
  query?: object
  /** Sent as a form, unless the header's "content-type" says JSON. */
  body?: object
  header?: Record<string, string>
  custom?: Partial<Custom>
  /** Milliseconds on a usual line. On a slow one the call may take longer. */
  timeout?: number
  /** A call that is cancelled fails without a word. */
  signal?: AbortSignal
}

/** Paged lists come in `rows`, everything else in `data`. */
export type ApiResponse<T = unknown> = {
  code: number
  msg?: string
  message?: string
  data: T
  rows?: T
  total?: number
}

/** The failure of a call that got no regular answer: no network, a timeout, or an HTTP error. */
export type TransportFailure = { errMsg: string; statusCode?: number; data?: unknown }

/** Whether a call failed without being refused: it may have been carried out, and only its answer was lost. */
export function isUnanswered(failure: unknown): boolean {
  const { errMsg, statusCode = 500 } = (failure ?? {}) as Partial<TransportFailure>
  return errMsg !== undefined && statusCode >= 500
}

/** The functions that the request layer needs of the layers above it. The app hands them over at start. */
export const requestNeeds = {
  /** Forgets the signed-in passenger, in memory and in the storage. */
  signOut: () => {},
}

const SIGN_IN_PAGE = '/pages/login/index'
const FORM = 'application/x-www-form-urlencoded'
const PATIENCE = shellConfig.networkTimeout.request
const LONG_TEXT = 7
const CANCELLED = 'request:fail abort'

function formOf(body: object): string {
  const form = new URLSearchParams()
  for (const [name, value] of Object.entries(body)) {
    if (value === undefined || value === null) continue
    form.append(name, typeof value === 'object' ? JSON.stringify(value) : String(value))
  }
  return form.toString()
}

/** Encodes other characters than Latin ones, which a header can't hold. A phone's name may have them. */
const latin = (value: string | number) => String(value).replace(/[^\x20-\x7e]+/g, encodeURIComponent)

async function headerOf({ header, body }: RequestOptions, { auth, apiHostKey }: Partial<Custom>): Promise<Headers> {
  const headers = new Headers({ 'content-type': FORM })
  for (const [name, value] of Object.entries(getCommonHeader())) headers.set(name, latin(value))
  if (auth && (apiHostKey || 'tolvik_admin_url') in ownHosts) headers.set('Authorization', storedToken())
  headers.set('cid', await getCid())
  for (const [name, value] of Object.entries(header ?? {})) headers.set(name, value)
  // The browser sets this header itself, with the boundary between the form's parts.
  if (body instanceof FormData) headers.delete('content-type')
  return headers
}

function bodyOf({ method = 'GET', body = {} }: RequestOptions, headers: Headers): BodyInit | undefined {
  if (method === 'GET') return undefined
  if (body instanceof FormData) return body
  return headers.get('content-type')?.includes('json') ? JSON.stringify(body) : formOf(body)
}

/** Ends after the given time, even if the phone can't cancel the request. */
function within<T>(
  milliseconds: number,
  signal: AbortSignal | undefined,
  run: (signal: AbortSignal) => Promise<T>,
): Promise<T> {
  const ending = new AbortController()
  return new Promise<T>((resolve, reject) => {
    if (signal?.aborted) return reject({ errMsg: CANCELLED } satisfies TransportFailure)
    const end = (errMsg: string) => {
      reject({ errMsg } satisfies TransportFailure)
      ending.abort()
    }
    const timer = setTimeout(() => end('request:fail timeout'), milliseconds)
    const cancel = () => end(CANCELLED)
    signal?.addEventListener('abort', cancel)
    run(ending.signal)
      .then(resolve, (reason) => reject({ errMsg: `request:fail ${reason}` } satisfies TransportFailure))
      .finally(() => {
        clearTimeout(timer)
        signal?.removeEventListener('abort', cancel)
      })
  })
}

async function exchange(options: RequestOptions, custom: Partial<Custom>): Promise<Answer> {
  const { method = 'GET', url, query, timeout = PATIENCE } = options
  const host = getBaseUrl(custom.apiHostKey || undefined) ?? ''
  const address = pageUrl(host.replace(/\/$/, '') + url, query as Record<string, QueryValue>)
  const headers = await headerOf(options, custom)
  const isBackEnd = !isMapHost(custom.apiHostKey || 'tolvik_admin_url')
  const askedAt = Date.now()
  const exchanging = within(patienceNow(timeout), options.signal, async (signal) => {
    const response = await phoneFetch(address, {
      method,
      headers,
      body: bodyOf(options, headers),
      signal,
      // Otherwise Chromium holds a GET back for 20 s while an earlier one to the same address is unanswered.
      cache: 'no-store',
    })
    const data = await response.json().then(withoutGaps, () => null)
    return { status: response.status, ok: response.ok, date: response.headers.get('date'), data }
  })
  // An upload takes long on any line.
  const isTimed = isBackEnd && !(options.body instanceof FormData)
  const { status, ok, date, data } = await (isTimed ? timed(exchanging) : exchanging)
  if (!ok) throw { errMsg: `request:fail ${status}`, statusCode: status, data } satisfies TransportFailure
  // A public network that wants a sign-in of its own answers with a web page.
  if (typeof data !== 'object' || !data) throw { errMsg: 'request:fail no answer' } satisfies TransportFailure
  if (isBackEnd) compareClocks(date, askedAt)
  return data
}

function textOfFailure({ errMsg, statusCode, data }: TransportFailure): string {
  if (errMsg === CANCELLED || statusCode === 404) return ''
  if (!statusCode) return t('common.error.network')
  if (statusCode === 400 || statusCode === 401) return (data as Answer | null)?.msg ?? ''
  return statusCode === 429 ? t('common.error.netBusy') : '系統錯誤'
}

function reportFailure(failure: TransportFailure) {
  const text = textOfFailure(failure)
  if (text.length > LONG_TEXT) alert(text)
  else if (text) error(text)
}

let leaving: Promise<unknown> | null = null

/**
 * Signs the passenger out and opens the sign-in page, once. Several calls may fail together, and a late answer may
 * belong to an earlier sign-in.
 */
function toSignIn(sentToken: string, asker: Page) {
  // While this tab slept, another one may have signed somebody else in.
  followPassenger()
  if (storedToken() !== sentToken || leaving) return
  requestNeeds.signOut()
  // A guest may already be signing in, or have gone on to a page that needs no sign-in. A passenger may already stand
  // on the sign-in page.
  const isSpared = sentToken
    ? currentPage()?.path === SIGN_IN_PAGE
    : isCovered(asker) || pages().some(({ path }) => path.startsWith('/pages/login/'))
  if (isSpared) return
  leaving = reLaunch(SIGN_IN_PAGE).finally(() => (leaving = null))
}

/** Shows the passenger why a call has failed. The call does so by itself, unless it runs in the background. */
export function report(failure: unknown) {
  if ((failure as TransportFailure | undefined)?.errMsg) return reportFailure(failure as TransportFailure)
  // A signed-out passenger sees the sign-in page, which says enough.
  const text = failure && !isSignedOut(failure as Answer) ? toastOf(failure as Answer) : ''
  if (text) alert(text)
}

let background: AbortSignal | undefined

/**
 * Runs `begin`. The calls that it makes before its first `await` end with the signal, show no toast, and leave the
 * loading indicator of other calls alone. Without a signal they are ordinary calls.
 */
export function inBackground<Result>(signal: AbortSignal | undefined, begin: () => Result): Result {
  const outer = background
  background = signal
  try {
    return begin()
  } finally {
    background = outer
  }
}

export const isInBackground = () => background !== undefined

/** Makes a call that comes after an `await` as quiet as one made here. */
export function asFromHere<Input extends unknown[], Result>(call: (...input: Input) => Result) {
  const signal = background
  return (...input: Input) => inBackground(signal, () => call(...input))
}

/**
 * Resolves with the whole answer of a successful call. Fails with the answer of a refused one, or with a
 * TransportFailure if there was no answer.
 */
export async function request<T = unknown, Reply = ApiResponse<T>>(options: RequestOptions): Promise<Reply> {
  const custom: Partial<Custom> = { auth: true, loading: 0, ...options.custom }
  const hostKey = custom.apiHostKey || 'tolvik_admin_url'
  const sentToken = storedToken()
  const asker = currentPage()
  const isQuiet = background !== undefined
  if (isQuiet) custom.loading = 0
  if (custom.loading) showLoading()
  let answer: Answer
  try {
    answer = await exchange({ signal: background, ...options }, custom)
  } catch (failure) {
    if (isQuiet) throw failure
    hideLoading()
    if (!custom.notShowErr) reportFailure(failure as TransportFailure)
    throw failure
  }
  if (custom.loading === 1) hideLoading()
  if (isSuccess(answer, hostKey)) return answer as Reply
  if (custom.notShowErr || isMapHost(hostKey)) throw answer
  if (isSignedOut(answer)) toSignIn(sentToken, asker)
  else if (!isQuiet) report(answer)
  throw answer
}
