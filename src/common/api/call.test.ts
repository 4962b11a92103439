/*
 * Checks what the API calls hand to `request`, which a mock replaces with an answer of code 200,
 * so that no network is needed. Most cases run through one table: each makes a call, and
 * `lastSent` reduces the arguments the mock recorded to a short form for comparison. The other
 * tests cover headers and options, refused paths, suppressed logs, the callback form and the names
 * in `$api`. The mock and `apiNeeds` are shared by the tests, so both are reset before each one.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import * as callback from './callback'
import * as chat from './chat'
import * as mall from './mall'
import { apiNeeds } from './needs'
import { $api } from './index'

// Vitest moves `vi.mock` above the imports, so the API modules already get the mock when they
// load.
vi.mock('@/common/request', () => ({ request: vi.fn(async () => ({ code: 200 })) }))
// Fixed device fields, which the "log" case expects to find in its body.
vi.mock('@/common/env', () => ({ getCommonHeader: () => ({ deviceId: 'D1', 'Source-Type': 1 }) }))

beforeEach(() => {
  // Clears the recorded calls but keeps the implementation, so `request` still answers code 200.
  vi.mocked(request).mockClear()
  // Signed in is the default, as one test below switches to signed out and would otherwise affect
  // those after it.
  apiNeeds.isLogin = () => true
})

/** "GET /path" of the last call, and what else it sent. */
function lastSent() {
  // Fails if nothing was sent since the last clearing, because `lastCall` is then undefined.
  const { method, url, query, body, header, custom } = vi.mocked(request).mock.lastCall![0]
  // "application/json" becomes "json"; without a content type the field is left out of the result.
  // Other headers don't show here and need a test of their own.
  const type = header?.['content-type']?.replace('application/', '')
  // An empty body `{}` is truthy and stays in the result, while `loading: 0` is dropped. A quiet
  // GET without a query therefore gives just `{}` beside its line.
  return [
    `${method} ${url}`,
    {
      ...(query && { query }),
      ...(body && { body }),
      ...(type && { type }),
      ...(custom?.loading && { loading: custom.loading }),
    },
  ]
}

/**
 * What `lastSent` gives for a call that has a body and no loading indicator.
 */
const json = (body: unknown) => ({ body, type: 'json' })

// Each row holds a title, the call, the expected line and the rest. An id given as a plain
// argument is used up by the path: `membershipShare(8)` ends in `/share/8` and has no body left.
// An object fills the path by its field and is still sent, so `{ id: 'life.sold' }` appears in
// both path and query. A missing id becomes empty text, which leaves the slash at the end. Ids are
// encoded, so "a/b?c" turns into "a%2Fb%3Fc" and stays one segment.
it.each<[string, () => unknown, string, object]>([
  ['query', () => $api.advertList({ adPage: 'travel' }), 'GET /app/advert/list', { query: { adPage: 'travel' } }],
  ['no argument', () => $api.getLoginCoupon(), 'GET /app/sysCouponInfo/receiveLoginCoupon', {}],
  ['body', () => $api.clickNumInc({ ids: [3] }), 'POST /app/advert/clickNum/inc', json({ ids: [3] })],
  ['empty body', () => $api.setRead(), 'POST /app/notice/setRead', json({})],
  ['id, POST without a body', () => $api.membershipShare(8), 'POST /app/sysCustomerShareLink/share/8', {}],
  ['id in the middle', () => $api.getForbiddenArea('820000'), 'GET /app/sysArea/list/820000/Forbid_Area', {}],
  ['no id', () => $api.getShare(), 'GET /app/bizShareManage/getInfo/', {}],
  [
    'id and query',
    () => mall.lifeMaterialSaleGetInfo(7, { lookAdd: true }),
    'GET /app/bizLifeMaterialSale/getInfo/7',
    { query: { lookAdd: true } },
  ],
  [
    'id in path and query',
    () => $api.configKey({ id: 'life.sold' }),
    'GET /app/config/configKey/life.sold',
    { query: { id: 'life.sold' } },
  ],
  [
    'DELETE with a body',
    () => $api.customercloseAccount({ code: '1234' }),
    'DELETE /app/customer/closeAccount',
    json({ code: '1234' }),
  ],
  [
    'DELETE without a body',
    () => chat.bizRideOrderMessageClearUnRead(),
    'DELETE /app/passenger/bizRideOrderMessage/clearUnRead',
    {},
  ],
  [
    'JSON without a body',
    () => mall.lifeMaterialReceiveAddressRemove(4),
    'DELETE /app/bizLifeMaterialReceiveAddress/remove/4',
    { type: 'json' },
  ],
  [
    'id in the query',
    () => mall.saleOrderConfirmReceipt(77),
    'POST /app/material/saleOrder/confirmReceipt?id=77',
    { type: 'json' },
  ],
  [
    'PUT without a body',
    () => $api.sysCustomerOauthBind({ code: 'a&b=1', source: 'apple' }),
    'PUT /app/sysCustomerOauth/bind?code=a%26b%3D1&source=apple',
    {},
  ],
  [
    'text in the path',
    () => chat.bizRideOrderMessageDel('a/b?c'),
    'DELETE /app/passenger/bizRideOrderMessage/a%2Fb%3Fc',
    {},
  ],
  [
    'default query',
    () => chat.bizMessageTemplateList(),
    'GET /app/passenger/bizMessageTemplate/list',
    { query: { pageSize: 999 } },
  ],
  ['ride', () => $api.liveryOrder({ id: 7 }), 'GET /app/livery/order/7', { loading: 1 }],
  [
    'older ride, quietly',
    () => $api.liveryOrder({ id: 7, historyOrder: 1, showLoading: -1 }),
    'GET /app/livery/tolvikOrder/7',
    {},
  ],
  [
    'a list',
    () => $api.orderList({ pageNum: 1, pageSize: 10 }),
    'GET /app/order/list',
    { query: { pageNum: 1, pageSize: 10 } },
  ],
  [
    'log',
    () => $api.addCustomerLog('01', 'view'),
    'POST /app/customerLog/add',
    json({ pageType: '01', operType: 'view', deviceId: 'D1', 'Source-Type': 1 }),
  ],
  ['callbacks, GET', () => callback.charteredBus({ id: 9 }), 'GET /app/charterBus/order/9', { query: { id: 9 } }],
  [
    'callbacks, POST',
    () => callback.taiFungSign({ prepayId: 'p' }),
    'POST /app/pay/taiFung/sign',
    json({ prepayId: 'p' }),
  ],
])('%s', (_, send, line, rest) => {
  // Not awaited: a call runs synchronously up to `request`, so the mock has its arguments by the
  // next line. An `await` ahead of `request` in `line` would break this whole table.
  send()
  expect(lastSent()).toEqual([line, rest])
})

// Compares the raw arguments, since `lastSent` leaves out these headers and options.
it('adds headers and options to a call', () => {
  $api.payConfigList({}, { 'Source-Type': '2' })
  expect(request).toHaveBeenLastCalledWith(
    expect.objectContaining({ url: '/app/pay/configList', header: { 'Source-Type': '2' } }),
  )
  $api.sendCaptcha({ phone: '66123456', phoneAreaCode: '00853', imgSwipeXPosition: 120 })
  // `custom` is compared as a whole: `line` must take out its own settings such as `changes` and
  // `json` before it passes the others on, and adds `loading: 0` where none is wanted.
  expect(request).toHaveBeenLastCalledWith(expect.objectContaining({ custom: { auth: false, loading: 0 } }))
  $api.functionPageConfigList()
  expect(request).toHaveBeenLastCalledWith(expect.objectContaining({ custom: { notShowErr: true, loading: 0 } }))
})

// The error is thrown inside an async function, so the caller gets a rejected promise rather than
// an exception. This happens before `request` is reached.
it.each(['.', '..'])('refuses "%s" as a part of the path', async (id) => {
  await expect($api.getFileById(id)).rejects.toEqual({ errMsg: 'request:fail invalid url' })
  expect(request).not.toHaveBeenCalled()
})

it('sends no log of a page without a code, and nothing about somebody who is signed out', () => {
  // Still signed in here, so the missing page code alone stops the log. The result is undefined,
  // not a promise, so callers can't chain on it.
  expect($api.addCustomerLog(undefined, 'view')).toBeUndefined()
  apiNeeds.isLogin = () => false
  expect($api.addCustomerLog('01', 'view')).toBeUndefined()
  expect($api.anchorPointSave([{ anchorPointType: 'GROUP_SALE', saleGoodsIds: [1] }])).toBeUndefined()
  expect(request).not.toHaveBeenCalled()
})

it('keeps a lost log to itself', async () => {
  // The test keeps this promise so that it can wait for the very failure that the log call meets.
  const lost = Promise.reject({ errMsg: 'request:fail' })
  vi.mocked(request).mockReturnValueOnce(lost)
  // Its result is ignored, as in a page. If the call let the rejection escape, Vitest would report
  // it as unhandled and fail the run.
  $api.addCustomerLog('01', 'view')
  await expect(lost).rejects.toBeDefined()
  // `notShowErr` must be set; the inner `objectContaining` leaves the other options open.
  expect(request).toHaveBeenLastCalledWith(
    expect.objectContaining({ custom: expect.objectContaining({ notShowErr: true }) }),
  )
})

it('tells the outcome to one callback', async () => {
  const [resolve, reject] = [vi.fn(), vi.fn()]
  expect(callback.expressOrder({ id: 1 }, resolve, reject)).toBeUndefined()
  // The callbacks run after the promise settles, so the test has to wait for them.
  await vi.waitFor(() => expect(resolve).toHaveBeenCalledWith({ code: 200 }))
  vi.mocked(request).mockRejectedValueOnce({ code: 500 })
  // The method is in lower case on purpose, to show that it is still sent as a POST with `data` as
  // its JSON body.
  callback.requestWithCallbacks({ method: 'post', url: '/app/x', data: { a: 1 }, resolve, reject })
  await vi.waitFor(() => expect(reject).toHaveBeenCalledWith({ code: 500 }))
  // Still the one call from the success above: the failure reached `reject` alone.
  expect(resolve).toHaveBeenCalledTimes(1)
  expect(lastSent()).toEqual(['POST /app/x', json({ a: 1 })])
})

/**
 * Calls that the app chooses by name while it runs: the slider's, the order lists', and the cashier's to read and to
 * pay an order.
 */
const namesAtRunTime = `sendCaptcha sendCloseAccountCaptcha
  groupPurchaseOrderList getZorbOrderList lifeMaterialSaleOrderAfterList saleOrderSaleHisOrder orderList
  getZorbOrderDetail getHKMOExpressOrderInfo getLifeOrderInfo liveryOrder queryBenefitPackageOrder queryTravelInfoOrder
  queryTravelCharterOrderSurcharge materialSaleOrderGetInfo pointsMallSaleOrderInfo
  HkMacaoPayConfig callLiveryPayConfig carOrderPay materialSaleOrderPayConfig pointsMallSaleOrderPayConfig purchasePayConfig`

it('has every call that is chosen by its name', () => {
  // Compares with an empty list rather than a flag, so that a failure prints the names that are
  // missing.
  expect(namesAtRunTime.split(/\s+/).filter((name) => !(name in $api))).toEqual([])
})

// The type check runs this test: it complains if one of the expected errors doesn't come.
it('tells of a typo', () => {
  // @ts-expect-error in a name
  expect($api.advertLisst).toBeUndefined()
  // @ts-expect-error in a known field
  void $api.addressList({ tpye: 1 })
  // @ts-expect-error a code that doesn't exist
  void $api.addressList({ type: 3 })
  // @ts-expect-error a list comes in `rows`
  void $api.orderList({ pageNum: 1, pageSize: 10 }).then(({ data }) => data?.length)
})
