import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { answerPhone, steerPhone, tellPhone } from './phone'
import { addFault, clearFaults, expect, holdCalls, listed, pressButton, setClock, setSwitch, test } from './sandbox'
import { button, heading, settledBox, tapTwice, toast } from './screen'

const CHAT = '/pagesPublic/pages/message/dialogue'
const refusal = { kind: 'reply', reply: { code: 500, msg: '系統繁忙' }, times: 1 } as const

const input = (page: Page) => page.getByRole('textbox', { name: '請輸入內容...' })
const texts = (page: Page) => page.locator('.chat-message-text')
const composer = (page: Page) => page.locator('.chat-composer')
const hasHeight = (page: Page, px: number) =>
  expect.poll(async () => Math.round((await composer(page).boundingBox())!.height)).toBe(px)

const nextPoll = (page: Page) => page.clock.fastForward(5000)

async function openFromRide(page: Page) {
  await page.clock.install()
  await signIn(page)
  // The driver reads and answers only when a test moves the clock.
  await setClock(page, { speed: 0 })
  await setSwitch(page, 'ride.pace', 'only step by step')
  await page.goto(`/#${await pressButton(page, 'ride.coming')}`)
  await page.locator('.chat-bar-entry').click()
  await expect(heading(page, '陳師傅')).toBeVisible()
  await expect(button(page, '我已到達上車點。')).toBeVisible()
}

async function type(page: Page, text: string) {
  await button(page, '鍵盤').click()
  await expect(input(page)).toBeFocused()
  await page.keyboard.type(text)
}

/** Types a word that the keyboard is still composing. */
async function compose(page: Page, text: string) {
  const keyboard = await page.context().newCDPSession(page)
  await keyboard.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })
}

test('a text arrives once, in three languages, is read and answered; the translator gets no token', async ({
  page,
}) => {
  await openFromRide(page)
  await type(page, '我在A门口等')
  await addFault(page, { path: 'Message/send', ...refusal })
  await button(page, '發送').click()
  await expect(toast(page)).toHaveText('系統繁忙')
  await expect(input(page)).toHaveValue('我在A门口等')

  const translating = page.waitForRequest(/translate-api/)
  const release = await holdCalls(page, 'Message/send')
  await tapTwice(button(page, '發送'))
  expect((await translating).headers()).not.toHaveProperty('authorization')
  await page.keyboard.type('好')
  release()
  await expect(texts(page)).toHaveText(['我在A门口等'])
  await expect(input(page)).toHaveValue('好')
  await expect(input(page)).toBeFocused()
  await expect(page.locator('.chat-message')).toContainText('未讀')
  expect(await listed(page, 'chat.received')).toEqual(["我在A門口等 · 我在A门口等 · I'm waiting at door A"])

  await setClock(page, { jump: 10_000 })
  await nextPoll(page)
  await expect(texts(page)).toHaveText(['我在A门口等', '收到，我馬上到。'])
  await expect(page.locator('.chat-message.passenger')).toContainText('已讀')

  await page.goBack()
  await expect(page.getByText('點擊這裡，給司機發消息~')).toBeVisible()
  await pressButton(page, 'chat.driverShows')
  await nextPoll(page)
  await expect(page.locator('.chat-bar-entry')).toContainText('[圖片]')
})

test('the driver gets each message once, and the passenger hears of no failure, whichever answer is lost', async ({
  page,
}) => {
  const received = () => listed(page, 'chat.received').then((lines) => lines.length)
  await openFromRide(page)
  await type(page, '我在A門口等')
  await addFault(page, { path: 'Message/send', kind: 'lost', times: 1 })
  await button(page, '發送').click()
  await expect(texts(page)).toHaveText(['我在A門口等'])
  await expect(input(page)).toHaveValue('')
  expect(await toast(page).allTextContents()).not.toContain('系統錯誤')

  // The history doesn't come, but the passenger can write.
  await addFault(page, { path: 'getOrderMessage', kind: 'silent' })
  await button(page, '常用語').click()
  await button(page, '我已到達上車點。').click()
  await expect.poll(received).toBe(2)
  await expect(page.locator('.toast-layer.masks')).toHaveCount(0)

  // The answer doesn't come either, so nobody knows whether the message was sent until the history is here again.
  await clearFaults(page)
  await addFault(page, { path: 'getOrderMessage', kind: 'status' })
  await addFault(page, { path: 'Message/send', kind: 'lost', times: 1 })
  await type(page, '我帶著雨傘')
  await button(page, '發送').click()
  await expect(toast(page)).toHaveText('系統錯誤')
  await expect(input(page)).toHaveValue('我帶著雨傘')
  await clearFaults(page)
  await button(page, '發送').click()
  await expect(input(page)).toHaveValue('')
  await expect(texts(page)).toHaveText(['我在A門口等', '我已到達上車點。', '我帶著雨傘'])
  expect(await received()).toBe(3)
})

test('a double tap on the input line sends no phrase; a word still being composed is sent with the rest', async ({
  page,
}) => {
  await openFromRide(page)
  await page.getByRole('log').click()
  await button(page, '請輸入內容...').dblclick()
  await type(page, 'Please ')
  await compose(page, 'wait')
  await button(page, '發送').click()
  await expect(input(page)).toHaveValue('')
  expect(await listed(page, 'chat.received')).toEqual(['請稍等 · 请稍等 · Please wait'])

  await page.keyboard.type('a'.repeat(101))
  await expect(input(page)).toHaveValue('a'.repeat(100))
})

test('a tap on the input line sends no phrase when a message opens the phrases under the finger', async ({ page }) => {
  await openFromRide(page)
  const phrase = button(page, '我已到達上車點。')
  await page.getByRole('log').click()
  await expect(phrase).toHaveCount(0)

  const { x, y } = (await page.locator('.chat-composer-text').boundingBox())!
  await pressButton(page, 'chat.driverWrites')
  // The clock stands still from here, so that the taps are as quick on a busy machine.
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 6000)
  await expect(phrase).toBeVisible()
  await page.clock.runFor(100)
  // The last phrase now lies where the upper edge of the input line was.
  await page.touchscreen.tap(x + 60, y + 6)
  await page.mouse.click(x + 60, y + 6)
  await page.clock.resume()
  await phrase.click()
  await expect(page.locator('.chat-message.passenger')).toHaveCount(1)
  expect(await listed(page, 'chat.received')).toEqual([expect.stringContaining('我已到達上車點。')])
})

test('phrases that come late are not sent by a tap that was already on its way', async ({ page }) => {
  const release = await holdCalls(page, 'bizMessageTemplate/list')
  await page.clock.install()
  await signIn(page)
  await setSwitch(page, 'ride.pace', 'only step by step')
  await page.goto(`/#${await pressButton(page, 'ride.coming')}`)
  await page.locator('.chat-bar-entry').click()
  const { x, y } = await settledBox(button(page, '添加常用語'))
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 1000)
  release()
  await expect(button(page, '我已到達上車點。')).toBeVisible()
  await page.touchscreen.tap(x + 60, y + 80)
  await page.clock.resume()
  await button(page, '請稍等，我馬上到。').click()
  await expect(texts(page)).toHaveText(['請稍等，我馬上到。'])
})

test('a phrase of my own is added, sent, recalled in time and deleted', async ({ page }) => {
  await openFromRide(page)
  await button(page, '添加常用語').click()
  await button(page, '確認添加').click()
  await expect(toast(page)).toHaveText('請輸入常用語句')
  await page.getByRole('textbox').fill('我在巴士站')
  await tapTwice(button(page, '確認添加'))
  await button(page, '我在巴士站').click()
  await expect(texts(page)).toHaveText(['我在巴士站'])
  expect(await listed(page, 'chat.received')).toEqual(["我在巴士站 · 我在巴士站 · I'm at the bus stop"])

  await expect(button(page, '刪除')).toHaveCount(1)
  await button(page, '刪除').press('Enter')
  await expect(button(page, '我在巴士站')).toHaveCount(0)

  const mine = page.locator('.passenger .chat-message-text')
  await mine.hover()
  await page.mouse.down()
  await page.clock.runFor(700)
  await page.mouse.up()
  await addFault(page, { path: 'Message/withdraw', kind: 'lost', times: 1 })
  await button(page, '撤回').click()
  await expect(mine).toHaveCount(0)
  expect(await toast(page).allTextContents()).not.toContain('系統錯誤')

  await button(page, '常用語').click()
  await button(page, '請問您到哪裡了？').click()
  await expect(mine).toHaveCount(1)
  await addFault(page, { path: 'getOrderMessage', kind: 'reply', reply: { code: 200 } })
  await setClock(page, { jump: 121_000 })
  await button(page, '撤回').press('Enter')
  await expect(toast(page)).toHaveText('消息已超過可撤回時間')
  await expect(mine).toHaveCount(1)
})

test('a picture is sent and looked at; a failed upload sends nothing', async ({ page }) => {
  await steerPhone(page, { os: 'ios', permissions: { notification: 'authorized' } })
  await openFromRide(page)
  async function pick() {
    const chooser = page.waitForEvent('filechooser')
    await button(page, '發送圖片').click()
    await answerPhone(page, 'album')
    const buffer = await (await page.request.get('/static/sandbox/chat/corner.png')).body()
    await (await chooser).setFiles({ name: 'corner.png', mimeType: 'image/png', buffer })
  }
  await addFault(page, { path: 'uploadFileStorage', ...refusal })
  await pick()
  await expect(toast(page)).toHaveText('系統繁忙')
  await addFault(page, { path: 'Message/send', kind: 'lost', times: 1 })
  await pick()
  await button(page, '圖片').first().click()
  await expect(page.locator('.qv-picture-viewer img').first()).toBeVisible()
  expect(await toast(page).allTextContents()).not.toContain('系統錯誤')
  expect(await listed(page, 'chat.received')).toEqual(['a picture'])
})

test('the input line sits on the keyboard, wherever the phone puts it, and never on a message', async ({ page }) => {
  await steerPhone(page, { keyboardHeight: 300, insets: { top: 47, bottom: 34 } })
  await openFromRide(page)
  await hasHeight(page, 360)
  for (let count = 0; count < 8; count++) await pressButton(page, 'chat.driverWrites')
  await nextPoll(page)
  await expect(texts(page).nth(7)).toBeInViewport({ ratio: 1 })
  await texts(page).last().click()
  await hasHeight(page, 94)

  await button(page, '請輸入內容...').click()
  await button(page, '請輸入內容...').click()
  await expect(input(page)).toBeFocused()
  await hasHeight(page, 360)
  await expect(texts(page).last()).toBeInViewport({ ratio: 1 })
  await input(page).fill('一\n二\n三')
  await hasHeight(page, 400)
  await expect(texts(page).last()).toBeInViewport({ ratio: 1 })

  await page.setViewportSize({ width: 390, height: 544 })
  await hasHeight(page, 100)
  await page.setViewportSize({ width: 390, height: 844 })
  await input(page).blur()
  await hasHeight(page, 134)

  await button(page, '常用語').click()
  await button(page, '添加常用語').click()
  const lowerEdge = () => button(page, '確認添加').evaluate((element) => element.getBoundingClientRect().bottom)
  await expect(page.getByRole('textbox')).toBeFocused()
  await expect.poll(lowerEdge).toBeLessThan(844 - 300 - 40)
  await compose(page, '你好')
  await button(page, '確認添加').click()
  await expect(button(page, '你好')).toBeVisible()
})

test('the chat goes on with the driver to whom the ride was handed', async ({ page }) => {
  await openFromRide(page)
  await type(page, '我在門口')
  await button(page, '發送').click()
  await expect(texts(page)).toHaveText(['我在門口'])
  await pressButton(page, 'ride.reassign')
  await nextPoll(page)
  await expect(heading(page, '何師傅')).toBeVisible()
  await expect(texts(page)).toHaveCount(0)

  // After a reload there is no ride page below, which would know of a new driver.
  await page.reload()
  await expect(heading(page, '何師傅')).toBeVisible()
  await pressButton(page, 'ride.reassign')
  await type(page, '我帶著雨傘')
  await button(page, '發送').click()
  await expect(heading(page, '梁師傅')).toBeVisible()
  await button(page, '發送').click()
  await expect(texts(page)).toHaveText(['我帶著雨傘'])
})

test('a ride that is over can be read but not written to, whatever the link says', async ({ page }) => {
  await signIn(page)
  await addFault(page, { path: 'orderByTelecallOrderNo', ...refusal })
  await page.goto(`/#${CHAT}?orderNo=D2003&orderStatus=130`)
  await expect(texts(page)).toHaveCount(2)
  await button(page, '聯繫司機').click()
  await expect(toast(page)).toHaveText('暫無司機聯繫方式')
  await button(page, '我已到達上車點。').click()
  await expect(toast(page)).toHaveText('行程已結束，無法繼續發消息')

  // The app asks again for the order whose answer was lost.
  await tellPhone(page, { background: true })
  await tellPhone(page, { foreground: true })
  await expect(page.locator('.dialogue-over')).toBeVisible()
  await expect(button(page, '聯繫司機')).toHaveCount(0)
  await button(page, '圖片').first().click()
  await expect(toast(page)).toHaveText('圖片已過期')
  await button(page, '圖片').last().click()
  await expect(page.locator('.qv-picture-viewer img')).toHaveCount(1)
})
