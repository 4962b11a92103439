import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { answerPhone, steerPhone, swipe } from './phone'
import { addFault, callsTo, expect, holdCalls, pressButton, setSwitch, test } from './sandbox'
import { button, heading, onTop, queryOf, tapTwice, toast } from './screen'

const TAB = '/pages/message/index'
const refusal = { kind: 'reply', reply: { code: 500, msg: '系統繁忙' }, times: 1 } as const

const tab = (page: Page) => page.locator('.messages-tab')
const rows = (page: Page) => tab(page).locator('.message-row')
const chatTab = (page: Page) => tab(page).getByRole('tab', { name: '對話' })
const cards = (page: Page) => page.locator('.notice-card')
const redDot = (page: Page) => page.locator('.tab-dot:visible')
const toBottom = (page: Page) =>
  page.locator('.page-scroller:visible').evaluate((scroller) => scroller.scrollTo(0, scroller.scrollHeight))

async function openTab(page: Page) {
  await signIn(page)
  await page.goto(`/#${TAB}`)
  await expect(rows(page).first()).toContainText('送機訂單已確認')
}

test('order notices open their orders, come six at a time, and are all read after the visit', async ({ page }) => {
  await openTab(page)
  await tapTwice(rows(page).first())
  await expect(cards(page)).toHaveCount(6)
  await cards(page).nth(1).click()
  await expect(toast(page)).toHaveText('消息异常')
  await expect(cards(page).locator('.unread-mark')).toHaveCount(1)

  await cards(page).filter({ hasText: '電召的士' }).first().click()
  await expect(page.getByText('澳門旅遊塔').first()).toBeVisible()
  // The list is renewed at the return, which nobody sees.
  const renewed = page.waitForResponse(/notice\/order\/list/)
  await page.goBack()
  await renewed
  // The notice of this order moves the sixth one onto the second page.
  await pressButton(page, 'dealOrder.paid')
  await expect(async () => {
    await toBottom(page)
    await expect(toast(page)).toHaveText('暫無更多消息', { timeout: 500 })
  }).toPass()
  await expect(cards(page)).toHaveCount(18)

  await page.reload()
  await expect(cards(page)).toHaveCount(6)
  const release = await holdCalls(page, 'setRead')
  const counted = page.waitForResponse(/unread\/count/)
  await page.goBack()
  await counted
  await expect(rows(page).first()).toContainText('支付成功')
  release()
  await expect(rows(page).first()).toContainText('暫無新消息')

  await rows(page).first().click()
  await cards(page).filter({ hasText: '接送機-送機' }).first().click()
  await expect(heading(page, '接送机')).toBeVisible()
  expect(queryOf(page)).toMatchObject({ url: expect.stringContaining('/pages/oderGoods/index?'), needToken: 'true' })
})

test('notices that nobody has seen stay unread', async ({ page }) => {
  await openTab(page)
  const category = rows(page).first()
  await addFault(page, { path: 'notice/order/list', kind: 'status', times: 1 })
  await category.click()
  await expect(button(page, '重試')).toBeVisible()
  await page.goBack()
  await expect(category.locator('.unread-mark')).toBeVisible()

  await category.click()
  await expect(cards(page).locator('.unread-mark')).toHaveCount(2)
  await page.goBack()
  await expect(category).toContainText('暫無新消息')
})

test('a category that counts notices and has none says that there are none', async ({ page }) => {
  await signIn(page)
  const counts = { orderNum: 2, totalNum: 2 }
  await addFault(page, { path: 'unread/count', kind: 'reply', reply: { code: 200, data: counts } })
  await addFault(page, { path: 'notice/order/list', kind: 'reply', reply: { code: 200, rows: [] } })
  await page.goto(`/#${TAB}`)
  await expect(rows(page).first()).toContainText('暫無新消息')
  await expect(rows(page).first().locator('.unread-mark')).toBeVisible()
})

test('a notice is shown also where it cannot be decoded; clearing takes every dot away', async ({ page }) => {
  await openTab(page)
  await rows(page).nth(1).click()
  await cards(page).first().click()
  await expect(page.locator('.notice-detail').getByRole('link', { name: '團購' })).toBeVisible()
  await button(page, '返回').click()
  await cards(page).last().click()
  await expect(page.getByText('結帳時自動 5% off')).toBeVisible()
  await page.evaluate(() => history.go(-2))
  await expect(rows(page).locator('.unread-mark')).toHaveCount(3)

  await button(page, /清空未讀/).click()
  await addFault(page, { path: 'setRead', ...refusal })
  await button(page, '確認').click()
  await expect(toast(page)).toHaveText('系統繁忙')
  await expect(redDot(page)).toHaveCount(1)
  await addFault(page, { path: 'unread/count', kind: 'status' })
  await button(page, '確認').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(tab(page).locator('.unread-mark')).toHaveCount(0)
  await expect(redDot(page)).toHaveCount(0)
})

test('conversations follow the driver, and are paged, read, deleted and cleared', async ({ page }) => {
  await openTab(page)
  await setSwitch(page, 'ride.pace', 'only step by step')
  await pressButton(page, 'ride.coming')
  await pressButton(page, 'chat.driverWrites')
  await chatTab(page).click()
  await expect(chatTab(page)).toHaveText('對話4')
  await pressButton(page, 'chat.driverShows')
  await expect(rows(page).first()).toHaveText(/2\s*陳師傅.*\[未讀\] \[圖片\]/)
  await expect(chatTab(page)).toHaveText('對話5')
  await toBottom(page)
  await expect(rows(page)).toHaveCount(13)

  await rows(page).first().click()
  await expect(page.locator('.chat-message-text')).toHaveCount(1)
  expect(queryOf(page).orderStatus).toBe('135')
  await page.goBack()
  await expect(chatTab(page)).toHaveText('對話3')

  await rows(page).nth(2).focus()
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await addFault(page, { path: 'Message/D2002', ...refusal })
  await button(page, '確認').click()
  await expect(toast(page)).toHaveText('系統繁忙')
  await button(page, '確認').click()
  await expect(chatTab(page)).toHaveText('對話2')

  await button(page, /清空未讀/).click()
  await page.getByRole('dialog', { name: '確認清空未讀？' }).getByRole('button', { name: '確認' }).click()
  await expect(chatTab(page)).toHaveText('對話')
  await expect(tab(page).locator('.unread-mark')).toHaveCount(0)
  await expect(redDot(page)).toHaveCount(1)
})

test('without the chat only notices show, and a pull brings new ones', async ({ page }) => {
  await setSwitch(page, 'ride.chat', 'closed')
  await openTab(page)
  await expect(chatTab(page)).toHaveCount(0)
  await pressButton(page, 'ride.searching')
  await pressButton(page, 'ride.next')
  await swipe(page, [200, 300], 200)
  await expect(rows(page).first()).toContainText('司機已接單')
})

test('signed out the tab asks nothing, and leads to the sign-in', async ({ page }) => {
  const asked = callsTo(page, /\/notice\/|RideOrderMessage/)
  await page.goto(`/#${TAB}`)
  for (const control of [rows(page).first(), button(page, '清空未讀')]) {
    await control.click()
    await onTop(page, '/pages/login/index')
    await page.goBack()
  }
  await expect(rows(page).filter({ hasText: '暫無新消息' })).toHaveCount(4)
  expect(asked).toEqual([])
})

test("the switches follow the phone's permission, and only that of benefits is the passenger's", async ({ page }) => {
  let sent = ''
  page.on('request', (request) => {
    if (request.url().includes('updateNoticeSetting')) sent = Object.values(request.postDataJSON()).join('')
  })
  await signIn(page)
  await steerPhone(page, { permissions: { notification: 'denied' } })
  await page.goto('/#/pagesPublic/pages/personal/setting/notification/notification')
  const [travel, benefits] = [page.getByRole('switch').first(), page.getByRole('switch').last()]
  await travel.click()
  await button(page, '取消').click()
  await benefits.click()
  await page.getByRole('dialog', { name: '通知設置' }).getByRole('button', { name: '去開啟' }).click()
  await answerPhone(page, 'notification')
  await answerPhone(page, 'back')
  await expect(benefits).toBeChecked()

  await travel.click()
  await expect(toast(page)).toContainText('暫不支持關閉')
  await benefits.click()
  await expect.poll(() => sent).toBe('110')
  await page.reload()
  await expect(travel).toBeChecked()
  await expect(benefits).not.toBeChecked()
})
