// The app orders the taxi that the page shows, and only one, whatever gets lost or comes late.
import type { Page } from '@playwright/test'
import { pageUrl } from '../src/shell/address'
import { signIn } from './passenger'
import { leaveAndReturn, steerPhone, tellPhone } from './phone'
import {
  addFault,
  changeAnswer,
  clearFaults,
  day,
  expect,
  holdCalls,
  listed,
  pass,
  pressButton,
  setConfig,
  setSwitch,
  test,
} from './sandbox'
import { button, onTop, openAsApp, toast, waveAwayPopups } from './screen'
import { reloadWhileOrdering } from './slow-reload'

type Spot = [title: string, lat: number, lng: number]
const SQUARE: Spot = ['議事亭前地', 22.19057, 113.54481]
const RUINS: Spot = ['大三巴牌坊', 22.19467, 113.54601]
const TOWER: Spot = ['澳門旅遊塔', 22.17668, 113.54202]

const HOME = '/pages/travel/index'
const MAP = '/pages/travel/macao'
const PLAN = '/pagesTravel/pages/travel/linePlan'
const CAR = '/pages/travel/confirmCar/momentCar'
const RIDE = '/pages/order/call/callDetails'
const SUBMIT = '/livery/order/submit'
const CANCEL = '/livery/order/cancel'
const LIST = 'app/order/list'
/** Each press asks for the list when it begins, and once more if an order is in doubt. */
const LOOKS = 2
const ACCOUNT = 'queryGroupUser'

const rides = (page: Page) => listed(page, 'ride.orders')
const dialog = (page: Page) => page.getByRole('dialog')
const callButton = (page: Page) => button(page, '確認呼叫')
const ride = (page: Page) => page.locator(`[data-path="${RIDE}"]:visible`)
const dropOff = (page: Page) => button(page, /^更改目的地/)
const bookable = (page: Page) =>
  setConfig(page, { earliestBookingTime: `${day(1)} 08:57:00`, latestBookingTime: `${day(9)} 18:30:00` })

type Choice = { from?: Spot; useTime?: string; carKindId?: number }

async function open(page: Page, path: string, { from = SQUARE, useTime, carKindId }: Choice = {}) {
  const [title, lat, lng] = from
  const [toAddress, toLat, toLon] = TOWER
  const result = { title, address: title, adCode: '820000', scope: true, location: { lat, lng } }
  const addressDetails = { result, toAddress, toLat, toLon, timePicker: useTime && { useTime } }
  await openAsApp(page, pageUrl(path, { appointment: useTime ? 1 : 0, pageFrom: 'INDEX', addressDetails, carKindId }))
  await expect(callButton(page)).toBeVisible()
}

async function openPlan(page: Page, choice?: Choice) {
  await open(page, PLAN, choice)
  await expect(page.locator('.car-box-fare:visible')).toContainText('MOP')
}

/** Presses the call button and waits for the result: a ride, a message, or a button that can be pressed again. */
async function call(page: Page) {
  await callButton(page).click()
  // The page may look for a lost order for a while.
  await expect(ride(page).or(dialog(page)).or(callButton(page)).first()).toBeVisible({ timeout: 30_000 })
}

/** Calls a taxi whose answer is lost, while the list of orders can't be loaded. */
async function callInDoubt(page: Page) {
  await addFault(page, { path: SUBMIT, kind: 'lost', times: 1 })
  await addFault(page, { path: LIST, kind: 'status', times: LOOKS })
  await callButton(page).click()
  await expect(dialog(page)).toContainText('的士可能已在途中')
  await dialog(page).getByRole('button').click()
}

async function callAgainWithoutRide(page: Page) {
  if (await ride(page).isVisible()) return
  if (await dialog(page).isVisible()) await tellPhone(page, { back: true })
  await call(page)
}

/**
 * Expects an order with this wish. The page may first tell of an earlier taxi, and keep the wish for the next press.
 */
async function expectOrdered(page: Page, wish: string) {
  await call(page)
  await callAgainWithoutRide(page)
  expect(await rides(page)).toContainEqual(expect.stringContaining(wish))
}

/**
 * Expects that the press shows the earlier taxi and keeps the passenger's choice, which goes out with the next press.
 */
async function expectToldAndOrdered(page: Page, earlier: string, wish: string) {
  await callButton(page).click()
  await expect(dialog(page)).toContainText(earlier)
  expect(await rides(page)).toHaveLength(1)
  await dialog(page).getByRole('button', { name: '查看訂單' }).click()
  await onTop(page, RIDE)
  await tellPhone(page, { back: true })
  await onTop(page, PLAN)
  await callButton(page).click()
  await onTop(page, RIDE)
  expect(await rides(page)).toEqual([expect.stringContaining(wish), expect.anything()])
}

/** Calls a taxi for which no car is found, until the passenger is asked whether to wait on. */
async function askToWaitOn(page: Page) {
  await setSwitch(page, 'ride.story', 'finds nobody who answers')
  await setConfig(page, { isOpenOnceCall: 0, enableFinalFixedSearch: 0, firstNotifyTime: 2 })
  await openPlan(page)
  await callButton(page).click()
  await onTop(page, RIDE)
}

/** A question that has only just appeared may not take a tap yet. */
const waitOn = (page: Page) =>
  expect(async () => {
    await button(page, '繼續等待').click()
    await expect(button(page, '繼續等待')).toBeHidden({ timeout: 1000 })
  }).toPass()

test.beforeEach(async ({ page }) => {
  await steerPhone(page, { permissions: { location: 'authorized', notification: 'authorized' } })
  await signIn(page)
})

test.describe('an earlier taxi never passes for the one that is wished for', () => {
  test('when the drop-off has been corrected', async ({ page }) => {
    await openPlan(page)
    await callInDoubt(page)
    await dropOff(page).locator('.marker-callout').click()
    await page.getByRole('searchbox').fill('威尼斯人')
    await page.locator('.site-item:visible', { hasText: '威尼斯人' }).first().click()
    await expect(dropOff(page)).toContainText('威尼斯人')
    await expectToldAndOrdered(page, '議事亭前地 → 澳門旅遊塔', '議事亭前地 → 澳門威尼斯人')
  })

  test('when that one is booked for another day', async ({ page }) => {
    await bookable(page)
    await openPlan(page, { useTime: `${day(1)} 12:05:00` })
    await callInDoubt(page)
    await openPlan(page)
    await expectToldAndOrdered(page, '明天 12:05, 議事亭前地 → 澳門旅遊塔', 'orderType 1')
  })

  test('when another account and car have been chosen', async ({ page }) => {
    await setSwitch(page, 'travel.group', 'in order')
    await openPlan(page)
    await expect(page.getByRole('tab', { name: '月結' })).toHaveAttribute('aria-selected', 'true')
    await callInDoubt(page)
    await page.getByRole('tab', { name: '個人' }).click()
    await button(page, '車型偏好').click()
    await page.getByRole('button', { name: '大型車' }).click()
    await expectToldAndOrdered(
      page,
      '議事亭前地 → 澳門旅遊塔',
      'carKindId 12 · peopleNum 7 · groupId 2 · isGroupOrder 0',
    )
  })

  test('when that one is over and only unpaid', async ({ page }) => {
    await pressButton(page, 'ride.unpaid')
    await openPlan(page, { from: RUINS })
    await page.route(`**${SUBMIT}`, (route) => route.abort('connectionreset'), { times: 1 })
    await expectOrdered(page, '100 searching')
  })
})

test.describe('an order that reaches the back end late stays the only one', () => {
  test('when the page is opened anew and the button pressed again', async ({ page }) => {
    await openPlan(page)
    await page.route(`**${SUBMIT}`, () => {}, { times: 1 })
    const sent = page.waitForRequest(`**${SUBMIT}`)
    await callButton(page).click()
    const order = await sent
    await page.reload()
    const looked = page.waitForResponse(new RegExp(LIST))
    const pressed = call(page)
    await looked
    await page.request.fetch(order)
    await pressed
    expect(await rides(page)).toHaveLength(1)
  })

  test('when the connection breaks and the button is pressed again', async ({ page }) => {
    await openPlan(page)
    await page.route(`**${SUBMIT}`, (route) => route.abort('connectionreset'), { times: 1 })
    const sent = page.waitForRequest(`**${SUBMIT}`)
    const pressed = call(page)
    const order = await sent
    const arrived = page.waitForTimeout(3000).then(() => page.request.fetch(order))
    await pressed
    await callAgainWithoutRide(page)
    await arrived
    expect(await rides(page)).toHaveLength(1)
  })
})

test('a back end that takes its time gets one order, from two tabs and over a reload', async ({ page, context }) => {
  await addFault(page, { path: SUBMIT, kind: 'slow', delay: 8000, times: 1 })
  const other = await context.newPage()
  for (const tab of [page, other]) await openPlan(tab)
  const sent = page.waitForRequest(`**${SUBMIT}`)
  await callButton(page).click()
  await sent
  await page.reload()
  for (const tab of [page, other]) await callButton(tab).click()
  for (const tab of [page, other]) await onTop(tab, RIDE)
  expect(await rides(page)).toHaveLength(1)
})

test.describe('a taxi that is answered during a slow reload is on the screen after it, and the only one', () => {
  test('also when the passenger reloads again before the app has come', async ({ page }) => {
    await openPlan(page)
    let isSlow = true
    await page.route(/\.js$/, (route) => (isSlow ? undefined : route.continue()))
    await reloadWhileOrdering(page, SUBMIT, () => callButton(page).click())
    await expect(page.locator('.page-frame')).toHaveCount(0)
    isSlow = false
    await page.reload()
    await expect(page.getByRole('timer')).toBeVisible()
    expect(await rides(page)).toHaveLength(1)
  })

  test('also when it takes the place of one that found no car', async ({ page }) => {
    await askToWaitOn(page)
    await reloadWhileOrdering(page, SUBMIT, () => waitOn(page))
    await expect(page.getByRole('timer')).toBeVisible()
    expect(await rides(page)).toEqual([expect.stringContaining('searching'), expect.stringContaining('cancelled')])
  })
})

test('a stop for which the operator has written no text is told all the same', async ({ page }) => {
  const [bizWithdrawalBeginTime, bizWithdrawalEndTime] = [`${day(-1)} 00:00:00`, `${day(1)} 00:00:00`]
  const stop = { promptContent: '', bizWithdrawalFlag: 1, bizWithdrawalBeginTime, bizWithdrawalEndTime }
  await page.request.put('/sandbox/home', { data: { calls: stop } })
  await openPlan(page)
  await callButton(page).click()
  await expect(dialog(page)).toContainText('暫時未能提供此服務')
})

test('a taxi that never left the phone yesterday holds up none today', async ({ page }) => {
  await page.clock.install()
  await openPlan(page)
  await page.route(`**${SUBMIT}`, (route) => route.abort('connectionreset'), { times: 1 })
  await addFault(page, { path: LIST, kind: 'status' })
  await callButton(page).click()
  await expect(dialog(page)).toContainText('的士可能已在途中')
  await dialog(page).getByRole('button').click()
  await page.clock.setSystemTime(Date.now() + 86_400_000)
  await callButton(page).click()
  await onTop(page, RIDE)
})

test('who goes back while a taxi is called, and closes the word of it, sees it on the home tab', async ({ page }) => {
  await waveAwayPopups(page)
  // Keeps away the window of login coupons, which would lie under the dialog about the taxi.
  await addFault(page, { path: 'receiveLoginCoupon', kind: 'status' })
  await page.goto(`/#${HOME}`)
  await onTop(page, HOME)
  await openPlan(page)
  const answer = await holdCalls(page, SUBMIT)
  const sent = page.waitForRequest(`**${SUBMIT}`)
  await callButton(page).click()
  await sent
  await tellPhone(page, { back: true })
  await onTop(page, HOME)
  answer()
  await expect(dialog(page)).toContainText('訂單提交成功')
  await dialog(page).getByRole('button', { name: '關閉' }).click()
  await expect(page.getByText('進行中的訂單')).toBeVisible()
  await expect(dialog(page)).toHaveCount(0)
})

test('who waits on for a taxi and goes back hears of it, and can call another one', async ({ page }) => {
  await askToWaitOn(page)
  const answer = await holdCalls(page, SUBMIT)
  const sent = page.waitForRequest(`**${SUBMIT}`)
  await waitOn(page)
  await sent
  await tellPhone(page, { back: true })
  answer()
  await expect(dialog(page)).toContainText('訂單提交成功')
  await dialog(page).getByRole('button', { name: '關閉' }).click()
  await openPlan(page, { from: RUINS })
  await callButton(page).click()
  await onTop(page, RIDE)
  expect((await rides(page)).filter((line) => line.includes('searching'))).toHaveLength(2)
})

for (const [name, path, needsDropOff] of [
  ['the route plan', PLAN, 'required'],
  ['the page without a drop-off', CAR, 'not required'],
] as const)
  test.describe(name, () => {
    test.beforeEach(({ page }) => setSwitch(page, 'config.dropOff', needsDropOff))

    test('a company pays for no taxi that was called before its account came in sight', async ({ page }) => {
      await setSwitch(page, 'travel.group', 'in order')
      const [showAccount, showAreas] = [await holdCalls(page, ACCOUNT), await holdCalls(page, 'Forbid_Area')]
      const answer = page.waitForResponse(new RegExp(ACCOUNT))
      await open(page, path)
      const pressed = call(page)
      await expect(button(page, '提交中')).toBeVisible()
      showAccount()
      await (await answer).finished()
      showAreas()
      await pressed
      expect((await rides(page)).join()).not.toContain('isGroupOrder 1')
    })

    test('a taxi whose answer was lost stays the only one', async ({ page }) => {
      await open(page, path)
      await addFault(page, { path: SUBMIT, kind: 'lost', times: 1 })
      await call(page)
      await callAgainWithoutRide(page)
      expect(await rides(page)).toHaveLength(1)
    })

    test('no taxi for now is called during a stop, however late that is known', async ({ page }) => {
      await setSwitch(page, 'travel.calls', 'refused now, for two minutes')
      const tellOfStop = await holdCalls(page, 'CALL_IMMEDIATELY')
      await open(page, path)
      await callButton(page).click()
      await expect(button(page, '提交中')).toBeVisible()
      tellOfStop()
      await expect(dialog(page)).toContainText('即時叫車稍後恢復')
      expect(await rides(page)).toEqual([])
    })

    test('taxis that were called on another phone are told of once before a further one is called', async ({
      page,
    }) => {
      await open(page, path)
      for (let taxi = 0; taxi < 2; taxi++) await pressButton(page, 'ride.searching')
      await callButton(page).click()
      await expect(dialog(page)).toContainText('立即用車, 大三巴牌坊 → 澳門旅遊塔')
      await dialog(page).getByRole('button', { name: '關閉' }).click()
      expect(await rides(page)).toHaveLength(2)
      await callButton(page).click()
      await onTop(page, RIDE)
      expect(await rides(page)).toHaveLength(3)
    })

    test('driver and push service get the phone number that was changed on another phone', async ({ page }) => {
      await open(page, path)
      await changeAnswer<{ phone: string }>(page, 'customer/getInfo', (user) => (user.phone = '66997788'))
      const known = page.waitForResponse(/customer\/getInfo/)
      await leaveAndReturn(page)
      await (await known).finished()
      await callButton(page).click()
      await onTop(page, RIDE)
      expect(await rides(page)).toEqual([expect.stringContaining('66997788')])
      await expect.poll(async () => (await page.request.get('/sandbox/push')).text()).toContain('66997788')
    })

    test('who calls a taxi for somebody else does so after a reload too', async ({ page }) => {
      await open(page, path)
      await button(page, '幫人叫車').click()
      await page.locator('.rider input[type=tel]').fill('66123456')
      await button(page, '確認').click()
      await onTop(page, path)
      await page.reload()
      await call(page)
      expect(await rides(page)).toEqual([expect.stringContaining('66123456')])
    })
  })

test('without a drop-off too, a typed pick-up is one at which taxis stop, or none is ordered', async ({ page }) => {
  await setSwitch(page, 'config.dropOff', 'not required')
  await open(page, CAR)
  const pickup = button(page, /出發$/)
  async function type(place: string) {
    await pickup.click()
    await page.getByRole('searchbox').fill(place)
    await page.locator('.site-item:visible', { hasText: place }).first().click()
    await onTop(page, CAR)
  }
  await type('横琴口岸')
  await expect(pickup).toContainText('横琴口岸')
  await page.reload()
  await callButton(page).click()
  await expect(toast(page)).toContainText('出發地不在服務範圍內')
  await type('文化中心')
  await expect(pickup).toContainText('文化中心正門')
  await callButton(page).click()
  await onTop(page, RIDE)
  expect(await rides(page)).toEqual([expect.stringContaining('文化中心正門')])
})

test('all that was chosen is ordered when the page is opened anew and the button pressed at once', async ({ page }) => {
  await setSwitch(page, 'travel.group', 'in order')
  await bookable(page)
  const useTime = `${day(2)} 12:05:00`
  await openPlan(page, { useTime, carKindId: 12 })
  await expect(page.getByRole('tab', { name: '月結' })).toHaveAttribute('aria-selected', 'true')
  await button(page, '幫人叫車').click()
  await page.locator('.rider input[type=tel]').fill('66123456')
  await button(page, '確認').click()
  await onTop(page, PLAN)
  const showAccount = await holdCalls(page, ACCOUNT)
  await page.reload()
  await callButton(page).click()
  await expect(button(page, '提交中')).toBeVisible()
  showAccount()
  await onTop(page, RIDE)
  const [order] = await rides(page)
  for (const part of [useTime, 'carKindId 12', 'isGroupOrder 1', '66123456']) expect(order).toContain(part)
})

test('the browser’s way forward leads from the ride to no finished booking', async ({ page }) => {
  await bookable(page)
  await page.goto(`/#${MAP}?lat=22.19057&lng=113.54481`)
  await dialog(page).getByRole('button', { name: '關閉' }).click()
  await expect(page.locator('.pickup-row-place')).toContainText('議事亭前地')
  await page.getByRole('tab', { name: '網上預約' }).click()
  await page.locator('.ride-panel .qv-main-button').click()
  await page.getByRole('searchbox').fill('旅遊塔')
  await page.locator('.site-item:visible', { hasText: '旅遊塔' }).first().click()
  await button(page, '確認').click()
  await button(page, '馬上預約').click()
  await callButton(page).click()
  await expect(page).toHaveURL(new RegExp(RIDE))
  expect(await page.evaluate(() => navigation.canGoForward)).toBe(false)
  await page.goBack()
  await onTop(page, MAP)
})

test('who has no network hears of no taxi that may be on its way', async ({ page }) => {
  await openPlan(page)
  await steerPhone(page, { online: false })
  await call(page)
  await expect(page.getByText('的士可能已在途中')).toHaveCount(0)
})

test.describe('a press that still waits for its answers when the phone is put away', () => {
  /** Lets the phone sleep for 40 minutes. When it wakes, the network is there. */
  async function putAway(page: Page) {
    await tellPhone(page, { background: true })
    await clearFaults(page)
    await pass(page, 40 * 60_000)
    await tellPhone(page, { foreground: true })
  }

  test.beforeEach(({ page }) => page.clock.install())

  test('calls no taxi when it wakes', async ({ page }) => {
    await openPlan(page)
    await addFault(page, { path: '-api/', kind: 'silent' })
    await callButton(page).click()
    await expect(button(page, '提交中')).toBeVisible()
    await putAway(page)
    await expect(callButton(page)).toBeVisible()
    expect(await rides(page)).toEqual([])
    await call(page)
    expect(await rides(page)).toHaveLength(1)
  })

  test('sends no taxi away that has come meanwhile', async ({ page }) => {
    await setSwitch(page, 'ride.pace', 'only step by step')
    await openAsApp(page, await pressButton(page, 'ride.searching'))
    await button(page, '取消訂單').click()
    await addFault(page, { path: '-api/', kind: 'silent' })
    await dialog(page).getByRole('button', { name: '取消訂單' }).click()
    for (let step = 0; step < 2; step++) await pressButton(page, 'ride.next')
    await putAway(page)
    await expect(ride(page)).toContainText('MX-47-82')
    expect(await rides(page)).toEqual([expect.not.stringContaining('cancelled')])
  })

  for (const isWatched of [false, true])
    test(`calls ${isWatched ? 'a further taxi only for who has watched the screen' : 'no further taxi'}`, async ({
      page,
    }) => {
      await askToWaitOn(page)
      // The old search ends, but the answer to that is lost.
      await addFault(page, { path: CANCEL, kind: 'late', delay: 30_000 })
      const cancelled = page.waitForRequest(`**${CANCEL}`)
      await waitOn(page)
      await cancelled
      await (isWatched ? pass(page, 61_000) : putAway(page))
      await expect(ride(page)).toContainText(isWatched ? '正在尋找' : '已取消')
      // The page goes on searching a moment before the further taxi is called.
      await expect.poll(() => rides(page)).toHaveLength(isWatched ? 2 : 1)
    })
})
