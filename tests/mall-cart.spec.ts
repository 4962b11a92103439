import type { Locator, Page } from '@playwright/test'
import { signIn, signInBySms } from './passenger'
import { steerPhone } from './phone'
import { addFault, callsTo, expect, holdCalls, pressButton, setSwitch, test } from './sandbox'
import { button, onTop, queryOf, settledBox, toast } from './screen'

const CART = '/pagesMall/pages/product/shopCart'
const [BISCUITS, EGG_ROLLS, MUG, SHIRT] = ['杏仁餅禮盒', '手工鮮蛋卷', '葡式花磚馬克杯', '東望洋燈塔純棉 T 恤']

const row = (page: Page, name: string) => page.locator('.cart-page .qv-swipe-cell', { hasText: name })
const tick = (page: Page, name: string) => page.getByRole('checkbox', { name })
const foot = (page: Page) => page.locator('.cart-foot')
const sheet = (page: Page) => page.locator('.spec-sheet:not([aria-hidden])')
const press = (place: Locator, name: string | RegExp) => place.getByRole('button', { name, exact: true }).click()
const refuse = (page: Page, path: string) =>
  addFault(page, { path, kind: 'reply', reply: { code: 500, msg: '請稍後再試' }, times: 1 })

/** Opens a cart with two pieces for 68 and one for 30 of one merchant, and one for 80 and one for 128 of another. */
async function openCart(page: Page, ...buttons: string[]) {
  await signIn(page)
  for (const name of ['mall.fillCart', ...buttons]) await pressButton(page, name)
  await page.goto(`/#${CART}`)
  await expect(foot(page)).toContainText(/應付\s+MOP \d/)
}

/** Swipes a row and gives the button behind it. */
async function swipe(page: Page, name: string) {
  const { x, y } = (await row(page, name).boundingBox())!
  await page.mouse.move(x + 250, y + 85)
  await page.mouse.down()
  await page.mouse.move(x + 100, y + 85, { steps: 5 })
  await page.mouse.up()
  return row(page, name).getByRole('button', { name: '删除' })
}

const swipeAway = async (page: Page, name: string) => (await swipe(page, name)).click()

test('a dragged mouse marks the number in a row’s field and leaves the row closed', async ({ page }) => {
  await openCart(page)
  const field = row(page, MUG).getByRole('textbox')
  const { x, y, width, height } = await settledBox(field)
  await page.mouse.move(x + width - 2, y + height / 2)
  await page.mouse.down()
  await page.mouse.move(x + 2, y + height / 2, { steps: 5 })
  await page.mouse.up()
  expect(await page.evaluate(() => getSelection()!.toString())).toBe(await field.inputValue())
  await expect(row(page, MUG).getByRole('button', { name: '删除' })).not.toBeInViewport({ ratio: 0.1 })
})

test('only what is ticked is summed and bought, once its price is known', async ({ page }) => {
  await openCart(page)
  await expect(foot(page)).toContainText('已選4件應付 MOP 354.00共減 MOP20.00')

  await button(page, /明細/).click()
  const amounts = page.getByRole('dialog', { name: '金額明細' }).getByRole('definition')
  await expect(amounts).toHaveText(['MOP 374.00', 'MOP 20.00', 'MOP 354.00'])
  await tick(page, '全選').click()
  await expect(amounts).toHaveText(['MOP 0.00'])
  await button(page, '立即購買').click()
  await expect(toast(page)).toHaveText('請選擇商品')
  await button(page, '關閉').click()

  await setSwitch(page, 'coupons.forOrder', 'none')
  const release = await holdCalls(page, 'CartGoods/edit')
  await tick(page, '海風生活百貨').click()
  await tick(page, SHIRT).click()
  await press(row(page, MUG), '+')
  await expect(foot(page)).toContainText('應付 MOP 計算中')
  await button(page, '立即購買').click()
  await expect(toast(page)).toHaveText('正在計算價格，請稍等')
  release()
  await expect(foot(page)).toContainText('已選1件應付 MOP 160.00明細')
  await expect(tick(page, '海風生活百貨')).not.toBeChecked()

  await button(page, '立即購買').click()
  await onTop(page, '/pagesMall/pages/order/create')
  expect(queryOf(page)).toEqual({ pType: 'shopCart', businessIds: '66', productIds: expect.stringMatching(/^\d+$/) })
  await expect(page.locator('.buy-line')).toHaveText([new RegExp(MUG)])
})

test('a change outlasts the way to a product, and a refused one is taken back', async ({ page }) => {
  await openCart(page)
  await press(row(page, EGG_ROLLS), '+')
  await button(page, EGG_ROLLS).click()
  await onTop(page, '/pagesMall/pages/product/detail')
  await page.goBack()
  await expect(foot(page)).toContainText('應付 MOP 383.80')

  await refuse(page, 'CartGoods/edit')
  await press(row(page, EGG_ROLLS), '+')
  await expect(toast(page)).toHaveText('請稍後再試')
  await expect(row(page, EGG_ROLLS).getByRole('textbox')).toHaveValue('2')
  await expect(foot(page)).toContainText('應付 MOP 383.80')
})

test("the sheet shows its own line's options and stock, and stays open when it is refused", async ({ page }) => {
  await openCart(page)
  await press(row(page, MUG), '海藍')
  await expect(sheet(page)).toContainText(/券後\s+MOP 75.00.*檸黃/)
  await press(sheet(page), '關閉')

  const release = await holdCalls(page, 'MaterialSale/getInfo')
  await press(row(page, SHIRT), /白色/)
  await expect(sheet(page)).toHaveText(/^\s*MOP 128.00\s*確認$/)
  release()
  await press(sheet(page), '墨綠')
  await press(sheet(page), '+')
  await press(sheet(page), '+')
  await expect(toast(page)).toHaveText('庫存不足')

  await refuse(page, 'CartGoods/edit')
  await press(sheet(page), '確認')
  await expect(toast(page)).toHaveText('請稍後再試')
  await expect(row(page, SHIRT)).toContainText('白色S')
  await press(sheet(page), '確認')
  await expect(sheet(page)).toBeHidden()
  await expect(row(page, SHIRT)).toContainText('墨綠S')
  await expect(row(page, SHIRT).getByRole('textbox')).toHaveValue('2')
})

test('lines that can no longer be bought are chosen again or removed', async ({ page }) => {
  await openCart(page, 'mall.lowerStock', 'mall.withdraw')
  await expect(foot(page)).toContainText('已選2件')
  await expect(row(page, SHIRT)).toContainText('已下架')
  await expect(tick(page, BISCUITS)).toBeDisabled()
  await expect(row(page, BISCUITS)).not.toContainText('MOP')

  await button(page, '请重新选择规格').click()
  await expect(sheet(page).getByRole('button', { pressed: true })).toHaveText('12 塊')
  await press(sheet(page), '確認')
  await expect(row(page, BISCUITS).getByRole('textbox')).toHaveValue('1')
  await tick(page, BISCUITS).click()
  await expect(foot(page)).toContainText('已選3件應付 MOP 173.00')

  await refuse(page, 'batchRemove')
  await swipeAway(page, SHIRT)
  await expect(toast(page)).toHaveText('請稍後再試')
  for (const name of [SHIRT, MUG, EGG_ROLLS, BISCUITS]) {
    await expect(toast(page)).toBeEmpty()
    await swipeAway(page, name)
    await expect(row(page, name)).toBeHidden()
  }
  await button(page, '去逛逛').click()
  await onTop(page, '/pagesMall/pages/product/index')
})

test('a double tap on «delete» leaves the line alone that moves up', async ({ page }) => {
  await openCart(page)
  const remove = await settledBox(await swipe(page, BISCUITS))
  // Where the "+" of the next line will be after this line has gone.
  const next = await settledBox(row(page, EGG_ROLLS).getByRole('button', { name: '+' }))
  const [x, y] = [next.x + next.width / 2, next.y + next.height / 2 - remove.height]
  // Stops the clock by which the page tells a double tap. On a busy machine the second tap would come too late.
  await page.evaluate((now) => void (performance.now = () => now), 10_000)
  await page.touchscreen.tap(x, y)
  await expect(row(page, BISCUITS)).toHaveCount(0)
  await page.touchscreen.tap(x, y)
  await press(row(page, EGG_ROLLS), '+')
  await expect(row(page, EGG_ROLLS).getByRole('textbox')).toHaveValue('2')
})

test('in English no row moves under the finger while the price is calculated', async ({ page }) => {
  await openCart(page)
  await steerPhone(page, { language: 'en-US' })
  await page.reload()
  await expect(foot(page)).toContainText(/Payment\s+MOP \d/)
  const place = () => settledBox(row(page, SHIRT))
  const before = await place()
  await holdCalls(page, 'CartGoods/edit')
  await press(row(page, MUG), '+')
  await expect(foot(page)).toContainText('calculating')
  expect(await place()).toEqual(before)
})

test('signed out it asks nothing; a cart that fails to load is not called empty', async ({ page }) => {
  const asked = callsTo(page, /CartGoods/)
  await page.goto(`/#${CART}`)
  await button(page, '登錄').click()
  expect(asked).toEqual([])
  await refuse(page, 'CartGoods/list')
  await signInBySms(page)
  await onTop(page, CART)
  await button(page, '重試').click()
  await expect(button(page, '去逛逛')).toBeVisible()
})

test('goods that were just added come a little later if the cart doesn’t load at the return', async ({ page }) => {
  await openCart(page)
  await button(page, EGG_ROLLS).click()
  await button(page, '加入購物車').click()
  await press(sheet(page), '加入購物車')
  await expect(toast(page)).not.toBeEmpty()
  await refuse(page, 'CartGoods/list')
  await page.goBack()
  await onTop(page, CART)
  await expect(row(page, EGG_ROLLS).getByRole('textbox')).toHaveValue('2')
})

test('goods that are added while the passenger returns to the cart are ticked', async ({ page }) => {
  await openCart(page)
  await tick(page, EGG_ROLLS).click()
  await button(page, EGG_ROLLS).click()
  await button(page, '加入購物車').click()
  const release = await holdCalls(page, 'CartGoods/add')
  const sent = page.waitForRequest(/CartGoods\/add/)
  await press(sheet(page), '加入購物車')
  await sent
  await page.goBack()
  await onTop(page, CART)
  release()
  await expect(row(page, EGG_ROLLS).getByRole('textbox')).toHaveValue('2')
  await expect(tick(page, EGG_ROLLS)).toBeChecked()
})

test('a cart that hangs at a return is free again after ten seconds, with the prices that it knows', async ({
  page,
}) => {
  await openCart(page)
  await button(page, EGG_ROLLS).click()
  await onTop(page, '/pagesMall/pages/product/detail')
  await addFault(page, { path: 'CartGoods/list', kind: 'silent' })
  await page.goBack()
  await expect(toast(page)).toContainText('加載中')
  await expect(toast(page)).toBeEmpty()
  await expect(foot(page)).toContainText('應付 MOP 354.00')
  await button(page, '立即購買').click()
  await onTop(page, '/pagesMall/pages/order/create')
})

test('lines whose stock isn’t told can be bought', async ({ page }) => {
  type Cart = { rows: { cartGoodsList: { stock?: number }[] }[] }
  await page.route(/CartGoods\/list/, async (route) => {
    const cart: Cart = await (await route.fetch()).json()
    for (const line of cart.rows.flatMap(({ cartGoodsList }) => cartGoodsList)) delete line.stock
    await route.fulfill({ json: cart })
  })
  await openCart(page, 'mall.fillCart')
  await expect(foot(page)).toContainText('已選4件')
})
