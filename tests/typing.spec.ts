import type { Locator, Page } from '@playwright/test'
import { signIn } from './passenger'
import { steerPhone } from './phone'
import { expect, listed, pressButton, test } from './sandbox'
import { button, drawn, openAsApp, settledBox } from './screen'

const top = (page: Page) => page.locator('.page-frame:visible').last()

test.beforeEach(async ({ page }) => {
  await steerPhone(page, { permissions: { notification: 'authorized' }, keyboardHeight: 336 })
  await signIn(page)
})

/** Whether a tap in the middle of the field would reach it. */
const isSeen = (field: Locator) =>
  field.evaluate((element) => {
    const { x, y, width, height } = element.getBoundingClientRect()
    return element.contains(document.elementFromPoint(x + width / 2, y + height / 2))
  })

for (const [place, order, opener, placeholder] of [
  ['a feedback', '', '', /請描述您的建議/],
  ['the reason for a refund', 'dealOrder.paid', '申請退款', /詳細填寫退款原因/],
  ['the name for a booked table', 'dealOrder.toReserve', '預約', '請輸入預約人姓名'],
] as const)
  test(`the keyboard leaves a field in sight that would lie under the page’s button: ${place}`, async ({ page }) => {
    await openAsApp(page, order ? await pressButton(page, order) : '/pages/personal/feedback/feedback')
    if (opener) await top(page).getByRole('button', { name: opener }).last().click()
    const field = top(page).getByPlaceholder(placeholder)
    await field.scrollIntoViewIfNeeded()
    const { y, height } = await settledBox(field)
    await field.click()
    // In an installed app the window shrinks when the keyboard opens. Here it ends just below the field.
    await page.setViewportSize({ width: 390, height: Math.round(y + height + 5) })
    // A browser scrolls by itself only if it has a keyboard of its own.
    await field.evaluate((element: HTMLElement & { scrollIntoViewIfNeeded(): void }) =>
      element.scrollIntoViewIfNeeded(),
    )
    await expect.poll(() => isSeen(field)).toBe(true)
  })

test('the first tap sends a long feedback, though the field loses the focus meanwhile', async ({ page }) => {
  await openAsApp(page, '/pages/personal/feedback/feedback')
  const field = top(page).getByRole('textbox')
  await field.click()
  // The keyboard opens.
  await page.setViewportSize({ width: 390, height: 508 })
  await field.fill('車票打不開\n'.repeat(12))
  await button(page, '提交').click()
  await expect(field).toHaveCount(0)
})

test('a second tap into the reason for a refund doesn’t send the refund, and a tap on the button does', async ({
  page,
}) => {
  await openAsApp(page, await pressButton(page, 'dealOrder.paid'))
  await button(page, '申請退款').click()
  await button(page, /退款原因/).click()
  await page.getByRole('radio').first().click()
  await page.getByRole('dialog').getByRole('button').last().click()
  // The closing list of reasons would take the tap.
  await expect(page.locator('.qv-popup')).toBeHidden()
  const field = top(page).getByPlaceholder(/詳細填寫退款原因/)
  const { x, y } = await settledBox(field)
  const tap = async (height = y + 24) => {
    await page.touchscreen.tap(x + 100, height)
    // Waits until the next tap no longer counts as half of a double tap.
    await page.waitForTimeout(500)
  }
  await tap()
  await expect(field).toBeFocused()
  await page.setViewportSize({ width: 390, height: 844 - 336 })
  await tap()
  await expect(field).toBeFocused()
  const refunds = async () => (await listed(page, 'dealOrder.orders')).filter((line) => line.includes('refunding'))
  expect(await refunds()).toEqual([])

  // Only the upper edge of the button is in sight. The tap on it closes the keyboard.
  const send = top(page).locator('.qv-foot-bar .qv-main-button')
  await top(page)
    .locator('.page-scroller')
    .evaluate((scroller) => scroller.scrollTo(0, scroller.scrollHeight - scroller.clientHeight - 40))
  await tap((await send.boundingBox())!.y + 5)
  await expect.poll(refunds).toHaveLength(1)
})

for (const [whose, address, placeholder] of [
  ['a parcel’s', '/pagesMall/pages/address/edit', '請填寫收貨人手機號碼'],
  ['one’s own', '/pages/personal/editPhone/index', '請輸入手機號'],
  ['somebody else’s, for a taxi', '/pages/travel/confirmCar/vicariousCall', '輸入乘車人手機號'],
] as const)
  test(`a phone number that is pasted with its area code loses no digit: ${whose}`, async ({ page }) => {
    await openAsApp(page, address)
    const field = top(page).getByPlaceholder(placeholder)
    await field.fill('+853 6688 1234')
    await expect(field).toHaveValue('66881234')
    // Cut to eleven characters, it would become a number of Macau again.
    await field.fill('+86 138 0013 8000')
    await expect(field).toHaveValue('86138001380')
  })

test('a code that is pasted with blanks loses no digit, and a seventh one changes nothing', async ({ page }) => {
  await openAsApp(page, '/pages/personal/editPhone/index')
  const field = top(page).getByPlaceholder('請輸入驗證碼')
  await field.fill(' 123 456 ')
  await expect(field).toHaveValue('123456')
  await field.press('End')
  await page.keyboard.type('7')
  await expect(field).toHaveValue('123456')
})

/** Spreads two fingers on the screen. */
async function spread(page: Page) {
  const phone = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove', apart: number) => {
    const touchPoints = [-apart, apart].map((off, id) => ({ x: 200, y: 500 + off, id }))
    return phone.send('Input.dispatchTouchEvent', { type, touchPoints })
  }
  await touch('touchStart', 40)
  for (let apart = 45; apart < 100; apart += 5) await touch('touchMove', apart)
  await phone.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

test.describe('in Android’s browser', () => {
  test.use({ isMobile: true })

  test('fingers enlarge a page, which doesn’t pass for an open keyboard', async ({ page }) => {
    await steerPhone(page, { keyboardHeight: 0 })
    await openAsApp(page, '/pages/personal/feedback/feedback')
    const field = page.getByPlaceholder(/請描述您的建議/)
    await field.click()
    await spread(page)
    await expect.poll(() => page.evaluate(() => visualViewport!.scale)).toBeGreaterThan(1.3)
    await drawn(page)
    await expect(field).toBeFocused()
    await expect(page.locator('.qv-foot-bar')).toHaveCSS('position', 'sticky')
  })
})
