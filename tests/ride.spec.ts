import type { Page } from '@playwright/test'
import type { LiveryOrder } from '../src/common/api/taxi'
import { signIn } from './passenger'
import { answerPhone, tellPhone } from './phone'
import {
  MORNING,
  addFault,
  changeAnswer,
  clearFaults,
  day,
  expect,
  holdCalls,
  listed,
  pass,
  pressButton,
  setClock,
  setConfig,
  setSwitch,
  test,
} from './sandbox'
import { button, drawn, heading, settledBox, toast } from './screen'

const callout = (page: Page, text: string | RegExp) => page.locator('.marker-callout', { hasText: text })
const roads = (page: Page) => page.locator('.ride-map .map-shapes g > g')
const nextStep = (page: Page) => pressButton(page, 'ride.next')
const FINDING = '正在為您尋找車輛'
const QUICK = { goToPassengerTime: 1, goToDestTime: 1 }

test.beforeEach(async ({ page }) => {
  await signIn(page)
  await setSwitch(page, 'ride.pace', 'only step by step')
  await setConfig(page, QUICK)
})

async function openRide(page: Page, name: string, sample?: object) {
  await page.goto(`/#${await pressButton(page, `ride.${name}`, sample)}`)
}

test('a ride goes from the search to its fare, on a network that loses and delays answers', async ({ page }) => {
  test.setTimeout(120_000)
  await openRide(page, 'searching')
  await expect(page.getByRole('timer')).toHaveText(/正在尋找 00:\d\d/)
  await addFault(page, { path: '/app/', kind: 'lost', share: 0.2, seed: 7 })
  await addFault(page, { path: '/app/', kind: 'late', delay: 5000, share: 0.1, seed: 11 })
  const panels = await page.evaluateHandle(() => {
    const seen = ['尋找車輛']
    new MutationObserver(() => {
      const text = document.querySelector('.ride-foot')?.textContent ?? ''
      const panel = /尋找車輛|電話暢通|前往目的地|請支付/.exec(text)?.[0] ?? 'none'
      if (seen.at(-1) !== panel) seen.push(panel)
    }).observe(document.body, { childList: true, subtree: true, characterData: true })
    return seen
  })
  const patiently = expect.configure({ timeout: 25_000 })

  await nextStep(page)
  await patiently(callout(page, '司機正在努力趕來')).toBeVisible()
  await expect(page.getByText('MX-47-82', { exact: true })).toBeVisible()
  await expect(roads(page)).toHaveCount(0)
  await nextStep(page)
  await patiently(roads(page)).toHaveCount(1)
  await nextStep(page)
  await patiently(callout(page, /車輛已到達\s*已等待 00:\d\d/)).toBeVisible()
  await nextStep(page)
  await patiently(heading(page, '前往目的地')).toHaveText(/距終點2\.\d公里約\d分鐘/)
  await expect(callout(page, '咪錶計價中')).toBeVisible()
  await nextStep(page)
  await patiently(page.getByText('請支付行程費用')).toBeVisible()
  await expect(page.locator('.ride-foot')).toContainText(/\d\d\.00/)

  expect(await panels.jsonValue()).toEqual(['尋找車輛', '電話暢通', '前往目的地', '請支付'])
  await expect(page.locator('.toast-layer.masks')).toHaveCount(0)
})

test('the car drives on a map that stays, until it would leave it', async ({ page }) => {
  await setSwitch(page, 'ride.pace', 'as in life')
  await setClock(page, { speed: 0 })
  await openRide(page, 'coming')
  await expect(roads(page)).toHaveCount(1)
  const [car, place] = [callout(page, '司機正在努力趕來'), callout(page, '大三巴牌坊')]
  await car.hover()
  const [carBefore, placeBefore] = [await car.boundingBox(), await place.boundingBox()]
  await setClock(page, { jump: 4000 })
  await expect.poll(() => car.boundingBox()).not.toEqual(carBefore)
  expect(await place.boundingBox()).toEqual(placeBefore)

  await setClock(page, { jump: 190_000 })
  const meter = callout(page, '咪錶計價中')
  await expect(meter).toBeInViewport({ ratio: 1 })
  const panel = (await page.locator('.ride-foot').boundingBox())!
  const map = (await page.locator('.ride-map').boundingBox())!
  expect(map.y + map.height - panel.y).toBeCloseTo(150, 0)
})

test('a search is cancelled after a question, which stays when the cancellation is refused', async ({ page }) => {
  await openRide(page, 'searching')
  await button(page, '取消訂單').click()
  const question = page.getByRole('dialog', { name: '確認取消訂單嗎' })
  await addFault(page, { path: 'order/cancel', kind: 'reply', times: 1 })
  await question.getByRole('button', { name: '取消訂單' }).click()
  await expect(page.getByText('系統繁忙')).toBeVisible()
  await question.getByRole('button', { name: '取消訂單' }).dblclick()
  await expect(page.getByText('訂單取消成功')).toBeVisible()
  await expect(page.getByRole('timer')).toHaveCount(0)
  await expect(question).toBeHidden()
  expect(await listed(page, 'ride.orders')).toEqual([
    expect.stringContaining('155 cancelled · 等待過程中，乘客主動取消'),
  ])
})

test('a silent dispatch holds up a cancellation for 3 seconds', async ({ page }) => {
  await page.clock.install()
  await openRide(page, 'searching')
  await expect(page.getByRole('timer')).toBeVisible()
  await addFault(page, { path: 'realTimeOrderSearch', kind: 'silent' })
  await button(page, '取消訂單').click()
  await page.getByRole('dialog').getByRole('button', { name: '取消訂單' }).click()
  await expect(page.locator('.toast-layer.masks')).toHaveCount(1)
  await page.clock.fastForward(3000)
  await expect(heading(page, '訂單已取消')).toBeVisible()
})

test('a cancelled search ends soon, though the order is read once more as it was', async ({ page }) => {
  await openRide(page, 'searching')
  await expect(page.getByRole('timer')).toBeVisible()
  await page.route(
    ({ pathname }) => pathname.endsWith('/livery/order/3001'),
    async (route) => {
      const answer = await (await route.fetch()).json()
      await route.fulfill({ json: { ...answer, data: { ...answer.data, status: 100 } } })
    },
    { times: 1 },
  )
  await button(page, '取消訂單').click()
  await page.getByRole('dialog').getByRole('button', { name: '取消訂單' }).click()
  await expect(page.getByText('訂單取消成功')).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(heading(page, FINDING)).toBeVisible()
  await expect(heading(page, '訂單已取消')).toBeVisible({ timeout: 5000 })
})

/** The passenger who called the taxi comes back to the phone after the time for a rating is over. */
async function comeBackLate(page: Page) {
  await page.clock.install()
  await openRide(page, 'searching')
  await expect(heading(page, FINDING)).toBeVisible()
  await page.evaluate(() => {
    const places = { lat: '22.194670', lon: '113.546010', toLat: '22.176680', toLon: '113.542020' }
    const infoParam = { passengerAreaCode: '00853', passengerPhone: '66881234', passengerName: '乘客' }
    const ways = { address: '大三巴牌坊', isOpenGetOffAddress: 1, ...places }
    const request = { orderType: 1, adCode: '820002', ...ways, infoParam }
    localStorage.setItem('quvano:updateOrderReload', JSON.stringify(request))
  })
  await page.reload()
  await expect(heading(page, FINDING)).toBeVisible()
  await tellPhone(page, { background: true })
  await pass(page, 200_000)
  await tellPhone(page, { foreground: true })
  await expect(page.getByRole('dialog', { name: '是否願意繼續等待' })).toBeVisible()
}

test('who comes back late finds the last notice, waits again, and keeps the new order over a reload', async ({
  page,
}) => {
  await comeBackLate(page)
  await button(page, '繼續等待').dblclick()
  await expect(page).toHaveURL(/3002/)
  await page.reload()
  await expect(page.getByRole('timer')).toHaveText(/00:\d\d/)
  expect(await listed(page, 'ride.orders')).toEqual([
    expect.stringContaining('100 searching'),
    expect.stringContaining('155 cancelled · 到期自動取消'),
  ])
})

test('when the app is closed while it calls anew, the ride goes on as the new order', async ({ page }) => {
  await comeBackLate(page)
  await addFault(page, { path: 'order/submit', kind: 'late', delay: 5000, times: 1 })
  await button(page, '繼續等待').click()
  await expect.poll(() => listed(page, 'ride.orders')).toHaveLength(2)
  await page.reload()
  await expect(page.getByRole('timer')).toBeVisible()
  await expect(page).toHaveURL(/3002/)
})

test('who wants to wait on for a taxi that was called elsewhere hears that it can’t be ordered again', async ({
  page,
}) => {
  await setConfig(page, { isOpenOnceCall: 0, enableFinalFixedSearch: 0, firstNotifyTime: 2 })
  await openRide(page, 'searching')
  await expect(async () => {
    await button(page, '繼續等待').click()
    await expect(toast(page)).toContainText('未能再次下單', { timeout: 1000 })
  }).toPass()
  expect(await listed(page, 'ride.orders')).toEqual([expect.stringContaining('100 searching')])
})

test('a driver who has arrived isn’t on the way again as the passenger boards', async ({ page }) => {
  await openRide(page, 'arrived')
  await expect(callout(page, '車輛已到達')).toBeVisible()
  const showOrder = await holdCalls(page, '/livery/order/')
  await nextStep(page)
  for (let answer = 0; answer < 2; answer++) await (await page.waitForResponse(/orderStatusSearch/)).finished()
  await drawn(page)
  await expect(callout(page, '車輛已到達')).toBeVisible()
  showOrder()
  await expect(callout(page, '咪錶計價中')).toBeVisible()
})

test('a passenger who hears the screen is told of the driver, and keeps a place on the page', async ({ page }) => {
  await openRide(page, 'searching')
  await page.keyboard.press('Tab')
  await button(page, '取消訂單').focus()
  const spoken = page.locator('.ride').getByRole('status')
  await expect(spoken).toHaveText('提交成功')
  await nextStep(page)
  await expect(spoken).toHaveText('待出發, MX-47-82')
  await expect(page.locator('.ride-sheet')).toBeFocused()
  await expect(page.locator('.ride-sheet')).toHaveCSS('outline-style', 'none')
  await nextStep(page)
  await nextStep(page)
  await expect(spoken).toHaveText('接駕中, 車輛已到達, MX-47-82')
})

test('while a taxi is sought, the banner is as wide as the card over it', async ({ page }) => {
  await openRide(page, 'searching')
  const width = async (name: string) => (await settledBox(page.locator(name))).width
  expect(await width('.banner-sheet-foot .qv-banner')).toBeCloseTo(await width('.finding-scene'), 0)
})

test('a taxi that was called just now isn’t given up on a phone whose clock is five minutes fast', async ({ page }) => {
  await page.clock.install({ time: MORNING.add(5, 'minute').toDate() })
  await openRide(page, 'searching')
  await expect(page.getByRole('timer')).toHaveText(/正在尋找 00:\d\d/)
  await tellPhone(page, { background: true })
  await tellPhone(page, { foreground: true })
  // The popup would cancel the order and place it again, at the end of the queue.
  await page.waitForTimeout(2000)
  await expect(button(page, '繼續等待')).toBeHidden()
})

test('a passenger who was away while the only notice was due finds it on coming back', async ({ page }) => {
  await setSwitch(page, 'ride.noCar', 'plain: last notice at 1:00')
  await page.clock.install()
  await openRide(page, 'searching')
  await expect(page.getByRole('timer')).toBeVisible()
  await tellPhone(page, { background: true })
  await pass(page, 80_000)
  await tellPhone(page, { foreground: true })
  await expect(page.getByRole('timer')).toHaveText(/01:\d\d/)
  await expect(button(page, '繼續等待')).toBeVisible()
})

for (const isOpenGetOffAddress of [1, 0])
  test(`an ordinary taxi that is called as well takes the ride, and its page takes over (drop-off: ${isOpenGetOffAddress})`, async ({
    page,
  }) => {
    await setConfig(page, { isOpenOnceCall: 1, searchDuration: 40, firstNotifyTime: 120, lastNotifyTime: 180 })
    await page.clock.install()
    await openRide(page, 'searching', { story: 'ordinaryTaxi', request: { isOpenGetOffAddress } })
    await expect(page.getByRole('timer')).toBeVisible()
    await page.clock.runFor(42_000)
    await page.getByRole('button', { name: /同時呼叫\s*普通的士\s*6座/ }).click()
    await expect(page.getByRole('dialog')).toHaveCount(0)
    await expect(heading(page, FINDING)).toBeVisible()
    await nextStep(page)
    await expect(page.locator('iframe')).toHaveAttribute('src', /itinerary\/Index\?orderNo=K\d+/)
  })

test('a reassigned ride shows its new car, also by the address of the first order', async ({ page }) => {
  const address = await pressButton(page, 'ride.coming')
  await page.goto(`/#${address}`)
  await expect(page.getByText('MX-47-82', { exact: true })).toBeVisible()
  await pressButton(page, 'ride.reassign')
  await expect(page.getByText('MW-15-63', { exact: true })).toBeVisible()

  await page.goto('about:blank')
  await page.goto(`/#${address}`)
  await button(page, '取消訂單').click()
  await page.getByRole('dialog', { name: '司機正努力趕來' }).getByRole('button', { name: '取消訂單' }).click()
  await expect(page).toHaveURL(/cancellationOrder\?id=3002/)
})

test('a driver on another trip has two roads, and can be reached only once it is over', async ({ page }) => {
  await openRide(page, 'onOtherTrip')
  await expect(roads(page)).toHaveCount(2)
  await expect(page.getByText('司機當前暫不方便接聽電話')).toBeVisible()
  await expect(page.getByRole('button', { name: /聯系司機|發消息/ })).toHaveCount(0)
  await nextStep(page)
  await expect(callout(page, '司機已完成上一筆訂單')).toBeVisible()
  await expect(roads(page)).toHaveCount(1)
  await button(page, '聯系司機').click()
  await expect(page.getByText('tel:66880071')).toBeVisible()
  await answerPhone(page, 'back')
  await page.getByRole('button', { name: '發消息' }).click()
  await expect(page).toHaveURL(/message\/dialogue\?orderNo=D3001&orderStatus=135/)
})

test('a car whose picture was lost is drawn later', async ({ page }) => {
  await page.route(/blueCar/, (route) => route.abort(), { times: 1 })
  await openRide(page, 'coming')
  const picture = page.locator('.map-marker', { hasText: '司機正在努力趕來' }).locator('img').first()
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
})

test('held sideways, the panel scrolls; a long English name leaves the back button free', async ({ page }) => {
  await page.addInitScript(() => {
    localStorage.setItem('quvano:quvs_applicationLocale', '"en"')
    localStorage.setItem('quvano:phone.locale', '"en"')
  })
  const address = 'Macau International Airport Passenger Terminal Building, Departures Level'
  await openRide(page, 'coming', { request: { address } })
  const name = page.locator('.marker-callout', { hasText: 'Macau International' })
  await expect(roads(page)).toHaveCount(1)
  const back = (await page.locator('.qv-nav-bar-back').boundingBox())!
  await expect.poll(async () => (await name.boundingBox())!.x).toBeGreaterThan(back.x + back.width)

  await page.setViewportSize({ width: 844, height: 390 })
  const rule = page.locator('.pickup-rules li').first()
  await rule.scrollIntoViewIfNeeded()
  await expect(rule).toBeInViewport({ ratio: 1 })
})

for (const [title, name, orderType, words] of [
  ['an airport pick-up that is confirmed', 'linedUp', 3, /預約.*12:45\s*出發/],
  ['a booked ride that a driver has taken', 'assigned', 2, /預約.*12:45\s*出發/],
  ['an airport pick-up whose driver is coming', 'coming', 3, /預約.*12:45\s*出發/],
  ['an airport pick-up on the waiting list', 'waitlisted', 3, /預約後補已提交.*12:45/],
] as const)
  test(`${title} names its day and time`, async ({ page }) => {
    await openRide(page, name, { request: { orderType, useTime: `${day(1)} 12:45:00` } })
    await expect(page.locator('.ride-sheet')).toContainText(words)
  })

test('a ride of last week opens as cancelled, also while the dispatch is down', async ({ page }) => {
  await addFault(page, { path: 'orderStatusSearch', kind: 'status' })
  await openRide(page, 'cancelledLate', { age: 7 * 86_400_000 })
  await expect(page.locator('.ride').getByRole('heading').first()).toHaveText('訂單已取消')
})

test('a booking shows the car that the dispatch has lined up, and then the one that comes', async ({ page }) => {
  const linedUp = { status: 6, carList: [{ carNum: 'MB-11-22' }] }
  await addFault(page, { path: 'scheduleOrderSearch', kind: 'reply', reply: { code: 200, data: linedUp } })
  await openRide(page, 'linedUp')
  await expect(page.getByText('MB-11-22', { exact: true })).toBeVisible()
  await nextStep(page)
  await expect(callout(page, '司機正在努力趕來')).toBeVisible({ timeout: 10_000 })
  await expect(page.locator('.driver-card')).toContainText('MX-47-82')
  await expect(page.getByText('MB-11-22', { exact: true })).toHaveCount(0)
  await button(page, '聯系司機').click()
  await expect(page.getByText('tel:66880071')).toBeVisible()
})

test('an order of which the back end knows next to nothing shows no "null" and no time of its own', async ({
  page,
}) => {
  const nulls = (names: string) => Object.fromEntries(names.split(' ').map((name) => [name, null]))
  const bare = {
    ...nulls('orderNo address toAddress createTime useTime updateTime payTime carNumber remark orderEvaluation'),
    ...nulls('orderAmount amount discountAmount'),
    id: 1,
    orderId: 1,
    telecallOrderNo: 'D1',
    orderType: 2,
    isOpenGetOffAddress: 1,
    lat: 22.19,
    lon: 113.54,
    toLat: 22.16,
    toLon: 113.56,
    liveryInfo: { ...nulls('driverName driverAvatar carKindId respondGroupId passengerPhone'), isCallOther: 1 },
  }
  const reply = (path: string, data: object) => addFault(page, { path, kind: 'reply', reply: { code: 200, data } })
  const panel = page.locator('.ride-foot')
  await reply('scheduleOrderSearch', { status: 6, carList: [{ carNum: 'MB-11-22' }] })
  await reply('orderStatusSearch', { newStatus: 7 })
  let status = 125
  await page.route('**/app/livery/order/1*', (route) =>
    route.fulfill({ json: { code: 200, data: { ...bare, status } } }),
  )
  await page.goto('/#/pages/order/call/callDetails?info={"liveryId":1}')

  await expect(panel).toContainText('MB-11-22')

  const STATES = [
    [125, 'MB-11-22'],
    [130, '給司機發消息'],
    [140, '前往目的地'],
    [145, '請支付'],
    [150, '訂單信息'],
    [155, '訂單已取消'],
    [120, '重新預約'],
  ] as const
  for (const [next, words] of STATES) {
    status = next
    await tellPhone(page, { background: true })
    await tellPhone(page, { foreground: true })
    await expect(panel).toContainText(words)
    await expect(page.locator('.ride')).not.toContainText(/null|undefined|NaN|Invalid|\d\d:\d\d/)
  }
})

test('a ride in a state of a newer back end keeps its driver in reach, and goes on by itself', async ({ page }) => {
  await page.clock.install()
  await openRide(page, 'coming')
  await expect(page.getByText('電話暢通')).toBeVisible()
  await changeAnswer<{ status: number }>(page, '/livery/order/', (order) => (order.status = 133))
  await page.clock.runFor(31_000)
  await expect(page.getByText('電話暢通')).toHaveCount(0)
  await expect(page.locator('.driver-card-plate')).toContainText('MX-47-82')
  await expect(page.locator('.map-marker', { has: page.locator('img[src*=Car]') })).toHaveText('')
  await expect(page.locator('.ride-actions').getByRole('button')).toHaveText(['聯系客服', '行程分享'])

  await button(page, '聯系司機').click()
  await expect(page.getByText('tel:66880071')).toBeVisible()
  await answerPhone(page, 'back')
  await button(page, '行程分享').click()
  await button(page, '分享給微信好友').click()
  await expect(page.locator('stand-in-phone dialog p')).toContainText('【MX-47-82】')
  await answerPhone(page, 'cancel')
  await page.getByRole('button', { name: '發消息' }).click()
  await expect(heading(page, '陳師傅')).toBeVisible()
  await expect(button(page, '我已到達上車點。')).toBeVisible()

  await page.goBack()
  await page.unrouteAll()
  await page.clock.runFor(31_000)
  await expect(page.getByText('電話暢通')).toBeVisible()
})

for (const [when, driver] of [
  ['before it has a driver', {}],
  ['with its driver', { driverId: 71, driverName: '陳師傅' }],
] as const)
  test(`an order of a newer kind shows its time and its way, and can be cancelled ${when}`, async ({ page }) => {
    await changeAnswer<LiveryOrder>(page, '/livery/order/', (order) =>
      Object.assign(order, { orderType: 7, liveryInfo: { ...order.liveryInfo, ...driver } }),
    )
    await openRide(page, 'linedUp', { request: { orderType: 2, useTime: `${day(1)} 12:45:00` } })
    await expect(page.locator('.ride-sheet')).toContainText(`${day(1)} 12:45`)
    await button(page, '取消訂單').click()
    await expect(page).toHaveURL(/cancellationOrder/)
  })

test('a shared trip offers a call and nothing else, and closes after a day', async ({ page }) => {
  await openRide(page, 'shared')
  await expect(heading(page, '車輛接駕中')).toBeVisible()
  await expect(page.locator('.ride-actions, .chat-bar').getByRole('button')).toHaveText(['聯系司機'])

  await openRide(page, 'shared', { stage: 'searching' })
  await expect(heading(page, FINDING)).toBeVisible()
  await expect(button(page, '取消訂單')).toHaveCount(0)

  // A link without the time shows no more of an old trip than a link with it.
  await page.goto(`/#${(await pressButton(page, 'ride.sharedOld')).replace('useTime', 'other')}`)
  await expect(page.getByText('不支持查看行程信息')).toBeVisible()
  await expect(button(page, '返回')).toHaveCount(0)

  await openRide(page, 'sharedOld')
  await expect(heading(page, '行程結束已超過24小時')).toBeVisible()
  await button(page, '返回').click()
  await expect(page).toHaveURL(/pages\/travel\/index/)
})

test('a page whose order does not come says so, and gets it by itself', async ({ page }) => {
  await page.goto('/#/pages/order/call/callDetails?info=%7Bbroken')
  await expect(heading(page, '暫時無法顯示這個行程')).toBeVisible()

  await addFault(page, { path: 'livery/order/', kind: 'status' })
  await openRide(page, 'riding')
  await expect(page.locator('.ride-sheet .qv-main-button')).toBeVisible()
  await clearFaults(page)
  await expect(heading(page, '前往目的地')).toBeVisible({ timeout: 10_000 })
})
