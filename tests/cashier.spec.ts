import type { Page } from '@playwright/test'
import { pageUrl } from '../src/shell/address'
import { watchToasts } from './pages/returns'
import { signIn } from './passenger'
import { answerPhone, payInBrowser, steerPhone, tellPhone } from './phone'
import {
  MORNING,
  addFault,
  changeAnswer,
  clearFaults,
  expect,
  holdCalls,
  listed,
  pressButton,
  setClock,
  setConfig,
  setSwitch,
  test,
} from './sandbox'
import { button, openAsApp, toast } from './screen'

const MINUTE = 60_000
const channel = (page: Page, name: string) => page.getByRole('radio', { name })
const amount = (page: Page) => page.locator('.pay-amount:visible')
const success = (page: Page) => page.getByRole('heading', { name: '支付成功' })
const confirming = (page: Page) => page.getByRole('heading', { name: '正在確認支付結果' })
const indicator = (page: Page) => page.locator('.toast .spinner')
const payments = (page: Page) => listed(page, 'payment.payments')
const onTop = (page: Page, address: string) =>
  expect.poll(() => decodeURIComponent(page.url())).toContain(`#${address}`)

async function openCashier(page: Page, kind: string) {
  const address = await pressButton(page, `payment.${kind}`)
  await openAsApp(page, address)
  await expect(channel(page, '中國銀行')).toBeChecked()
  return address
}

async function pay(page: Page, name = '中國銀行') {
  await channel(page, name).click()
  await button(page, '確認支付').click()
  await answerPhone(page, 'done')
}

/** The address that the phone's browser is asked to open. */
const bankPage = async (page: Page) => (await page.locator('stand-in-phone dialog p').textContent())!

test.beforeEach(({ page }) => signIn(page))

for (const [kind, name, paid] of [
  ['taxi', '中國銀行', '50.00'],
  ['deal', '大豐銀行', '168'],
  ['coach', '微信支付', '320'],
  ['goods', '工銀微信', '268'],
  ['package', '中國銀行', '39.9'],
  ['oneWay', '大豐銀行', '380'],
  ['charter', '微信支付', '1280'],
  ['transfer', '工銀微信', '260'],
  ['crossBorder', '中國銀行', '1680'],
  ['surcharge', '大豐銀行', '120'],
  ['mall', '微信支付', '152.50'],
] as const)
  test(`pays ${kind} once, although an answer is lost and the tap is double`, async ({ page }) => {
    await openCashier(page, kind)
    await expect(amount(page)).toHaveText(`MOP ${paid}`)
    await channel(page, name).click()
    await addFault(page, { path: 'payConfig', kind: 'lost', times: 1 })
    await button(page, '確認支付').click()
    await expect(page.getByText('系統錯誤')).toBeVisible()
    await expect(button(page, '確認支付')).toBeEnabled()
    await button(page, '確認支付').evaluate((element: HTMLElement) => [element.click(), element.click()])
    await answerPhone(page, 'done')
    await expect(success(page)).toBeVisible()
    await expect(amount(page)).toHaveText(`MOP ${paid}`)
    expect(await payments(page)).toEqual([expect.stringMatching(`MOP ${Number(paid)} · .* booked`)])
    expect(await listed(page, 'payment.requests')).toHaveLength(2)
  })

test('why a payment was refused stays in sight, even if the order then fails to load anew', async ({ page }) => {
  await openCashier(page, 'deal')
  await addFault(page, { path: 'payConfig', kind: 'reply', times: 1 })
  await addFault(page, { path: 'saleOrder/getInfo', kind: 'status', times: 1 })
  const [toasts, isRenewed] = [await watchToasts(page), page.waitForResponse(/saleOrder\/getInfo/)]
  await button(page, '確認支付').click()
  await (await isRenewed).finished()
  await expect(button(page, '確認支付')).toBeEnabled()
  expect(await toasts()).toEqual(['系統繁忙'])
})

for (const [kind, orderType] of [
  ['mallPoints', 'shop'],
  ['pointsMall', 'coupon'],
])
  test(`hands a paid ${kind} order to the member site`, async ({ page }) => {
    await openCashier(page, kind!)
    await pay(page)
    await onTop(page, '/pages/webview/webview')
    expect(decodeURIComponent(page.url())).toMatch(new RegExp(`shopMall/success\\?id=\\d+&orderType=${orderType}`))
    expect(await payments(page)).toHaveLength(1)
  })

test('charges what it shows, with the best coupon of the chosen channel', async ({ page }) => {
  await pressButton(page, 'payment.coupons')
  await openCashier(page, 'taxi')
  await expect(amount(page)).toHaveText('MOP 45')
  await expect(page.getByText('交易剩餘時間')).toBeHidden()
  await channel(page, '微信支付').click()
  await expect(amount(page)).toHaveText('MOP 50.00')
  await pay(page, '大豐銀行')
  await expect(success(page)).toBeVisible()
  await expect(amount(page)).toHaveText('MOP 0.1')
  expect(await payments(page)).toEqual([expect.stringContaining('MOP 0.1 · Tai Fung Bank · payment coupon -49.95')])
})

test('the bank takes what the screen shows, whose channels wait for their coupons', async ({ page }) => {
  await pressButton(page, 'payment.coupons')
  const release = await holdCalls(page, 'listForPay')
  await openAsApp(page, await pressButton(page, 'payment.goods'))
  await expect(amount(page)).toHaveText('MOP 268')
  await expect(button(page, '確認支付')).toBeDisabled()
  release()
  await pay(page)
  await expect(success(page)).toBeVisible()
  expect(await payments(page)).toEqual([expect.stringContaining('MOP 248 ·')])
})

test('coupons that don’t come in five seconds change nothing any more', async ({ page }) => {
  await page.clock.install()
  await pressButton(page, 'payment.coupons')
  await addFault(page, { path: 'listForPay', kind: 'silent' })
  const asked = page.waitForRequest(/listForPay/)
  await openAsApp(page, await pressButton(page, 'payment.goods'))
  await asked
  await page.clock.fastForward(5000)
  await pay(page)
  await expect(success(page)).toBeVisible()
  expect(await payments(page)).toEqual([expect.stringContaining('MOP 268 ·')])
})

for (const kind of ['reply', 'silent'] as const)
  test(`banks are offered without their promotional lines: ${kind}`, async ({ page }) => {
    await page.clock.install()
    await addFault(page, { path: 'discountTitleList', kind })
    let asked = page.waitForRequest(/discountTitleList/)
    await openAsApp(page, await pressButton(page, 'payment.goods'))
    await asked
    await page.clock.fastForward(5000)
    await pay(page)
    await expect(success(page)).toBeVisible()

    asked = page.waitForRequest(/discountTitleList/)
    await openAsApp(page, '/pages/personal/senSelessPayment/senSelessPayment')
    await asked
    await page.clock.fastForward(5000)
    await expect(page.locator('.bank-card-row').first()).toBeVisible()
  })

for (const [what, query, says] of [
  ['of a taxi that isn’t there', { orderType: 'CALL', orderId: 999999, detailId: 999999 }, '訂單不存在'],
  ['of mall orders without their batch', { orderType: 'SHOP', orderId: 999999 }, '頁面已失效'],
] as const)
  test(`the cashier ${what} says so, and blames no network`, async ({ page }) => {
    await addFault(page, { path: 'livery/order', kind: 'reply', reply: { code: 200, data: null } })
    await page.goto(`/#${pageUrl('/pages/order/paymentOrder', query)}`)
    await expect(page.locator('.pay-form')).toContainText(says)
    await expect(button(page, '重試')).toBeHidden()
  })

for (const [whose, path, query] of [
  ['the app', '/pages/order/paymentOrder', { orderType: 'HkMacao', orderId: 999999 }],
  ['a partner', '/pages/outside/paymentOrder', { transactionId: 999999, appEname: 'NOODLES' }],
] as const)
  test(`nobody is urged to pay an order of ${whose} that the back end has refused`, async ({ page }) => {
    await page.goto('/#/pages/personal/setting/about')
    await onTop(page, '/pages/personal/setting/about')
    await openAsApp(page, pageUrl(path, query))
    await expect(page.locator('.pay-form')).toContainText('訂單不存在')
    await button(page, '返回').click()
    await onTop(page, '/pages/personal/setting/about')
  })

test('a refunded order that an old link opens isn’t called paid', async ({ page }) => {
  const order = await pressButton(page, 'coach.refunded')
  await openAsApp(page, `${order.replace('general/expressLine', 'paymentOrder')}&orderType=HkMacao`)
  await expect(page.getByText('此訂單已無法支付')).toBeVisible()
})

test('a fare in a state of a newer back end isn’t paid again', async ({ page }) => {
  await page.goto(`/#${await pressButton(page, 'ride.unpaid')}`)
  await button(page, /^去支付/).click()
  await expect(channel(page, '中國銀行')).toBeChecked()
  await changeAnswer<{ status: number }>(page, '/livery/order/', (order) => (order.status = 152))
  await page.reload()
  await expect(page.getByText('此訂單已無法支付')).toBeVisible()
})

test('a ride’s fare is paid with its own coupon and the bank’s, and leads back to the ride', async ({ page }) => {
  await pressButton(page, 'payment.coupons')
  await page.goto(`/#${await pressButton(page, 'ride.unpaid', { fare: 80 })}`)
  await expect(page.getByText('70.00').first()).toBeVisible()
  await page.getByRole('button', { name: /支付/ }).last().click()
  await expect(amount(page)).toHaveText('MOP 65')
  await pay(page)
  await expect(success(page)).toBeVisible()
  await button(page, '返回').click()
  await onTop(page, '/pages/order/call/callDetails')
  expect(await payments(page)).toEqual([expect.stringMatching(/MOP 65 .*order coupon -10 · payment coupon -5/)])
})

for (const kind of ['status', 'silent'] as const)
  test(`a fare with a coupon is paid although the coupons no longer come (${kind})`, async ({ page }) => {
    await page.goto(`/#${await pressButton(page, 'ride.unpaid', { fare: 80 })}`)
    await expect(page.getByText('70.00').first()).toBeVisible()
    await addFault(page, { path: 'sysCustomerCoupon/listForOrder', kind })
    await button(page, /^去支付/).click()
    await expect(amount(page)).toHaveText('MOP 70.00')
    await pay(page)
    await expect(success(page)).toBeVisible()
    expect(await payments(page)).toEqual([expect.stringMatching(/MOP 70 .*order coupon -10/)])
  })

test('a fare that is corrected before the tap is shown, charged and receipted less its coupon', async ({ page }) => {
  await page.goto(`/#${await pressButton(page, 'ride.unpaid', { fare: 80 })}`)
  await expect(page.getByText('70.00').first()).toBeVisible()
  await pressButton(page, 'ride.correctFare')
  await page.getByRole('button', { name: /支付/ }).last().click()
  await expect(amount(page)).toHaveText('MOP 85.00')
  await pay(page)
  await expect(success(page)).toBeVisible()
  await expect(amount(page)).toHaveText('MOP 85.00')
  expect(await payments(page)).toEqual([expect.stringMatching(/MOP 85 .*order coupon -10/)])
})

test('a fare that is corrected under the open cashier is shown before the bank takes it', async ({ page }) => {
  await page.goto(`/#${await pressButton(page, 'ride.unpaid', { fare: 80 })}`)
  await page.getByRole('button', { name: /支付/ }).last().click()
  await expect(amount(page)).toHaveText('MOP 70.00')
  await channel(page, '微信支付').click()
  await pressButton(page, 'ride.correctFare')
  await button(page, '確認支付').click()
  await expect(toast(page)).toContainText('金額已更新')
  await expect(amount(page)).toHaveText('MOP 85.00')
  await expect(channel(page, '微信支付')).toBeChecked()
  await button(page, '確認支付').click()
  await answerPhone(page, 'done')
  await expect(success(page)).toBeVisible()
  await expect(amount(page)).toHaveText('MOP 85.00')
  expect(await payments(page)).toEqual([expect.stringContaining('MOP 85 ')])
})

test('a payment coupon that another order has used leaves the amount after one refusal', async ({ page }) => {
  await pressButton(page, 'payment.coupons')
  await openCashier(page, 'taxi')
  await expect(amount(page)).toHaveText('MOP 45')
  const second = await pressButton(page, 'payment.taxi')
  await tellPhone(page, { link: `quvano:/${second}` })
  await expect(amount(page).last()).toHaveText('MOP 45')
  await expect(page.locator('.page-frame')).toHaveCount(2)
  await pay(page)
  await expect(success(page)).toBeVisible()
  await page.goBack()
  await button(page, '確認支付').click()
  await expect(toast(page)).toContainText('優惠券不可用')
  await expect(amount(page)).toHaveText('MOP 50.00')
  await pay(page)
  await expect(success(page)).toBeVisible()
  expect(await payments(page)).toHaveLength(2)
})

test('without a channel nothing can be paid, and the page says so', async ({ page }) => {
  await page.route('**/app/pay/configList*', (route) => route.fulfill({ json: { code: 200, data: null } }))
  await openAsApp(page, await pressButton(page, 'payment.coach'))
  await expect(page.getByText('未能載入訂單或支付方式')).toBeVisible()
  await expect(button(page, '確認支付')).toBeDisabled()
  await page.unroute('**/app/pay/configList*')
  await button(page, '重試').click()
  await expect(channel(page, '中國銀行')).toBeChecked()
})

test('a bank page left unpaid pays nothing, and its button pays only once', async ({ page, context }) => {
  await openCashier(page, 'coach')
  await channel(page, '工銀澳門').click()
  await button(page, '確認支付').click()
  const abandoned = await bankPage(page)
  await answerPhone(page, 'back')
  await expect(indicator(page)).toBeVisible()
  await expect(indicator(page)).toBeHidden()
  await expect(success(page)).toBeHidden()

  await button(page, '確認支付').click()
  await button(page, '還未付款').click()
  const bank = await context.newPage()
  await bank.goto(await bankPage(page))
  await bank.getByRole('button').click()
  await bank.goto(abandoned)
  await bank.getByRole('button').click()
  await expect(bank.getByRole('status')).toContainText('請勿重複支付')
  await answerPhone(page, 'back')
  await expect(success(page)).toBeVisible()
  expect(await payments(page)).toHaveLength(1)
  await page.reload()
  await expect(success(page)).toBeVisible()
})

test('a payment that is booked after the time is over shows as paid, with its own amount', async ({ page }) => {
  await page.clock.install()
  await setConfig(page, { zorbOrderCloseTime: 65 })
  await setSwitch(page, 'payment.booking', 'after 20 s')
  await setClock(page, { speed: 0 })
  await pressButton(page, 'payment.coupons')
  await openCashier(page, 'goods')
  await expect(page.getByRole('timer')).toHaveText(/^6[45]:/)
  await expect(amount(page)).toHaveText('MOP 248')
  await button(page, '確認支付').click()
  await expect(page.locator('stand-in-phone dialog')).toBeVisible()
  await page.clock.fastForward(10 * MINUTE)
  await answerPhone(page, 'done')
  await expect(confirming(page)).toBeVisible()
  await page.clock.fastForward(60 * MINUTE)
  await expect(confirming(page)).toBeVisible()
  await setClock(page, { jump: 70 * MINUTE })
  await expect(success(page)).toBeVisible()
  await expect(amount(page)).toHaveText('MOP 248')
  expect(await payments(page)).toHaveLength(1)
})

test('a reload before a late booking still ends in success, with the amount that was paid', async ({ page }) => {
  await setSwitch(page, 'payment.booking', 'after 20 s')
  await setClock(page, { speed: 0 })
  await pressButton(page, 'payment.coupons')
  await openCashier(page, 'package')
  await expect(amount(page)).toHaveText('MOP 34.9')
  await pay(page)
  // The app has heard from the bank.
  await expect(confirming(page)).toBeVisible()
  await page.reload()
  await expect(confirming(page)).toBeVisible()
  await setClock(page, { jump: MINUTE })
  await expect(success(page)).toBeVisible()
  await expect(amount(page)).toHaveText('MOP 34.9')
})

test('an order for points can be paid as long at the cashier as its own page says', async ({ page }) => {
  await setConfig(page, { saleOrderCloseTime: 5, pointsMallSaleOrderCloseTime: 30 })
  await openAsApp(page, await pressButton(page, 'mallOrder.points', { age: 10 * MINUTE }))
  await button(page, /繼續付款/).click()
  await onTop(page, '/pages/order/paymentOrder')
  await expect(page.getByRole('timer').last()).toHaveText(/19:\d\d/)
  await expect(button(page, '確認支付')).toBeVisible()
})

for (const sample of ['payment.mall', 'payment.deal', 'payment.coach', 'payment.goods', 'partner.noodles'])
  test(`a phone whose clock is a quarter of an hour fast can pay: ${sample}`, async ({ page }) => {
    await page.clock.install({ time: MORNING.add(15, 'minute').toDate() })
    await openAsApp(page, await pressButton(page, sample))
    await pay(page)
    await expect(success(page)).toBeVisible()
  })

for (const sample of ['payment.taxi', 'partner.taxi'])
  test(`${sample}: what the wallet has taken can’t be paid again while the back end hasn’t heard`, async ({ page }) => {
    await setSwitch(page, 'payment.booking', 'after 20 s')
    await setClock(page, { speed: 0 })
    await page.goto(`/#${await pressButton(page, sample)}`)
    await pay(page, '微信支付')
    await expect(confirming(page)).toBeVisible()
    await page.reload()
    await expect(confirming(page)).toBeVisible()
    await expect(button(page, '確認支付')).toBeHidden()
    await setClock(page, { jump: MINUTE })
    await expect(success(page)).toBeVisible()
  })

test('a second cashier for the same order, opened by a link, leaves the first with nothing to ask for', async ({
  page,
}) => {
  const address = await openCashier(page, 'coach')
  await tellPhone(page, { link: `quvano:/${address}` })
  await expect(page.locator('.page-frame')).toHaveCount(2)
  await expect(channel(page, '中國銀行').last()).toBeChecked()
  await pay(page)
  await expect(success(page)).toBeVisible()
  await page.goBack()
  await expect(page.locator('.page-frame')).toHaveCount(1)
  await expect(success(page)).toBeVisible()
})

test('what one tab of the browser has paid, no other tab asks for', async ({ page, context }) => {
  await setSwitch(page, 'payment.booking', 'after 20 s')
  await setClock(page, { speed: 0 })
  const address = await openCashier(page, 'coach')
  const other = await context.newPage()
  await other.goto(`/#${address}`)
  await expect(channel(other, '中國銀行')).toBeChecked()
  await pay(page, '微信支付')
  await expect(confirming(page)).toBeVisible()
  await expect(confirming(other)).toBeVisible()
})

for (const [what, bank, shows, hides] of [
  ['is closed after the bank has taken the money says so', '中國銀行', '款項已扣除，但訂單已關閉', '超時未支付'],
  [
    'may have been paid has timed out, and leads to customer service',
    '工銀澳門',
    '如您已付款，請聯繫客服',
    '款項已扣除',
  ],
  ['nobody has tried to pay has timed out', undefined, '超時未支付', '客服'],
] as const)
  test(`an order that ${what}`, async ({ page }) => {
    await setSwitch(page, 'payment.booking', 'never')
    const address = await openCashier(page, 'coach')
    if (bank) {
      await channel(page, bank).click()
      await button(page, '確認支付').click()
      await answerPhone(page, bank === '中國銀行' ? 'done' : 'back')
      // The bank refuses an order that closes before the money is taken.
      if (bank === '中國銀行') await expect(confirming(page)).toBeVisible()
    }
    await setClock(page, { jump: 13 * MINUTE })
    // If nothing was paid, the passenger is told when the page shows next.
    if (!bank) await openAsApp(page, address)
    const top = page.locator('.page-frame:visible').last()
    await expect(top).toContainText(shows)
    await expect(top).not.toContainText(hides)
    await expect(indicator(page)).toBeHidden()
    await expect(button(page, '確認支付')).toBeHidden()
    await openAsApp(page, address.replace('order/paymentOrder', 'order/general/expressLine'))
    await expect(top).toContainText('已取消')
    await expect(top).toContainText(shows === '超時未支付' ? '訂單因超時未支付' : shows)
    await expect(top).not.toContainText(hides)
  })

for (const sample of ['payment.coach', 'partner.noodles'])
  test(`${sample}: no question outlasts the time to pay, and none opens a bank after it`, async ({ page }) => {
    await page.clock.install()
    await openAsApp(page, '/pages/personal/index')
    await openAsApp(page, await pressButton(page, sample))
    await channel(page, '工銀澳門').click()
    await button(page, '確認支付').click()
    await answerPhone(page, 'back')
    if (sample === 'partner.noodles') await page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
    await expect(indicator(page)).toBeHidden()
    await button(page, '確認支付').click()
    await expect(button(page, '還未付款')).toBeVisible()
    // The back end closes the order later than the app does.
    await setClock(page, { speed: 0 })
    await page.clock.fastForward(12 * MINUTE)
    await expect(page.getByText('超時未支付')).toBeVisible()
    await expect(page.getByRole('dialog')).toBeHidden()
  })

test('the question before leaving goes when the time to pay is over', async ({ page }) => {
  await page.clock.install()
  await openCashier(page, 'coach')
  await button(page, '返回').click()
  await expect(button(page, '繼續支付')).toBeVisible()
  await page.clock.fastForward(12 * MINUTE)
  await expect(page.getByText('超時未支付')).toBeVisible()
  await expect(button(page, '繼續支付')).toBeHidden()
})

test('tells of a missing bank app and of a failed signature, and can be paid afterwards', async ({ page }) => {
  await steerPhone(page, { apps: ['taifung'] })
  await openCashier(page, 'deal')
  await button(page, '確認支付').click()
  await expect(page.getByText('未安裝該應用')).toBeVisible()
  await expect(indicator(page)).toBeHidden()
  await page.getByRole('dialog').getByRole('button').click()
  await addFault(page, { path: 'taiFung/sign', kind: 'reply', times: 1 })
  await channel(page, '大豐銀行').click()
  await button(page, '確認支付').click()
  await expect(page.getByText('系統繁忙')).toBeVisible()
  await pay(page, '大豐銀行')
  await expect(success(page)).toBeVisible()
})

test('has nothing to pay after a failed load, and loads on while the app is away', async ({ page }) => {
  await addFault(page, { path: 'express/order', kind: 'status' })
  await page.goto(`/#${await pressButton(page, 'payment.coach')}`)
  await expect(page.locator('.pay-form .qv-plain-button')).toBeVisible()
  await expect(button(page, '確認支付')).toBeDisabled()
  await clearFaults(page)
  await addFault(page, { path: 'express/order', kind: 'slow', delay: 500 })
  await page.locator('.pay-form .qv-plain-button').click()
  await tellPhone(page, { background: true })
  await expect(channel(page, '中國銀行')).toBeChecked()
  expect(await listed(page, 'payment.requests')).toEqual([])
})

test('asks before the arrow leaves, and leads from a new order to its detail', async ({ page }) => {
  await openCashier(page, 'mall')
  await button(page, '返回').click()
  await button(page, '繼續支付').click()
  await button(page, '返回').click()
  await button(page, '确認離開').click()
  await onTop(page, '/pagesMall/pages/order/detail?orderId=')
  await tellPhone(page, { back: true })
  await onTop(page, '/pages/order/index')
})

test('the browser’s way back follows the same rule', async ({ page }) => {
  await page.goto('/#/pages/travel/index')
  await expect(page.locator('.tab-bar')).toBeVisible()
  await openCashier(page, 'mall')
  await page.goBack()
  await onTop(page, '/pagesMall/pages/order/detail?orderId=')
})

test('an expired sign-in leads to the sign-in page and no further', async ({ page }) => {
  await page.clock.install()
  await openCashier(page, 'mall')
  await addFault(page, { path: 'payConfig', kind: 'reply', reply: { code: 401 } })
  await button(page, '確認支付').click()
  await onTop(page, '/pages/login/index')
  await page.clock.runFor(3000)
  expect(page.url()).toContain('/pages/login/index')
  await expect(indicator(page)).toBeHidden()
})

/** A link to one of the driver's orders, which signs the driver in. */
async function driverLink(page: Page) {
  const driver = { phone: '66990001', name: '付款已就緒，請按「登錄」' }
  const { data } = await (await page.request.post('/sandbox/sign-in', { data: driver })).json()
  const headers = { authorization: data.token }
  const code = await (await page.request.post('/prod-api/auth/app/createH5AuthCode', { headers })).json()
  return `quvano:/${await pressButton(page, 'payment.mallPoints')}&channelId=driverQvs&tCode=${code.data}`
}

test('a driver app’s link signs a guest in before the order is loaded, but only one who agrees', async ({ page }) => {
  const question = page.getByRole('dialog', { name: '登錄帳號？' })
  await steerPhone(page, { permissions: { notification: 'authorized' } })
  await page.goto('/#/pages/travel/index')
  await page.evaluate(() => localStorage.removeItem('quvano:token'))
  await page.reload()

  async function openLink() {
    await expect(page.locator('.tab-bar')).toBeVisible()
    await tellPhone(page, { link: await driverLink(page) })
    await expect(question).toContainText('+853 66990001')
    await expect(question).not.toContainText('付款')
    await expect(button(page, '暫不登錄')).toBeFocused()
  }

  await openLink()
  await page.keyboard.press('Enter')
  // The app sends every guest there.
  await onTop(page, '/pages/login/index')
  expect(await page.evaluate(() => localStorage.getItem('quvano:token'))).toBeNull()

  await page.goto('/#/pages/travel/index')
  await openLink()
  await question.getByRole('button', { name: '登錄', exact: true }).click()
  await expect(amount(page)).toHaveText('MOP 12.50')
})

test('a link’s cashier that has switched the account comes back from a web page of the bank', async ({ page }) => {
  await steerPhone(page, { permissions: { notification: 'authorized' } })
  await page.goto('/#/pages/travel/index')
  await expect(page.locator('.tab-bar')).toBeVisible()
  await tellPhone(page, { link: await driverLink(page) })
  await button(page, '切換帳號').click()
  await expect(amount(page)).toHaveText('MOP 12.50')
  await page.goto('about:blank')
  await page.goBack()
  await expect(amount(page)).toHaveText('MOP 12.50')
})

test('a payment link can be paid after ten seconds, although its sign-in gets no answer', async ({ page }) => {
  await page.clock.install()
  const address = await pressButton(page, 'payment.taxi')
  await addFault(page, { path: 'exchangeH5Token', kind: 'silent' })
  const asked = page.waitForRequest(/exchangeH5Token/)
  await page.goto(`/#${address}&channelId=driverQvs&tCode=x`)
  await asked
  await page.clock.fastForward(11_000)
  await expect(channel(page, '中國銀行')).toBeVisible()
})

test.describe('a partner’s order', () => {
  const site = (page: Page) => page.frameLocator('iframe')
  const answers = (page: Page) => site(page).locator('#answers li')

  async function askForPayment(page: Page, host = 'partner', name = 'Pay MOP 48') {
    const [world] = await page.context().cookies()
    const url = `http://${host}.localhost/?world=${world!.value}`
    await page.goto(`/#/pages/webview/webview?url=${encodeURIComponent(url)}`)
    await site(page).getByRole('button', { name }).click()
    await expect(channel(page, '中國銀行')).toBeChecked()
  }

  test('ends on the success page and tells the partner once', async ({ page }) => {
    await pressButton(page, 'payment.coupons')
    await askForPayment(page)
    await expect(page.getByRole('timer')).toHaveText(/^0[45]:/)
    await expect(amount(page)).toHaveText('MOP 48')
    await pay(page)
    await expect(success(page)).toBeVisible()
    await button(page, '返回').click()
    await expect(answers(page)).toHaveText([/"code":200.*"payStatus":0,"isShowCoupon":1/])
    expect(await payments(page)).toEqual([expect.stringContaining('MOP 48 ·')])
  })

  test('of the ordinary taxis has coupons and no countdown', async ({ page }) => {
    await pressButton(page, 'payment.coupons')
    await askForPayment(page, 'operator', 'requestPayment')
    await expect(amount(page)).toHaveText('MOP 47.5')
    await expect(page.getByRole('timer')).toBeHidden()
    await pay(page, '微信支付')
    await expect(success(page)).toBeVisible()
    await expect(amount(page)).toHaveText('MOP 52.5')
    await tellPhone(page, { back: true })
    await expect(answers(page)).toHaveText([/"code":200.*"isShowCoupon":0/])
    expect(await payments(page)).toEqual([expect.stringContaining('MOP 52.5 · WeChat Pay · booked')])
  })

  test('costs what the bank takes, whatever the partner says of its coupon', async ({ page }) => {
    await pressButton(page, 'payment.coupons')
    const address = await pressButton(page, 'partner.taxi')
    const open = (couponInfo: object) => openAsApp(page, pageUrl(address, { couponInfo }))
    await page.goto('/#/pages/personal/setting/about')
    await open({ amount: 47 })
    await expect(amount(page)).toHaveText('MOP 47.5')

    const Authorization = await page.evaluate(() => JSON.parse(localStorage.getItem('quvano:token')!))
    const query = 'pageNum=1&pageSize=50&statusType=1'
    const coupons = await page.request.get(`/prod-api/app/sysCustomerCoupon/page?${query}`, {
      headers: { Authorization },
    })
    const { id } = (await coupons.json()).rows.find((row: { applicableScope: number }) => row.applicableScope === 1)
    await open({ id, discountAmount: 47.5 })
    await pay(page, '微信支付')
    await expect(success(page)).toBeVisible()
    await expect(amount(page)).toHaveText(/MOP\s*47\.5/)
    expect(await payments(page)).toEqual([expect.stringContaining('MOP 47.5')])
  })

  test('is not paid on the passenger’s word, and answers -1 when it is left', async ({ page }) => {
    await askForPayment(page)
    await button(page, '確認支付').click()
    await answerPhone(page, 'cancel')
    await button(page, '確定').click()
    await expect(toast(page)).toContainText('尚未收到付款')
    await expect(page.getByText('是否已完成支付？')).toBeHidden()
    await tellPhone(page, { back: true })
    await expect(button(page, '确認離開')).toBeVisible()
    await tellPhone(page, { back: true })
    await expect(answers(page)).toHaveText([/"code":-1/])
  })

  test('is told as paid once the bank has the money, though it isn’t booked yet', async ({ page }) => {
    await setSwitch(page, 'payment.booking', 'never')
    await askForPayment(page)
    await pay(page)
    await expect(confirming(page)).toBeVisible()
    await button(page, '返回').last().click()
    await expect(answers(page)).toHaveText([/"code":200.*"payStatus":0}/])
  })

  test('answers -1 while nobody has told of the payment, and warns the passenger', async ({ page }) => {
    await setSwitch(page, 'payment.booking', 'never')
    await askForPayment(page)
    await channel(page, '工銀澳門').click()
    await button(page, '確認支付').click()
    await payInBrowser(page)
    await button(page, '取消').click()
    await button(page, '確認支付').click()
    await button(page, '等待結果').click()
    await tellPhone(page, { back: true })
    await expect(page.getByRole('dialog')).toContainText('商戶會收到未付款的通知')
    await button(page, '确認離開').click()
    await expect(answers(page)).toHaveText([/"code":-1/])
  })

  test('is paid when the back end confirms the passenger’s word', async ({ page, context }) => {
    await askForPayment(page)
    await channel(page, '工銀澳門').click()
    await button(page, '確認支付').click()
    const bank = await context.newPage()
    await bank.goto(await bankPage(page))
    await bank.getByRole('button').click()
    await addFault(page, { path: 'getTransactionInfo', kind: 'silent', times: 1 })
    await answerPhone(page, 'back')
    await button(page, '確定').click()
    await expect(answers(page)).toHaveText([/"code":200.*"payStatus":0}/])
  })

  test('is not paid by a link to the success page', async ({ page }) => {
    await askForPayment(page)
    await page.evaluate(() => (location.hash = '/pages/outside/paySuccess?orderAmount=9999'))
    await expect(success(page)).toBeVisible()
    await expect(page.getByText('9999')).toBeHidden()
    await button(page, '返回').click()
    await onTop(page, '/pages/outside/paymentOrder')
    await tellPhone(page, { back: true })
    await button(page, '确認離開').click()
    await expect(answers(page)).toHaveText([/"code":-1/])
  })

  for (const [ending, code] of Object.entries({ failed: 'F', refunded: 'R', closed: 'C' }))
    test(`that ends ${ending} is told as failed`, async ({ page }) => {
      await setSwitch(page, 'partner.result', ending)
      await askForPayment(page)
      await pay(page)
      await expect(page.getByText('訂單支付失敗')).toBeVisible()
      await button(page, '確定').click()
      await expect(answers(page)).toHaveText([new RegExp(`"code":500.*"payStatus":1,"txnResult":"${code}"`)])
    })
})
