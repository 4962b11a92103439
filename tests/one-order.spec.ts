import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { steerPhone, tellPhone } from './phone'
import { addFault, expect, holdCalls, listed, test } from './sandbox'
import { button, onTop, settledBox, toast } from './screen'

const MAP = '/pages/travel/macao'
const RIDE = '/pages/order/call/callDetails'
const SUBMIT = '/livery/order/submit'
const LIST = 'app/order/list'

const rides = (page: Page) => listed(page, 'ride.orders')
const call = (page: Page) => button(page, '確認呼叫').click()
const goBack = (page: Page) => tellPhone(page, { back: true })

async function startFromMap(page: Page, tab = '立即用車') {
  await page.goto(`/#${MAP}?lat=22.19057&lng=113.54481`)
  await page.getByRole('dialog').getByRole('button', { name: '關閉' }).click()
  await expect(page.locator('.pickup-row-place')).toContainText('議事亭前地')
  await page.getByRole('tab', { name: tab }).click()
  await page.locator('.ride-panel .qv-main-button').click()
}

async function searchFor(page: Page, place: string) {
  await page.getByRole('searchbox').fill(place)
  await page.locator('.site-item:visible', { hasText: place }).first().click()
}

/** Chooses a place on the map, which opens at the phone's position. */
async function choosePlaceOnMap(page: Page) {
  await steerPhone(page, { position: { latitude: 22.17668, longitude: 113.54202 } })
  await startFromMap(page)
  await button(page, /地圖/).click()
  await expect(page.locator('.point-name')).toContainText('旅遊塔')
  await button(page, '確認下車點').click()
}

async function bookAhead(page: Page) {
  await startFromMap(page, '網上預約')
  await searchFor(page, '旅遊塔')
  await button(page, '確認').click()
  await button(page, '馬上預約').click()
}

test.beforeEach(async ({ page }) => {
  await steerPhone(page, { permissions: { location: 'authorized' } })
  await signIn(page)
})

for (const [road, walk] of [
  ['a place chosen on the map', choosePlaceOnMap],
  ['a booking', bookAhead],
] as const) {
  test(`after ${road}, back from the ride leads to the taxi map`, async ({ page }) => {
    await walk(page)
    await call(page)
    await onTop(page, RIDE)
    await goBack(page)
    await onTop(page, MAP)
    await expect(page).toHaveURL(new RegExp(MAP))
    await page.reload()
    await onTop(page, MAP)
  })

  test(`after ${road}, who goes back while the order is out comes from the ride to the taxi map too`, async ({
    page,
  }) => {
    const answer = await holdCalls(page, SUBMIT)
    await walk(page)
    const sent = page.waitForRequest(`**${SUBMIT}`)
    await call(page)
    await sent
    await goBack(page)
    answer()
    await button(page, '查看訂單').click()
    await onTop(page, RIDE)
    await goBack(page)
    await onTop(page, MAP)
    expect(await rides(page)).toHaveLength(1)
  })
}

test('a taxi whose answer is lost is found, at once or at the next press', async ({ page }) => {
  await startFromMap(page)
  await searchFor(page, '旅遊塔')
  await addFault(page, { path: SUBMIT, kind: 'lost', times: 1 })
  // The press asks for the list when it begins, and again after the lost answer.
  await addFault(page, { path: LIST, kind: 'status', times: 2 })
  await call(page)
  await expect(page.getByRole('dialog')).toContainText('的士可能已在途中')
  expect((await toast(page).allTextContents()).join('')).toBe('')
  await page.getByRole('dialog').getByRole('button').click()
  await page.reload()
  await call(page)
  await expect(toast(page)).toContainText('訂單提交成功')
  await onTop(page, RIDE)
  expect(await rides(page)).toHaveLength(1)
})

test('a finger that taps again since the next page comes late calls no taxi there', async ({ page }) => {
  await page.clock.install()
  const show = await holdCalls(page, '/linePlan')
  await startFromMap(page)
  await page.getByRole('searchbox').fill('旅遊塔')
  const place = page.locator('.site-item:visible', { hasText: '旅遊塔' }).first()
  await settledBox(place)
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 1000)
  await place.tap()
  await page.clock.runFor(500)
  show()
  const { x, y, width, height } = await settledBox(button(page, '確認呼叫'))
  await page.touchscreen.tap(x + width / 2, y + height / 2)
  await page.clock.resume()
  await page.clock.fastForward(1000)
  await button(page, '確認呼叫').tap()
  await onTop(page, RIDE)
  expect(await rides(page)).toHaveLength(1)
})
