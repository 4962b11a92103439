import type { Page } from '@playwright/test'
import { GOODS } from '../sandbox/mall/goods'
import { signIn, signInBySms } from './passenger'
import { tellPhone } from './phone'
import { addFault, callsTo, clearFaults, expect, holdCalls, pressButton, setSwitch, test } from './sandbox'
import { button, heading, onTop, openAsApp, queryOf, tapTwice, toast } from './screen'

const PRODUCT = '/pagesMall/pages/product/detail'
const CONFIRMATION = '/pagesMall/pages/order/create'
const open = (page: Page, id: number, rest = '') => page.goto(`/#${PRODUCT}?id=${id}${rest}`)

const top = (page: Page) => page.locator('.page-frame:visible').last()
const foot = (page: Page) => top(page).locator('.product-foot')
const sheet = (page: Page) => page.locator('.spec-sheet:not([aria-hidden])')
const inSheet = (page: Page, name: string | RegExp) => sheet(page).getByRole('button', { name, exact: true })
const viewer = (page: Page) => page.locator('.qv-picture-viewer')
const openSheet = (page: Page) => button(page, /^選擇/).click()

test('variants are chosen within the stock, and go into the cart once', async ({ page }) => {
  await signIn(page)
  await setSwitch(page, 'coupons.forGoods', 'only those with a threshold')
  await open(page, GOODS.socks)
  await expect(page.locator('.shop-price')).toHaveText(/^MOP 12.00已售2000\+滿300減25.*领取/)
  await expect(foot(page)).toContainText('加入購物車立即購買')

  await openSheet(page)
  await expect(sheet(page).getByRole('button', { pressed: true })).toHaveText(['紅色', 'S'])
  await expect(sheet(page).getByRole('heading')).toHaveText(['顏色（2）', '尺碼（1）'])
  await sheet(page).getByRole('textbox').fill('25')
  await expect(toast(page)).toHaveText('庫存不足')
  await expect(sheet(page).getByRole('textbox')).toHaveValue('3')

  await inSheet(page, '藍色').click()
  await expect(inSheet(page, /^M/)).toBeDisabled()
  await expect(sheet(page).getByRole('textbox')).toHaveValue('3')
  await inSheet(page, '加入購物車').click()
  await expect(toast(page)).toHaveText('當前所選商品庫存僅剩0')

  await inSheet(page, '紅色').click()
  await addFault(page, { path: 'CartGoods/add', kind: 'reply', reply: { code: 500, msg: '請稍後再試' }, times: 1 })
  await inSheet(page, '加入購物車').click()
  await expect(toast(page)).toHaveText('請稍後再試')
  await expect(page.locator('.cart-badge')).toBeHidden()

  const adds = callsTo(page, /CartGoods\/add/)
  await foot(page).getByRole('button', { name: '加入購物車' }).click()
  await expect(inSheet(page, '立即購買')).toBeHidden()
  await tapTwice(inSheet(page, '加入購物車'))
  await expect(toast(page)).toHaveText('已加入購物車')
  await button(page, '購物車 1').click()
  await expect(page.locator('.cart-row').getByRole('textbox')).toHaveValue('3')
  expect(adds).toHaveLength(1)
})

test('a slow cart is waited for, and what it has taken is no failure if only the answer was lost', async ({ page }) => {
  await signIn(page)
  await open(page, GOODS.eggRolls)
  const adds = callsTo(page, /CartGoods\/add/)
  const release = await holdCalls(page, 'CartGoods/add')
  await addFault(page, { path: 'CartGoods/add', kind: 'lost', times: 1 })
  await foot(page).getByRole('button', { name: '加入購物車' }).click()
  await inSheet(page, '加入購物車').click()
  await expect(toast(page)).toContainText('加載中')
  release()
  await expect(button(page, '購物車 1')).toBeVisible()
  // Nobody who is told of a failure would know that a second tap puts another piece into the cart.
  await expect(toast(page)).toHaveText('已加入購物車')
  expect(adds).toHaveLength(1)

  await addFault(page, { path: 'CartGoods/add', kind: 'status', times: 1 })
  await foot(page).getByRole('button', { name: '加入購物車' }).click()
  await inSheet(page, '加入購物車').click()
  await expect(toast(page)).toHaveText('系統錯誤')
})

test('the cart has what went into it while the passenger left for it', async ({ page }) => {
  await signIn(page)
  await open(page, GOODS.eggRolls)
  await foot(page).getByRole('button', { name: '加入購物車' }).click()
  const release = await holdCalls(page, 'CartGoods/add')
  await inSheet(page, '加入購物車').click()
  await expect(toast(page)).toContainText('加載中')
  await openAsApp(page, '/pagesMall/pages/product/shopCart')
  await expect(top(page).getByRole('progressbar')).toBeVisible()
  release()
  await expect(page.locator('.cart-row')).toHaveCount(1)
  await page.goBack()
  await expect(button(page, '購物車 1')).toBeVisible()
})

test('coupons lower the price, can be claimed, and travel to the order', async ({ page }) => {
  await signIn(page)
  await open(page, GOODS.biscuits)
  const price = page.locator('.shop-price')
  await expect(price).toContainText('券後價 MOP 63.00省5.00MOP68.00')

  await foot(page)
    .getByRole('button', { name: /券後\s*63.00\s*起\s*領券購買/ })
    .click()
  await inSheet(page, '24 塊').click()
  await expect(sheet(page)).toContainText('券後 MOP 113.00MOP118.00立減5')
  await expect(price).toContainText('63.00')
  await sheet(page).getByRole('textbox').fill('3')
  await inSheet(page, /領券購買/).click()
  await onTop(page, CONFIRMATION)
  const { productInfo, ...query } = queryOf(page)
  expect(query).toMatchObject({ detailType: 'shop', pType: 'detail' })
  expect(JSON.parse(productInfo!)).toEqual({ id: 401, specId: 4012, quantity: 3, businessId: 61, isWaiting: true })

  // If the order were loaded anew, it would claim the next passenger's coupons.
  await page.goto('about:blank')
  await signIn(page, { phone: '66000002' })
  await open(page, GOODS.hamper)
  await button(page, /领取/).click()
  const claims = page.getByRole('dialog', { name: '精選好券' }).getByRole('button', { name: '立即領' })
  await claims.first().click()
  await expect(claims).toHaveCount(1)
  await claims.click()
  await expect(foot(page)).toContainText('券後303.00起立即購買')
})

test('pictures, folds, the merchant and sharing', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await page.route('**/getInfo/408*', async (route) => {
    const json = await (await route.fetch()).json()
    json.data.labelNames = '<b>正品</b>,包退'
    json.data.materialSaleProperties.push({ propertyName: '烘焙日期', propertyValue: '七天內' })
    await route.fulfill({ json })
  })
  await open(page, GOODS.coffee)
  await expect(top(page)).toContainText('支持 自提郵寄，48小時內發貨')
  await expect(page.getByText('<b>正品</b>')).toBeVisible()
  await expect(page.getByText('烘焙日期')).toBeHidden()
  await button(page, '查看更多').click()
  await expect(page.getByText('烘焙日期')).toBeVisible()

  await page.locator('.product-pictures > button').nth(1).click()
  await expect(viewer(page)).toContainText('2 / 3')
  await tellPhone(page, { back: true })

  await openSheet(page)
  const long = inSheet(page, /^季節限定/)
  const height = async () => (await long.boundingBox())!.height
  const folded = await height()
  await inSheet(page, '查看更多').click()
  await expect.poll(height).toBeGreaterThan(folded + 5)
  await expect(long).toHaveAttribute('aria-pressed', 'false')
  await sheet(page).locator('.spec-sheet-picture').click()
  await expect(viewer(page)).toContainText('1 / 3')
  await tellPhone(page, { back: true })
  await expect(viewer(page)).toBeHidden()
  await inSheet(page, '關閉').click()

  await button(page, '分享').click()
  await button(page, /複製/).click()
  await expect
    .poll(() => page.evaluate(() => navigator.clipboard.readText()))
    .toMatch(/\/goodDetails\?id=408&shareType=goodDetails$/)

  await button(page, /進店/).click()
  await onTop(page, '/pages/life/purchase/businessDetail')
  expect(queryOf(page)).toEqual({ id: '61', pType: 'shop' })
})

test('signed out, nothing private is asked, and confirming leads through the sign-in and back', async ({ page }) => {
  const asked = callsTo(page, /UsableCoupon|CartGoods/)
  await open(page, GOODS.withVideo)
  await expect(page.locator('.image-video-swiper')).toContainText('1/3')
  await foot(page).getByRole('button', { name: '加入購物車' }).click()
  await inSheet(page, '加入購物車').click()
  await onTop(page, '/pages/login/index')
  expect(asked).toEqual([])
  await signInBySms(page)
  await onTop(page, PRODUCT)
  expect(asked.filter((address) => address.includes('/add'))).toEqual([])
})

test('who signs in learns what can be redeemed of the variant that was chosen', async ({ page }) => {
  await open(page, GOODS.forPointsAndCash, '&pType=point')
  await button(page, '立即兌換').click()
  await inSheet(page, '煙花').click()
  await inSheet(page, '確認兌換').click()
  await signInBySms(page)
  await onTop(page, PRODUCT)
  await expect(foot(page)).toContainText('積分不足')
  await openSheet(page)
  await expect(inSheet(page, '煙花')).toHaveAttribute('aria-pressed', 'true')
})

test('points goods tell the state of the chosen variant', async ({ page }) => {
  await signIn(page)
  await open(page, GOODS.forPointsAndCash, '&pType=point')
  const head = page.locator('.product-head')
  await expect(head).toHaveText(
    /^升級「金卡會員」可享400積分\+MOP12.5兌換500 積分\s+\+MOP 12.50\s*市場價 MOP99.00\s*會員限定摺傘每月限兌2份，最多可兌5份$/,
  )
  await expect(button(page, /店鋪|進店|購物車/)).toHaveCount(0)

  await button(page, '立即兌換').click()
  for (const [option, state] of [
    ['花磚', '已兌完'],
    ['燈塔', '今日已達兌換上限'],
    ['煙花', '積分不足，還差380積分'],
    ['金蓮', '升級至「金卡會員」後可兌換'],
  ] as const) {
    await inSheet(page, option).click()
    await expect(inSheet(page, option)).toHaveAttribute('aria-pressed', 'true')
    await expect(page.locator('.redeem-button:disabled')).toHaveText([state, state])
  }
  await expect(head).toHaveText(/^800 積分\s+\+MOP 12\s*市場價/)

  await inSheet(page, '波浪').click()
  await inSheet(page, '確認兌換').click()
  await onTop(page, CONFIRMATION)
  expect(queryOf(page).detailType).toBe('point')
})

test('a snapshot shows what was ordered, also of a withdrawn product, and sells nothing', async ({ page }) => {
  await signIn(page)
  const orderId = (await pressButton(page, 'mallOrder.batch')).match(/orderId=(\d+)/)![1]
  await page.goto(`/#/pagesMall/pages/order/snapshot?orderId=${orderId}`)
  await button(page, '交易快照').first().click()
  await onTop(page, PRODUCT)
  const facts = top(page).locator('.product-facts')
  await expect(facts).toHaveText(/^已選.+配送郵寄/)
  await expect(top(page).locator('.shop-price, .product-foot, .mall-cart')).toHaveCount(0)

  await addFault(page, { path: 'MaterialSale/getInfo', kind: 'reply', reply: { code: 500, msg: '當前商品已過期' } })
  await page.reload()
  await expect(facts).toHaveText(/^已選.+配送郵寄/)
  await expect(toast(page)).toBeEmpty()
  await clearFaults(page)

  await open(page, GOODS.biscuits, `&pType=snapshot&orderId=${orderId}&specId=1`)
  await onTop(page, `${PRODUCT}None`)
})

test('without a network the page stays, and the product comes at the next try', async ({ page }) => {
  await signIn(page)
  for (const [id, rest] of [
    [GOODS.biscuits, ''],
    [GOODS.forPoints, '&pType=point'],
    [GOODS.biscuits, '&pType=snapshot&orderId=1&specId=1'],
  ] as const) {
    await page.goto('about:blank')
    await addFault(page, { path: `getInfo/${id}`, kind: 'lost', times: 1 })
    // The refusal of a missing order may come before the lost answer about the product.
    if (rest.includes('snapshot')) await addFault(page, { path: 'getInfo/1', kind: 'lost', times: 1 })
    await open(page, id, rest)
    await button(page, '重試').click()
    await (rest.includes('snapshot') ? onTop(page, `${PRODUCT}None`) : expect(foot(page)).toBeVisible())
  }
})

test.describe('a product that cannot be shown', () => {
  for (const name of ['withdrawn', 'nothingOnSale'] as const)
    test(`gives way to the unavailable page: ${name}`, async ({ page }) => {
      await open(page, GOODS[name])
      await onTop(page, `${PRODUCT}None`)
      expect(queryOf(page)).toEqual({ productId: String(GOODS[name]) })
    })

  test('gives way to the member site when it is for points', async ({ page }) => {
    await signIn(page)
    await open(page, GOODS.withdrawnForPoints, '&pType=point')
    await expect(heading(page, '商品已下架')).toBeVisible()
    expect(queryOf(page)).toMatchObject({
      url: expect.stringContaining('/pages/mall/shopMall/remove?'),
      needToken: 'true',
    })
    expect(await toast(page).textContent()).toBe('')
  })

  test('leaves the way to the sign-in page', async ({ page }) => {
    await signIn(page)
    await addFault(page, { path: 'MaterialSale/getInfo', kind: 'reply', reply: { code: 40004 } })
    await open(page, GOODS.mug)
    await expect(page.getByPlaceholder('請輸入手機號碼')).toBeVisible()
    await onTop(page, '/pages/login/index')
  })

  test('replaces no page that was opened from its placeholder', async ({ page }) => {
    const release = await holdCalls(page, 'MaterialSale/getInfo')
    await open(page, GOODS.withdrawn)
    await button(page, '客服').click()
    await onTop(page, '/pages/webview/webview')
    release()
    await expect(toast(page)).toHaveText('商品不存在或已下架')
    expect(queryOf(page).url).toMatch(/\/customerService\?language=zh-Hant&openType=$/)
    await page.goBack()
    await onTop(page, `${PRODUCT}None`)
  })
})

test('a driver app signs its driver in, and gets the title', async ({ page }) => {
  await page.goto(`/sandbox/driver-app?page=${encodeURIComponent(`${PRODUCT}?id=${GOODS.forPoints}&pType=point`)}`)
  const pages = page.frameLocator('iframe')
  await expect(page.locator('#messages')).toContainText(
    '{"action":"QVSUpdateTitle","params":{"title":"濠江茶室紀念杯"}}',
  )
  await pages.getByRole('button', { name: '立即兌換' }).click()
  await pages.getByRole('button', { name: '旅遊塔', exact: true }).click()
  // The driver has 560 points.
  await expect(pages.getByRole('dialog')).toContainText('還差1100積分')
})
