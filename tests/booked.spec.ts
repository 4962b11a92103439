import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { leaveAndReturn, steerPhone, tellPhone } from './phone'
import {
  addFault,
  clearFaults,
  day,
  expect,
  holdCalls,
  listed,
  pressButton,
  setConfig,
  setSwitch,
  test,
} from './sandbox'
import { button, openAsApp, toast } from './screen'

const AHEAD = '/pagesTravel/pages/travel/bookService'
const CONFIRM = '/pages/travel/confirmCar/momentCar'
const MAP = '/#/pages/travel/macao?lat=22.19057&lng=113.54481'
const RIDE = /callDetails\?info=%7B.*&pType=create/

const named = (date: string) => `${date.slice(5, 7)}月${date.slice(8)}日`
const [TOMORROW, LAST_DAY] = [day(1), day(4)]

function pageOf(path: string, tab: number, more: object = {}) {
  const location = { lat: 22.19057, lng: 113.54481 }
  const result = { title: '議事亭前地', address: '議事亭前地', adCode: '820000', scope: true, location }
  const details = { result, toAddress: '澳門旅遊塔', toLat: 22.17668, toLon: 113.54202, ...more }
  return `${path}?appointment=${tab}&addressDetails=${encodeURIComponent(JSON.stringify(details))}`
}

const wheel = (page: Page, name: string) => page.getByRole('spinbutton', { name, exact: true })
const picker = (page: Page) => page.getByRole('dialog', { name: '請選擇預約時間' })
const confirm = (page: Page) => button(page, '確認').click()

/** Turns a wheel forwards until it stands on a row that begins with this text. */
async function turn(page: Page, name: string, row: string) {
  await expect(button(page, '確認')).toBeEnabled()
  while (!(await wheel(page, name).getAttribute('aria-valuetext'))!.startsWith(row))
    await wheel(page, name).press('ArrowDown')
}

async function ordered(page: Page) {
  const sent = page.waitForRequest(/livery\/order\/submit/)
  await button(page, '確認呼叫').click()
  const order = (await sent).postDataJSON()
  await expect(page).toHaveURL(RIDE)
  return order
}

async function startFromMap(page: Page, tab: string) {
  await page.goto(MAP)
  await page.getByRole('dialog').getByRole('button', { name: '關閉' }).click()
  await expect(page.locator('.pickup-row-place')).toContainText('議事亭前地')
  await page.getByRole('tab', { name: tab }).click()
}

async function searchFor(page: Page, place: string) {
  await page.getByRole('searchbox').fill(place)
  await page.locator('.site-item:visible', { hasText: place }).first().click()
}

function slotQuestions(page: Page) {
  const kinds: string[] = []
  page.on('request', (sent) => sent.url().includes('queryFullyBooked') && kinds.push(sent.url().slice(-2)))
  return kinds
}

// These walks cross up to seven pages.
test.slow()

test.beforeEach(async ({ page }) => {
  await steerPhone(page, { permissions: { location: 'authorized' } })
  await signIn(page)
  await setConfig(page, { earliestBookingTime: `${TOMORROW} 08:57:00`, latestBookingTime: `${LAST_DAY} 18:30:00` })
})

test.describe('with a drop-off', () => {
  test('from the map to a booked ride: the time that is read is the time that is ordered', async ({ page }) => {
    await startFromMap(page, '網上預約')
    await page.locator('.ride-panel .qv-main-button').click()
    await searchFor(page, '旅遊塔')
    await expect(picker(page).getByRole('heading')).toHaveText(/星期. 09:05\s*出發/)

    await turn(page, '小時', '11')
    await turn(page, '分鐘', '10(滿)(後補0)')
    await expect(toast(page)).toContainText('後補已滿')
    await confirm(page)
    await expect(picker(page).getByRole('heading')).toContainText('11:05')
    await wheel(page, '分鐘').press('ArrowUp')
    await confirm(page)

    await button(page, /議事亭前地/).click()
    await searchFor(page, '大三巴')
    await button(page, /旅遊塔/).click()
    await searchFor(page, '威尼斯人')
    await expect(page).toHaveURL(new RegExp(`bookService.*${encodeURIComponent('威尼斯人')}`))
    await page.reload()
    await expect(button(page, /星期. 11:05/)).toBeVisible()
    await button(page, '馬上預約').click()

    await button(page, `${named(TOMORROW)} 11:05`).click()
    await expect(wheel(page, '分鐘')).toHaveAttribute('aria-valuetext', '05(滿)(後補3)')
    await turn(page, '日期', named(LAST_DAY))
    await confirm(page)
    await expect(page).toHaveURL(new RegExp(LAST_DAY))
    await page.reload()
    await expect(button(page, `${named(LAST_DAY)} 00:00`)).toBeVisible()
    expect(await ordered(page)).toMatchObject({
      orderType: 2,
      useTime: `${LAST_DAY} 00:00:00`,
      address: expect.stringContaining('大三巴'),
      toAddress: expect.stringContaining('威尼斯人'),
      infoParam: { carKindId: 11, peopleNum: 6 },
    })
    expect(await listed(page, 'ride.orders')).toEqual([expect.stringContaining('orderType 2')])
  })

  test('each choice of a kind clears the time; the accessible car is told of for five seconds', async ({ page }) => {
    const asked = slotQuestions(page)
    await page.clock.install()
    await openAsApp(page, pageOf(AHEAD, 1))
    await confirm(page)
    await button(page, '普通的士').click()
    await page.getByRole('dialog').getByRole('button', { name: '普通的士' }).click()
    await expect(button(page, '確認')).toBeEnabled()
    await picker(page).getByRole('button', { name: '關閉' }).click()
    await button(page, '馬上預約').click()
    await expect(toast(page)).toContainText('請選擇預約時間')

    await button(page, '普通的士').click()
    await page.getByRole('button', { name: '無障礙車' }).click()
    await expect(button(page, /我已了解（[1-5]）/)).toBeDisabled()
    await expect(page.getByRole('dialog').locator('p b')).toHaveText('行動不便的乘客')
    await page.clock.fastForward(5000)
    await button(page, '我已了解').click()
    await turn(page, '小時', '20(滿)')
    expect(asked).toEqual(['11', '13'])
  })

  test('after lost slots, and without a window, nothing can be confirmed; the next opening asks again', async ({
    page,
  }) => {
    await addFault(page, { path: 'queryAlternate', kind: 'lost' })
    await openAsApp(page, pageOf(AHEAD, 1))
    await expect(button(page, '重試')).toBeVisible()
    await expect(button(page, '確認')).toBeDisabled()
    await clearFaults(page)
    await setConfig(page, { latestBookingTime: null })
    await button(page, '重試').click()
    await expect(picker(page)).toContainText('暫無可預約的時間')
    await tellPhone(page, { back: true })
    await setConfig(page, { latestBookingTime: `${LAST_DAY} 18:00:00` })
    await button(page, '選擇用車時間').click()
    await confirm(page)
    await expect(button(page, /09:05/)).toBeVisible()
  })

  test('a link cannot show one time and order another, and the wheels open at the time that is shown', async ({
    page,
  }) => {
    const timePicker = { useTime: `${TOMORROW} 12:20:00`, useTimeName: '今天 08:00' }
    await openAsApp(page, pageOf('/pagesTravel/pages/travel/linePlan', 1, { timePicker }))
    await button(page, `${named(TOMORROW)} 12:20`).click()
    await expect(wheel(page, '小時')).toHaveAttribute('aria-valuetext', /^12/)
    await expect(wheel(page, '分鐘')).toHaveAttribute('aria-valuetext', /^20/)
  })

  for (const [time, isListed] of [
    ['14:00', false],
    ['11:05', true],
  ] as const)
    test(`a booking for ${time} is ${isListed ? '' : 'not '}told of a waiting list`, async ({ page }) => {
      await setSwitch(page, 'ride.pace', 'only step by step')
      const booking = { timePicker: { useTime: `${TOMORROW} ${time}:00` } }
      await openAsApp(page, pageOf('/pagesTravel/pages/travel/linePlan', 1, booking))
      await ordered(page)
      await pressButton(page, 'ride.next')
      await page.reload()
      await expect(button(page, '取消訂單')).toBeVisible()
      await expect(page.locator('.booked')).toContainText(isListed ? '預約後補已提交' : /預約.*14:00\s*出發/)
    })

  test('a time in the operator’s stop shows its notice and leads no further', async ({ page }) => {
    await setSwitch(page, 'travel.bookings', 'refused tomorrow')
    await openAsApp(page, pageOf(AHEAD, 1))
    await confirm(page)
    await button(page, '馬上預約').click()
    await expect(page.getByRole('dialog')).toContainText('明天全日暫停預約用車')
    await expect(page).toHaveURL(/bookService/)
  })
})

test.describe('without a drop-off', () => {
  test.beforeEach(({ page }) => setSwitch(page, 'config.dropOff', 'not required'))

  test('a taxi for now: colours, kind, pick-up and rider go into one order', async ({ page }) => {
    await setSwitch(page, 'travel.group', 'in order')
    await openAsApp(page, pageOf(CONFIRM, 0))
    await expect(page.getByRole('radio', { name: '月結' })).toBeChecked()
    await button(page, /可選車輛/).click()
    await button(page, /^電動座椅/).click()
    await page.getByRole('checkbox', { name: '紅的' }).click()
    await button(page, /可選車輛/).click()
    await expect(page.getByRole('dialog').getByRole('button')).toHaveText([/無/, /無障礙車/, /大型車/, /取消/])
    await button(page, /^大型車/).click()

    await button(page, /議事亭前地/).click()
    await searchFor(page, '大三巴')
    await expect(page).toHaveURL(new RegExp(`momentCar.*${encodeURIComponent('大三巴')}`))
    for (const phone of ['66000000', '66123456']) {
      if (phone === '66123456') await button(page, /^清除/).click()
      await button(page, '幫人叫車').click()
      await expect(page.locator('.rider input[type=tel]')).toHaveValue('')
      await page.locator('.rider input[type=tel]').fill(phone)
      await confirm(page)
    }
    await button(page, '幫人叫車 661***56').click()
    await expect(toast(page)).toContainText('請先刪除代叫信息')

    expect(await ordered(page)).toMatchObject({
      orderType: 1,
      address: expect.stringContaining('大三巴'),
      isOpenGetOffAddress: '0',
      toLat: '22.185423',
      toLon: '113.558233',
      toAddress: 'Orvexa的士',
      infoParam: {
        groupId: 1,
        isGroupOrder: 1,
        carKindId: 12,
        peopleNum: 7,
        isCallOther: 1,
        passengerPhone: '66123456',
      },
    })
  })

  test('blue taxis that are closed aren’t ordered, also where the home tab hasn’t asked', async ({ page }) => {
    await setSwitch(page, 'travel.blue', 'closed')
    await openAsApp(page, pageOf(CONFIRM, 0))
    await expect(page.getByRole('checkbox')).toHaveCount(1)
    expect((await ordered(page)).infoParam.groupId).toBe(2)
  })

  test('the operator’s stop is told in a window and a bar, and a time inside it isn’t ordered until it is lifted', async ({
    page,
  }) => {
    const [notice, bar] = [page.getByRole('dialog').filter({ hasText: '大賽車封路' }), page.locator('.stop-bar')]
    await setSwitch(page, 'travel.bookings', 'told by a dialog')
    await openAsApp(page, pageOf(CONFIRM, 1))
    await expect(notice).toBeVisible()
    await expect(bar).toHaveCount(0)

    await setSwitch(page, 'travel.bookings', 'refused tomorrow, and told by a bar')
    await page.reload()
    await expect(page.locator('.moment-car-foot').locator(bar)).toContainText('大賽車封路')
    await button(page, '請選擇用車時間').click()
    await confirm(page)
    await expect(picker(page)).toBeHidden()
    await expect(notice).toBeHidden()
    await button(page, '確認呼叫').click()
    await expect(notice).toBeVisible()
    await expect(page).toHaveURL(/momentCar/)

    await notice.getByRole('button').click()
    await setSwitch(page, 'travel.bookings', 'no')
    await leaveAndReturn(page)
    await expect(bar).toHaveCount(0)
    await ordered(page)
  })

  test('a pick-up from the map keeps the rider', async ({ page }) => {
    await openAsApp(page, pageOf(CONFIRM, 0))
    await button(page, '幫人叫車').click()
    await page.locator('.rider input[type=tel]').fill('66123456')
    await confirm(page)
    await button(page, /議事亭前地/).click()
    await button(page, /地圖/).click()
    await expect(page.locator('.point-name')).toContainText('議事亭前地')
    await button(page, '確認上車點').click()
    expect((await ordered(page)).infoParam).toMatchObject({ isCallOther: 1, passengerPhone: '66123456' })
  })

  test('a new pick-up, from the map or typed, and a reload change nothing else', async ({ page }) => {
    await setSwitch(page, 'travel.group', 'in order')
    await openAsApp(page, pageOf(CONFIRM, 1))
    await expect(page.getByRole('radio', { name: '月結' })).toBeChecked()
    await page.getByText('個人').click()
    await page.getByRole('checkbox', { name: '藍的' }).click()
    await button(page, /特殊用車需求/).click()
    await button(page, /^大型車/).click()
    await button(page, '請選擇用車時間').click()
    await confirm(page)

    await steerPhone(page, { position: { latitude: 22.18655, longitude: 113.55598 } })
    await button(page, /議事亭前地/).click()
    await button(page, /地圖/).click()
    await expect(page.locator('.point-name')).toContainText('皇朝廣場')
    await button(page, '確認上車點').click()
    await expect(page.locator('.start-card-place')).toContainText('皇朝廣場')
    await expect(toast(page)).toContainText('的士不能停車')
    await button(page, /皇朝廣場/).click()
    await searchFor(page, '大三巴')
    await button(page, /大三巴/).click()
    await searchFor(page, '皇朝廣場')
    await page.reload()
    await expect(page.getByRole('radio', { name: '個人' })).toBeChecked()
    await button(page, '確認呼叫').click()
    await expect(toast(page)).toContainText('的士不能停車')
    expect(await listed(page, 'ride.orders')).toEqual([])

    await button(page, /皇朝廣場/).click()
    await searchFor(page, '大三巴')
    expect(await ordered(page)).toMatchObject({
      address: expect.stringContaining('大三巴'),
      useTime: `${TOMORROW} 09:05:00`,
      infoParam: { isGroupOrder: 0, groupId: 2, carKindId: 12, peopleNum: 7 },
    })
  })

  test('from the map to a booked ride, past lost slots and a full time', async ({ page }) => {
    const asked = slotQuestions(page)
    await startFromMap(page, '網上預約')
    await page.locator('.ride-panel .qv-main-button').click()
    await addFault(page, { path: 'queryAlternate', kind: 'lost' })
    await button(page, '請選擇用車時間').click()
    await expect(toast(page)).not.toBeEmpty()
    await expect(picker(page)).toBeHidden()
    await clearFaults(page)
    await button(page, '請選擇用車時間').click()
    await confirm(page)
    await expect(button(page, `${named(TOMORROW)} 09:05`)).toBeVisible()

    await button(page, /特殊用車需求/).click()
    await button(page, /^大型車/).click()
    await button(page, '請選擇用車時間').click()
    await turn(page, '小時', '19(滿)')
    await confirm(page)
    await expect(toast(page)).toContainText('該時段已預約滿')
    await turn(page, '分鐘', '30(滿)(後補3)')
    await confirm(page)
    await expect(button(page, `${named(TOMORROW)} 19:30`)).toBeVisible()
    const order = await ordered(page)
    expect(order).toMatchObject({
      orderType: 2,
      useTime: `${TOMORROW} 19:30:00`,
      infoParam: { groupId: 0, carKindId: 12 },
    })
    expect(asked).toEqual(['11', '11', '12'])
  })

  test('a day wheel that still spins confirms no hour that was never shown', async ({ page }) => {
    await openAsApp(page, pageOf(CONFIRM, 1))
    await button(page, '請選擇用車時間').click()
    await button(page, '確認').hover()
    // Makes the wheel spin until it is stopped.
    await page.addStyleTag({
      content: '.van-picker-column__wrapper { transition: transform 60s step-start !important }',
    })
    await wheel(page, '日期').hover()
    const { x, y, height } = (await wheel(page, '日期').boundingBox())!
    await page.mouse.down()
    await page.mouse.move(x + 50, y + height / 2 - 60, { steps: 4 })
    await page.mouse.up()
    await expect(wheel(page, '小時')).toHaveAttribute('aria-valuetext', '09')
    await confirm(page)
    await expect(wheel(page, '小時')).toHaveAttribute('aria-valuetext', '00')
    await confirm(page)
    await expect(button(page, /日 00:00/)).toBeVisible()
  })
})

test.describe('from the airport', () => {
  const field = (page: Page) => page.getByPlaceholder('請輸入航班號')
  const cards = (page: Page) => page.locator('.flight-card')

  async function lookUp(page: Page, number: string) {
    await field(page).fill(number)
    await button(page, '查詢').click()
  }

  test('a flight is found, changed for the next day’s, and met 45 minutes after its landing', async ({ page }) => {
    await startFromMap(page, '接機用車')
    await page.locator('.ride-row', { hasText: '航班' }).click()
    await lookUp(page, 'nx619')
    await cards(page).first().click()
    await page.locator('.ride-panel .qv-main-button').click()
    await button(page, '確認呼叫').click()
    await expect(toast(page)).toContainText('請選擇接機時間')
    await button(page, '接機用車時間').click()
    await turn(page, '請選擇接機時間', '落地後45分鐘')
    await confirm(page)

    await button(page, /^NX619/).click()
    await button(page, 'NX619').click()
    await button(page, /^\d\d月\d\d日 星期.$/).click()
    await wheel(page, '選擇起飛日期').press('ArrowDown')
    await confirm(page)
    await cards(page)
      .filter({ hasText: `${TOMORROW} 23:35` })
      .click()
    await expect(button(page, /^NX619/)).toContainText(named(TOMORROW))

    const arrTime = `${TOMORROW} 23:35:00`
    expect(await ordered(page)).toMatchObject({
      orderType: 3,
      address: '澳門國際機場航站樓',
      useTime: arrTime,
      fightParam: { flightNo: 'NX619', dep: '首爾', arr: '澳門', planDate: TOMORROW, arrTime, afterArrTime: 45 },
    })
    expect(await listed(page, 'ride.orders')).toEqual([expect.stringContaining('orderType 3')])
  })

  test('a flight that is chosen after a reload takes the old one’s place; one without a landing isn’t offered', async ({
    page,
  }) => {
    const flightAt = (flightNo: string, clock: string) => ({
      flightNo,
      flightArrtimeReadyDate: `${TOMORROW} ${clock}:00`,
    })
    const data = [null, { flightNo: 'NX1', flightArrtimeReadyDate: null }, flightAt('NX1', '21:00')]
    await addFault(page, { path: 'queryFlightInfo', kind: 'reply', reply: { code: 200, data } })
    await openAsApp(
      page,
      `${pageOf(CONFIRM, 2)}&fightParam=${encodeURIComponent(JSON.stringify(flightAt('BR801', '09:00')))}`,
    )
    await button(page, /^BR801/).click()
    await expect(page).toHaveURL(/flightInfo/)
    await page.reload()
    await lookUp(page, 'NX1')
    await expect(cards(page)).toHaveCount(1)
    await cards(page).click()
    await expect(button(page, /^NX1.*21:00/)).toBeVisible()
  })

  test('a failed search keeps the list, a late one does not replace a newer one, an empty one shows the history', async ({
    page,
  }) => {
    await page.goto('/#/pages/travel/pickUp/flightInfo')
    const release = await holdCalls(page, 'search=BR801')
    const [sent, late] = [page.waitForRequest(/search=BR801/), page.waitForResponse(/search=BR801/)]
    await lookUp(page, 'BR801')
    await sent
    await field(page).fill('NX619')
    await field(page).press('Enter')
    await expect(cards(page)).toHaveCount(2)
    release()
    await (await late).finished()

    await addFault(page, { path: 'queryFlightInfo', kind: 'lost' })
    await lookUp(page, 'CA1')
    await expect(toast(page)).not.toBeEmpty()
    await expect(cards(page)).toHaveText([/NX619/, /NX619/])
    await clearFaults(page)
    await lookUp(page, 'taxi')
    await expect(toast(page)).toContainText('暫無航班信息')
    await expect(page.getByRole('heading', { name: '歷史航班號' })).toBeVisible()
  })
})

test('the fare rules show the tariff, and no broken figure without it', async ({ page }) => {
  await addFault(page, { path: 'sysPricingRule', kind: 'lost' })
  await page.goto('/#/pagesTravel/pages/travel/pricRules')
  await expect(page.locator('.fares-card')).toHaveText(/^起步價首 – 米– MOP$/)
  await clearFaults(page)
  await page.reload()
  await expect(page.locator('.fares-card')).toContainText('於澳門國際機場上車8.00 MOP')
})
