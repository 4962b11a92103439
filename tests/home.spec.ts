import type { Locator, Page } from '@playwright/test'
import type { AppNotice, PlatformWithdrawal } from '../src/common/api/notice'
import { expectInReach } from './pages/layers'
import { watchToasts } from './pages/returns'
import { signIn, signInBySms } from './passenger'
import { answerPhone, steerPhone, swipe } from './phone'
import { MORNING, addFault, changeAnswer, expect, holdCalls, pass, setSwitch, test } from './sandbox'
import { button, onTop, queryOf, settledBox, tapBeside, tapTwice, toast } from './screen'

const HOME = '/#/pages/travel/index'
const [PAST, FUTURE] = ['2020-01-01 00:00:00', '2099-01-01 00:00:00']
const DAY = 86_400_000

test.beforeEach(async ({ page }) => {
  await steerPhone(page, { permissions: { notification: 'authorized' } })
})

const news = (page: Page, data: object) => page.request.put('/sandbox/home', { data })
const hidden = (page: Page) =>
  page.evaluate(() =>
    (JSON.parse(localStorage.getItem('quvano:quva_noticeTime') ?? '[]') as { id: number }[]).map(({ id }) => id),
  )
const tab = (page: Page, name: string) => page.locator('.tab-bar:visible').getByRole('button', { name })
const update = { appUrl: 'http://operator.localhost/app.apk', isMustUpdate: 0, version: '9.9' }
const notice = (id: number, contentZhHant: string): AppNotice => ({
  id,
  openInterval: 60,
  contentZhHant,
  contentZhHans: '',
  contentEn: '',
})
const stop = (fields: Partial<PlatformWithdrawal>) => ({
  withdrawalBeginTime: PAST,
  withdrawalEndTime: FUTURE,
  promptType: '1,2',
  promptContent: '<p>八號風球懸掛期間，服務暫停。</p>',
  rollPromptPosition: '3',
  ...fields,
})

/** Keeps all start-up windows away. */
const quiet = (page: Page) => addFault(page, { path: 'getAppVersionUpdate', kind: 'silent' })

test('at the start one window follows the other, each when the last is closed', async ({ page }) => {
  await steerPhone(page, { osVersion: '12', permissions: { notification: 'denied' } })
  await news(page, { update, platform: stop({}), notices: [notice(1, '新上車點。'.repeat(60)), notice(2, '雨天')] })
  const times = [
    { id: 1, time: Date.now() - DAY },
    { id: 2, time: Date.now() + DAY },
  ]
  await page.addInitScript((value) => localStorage.setItem('quvano:quva_noticeTime', value), JSON.stringify(times))
  await page.goto(HOME)

  const answer = async (name: string, choice: string) => {
    const control = page.getByRole('dialog', { name }).getByRole('button', { name: choice })
    await control.waitFor()
    await expectInReach(page)
    await control.click()
  }
  await answer('發現新版本', '暫不升級')
  await answer('發送通知', '拒絕')
  await answer('溫馨提示', '我已了解')
  const notices = page.getByRole('dialog', { name: '尊敬的用户' })
  await expect(notices.getByText('新上車點')).toBeVisible()
  await expect(notices.getByText('雨天')).toHaveCount(0)
  expect(await hidden(page)).toEqual([2])
  await answer('尊敬的用户', '我知道了')
  await answer('美好生活', '關閉')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(await hidden(page)).toEqual([2, 1])
  await expect(page.locator('.stop-bar')).toContainText('服務暫停')
})

for (const kind of ['status', 'silent'] as const)
  test(`update, notice and bar don’t wait for adverts that don’t come: ${kind}`, async ({ page }) => {
    await addFault(page, { path: 'advert/list', kind })
    await news(page, { update, platform: stop({}) })
    await page.goto(HOME)
    await button(page, '輸入目的地').waitFor()
    const toasts = await watchToasts(page)
    await page.getByRole('dialog', { name: '發現新版本' }).getByRole('button', { name: '暫不升級' }).click()
    await expect(page.getByRole('dialog', { name: '溫馨提示' })).toContainText('八號風球')
    await expect(page.locator('.stop-bar')).toBeVisible()
    expect(await toasts()).toEqual([])
  })

test('a notice has its words before its formatting, which then moves nothing and runs nothing', async ({ page }) => {
  const promptContent = `<p style="text-align: center">八號風球懸掛期間，<b>服務暫停</b>。<script>document.title = 'run'</script>
    <ul><li>一<li><font size="5">二</font></ul><table border="1"><td>甲<td>乙</table><style>p { color: red }</style>
    <img alt="公告" src="/static/images/travel/notice_new.png" width="59" height="20" onload="document.title = 'run'"><a href="https://example.com">詳情</a>`
  await news(page, { platform: stop({ promptType: '1', promptContent }) })
  const comeLate = await holdCalls(page, '/CleanWords')
  await page.goto(HOME)
  const notice = page.getByRole('dialog', { name: '溫馨提示' })
  await expect(notice).toContainText('八號風球懸掛期間，服務暫停。')
  await expect(notice).not.toContainText('color')
  await expect(notice.locator('script, [src], [href], [onerror]')).toHaveCount(0)
  await expect(notice.locator('img')).toBeHidden()
  await settledBox(notice.getByRole('button'))
  const places = () =>
    notice
      .locator('p, li, td, img, a, button')
      .evaluateAll((all) =>
        all.map((one) => [one.textContent, ...Object.values(one.getBoundingClientRect().toJSON())].join(' ')),
      )
  const before = await places()
  comeLate()
  await expect(notice.getByRole('link', { name: '詳情' })).toBeVisible()
  await expect(notice.locator('img')).toHaveJSProperty('complete', true)
  expect(await places()).toEqual(before)
  await expect(page).toHaveTitle('Quvano')
})

test('a notice that is written in Chinese only is read in Chinese on an English phone', async ({ page }) => {
  await steerPhone(page, { language: 'en', permissions: { notification: 'authorized' } })
  await news(page, { notices: [notice(1, '八號風球')] })
  await page.goto(HOME)
  await expect(page.getByRole('dialog').getByText('八號風球')).toBeVisible()
})

test('after a sign-in the windows come anew, and the coupons with them', async ({ page }) => {
  await news(page, { update, platform: stop({ promptType: '1' }) })
  // The answer to the next question of the first home tab comes only when that page has gone.
  let answer = () => {}
  const isTime = new Promise<void>((resolve) => (answer = resolve))
  const isAnswered = page.waitForResponse('**/getActivityPlatformWithdrawal?type=2')
  await page.route('**/getActivityPlatformWithdrawal?type=2', (route) => isTime.then(() => route.continue()), {
    times: 1,
  })
  await page.goto(HOME)
  const later = page.getByRole('dialog', { name: '發現新版本' }).getByRole('button', { name: '暫不升級' })
  await later.click()
  await page.evaluate(() => (location.hash = '/pages/login/index'))
  await signInBySms(page)
  await later.click()
  await page.getByRole('dialog', { name: '溫馨提示' }).getByRole('button', { name: '我已了解' }).click()
  const coupons = page.getByRole('dialog', { name: '恭喜獲得優惠券' })
  await expect(coupons).toContainText('每日登錄禮')
  answer()
  await isAnswered
  await coupons.getByRole('button', { name: '關閉' }).click()
  await tab(page, '訂單').click()
  await onTop(page, '/pages/order/index')
})

test('a coupon with a long word for a name can be used from the window that tells of it', async ({ page }) => {
  await signIn(page)
  await changeAnswer<{ couponName: string }[]>(page, 'receiveLoginCoupon', ([first]) => {
    first!.couponName = 'MACAUGRANDPRIX2026WELCOMECOUPON'
  })
  await page.goto(HOME)
  const won = page.getByRole('dialog', { name: '恭喜獲得優惠券' })
  await expect(won).toContainText('MACAUGRANDPRIX')
  await expect(won.getByRole('button', { name: '去使用' }).first()).toBeInViewport({ ratio: 1 })
})

test('a finger moves the panel between three heights; its list scrolls only when it is open', async ({ page }) => {
  await quiet(page)
  await page.goto(HOME)
  const panel = page.locator('.home-panel')
  const list = page.locator('.home-list')
  const top = async () => Math.round((await panel.boundingBox())!.y)
  await expect(page.locator('.purchase-item').first()).toBeAttached()
  const middle = await top()

  await swipe(page, [200, 500], -60)
  await expect.poll(top).toBe(middle)
  await swipe(page, [200, 500], -200)
  await expect.poll(top).toBeLessThan(middle - 200)
  expect(await list.evaluate((element) => element.scrollTop)).toBe(0)
  await swipe(page, [200, 600], -300)
  await expect.poll(() => list.evaluate((element) => element.scrollTop)).toBeGreaterThan(100)
  const open = await top()
  await swipe(page, [200, 400], 100)
  expect(await top()).toBe(open)

  // A tap on the tab's own item scrolls to the top and loads the deals anew.
  const loaded = page.waitForRequest('**/groupSaleList?*pageNum=1&*')
  await tab(page, '首頁').click()
  await loaded
  await expect.poll(() => list.evaluate((element) => element.scrollTop)).toBe(0)
  await swipe(page, [200, 400], 400)
  await expect.poll(top).toBeGreaterThan(middle + 200)
  await expect(page.getByRole('button', { name: '輸入目的地' })).toBeInViewport({ ratio: 1 })
})

test('a dragged mouse turns the pages of services, opens none, and still moves the panel', async ({ page }) => {
  await quiet(page)
  await signIn(page)
  await page.goto(HOME)
  const [first, last] = ['普通的士', '酒店'].map((name) => button(page, name))
  await expect(first!).toBeInViewport({ ratio: 0.9 })
  const drag = async (from: Locator, x: number, y: number) => {
    await from.hover()
    const box = (await from.boundingBox())!
    await page.mouse.down()
    await page.mouse.move(box.x + box.width / 2 + x, box.y + box.height / 2 + y, { steps: 5 })
    await page.mouse.up()
  }
  await drag(button(page, '船票'), -90, 10)
  await expect(last!).toBeInViewport({ ratio: 0.9 })
  await drag(last!, 90, 10)
  await expect(first!).toBeInViewport({ ratio: 0.9 })
  await expect(async () => {
    // A drag moves the panel only while its list is at the top. Hovering may have scrolled it.
    await page.locator('.home-list').evaluate((list) => list.scrollTo(0, 0))
    await drag(first!, 10, -150)
    await expect(page.locator('.home-stage')).toHaveClass(/open/, { timeout: 1000 })
  }).toPass()
  await expect(first!).toBeInViewport({ ratio: 0.9 })
  await onTop(page, '/pages/travel/index')
  // A click is never quite still.
  await drag(button(page, '商城'), -7, 2)
  await onTop(page, '/pagesMall/pages/product/index')
})

test('after a click with Ctrl on a Mac, which reports no release, the services don’t follow the mouse', async ({
  page,
}) => {
  await quiet(page)
  await signIn(page)
  await page.goto(HOME)
  const shop = button(page, '商城')
  const { x, y } = await settledBox(shop)
  const mouse = await page.context().newCDPSession(page)
  const at = (left: number) => ({ x: x + left, y: y + 20 })
  const ctrlClick = { button: 'left', buttons: 1, modifiers: 2 } as const
  await mouse.send('Input.dispatchMouseEvent', { type: 'mousePressed', ...ctrlClick, ...at(20) })
  for (const left of [0, -40, -80]) await mouse.send('Input.dispatchMouseEvent', { type: 'mouseMoved', ...at(left) })
  expect(await page.locator('.services-strip').evaluate((strip) => strip.scrollLeft)).toBe(0)
  await shop.click()
  await onTop(page, '/pagesMall/pages/product/index')
})

test('two fingers on a touch pad scroll the services, and leave the panel where it is', async ({ page }) => {
  await quiet(page)
  await signIn(page)
  await page.goto(HOME)
  await button(page, '船票').hover()
  await page.mouse.wheel(300, 2)
  await expect(button(page, '酒店')).toBeInViewport({ ratio: 0.9 })
  await expect(page.locator('.home-stage')).not.toHaveClass(/open/)
})

test('a start without a network shows the last services; the next show brings the rest', async ({ page }) => {
  await quiet(page)
  await page.goto(HOME)
  const ferry = page.getByRole('button', { name: '船票' })
  await expect(ferry).toBeVisible()
  await steerPhone(page, { online: false })
  await page.reload()
  await expect(page.getByText('網絡異常')).toBeVisible()
  await expect(ferry).toBeVisible()
  await expect(page.locator('.purchase-item')).toHaveCount(0)

  await steerPhone(page, { online: true })
  await tab(page, '訂單').click()
  await onTop(page, '/pages/order/index')
  await tab(page, '首頁').click()
  await expect(page.locator('.purchase-item')).toHaveCount(10)
  await expect(page.locator('.home-list .qv-banner').first()).toBeAttached()
})

test('deals come page by page, and a page that failed is asked for again', async ({ page }) => {
  await quiet(page)
  await page.goto(HOME)
  const deals = page.locator('.purchase-item')
  const more = page.locator('.deals-more')
  await expect(deals).toHaveCount(10)
  await expect(deals.filter({ hasText: '即焗葡撻' })).toContainText('距開始')
  await expect(deals.filter({ hasText: '自助晚餐' })).toContainText('距結束')
  await addFault(page, { path: 'groupSaleList', kind: 'status', times: 1 })
  const failed = page.waitForResponse((answer) => answer.url().includes('groupSaleList') && !answer.ok())
  await swipe(page, [200, 500], -200)
  // Near its end the list also loads by itself, so the button may have nothing left to do.
  await expect(async () => {
    if ((await deals.count()) < 20) await more.click({ timeout: 500 })
    await expect(deals.nth(19)).toBeAttached({ timeout: 1000 })
  }).toPass()
  await failed
  // Further rows load by themselves near the list's end.
  await more.scrollIntoViewIfNeeded()
  await expect(deals).toHaveCount(25)
  await expect(more).toHaveText('沒有更多了')
})

test('an order under way is told of first, holds up a further call, and opens', async ({ page }) => {
  await setSwitch(page, 'config.dropOff', 'not required')
  await news(page, { update })
  await addFault(page, { path: 'getActivityPlatformWithdrawal', kind: 'silent' })
  await signIn(page)
  const ride = { orderType: 1, status: 140, orderId: 7, detail: { id: 8, telecallOrderNo: 'D8' } }
  const later = { orderType: 2, orderId: 5, detail: { id: 6, telecallOrderNo: 'D6' } }
  const [justBooked, accepted] = [100, 125].map((status) => ({ ...later, status }))
  await page.request.put('/sandbox/unfinished-orders', { data: [justBooked, accepted, ride] })
  const isOffered = page.waitForResponse('**/getAppVersionUpdate?*')
  await page.goto(HOME)
  const reminder = page.getByRole('dialog', { name: '您有一筆進行中的訂單' })
  await isOffered
  await expect(reminder).toBeVisible()
  await tapBeside(reminder)
  await expect(reminder).toBeHidden()
  await page.getByRole('dialog', { name: '發現新版本' }).getByRole('button', { name: '暫不升級' }).click()
  await expect(page.getByText('議事亭前地').first()).toBeVisible()
  await page.getByRole('button', { name: '立即用車' }).click()
  await reminder.getByRole('button', { name: '去看看' }).click()
  await onTop(page, '/pages/order/call/callDetails')
  expect(JSON.parse(queryOf(page).info!)).toMatchObject({ liveryId: 8 })

  await page.request.put('/sandbox/unfinished-orders', { data: [] })
  await page.goBack()
  await expect(page.locator('.order-bar')).toHaveCount(0)
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('the reminder opens its order once, and waits for no answer', async ({ page }) => {
  await quiet(page)
  await signIn(page)
  const ride = { orderType: 1, status: 140, orderId: 7, detail: { id: 8, telecallOrderNo: 'D8' } }
  await page.request.put('/sandbox/unfinished-orders', { data: [ride] })
  await page.goto(HOME)
  const reminder = page.getByRole('dialog', { name: '您有一筆進行中的訂單' })
  await expect(reminder).toBeVisible()
  await holdCalls(page, '-api/')
  await tapTwice(reminder.getByRole('button', { name: '去看看' }))
  await onTop(page, '/pages/order/call/callDetails')
  await expect(page.locator('.page-frame')).toHaveCount(2)
})

test('immediate calls stop for a while, and the closed airport leads to a booking', async ({ page }) => {
  await page.clock.install()
  const calls = stop({
    businessType: 'CALL_IMMEDIATELY',
    promptType: '',
    bizWithdrawalFlag: 1,
    bizWithdrawalBeginTime: PAST,
    bizWithdrawalEndTime: MORNING.add(10, 'minute').format('YYYY-MM-DD HH:mm:ss'),
  })
  await setSwitch(page, 'config.dropOff', 'not required')
  await news(page, { calls })
  await page.request.put('/sandbox/app-config', { data: { isCloseAirport: 0 } })
  await page.goto(HOME)
  await page.locator('.banner-modal').getByRole('button', { name: '關閉' }).click()
  const call = page.locator('.ride-panel .qv-main-button')
  await expect(call).toBeDisabled()
  await pass(page, 601_000)
  await expect(call).toBeEnabled()

  await page.getByRole('tab', { name: '接機用車' }).click()
  await page.getByRole('dialog', { name: '溫馨提示' }).getByRole('button', { name: '我已了解' }).click()
  await expect(page.getByRole('tab', { name: '網上預約' })).toHaveAttribute('aria-selected', 'true')
})

for (const rule of ['required', 'not required'] as const)
  test(`no taxi is called in a stop although the adverts fail, with a drop-off that is ${rule}`, async ({ page }) => {
    await addFault(page, { path: 'advert/list', kind: 'status' })
    await setSwitch(page, 'config.dropOff', rule)
    const span = { bizWithdrawalBeginTime: PAST, bizWithdrawalEndTime: FUTURE }
    await news(page, { calls: stop({ promptType: '', bizWithdrawalFlag: 1, ...span }) })
    const isKnown = page.waitForResponse(/CALL_IMMEDIATELY/)
    await page.goto(HOME)
    if (rule === 'not required') return expect(button(page, '立即用車')).toBeDisabled()
    await (await isKnown).finished()
    await button(page, '輸入目的地').click()
    await expect(page.getByRole('dialog', { name: '溫馨提示' })).toContainText('八號風球')
  })

test('a service opens the twin of the map at the pin, web pages with their title', async ({ page }) => {
  await quiet(page)
  await signIn(page)
  await page.goto(HOME)
  await expect(page.locator('.pickup-bubble')).toContainText('議事亭前地')
  await page.getByRole('button', { name: '電召的士' }).click()
  await expect(page).toHaveURL(/travel\/macao\?lat=22\.19\d*&lng=113\.54/)
  await page.goBack()
  await page.getByRole('button', { name: '船票' }).click()
  await onTop(page, '/pages/webview/webview')
  expect(decodeURIComponent(page.url())).toContain('/ferry?from=home&appTitle=%E8%88%B9%E7%A5%A8')
})

test('a service that leads to a page of a newer release says so', async ({ page }) => {
  await quiet(page)
  await changeAnswer<{ indexLink: string }[]>(page, 'sysAppBusinessConfig/list', (rows) => {
    for (const row of rows) row.indexLink = '/pagesFerry/pages/index'
  })
  await page.goto(HOME)
  await page.getByRole('button', { name: '船票' }).click()
  await expect(toast(page)).toHaveText('此版本暫時無法打開該頁面')
  await onTop(page, '/pages/travel/index')
})

test('an iPhone is asked for notifications, once', async ({ page }) => {
  await steerPhone(page, { os: 'ios', osVersion: '17.2', permissions: { notification: 'not determined' } })
  await page.goto(HOME)
  await answerPhone(page, 'refuse')
  await expect(page.locator('.banner-modal')).toBeVisible()
  await page.reload()
  await expect(page.locator('.banner-modal')).toBeVisible()
})

test('the phone’s question about notifications waits until the passenger is back on the home tab', async ({ page }) => {
  await steerPhone(page, { permissions: { notification: 'not determined' } })
  const comeLate = await holdCalls(page, 'getAppVersionUpdate')
  const isAsked = page.waitForRequest(/getAppVersionUpdate/)
  await page.goto(HOME)
  await isAsked
  await button(page, '輸入目的地').click()
  await onTop(page, '/pages/travel/siteSelect/siteSelect')
  comeLate()
  const question = page.locator('stand-in-phone dialog')
  await expect(question.waitFor({ timeout: 2000 })).rejects.toThrow('Timeout')
  await page.goBack()
  await expect(question).toBeVisible()
})

test('an offered update waits until the tip about the pick-up has been read', async ({ page }) => {
  await steerPhone(page, { position: { latitude: 22.19413, longitude: 113.56397 } })
  await news(page, { update })
  const tip = page.getByRole('dialog').filter({ hasText: '電召的士在碼頭' })
  await page.route('**/getAppVersionUpdate*', async (route) => {
    await tip.waitFor()
    await route.continue()
  })
  const isOffered = page.waitForResponse('**/getAppVersionUpdate*')
  await page.goto(HOME)
  await isOffered
  const upgrade = page.getByRole('dialog', { name: '發現新版本' })
  // A window that was going to open would be on its way by then.
  await page.evaluate(() => new Promise((resolve) => setTimeout(resolve, 500)))
  await expect(upgrade).toBeHidden()
  await tip.getByRole('button', { name: '我已了解' }).click()
  await expect(upgrade).toBeVisible()
})

test('a tip about the pick-up waits for the typhoon notice', async ({ page }) => {
  await news(page, { platform: stop({ promptType: '1' }) })
  const typhoon = page.getByRole('dialog').getByText('八號風球')
  await page.route('**/bizSearchAddressLabel/list', async (route) => {
    await typhoon.waitFor()
    await route.fulfill({ json: { code: 200, data: [{ keyTextHant: '議事亭', tipsTextHant: '請到郵政局門口上車' }] } })
  })
  const isKnown = page.waitForResponse('**/bizSearchAddressLabel/list')
  await page.goto(HOME)
  await isKnown
  await page.getByRole('dialog').filter({ hasText: '八號風球' }).getByRole('button', { name: '我已了解' }).click()
  await expect(page.getByRole('dialog').getByText('請到郵政局門口上車')).toBeVisible()
})
