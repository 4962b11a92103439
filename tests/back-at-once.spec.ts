/**
 * Passengers who go back during a step are done with it: nothing more is ordered or opened, and they find what was
 * ordered.
 */
import type { Page } from '@playwright/test'
import { pageUrl } from '../src/shell/address'
import { signIn } from './passenger'
import { steerPhone, tellPhone } from './phone'
import { addFault, callsTo, expect, holdCalls, listed, pressButton, test } from './sandbox'
import { button, onTop, openAsApp, waveAwayPopups } from './screen'

const HOME = '/pages/travel/index'
const MINE = '/pages/personal/index'
const SETTING = '/pages/personal/setting/index'
const CASHIER = '/pages/order/paymentOrder'
const ORDERS = '/pages/order/index'
const DEAL_ORDER = '/pages/order/groupPurchase/groupPurchase'
const SUBMIT = 'livery/order/submit'
const LIST = 'app/order/list'
const MUG = { id: 404, specId: 4041, businessId: 66, quantity: 1 }

const dialog = (page: Page) => page.getByRole('dialog')
const callButton = (page: Page) => button(page, '確認呼叫')

async function start(page: Page, tab: string) {
  await page.goto(`/#${tab}`)
  await onTop(page, tab)
}

async function openPlan(page: Page) {
  const result = { title: '議事亭前地', adCode: '820000', scope: true, location: { lat: 22.19057, lng: 113.54481 } }
  const addressDetails = { result, toAddress: '澳門旅遊塔', toLat: 22.17668, toLon: 113.54202 }
  const plan = { appointment: 0, pageFrom: 'INDEX', addressDetails }
  await openAsApp(page, pageUrl('/pagesTravel/pages/travel/linePlan', plan))
  await expect(page.locator('.car-box-fare:visible')).toContainText('MOP')
}

async function orderDeal(page: Page) {
  await openAsApp(page, '/pages/life/purchase/detail?id=100&marketType=group')
  await button(page, '領券購買').click()
  await expect(button(page, '立即支付')).toHaveAttribute('aria-busy', 'false')
  await button(page, '立即支付').click()
}

async function orderMug(page: Page) {
  await openAsApp(
    page,
    pageUrl('/pagesMall/pages/order/create', { pType: 'detail', detailType: 'shop', productInfo: MUG }),
  )
  await expect(button(page, '立即購買')).not.toHaveClass(/refused/)
  await button(page, '立即購買').click()
}

/** Presses a button and goes back while its call is out. The call is answered when the passenger has left. */
async function leaveDuring(page: Page, call: string, press: () => Promise<unknown>, landing: string) {
  const answer = await holdCalls(page, call)
  const sent = page.waitForRequest(new RegExp(call))
  await press()
  await sent
  await page.goBack()
  await onTop(page, landing)
  const answered = page.waitForResponse(new RegExp(call))
  answer()
  await answered
}

test.beforeEach(async ({ page }) => {
  await steerPhone(page, { permissions: { location: 'authorized', notification: 'authorized' } })
  await waveAwayPopups(page)
  await signIn(page)
  // Keeps away the window of login coupons, which would lie under the app's questions.
  await addFault(page, { path: 'receiveLoginCoupon', kind: 'status' })
})

test('who leaves while a taxi in doubt is looked for isn’t asked whether to call another', async ({ page }) => {
  await start(page, HOME)
  await openPlan(page)
  await addFault(page, { path: SUBMIT, kind: 'lost', times: 1 })
  await addFault(page, { path: LIST, kind: 'status' })
  await callButton(page).click()
  await expect(dialog(page)).toContainText('的士可能已在途中')
  await dialog(page).getByRole('button').click()
  const callAgain = async () => {
    const looks = callsTo(page, new RegExp(LIST))
    // Only the second look is for the taxi in doubt.
    await page.route(new RegExp(LIST), (route) => route.fulfill({ status: 503 }), { times: 1 })
    await callButton(page).click()
    await expect.poll(() => looks.length).toBe(2)
  }
  await leaveDuring(page, LIST, callAgain, HOME)
  await page.waitForTimeout(1000)
  await expect(button(page, '仍要呼叫')).toHaveCount(0)
})

test('«forward» doesn’t lead back to the plan while its taxi is being called, nor later', async ({ page }) => {
  await start(page, HOME)
  await openPlan(page)
  const answer = await holdCalls(page, SUBMIT)
  const sent = page.waitForRequest(new RegExp(SUBMIT))
  await callButton(page).click()
  await sent
  await page.goBack()
  await onTop(page, HOME)
  await expect.poll(() => page.evaluate(() => navigation.canGoForward)).toBe(false)
  answer()
  await expect(dialog(page)).toContainText('訂單提交成功')
  await dialog(page).getByRole('button', { name: '關閉' }).click()
  await expect.poll(() => page.evaluate(() => navigation.canGoForward)).toBe(false)
  await openAsApp(page, SETTING)
  await page.goBack()
  await onTop(page, HOME)
})

test('two quick steps back while a taxi is called lead two pages back, and the third one out of the app', async ({
  page,
}) => {
  await start(page, HOME)
  await openAsApp(page, SETTING)
  await openPlan(page)
  await holdCalls(page, SUBMIT)
  const sent = page.waitForRequest(new RegExp(SUBMIT))
  await callButton(page).click()
  await sent
  for (let step = 0; step < 2; step++) await page.evaluate(() => history.back())
  await onTop(page, HOME)
  await page.goBack()
  await expect(page).toHaveURL('about:blank')
})

for (const [what, order, detail] of [
  ['a deal', orderDeal, DEAL_ORDER],
  ['goods', orderMug, '/pagesMall/pages/order/detail'],
] as const)
  test(`back from a cashier that hasn’t come leads to the order of ${what}`, async ({ page }) => {
    await start(page, MINE)
    await holdCalls(page, '/assets/paymentOrder')
    await order(page)
    await onTop(page, CASHIER)
    await page.goBack()
    await onTop(page, detail)
    await tellPhone(page, { back: true })
    await onTop(page, ORDERS)
  })

const doubleBack = {
  'presses of the back key': (page: Page) => tellPhone(page, { back: true }),
  'steps back in the browser': (page: Page) => page.evaluate(() => history.back()),
}

for (const [how, goBack] of Object.entries(doubleBack))
  test(`two quick ${how} lead from the cashier to the order, not out of the app`, async ({ page }) => {
    await start(page, MINE)
    await openAsApp(page, SETTING)
    await orderDeal(page)
    await expect(button(page, '確認支付')).toBeVisible()
    await goBack(page)
    await page.waitForTimeout(200)
    await goBack(page)
    await onTop(page, DEAL_ORDER)
    await expect(page.locator('stand-in-phone dialog')).toHaveCount(0)
    await page.goBack()
    await onTop(page, ORDERS)
  })

test('two quick presses of the back key at the cashier of a charter show its orders', async ({ page }) => {
  await start(page, MINE)
  await openAsApp(page, await pressButton(page, 'payment.charter'))
  await expect(button(page, '確認支付')).toBeVisible()
  for (let press = 0; press < 2; press++) await tellPhone(page, { back: true })
  await expect(page).toHaveURL(new RegExp(ORDERS))
  await expect(page.locator('stand-in-phone dialog')).toHaveCount(0)
})

test('who leaves while the last bus is asked for orders no second one', async ({ page }) => {
  await start(page, MINE)
  await openAsApp(page, await pressButton(page, 'bus.booking'))
  await expect(page.locator('.order-state:visible')).toContainText(/MOP \d+/)
  await button(page, '立即提交').click()
  await onTop(page, '/pages/order/charteredBus/orderDetails')
  await page.goBack()
  const before = await listed(page, 'bus.orders')
  await leaveDuring(page, 'charterBus', () => button(page, '立即提交').click(), MINE)
  await page.waitForTimeout(1000)
  expect(await listed(page, 'bus.orders')).toEqual(before)
})

test('what was tapped before the way back doesn’t open over the next page', async ({ page }) => {
  await start(page, MINE)
  await openAsApp(page, '/pages/HkMacao/index')
  await leaveDuring(page, 'clickNum/inc', () => page.locator('.qv-banner:visible button').first().click(), MINE)
  const coupons = 'sysCustomerCoupon/listForOrder'
  const answer = await holdCalls(page, coupons)
  await openAsApp(page, await pressButton(page, 'ride.unpaid'))
  await button(page, /^優惠券/).click()
  await page.goBack()
  await onTop(page, MINE)
  const answered = page.waitForResponse(new RegExp(coupons))
  answer()
  await answered
  await page.waitForTimeout(1000)
  await onTop(page, MINE)
})
