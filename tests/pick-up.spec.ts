// The taxi comes to where the passenger is, or to the place that the passenger has chosen.
import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { steerPhone, tellPhone } from './phone'
import { MORNING, addFault, expect, listed, pass, pressButton, setConfig, setSwitch, test } from './sandbox'
import { button, onTop, openAsApp, toast } from './screen'

const HOME = '/pages/travel/index'
const MAP = '/pages/travel/macao'
const AHEAD = '/pagesTravel/pages/travel/bookService'
const PLAN = '/pagesTravel/pages/travel/linePlan'
const CAR = '/pages/travel/confirmCar/momentCar'
const SEARCH = '/pages/travel/siteSelect/siteSelect'
const RIDE = '/pages/order/call/callDetails'
const SQUARE = { latitude: 22.19068, longitude: 113.54511 }
const TOWER = { latitude: 22.17668, longitude: 113.54202 }
const MINUTE = 60_000
const HOUR = 60 * MINUTE

type Position = { latitude: number; longitude: number; accuracy?: number }

const top = (page: Page) => page.locator('.page-frame:visible').last()
const pickup = (page: Page) => top(page).locator('.pickup-name b')
/** The name of the place under the pin, on the map where a pick-up is chosen. */
const pointName = (page: Page) => top(page).locator('.point-name')
const start = (page: Page) => top(page).locator('.ride-panel .qv-main-button')

async function open(page: Page, path = HOME) {
  await page.goto(`/#${path}`)
  await expect(pickup(page)).toHaveText('議事亭前地旁')
}

async function search(page: Page, place: string) {
  await top(page).getByRole('searchbox').fill(place)
  await top(page).locator('.site-item:visible', { hasText: place }).first().click()
}

/** Goes on to the page that calls the taxi, over a destination if the operator requires one. */
async function goOn(page: Page, needsDropOff = true) {
  await start(page).click()
  if (needsDropOff) await search(page, '官也街')
  await onTop(page, needsDropOff ? PLAN : CAR)
}

async function goBackTo(page: Page, path: string) {
  await tellPhone(page, { back: true })
  await onTop(page, path)
}

/** Looks at the orders and comes back to the home tab. */
async function lookAtOrders(page: Page) {
  const tab = (name: string) => page.locator('.tab-bar:visible').getByRole('button', { name })
  await tab('訂單').click()
  await onTop(page, '/pages/order/index')
  await tab('首頁').click()
  await onTop(page, HOME)
}

/** Presses the call button until the order leaves, and gives the place to which the taxi is sent. */
async function calledTo(page: Page): Promise<string> {
  const sent = page.waitForRequest(/order\/submit/)
  const call = button(page, '確認呼叫')
  await expect(async () => {
    if (await call.isVisible()) await call.click({ timeout: 500 })
    await expect(page.locator(`[data-path="${RIDE}"]:visible`)).toBeVisible({ timeout: 3000 })
  }).toPass()
  const order = (await sent).postDataJSON()
  expect(order).not.toHaveProperty('phone')
  return order.address
}

/** Leaves the app, and comes back to it at another place, hours later unless a time is given. */
async function comeBackAt(page: Page, position: Position, positionDelay = 0, later = 3 * HOUR) {
  await tellPhone(page, { background: true })
  await steerPhone(page, { position, positionDelay })
  await pass(page, later)
  await tellPhone(page, { foreground: true })
}

async function choosePickup(page: Page, place: string) {
  const map = new URL(page.url()).hash.slice(1).split('?')[0]!
  await pickup(page).click()
  await search(page, place)
  await onTop(page, map)
  await expect(pickup(page)).toHaveText(place)
}

async function nameRider(page: Page) {
  await button(page, '幫人叫車').click()
  await page.getByRole('textbox', { name: '輸入乘車人手機號' }).fill('66880003')
  await button(page, '確認').click()
  await onTop(page, PLAN)
}

test.beforeEach(async ({ page }) => {
  await steerPhone(page, { permissions: { location: 'authorized', notification: 'authorized' } })
  await addFault(page, { path: 'getAppVersionUpdate', kind: 'silent' })
  await addFault(page, { path: 'advert/list', kind: 'reply', reply: { code: 200, data: [] } })
  await signIn(page)
})

for (const [name, path, needsDropOff] of [
  ['home tab', HOME, true],
  ['taxi map', MAP, true],
  ['taxi map without a drop-off', MAP, false],
] as const)
  test(`after a ride the pin of the ${name} stands where the passenger has got off`, async ({ page }) => {
    if (!needsDropOff) await setSwitch(page, 'config.dropOff', 'not required')
    await open(page, path)
    await goOn(page, needsDropOff)
    expect(await calledTo(page)).toBe('議事亭前地旁')
    await steerPhone(page, { position: TOWER })
    await goBackTo(page, path)
    await expect(pickup(page)).toHaveText(/旅遊塔/)
  })

test.describe('hours later at another place', () => {
  test.beforeEach(({ page }) => page.clock.install())

  for (const needsDropOff of [true, false])
    test(`a quick tap on the map, ${needsDropOff ? 'with' : 'without'} a drop-off, calls the taxi there`, async ({
      page,
    }) => {
      if (!needsDropOff) await setSwitch(page, 'config.dropOff', 'not required')
      await open(page)
      await comeBackAt(page, TOWER, 3000)
      await goOn(page, needsDropOff)
      expect(await calledTo(page)).toMatch(/旅遊塔/)
    })

  test('a quick tap on the home tab’s service calls the taxi there', async ({ page }) => {
    await open(page)
    await comeBackAt(page, TOWER, 3000)
    await button(page, '電召的士').click()
    await onTop(page, MAP)
    await expect(pickup(page)).not.toBeEmpty()
    await goOn(page)
    expect(await calledTo(page)).toMatch(/旅遊塔/)
  })

  test('a search that was left open calls the taxi there, also when the browser loads it anew', async ({ page }) => {
    await open(page)
    await start(page).click()
    await onTop(page, SEARCH)
    await comeBackAt(page, TOWER)
    await page.reload()
    await search(page, '官也街')
    expect(await calledTo(page)).toMatch(/旅遊塔/)
  })

  test('a search for the destination that was left open calls the taxi there, though the pick-up was typed', async ({
    page,
  }) => {
    await open(page)
    await choosePickup(page, '大三巴牌坊')
    await start(page).click()
    await onTop(page, SEARCH)
    await comeBackAt(page, TOWER)
    await search(page, '官也街')
    expect(await calledTo(page)).toMatch(/旅遊塔/)
  })

  test('a search for the pick-up that was left open leads to a map of the new place', async ({ page }) => {
    await open(page)
    await pickup(page).click()
    await onTop(page, SEARCH)
    await comeBackAt(page, TOWER)
    await button(page, '地圖選點').click()
    await expect(pointName(page)).toHaveText(/旅遊塔/)
  })

  for (const needsDropOff of [true, false])
    test(`a map for the pick-up that was left open, ${needsDropOff ? 'with' : 'without'} a drop-off, calls the taxi there`, async ({
      page,
    }) => {
      if (!needsDropOff) await setSwitch(page, 'config.dropOff', 'not required')
      await open(page)
      await pickup(page).click()
      await button(page, '地圖選點').click()
      await expect(pointName(page)).toHaveText('議事亭前地旁')
      await comeBackAt(page, TOWER, 3000)
      await button(page, '確認上車點').click()
      await onTop(page, needsDropOff ? HOME : CAR)
      if (needsDropOff) await goOn(page)
      expect(await calledTo(page)).toMatch(/旅遊塔/)
    })

  test('a planned route begins there, unless its pick-up was typed', async ({ page }) => {
    await open(page)
    await goOn(page)
    await comeBackAt(page, TOWER)
    await expect(button(page, /^更改上車地點.*旅遊塔/)).toBeVisible()
    await button(page, /^更改上車地點/).click()
    await search(page, '大三巴牌坊')
    await onTop(page, PLAN)
    await comeBackAt(page, TOWER)
    expect(await calledTo(page)).toBe('大三巴牌坊')
  })

  test('a place whose name comes late makes the passenger look at the old one', async ({ page }) => {
    await open(page)
    await goOn(page)
    await addFault(page, { path: 'regeo', kind: 'silent' })
    await comeBackAt(page, TOWER, 0, 8 * MINUTE)
    await button(page, '確認呼叫').click()
    await expect(toast(page)).toHaveText('未能確認您的位置。如在議事亭前地旁上車，請再確認呼叫')
    expect(await listed(page, 'ride.orders')).toEqual([])
  })

  test('a ride for later still begins where its booking page has shown it', async ({ page }) => {
    await open(page)
    await page.getByRole('tab', { name: '網上預約' }).click()
    await comeBackAt(page, TOWER, 3000)
    await start(page).click()
    await search(page, '官也街')
    await onTop(page, AHEAD)
    await expect(page.locator('.book-pickup')).toContainText('旅遊塔')
    // The ride is for tomorrow, so that its time isn't over hours later.
    await page.getByRole('spinbutton').first().press('ArrowDown')
    await button(page, '確認').click()
    await expect(page.getByRole('dialog')).toHaveCount(0)
    await comeBackAt(page, SQUARE)
    await page.reload()
    await button(page, '馬上預約').click()
    await expect(button(page, /^更改上車地點.*旅遊塔/)).toBeVisible()
  })

  test('a taxi for somebody else that is called before the phone is found goes there too', async ({ page }) => {
    await open(page)
    await comeBackAt(page, TOWER, 4000)
    await goOn(page)
    await nameRider(page)
    expect(await calledTo(page)).toMatch(/旅遊塔/)
  })

  test('a taxi for somebody else goes to the place where it was called', async ({ page }) => {
    await open(page)
    await goOn(page)
    await nameRider(page)
    await comeBackAt(page, TOWER)
    expect(await calledTo(page)).toBe('議事亭前地旁')
  })

  test('a typed pick-up has gone, though it stayed over a look at the orders and a search that was given up', async ({
    page,
  }) => {
    await open(page)
    await choosePickup(page, '大三巴牌坊')
    await lookAtOrders(page)
    await goOn(page)
    await addFault(page, { path: 'order/submit', kind: 'reply', reply: { code: 500, msg: '系統繁忙' }, times: 1 })
    expect(await calledTo(page)).toBe('大三巴牌坊')
    await button(page, '取消訂單').click()
    await page.getByRole('dialog').getByRole('button', { name: '取消訂單' }).click()
    await expect(page.getByText('訂單取消成功')).toBeVisible()
    await goBackTo(page, HOME)
    await expect(pickup(page)).toHaveText('大三巴牌坊')
    await comeBackAt(page, TOWER, 3000)
    await goOn(page)
    expect(await calledTo(page)).toMatch(/旅遊塔/)
  })

  test('a phone that isn’t found makes the passenger look at the pick-up once', async ({ page }) => {
    await open(page)
    await comeBackAt(page, TOWER, 600_000)
    await goOn(page)
    await button(page, '確認呼叫').click()
    await expect(toast(page)).toHaveText('未能確認您的位置。如在議事亭前地旁上車，請再確認呼叫')
    await button(page, '確認呼叫').click()
    await onTop(page, RIDE)
  })
})

test.describe('after a ride of a few minutes', () => {
  test.beforeEach(async ({ page }) => {
    await page.clock.install()
    await setSwitch(page, 'ride.pace', 'only step by step')
  })

  async function takeSteps(page: Page, steps: number) {
    for (let step = 0; step < steps; step++) await pressButton(page, 'ride.next')
  }

  /** Lets the taxi come, go and arrive at the tower, minutes after the call. */
  async function ride(page: Page, steps = 5, positionDelay = 0) {
    await takeSteps(page, steps)
    await comeBackAt(page, TOWER, positionDelay, 6 * MINUTE)
  }

  /** Goes back to the home tab, and closes the window that reminds of the ride. */
  async function goHome(page: Page) {
    await goBackTo(page, HOME)
    await closeReminder(page)
  }

  async function closeReminder(page: Page) {
    await expect(page.getByRole('dialog')).toBeVisible()
    await tellPhone(page, { back: true })
    await expect(page.getByRole('dialog')).toHaveCount(0)
  }

  test('the next taxi doesn’t come to the typed pick-up of the last one', async ({ page }) => {
    await open(page)
    await choosePickup(page, '大三巴牌坊')
    await goOn(page)
    expect(await calledTo(page)).toBe('大三巴牌坊')
    await ride(page)
    await expect(top(page)).toContainText('去支付')
    await goHome(page)
    await expect(pickup(page)).toHaveText(/旅遊塔/)
  })

  test('nor does it if the passenger has left the ride’s page long before', async ({ page }) => {
    await open(page)
    await choosePickup(page, '大三巴牌坊')
    await goOn(page)
    await calledTo(page)
    await goHome(page)
    await expect(pickup(page)).toHaveText('大三巴牌坊')
    await ride(page)
    await expect(pickup(page)).toHaveText(/旅遊塔/)
  })

  test('a phone that isn’t found makes the passenger look at the pick-up', async ({ page }) => {
    await open(page)
    await goOn(page)
    await calledTo(page)
    await ride(page, 5, HOUR)
    await expect(top(page)).toContainText('去支付')
    await goHome(page)
    await goOn(page)
    await button(page, '確認呼叫').click()
    await expect(toast(page)).toContainText('未能確認您的位置')
    expect(await listed(page, 'ride.orders')).toHaveLength(1)
  })

  for (const isAnswered of [true, false])
    test(`nor does a phone that isn’t found after the ride trust the place where it has waited for the taxi, ${isAnswered ? 'which has come' : 'of which nobody tells'}`, async ({
      page,
    }) => {
      await open(page)
      await goOn(page)
      await calledTo(page)
      await pass(page, MINUTE)
      await goHome(page)
      if (!isAnswered) await addFault(page, { path: 'app/livery/order/', kind: 'silent' })
      await ride(page, 5, HOUR)
      await closeReminder(page)
      await goOn(page)
      await button(page, '確認呼叫').click()
      await expect(toast(page)).toContainText('未能確認您的位置')
      expect(await listed(page, 'ride.orders')).toHaveLength(1)
    })

  test('a pick-up that was typed after a ride needs one press, though the app was closed during the ride', async ({
    page,
  }) => {
    // The fare is paid by itself, or an unpaid ride would be in the way.
    await pressButton(page, 'payment.bindCards')
    await open(page)
    await goOn(page)
    await calledTo(page)
    await page.goto('about:blank')
    await takeSteps(page, 5)
    await steerPhone(page, { position: TOWER })
    await pass(page, 3 * HOUR)
    await page.goto(`/#${HOME}`)
    await expect(pickup(page)).toHaveText(/旅遊塔/)
    await choosePickup(page, '大三巴牌坊')
    await goOn(page)
    await button(page, '確認呼叫').click()
    await onTop(page, RIDE)
  })

  test('an ordinary taxi that was called as well takes the typed pick-up along', async ({ page }) => {
    await setConfig(page, { isOpenOnceCall: 1, searchDuration: 40, firstNotifyTime: 120, lastNotifyTime: 180 })
    await setSwitch(page, 'ride.story', 'is taken by an ordinary taxi, once that is called too')
    await open(page)
    await choosePickup(page, '大三巴牌坊')
    await goOn(page)
    await calledTo(page)
    await expect(page.getByRole('timer')).toBeVisible()
    await page.clock.runFor(42_000)
    await button(page, /同時呼叫\s*普通的士/).click()
    await expect(page.getByRole('dialog')).toHaveCount(0)
    await takeSteps(page, 1)
    await expect(page.locator('iframe')).toHaveAttribute('src', /itinerary/)
    await goBackTo(page, HOME)
    await comeBackAt(page, TOWER, 0, 6 * MINUTE)
    await expect(pickup(page)).toHaveText(/旅遊塔/)
  })

  test('a taxi that was called in another tab takes the typed pick-up along', async ({ page, context }) => {
    await open(page)
    await choosePickup(page, '大三巴牌坊')
    const otherTab = await context.newPage()
    await open(otherTab)
    await goOn(otherTab)
    await calledTo(otherTab)
    await otherTab.close()
    await ride(page)
    await expect(pickup(page)).toHaveText(/旅遊塔/)
  })

  test('a typed pick-up must be looked at while nobody tells whether its taxi has come', async ({ page }) => {
    await open(page)
    await choosePickup(page, '大三巴牌坊')
    await goOn(page)
    await calledTo(page)
    await goHome(page)
    await addFault(page, { path: 'app/livery/order/', kind: 'silent' })
    await ride(page)
    await closeReminder(page)
    await goOn(page)
    await button(page, '確認呼叫').click()
    await expect(toast(page)).toContainText('未能確認您的位置')
    expect(await listed(page, 'ride.orders')).toHaveLength(1)
  })

  for (const needsDropOff of [true, false])
    test(`a booked taxi takes along the pick-up of an open page that was ${needsDropOff ? 'typed' : 'confirmed on the map'}`, async ({
      page,
    }) => {
      if (!needsDropOff) await setSwitch(page, 'config.dropOff', 'not required')
      await open(page)
      await openAsApp(page, await pressButton(page, 'ride.linedUp'))
      await expect(top(page)).toContainText('預約成功')
      await goBackTo(page, HOME)
      if (needsDropOff) {
        await goOn(page)
        await button(page, /^更改上車地點/).click()
        await search(page, '大三巴牌坊')
        await onTop(page, PLAN)
      } else {
        await pickup(page).click()
        await button(page, '地圖選點').click()
        await expect(pointName(page)).toHaveText('議事亭前地旁')
        await button(page, '確認上車點').click()
        await onTop(page, CAR)
      }
      await pass(page, 25 * MINUTE)
      await takeSteps(page, 4)
      await comeBackAt(page, TOWER)
      expect(await calledTo(page)).toMatch(/旅遊塔/)
    })

  test('a second taxi for the same group comes to the same typed pick-up without a question', async ({ page }) => {
    await open(page)
    await choosePickup(page, '大三巴牌坊')
    await goOn(page)
    await calledTo(page)
    await pressButton(page, 'ride.next')
    await pass(page, 3 * MINUTE)
    await goBackTo(page, HOME)
    await goOn(page)
    await button(page, '確認呼叫').click()
    await expect.poll(() => listed(page, 'ride.orders')).toHaveLength(2)
    expect((await listed(page, 'ride.orders'))[0]).toContain('大三巴牌坊 →')
  })

  test('a taxi for somebody else has its pick-up for itself once a driver has taken it', async ({ page }) => {
    await open(page)
    await choosePickup(page, '大三巴牌坊')
    await goOn(page)
    await nameRider(page)
    await calledTo(page)
    await pressButton(page, 'ride.next')
    await expect(top(page)).toContainText('司機正在努力趕來')
    await goBackTo(page, HOME)
    await expect(pickup(page)).toHaveText('議事亭前地旁')
  })
})

test.describe('after the phone’s clock, which was three hours ahead, was set right', () => {
  const WRONG = 3 * HOUR

  test.beforeEach(({ page }) => page.clock.install({ time: MORNING.valueOf() + WRONG }))

  async function comeBackInTime(page: Page, position: Position, later: number) {
    await page.clock.setSystemTime((await page.evaluate(() => Date.now())) - WRONG)
    await comeBackAt(page, position, 0, later)
  }

  test('a pick-up that was typed before has gone an hour later', async ({ page }) => {
    await open(page)
    await choosePickup(page, '大三巴牌坊')
    await comeBackInTime(page, TOWER, HOUR)
    await expect(pickup(page)).toHaveText(/旅遊塔/)
  })

  test('a taxi comes to the typed pick-up, though an earlier one was called by the wrong clock', async ({ page }) => {
    await setSwitch(page, 'ride.pace', 'only step by step')
    // The fare is paid by itself, or the home tab would remind of the ride.
    await pressButton(page, 'payment.bindCards')
    await open(page)
    await goOn(page)
    await calledTo(page)
    for (let step = 0; step < 5; step++) await pressButton(page, 'ride.next')
    await pass(page, 6 * MINUTE)
    await expect(top(page)).toContainText('非常滿意')
    await goBackTo(page, HOME)
    await comeBackInTime(page, SQUARE, HOUR / 2)
    await choosePickup(page, '大三巴牌坊')
    await goOn(page)
    expect(await calledTo(page)).toBe('大三巴牌坊')
  })
})

test('«繼續等待» after a long search names the pick-up before it calls another taxi there', async ({ page }) => {
  await page.clock.install()
  await setSwitch(page, 'ride.story', 'finds nobody who answers')
  await open(page)
  await goOn(page)
  await calledTo(page)
  await comeBackAt(page, TOWER, 0, 20 * MINUTE)
  await button(page, '繼續等待').dblclick()
  await expect(toast(page)).toHaveText('未能確認您的位置。如在議事亭前地旁上車，請再確認呼叫')
  expect(await listed(page, 'ride.orders')).toHaveLength(1)
  await button(page, '繼續等待').click()
  await expect.poll(() => listed(page, 'ride.orders')).toHaveLength(2)
})

test('the second taxi map keeps a typed pick-up when the browser loads it anew', async ({ page }) => {
  await open(page)
  await button(page, '電召的士').click()
  await onTop(page, MAP)
  await choosePickup(page, '大三巴牌坊')
  await page.reload()
  await expect(pickup(page)).toHaveText('大三巴牌坊')
})

test.describe('indoors, where the phone knows only its cell', () => {
  const CELL = { ...TOWER, accuracy: 1500 }

  test('the pick-up stays, and must be looked at after some time', async ({ page }) => {
    await page.clock.install()
    await open(page)
    await comeBackAt(page, CELL, 0, 2 * MINUTE)
    await button(page, '顯示我的位置').click()
    await expect(toast(page)).toContainText('暫未獲取到位置信息')
    await goOn(page)
    await comeBackAt(page, CELL)
    await button(page, '確認呼叫').click()
    await expect(toast(page)).toHaveText('未能確認您的位置。如在議事亭前地旁上車，請再確認呼叫')
    expect(await calledTo(page)).toBe('議事亭前地旁')
  })

  for (const isPlanned of [true, false])
    test(`${isPlanned ? 'a planned route' : 'the map'} follows the phone far away, and the new place must be looked at`, async ({
      page,
    }) => {
      await page.clock.install()
      await open(page)
      if (isPlanned) await goOn(page)
      await comeBackAt(page, { ...TOWER, accuracy: 200 }, 0, 8 * MINUTE)
      await expect(isPlanned ? button(page, /^更改上車地點/) : pickup(page)).toContainText('旅遊塔')
      if (!isPlanned) await goOn(page)
      await button(page, '確認呼叫').click()
      await expect(toast(page)).toHaveText(/^未能確認您的位置。如在.*旅遊塔.*上車，請再確認呼叫$/)
      expect(await calledTo(page)).toMatch(/旅遊塔/)
    })

  test('the map for the pick-up begins at the known one', async ({ page }) => {
    await open(page)
    await steerPhone(page, { position: CELL })
    await pickup(page).click()
    await onTop(page, SEARCH)
    await button(page, '地圖選點').click()
    await expect(pointName(page)).toHaveText('議事亭前地旁')
  })

  test('a first pick-up must be looked at', async ({ page }) => {
    await steerPhone(page, { position: CELL })
    await page.goto(`/#${HOME}`)
    await expect(pickup(page)).toHaveText(/旅遊塔/)
    await goOn(page)
    await button(page, '確認呼叫').click()
    await expect(toast(page)).toContainText('未能確認您的位置')
  })
})
