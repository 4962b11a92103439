import type { Page } from '@playwright/test'
import type { LiveryOrder } from '../src/common/api/taxi'
import { signIn } from './passenger'
import { answerPhone, swipe, tellPhone } from './phone'
import {
  addFault,
  callsTo,
  changeAnswer,
  clearFaults,
  expect,
  holdCalls,
  listed,
  pressButton,
  setConfig,
  setSwitch,
  test,
} from './sandbox'
import { button, heading, tapTwice, toast } from './screen'

const radio = (page: Page, name: string) => page.getByRole('radio', { name })
const toPay = (page: Page) => page.locator('.unpaid-amount')
const couponLine = (page: Page) => button(page, /^優惠券/)
const payButton = (page: Page) => button(page, /^去支付/)
const refusal = { kind: 'reply', reply: { code: 500, msg: '系統繁忙' }, times: 1 } as const

test.beforeEach(async ({ page }) => {
  await signIn(page)
  await setSwitch(page, 'ride.pace', 'only step by step')
  await setConfig(page, { goToPassengerTime: 1, goToDestTime: 1 })
})

/** Waits until the page has its order or its rides, so that the app's start doesn't use up a step's time. */
async function open(page: Page, name: string, sample?: object) {
  await page.goto(`/#${await pressButton(page, `ride.${name}`, sample)}`)
  await page.locator('.ride-sheet, .drag-sheet, .itinerary-item').first().waitFor()
}

test('a ride ends, is paid once with a coupon, brings a coupon and is rated', async ({ page }) => {
  test.setTimeout(90_000)
  await pressButton(page, 'payment.coupons')
  await open(page, 'riding')
  await expect(heading(page, '前往目的地')).toBeVisible()
  await pressButton(page, 'ride.next')
  await expect(couponLine(page)).toContainText('-MOP 5.00', { timeout: 15_000 })
  await expect(payButton(page)).toContainText('支付優惠')
  const left = Number((await toPay(page).locator('b').textContent())!)
  await expect(page.locator('.unpaid-fees')).toContainText(`MOP ${(left + 5).toFixed(2)}`)

  await tapTwice(payButton(page))
  await expect(radio(page, '中國銀行')).toBeChecked()
  await expect(page.locator('.cashier')).toHaveCount(1)
  await button(page, '確認支付').click()
  await answerPhone(page, 'done')
  await expect(heading(page, '支付成功')).toBeVisible({ timeout: 15_000 })
  const paid = (left - 5).toFixed(2)
  expect(await listed(page, 'payment.payments')).toEqual([expect.stringMatching(/order coupon -5 · payment coupon -5/)])

  const announcements = callsTo(page, /listForNotify/)
  await button(page, '返回').click()
  const won = page.getByRole('dialog', { name: '恭喜獲得優惠券' })
  await expect(won).toContainText('下一程優惠券')
  await won.getByRole('button', { name: '關閉' }).click()
  await button(page, new RegExp(`^MOP ${paid}`)).click()
  await expect(page.locator('.paid-breakdown')).toHaveText(new RegExp(`MOP ${(left + 5).toFixed(2)}優惠券-MOP 10.00`))
  await button(page, new RegExp(`^MOP ${paid}`)).click()

  const rating = page.getByRole('dialog', { name: '匿名評價' })
  await button(page, '不滿意').click()
  await button(page, '態度欠佳').click()
  await rating.getByRole('textbox').fill('好'.repeat(60))
  await rating.getByRole('button', { name: '關閉' }).click()
  await button(page, '非常滿意').click()
  await button(page, '車廂整潔').click()
  await button(page, '駕駛平穩').click()
  await addFault(page, { path: 'evaluation/submit', ...refusal })
  await button(page, '匿名評價').click()
  await expect(page.getByText('系統繁忙')).toBeVisible()
  const ratings = callsTo(page, /evaluation\/submit/)
  await tapTwice(button(page, '匿名評價'))
  await expect(page.getByText('評價已提交')).toBeVisible()
  expect(await listed(page, 'ride.ratings')).toEqual([`level 1 · 車廂整潔,駕駛平穩 · ${'好'.repeat(50)}`])

  await button(page, '查看評價').click()
  await expect(rating.getByRole('listitem')).toHaveText(['車廂整潔', '駕駛平穩'])
  await expect(rating).toContainText(`“${'好'.repeat(50)}”`)
  expect([ratings.length, announcements.length]).toEqual([1, 1])
})

test('the chosen coupon survives the cashier, can be dropped, and goes when it no longer fits', async ({ page }) => {
  test.setTimeout(60_000)
  await open(page, 'unpaid', { fare: 58.5 })
  await expect(toPay(page)).toHaveText('MOP 48.50')
  await expect(payButton(page)).toHaveText('去支付')
  await payButton(page).click()
  await expect(page.locator('.pay-amount')).toHaveText('MOP 48.50')
  await tellPhone(page, { back: true })

  await couponLine(page).click()
  await expect(radio(page, '雨天出行券')).toBeChecked()
  await page.getByText('每張訂單限用一張').last().click()
  await expect(page.getByText('已選1張，可減MOP 10.00')).toBeVisible()
  await button(page, '10張不可用優惠券').click()
  await expect(page.getByText('距使用門檻還差 MOP441.5')).toBeVisible()
  await radio(page, '全平台通用券').click()
  await tellPhone(page, { back: true })
  await expect(toPay(page)).toHaveText('MOP 48.50')

  await couponLine(page).click()
  await radio(page, '全平台通用券').click()
  await tapTwice(button(page, '確認'))
  await expect(toPay(page)).toHaveText('MOP 53.50')
  await page.reload()
  await expect(toPay(page)).toHaveText('MOP 53.50')

  await couponLine(page).click()
  await radio(page, '全平台通用券').click()
  await expect(page.getByText('未選優惠券')).toBeVisible()
  await button(page, '確認').click()
  await expect(toPay(page)).toHaveText('MOP 58.50')
  await page.reload()
  await expect(toPay(page)).toHaveText('MOP 58.50')
  await expect(couponLine(page)).toContainText('2張可用')

  await couponLine(page).click()
  await radio(page, '雨天出行券').click()
  await addFault(page, { path: 'listForOrder', ...refusal })
  await swipe(page, [200, 300], 200)
  await expect(page.getByText('系統繁忙')).toBeVisible()
  await expect(page.locator('.pull-indicator')).toHaveCount(0)
  await expect(radio(page, '雨天出行券')).toBeChecked()
  await setSwitch(page, 'coupons.forOrder', 'none')
  await swipe(page, [200, 300], 200)
  await expect(page.getByText('暫無優惠券')).toBeVisible()
  await button(page, '確認').click()
  await expect(couponLine(page)).toContainText('2張可用')
  await expect(toPay(page)).toHaveText('MOP 58.50')
})

test('a ride can be paid when its coupons fail to load', async ({ page }) => {
  await addFault(page, { path: 'listForOrder', kind: 'lost' })
  await addFault(page, { path: 'listForPay', kind: 'lost', times: 1 })
  await open(page, 'unpaid', { fare: 20 })
  await expect(couponLine(page)).toHaveText('優惠券')
  await couponLine(page).click()
  await expect(toast(page)).toContainText('系統錯誤')
  await payButton(page).click()
  await expect(page.locator('.pay-amount')).toHaveText('MOP 20.00')
})

test('no coupon is announced on a page that an order row has opened', async ({ page }) => {
  const announcements = callsTo(page, /listForNotify/)
  await page.goto(`/#${await pressButton(page, 'ride.unpaid')}&isShowCouponModel=1`)
  await payButton(page).click()
  await expect(radio(page, '中國銀行')).toBeChecked()
  await button(page, '確認支付').click()
  await answerPhone(page, 'done')
  await expect(heading(page, '支付成功')).toBeVisible({ timeout: 15_000 })
  await button(page, '返回').click()
  await button(page, '一般般').click()
  await expect(button(page, '繞了一點路')).toBeVisible()
  expect(announcements).toEqual([])
})

test('the finished sheet follows finger and mouse, and a drag presses nothing', async ({ page }) => {
  await open(page, 'paid')
  const sheet = page.locator('.drag-sheet')
  await button(page, '一般般').hover()
  const face = (await button(page, '一般般').boundingBox())!
  const [x, y] = [face.x + face.width / 2, Math.round(face.y + face.height / 2)]
  await swipe(page, [x, y], -30)
  await expect(sheet).toHaveCSS('height', '352px')
  await swipe(page, [x, y], -31)
  await expect(sheet).toHaveCSS('height', '602px')

  await page.mouse.move(x, y - 250)
  await page.mouse.down()
  await page.mouse.move(x, y - 150, { steps: 10 })
  await expect(sheet).toHaveCSS('height', '502px')
  await page.mouse.up()
  await expect(sheet).toHaveCSS('height', '352px')
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('a reassigned trip is shared with its new car; the friend can only watch', async ({ page }) => {
  test.setTimeout(90_000)
  const plate = page.locator('.driver-card-plate strong')
  await open(page, 'coming')
  const firstPlate = (await plate.textContent())!
  await pressButton(page, 'ride.reassign')
  await expect(plate).not.toHaveText(firstPlate, { timeout: 15_000 })
  const newPlate = (await plate.textContent())!

  const card = page.locator('stand-in-phone dialog p')
  await button(page, '行程分享').click()
  await button(page, '分享給微信好友').click()
  await answerPhone(page, 'cancel')
  await button(page, '行程分享').click()
  await button(page, '分享給微信好友').click()
  await expect(card).toContainText(`【${newPlate}】`)
  const [, info] = (await card.textContent())!.split('?info=')
  expect(await listed(page, 'account.shares')).toEqual([])
  await answerPhone(page, 'send')
  await expect.poll(() => listed(page, 'account.shares')).toEqual([expect.stringMatching(/^CALL C\d+$/)])
  expect(JSON.parse(info!)).toMatchObject({ liveryId: 3002, id: 3002, telecallOrderNo: 'D3002', isShare: true })

  await page.evaluate(() => ['token', 'userInfo'].forEach((key) => localStorage.removeItem(`quvano:${key}`)))
  await page.goto('about:blank')
  const privateCalls = callsTo(page, /listForOrder|listForPay|unreadInfo/)
  await page.goto(`/#/pages/order/call/callDetails?info=${info}`)
  await expect(plate).toHaveText(newPlate)
  await expect(button(page, '取消訂單')).toHaveCount(0)
  for (let step = 0; step < 4; step++) await pressButton(page, 'ride.next')
  await expect(heading(page, '行程已順利結束')).toBeVisible({ timeout: 15_000 })
  await expect(page.locator('.ride-sheet').getByRole('button')).toHaveCount(0)
  expect(privateCalls).toEqual([])
})

test("the driver's message shows, and nobody asks for it while the chat is closed", async ({ page }) => {
  await open(page, 'coming')
  await expect(page.getByText('點擊這裡，給司機發消息~')).toBeVisible()
  await pressButton(page, 'chat.driverWrites')
  await expect(button(page, /前面有點塞車.*回復/)).toBeVisible({ timeout: 15_000 })

  await setSwitch(page, 'ride.chat', 'closed')
  await page.evaluate(() => localStorage.removeItem('quvano:quvano_appConfig'))
  const address = page.url()
  await page.goto('about:blank')
  const questions = callsTo(page, /unreadInfo/)
  await page.goto(address)
  await expect(page.locator('.ride-sheet .qv-banner')).toHaveCount(2)
  expect(questions).toEqual([])
})

test('the phone button says so if the driver has no phone number', async ({ page }) => {
  await changeAnswer<LiveryOrder>(page, 'livery/order/', ({ liveryInfo }) => delete liveryInfo.driverPhone)
  await open(page, 'coming')
  await button(page, '聯系司機').click()
  await expect(toast(page)).toHaveText('暫無司機聯繫方式')
})

test('a booking hides its plate until the dispatch names the car', async ({ page }) => {
  await setConfig(page, { 'livery.reservation.show.minute': '45' })
  await addFault(page, { path: 'livery.reservation.show.minute', kind: 'lost', times: 1 })
  await addFault(page, { path: 'scheduleOrderSearch', kind: 'reply', reply: { code: 200, data: { status: 1 } } })
  await open(page, 'linedUp')
  await expect(page.locator('.booked-car')).toContainText(/出發前45分鐘展示車輛信息\s*\*{6}/)
  await clearFaults(page)
  await expect(page.locator('.booked-car')).toContainText('MX-47-82', { timeout: 15_000 })

  await button(page, '取消訂單').click()
  await radio(page, '地址填錯了').click()
  await button(page, '提交').click()
  await expect(page).toHaveURL(/pages\/travel\/index/)
  expect(await listed(page, 'ride.orders')).toEqual([expect.stringMatching(/155 cancelled · 地址填錯了$/)])
})

test('a ride is cancelled in own words when the reasons fail, and a refusal keeps them', async ({ page }) => {
  const address = await pressButton(page, 'ride.coming')
  await addFault(page, { path: 'dataList', kind: 'lost' })
  await page.goto('/#/pages/order/call/cancellationOrder?id=3001')
  await button(page, '提交').click()
  await expect(page.getByText('至少選擇壹個取消原因')).toBeVisible()
  await radio(page, '其他').click()
  await button(page, '提交').click()
  await expect(page.locator('.toast')).toHaveText('請輸入取消原因')
  await page.getByRole('textbox').fill('雨停了')
  await addFault(page, { path: 'order/cancel', ...refusal })
  await button(page, '提交').click()
  await expect(page.getByText('系統繁忙')).toBeVisible()
  await button(page, '提交').click()
  await expect(page).toHaveURL(/pages\/travel\/index/)

  await page.goto('about:blank')
  await page.goto(`/#${address}`)
  await expect(page.getByText('取消原因：雨停了')).toBeVisible()
  await button(page, '重新叫車').click()
  await expect(page).toHaveURL(/pages\/travel\/index/)
})

test('a cancellation whose answer is lost still ends, and a reassignment does not pass for one', async ({ page }) => {
  await pressButton(page, 'ride.coming')
  await pressButton(page, 'ride.reassign')
  await page.goto('/#/pages/order/call/cancellationOrder?id=3001')
  await radio(page, '地址填錯了').click()
  // The dispatch doesn't know where the ride goes on.
  await addFault(page, { path: 'orderStatusSearch', kind: 'reply', reply: { code: 200, data: null }, times: 1 })
  await button(page, '提交').click()
  await expect(page.getByText('MW-15-63', { exact: true })).toBeVisible()

  await page.goto('about:blank')
  await page.goto('/#/pages/order/call/cancellationOrder?id=3002')
  await radio(page, '地址填錯了').click()
  await addFault(page, { path: 'order/cancel', kind: 'lost', times: 1 })
  await button(page, '提交').click()
  await expect(page).toHaveURL(/pages\/travel\/index/)
})

test('the reasons come together, also when they are slow', async ({ page }) => {
  await pressButton(page, 'ride.coming')
  const release = await holdCalls(page, 'dataList')
  const asked = page.waitForRequest(/dataList/)
  await page.goto('/#/pages/order/call/cancellationOrder?id=3001')
  await asked
  await expect(page.getByText('正在加載')).toBeVisible()
  await expect(page.getByRole('radio')).toHaveCount(0)
  release()
  await expect(page.getByRole('radio').nth(3)).toBeVisible()
})

test('who cancels what the office has cancelled is led to the ride', async ({ page }) => {
  await page.goto(`/#${await pressButton(page, 'ride.coming')}`)
  await button(page, '取消訂單').click()
  await page.getByRole('dialog').getByRole('button', { name: '取消訂單' }).click()
  await radio(page, '地址填錯了').click()
  const address = page.url()
  await pressButton(page, 'ride.end')
  await button(page, '提交').click()
  await expect(page.getByText('取消原因：客服取消')).toBeVisible()
  expect(await page.evaluate(() => history.state.stack.length)).toBe(1)

  await page.goto('about:blank')
  await page.goto(address)
  await radio(page, '地址填錯了').click()
  await button(page, '提交').click()
  await expect(page.getByText('取消原因：客服取消')).toBeVisible()
})

for (const [what, sample, story] of [
  ['a booking fails', 'booking', 'full'],
  ['a search ends without a car', 'searching', 'noReply'],
] as const)
  test(`when ${what} while the passenger chooses a reason to cancel, the reasons give way`, async ({ page }) => {
    await pressButton(page, `ride.${sample}`, { story })
    await page.goto('/#/pages/order/call/cancellationOrder?id=3001')
    await radio(page, '地址填錯了').click()
    await pressButton(page, 'ride.next')
    await button(page, '提交').click()
    await expect(page).toHaveURL(/callDetails/)
  })

test('a receipt keeps its ticks over a failed page, and its address over a refusal', async ({ page }) => {
  await open(page, 'receipts')
  const rides = page.locator('.itinerary-list').getByRole('checkbox')
  const all = page.getByRole('checkbox', { name: '全選' })
  await expect(rides).toHaveCount(20)
  await rides.nth(0).click()
  await rides.nth(2).click()
  await expect(page.locator('.itinerary-total')).toHaveText('MOP 77.5')
  await all.click()

  await addFault(page, { path: 'order/list', ...refusal })
  await page.locator('.qv-load-more').scrollIntoViewIfNeeded()
  await expect(page.getByText('系統繁忙')).toBeVisible()
  // A newly paid ride moves the twentieth row onto the second page.
  await pressButton(page, 'ride.paid')
  await button(page, '加載更多').dispatchEvent('click')
  await expect(rides).toHaveCount(25)
  await expect(all).not.toBeChecked()

  await button(page, '下一步(20)').click()
  await expect(page.getByRole('textbox')).toBeFocused()
  await page.keyboard.type('mei@example')
  await button(page, '確認發送').click()
  await expect(page.getByText('郵箱格式不正確')).toBeVisible()
  await page.getByRole('textbox').press('End')
  await page.keyboard.type('.com')
  await tapTwice(button(page, '確認發送'))
  await expect(page.getByText('提交成功，請及時查收郵件')).toBeVisible()
  expect(await listed(page, 'ride.receipts')).toEqual([expect.stringMatching(/^mei@example.com · 20 rides/)])

  await page.getByRole('tab', { name: '普通的士' }).click()
  await expect(page.locator('.itinerary iframe')).toHaveAttribute('src', /itinerarys\?channelId=quvano.*token=/)
  await page.getByRole('tab', { name: '電召的士' }).click()
  await expect(rides).toHaveCount(20)
  await expect(button(page, '下一步')).toBeDisabled()
})

test('the test map moves its marker until that is removed', async ({ page }) => {
  await page.clock.install()
  await page.goto('/#/pages/mapTest')
  const callouts = page.locator('.map-test-callout')
  await button(page, '开始计时').click()
  await expect(callouts.first()).toHaveText('1-150rpx测试中')
  await button(page, '开始移动').click()
  await page.clock.runFor(20_000)
  await expect(callouts.first()).toHaveCSS('background-color', 'rgb(0, 0, 255)')
  await button(page, '删除点').click()
  await expect(callouts).toHaveText(['这是id2的测试'])
})
