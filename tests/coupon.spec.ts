import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { answerPhone, payInBrowser, swipe, tellPhone } from './phone'
import { addFault, callsTo, expect, holdCalls, listed, pressButton, setClock, setSwitch, test } from './sandbox'
import { button, heading, onTop, openAsApp, queryOf, tapTwice, toast } from './screen'

const PACKAGES = '/pagesPublic/pages/benefitPackage/benefitPackage'
const refusal = { kind: 'reply', times: 1 } as const

const top = (page: Page) => page.locator('.page-frame:visible').last()
const cards = (page: Page) => top(page).locator('.coupon-item')
const card = (page: Page, name: string) => top(page).getByRole('article').filter({ hasText: name })
const tab = (page: Page, name: string) => page.getByRole('tab', { name })
const back = (page: Page) => tellPhone(page, { back: true })
const toBottom = (page: Page) =>
  top(page)
    .locator('.page-scroller')
    .evaluate((scroller) => scroller.scrollTo(0, scroller.scrollHeight))

test.beforeEach(({ page }) => signIn(page))

test('a package is bought once on the personal tab, paid, and found among the coupons and in the record', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await page.goto('/#/pages/personal/index')
  await expect(page.getByText('暫無福利包券哦，趕快購買吧！')).toBeVisible()
  const offer = card(page, '週末吃喝出行包')
  await expect(offer.getByRole('listitem')).toHaveText([/中銀支付中銀支付券.*MOP20×1張/, /美食團購券.*MOP25×2張/])
  await expect(offer).toContainText('共5張')
  await tapTwice(offer.getByRole('button', { name: '購買' }))
  await expect(page.locator('.pay-amount')).toHaveText('MOP 79.9')
  await expect(page.getByRole('radio', { name: '中國銀行' })).toBeChecked()
  await button(page, '確認支付').click()
  await answerPhone(page, 'done')
  await expect(heading(page, '支付成功')).toBeVisible()
  expect(await listed(page, 'packages.orders')).toEqual([expect.stringMatching(/週末吃喝出行包 · paid$/)])
  await back(page)

  const mine = page.getByRole('region', { name: '我的福利包' })
  await expect(mine.getByRole('article')).toHaveText([/商城購物券/, /美食團購券/, /中銀支付券/])
  await expect(button(page, '優惠券 15 張')).toBeVisible()
  await mine.getByRole('button', { name: '查看全部' }).click()
  await expect(top(page).getByRole('tab')).toHaveText(['全部15', '福利包3', '優惠券12'])
  await expect(cards(page)).toHaveText([/商城購物券.*x2張/, /美食團購券/, /^中銀支付.*中銀支付券/])
  await back(page)

  await page
    .getByRole('region', { name: '福利包', exact: true })
    .getByRole('button', { name: '全部', exact: true })
    .click()
  await button(page, '購買記錄').click()
  await button(page, /週末吃喝出行包.*使用中.*MOP 79.9/).click()
  await top(page).getByText('支付金額').click()
  await expect(page.getByText('-MOP 20.10')).toBeVisible()
  await button(page, '複製').click()
  await expect(toast(page)).toHaveText('复制成功')
  const [order] = await listed(page, 'packages.orders')
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe(order!.split(' ')[0])

  for (const name of ['美食團購券', '商城購物券']) {
    await card(page, name).getByRole('heading').click()
    await expect(cards(page)).toHaveText([new RegExp(name)])
    await expect(top(page).getByRole('term')).toContainText(['有效期'])
    if (name === '美食團購券') await back(page)
  }
  await page.reload()
  await expect(page.getByText('暫無結果')).toBeVisible()
})

for (const bank of ['工銀澳門', '中國銀行'])
  test(`a package that was paid at ${bank} is bought anew only when the passenger has seen what came of it`, async ({
    page,
  }) => {
    await setSwitch(page, 'payment.booking', 'after 20 s')
    await setClock(page, { speed: 0 })
    await page.goto('/#/pages/personal/index')
    const buy = card(page, '週末吃喝出行包').getByRole('button', { name: '購買' })
    await buy.click()
    await page.getByRole('radio', { name: bank }).click()
    await button(page, '確認支付').click()
    await (bank === '工銀澳門' ? payInBrowser(page) : answerPhone(page, 'done'))
    const { orderId } = queryOf(page)
    await expect(page.locator('stand-in-phone')).toHaveCount(0)
    // This bank's app tells that it took the money, and the page changes once more.
    if (bank === '中國銀行') await expect(heading(page, '正在確認支付結果')).toBeVisible()
    await back(page)
    await expect(page).toHaveURL(/personal\/index/)
    await page.reload()
    await buy.click()
    await expect.poll(() => queryOf(page).orderId).toBe(orderId)
    await setClock(page, { jump: 60_000 })
    await expect(heading(page, '支付成功')).toBeVisible()
    await button(page, '返回').click()
    await buy.click()
    await expect(button(page, '確認支付')).toBeEnabled()
    expect(queryOf(page).orderId).not.toBe(orderId)
    expect(await listed(page, 'payment.requests')).toHaveLength(1)
  })

test('packages that can’t be had say why; others are bought ahead, on the web, or after a null answer', async ({
  page,
}) => {
  const buy = (name: string) => card(page, name).getByRole('button', { name: '购买' }).click()
  await page.goto(`/#${PACKAGES}More`)
  await buy('新客一元體驗包')
  await expect(toast(page)).toHaveText('您已達到購買上限')
  await buy('大賽車週限定包')
  await expect(toast(page)).toHaveText('當前福利包已搶光')
  await heading(page, '大賽車週限定包').click()

  await heading(page, '新春預售禮包').click()
  await button(page, '立即購買').click()
  await expect(top(page)).toContainText('已優惠 MOP 52.00')
  await back(page)
  await onTop(page, `${PACKAGES}More`)
  await addFault(page, { path: 'Package/buy', ...refusal })
  await buy('新春預售禮包')
  await expect(toast(page)).toHaveText('系統繁忙')
  expect(await listed(page, 'packages.orders')).toEqual([])

  await buy('銀行聯名禮包')
  const shop = page.frameLocator('iframe')
  await shop.getByRole('button', { name: '付款' }).click()
  await expect(shop.getByRole('status')).toContainText('付款完成')
  await back(page)
  await onTop(page, `${PACKAGES}More`)

  await addFault(page, { path: 'Package/buy', ...refusal, reply: { code: 200, data: null } })
  await buy('新春預售禮包')
  await expect(page.locator('.pay-amount')).toHaveText('MOP 68')
  expect(Object.keys(queryOf(page))).toEqual(['orderType', 'orderId', 'platformOrderId'])
  expect((await listed(page, 'packages.orders')).join()).toMatch(
    /^\w+ · 新春預售禮包 · unpaid,\w+ · 銀行聯名禮包 · paid$/,
  )
})

test('who leaves while the purchase is being asked for gets no order', async ({ page }) => {
  await page.goto(`/#${PACKAGES}More`)
  const release = await holdCalls(page, 'Package/buy')
  await card(page, '暢行月票禮包').getByRole('button', { name: '购买' }).click()
  await button(page, '購買記錄').click()
  const answer = page.waitForResponse('**/buy')
  release()
  await answer
  await button(page, /新客一元體驗包.*已過期/).click()
  await expect(top(page)).toContainText('購買手機號')
  expect(await listed(page, 'packages.orders')).toEqual([])
})

test('my coupons come without the configuration, lose no page and mix no tabs', async ({ page }) => {
  const releaseConfig = await holdCalls(page, 'getConfig')
  await page.goto('/#/pages/personal/coupon/index')
  await expect(cards(page)).toHaveCount(10)
  await expect(page.getByRole('tab')).toHaveText(['全部12', '福利包', '優惠券12'])
  await expect(button(page, '兑换码')).toHaveCount(0)
  releaseConfig()
  await expect(button(page, '兑换码')).toBeVisible()

  const counts = callsTo(page, /usableCount/)
  await addFault(page, { path: 'sysCustomerCoupon/page', ...refusal, times: 2 })
  await swipe(page, [200, 200], 200)
  await expect(toast(page)).toHaveText('系統繁忙')
  await expect(page.locator('.pull-indicator')).toHaveCount(0)
  const failed = page.waitForResponse(/pageNum=2/)
  await toBottom(page)
  await failed
  await button(page, '加載更多').click()
  await expect(cards(page)).toHaveCount(12)
  await expect(page.getByText('沒有更多了')).toBeVisible()

  const releaseOthers = await holdCalls(page, 'statusType=1&isPackage=2')
  await tab(page, '優惠券').click()
  await tab(page, '福利包').click()
  await expect(page.getByText('暫無可用優惠券')).toBeVisible()
  const late = page.waitForResponse(/isPackage=2/)
  releaseOthers()
  await late
  await expect(cards(page)).toHaveCount(0)
  // A pull-down loads the numbers on the tabs, a change of the tab doesn't.
  expect(counts).toHaveLength(3)

  await tab(page, '全部').click()
  await heading(page, '手信店九折券').click()
  await expect(page.getByRole('img', { name: '二維碼' })).toBeVisible()
  await back(page)
  await button(page, '歷史優惠券').click()
  await expect(cards(page)).toHaveText([/港澳快線八五折券.*已過期$/])
  await tab(page, '已使用').click()
  await expect(cards(page)).toHaveText([/雨天出行券.*已使用$/])
  await expect(page.getByText('僅展示使用30天內的優惠券記錄')).toBeVisible()
  await expect(cards(page).getByRole('button')).toHaveCount(0)
})

test('a tap on the lower edge of «去使用» belongs to that button', async ({ page }) => {
  await openAsApp(page, '/pages/personal/coupon/index')
  const use = cards(page).getByRole('button', { name: '去使用' }).first()
  const { width, height } = (await use.boundingBox())!
  await use.click({ trial: true, position: { x: width / 2, y: height - 2 }, timeout: 5000 })
})

test('an offer claimed on an earlier page takes its new state, and the list keeps its place', async ({ page }) => {
  await page.goto('/#/pages/personal/coupon/center')
  for (const count of [10, 20, 23]) {
    await expect(cards(page)).toHaveCount(count)
    await toBottom(page)
  }
  await expect(card(page, '商城早鳥券')).toHaveText(/已搶光$/)
  await expect(card(page, '工銀及微信支付券').locator('.channel-badge')).toHaveCount(0)

  const offer = card(page, '工銀無感支付立減')
  await expect(offer.locator('.channel-badge')).toHaveText('工銀支付')
  // The button doesn't wait for the list. Otherwise it could be tapped again.
  const release = await holdCalls(page, 'pageForReceive')
  await offer.getByRole('button', { name: '立即領' }).click()
  await expect(page.locator('.toast:has(svg)')).toHaveText('领取成功')
  await expect(offer).toHaveText(/已領取$/)
  const reloaded = page.waitForResponse(/pageForReceive/)
  release()
  await reloaded
  await expect(offer).toBeInViewport()
  await expect(cards(page)).toHaveCount(23)

  // This was the last coupon, and the back end now lists it on another page.
  const rows = [{ id: 14, receiveStatus: 3 }]
  await addFault(page, { path: 'pageForReceive', ...refusal, reply: { code: 200, rows: null } })
  await addFault(page, { path: 'pageForReceive', ...refusal, reply: { code: 200, rows } })
  await card(page, '支付寶週三立減').getByRole('button', { name: '立即領' }).click()
  await expect(card(page, '支付寶週三立減')).toHaveText(/已搶光$/)
})

test('the record of purchases comes page by page and is left as it was by a look at one', async ({ page }) => {
  await page.goto(`/#${await pressButton(page, 'packages.purchases')}`)
  const rows = page.locator('.package-purchase')
  await expect(rows).toHaveCount(10)
  await toBottom(page)
  await rows.nth(11).click()
  await expect(top(page)).toContainText('有效期至')
  await back(page)
  await expect(rows.nth(11)).toBeInViewport()
})
