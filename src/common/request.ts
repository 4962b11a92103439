import { t } from '@/locale'
import { phoneFetch } from '@/platform/network'
import { getStorage, setStorage } from '@/platform/storage'
import { type QueryValue, pageUrl } from '@/shell/address'
import { unbroken } from '@/shell/late'
import { currentPage, isCovered, pages, reLaunch } from '@/shell/navigation'
import type { Page } from '@/shell/page'
import { shellConfig } from '@/shell/routes'
import { type Answer, isKeySpent, isMapHost, isSignedOut, isSuccess, nextKey, toastOf, withoutGaps } from './answers'
import type { MapKeyKind, MapKeyRecord } from './api/needs'
import { type HostKey, getBaseUrl, getCommonHeader } from './env'
import { followPassenger, storedToken } from './token'
import { compareClocks } from './util/backEndClock'
import { getCid } from './util/pushId'
import { alert, error, hideLoading, showLoading } from './util/toast'

export type Custom = {
  /** Send the stored sign-in token. */
  auth: boolean
  /** 0 none, 1 while the call runs, 2 until the caller hides it. */
  loading: 0 | 1 | 2
  apiHostKey: HostKey | ''
  /** No error toast and no way to the sign-in page. */
  notShowErr: boolean
  mapKey: string
  mapApiType: MapKeyKind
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

/** With which a call fails that no back end answered in its own words. */
export type TransportFailure = { errMsg: string; statusCode?: number; data?: unknown }

/** Nobody has refused the call: it may have been carried out, and only its answer lost. */
export function isUnanswered(failure: unknown): boolean {
  const { errMsg, statusCode = 500 } = (failure ?? {}) as Partial<TransportFailure>
  return errMsg !== undefined && statusCode >= 500
}

/** What the request layer needs of the rooms above it; the app hands it over at start. */
export const requestNeeds: {
  /** Forgets the signed-in passenger, in memory and in the storage. */
  signOut: () => void
  keyList: (kind: MapKeyKind) => readonly MapKeyRecord[] | null
} = { signOut: () => {}, keyList: () => null }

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

/** A header holds Latin letters only; a phone's name may have others. */
const latin = (value: string | number) => String(value).replace(/[^\x20-\x7e]+/g, encodeURIComponent)

async function headerOf({ header, body }: RequestOptions, { auth, apiHostKey }: Partial<Custom>): Promise<Headers> {
  const headers = new Headers({ 'content-type': FORM })
  for (const [name, value] of Object.entries(getCommonHeader())) headers.set(name, latin(value))
  if (auth && apiHostKey !== 'tencent_url') headers.set('Authorization', storedToken())
  headers.set('cid', await getCid())
  for (const [name, value] of Object.entries(header ?? {})) headers.set(name, value)
  // The browser itself names the boundary of a form with files.
  if (body instanceof FormData) headers.delete('content-type')
  return headers
}

function bodyOf({ method = 'GET', body = {} }: RequestOptions, headers: Headers): BodyInit | undefined {
  if (method === 'GET') return undefined
  if (body instanceof FormData) return body
  return headers.get('content-type')?.includes('json') ? JSON.stringify(body) : formOf(body)
}

/** Ends after the given time even where the phone can't cancel what it has sent. */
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
  const askedAt = Date.now()
  const { status, ok, date, data } = await within(timeout, options.signal, async (signal) => {
    const response = await phoneFetch(address, {
      method,
      headers,
      body: bodyOf(options, headers),
      signal,
      // Chromium holds a GET back for 20 s while an earlier one of its address is unanswered.
      cache: 'no-store',
    })
    const data = await response.json().then(withoutGaps, () => null)
    return { status: response.status, ok: response.ok, date: response.headers.get('date'), data }
  })
  if (!ok) throw { errMsg: `request:fail ${status}`, statusCode: status, data } satisfies TransportFailure
  // A page in place of an answer comes from a network that wants a sign-in of its own.
  if (typeof data !== 'object' || !data) throw { errMsg: 'request:fail no answer' } satisfies TransportFailure
  if (!isMapHost(custom.apiHostKey || 'tolvik_admin_url')) compareClocks(date, askedAt)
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

/** The failed call isn't repeated; the next one of its kind takes the next key. */
function changeMapKey({ mapKey, mapApiType }: Partial<Custom>) {
  if (!mapKey || !mapApiType) return
  const next = nextKey(requestNeeds.keyList(mapApiType) ?? [], mapKey)
  if (next)
    setStorage('quvanoMapKey', { ...getStorage<Record<MapKeyKind, string>>('quvanoMapKey'), [mapApiType]: next })
}

let leaving: Promise<unknown> | null = null

/** Calls that fail together, or late ones of an earlier sign-in, sign nobody out again. */
function toSignIn(sentToken: string, asker: Page) {
  // A tab that has slept doesn't know yet who has signed in meanwhile in another one.
  followPassenger()
  if (storedToken() !== sentToken || leaving) return
  requestNeeds.signOut()
  // A guest may be on the way through the sign-in, or have gone on to a page that asks for none.
  const isSpared = sentToken
    ? currentPage()?.path === SIGN_IN_PAGE
    : isCovered(asker) || pages().some(({ path }) => path.startsWith('/pages/login/'))
  if (isSpared) return
  leaving = reLaunch(SIGN_IN_PAGE).finally(() => (leaving = null))
}

/** Tells the passenger what a call has failed with, as the call itself does unless it runs in the background. */
export function report(failure: unknown) {
  if ((failure as TransportFailure | undefined)?.errMsg) return reportFailure(failure as TransportFailure)
  // Who is signed out stands on the sign-in page by now.
  const text = failure && !isSignedOut(failure as Answer) ? toastOf(failure as Answer) : ''
  if (text) alert(text)
}

let background: AbortSignal | undefined

/**
 * The calls that `begin` makes at once end with the signal, show no toast and leave others' loading indicator alone.
 * Without a signal they are calls like any other.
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

/** For a call that comes behind an `await`: as quiet as one at this place. */
export function asFromHere<Input extends unknown[], Result>(call: (...input: Input) => Result) {
  const signal = background
  return (...input: Input) => inBackground(signal, () => call(...input))
}

/** Resolves with the whole answer of a good call; fails with the answer, or with a TransportFailure when there was none. */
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
    const exchanging = exchange({ signal: background, ...options }, custom)
    answer = await (isQuiet ? exchanging : unbroken(exchanging))
  } catch (failure) {
    if (isQuiet) throw failure
    hideLoading()
    if (!custom.notShowErr) reportFailure(failure as TransportFailure)
    throw failure
  }
  if (custom.loading === 1) hideLoading()
  if (isSuccess(answer, hostKey)) {
    const result = hostKey === 'tencent_url' ? (await import('./suggestions')).toSuggestions(answer) : answer
    return result as Reply
  }
  if (isKeySpent(answer, hostKey)) changeMapKey(custom)
  if (custom.notShowErr || isMapHost(hostKey)) throw answer
  if (isSignedOut(answer)) toSignIn(sentToken, asker)
  else if (!isQuiet) report(answer)
  throw answer
}

export type UploadOptions = { filePath: string; name: string; timeout?: number; custom?: Partial<Custom> }

/** Sends a local file as the form field `name`. */
export async function upload<T = unknown>(
  url: string,
  { filePath, name, ...options }: UploadOptions,
): Promise<ApiResponse<T>> {
  const content = await (await fetch(filePath)).blob()
  const { type } = content
  const body = new FormData()
  body.append(name, new File([content], `${name}.${type.split('/')[1] ?? 'jpg'}`, { type }))
  return request<T>({ ...options, method: 'POST', url, body })
}
