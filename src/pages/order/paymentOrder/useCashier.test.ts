import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import { apiNeeds } from '@/common/api/needs'
import { dateFormat } from '@/common/time/date'
import { wait } from '@/common/time/wait'
import { phoneFetch } from '@/platform/network'
import { openUrl } from '@/platform/otherApps'
import { clearStorage, getStorage } from '@/platform/storage'
import { usePage } from '@/shell/lifecycle'
import { loading } from '@/shell/loading'
import { currentPage, navigateBack } from '@/shell/navigation'
import { toast } from '@/shell/toast'
import { useStore } from '@/store'
import { inPage } from '../../../../tests/in-page'
import { useCashier } from './useCashier'
import { useLeaving } from './useLeaving'

vi.mock('@/platform/network', () => ({ phoneFetch: vi.fn() }))
vi.mock('@/platform/otherApps', () => ({ openUrl: vi.fn(async () => {}) }))
vi.mock('@/shell/navigation', async (original) => ({
  ...(await original<object>()),
  currentPage: vi.fn(),
  navigateBack: vi.fn(),
}))

const pass = (milliseconds = 0) => vi.advanceTimersByTimeAsync(milliseconds)
/** The answers by a part of the call's address. Calls without an answer fail. */
let answers: Record<string, unknown>
let calls: { url: string; at: number }[]
const callsTo = (part: string) => calls.filter(({ url }) => url.includes(part))

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  setActivePinia(createPinia())
  clearStorage()
  calls = []
  const orderTime = dateFormat(Date.now(), 'yyyy-MM-DD HH:mm:ss')
  answers = {
    'pointsMallSaleOrder/getInfo': { id: 7, payStatus: 0, totalAmount: 10, orderTime },
    'express/order/7': { status: 0, amount: 50, createTime: orderTime },
    configList: [
      { id: 2, type: 3 },
      { id: 3, type: 3 },
    ],
    payConfig: { guideUrl: 'https://bank.test/' },
    discountTitleList: null,
    listForPay: null,
    getConfig: {},
    'advert/list': null,
  }
  vi.mocked(phoneFetch).mockImplementation(async (url) => {
    calls.push({ url: String(url), at: Date.now() })
    const data = Object.entries(answers).find(([part]) => String(url).includes(part))?.[1]
    return {
      ok: true,
      status: 200,
      headers: new Headers(),
      json: async () => ({ code: data === undefined ? 500 : 200, data }),
    } as Response
  })
})
afterEach(() => vi.useRealTimers())

async function open(query: object = {}) {
  const { result, page, close } = inPage(() => {
    Object.assign(usePage().query, { orderType: 'HkMacao', orderId: '7', ...query })
    const cashier = useCashier()
    return { ...cashier, ...useLeaving(cashier) }
  })
  onTestFinished(close)
  vi.mocked(currentPage).mockReturnValue(page)
  await pass()

  /** Opens the bank's page and comes back at the given moment. */
  async function visitBank() {
    vi.mocked(openUrl).mockImplementationOnce(async () => page.hide())
    await result.checkout.pay()
    await pass(60_000)
    calls = []
    page.show()
    return Date.now()
  }
  return { ...result, page, visitBank }
}

it('asks quickly after the return, then calmly, and lets the indicator go after three answers', async () => {
  const { visitBank, countdown } = await open()
  const start = await visitBank()
  expect(getStorage('paytype')).toBe('toBePaid')
  await pass(1900)
  expect(loading.value).not.toBeNull()
  await pass(100)
  expect(loading.value).toBeNull()
  await pass(8000)
  expect(calls.map(({ at }) => (at - start) / 1000)).toEqual([0, 1, 2, 3, 4, 7, 10])
  expect(countdown.value).toBe('10:50')
})

it('lets the indicator go after a failed try, and goes on asking', async () => {
  const { visitBank, paySuccess } = await open()
  const order = answers['express/order/7'] as object
  delete answers['express/order/7']
  await visitBank()
  await pass()
  expect(loading.value).toBeNull()
  answers['express/order/7'] = { ...order, status: 10 }
  await pass(20_000)
  expect(paySuccess.value).toBe(true)
  expect(calls).toHaveLength(2)
})

it('sends nothing without a channel', async () => {
  answers.configList = null
  await (await open()).checkout.pay()
  expect(callsTo('payConfig')).toEqual([])
})

it('takes no coupon off an amount that it doesn’t know', async () => {
  answers['travelCharterOrder/info'] = { orderStatus: 0, payAmount: null }
  answers.listForPay = [{ id: 4, available: true, discountAmount: 5, applicableValue: 'ICBC_ONLINE' }]
  const { checkout } = await open({ orderType: 'CHARTER' })
  await checkout.pay()
  expect([checkout.channels.orderAmount.value, checkout.loading.state.value]).toEqual([undefined, 'failed'])
  expect(callsTo('payConfig')).toEqual([])
})

it('looks at the order once when its pay request is refused', async () => {
  const { checkout, paySuccess } = await open()
  delete answers.payConfig
  calls = []
  await checkout.pay()
  await pass(20_000)
  expect(callsTo('express/order/7')).toHaveLength(1)
  answers['express/order/7'] = { status: 10 }
  await checkout.pay()
  await pass()
  expect(paySuccess.value).toBe(true)
})

it.each([
  ['at loading', undefined, 'unknown'],
  ['soon after a payment', 0, 'paid'],
  ['when the time is over', 12 * 60_000, 'unknown'],
])('a state without a name %s', async (_, after, shown) => {
  const change = () => Object.assign(answers['pointsMallSaleOrder/getInfo'] as object, { payStatus: 5 })
  if (after === undefined) change()
  const { visitBank, paySuccess, notice } = await open({ orderType: 'POINTS_MALL' })
  await visitBank()
  await pass(after)
  change()
  await pass(3000)
  expect(paySuccess.value ? 'paid' : notice.value).toBe(shown)
})

it('after a refusal the next press waits for the coupons, whose discount the amount then includes', async () => {
  const { checkout } = await open()
  delete answers.payConfig
  const answer = vi.mocked(phoneFetch).getMockImplementation()!
  vi.mocked(phoneFetch).mockImplementation(async (url, options) => {
    if (String(url).includes('listForPay')) await wait(2000)
    return answer(url, options)
  })
  answers.listForPay = [{ id: 4, available: true, discountAmount: 5, applicableValue: 'ICBC_ONLINE' }]
  await checkout.pay()
  calls = []
  await checkout.pay()
  expect(callsTo('payConfig')).toEqual([])
  await pass(2000)
  answers.payConfig = { guideUrl: 'https://bank.test/' }
  await checkout.pay()
  expect(checkout.channels.orderAmount.value).toBe(45)
  expect(callsTo('payConfig')).toEqual([
    expect.objectContaining({ url: expect.stringContaining('payCustomerCouponId=4') }),
  ])
})

it('a fare in a state without a name isn’t called paid because a bank’s page was opened', async () => {
  answers['livery/order'] = { status: 145, orderAmount: 28 }
  const { visitBank, paySuccess, notice } = await open({ orderType: 'CALL', detailId: '8' })
  await visitBank()
  answers['livery/order'] = { status: 152, orderAmount: 28 }
  await pass(3000)
  expect([paySuccess.value, notice.value]).toEqual([false, 'unknown'])
})

describe('the fare of a taxi', () => {
  const isFare = (url: unknown) => String(url).includes('livery/order')

  it('that was corrected shows at once, though the page’s other data come late', async () => {
    answers['livery/order'] = { status: 145, orderAmount: 28 }
    const { checkout } = await open({ orderType: 'CALL', detailId: '8' })
    answers['livery/order'] = { status: 145, orderAmount: 30 }
    const answer = vi.mocked(phoneFetch).getMockImplementation()!
    vi.mocked(phoneFetch).mockImplementation(async (url, options) => {
      await wait(3000)
      return answer(url, options)
    })
    void checkout.pay()
    await pass(3000)
    expect([checkout.channels.orderAmount.value, checkout.isRenewing.value]).toEqual(['30.00', true])
    await pass(5000)
    void checkout.pay()
    await pass(3000)
    expect(openUrl).toHaveBeenCalledOnce()
  })

  it('frees the page after half a minute and opens no bank, if it can’t be looked at again', async () => {
    answers['livery/order'] = { status: 145, orderAmount: 28 }
    const { checkout } = await open({ orderType: 'CALL', detailId: '8' })
    const answer = vi.mocked(phoneFetch).getMockImplementation()!
    vi.mocked(phoneFetch).mockImplementation(async (url, options) =>
      isFare(url) ? new Promise(() => {}) : answer(url, options),
    )
    void checkout.pay()
    await pass(29_000)
    expect([callsTo('payConfig').length, loading.value]).toEqual([1, expect.anything()])
    await pass(1000)
    expect([loading.value, toast.value?.title]).toEqual([null, 'common.error.network'])
    expect(openUrl).not.toHaveBeenCalled()
  })
})

it.each([
  [29, true],
  [31, false],
])('opened again %i minutes after a bank was opened, it looks out for the payment: %s', async (minutes, isPolled) => {
  const first = await open()
  await first.checkout.pay()
  first.page.close()
  await pass(minutes * 60_000)
  const { paySuccess } = await open()
  answers['express/order/7'] = { status: 10 }
  await pass(3000)
  expect(paySuccess.value).toBe(isPolled)
})

it('logs the view of a coach order by its kind of trip, and once even if a pay request fails', async () => {
  vi.spyOn(apiNeeds, 'isLogin').mockReturnValue(true)
  Object.assign(answers['express/order/7'] as object, { orderType: 5 })
  const { checkout } = await open()
  delete answers.payConfig
  await checkout.pay()
  await pass()
  expect(callsTo('express/order/7')).toHaveLength(2)
  expect(callsTo('customerLog')).toHaveLength(1)
  expect(JSON.stringify(vi.mocked(phoneFetch).mock.calls)).toContain('0302010101')
})

it('opens no bank for a page that was left while the pay data came', async () => {
  const { checkout, page } = await open()
  const paying = checkout.pay()
  vi.mocked(currentPage).mockReturnValue({ ...page } as typeof page)
  await paying
  expect(callsTo('payConfig')).toHaveLength(1)
  expect(openUrl).not.toHaveBeenCalled()
})

it('chooses the channel of the coupon that is bound to the order', async () => {
  answers['travelCharterOrder/info'] = { orderStatus: 0, payAmount: 96.7, userPayCouponId: 4, userPayCouponAmount: 3.3 }
  answers.listForPay = [{ id: '4', available: true, discountAmount: 3.3, applicableValue: 'TAIFUNG_ONLINE' }]
  const { bankId, orderAmount } = (await open({ orderType: 'CHARTER' })).checkout.channels
  expect([bankId.value, orderAmount.value]).toEqual([3, 96.7])
})

it('hands a paid points order to the driver app, pays no more and can be left', async () => {
  const { visitBank, checkout, goSuccessBack } = await open({ orderType: 'POINTS_MALL', channelId: 'driverQvs' })
  answers['pointsMallSaleOrder/getInfo'] = { id: 'a&b', payStatus: 1 }
  await visitBank()
  await pass()
  const [scheme, url] = vi.mocked(openUrl).mock.lastCall![0].split('?url=')
  expect(scheme).toBe('quvanoDriver://webview')
  expect(decodeURIComponent(url!)).toMatch(/\/pages\/mall\/shopMall\/success\?id=a%26b&orderType=coupon$/)
  await checkout.pay()
  expect(callsTo('payConfig')).toEqual([])
  goSuccessBack()
  expect(navigateBack).toHaveBeenCalledWith(1)
})

it.each([
  [false, 4, []],
  [true, 1, [[{ value: true }]]],
])(
  'timed out with a payment that may come (%s), the button goes back %i pages',
  async (isAwaited, steps, refreshes) => {
    const { visitBank, isTimedOut, timeoutBack, page } = await open()
    const refresh = vi.fn()
    page.channel.on('isRefresh', refresh)
    if (isAwaited) await visitBank()
    await pass(12 * 60_000)
    expect(isTimedOut.value).toBe(true)
    timeoutBack()
    expect(navigateBack).toHaveBeenCalledExactlyOnceWith(steps)
    expect(refresh.mock.calls).toEqual(refreshes)
  },
)

it('timed out, the arrow leaves once, after its toast', async () => {
  const { goBack } = await open()
  await pass(12 * 60_000)
  void goBack()
  void goBack()
  await pass(2400)
  expect(navigateBack).not.toHaveBeenCalled()
  await pass(3000)
  expect(navigateBack).toHaveBeenCalledOnce()
})

it.each([
  ['CALL', true],
  ['HkMacao', false],
])('leaving the success view of %s announces won coupons: %s', async (orderType, isAnnounced) => {
  ;(await open({ orderType })).goSuccessBack()
  expect(useStore().isShowCouponModel).toBe(isAnnounced)
})
