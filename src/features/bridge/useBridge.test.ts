import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { request } from '@/common/request'
import { setStorage } from '@/platform/storage'
import * as shell from '@/shell/navigation'
import { showToast } from '@/shell/toast'
import { useStore } from '@/store'
import { inPage } from '../../../tests/in-page'
import { trustedOrigins } from '../trust/trust'
import { useH5BridgeMixin } from './useH5BridgeMixin'

vi.mock('@/common/request', () => ({ request: vi.fn() }))
vi.mock('@/shell/toast')
vi.mock('@/shell/navigation', () =>
  Object.fromEntries(
    ['navigateTo', 'redirectTo', 'switchTab', 'reLaunch', 'currentPage'].map((name) => [name, vi.fn()]),
  ),
)

const OPERATOR = trustedOrigins().find((origin) => origin.includes('operator'))!
const PARTNER = trustedOrigins().find((origin) => origin.includes('partner'))!
const getLogin = { action: 'getLogin', params: { appId: 'a', code: 'c' } }

/** A tab that shows a web page, on top of the stack. */
function openTab() {
  const call = vi.fn()
  const { result, page } = inPage(() => useH5BridgeMixin(ref({ call })))
  vi.mocked(shell.currentPage).mockReturnValue(page)
  const post = (origin: string, ...data: unknown[]) => result.postMess({ origin, data })
  return { ...result, page, call, post }
}

function comeBack(page: ReturnType<typeof openTab>['page']) {
  page.hide()
  page.show()
}

beforeEach(() => {
  vi.resetAllMocks()
  setActivePinia(createPinia())
})

it('an answer goes to the origin that asked, and to no function outside the list', () => {
  const { page, call, post } = openTab()
  post(PARTNER, getLogin)
  expect(shell.navigateTo).toHaveBeenCalledWith('/pages/outside/userInfo', true)
  expect(useStore().webviewData).toEqual(getLogin.params)
  post(OPERATOR, { action: 'checkLogin', params: {} })
  useStore().updateThirdAction({ isChange: true, data: { code: 200, data: { userId: 7 }, msg: '' } })
  comeBack(page)
  comeBack(page)
  expect(call.mock.calls).toEqual([
    [OPERATOR, 'checkLogin', { code: 200, data: { checkResult: 1, action: 'checkLogin' }, msg: '' }],
    [PARTNER, 'getLogin', { code: 200, data: { userId: 7, action: 'getLogin' }, msg: '' }],
  ])

  post(PARTNER, getLogin)
  useStore().updateThirdAction({ isChange: true, data: { code: 200, data: { action: 'eval' }, msg: '' } })
  comeBack(page)
  expect(call).toHaveBeenCalledTimes(2)
})

it('a page that was opened by its address can leave an answer too', () => {
  const { page, call, post } = openTab()
  const paid = { code: 200, data: { payStatus: 0, action: 'requestPayment' }, msg: '' }
  post(PARTNER, { action: 'navigateTo', url: '/pages/outside/paymentOrder?transactionId=1' })
  useStore().updateThirdAction({ isChange: true, data: paid })
  comeBack(page)
  expect(call.mock.calls).toEqual([[PARTNER, 'requestPayment', paid]])
})

it.each([
  { origin: PARTNER, path: '/pagesTravel/pages/travel/linePlan', isFromOutside: true },
  { origin: PARTNER, path: '/pages/webview/webview', isFromOutside: false },
  { origin: PARTNER, path: '/pages/outside/paymentOrder', isFromOutside: false },
  { origin: OPERATOR, path: '/pagesTravel/pages/travel/linePlan', isFromOutside: false },
])('$path opened by $origin counts as opened by a link: $isFromOutside', ({ origin, path, isFromOutside }) => {
  const { post } = openTab()
  const url = `${path}?a=1`
  const opening = ['navigateTo', 'redirectTo', 'reLaunch'].map((action) => ({ action, url }))
  post(origin, ...opening, { action: 'requestPayment', params: { url } })
  expect(vi.mocked(shell.navigateTo).mock.calls).toEqual(Array(2).fill([url, isFromOutside]))
  expect(vi.mocked(shell.redirectTo).mock.calls).toEqual([[url, 1, isFromOutside]])
  expect(vi.mocked(shell.reLaunch).mock.calls).toEqual([[url, isFromOutside]])
})

it('an old answer is no answer to a new question', () => {
  const { page, call, post } = openTab()
  useStore().updateThirdAction({ isChange: true, data: { code: 200, data: { payStatus: 0 }, msg: '' } })
  post(PARTNER, { action: 'requestPayment', params: { url: '/pages/outside/paymentOrder?transactionId=1' } })
  comeBack(page)
  expect(call.mock.calls).toEqual([[PARTNER, 'requestPayment', expect.objectContaining({ code: -1 })]])
})

it.each([
  { request: { action: 'getLogin' }, toast: '请传入参数' },
  { request: { action: 'getLogin', params: '' }, toast: '请传入参数' },
  { request: { action: 'getLogin', params: { appId: 5, code: 'c' } }, toast: 'appId为string类型' },
  { request: { action: 'getLogin', params: { appId: 'a', code: '' } }, toast: 'code为必填项' },
  { request: { action: 'requestPayment', params: { transactionId: 1 } }, toast: 'url为必填项' },
  { request: { action: 'requestPayment', params: { url: '/pagesFerry/pay' } }, toast: 'shell.noPage' },
  { request: { action: 'navigateTo', url: '/pagesFerry/pages/index' }, toast: 'shell.noPage' },
])('$request is told $toast', ({ request: asked, toast }) => {
  const { post, call } = openTab()
  post(PARTNER, asked)
  expect(showToast).toHaveBeenCalledWith(expect.objectContaining({ title: toast }))
  expect(shell.navigateTo).not.toHaveBeenCalled()
  expect(call).not.toHaveBeenCalled()
})

it('a covered page may ask but not act, and a tab’s page has fewer wishes', () => {
  setStorage('userInfo', { id: 7, phone: '66123456', phoneAreaCode: '00853' })
  const { call, post } = openTab()
  post(PARTNER, { action: 'QVSDeviceInfo' }, { action: 'QVSCloseWebView' }, { action: 'share' })
  expect(call).not.toHaveBeenCalled()
  vi.mocked(shell.currentPage).mockReturnValue({} as ReturnType<typeof shell.currentPage>)
  post(PARTNER, { action: 'navigateTo', url: '/pages/order/history' }, getLogin, {
    action: 'checkLogin',
    params: { userId: '7', userPhone: 66123456, userAreaCode: '00853' },
  })
  expect(shell.navigateTo).not.toHaveBeenCalled()
  expect(call.mock.calls).toEqual([
    [PARTNER, 'checkLogin', expect.objectContaining({ data: { checkResult: 0, action: 'checkLogin' } })],
  ])
})

it('a tab’s address carries the token for `true`, not for the text', async () => {
  setStorage('token', 'T1')
  vi.mocked(request).mockResolvedValue({ code: 200, data: [] })
  const { changeThirdUrl, webViewUrl } = openTab()
  expect(await changeThirdUrl({ url: `${PARTNER}/orders`, needToken: 'true' })).not.toContain('token')
  expect(await changeThirdUrl({ url: `${PARTNER}/orders`, needToken: true })).toMatch(
    /&isOrder=1&token=T1&sourceType=1&userId=/,
  )
  expect(webViewUrl.value).toContain('token=T1')
  expect(await changeThirdUrl({ url: encodeURIComponent(`${PARTNER}/x?a=1`) })).toContain(`${PARTNER}/x?a=1&channelId`)
})
