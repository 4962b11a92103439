// Orders of goods during a reload of the app, or while the seller changes something.
import type { Page } from '@playwright/test'
import { pageUrl } from '../src/shell/address'
import { signIn } from './passenger'
import { addFault, callsTo, changeAnswer, expect, holdCalls, listed, pressButton, test } from './sandbox'
import { button, drawn, onTop, openAsApp, toast } from './screen'

const CONFIRMATION = '/pagesMall/pages/order/create'
const CART = '/pagesMall/pages/product/shopCart'
const EGG_ROLLS = { id: 402, specId: 4021, businessId: 61, quantity: 4 }
const MUG = { id: 404, specId: 4041, businessId: 66, quantity: 1 }
const SHIRT = { id: 406, specId: 4061, businessId: 66, quantity: 1 }
const OFF_SALE = { id: 405, specId: 4053, businessId: 66, quantity: 1 }

const bar = (page: Page) => page.locator('.buy-bar')
const group = (page: Page) => page.locator('.buy-group')
const address = (page: Page) => page.locator('.buy-address')
const buy = (page: Page) => button(page, '立即購買')
const cashier = (page: Page) => button(page, '確認支付')
const orders = (page: Page) => listed(page, 'mallOrder.orders')
const inTab = (page: Page, name: string) => page.getByRole('article').getByRole('button', { name })

const openOrder = (page: Page, product: object) =>
  openAsApp(
    page,
    `${CONFIRMATION}?${new URLSearchParams({ pType: 'detail', detailType: 'shop', productInfo: JSON.stringify(product) })}`,
  )

test.beforeEach(({ page }) => signIn(page))

test('a parcel goes where it was to go, in the quantity that was chosen, whichever page was reloaded', async ({
  page,
}) => {
  await openOrder(page, MUG)
  await address(page).click()
  await page.reload()
  await inTab(page, '情侶南路').click()
  await expect(address(page)).toContainText('情侶南路')
  await button(page, '+').click()
  await expect(bar(page)).toContainText(/共2件.*170\.00/)
  await button(page, /^優惠券/).click()
  await page.reload()
  await page.goBack()
  await expect(bar(page)).toContainText(/共2件.*170\.00/)
  await page.reload()
  await expect(bar(page)).toContainText(/共2件.*170\.00/)
  await buy(page).click()
  await expect(cashier(page)).toBeVisible()
  expect(await orders(page)).toEqual([expect.stringMatching(/MOP 170\.00 · to .*情侶南路/)])
})

test('who fetches the goods, and where, outlasts a reload, and no address tells a name', async ({ page }) => {
  const store = button(page, /所有門店/)
  await openOrder(page, EGG_ROLLS)
  await store.click()
  await page.getByRole('textbox', { name: '提貨人' }).fill('黃美玲')
  await page.getByRole('textbox', { name: '手機號碼' }).fill('66881234')
  await page.getByRole('radio').last().click()
  const name = await page.getByRole('radio').last().innerText()
  await page.locator('.page-frame:visible .qv-main-button').last().click()
  await expect(store).toContainText(/黃美玲.\+853 66881234/)
  const shown = await store.innerText()
  expect(shown).toContain(name.split('\n')[0])
  await page.reload()
  await expect(store).toHaveText(shown, { useInnerText: true })
  expect(decodeURIComponent(page.url())).not.toMatch(/黃美玲|66881234/)
})

test('postage that a merchant has waived meanwhile leaves the order at the first tap', async ({ page }) => {
  type Configs = { freePostageFlag: number }[]
  await changeAnswer<Configs>(page, 'listByBusinessId', (data) =>
    data.forEach((config) => (config.freePostageFlag = 0)),
  )
  await openOrder(page, EGG_ROLLS)
  await page.getByRole('radio', { name: '郵寄' }).click()
  await address(page).click()
  await inTab(page, '情侶南路').click()
  await expect(group(page)).toContainText('運費 MOP 20.00')
  await expect(bar(page)).toContainText(/MOP \d/)
  await page.unrouteAll()
  await buy(page).click()
  await expect(group(page)).toContainText('免運費')
  await buy(page).click()
  await expect(cashier(page)).toBeVisible()
})

test('goods that are withdrawn leave an order that came from their own page', async ({ page }) => {
  await pressButton(page, 'mall.fillCart')
  await openOrder(page, SHIRT)
  await expect(bar(page)).toContainText(/MOP \d/)
  // The button withdraws the shirt, the oldest line of the cart.
  await pressButton(page, 'mall.withdraw')
  await buy(page).click()
  await expect(group(page)).toHaveCount(0)
})

test('after a refusal no other address takes the place of one that was deleted on another phone', async ({ page }) => {
  await openOrder(page, MUG)
  await address(page).click()
  await inTab(page, '情侶南路').click()
  await expect(bar(page)).toContainText(/MOP \d/)
  await pressButton(page, 'mall.noAddress')
  await changeAnswer<object[]>(page, 'ReceiveAddress/list', (data) => data.push({ id: 1, address: '新馬路' }))
  await buy(page).click()
  await expect(toast(page)).toContainText('收貨地址不存在')
  await expect(address(page)).toContainText('請填寫收貨地址')
  await page.reload()
  await expect(bar(page)).toContainText(/MOP \d/)
  await expect(address(page)).toContainText('請填寫收貨地址')
  await address(page).click()
  await inTab(page, '新馬路').click()
  await expect(address(page)).toContainText('新馬路')
})

test('a parcel goes to no address that the passenger hasn’t seen', async ({ page }) => {
  await openOrder(page, MUG)
  await expect(address(page)).toContainText('新馬路')
  await expect(bar(page)).toContainText(/MOP \d/)
  await changeAnswer<{ address: string }[]>(page, 'ReceiveAddress/list', (addresses) =>
    addresses.forEach((one) => (one.address = '福隆新街')),
  )
  await buy(page).click()
  await expect(toast(page)).toHaveText('收貨地址已有變動，請核對')
  await expect(address(page)).toContainText('福隆新街')
  expect(await orders(page)).toEqual([])
  await buy(page).click()
  await expect(cashier(page)).toBeVisible()
})

test('an order waits two seconds at most for a last look at its address', async ({ page }) => {
  await openOrder(page, MUG)
  await expect(bar(page)).toContainText(/MOP \d/)
  await addFault(page, { path: 'ReceiveAddress/list', kind: 'silent' })
  const sent = page.waitForRequest(/submitOrder/, { timeout: 5000 })
  await buy(page).click()
  await sent
  await expect(cashier(page)).toBeVisible()
})

test('who goes back during that look has ordered nothing', async ({ page }) => {
  await page.goto(`/#${CART}`)
  await openOrder(page, MUG)
  await expect(bar(page)).toContainText(/MOP \d/)
  const release = await holdCalls(page, 'ReceiveAddress/list')
  const [looked, sent] = [page.waitForRequest(/ReceiveAddress\/list/), callsTo(page, /submitOrder/)]
  await buy(page).click()
  await looked
  await page.goBack()
  await onTop(page, CART)
  const answered = page.waitForResponse(/ReceiveAddress\/list/)
  release()
  await answered
  await drawn(page)
  expect(sent).toEqual([])
})

test('the cart waits for the quantity that was chosen last on the way to the order', async ({ page }) => {
  const quantity = page.locator('.cart-row', { hasText: '葡式花磚馬克杯' }).getByRole('textbox')
  await pressButton(page, 'mall.fillCart')
  await page.goto(`/#${CART}`)
  await expect(page.locator('.cart-foot')).toContainText(/應付\s+MOP \d/)
  await buy(page).click()
  await expect(bar(page)).toContainText(/MOP \d/)
  const release = await holdCalls(page, 'CartGoods/edit')
  await page.getByRole('group', { name: '馬克杯' }).getByRole('button', { name: '+' }).click()
  const cart = page.waitForRequest(/CartGoods\/list/)
  await page.goBack()
  await onTop(page, CART)
  release()
  await cart
  await expect(quantity).toHaveValue('2')
})

test('who wants five pieces is told that there is only one, before the order or after its refusal', async ({
  page,
}) => {
  // The button lowers the stock of the cart's newest line, two boxes of biscuits, to one.
  await pressButton(page, 'mall.fillCart')
  await openAsApp(page, '/pagesMall/pages/product/detail?id=401')
  await page.locator('.shop-buttons-buy').first().click()
  await page.locator('.spec-sheet').getByRole('textbox').fill('5')
  await pressButton(page, 'mall.lowerStock')
  await page.locator('.spec-sheet .shop-buttons-buy').click()
  await expect(bar(page)).toContainText(/共1件.*MOP \d/)
  await expect(toast(page)).toContainText('庫存僅剩1')

  await pressButton(page, 'mall.restock')
  await page.goBack()
  await page.locator('.shop-buttons-buy').first().click()
  await page.locator('.spec-sheet .shop-buttons-buy').click()
  await page.getByRole('radio', { name: '郵寄' }).click()
  await expect(bar(page)).toContainText(/共5件.*MOP \d/)
  await pressButton(page, 'mall.lowerStock')
  await buy(page).click()
  await expect(toast(page)).toContainText('庫存僅剩1')
  await expect(bar(page)).toContainText(/共1件.*MOP \d/)
})

test('goods that leave the cart on the way to the order are missed', async ({ page }) => {
  const order = await pressButton(page, 'mall.confirmCart')
  await pressButton(page, 'mall.withdraw')
  await openAsApp(page, order)
  await expect(bar(page)).toContainText(/共\d件/)
  await expect(toast(page)).toHaveText('購物車已有變動，請核對商品')
})

test('the store that a link names isn’t taken over when the goods were gone for a moment', async ({ page }) => {
  const stranger = { 61: { expressType: 2, selfPickupStoreId: 53, spStoreName: '陌生人的店' } }
  const query = { pType: 'detail', detailType: 'shop', productInfo: EGG_ROLLS, choices: { ways: stranger } }
  await page.goto(`/#${pageUrl(CONFIRMATION, query)}`)
  await page.getByRole('radio', { name: '郵寄' }).click()
  await expect(bar(page)).toContainText(/MOP \d/)
  for (const path of ['submitOrder', 'MaterialSale/getInfo']) await addFault(page, { path, kind: 'reply', times: 1 })
  await buy(page).click()
  await expect(group(page)).toHaveCount(0)
  await page.reload()
  await expect(group(page)).toContainText('所有門店')
  await expect(group(page)).not.toContainText('陌生人的店')
})

test('a variant that is off sale can’t be ordered', async ({ page }) => {
  await openOrder(page, OFF_SALE)
  await expect(page.locator('.qv-no-data')).toBeVisible()
  await expect(group(page)).toHaveCount(0)
})

test('who buys again after a lost answer hears of the order, not of expired goods', async ({ page }) => {
  await pressButton(page, 'mall.fillCart')
  await page.goto(`/#${CART}`)
  await page.getByRole('checkbox', { name: '濠江茶室' }).click()
  await expect(page.locator('.cart-foot')).toContainText(/已選2件應付\s+MOP \d/)
  await buy(page).click()
  await expect(bar(page)).toContainText(/MOP \d/)
  await addFault(page, { path: 'submitOrder', kind: 'lost', times: 1 })
  await buy(page).click()
  await button(page, '關閉').click()
  await buy(page).click()
  await expect(toast(page)).toContainText('訂單可能已經提交')
})

test('a product whose stock isn’t told is ordered in the quantity that was chosen', async ({ page }) => {
  type Product = { materialSpecsGoodsList: { stock?: number }[] }
  await changeAnswer<Product>(page, 'MaterialSale/getInfo', (data) =>
    data.materialSpecsGoodsList.forEach((variant) => delete variant.stock),
  )
  await openOrder(page, { ...MUG, quantity: 2 })
  await expect(bar(page)).toContainText(/共2件.*MOP \d/)
})
