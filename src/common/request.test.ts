import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { loadTexts, setLocale } from '@/locale'
import { restartApp } from '@/platform/app'
import { phoneFetch } from '@/platform/network'
import { pushClientId } from '@/platform/push'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { loading } from '@/shell/loading'
import { reLaunch } from '@/shell/navigation'
import { hideToast, toast } from '@/shell/toast'
import { type RequestOptions, request, requestNeeds } from './request'
import { patienceNow } from './slowLine'

vi.mock('@/platform/app', () => ({ restartApp: vi.fn() }))
vi.mock('@/platform/network', () => ({ phoneFetch: vi.fn() }))
vi.mock('@/platform/push', () => ({ pushClientId: vi.fn() }))

const shell = vi.hoisted(() => ({ stack: [] as { path: string }[] }))
vi.mock('@/shell/navigation', () => ({
  pages: () => shell.stack,
  currentPage: () => shell.stack.at(-1),
  isCovered: (page: object) => page !== shell.stack.at(-1),
  reLaunch: vi.fn(),
}))

const ORDERS = '/pages/order/index'
const SIGN_IN = '/pages/login/index'
const SEARCH = '/pages/travel/siteSelect'
const WEB_PAGE = '/pages/webview/webview'

const json = (body: unknown, status = 200) =>
  new Response(JSON.stringify(body), { status, headers: { 'content-type': 'application/json' } })
const answerWith = (body: unknown, status?: number) =>
  vi.mocked(phoneFetch).mockImplementation(async () => json(body, status))
const call = (options: Partial<RequestOptions> = {}) => request({ url: '/app/order/list', ...options })

function lastCall() {
  const [url, options] = vi.mocked(phoneFetch).mock.lastCall!
  return { url, body: options?.body, headers: new Headers(options?.headers) }
}

function signIn(token: string) {
  setStorage('token', token)
  setStorage('userInfo', { id: 1, phone: '66881234' })
}

beforeEach(async () => {
  vi.resetAllMocks()
  await loadTexts('start')
  await setLocale('zh-Hant')
  hideToast()
  requestNeeds.signOut = () => (['token', 'userInfo'] as const).forEach(removeStorage)
  vi.mocked(pushClientId).mockResolvedValue('cid-1')
  shell.stack = [{ path: ORDERS }]
  vi.mocked(reLaunch).mockResolvedValue({} as Awaited<ReturnType<typeof reLaunch>>)
})
afterEach(() => void vi.useRealTimers())

it('an answer has no null among the entries of a list, however deep', async () => {
  answerWith({ code: 200, data: { carList: [null, { lat: null }], rows: [[null]] }, rows: [null] })
  expect(await call()).toEqual({ code: 200, data: { carList: [{ lat: null }], rows: [[]] }, rows: [] })
})

describe('what is sent', () => {
  it('carries token, push id and device; a form unless the call says JSON', async () => {
    answerWith({ code: 200, data: [] })
    signIn('T1')
    await call({ query: { pageNum: 1, keyword: 'A&B #3', empty: undefined, at: { x: [1] } } })
    expect(lastCall().url).toBe('/prod-api/app/order/list?pageNum=1&keyword=A%26B%20%233&at=%7B%22x%22%3A%5B1%5D%7D')
    const { headers } = lastCall()
    expect(['Authorization', 'cid', 'Source-Type', 'osName'].map((name) => headers.get(name))).toEqual([
      'T1',
      'cid-1',
      '1',
      'android',
    ])

    await call({ method: 'POST', body: { name: '陳 & 李', times: 2, left: undefined, list: [1, 2] } })
    expect(lastCall().headers.get('content-type')).toBe('application/x-www-form-urlencoded')
    expect(Object.fromEntries(new URLSearchParams(String(lastCall().body)))).toEqual({
      name: '陳 & 李',
      times: '2',
      list: '[1,2]',
    })

    await call({ method: 'POST', body: { ids: [1] }, header: { 'content-type': 'application/json' } })
    expect(lastCall().body).toBe('{"ids":[1]}')
  })

  it('never gives the sign-in token to Tencent', async () => {
    signIn('T1')
    answerWith({ status: 0, data: [] })
    await call({ custom: { apiHostKey: 'tencent_url' } })
    expect(lastCall().headers.has('authorization')).toBe(false)
  })
})

it('a form with a file names no content type, since the browser adds the boundary', async () => {
  answerWith({ code: 200 })
  const body = new FormData()
  await call({ method: 'POST', body })
  expect(lastCall().body).toBe(body)
  expect(lastCall().headers.has('content-type')).toBe(false)
})

describe('what an answer means', () => {
  it.each([
    { hostKey: '', answer: { code: 200 }, isGood: true },
    { hostKey: '', answer: { code: 1002 }, isGood: true },
    { hostKey: '', answer: { code: 0 }, isGood: false },
    { hostKey: 'tolvik_url', answer: { code: 0 }, isGood: true },
    { hostKey: 'amap_url', answer: { info: 'OK' }, isGood: true },
    { hostKey: 'amap_url', answer: { info: 'INVALID_PARAMS', infocode: '20000' }, isGood: false },
    { hostKey: 'tencent_url', answer: { status: 0 }, isGood: true },
    { hostKey: 'tencent_url', answer: { status: 121 }, isGood: false },
  ] as const)('$hostKey $answer is good: $isGood', async ({ hostKey, answer, isGood }) => {
    answerWith(answer)
    const isAnswered = await call({ custom: { apiHostKey: hostKey } }).then(
      () => true,
      () => false,
    )
    expect(isAnswered).toBe(isGood)
    expect(toast.value).toBeNull()
  })

  const long = '當前網絡繁忙，請稍後再試'
  it.each([
    { name: 'a refusal', answer: { code: 500, msg: '餘額不足', message: 'low' }, title: '餘額不足', icon: 'none' },
    { name: 'a silent refusal', answer: { code: 1001, msg: 'bind a phone' } },
    { name: 'a refusal without a text', answer: { code: 40099 } },
    { name: 'a refusal that the caller handles', answer: { code: 500, msg: 'x' }, custom: { notShowErr: true } },
    { name: 'HTTP 400', status: 400, answer: { msg: '參數錯誤' }, title: '參數錯誤', icon: 'error' },
    { name: 'HTTP 401', status: 401, answer: { msg: 'x' }, title: 'x', icon: 'error' },
    { name: 'HTTP 404', status: 404, answer: { msg: 'x' } },
    { name: 'HTTP 429', status: 429, answer: {}, title: long, icon: 'none' },
    { name: 'HTTP 503', status: 503, answer: { msg: 'x' }, title: '系統錯誤', icon: 'error' },
  ])('$name shows "$title"', async ({ answer, status, custom, title, icon }) => {
    signIn('T1')
    answerWith(answer, status)
    await expect(call({ custom })).rejects.toMatchObject(status ? { statusCode: status, data: answer } : answer)
    expect(toast.value).toEqual(title ? expect.objectContaining({ title, icon }) : null)
    expect(getStorage('token')).toBe('T1')
  })

  it.each([
    { name: 'no network', response: () => Promise.reject(new TypeError('Failed to fetch')) },
    { name: 'a page of the hotel network', response: async () => new Response('<html>Sign in to the Wi-Fi</html>') },
  ])('$name shows the network text', async ({ response }) => {
    vi.mocked(phoneFetch).mockImplementation(response)
    await expect(call({ custom: { loading: 1 } })).rejects.toHaveProperty('errMsg')
    expect(toast.value?.title).toBe('網絡異常，請檢查後重試')
    expect(loading.value).toBeNull()
  })

  it('gives up after a minute even where the phone cannot cancel', async () => {
    vi.useFakeTimers()
    vi.mocked(phoneFetch).mockReturnValue(new Promise(() => {}))
    const answer = call({ method: 'POST', custom: { loading: 2 } }).catch((failure) => failure)
    await vi.advanceTimersByTimeAsync(59_999)
    expect(loading.value).not.toBeNull()
    await vi.advanceTimersByTimeAsync(1)
    expect(await answer).toEqual({ errMsg: 'request:fail timeout' })
    expect(toast.value?.title).toBe('網絡異常，請檢查後重試')
    expect(loading.value).toBeNull()
  })

  it.each([
    { name: 'the back end', options: {}, patience: 24_000 },
    { name: 'a map service', options: { custom: { apiHostKey: 'amap_url' } }, patience: 10_000 },
    { name: 'an upload', options: { method: 'POST', body: new FormData() }, patience: 10_000 },
  ] as const)('12 s for an answer of $name let a step wait $patience ms', async ({ options, patience }) => {
    vi.useFakeTimers()
    answerWith({ code: 200 })
    await call()
    vi.mocked(phoneFetch).mockImplementation(
      () => new Promise((resolve) => setTimeout(resolve, 12_000, json({ code: 200, info: 'OK' }))),
    )
    const answer = call(options)
    await vi.advanceTimersByTimeAsync(12_000)
    await answer
    expect(patienceNow()).toBe(patience)

    const next = call({ timeout: 5000 }).catch((failure) => failure)
    await vi.advanceTimersByTimeAsync(12_000)
    expect(await next).toMatchObject(patience > 12_000 ? { code: 200 } : { errMsg: 'request:fail timeout' })
  })

  it('says nothing about a call that was cancelled', async () => {
    vi.mocked(phoneFetch).mockReturnValue(new Promise(() => {}))
    const ending = new AbortController()
    const answer = call({ signal: ending.signal }).catch((failure) => failure)
    ending.abort()
    expect(await answer).toEqual({ errMsg: 'request:fail abort' })
    expect(toast.value).toBeNull()
  })

  it.each([
    { loading: 1, isLeftUp: false },
    { loading: 2, isLeftUp: true },
  ] as const)(
    'loading $loading leaves the indicator up after a good answer: $isLeftUp',
    async ({ loading: mode, isLeftUp }) => {
      answerWith({ code: 200 })
      const answer = call({ custom: { loading: mode } })
      expect(loading.value).toMatchObject({ mask: true })
      await answer
      expect(loading.value !== null).toBe(isLeftUp)
    },
  )
})

describe('an answer that nobody is signed in', () => {
  const EXPIRED = { code: 40099, msg: '登录凭证解析失败' }

  it.each([{ code: 401 }, { code: 40004 }, EXPIRED, { code: 40099, message: '用户未登录' }])(
    '%o leads to the sign-in page without a word',
    async (answer) => {
      signIn('T1')
      answerWith(answer)
      await expect(call()).rejects.toEqual(answer)
      expect(reLaunch).toHaveBeenCalledExactlyOnceWith(SIGN_IN)
      expect(toast.value).toBeNull()
      expect([getStorage('token'), getStorage('userInfo')]).toEqual([undefined, undefined])
    },
  )

  it('relaunches once for five calls that fail together, of a passenger or a guest', async () => {
    answerWith(EXPIRED)
    signIn('T1')
    await Promise.allSettled(Array.from({ length: 5 }, () => call()))
    expect(reLaunch).toHaveBeenCalledTimes(1)
    await Promise.allSettled(Array.from({ length: 5 }, () => call()))
    expect(reLaunch).toHaveBeenCalledTimes(2)
  })

  it('that comes late leaves the next sign-in alone', async () => {
    signIn('T1')
    vi.mocked(phoneFetch).mockImplementation(async () => {
      signIn('T2')
      return json(EXPIRED)
    })
    await call().catch(() => {})
    expect(getStorage('token')).toBe('T2')
    expect(reLaunch).not.toHaveBeenCalled()
  })

  it.each([
    { who: 'another passenger', id: 2, restarts: 1 },
    { who: 'the same passenger', id: 1, restarts: 0 },
  ])('that comes to a tab which has slept leaves $who signed in elsewhere', async ({ id, restarts }) => {
    signIn('T1')
    vi.mocked(phoneFetch).mockImplementation(async () => {
      localStorage.setItem('quvano:token', '"T2"')
      localStorage.setItem('quvano:userInfo', JSON.stringify({ id }))
      return json({ code: 401 })
    })
    await expect(call()).rejects.toBeDefined()
    expect(getStorage('token')).toBe('T2')
    expect(localStorage.getItem('quvano:token')).toBe('"T2"')
    expect(restartApp).toHaveBeenCalledTimes(restarts)
    expect(reLaunch).not.toHaveBeenCalled()
  })

  it.each([
    { who: 'a guest', token: '', asks: [ORDERS], launches: 1 },
    { who: 'a guest who has gone on', token: '', asks: [ORDERS], opens: [SEARCH], launches: 0 },
    { who: 'a passenger who has gone on', token: 'T1', asks: [ORDERS], opens: [SEARCH], launches: 1 },
    { who: 'a guest on the way through the sign-in', token: '', asks: ['/pages/login/code'], launches: 0 },
    { who: 'a guest who reads the privacy policy there', token: '', asks: [SIGN_IN, WEB_PAGE], launches: 0 },
  ])('leads $who $launches times to the sign-in page', async ({ token, asks, opens = [], launches }) => {
    if (token) signIn(token)
    shell.stack = asks.map((path) => ({ path }))
    vi.mocked(phoneFetch).mockImplementation(async () => {
      shell.stack.push(...opens.map((path) => ({ path })))
      return json({ code: 401 })
    })
    await expect(call()).rejects.toBeDefined()
    expect(reLaunch).toHaveBeenCalledTimes(launches)
  })

  it('only signs out on the sign-in page itself', async () => {
    signIn('T1')
    shell.stack = [{ path: SIGN_IN }]
    answerWith(EXPIRED)
    await call().catch(() => {})
    expect(getStorage('token')).toBeUndefined()
    expect(reLaunch).not.toHaveBeenCalled()
  })
})
