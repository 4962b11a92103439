import type { Page } from '@playwright/test'
import type { ReceiveAddress } from '../src/common/api/mall'
import { signIn } from './passenger'
import { answerPhone, steerPhone } from './phone'
import { addFault, callsTo, changeAnswer, clearFaults, expect, holdCalls, listed, pressButton, test } from './sandbox'
import { button, onTop, openAsApp, queryOf, tapTwice, toast } from './screen'

const CONFIRMATION = '/pagesMall/pages/order/create'
const CASHIER = '/pages/order/paymentOrder'
const EGG_ROLLS = { id: 402, specId: 4021, businessId: 61, quantity: 2 }
const MUG = { id: 404, specId: 4041, businessId: 66, quantity: 1 }
const TARTS = { id: 403, specId: 4031, businessId: 61, quantity: 1 }
const FOR_POINTS = { id: 451, specId: 4511, businessId: 61, quantity: 1 }

const buyNow = (product: object, detailType = 'shop') =>
  `/#${CONFIRMATION}?${new URLSearchParams({ pType: 'detail', detailType, productInfo: JSON.stringify(product) })}`
const BUSY = { kind: 'reply', reply: { code: 500, msg: '系統繁忙' } } as const

const bar = (page: Page) => page.locator('.buy-bar')
const groups = (page: Page) => page.locator('.buy-group')
const orders = (page: Page) => listed(page, 'mallOrder.orders')
const confirm = (page: Page) => page.locator('.page-frame:visible .qv-main-button').last().click()

async function refused(page: Page, reason: string) {
  await button(page, '立即購買').click()
  await expect(toast(page)).toContainText(reason)
}

async function chooseAddress(page: Page, street: string) {
  await page.locator('.buy-address').click()
  await page.getByRole('article').getByRole('button', { name: street }).click()
  await expect(page.locator('.buy-address')).toContainText(street)
}

async function nameConsignee(page: Page) {
  await button(page, /所有門店/).click()
  await page.getByRole('textbox', { name: '提貨人' }).fill('黃美玲')
  await page.getByRole('textbox', { name: '手機號碼' }).fill('66881234')
  await page.getByRole('radio', { name: '新馬路店' }).click()
  await confirm(page)
  await expect(button(page, /所有門店/)).toContainText(/新馬路店.*黃美玲.\+853 66881234/)
}

test.beforeEach(({ page }) => signIn(page))

test("two merchants' goods go from the cart to the cashier as one batch, for the sum that was shown", async ({
  page,
}) => {
  await pressButton(page, 'mall.confirmCart')
  await page.goto('/#/pagesMall/pages/product/shopCart')
  await expect(page.locator('.cart-page')).toContainText('290.00')
  await button(page, /立即購買/).click()
  const mugs = page.getByRole('group', { name: '馬克杯' })
  await mugs.getByRole('button', { name: '+' }).click()
  await expect(bar(page)).toContainText(/共7件.*365\.00/)
  await addFault(page, { path: 'CartGoods/edit', kind: 'reply', reply: { code: 500, msg: '庫存不足' }, times: 1 })
  await mugs.getByRole('button', { name: '+' }).click()
  await expect(toast(page)).toContainText('庫存不足')
  await expect(bar(page)).toContainText(/共7件.*365\.00/)
  await mugs.getByRole('button', { name: '−' }).click()
  await expect(bar(page)).toContainText(/共6件.*285\.00.*共減 MOP 25\.00/)
  await chooseAddress(page, '情侶南路')
  await expect(groups(page).first()).toContainText('運費 MOP 20.00')
  await expect(groups(page).last().getByRole('radio')).toHaveCount(0)

  await button(page, /^優惠券/).click()
  await page.getByRole('radio', { name: '全平台通用券' }).click()
  const release = await holdCalls(page, 'CartGoods/list')
  await confirm(page)
  await refused(page, '正在計算價格')
  release()
  await expect(bar(page)).toContainText(/325\.00.*共減 MOP 5\.00/)
  await refused(page, '請填寫提貨人信息')
  await nameConsignee(page)

  await addFault(page, { path: 'saleHisOrder', kind: 'lost', times: 1 })
  await tapTwice(button(page, '立即購買'))
  await onTop(page, CASHIER)
  expect(queryOf(page)).toMatchObject({ orderType: 'SHOP', prevType: 'create' })
  await expect(page.getByText(/^325(\.00)?$/)).toBeVisible()
  await button(page, '確認支付').click()
  await answerPhone(page, 'done')
  await expect
    .poll(() => orders(page))
    .toEqual([
      expect.stringMatching(/MOP 68\.87 · store 52 for 黃美玲 · state 20/),
      expect.stringMatching(/MOP 256\.13 · to 情侶南路.* · state 20/),
    ])
})

test('one product is switched to mail, counted up to free postage and ordered without the coupon that was declined', async ({
  page,
}) => {
  await page.goto(buyNow({ ...EGG_ROLLS, isWaiting: true }))
  await expect(toast(page)).toContainText('已自動領取')
  await page.getByRole('radio', { name: '郵寄' }).click()
  await chooseAddress(page, '情侶南路')
  await expect(bar(page)).toContainText('70.00')
  await button(page, '+').click()
  await button(page, '+').click()
  await expect(bar(page)).toContainText(/共4件.*115\.00/)
  await expect(groups(page)).toContainText('免運費')

  await button(page, /^優惠券/).click()
  await page.getByRole('radio', { checked: true }).click()
  await confirm(page)
  await expect(button(page, /^優惠券/)).toContainText('1張可用')
  await button(page, '+').click()
  await expect(bar(page)).toContainText(/共5件.*150\.00/)
  await page.reload()
  await expect(bar(page)).toContainText(/共5件.*150\.00/)
  await button(page, '立即購買').click()
  await onTop(page, CASHIER)
  expect(await orders(page)).toEqual([expect.stringContaining('MOP 150.00 · to 情侶南路')])
})

test('the order follows its address when that is edited or deleted', async ({ page }) => {
  const card = (street: string) => page.getByRole('article').filter({ hasText: street })
  async function remove(street: string) {
    await card(street).getByRole('button', { name: '刪除地址' }).click()
    await page.getByRole('dialog').getByRole('button').last().click()
    await expect(card(street)).toHaveCount(0)
  }
  await pressButton(page, 'mall.farAddress')
  await page.goto(buyNow(MUG))
  await chooseAddress(page, '三亞灣路')
  await expect(groups(page)).toContainText('該商品無法配送')
  await refused(page, '暫不支持配送到該地區')

  await page.locator('.buy-address').click()
  await remove('三亞灣路')
  await button(page, '返回').click()
  await expect(page.locator('.buy-address')).toContainText('新馬路')
  await expect(bar(page)).toContainText('75.00')

  await page.locator('.buy-address').click()
  await card('新馬路').getByRole('button', { name: '編輯' }).click()
  await button(page, /澳門半島/).click()
  await page.getByRole('spinbutton').first().press('ArrowDown')
  await button(page, '確認').click()
  await button(page, '保存地址').click()
  await expect(card('新馬路')).toContainText('香港')
  await addFault(page, { path: 'ReceiveAddress/list', kind: 'lost' })
  await button(page, '返回').click()
  await expect(button(page, '重試')).toBeVisible()
  await refused(page, '正在計算價格')
  await clearFaults(page)
  await button(page, '重試').click()
  await expect(bar(page)).toContainText('85.00')

  await page.locator('.buy-address').click()
  await remove('新馬路')
  await remove('情侶南路')
  await button(page, '返回').click()
  await expect(bar(page)).toContainText('75.00')
  await refused(page, '請填寫收貨地址')
})

test('the order waits for a change of its address that is still on its way', async ({ page }) => {
  await page.goto(buyNow(MUG))
  await chooseAddress(page, '情侶南路')
  await page.locator('.buy-address').click()
  await page.getByRole('article').last().getByRole('button', { name: '編輯' }).click()
  await page.getByRole('textbox', { name: '詳細地址' }).fill('九洲大道 9 號')
  const release = await holdCalls(page, 'ReceiveAddress/edit')
  await button(page, '保存地址').click()
  await page.goBack()
  await onTop(page, '/pagesMall/pages/address/list')
  await page.goBack()
  await refused(page, '正在計算價格')
  release()
  await expect(page.locator('.buy-address')).toContainText('九洲大道')
})

test('an order whose answer was lost, or not waited for, is told of before the next one', async ({ page }) => {
  const notice = page.getByRole('alertdialog').or(page.getByRole('dialog'))
  await page.goto(buyNow(FOR_POINTS, 'point'))
  await page.getByRole('radio', { name: '郵寄' }).click()
  await addFault(page, { path: 'submitOrder', kind: 'reply', times: 1 })
  await button(page, '立即兌換').click()
  await expect(toast(page)).toContainText('系統繁忙')
  await addFault(page, { path: 'submitOrder', kind: 'reply', reply: { code: 200, data: null }, times: 1 })
  await button(page, '立即兌換').click()
  await notice.getByRole('button', { name: '關閉' }).click()
  await addFault(page, { path: 'submitOrder', kind: 'lost', times: 1 })
  await button(page, '立即兌換').click()
  await expect(notice).toContainText('訂單可能已經提交')
  await button(page, '查看訂單').click()
  await onTop(page, '/pages/order/index')
  await expect(page.getByText('濠江茶室紀念杯')).toHaveCount(1)

  await page.goto(buyNow(MUG))
  await expect(bar(page)).toContainText('75.00')
  const release = await holdCalls(page, 'submitOrder')
  const sent = page.waitForRequest(/submitOrder/)
  await button(page, '立即購買').click()
  await sent
  await page.goBack()
  await onTop(page, '/pages/order/index')
  release()
  await expect(notice).toContainText('訂單提交成功')
  await button(page, '查看訂單').click()
  await expect(page.getByText('葡式花磚馬克杯')).toBeVisible()
})

test('while an order is out, no second one leaves another page', async ({ page }) => {
  await page.goto('/#/pagesMall/pages/product/index')
  const answer = await holdCalls(page, 'saleOrder/submitOrder')
  const sent = page.waitForRequest(/saleOrder\/submitOrder/)
  await openAsApp(page, buyNow(EGG_ROLLS).slice(2))
  await nameConsignee(page)
  await button(page, '立即購買').click()
  await sent
  await page.goBack()
  await expect(page.locator('.page-frame')).toHaveCount(1)
  await openAsApp(page, buyNow(EGG_ROLLS).slice(2))
  await nameConsignee(page)
  await refused(page, '仍在提交中')
  answer()
  await button(page, '查看訂單').click()
  await onTop(page, '/pages/order/index')
  expect(await orders(page)).toHaveLength(1)
})

test('goods go to the default address, wherever it stands in the list', async ({ page }) => {
  await changeAnswer<ReceiveAddress[]>(page, 'ReceiveAddress/list', (all) => all.reverse())
  await page.goto(buyNow(EGG_ROLLS))
  await page.getByRole('radio', { name: '郵寄' }).click()
  await expect(page.locator('.buy-address')).toContainText('新馬路')
})

test.describe('a list that doesn’t load stops only the orders that need it:', () => {
  const pay = async (page: Page) => {
    await button(page, '立即購買').click()
    await onTop(page, CASHIER)
  }

  test('mailed goods need no stores', async ({ page }) => {
    await addFault(page, { path: 'selectByBusinessId', kind: 'silent' })
    await page.goto(buyNow(MUG))
    await expect(bar(page)).toContainText(/MOP \d/)
    await pay(page)
  })

  test('goods that are picked up need no addresses', async ({ page }) => {
    await addFault(page, { path: 'ReceiveAddress/list', kind: 'silent' })
    await page.goto(buyNow(TARTS))
    await expect(bar(page)).toContainText(/MOP \d/)
    await nameConsignee(page)
    await pay(page)
  })

  test('others say what is missing, and are ordered for the right sum once that has come', async ({ page }) => {
    // Only the address across the border costs postage.
    const makeOtherDefault = (address: ReceiveAddress) => void (address.isDefault = address.isDefault ? 0 : 1)
    await changeAnswer<ReceiveAddress[] | undefined>(page, 'ReceiveAddress/list', (all) =>
      all?.forEach(makeOtherDefault),
    )
    for (const path of ['selectByBusinessId', 'ReceiveAddress/list']) await addFault(page, { path, ...BUSY, times: 1 })
    await page.goto(buyNow(EGG_ROLLS))
    await expect(groups(page)).toContainText('自提門店系統繁忙')
    await button(page, '重試').click()
    await expect(button(page, /所有門店/)).toContainText('店')
    await page.getByRole('radio', { name: '郵寄' }).click()
    await expect(page.getByRole('main')).toContainText('收貨地址系統繁忙')
    await expect(bar(page)).toContainText('計算中')
    await button(page, '重試').click()
    await expect(groups(page)).toContainText('運費 MOP 15.00')
    const sum = /MOP (\d+\.\d\d)/.exec(await bar(page).innerText())![1]
    await pay(page)
    expect(await orders(page)).toEqual([expect.stringContaining(`MOP ${sum} · to`)])
  })

  test('on a slow line the goods show first, and what they need comes later', async ({ page }) => {
    await page.clock.install()
    const [sendStores, sendAddresses] = [
      await holdCalls(page, 'selectByBusinessId'),
      await holdCalls(page, 'ReceiveAddress/list'),
    ]
    const asked = page.waitForRequest(/selectByBusinessId/)
    await page.goto(buyNow(EGG_ROLLS))
    await asked
    await page.clock.fastForward(12_000)
    await expect(groups(page).getByRole('progressbar')).toBeVisible()
    sendStores()
    await expect(button(page, /所有門店/)).toContainText('店')
    await page.getByRole('radio', { name: '郵寄' }).click()
    await expect(bar(page)).toContainText('計算中')
    sendAddresses()
    await expect(page.locator('.buy-address')).toContainText('新馬路')
    await expect(bar(page)).toContainText(/MOP \d/)
  })
})

test('nothing is sent without goods, or while the coupons are missing', async ({ page }) => {
  const sent = callsTo(page, /submitOrder|listForOrder/)
  for (const address of [
    `/#${CONFIRMATION}?pType=detail&productInfo=%7Bbroken`,
    `/#${CONFIRMATION}?pType=shopCart&businessIds=61&productIds=1`,
    buyNow({ ...MUG, specId: 1 }),
  ]) {
    await page.goto('about:blank')
    await page.goto(address)
    await expect(page.locator('.qv-no-data')).toBeVisible()
    await refused(page, '請選擇商品')
  }
  expect(sent).toEqual([])

  await addFault(page, { path: 'listForOrder', kind: 'lost' })
  await page.goto(buyNow(MUG))
  await expect(button(page, '重試')).toBeVisible()
  await refused(page, '正在計算價格')
})

test('goods that have gone leave the order, and the others are bought for the sum shown', async ({ page }) => {
  await openAsApp(page, await pressButton(page, 'mall.confirmCart'))
  await expect(bar(page)).toContainText(/共6件.*285\.00/)
  await pressButton(page, 'mall.withdraw')
  await page.getByRole('group', { name: '蛋卷' }).getByRole('button', { name: '+' }).click()
  await expect(toast(page)).toContainText('當前商品已過期')
  await expect(groups(page)).toHaveCount(1)
  await expect(bar(page)).toContainText(/共3件.*65\.00/)
  await nameConsignee(page)
  await button(page, '立即購買').click()
  await onTop(page, CASHIER)
})

test('a new price refuses the order once, and the next tap pays it', async ({ page }) => {
  await openAsApp(page, buyNow(EGG_ROLLS).slice(2))
  await nameConsignee(page)
  await button(page, '+').click()
  await expect(bar(page)).toContainText(/共3件.*85\.00/)
  await pressButton(page, 'mall.raisePrices')
  await refused(page, '訂單金額有誤')
  await expect(bar(page)).toContainText(/共3件.*100\.00/)
  expect(await orders(page)).toEqual([])
  await button(page, '立即購買').click()
  await onTop(page, CASHIER)
  expect(await orders(page)).toEqual([expect.stringMatching(/MOP 100\.00 · store 52 for 黃美玲/)])
})

test('after a refused pick-up the goods can still be mailed to the first address', async ({ page }) => {
  await addFault(page, { path: 'ReceiveAddress/list', ...BUSY, times: 1 })
  await openAsApp(page, buyNow(EGG_ROLLS).slice(2))
  await nameConsignee(page)
  await pressButton(page, 'mall.raisePrices')
  await refused(page, '訂單金額有誤')
  await page.getByRole('radio', { name: '郵寄' }).click()
  await expect(page.locator('.buy-address')).toContainText('新馬路')
})

test('a reload and a refused order keep the coupon that was chosen by hand, and a new quantity brings the best one', async ({
  page,
}) => {
  await page.goto(buyNow({ ...MUG, quantity: 4 }))
  await expect(bar(page)).toContainText('295.00')
  await button(page, /^優惠券/).click()
  await page.getByRole('radio', { name: '全平台通用券' }).click()
  await confirm(page)
  await expect(bar(page)).toContainText(/共4件.*315\.00/)
  await page.reload()
  await expect(bar(page)).toContainText(/共4件.*315\.00/)
  await addFault(page, { path: 'submitOrder', kind: 'reply', times: 1 })
  const renewed = page.waitForResponse(/listForOrder/)
  await refused(page, '系統繁忙')
  await renewed
  await expect(page.locator('.buy-bar .refused')).toHaveCount(0)
  await expect(bar(page)).toContainText(/共4件.*315\.00/)
  await button(page, '+').click()
  await expect(bar(page)).toContainText(/共5件.*352\.00/)
})

test('what a phone without a network can’t have sent is no order that may be placed', async ({ page }) => {
  await page.goto(buyNow(FOR_POINTS, 'point'))
  await nameConsignee(page)
  await steerPhone(page, { online: false })
  await button(page, '立即兌換').click()
  await expect(toast(page)).toContainText('網絡')
  await expect(button(page, '查看訂單')).toHaveCount(0)
  await steerPhone(page, { online: true })
  await button(page, '立即兌換').click()
  await onTop(page, '/pages/webview/webview')
})

test('a redemption with nothing to pay ends on the member site, one with postage at the cashier', async ({ page }) => {
  // A link can name a driver app although there is none around the pages.
  await page.goto(`/#${CASHIER}?channelId=driverQvs&orderType=SHOP&orderId=1`)
  await onTop(page, CASHIER)
  await page.goto(buyNow(FOR_POINTS, 'point'))
  await nameConsignee(page)
  await button(page, '立即兌換').click()
  await onTop(page, '/pages/webview/webview')
  expect(decodeURIComponent(queryOf(page).url!)).toMatch(/shopMall\/success\?id=\d+&orderType=shop&appTitle=兌換成功$/)

  await page.goto(buyNow(FOR_POINTS, 'point'))
  await page.getByRole('radio', { name: '郵寄' }).click()
  await chooseAddress(page, '情侶南路')
  await expect(bar(page)).toContainText(/500 積分\s*\+MOP 10/)
  await button(page, '立即兌換').click()
  await onTop(page, CASHIER)
  expect(queryOf(page)).toMatchObject({ orderType: 'SHOP', orderSubType: 'POINTS', prevType: 'create' })
  await expect(page.getByText(/^10(\.00)?$/)).toBeVisible()
})

for (const [surroundings, host] of [
  ['the driver app', 'localhost'],
  ['a frame of the driver app’s web page', 'operator.localhost'],
])
  test(`in ${surroundings} a further tap only hands the same redemption over again`, async ({ page, baseURL }) => {
    const product = '/pagesMall/pages/product/detail?id=452&pType=point'
    await page.goto(
      `http://${host}:${new URL(baseURL!).port}/sandbox/driver-app?${new URLSearchParams({ page: product })}`,
    )
    const app = page.frameLocator('iframe')
    const redeem = () => app.getByRole('button', { name: '立即兌換' }).last().click()
    const links = page.locator('#messages li', { hasText: 'openAppUrl' })
    await redeem()
    await app.getByRole('dialog').locator('.qv-main-button').click()
    await expect(app.locator('.buy-address')).toBeVisible()
    await expect(app.locator('.buy-bar .refused')).toHaveCount(0)
    await redeem()
    await expect(links).toHaveCount(1)
    await redeem()
    await expect(links).toHaveCount(2)
    await expect(links.first()).toContainText(
      /quvano:\/\/pages\/order\/paymentOrder\?orderType=SHOP&orderSubType=POINTS&orderId=\d+&prevType=create&channelId=driver\w+&tCode=/,
    )
    expect(await orders(page)).toHaveLength(1)
  })
