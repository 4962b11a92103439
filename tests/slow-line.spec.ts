import type { Page } from '@playwright/test'
import { GOODS } from '../sandbox/mall/goods'
import { pageUrl } from '../src/shell/address'
import { signIn } from './passenger'
import { answerPhone, leaveAndReturn, steerPhone } from './phone'
import { addFault, callsTo, clearFaults, expect as expectSoon, listed, pressButton, setSwitch, test } from './sandbox'
import { button, onTop, openAsApp, waveAwayPopups } from './screen'

/** A step may need two or three answers, one after the other. */
const PATIENCE = 90_000
const expect = expectSoon.configure({ timeout: PATIENCE })

/** Lets each answer come so many milliseconds late. */
const slowDown = (page: Page, delay: number, path = '-api/') => addFault(page, { path, kind: 'slow', delay })

/** Signs in and waits for the answers that a new page asks for, so that the line turns slow only afterwards. */
async function begin(page: Page, address = '/pages/personal/setting/about') {
  test.setTimeout(150_000)
  await steerPhone(page, { permissions: { notification: 'authorized', location: 'authorized' } })
  await signIn(page)
  await openAsApp(page, address)
  await page.waitForLoadState('networkidle')
}

test('a taxi is called and followed to the end although each answer takes 12 s', async ({ page }) => {
  test.setTimeout(300_000)
  page.setDefaultTimeout(PATIENCE)
  await steerPhone(page, { permissions: { notification: 'authorized', location: 'authorized' } })
  await setSwitch(page, 'ride.pace', 'only step by step')
  await signIn(page)
  await waveAwayPopups(page)
  await page.goto('/')
  await expect(button(page, /出發/)).toBeVisible()
  await addFault(page, { path: '-api/', kind: 'slow', delay: 12_000 })
  // The map asks for its taxis every ten seconds, and so learns how slow the line is.
  await page.waitForResponse(/queryEmptyVehicleList/)
  await button(page, '輸入目的地').click()
  await page.getByRole('searchbox').fill('路環')
  await page.locator('.site-item:visible').filter({ hasText: '路環' }).first().click()
  await button(page, '確認呼叫').click()
  await expect(page.getByRole('timer')).toContainText('正在尋找')
  for (let step = 0; step < 5; step++) await pressButton(page, 'ride.next')
  await expect(button(page, /^去支付/)).toBeVisible()
})

test.describe('a press at once, when the plan has just opened', () => {
  async function callAtOnce(page: Page) {
    const location = { lat: 22.18605, lng: 113.5596 }
    const result = { title: '澳門文化中心', address: '澳門文化中心', adCode: '820000', scope: true, location }
    const addressDetails = { result, toAddress: '官也街', toLat: 22.15317, toLon: 113.55681 }
    await openAsApp(page, pageUrl('/pagesTravel/pages/travel/linePlan', { pageFrom: 'INDEX', addressDetails }))
    await button(page, '確認呼叫').click()
    // The page shows what has changed meanwhile, and asks for another press.
    await expect(page.getByText('請再確認呼叫')).toBeVisible()
    await button(page, '確認呼叫').click()
    await expect(page.getByRole('timer')).toBeVisible()
    return listed(page, 'ride.orders')
  }

  test.beforeEach(async ({ page }) => {
    await setSwitch(page, 'ride.pace', 'only step by step')
    await begin(page)
  })

  test('waits for the company that pays', async ({ page }) => {
    await setSwitch(page, 'travel.group', 'in order')
    await slowDown(page, 7000, 'queryGroupUser')
    expect(await callAtOnce(page)).toEqual([expect.stringContaining('isGroupOrder 1')])
  })

  test('waits for the point where taxis stop, though that needs two late answers', async ({ page }) => {
    await slowDown(page, 6000)
    expect(await callAtOnce(page)).toEqual([expect.stringContaining('藝術博物館門口')])
  })
})

test.describe('the refund of a hired bus', () => {
  async function askForRefund(page: Page, delay: number) {
    await begin(page)
    await openAsApp(page, await pressButton(page, 'bus.processing'))
    await button(page, '申請退款').click()
    const refund = page.getByRole('dialog').getByRole('button', { name: '退款', exact: true })
    await expect(refund).toBeEnabled()
    await page.waitForLoadState('networkidle')
    await slowDown(page, delay)
    const looked = page.waitForRequest(/charterBus\/order\/\d+/)
    await refund.click()
    await looked
  }

  test('is taken at the first press, though each answer takes 12 s', async ({ page }) => {
    await askForRefund(page, 12_000)
    await expect(page.getByText('申請已提交')).toBeVisible()
  })

  test('is taken though the passenger goes back meanwhile', async ({ page }) => {
    await askForRefund(page, 4000)
    await page.goBack()
    await expect(page.getByRole('dialog')).toHaveCount(0)
    await expect(page.getByText('申請已提交')).toBeVisible()
  })

  test('isn’t taken for who has cancelled an unpaid hire that another phone was just paying', async ({
    page,
    other,
  }) => {
    await begin(page)
    await signIn(other)
    const address = await pressButton(page, 'bus.unpaid', { ahead: 5 * 3_600_000 })
    for (const phone of [page, other]) await openAsApp(phone, address)
    await button(page, '取消訂單').click()
    const cancel = page.getByRole('dialog').getByRole('button', { name: '確認', exact: true })
    await expect(cancel).toBeEnabled()
    await button(other, '立即支付').click()
    await other.locator('.bus-bank').first().click()
    await answerPhone(other, 'done')
    await expect(button(other, '申請退款')).toBeVisible()
    await addFault(page, { path: 'charterBus/order/', kind: 'slow', delay: 4000, times: 1 })
    const looked = page.waitForRequest(/charterBus\/order\/\d+/)
    await cancel.click()
    await looked
    // The page loads the order anew, and knows of the payment before the press is answered.
    await leaveAndReturn(page)
    await expect(button(page, '申請退款')).toBeVisible()
    await expect(page.getByText('訂單已有變動')).toBeVisible()
    await expect(button(page, '申請退款')).toBeVisible()
  })
})

for (const { name, sample, open, confirm, stay, sent, told } of [
  {
    name: 'the refund of a hired bus',
    sample: 'bus.processing',
    open: '申請退款',
    confirm: '退款',
    stay: '取消',
    sent: /charterBus\/order\/\d/,
    told: '申請已提交',
  },
  {
    name: 'the cancellation of a deal',
    sample: 'dealOrder.unpaid',
    open: '取消訂單',
    confirm: '確認',
    stay: '暫不取消',
    sent: /orderCancel/,
    told: '已取消',
  },
])
  test(`${name} can’t be called off once it is being sent, and the cross only puts its sheet away`, async ({
    page,
  }) => {
    await begin(page)
    await openAsApp(page, await pressButton(page, sample))
    await button(page, open).click()
    const sheet = page.getByRole('dialog')
    const inSheet = (label: string) => sheet.getByRole('button', { name: label, exact: true })
    await expect(inSheet(confirm)).toBeEnabled()
    await page.waitForLoadState('networkidle')
    await slowDown(page, 2000)
    const sending = page.waitForRequest(sent)
    await inSheet(confirm).click()
    await sending
    await expect(inSheet(stay)).toBeDisabled({ timeout: 1000 })
    await inSheet('關閉').click()
    await expect(sheet).toBeHidden()
    await expect(page.getByText(told).first()).toBeVisible()
  })

test('a payment whose answer got lost can be tried again within five seconds', async ({ page }) => {
  await begin(page)
  await openAsApp(page, await pressButton(page, 'payment.deal'))
  await expect(button(page, '確認支付')).toBeEnabled()
  await addFault(page, { path: 'payConfig', kind: 'status', times: 1 })
  await slowDown(page, 12_000)
  await button(page, '確認支付').click()
  await expect(page.getByText('系統錯誤')).toBeVisible()
  await expect(button(page, '確認支付')).toBeEnabled({ timeout: 7000 })
  await clearFaults(page)
  await button(page, '確認支付').click()
  await answerPhone(page, 'done')
  await expect.poll(() => listed(page, 'payment.payments')).toHaveLength(1)
})

test('after a failed payment a coupon that comes late changes the amount before the bank takes it', async ({
  page,
}) => {
  const amount = page.locator('.pay-amount:visible')
  await begin(page)
  await openAsApp(page, await pressButton(page, 'payment.taxi'))
  await expect(amount).toHaveText('MOP 50.00')
  await expect(button(page, '確認支付')).toBeEnabled()
  await pressButton(page, 'payment.coupons')
  await addFault(page, { path: 'payConfig', kind: 'status', times: 1 })
  await slowDown(page, 4000)
  await button(page, '確認支付').click()
  await expect(page.getByText('系統錯誤')).toBeVisible()
  await expect(button(page, '確認支付')).toBeEnabled()
  await button(page, '確認支付').click()
  await expect(page.getByText('金額已更新')).toBeVisible()
  await expect(amount).toHaveText('MOP 45')
  await button(page, '確認支付').click()
  await answerPhone(page, 'done')
  await expect.poll(() => listed(page, 'payment.payments')).toEqual([expect.stringContaining('MOP 45 ')])
})

test('a corrected fare is in sight before it can be paid', async ({ page }) => {
  const amount = page.locator('.pay-amount:visible')
  await begin(page)
  await openAsApp(page, await pressButton(page, 'ride.unpaid', { fare: 80 }))
  await button(page, /^去支付/).click()
  await expect(button(page, '確認支付')).toBeEnabled()
  const before = await amount.innerText()
  await pressButton(page, 'ride.correctFare')
  await slowDown(page, 3000)
  await button(page, '確認支付').click()
  await expect(page.getByText('金額已更新')).toBeVisible()
  await expect(amount).not.toHaveText(before, { timeout: 1000 })
  await clearFaults(page)
  await button(page, '確認支付').click()
  await answerPhone(page, 'done')
  await expect.poll(() => listed(page, 'payment.payments')).toHaveLength(1)
})

test('a saved nickname shows at once, though the sex was changed meanwhile', async ({ page }) => {
  const row = (title: string) => page.getByRole('button', { name: new RegExp(`^${title}`) })
  await begin(page, '/pages/personal/editUser/index')
  await row('昵稱').click()
  await page.getByRole('textbox').fill('陳小文')
  await slowDown(page, 6000)
  const saved = page.waitForResponse(/customer\/edit/, { timeout: PATIENCE })
  const sent = page.waitForRequest(/customer\/edit/)
  await button(page, '確認').click()
  await sent
  await page.goBack()
  await onTop(page, '/pages/personal/editUser/index')
  await row('性別').click()
  await page.getByRole('dialog').getByText('男').click()
  await button(page, '確認').click()
  await saved
  await expect(row('昵稱')).toContainText('陳小文', { timeout: 3000 })
})

for (const { name, path, answers, sight } of [
  { name: 'a product', path: `/pagesMall/pages/product/detail?id=${GOODS.socks}`, answers: 1, sight: 'MOP 12.00' },
  { name: 'the list of orders', path: '/pages/order/index', answers: 2, sight: '澳門旅遊塔' },
  { name: 'the list of messages', path: '/pages/message/index', answers: 2, sight: '送機訂單已確認' },
])
  test(`${name} comes with its first answers, though goods have just gone into the cart`, async ({ page }) => {
    await begin(page, `/pagesMall/pages/product/detail?id=${GOODS.eggRolls}`)
    await pressButton(page, 'ride.coming')
    await button(page, '加入購物車').click()
    await page.waitForLoadState('networkidle')
    await slowDown(page, 7000, 'CartGoods/add')
    await page
      .locator('.spec-sheet:not([aria-hidden])')
      .getByRole('button', { name: '加入購物車', exact: true })
      .click()
    await slowDown(page, 8000)
    await openAsApp(page, path)
    await expect(page.locator('.page-frame:visible').last()).toContainText(sight, { timeout: answers * 8000 + 3000 })
  })

test('the home tab hears of the passenger’s taxi before anything that can wait', async ({ page }) => {
  await begin(page)
  await slowDown(page, 4000)
  const answered: string[] = []
  page.on('response', (answer) => answered.push(answer.url()))
  const placeOf = (path: string) => answered.findIndex((url) => url.includes(path))
  await page.goto('/')
  await expect.poll(() => placeOf('advert/list')).toBeGreaterThan(0)
  expect(placeOf('queryUnfinishOrderList')).toBeGreaterThan(-1)
  expect(placeOf('queryUnfinishOrderList')).toBeLessThan(placeOf('advert/list'))
})

test('a return to the home tab asks for no stop of service that it has just heard of', async ({ page }) => {
  await begin(page)
  const calls = callsTo(page, /PlatformWithdrawal/)
  await page.goto('/')
  await expect.poll(() => calls.length).toBe(2)
  await page.waitForLoadState('networkidle')
  await openAsApp(page, '/pages/personal/setting/index')
  await onTop(page, '/pages/personal/setting/index')
  const isBack = page.waitForResponse(/queryUnfinishOrderList/)
  await page.goBack()
  await isBack
  await page.waitForLoadState('networkidle')
  expect(calls).toHaveLength(2)
})

for (const [name, address, picture] of [
  ['promotions over the deals', '/pages/life/purchase/index', '.purchase-booth img'],
  ['banners under a ride', 'ride.coming', '.banner-sheet-foot img'],
] as const)
  test(`${name} come, though each answer takes 4 s`, async ({ page }) => {
    await begin(page)
    const opened = address.startsWith('/') ? address : await pressButton(page, address)
    await slowDown(page, 4000)
    await openAsApp(page, opened)
    await expect(page.locator(picture).first()).toBeVisible()
  })
