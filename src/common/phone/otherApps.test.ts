import { beforeEach, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { requestPayment } from '@/platform/payment'
import * as shell from '@/shell/navigation'
import { clickNumInc, goAppNextPage, handleBackPath } from '../opening/openPages'
import { getUrlParams } from '../text/address'
import { clickPhoneNumber, getWXPayment, payByWallet } from './otherApps'
import { filterByteSize } from './savedFiles'

vi.mock('@/common/request', () => ({ request: vi.fn() }))
vi.mock('@/platform/payment')
vi.mock('@/shell/navigation', async () => ({
  ...Object.fromEntries(
    ['navigateTo', 'redirectTo', 'switchTab', 'reLaunch', 'navigateBack', 'pages', 'currentPage'].map((name) => [
      name,
      vi.fn(),
    ]),
  ),
  pageUrl: (await import('@/shell/address')).pageUrl,
}))

const HOME = '/pages/travel/index'
const openers = ['navigateTo', 'redirectTo', 'switchTab', 'reLaunch', 'navigateBack'] as const
/** Every move of the page stack, in order: "switchTab /pages/order/index". */
const moves = () => openers.flatMap((name) => vi.mocked(shell[name]).mock.calls.map(([target]) => `${name} ${target}`))
const web = (url: string, needToken: boolean) => `${shell.pageUrl('/pages/webview/webview', { url, needToken })}`

function stack(...paths: string[]) {
  const all = paths.map((path) => ({ path })) as ReturnType<typeof shell.currentPage>[]
  vi.mocked(shell.pages).mockReturnValue(all)
  vi.mocked(shell.currentPage).mockReturnValue(all.at(-1)!)
}

beforeEach(() => {
  vi.resetAllMocks()
  stack(HOME)
})

it.each([
  { url: '/pages/order/index', move: 'switchTab /pages/order/index' },
  { url: '/pages/order/index?type=1', move: 'navigateTo /pages/order/index?type=1' },
  {
    url: '/pagesMall/pages/product/detail?id=5',
    redirect: true,
    move: 'redirectTo /pagesMall/pages/product/detail?id=5',
  },
  { url: 'https://a.mo/x?a=1&b=2', needToken: true, move: `navigateTo ${web('https://a.mo/x?a=1&b=2', true)}` },
])('$url opens with $move', async ({ url, needToken, redirect, move }) => {
  await goAppNextPage(url, needToken, redirect)
  expect(moves()).toEqual([move])
})

it('an advert opens once its click is counted', async () => {
  const advert = { id: 3, url: '/pages/personal/index' }
  vi.mocked(request).mockRejectedValueOnce({ code: 500 })
  await clickNumInc(advert)
  expect(moves()).toEqual([])
  vi.mocked(request).mockResolvedValueOnce({ code: 200 })
  await clickNumInc(advert)
  expect(request).toHaveBeenLastCalledWith(expect.objectContaining({ body: { ids: [3] } }))
  expect(moves()).toEqual(['switchTab /pages/personal/index'])
})

it.each([
  {
    pages: [HOME, '/pages/webview/webview', '/pages/login/index'],
    back: '/pages/webview/webview',
    move: 'navigateBack 1',
  },
  {
    pages: [HOME, '/pages/order/history', '/pages/login/index', '/pages/login/code'],
    back: ['pages/order/history'],
    move: 'navigateBack 2',
  },
  {
    pages: [HOME, '/pages/order/history', '/pages/order/history'],
    back: '/pages/order/history?type=1',
    move: 'navigateBack 1',
  },
  {
    pages: [HOME, '/pagesMall/pages/product/detail', '/pages/login/index'],
    back: '/pagesMall/pages/product/detailNone',
    move: `reLaunch ${HOME}`,
  },
])('back to $back from $pages: $move', async ({ pages, back, move }) => {
  stack(...pages)
  await handleBackPath(back)
  expect(moves()).toEqual([move])
})

it.each([
  { text: 'quvano://goodDetails?id=5&name=%E4%B8%AD', params: { id: '5', name: '中' } },
  { text: '/x?a=%u4E2D%31&b=%E9t%E9&c', params: { a: '中1', b: 'été', c: '' } },
  { text: '/x?sign=YWI=&q=1?r=2', params: { sign: 'YWI=', q: '1' } },
  { text: '/x', params: {} },
])('the query of $text', ({ text, params }) => {
  expect(getUrlParams(text)).toEqual(params)
})

it.each([
  [0, ''],
  [1023, '1023 B'],
  [1536, '1.5 KB'],
  [1048576, '1 MB'],
  [1024 ** 4 * 3000, '3000 TB'],
])('%i bytes are "%s"', (bytes, text) => expect(filterByteSize(bytes)).toBe(text))

it.each([
  { phone: '66881234', areaCode: '00853', answer: { msg: '', status: true } },
  { phone: '12345678901', areaCode: '0086', answer: { msg: 'common.verification.phoneError', status: false } },
  { phone: '', areaCode: '0086', answer: { msg: 'common.verification.phoneEmpty', status: false } },
  { phone: '66881234', areaCode: '001', answer: { msg: 'common.verification.phoneError', status: false } },
])('the number $phone in $areaCode', ({ phone, areaCode, answer }) => {
  expect(clickPhoneNumber(phone, areaCode, true)).toEqual(answer)
  expect(clickPhoneNumber(phone, areaCode)).toBe(answer.status)
})

it.each([
  { report: async () => ({ errMsg: 'requestPayment:ok' }), told: 'paid' },
  { report: async () => ({ errMsg: 'requestPayment:fail cancel' }), told: 'cancelled' },
  { report: async () => ({ errMsg: 'requestPayment:fail' }), told: 'untold' },
  { report: () => Promise.reject(new Error('it crashed')), told: 'untold' },
])('the wallet: $told', async ({ report, told }) => {
  vi.mocked(requestPayment).mockImplementation(report)
  expect(await payByWallet({ provider: 'wxpay', orderInfo: {} })).toBe(told)
  expect(await getWXPayment({ provider: 'wxpay', orderInfo: {} }, 'app')).toBe(told === 'paid')
})
