import type { Page } from '@playwright/test'
import { pageUrl } from '../src/shell/address'
import { signIn, smsCode, solvePuzzle } from './passenger'
import { answerPhone, leaveAndReturn, tellPhone } from './phone'
import {
  MORNING,
  addFault,
  callsTo,
  changeAnswer,
  clearFaults,
  day,
  expect,
  holdCalls,
  listed,
  pass,
  setConfig,
  setSwitch,
  test,
} from './sandbox'
import { button, drawn, heading, onTop, openAsApp, queryOf, tapTwice, toast } from './screen'

test.use({ locale: 'en-GB' })

const A_DAY = 24 * 3_600_000

const seen = (page: Page, selector: string) => page.locator(`${selector}:visible`)
const tab = (page: Page, name: string | RegExp) => page.getByRole('tab', { name })
const dialog = (page: Page, name: string) => page.getByRole('dialog', { name })
const stripDay = (page: Page, ahead: number) => page.getByRole('button', { name: day(ahead, 'MM月DD日') })
const trip = (page: Page, code: string) => seen(page, '.trip-card').filter({ hasText: code })
const book = (page: Page, code: string) => trip(page, code).getByRole('button').click()
const fare = (page: Page, name: string) => page.getByRole('group', { name })
const add = (page: Page, name: string) => fare(page, name).getByRole('button', { name: '+' }).click()
const orders = (page: Page) => listed(page, 'coach.orders')
const closeAdvert = (page: Page) => page.locator('.banner-modal-close').click()

async function turn(page: Page, rows: number, column = 0) {
  const wheel = page.getByRole('spinbutton').nth(column)
  for (let row = 0; row < Math.abs(rows); row++) await wheel.press(rows > 0 ? 'ArrowDown' : 'ArrowUp')
}

/** Turns the wheels from today to tomorrow, which may lie in the next month. */
async function pickTomorrow(page: Page) {
  await turn(page, 1, day(1, 'D') === '1' ? 0 : 1)
  await button(page, 'Confirm').click()
}

async function signInByCode(page: Page) {
  await onTop(page, '/pages/login/index')
  await page.getByRole('textbox').fill('66881234')
  await page.getByRole('checkbox').click()
  await seen(page, '.qv-main-button').click()
  await solvePuzzle(page)
  await onTop(page, '/pages/login/code')
  await page.getByRole('textbox').pressSequentially(await smsCode(page))
}

const end = (cityCode: string, cityName: string, stationCode: string) => ({
  cityCode,
  cityName,
  stationCode,
  stationName: `${stationCode} & #1`,
})
const citys = [end('MA00', 'Macao', 'MA01'), end('HK00', 'Hong Kong', 'HK01')]

function openTrips(page: Page, ahead: number, isReturn = false) {
  const back = isReturn && { orderType: 5, returnCitys: citys.toReversed(), returnTime: day(ahead) }
  const data = { citys, startTime: day(ahead), orderType: 4, ...back }
  return openAsApp(page, pageUrl('/pages/HkMacao/voteDate', { data }))
}

test('a return journey on a slow network: the last day and the chosen trips are ordered once, and paid', async ({
  page,
}) => {
  await signIn(page)
  await page.goto('/#/pages/HkMacao/index')
  await closeAdvert(page)
  await tab(page, 'Round-Trip').click()
  await page.getByRole('button', { name: 'Departure Date' }).click()
  await pickTomorrow(page)
  await button(page, 'Query Now').click()
  await expect(trip(page, 'Z111').getByRole('button', { name: 'Sell Out' })).toBeDisabled()

  // The answer for the first day comes after the one for the second.
  const release = await holdCalls(page, `useDate=${day(2)}`)
  await stripDay(page, 2).click()
  await expect(seen(page, '.trip-card')).toHaveCount(0)
  await stripDay(page, 3).dispatchEvent('click')
  await expect(trip(page, 'Z109')).toContainText('09:45')
  release()
  await book(page, 'Z109')

  await expect(stripDay(page, 3)).toHaveAttribute('aria-pressed', 'true')
  await expect(stripDay(page, 2)).toHaveCount(0)
  await book(page, 'Z211')
  await dialog(page, 'Tips').getByRole('button', { name: 'Cancel' }).click()
  await book(page, 'Z212')

  await add(page, 'Adult')
  await add(page, 'Children')
  await expect(seen(page, '.coach-total')).toContainText(/Discounted MOP 45\s*Total：MOP 515$/)
  await button(page, '+853').click()
  await button(page, '+852').click()
  await page.getByRole('checkbox').click()
  const answer = await holdCalls(page, 'submitExpress')
  await tapTwice(button(page, 'Confirm Submission'))
  answer()

  await expect(seen(page, '.coach-total')).toContainText(/Discounted MOP 45\s*Total：MOP 515$/)
  await expect(page.getByText('+852 66881234')).toBeVisible()
  await button(page, 'Immediate Payment').click()
  await expect(page.getByRole('radio', { name: 'Bank of China' })).toBeChecked()
  await button(page, 'Confirm Payment').click()
  await answerPhone(page, 'done')
  await expect(page.getByRole('heading', { name: /payment success/i })).toBeVisible()
  await expect.poll(() => orders(page)).toEqual([expect.stringContaining('seats 2 · MOP 515 · status 10')])
  await page.goBack()
  await onTop(page, '/pages/order/general/expressLine')
  await expect(seen(page, '.trip-leg')).toContainText([`Z109`, `Z212`])
  await expect(seen(page, '.trip-leg > p')).toHaveText([`09:45 ${day(3)}`, `12:45 ${day(3)}`])
  await seen(page, '.coach-trip button').first().click()
  await expect(page.getByRole('dialog')).toContainText(/T\d+201/)
})

test('who goes back while an order is out can’t place a second one, and is led to the first', async ({ page }) => {
  async function confirmTrip() {
    await book(page, 'Z109')
    await add(page, 'Adult')
    await page.getByRole('checkbox').click()
    await expect(seen(page, '.coach-total')).toContainText('MOP')
    await button(page, 'Confirm Submission').click()
  }
  await signIn(page)
  await openTrips(page, 3)
  const answer = await holdCalls(page, 'submitExpress')
  const sent = page.waitForRequest(/submitExpress/)
  await confirmTrip()
  await sent
  await page.goBack()
  await confirmTrip()
  await expect(toast(page)).toContainText('still being submitted')
  answer()
  await button(page, 'View order').click()
  await onTop(page, '/pages/order/general/expressLine')
  await expect(seen(page, '.trip-leg')).toContainText('Z109')
  expect(await orders(page)).toHaveLength(1)
})

test('a passenger who goes back and orders anew hears of the unpaid order first, which holds the seats', async ({
  page,
}) => {
  await signIn(page)
  await openTrips(page, 3)
  await book(page, 'Z109')
  await add(page, 'Adult')
  await page.getByRole('checkbox').click()
  await expect(seen(page, '.coach-total')).toContainText('MOP')
  await button(page, 'Confirm Submission').click()
  await onTop(page, '/pages/HkMacao/toBePaid')
  await page.goBack()
  await page.reload()
  await add(page, 'Adult')
  await page.getByRole('checkbox').click()
  await button(page, 'Confirm Submission').click()
  const question = page.getByRole('dialog').filter({ hasText: 'You have an unpaid order' })
  await question.getByRole('button', { name: 'View order' }).click()
  await onTop(page, '/pages/order/general/expressLine')
  expect(await orders(page)).toHaveLength(1)
  await page.goBack()
  await button(page, 'Confirm Submission').click()
  await question.getByRole('button', { name: 'Confirm Submission' }).click()
  await onTop(page, '/pages/HkMacao/toBePaid')
  expect(await orders(page)).toHaveLength(2)
})

test('an order whose answer is lost is looked for before another is placed', async ({ page }) => {
  await signIn(page)
  await openTrips(page, 3)
  await book(page, 'Z109')
  await add(page, 'Adult')
  await page.getByRole('checkbox').click()
  await expect(seen(page, '.coach-total')).toContainText('MOP')
  await addFault(page, { path: 'submitExpress', kind: 'lost', times: 1 })
  await button(page, 'Confirm Submission').click()
  await expect(page.getByRole('dialog')).toContainText('may have been placed')
  await button(page, 'View orders').click()
  await expect(seen(page, '.order-card')).toContainText('Pending Payment')
})

test('an order that is accepted without its number is shown among the coach orders', async ({ page }) => {
  await signIn(page)
  await openTrips(page, 3)
  await book(page, 'Z109')
  await add(page, 'Adult')
  await page.getByRole('checkbox').click()
  await expect(seen(page, '.coach-total')).toContainText('MOP')
  await page.route('**/submitExpress', async (route) => {
    await route.fetch()
    await route.fulfill({ json: { code: 200, data: null } })
  })
  await button(page, 'Confirm Submission').click()
  await expect(seen(page, '.order-card')).toContainText('Pending Payment')
})

test('a fare that rises under the form stands on the way back, and seats that have gone end the choice', async ({
  page,
}) => {
  async function order() {
    await book(page, 'Z212')
    await add(page, 'Adult')
    await page.getByRole('checkbox').click()
    await expect(seen(page, '.coach-total')).toContainText('MOP')
    await button(page, 'Confirm Submission').click()
  }
  await signIn(page)
  await openTrips(page, 3, true)
  await book(page, 'Z108')
  await setSwitch(page, 'coach.offer', 'MOP 10 dearer')
  await order()
  await expect(toast(page)).toContainText('票價已更新')
  await page.goBack()
  await expect(trip(page, 'Z108')).toContainText('170')
  await order()
  await onTop(page, '/pages/HkMacao/toBePaid')
  expect(await orders(page)).toEqual([expect.stringContaining('MOP 310')])

  await openTrips(page, 4, true)
  await book(page, 'Z108')
  await book(page, 'Z212')
  await expect(button(page, 'Confirm Submission')).toBeVisible()
  await setSwitch(page, 'coach.offer', 'sold out')
  await page.goBack()
  await expect(trip(page, 'Z109').getByRole('button', { name: 'Sell Out' })).toBeDisabled()
})

test('where the back end has no reductions, tickets cost their full fare', async ({ page }) => {
  await setSwitch(page, 'coach.reductions', 'none')
  await signIn(page)
  await openTrips(page, 3)
  await book(page, 'Z109')
  await add(page, 'Adult')
  await page.getByRole('checkbox').click()
  await expect(seen(page, '.coach-total')).toContainText('MOP 160')
  await button(page, 'Confirm Submission').click()
  await onTop(page, '/pages/HkMacao/toBePaid')
  expect(await orders(page)).toEqual([expect.stringContaining('MOP 160')])
})

test('the home: a stop comes before the adverts and blocks its day; stations and dates follow each other', async ({
  page,
}) => {
  await setSwitch(page, 'coach.stop', 'told by a dialog and a bar in the middle')
  await page.goto('/#/pages/HkMacao/index')
  await expect(page.locator('.reminder-card')).toContainText('明天全日')
  await expect(page.locator('.banner-modal')).toHaveCount(0)
  await page.locator('.reminder-card button').click()
  await closeAdvert(page)
  await expect(page.locator('.coach-plan + .stop-bar')).toBeVisible()

  await tab(page, 'Round-Trip').click()
  const ends = page.locator('.coach-leg-end')
  await ends.nth(1).click()
  await turn(page, 2)
  await button(page, 'Cancel').click()
  await button(page, 'Swap the direction').click()
  await expect(ends).toHaveText(['尖沙咀(中港城) Hong Kong', '外港碼頭 Macao', '外港碼頭 Macao', '太子 Hong Kong'])
  await ends.first().click()
  await expect(page.getByRole('spinbutton')).toHaveAttribute('aria-valuenow', '2')
  await dialog(page, 'Select Boarding Point').getByText('上環').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(ends.first()).toContainText('上環')

  await page.getByRole('button', { name: 'Departure Date' }).click()
  await pickTomorrow(page)
  await expect(page.locator('.coach-date b')).toHaveText([day(1, 'MMM DD[th]'), day(1, 'MMM DD[th]')])
  await expect(button(page, 'Query Now')).toBeDisabled()
  await page.getByRole('button', { name: 'Return Date' }).click()
  await turn(page, -1, day(1, 'D') === '1' ? 0 : 1)
  await button(page, 'Confirm').click()
  await expect(toast(page)).toContainText('cannot be earlier')
  await button(page, 'Cancel').click()

  await page.getByRole('button', { name: 'Passenger Code' }).click()
  await expect(page.frameLocator('iframe').getByRole('heading', { name: 'Passenger code' })).toBeVisible()
})

test('the home keeps the plan over a reload', async ({ page }) => {
  await page.goto('/#/pages/HkMacao/index')
  await closeAdvert(page)
  await tab(page, 'Round-Trip').click()
  const ends = page.locator('.coach-leg-end')
  await button(page, 'Swap the direction').click()
  await page.getByRole('button', { name: 'Departure Date' }).click()
  await pickTomorrow(page)
  await expect(ends.first()).toContainText('Hong Kong')
  const planned = await ends.allTextContents()
  await page.reload()
  await expect(ends).toHaveText(planned)
  await expect(page.locator('.coach-date b')).toHaveText([day(1, 'MMM DD[th]'), day(1, 'MMM DD[th]')])
})

test('an open date wheel stays at its day over midnight, also at one that isn’t confirmed yet', async ({ page }) => {
  await page.clock.install()
  await page.goto('/#/pages/HkMacao/index')
  await closeAdvert(page)
  const departure = page.getByRole('button', { name: 'Departure Date' })
  await departure.click()
  await pickTomorrow(page)
  await departure.click()
  await pass(page, MORNING.add(1, 'day').hour(0).diff(MORNING))
  await button(page, 'Confirm').click()
  await expect(departure).toContainText(day(1, 'MMM DD[th]'))

  await departure.click()
  await turn(page, 1, day(2, 'D') === '1' ? 0 : 1)
  await pass(page, A_DAY)
  await button(page, 'Confirm').click()
  await expect(departure).toContainText(day(2, 'MMM DD[th]'))
})

test('the trips: an empty first day, a lost answer, a cancelled sheet, a reload, and sign-in at the book tap', async ({
  page,
}) => {
  await openTrips(page, 6)
  await expect(page.getByText('no more trains available')).toBeVisible()
  await button(page, 'About 太子').click()
  await expect(toast(page)).toContainText('no shifts available')

  await button(page, 'Select Date').click()
  await page.locator('.calendar-day[aria-pressed=false]:enabled').last().click()
  await expect(trip(page, 'Z108')).toBeVisible()

  await addFault(page, { path: 'getTrains', kind: 'lost' })
  await stripDay(page, 1).click()
  await expect(button(page, 'Try again')).toBeVisible()
  await expect(seen(page, '.trip-card')).toHaveCount(0)
  await clearFaults(page)
  await stripDay(page, 1).click()
  await expect(trip(page, 'Z108')).toContainText('08:00')

  await page.getByRole('button', { name: 'Boarding Point' }).click()
  await turn(page, 1)
  await button(page, 'Cancel').click()
  await button(page, 'About 外港碼頭').click()
  await heading(page, '澳門 · 外港碼頭').click()
  await page.getByRole('button', { name: 'Exit Point' }).click()
  await turn(page, 1)
  await button(page, 'Confirm').click()
  await expect(trip(page, 'Z108')).toContainText(/08:00.*外港碼頭.*上環/)
  await page.getByRole('button', { name: 'Boarding Point' }).click()
  await turn(page, 1)
  await button(page, 'Confirm').click()
  await expect(trip(page, 'Z108')).toContainText(/08:15.*威尼斯人/)

  await page.reload()
  await expect(stripDay(page, 1)).toHaveAttribute('aria-pressed', 'true')
  await expect(trip(page, 'Z108')).toContainText('08:15')
  await book(page, 'Z108')
  await signInByCode(page)
  await onTop(page, '/pages/HkMacao/voteDate')
  await book(page, 'Z108')
  await expect(seen(page, '.trip-leg')).toContainText(new RegExp(`威尼斯人.*08:15 ${day(1)}`))
})

test('after midnight the trip of yesterday is let go, and the choice begins anew with today', async ({ page }) => {
  await signIn(page)
  await page.clock.install()
  await openTrips(page, 2, true)
  await book(page, 'Z108')
  await expect(button(page, 'Modify')).toBeVisible()
  await tellPhone(page, { background: true })
  await pass(page, MORNING.add(3, 'day').hour(0).diff(MORNING))
  await tellPhone(page, { foreground: true })
  await expect(stripDay(page, 3)).toHaveAttribute('aria-pressed', 'true')
  await expect(stripDay(page, 2)).toHaveCount(0)
  await book(page, 'Z108')
  await book(page, 'Z218')
  await expect(seen(page, '.trip-leg > p')).toHaveText([`08:00 ${day(3)}`, `18:00 ${day(3)}`])
})

/** Opens the form by a link that claims another trip and price than its code stands for. */
function openForgedForm(page: Page, useDate: string) {
  const stopsAt = (stationCode: string) => [{ stationCode, stationName: 'Forged', udTime: '07:07' }]
  const stops = {
    upStationCode: 'MA01',
    downStationCode: 'HK01',
    upStations: stopsAt('MA01'),
    downStations: stopsAt('HK01'),
  }
  const goData = { ...stops, bookingCode: `${day(2, 'YYYYMMDD')}Z120`, trainCode: 'Z108', salePriceMOP: 11 }
  const data = JSON.stringify({
    orderType: 4,
    citys: citys.map((end) => ({ ...end, cityName: 'Forged' })),
    goData,
    useDate,
  })
  return page.goto(`/#/pages/HkMacao/submitOrder?data=${encodeURIComponent(data)}`)
}

test('a link to the form shows the trip that its code stands for, whatever else it claims', async ({ page }) => {
  await openForgedForm(page, day(3))
  await expect(seen(page, '.qv-no-data')).toBeVisible()

  await addFault(page, { path: 'getTrains', kind: 'lost', times: 1 })
  await openForgedForm(page, day(2))
  await button(page, 'Try again').click()
  await expect(seen(page, '.trip-leg')).toHaveText(`MacaoZ120Hong Kong外港碼頭太子20:30 ${day(2)}`)
  await add(page, 'Adult')
  await expect.poll(() => page.url()).toContain('aside=')
  await page.reload()
  await expect(fare(page, 'Adult').getByRole('textbox')).toHaveValue('1')
  await page.getByRole('checkbox').click()
  await button(page, 'Confirm Submission').click()
  await signInByCode(page)
  await onTop(page, '/pages/HkMacao/submitOrder')
  await button(page, 'Confirm Submission').click()
  await expect(page.getByText('+853 66881234')).toBeVisible()
  expect(await orders(page)).toEqual([expect.stringContaining('MOP 162.5')])
})

test('the stations come although each answer takes twelve seconds', async ({ page }) => {
  await addFault(page, { path: 'express/getStations', kind: 'late', delay: 12_000 })
  await page.goto('/#/pages/HkMacao/index')
  await expect(seen(page, '.coach-leg-end').first()).toContainText('外港碼頭', { timeout: 45_000 })
})

test('without the list of stations a return journey has both legs, and can be modified', async ({ page }) => {
  await signIn(page)
  await addFault(page, { path: 'getTrainsList', kind: 'lost' })
  await openTrips(page, 2, true)
  await book(page, 'Z108')
  await expect(trip(page, 'Z208')).toContainText('Hong Kong HK01 & #1')
  await button(page, 'Modify').click()
  await book(page, 'Z113')
  await book(page, 'Z211')
  await dialog(page, 'Tips').getByRole('button', { name: 'Confirm' }).click()
  await expect(seen(page, '.trip-leg > p')).toHaveText([`13:00 ${day(2)}`, `12:40 ${day(2)}`])
})

test('the form: one limit, no order without prices, and a countdown that goes on in sleep', async ({ page }) => {
  const logged: string[] = []
  page.on('request', (call) => call.url().includes('customerLog') && logged.push(call.postDataJSON().pageType))
  await signIn(page)
  await setConfig(page, { expressPersonLimit: 8, expressOrderCloseTime: 15 })
  await addFault(page, { path: 'getConfigList', kind: 'lost' })
  await openTrips(page, 1)
  await book(page, 'Z120')

  await fare(page, 'Adult').getByRole('textbox').fill('5')
  await fare(page, 'Children').getByRole('textbox').fill('9')
  await expect(fare(page, 'Children').getByRole('textbox')).toHaveValue('3')
  await add(page, 'Baby')
  await expect(toast(page)).toContainText('Up to 8 people can be selected for each order')

  await button(page, 'Age Check').click()
  await button(page, day(0)).click()
  await turn(page, -3)
  await button(page, 'Confirm').last().click()
  await expect(page.getByText('You can purchase children tickets')).toBeVisible()
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()

  // Address books and chats write numbers like this.
  await page.getByPlaceholder('Please enter phone number').fill('+853 6288 1234')
  await page.getByRole('checkbox').click()
  await clearFaults(page)
  await button(page, 'Confirm Submission').click()
  await expect(seen(page, '.coach-total')).toContainText('Total：MOP 1142.8')
  expect(await orders(page)).toEqual([])
  await button(page, 'Confirm Submission').click()

  await expect(page.getByRole('timer')).toHaveText(/^(15:00|14:\d\d)$/)
  await expect(page.getByText('+853 62881234')).toBeVisible()
  await expect.poll(() => logged).toEqual(['0301', '030101', '03010101'])
  expect(queryOf(page)).toHaveProperty('expressId')
  await page.clock.setFixedTime(Date.now() + 5 * 60_000 + 1000)
  await expect(page.getByRole('timer')).toHaveText(/^09:\d\d$/)
  await page.reload()
  await expect(page.getByRole('timer')).toHaveText(/^09:\d\d$/)
})

test('the form keeps passengers and contact through a reload', async ({ page }) => {
  await signIn(page)
  await openTrips(page, 1)
  await book(page, 'Z120')
  await add(page, 'Adult')
  await add(page, 'Baby')
  await seen(page, 'input[type=tel]').last().fill('66112233')
  await expect.poll(() => page.url()).toContain('aside=')
  await page.reload()
  for (const name of ['Adult', 'Baby']) await expect(fare(page, name).getByRole('textbox')).toHaveValue('1')
  await expect(seen(page, 'input[type=tel]').last()).toHaveValue('66112233')
})

test('the form follows a phone number that is changed on another phone, but keeps one that was typed', async ({
  page,
}) => {
  const contact = seen(page, 'input[type=tel]').last()
  async function changeElsewhere(number: string) {
    await changeAnswer<{ phone: string }>(page, 'customer/getInfo', (user) => (user.phone = number))
    const known = page.waitForResponse(/customer\/getInfo/)
    await leaveAndReturn(page)
    await (await known).finished()
    await drawn(page)
  }
  await signIn(page)
  await openTrips(page, 1)
  await book(page, 'Z120')
  await expect(contact).toHaveValue('66881234')
  await changeElsewhere('66997788')
  await expect(contact).toHaveValue('66997788')
  await contact.fill('66112233')
  await changeElsewhere('66554433')
  await leaveAndReturn(page)
  await expect(contact).toHaveValue('66112233')
})

for (const [what, typed, isReloaded, expected] of [
  ['keeps the number that a guest has typed', '66112233', false, '66112233'],
  ['has the passenger’s own number, though the app was reloaded', '', true, '66881234'],
] as const)
  test(`after the sign-in the form ${what}`, async ({ page }) => {
    const contact = seen(page, 'input[type=tel]').last()
    await openForgedForm(page, day(2))
    await add(page, 'Adult')
    await contact.fill(typed)
    await expect.poll(() => page.url()).toContain('aside=')
    await button(page, 'Confirm Submission').click()
    await onTop(page, '/pages/login/index')
    if (isReloaded) await page.reload()
    await signInByCode(page)
    await onTop(page, '/pages/HkMacao/submitOrder')
    await expect(fare(page, 'Adult').getByRole('textbox')).toHaveValue('1')
    await expect(contact).toHaveValue(expected)
  })

test('the three guides', async ({ page }) => {
  await page.goto('/#/pages/HkMacao/index')
  await closeAdvert(page)
  await button(page, 'Swap the direction').click()
  await button(page, 'Shift Schedule').click()
  await stripDay(page, 1).click()
  const first = page.locator('.timetable article').first()
  await expect(first).toContainText(/Z108\s*08:00 外港碼頭/)
  await page.getByRole('button', { name: 'Shift/' }).click()
  await expect(first).toContainText('Z123')
  await tab(page, 'Departure from Hong Kong').click()
  await expect(first).toContainText(/Z208\s*08:30 太子/)
  await stripDay(page, 6).click()
  await expect(page.getByText('no shifts available')).toBeVisible()
  await page.goBack()

  await button(page, 'Boarding and alighting locations').click()
  await tab(page, 'Hong Kong').click()
  await button(page, 'All').click()
  await turn(page, 2)
  await button(page, 'Cancel').click()
  await expect(page.locator('.station-address h3')).toHaveText(['香港 · 上環'])
  await tab(page, 'Macao').click()
  await expect(page.locator('.station-address')).toHaveCount(3)
  await page.goBack()

  await button(page, 'Riding Process').click()
  await expect(heading(page, 'Ride into Hong Kong')).toBeVisible()
  await tab(page, /^Hong Kong/).click()
  await expect(heading(page, 'Ride into Macau')).toBeVisible()
  await expect(page.locator('.riding-steps .shown img[src*=flowPath1]')).toHaveCount(5)
})

test('a link with broken data shows nothing to book and asks for nothing', async ({ page }) => {
  const asked = callsTo(page, /prod-api.*(express|customerLog)/i)
  await signIn(page)
  for (const address of ['voteDate?data=%7B', 'submitOrder?data=%7B%7D', 'guide?type=0', 'toBePaid']) {
    await page.goto(`/#/pages/HkMacao/${address}`)
    await onTop(page, `/pages/HkMacao/${address.split('?')[0]}`)
    await expect(seen(page, '.qv-no-data')).toBeVisible()
  }
  expect(asked).toEqual([])
})

/** Runs in the page. A browser's translator replaces each text by a <font> element. Here the words stay the same. */
function translate() {
  const isOff = document.querySelector('meta[name=google][content=notranslate]')
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  const all: Text[] = []
  while (!isOff && texts.nextNode()) all.push(texts.currentNode as Text)
  for (const text of all)
    if (text.data.trim() && !text.parentElement!.closest('[translate=no], .notranslate'))
      text.replaceWith(Object.assign(document.createElement('font'), { textContent: text.data }))
}

test('a journey that is turned round says so, also while the browser translates the page', async ({ page }) => {
  await openAsApp(page, '/pages/HkMacao/index')
  await closeAdvert(page)
  const start = page.locator('.coach-leg-end').first()
  await expect(start).toContainText('Macao')
  await page.evaluate(translate)
  await button(page, 'Swap the direction').click()
  await expect(start).toContainText('Hong Kong')
})

test('in large font the close button of the age check lies beside its title', async ({ page }) => {
  await page.addInitScript(() => localStorage.setItem('quvano:quvs_font_scale', '{"care":true}'))
  await signIn(page)
  await openTrips(page, 1)
  await book(page, 'Z120')
  await button(page, 'Age Check').click()

  const title = dialog(page, 'Please select a date of birth').getByRole('heading')
  const endOfTitle = await title.evaluate((element) => {
    const letters = document.createRange()
    letters.selectNodeContents(element)
    return letters.getBoundingClientRect().right
  })
  const sign = (await dialog(page, 'Please select a date of birth').locator('.icon-guanbi2').boundingBox())!
  expect(endOfTitle).toBeLessThan(sign.x)
})
