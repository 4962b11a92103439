import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { answerPhone, tellPhone } from './phone'
import { sourceServer } from './ports'
import {
  addFault,
  callsTo,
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
import { button, heading, onTop, queryOf, settledBox, tapTwice, toast } from './screen'

const DETAIL = '/pagesMall/pages/order/detail'
const TAB = '/#/pages/order/index?type=SHOP'
const [HOUR, DAY] = [3_600_000, 86_400_000]

const top = (page: Page) => page.locator('.page-frame:visible').last()
const state = (page: Page) => top(page).locator('.parcel-state')
const cards = (page: Page) => top(page).getByRole('article')
const fact = (page: Page, label: string) => top(page).locator('.order-fact', { hasText: label }).getByRole('definition')
const inSheet = (page: Page, name: string) => page.getByRole('dialog').getByRole('button', { name, exact: true })
const qrCode = (page: Page) => top(page).locator('.qv-qrcode')
const back = (page: Page) => tellPhone(page, { back: true })

async function open(page: Page, sample: string, fields: object = {}) {
  await page.goto(`/#${await pressButton(page, `mallOrder.${sample}`, fields)}`)
  await expect(heading(page, '訂單信息')).toBeVisible()
}

/** The passenger looks into another app and comes back. */
async function lookAgain(page: Page) {
  await tellPhone(page, { background: true })
  await tellPhone(page, { foreground: true })
}

test.beforeEach(({ page }) => signIn(page))

test('a batch is paid together, shipped and received, and its rows follow', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await pressButton(page, 'mallOrder.batch')
  await page.goto(TAB)
  await expect(cards(page)).toHaveText([/海風生活百貨待支付/, /濠江茶室待支付.*應付\s+MOP 77\.00/])
  await button(page, '立即支付').first().click()
  await expect(top(page).locator('.title-bar')).toHaveAttribute('style', /#FFD102/)
  await expect(top(page).locator('.qv-foot-bar')).toContainText(
    /共1件，\s*應付\s+MOP 75\.5\s*共減 MOP 4\.50.*剩餘 00:1[12]:\d\d/,
  )
  await expect(button(page, '退款')).toBeHidden()

  await button(page, /繼續付款/).click()
  await expect(page.getByRole('dialog').getByRole('listitem')).toHaveText([
    /濠江茶室.*MOP 77/,
    /海風生活百貨.*MOP 75\.5/,
  ])
  await inSheet(page, '付款').click()
  await expect(top(page)).toContainText('152.50')
  await button(page, '確認支付').click()
  await answerPhone(page, 'done')
  await page.locator('.paid-view > .qv-main-button').click()
  await expect(heading(page, '恭喜獲得')).toBeVisible()
  await inSheet(page, '關閉').click()
  await expect(state(page)).toHaveText(/買家已付款\s*等待賣家發貨/)
  await expect(top(page).locator('.title-bar')).toHaveText('訂單詳情')

  const wins = callsTo(page, /listForNotify/)
  await pressButton(page, 'mallOrder.ship')
  await lookAgain(page)
  await expect(state(page)).toHaveText(/待收貨\s*剩餘 (10天00小時00|09天23小時59)分鐘 自動確認收貨/)
  await button(page, '複製').first().click()
  await expect.poll(() => page.evaluate(() => navigator.clipboard.readText())).toMatch(/^HK\d+MO$/)

  const receipts = callsTo(page, /confirmReceipt/)
  await button(page, '確認收貨').click()
  await tapTwice(inSheet(page, '確定'))
  await expect(state(page)).toHaveText('交易成功')
  await button(page, /^實付/).click()
  await expect(fact(page, '優惠券')).toHaveText('-MOP 4.50')
  await back(page)
  await expect(cards(page)).toHaveText([/海風生活百貨已完成.*再買一單/, /濠江茶室待發貨.*實付/])
  expect([receipts.length, wins.length]).toEqual([1, 0])
})

test('a pick-up shows its code only while it waits at the store, and a late answer doesn’t bring it back', async ({
  page,
}) => {
  await pressButton(page, 'mallOrder.paid', { pickup: true })
  await page.goto(TAB)
  await cards(page).click()
  await expect(state(page)).toContainText('等待商家備貨')
  await expect(qrCode(page)).toBeHidden()

  await pressButton(page, 'mallOrder.stockUp')
  await lookAgain(page)
  await expect(qrCode(page)).toBeVisible()
  await expect(top(page)).toContainText(/門店備註: .*提貨碼：\d{4}/)

  let arrive = () => {}
  const isAnswered = new Promise<void>((answered) =>
    page.route(
      '**/saleOrder/getInfo/*',
      async (route) => {
        const response = await route.fetch()
        arrive = () => void route.fulfill({ response })
        answered()
      },
      { times: 1 },
    ),
  )
  await lookAgain(page)
  await isAnswered
  await pressButton(page, 'mallOrder.handOver')
  await lookAgain(page)
  await expect(state(page)).toContainText('已提貨')
  const late = page.waitForEvent('requestfinished', (request) => request.url().includes('getInfo'))
  arrive()
  await late
  await button(page, '確認收貨').click()
  await inSheet(page, '關閉').click()
  await expect(qrCode(page)).toBeHidden()
  await back(page)
  await expect(cards(page)).toHaveText(/濠江茶室自提待收貨/)
})

test('a browser that darkens pages leaves the code of a pick-up as scanners need it', async ({ page }) => {
  await pressButton(page, 'mallOrder.paid', { pickup: true })
  await pressButton(page, 'mallOrder.stockUp')
  await page.goto(TAB)
  await cards(page).click()
  const { x, y, width, height } = await settledBox(qrCode(page))
  const clip = { x: x - 14, y: y - 14, width: width + 28, height: height + 28 }
  const [wholePage, code] = [await page.screenshot(), await page.screenshot({ clip })]
  await page.emulateMedia({ colorScheme: 'dark' })
  const browser = await page.context().newCDPSession(page)
  await browser.send('Emulation.setAutoDarkModeOverride', { enabled: true })
  await expect.poll(async () => wholePage.equals(await page.screenshot())).toBe(false)
  expect(code.equals(await page.screenshot({ clip }))).toBe(true)
})

test('cancelling needs a reason, keeps it through a failure, and is sent once', async ({ page }) => {
  await open(page, 'batch')
  await button(page, '取消').click()
  await inSheet(page, '確認取消').click()
  await expect(toast(page)).toContainText('取消原因')
  await page.getByRole('radio', { name: '其他', exact: true }).click()
  await addFault(page, { path: 'orderCancel', kind: 'reply', reply: { code: 500, msg: '系統繁忙' }, times: 1 })
  await inSheet(page, '確認取消').click()
  await expect(toast(page)).toHaveText('系統繁忙')
  await expect(page.getByRole('radio', { name: '其他', exact: true })).toBeChecked()

  const sent = callsTo(page, /orderCancel/)
  const release = await holdCalls(page, 'saleOrder/getInfo')
  await tapTwice(inSheet(page, '確認取消'))
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(state(page)).toHaveText(/已取消\s*其他/)
  release()
  await expect(top(page).locator('.qv-foot-bar')).toBeHidden()
  expect(sent).toHaveLength(1)
  expect(await listed(page, 'mallOrder.orders')).toEqual(Array(2).fill(expect.stringContaining('state 90 · 其他')))
})

test('a batch that has run out of time asks for no money, in the tab or on its page', async ({ page }) => {
  await pressButton(page, 'mallOrder.batch')
  await page.goto(TAB)
  await expect(button(page, '立即支付')).toHaveCount(2)
  await setClock(page, { jump: HOUR })
  await button(page, '立即支付').first().click()
  await expect(state(page)).toContainText('已取消')
  await back(page)
  await expect(cards(page)).toHaveText([/已取消.*再買一單/, /已取消.*再買一單/])

  await open(page, 'batch')
  await setClock(page, { jump: HOUR })
  await button(page, /繼續付款/).click()
  await expect(state(page)).toContainText('已取消')
  await expect(page.getByRole('dialog')).toBeHidden()
})

test('a receipt whose answer is lost shows as received', async ({ page }) => {
  await open(page, 'shipped')
  await addFault(page, { path: 'confirmReceipt', kind: 'lost' })
  await button(page, '確認收貨').click()
  await inSheet(page, '確定').click()
  await expect(state(page)).toHaveText('交易成功')
  await expect(page.getByRole('dialog')).toBeHidden()
})

test('an unpaid order changes its address, and its store', async ({ page }) => {
  await open(page, 'unpaid')
  await button(page, '修改地址').click()
  await top(page)
    .getByRole('textbox', { name: /詳細地址/ })
    .fill('水坑尾街 78 號')
  await top(page).locator('.qv-main-button').click()
  await onTop(page, DETAIL)
  await expect(top(page)).toContainText('大堂區 水坑尾街 78 號')

  await open(page, 'unpaid', { pickup: true })
  await button(page, '修改自提點').click()
  await page.getByRole('radio', { name: /新馬路店/ }).click()
  await top(page).locator('.qv-main-button').click()
  await onTop(page, DETAIL)
  await expect(top(page)).toContainText('濠江茶室（新馬路店）')
  await button(page, /繼續付款/).click()
  await onTop(page, '/pages/order/paymentOrder')
  expect(queryOf(page).orderInfo).toMatch(/^{"batchId":\d+}$/)
})

test('chooses goods for after-sale while the window is open, and leads to a snapshot', async ({ page }) => {
  await open(page, 'received')
  await button(page, '退款').last().click()
  const [first, second] = [page.getByRole('checkbox').first(), page.getByRole('checkbox').last()]
  await second.click()
  await inSheet(page, '下一步').click()
  await expect(toast(page)).toHaveText('請選擇申請售後的商品')
  await second.click()
  await first.click()
  await inSheet(page, '退貨退款').click()
  await inSheet(page, '下一步').click()
  await onTop(page, '/pagesMall/pages/afterSale/apply')
  const { afterSaleGoods, afterSaleType, orderId } = queryOf(page)
  expect([afterSaleGoods, afterSaleType]).toEqual([expect.stringMatching(/^\d+,\d+$/), '2'])

  await setConfig(page, { 'shop.after.prohibit': '1' })
  await back(page)
  await onTop(page, DETAIL)
  await expect(button(page, '退款')).toHaveCount(0)

  await button(page, /^交易快照/).click()
  await expect(top(page).locator('.goods-line').last()).toContainText('券後 MOP 27.50 MOP30.00')
  await button(page, '交易快照').last().click()
  await onTop(page, '/pagesMall/pages/product/detail')
  expect(queryOf(page)).toEqual({ pType: 'snapshot', id: '402', orderId, specId: afterSaleGoods!.split(',')[0] })
})

test('a points order is paid at its own cashier, and redeemed again only while points are offered', async ({
  page,
}) => {
  await pressButton(page, 'mallOrder.points')
  await pressButton(page, 'mallOrder.received', { points: 'only', age: DAY })
  await setSwitch(page, 'membership.cards', 'the level')
  await page.goto(TAB)
  await expect(cards(page)).toHaveText([
    /實付\s+500 積分\s*\+MOP 12\.50\s*立即支付/,
    /積分兌換\s*實付\s+500 積分\s*再買一單/,
  ])
  await button(page, '再買一單').click()
  await expect(toast(page)).toContainText('積分兌換')

  await setSwitch(page, 'membership.cards', 'level and points')
  const rules = page.waitForResponse(/pointsBasicConfig/)
  await page.goto('about:blank')
  await page.goto(TAB)
  await rules
  await button(page, '再買一單').click()
  await expect(page).toHaveURL(/product\/detail\?id=451&pType=point$/)
  await back(page)

  await button(page, '立即支付').click()
  await expect(heading(page, '價格明細')).toBeVisible()
  await expect(button(page, /^交易快照/)).toBeHidden()
  await button(page, /繼續付款/).click()
  await expect(page).toHaveURL(/paymentOrder\?orderType=SHOP&orderSubType=POINTS&orderId=\d+$/)
})

test('a request’s card counts down to the return, and learns what the seller has paid back', async ({ page }) => {
  await pressButton(page, 'afterSale.toPost')
  await pressButton(page, 'afterSale.refunding')
  await page.goto(`${TAB}&searchStatus=AFTER`)
  const [refund, goodsBack] = [cards(page).filter({ hasText: '共退款' }), cards(page).filter({ hasText: '退貨退款' })]
  await expect(goodsBack).toContainText(/退款\s+MOP 68\.00\s*待退回商品\s*剩餘 \d\d天\d\d時\d\d分/)
  await expect(refund).toContainText(/共退款\s+MOP 133\.00\s*待賣家處理/)

  await pressButton(page, 'afterSale.approveHalf')
  await refund.click()
  await expect(top(page)).toContainText('66.50')
  await back(page)
  await expect(refund).toContainText(/共退款\s+MOP 66\.50\s*售後完成/)
})

test('a lost order is tried again', async ({ page }) => {
  await addFault(page, { path: 'saleOrder/getInfo', kind: 'status' })
  await page.goto(`/#${await pressButton(page, 'mallOrder.cancelled')}`)
  const again = top(page).locator('.qv-load button')
  await expect(again).toBeVisible()
  await clearFaults(page)
  await again.click()
  await expect(state(page)).toHaveText(/已取消\s*不想買了/)
})

test('in the driver app the page signs the driver in and hands its title over', async ({ page }) => {
  await page.request.post('/sandbox/sign-in', { data: { phone: '66990001', phoneAreaCode: '00853' } })
  const address = await pressButton(page, 'mallOrder.unpaid')
  await page.goto(`/sandbox/driver-app?page=${encodeURIComponent(address)}`)
  await expect(page.frameLocator('iframe').getByRole('heading', { name: '價格明細' })).toBeVisible()
  await expect(page.locator('#messages')).toContainText('{"action":"QVSUpdateTitle","params":{"title":"繼續付款"}}')
})

// No screen sends this event. The test sends it through the app's sources.
test.describe(() => {
  test.use({ baseURL: sourceServer })

  test('the tab’s window shows orders that are paid together', async ({ page }) => {
    await page.goto(TAB)
    await expect(page.getByRole('tab', { name: '商城' })).toBeVisible()
    const order = {
      batchId: 7,
      businessName: '濠江茶室',
      orderAmount: 30,
      materialSaleOrderGoodsList: [{ quantity: '3' }],
    }
    await page.evaluate(
      async ([modules, payOrderList]) => {
        const [{ popupWindow }, { emitAppEvent }] = await Promise.all(modules.map((path) => import(path)))
        await popupWindow('orderPopup').show()
        emitAppEvent('showOrderTypePopup', { popupType: 'PayTogether', payOrderList })
      },
      [
        ['/src/shell/windows.ts', '/src/shell/events.ts'],
        [
          { ...order, id: 5 },
          { ...order, id: 6 },
        ],
      ] as const,
    )
    await expect(page.getByRole('dialog').getByRole('listitem').first()).toContainText('（共3件）')
    await inSheet(page, '付款').click()
    await onTop(page, '/pages/order/paymentOrder')
    expect(queryOf(page)).toEqual({ orderType: 'SHOP', orderId: '5', orderInfo: '{"batchId":7}' })
  })
})
