import type { Page } from '@playwright/test'
import { watchToasts } from './pages/returns'
import { signIn, smsCode, solvePuzzle } from './passenger'
import { answerPhone, leaveAndReturn, swipe, tellPhone } from './phone'
import { addFault, clearFaults, expect, pressButton, setSwitch, test } from './sandbox'
import { drawn, openAsApp, queryOf, settledBox } from './screen'

test.use({ locale: 'en-US' })
test.describe.configure({ timeout: 60_000 })

const TAB = '/#/pages/order/index'

const top = (page: Page) => page.locator('.page-frame:not([inert])').last()
const cards = (page: Page) => top(page).getByRole('article')
const tab = (page: Page, name: string) => top(page).getByRole('main').getByRole('tab', { name })
const button = (page: Page, name: string) => top(page).getByRole('button', { name, exact: true })
/** Each tab's page has a tab bar of its own, so the next tap must wait for the new one. */
async function tapTab(page: Page, name: string) {
  const bar = page.getByRole('navigation')
  await bar.getByText(name, { exact: true }).click()
  await expect(bar.locator('[aria-current]')).toContainText(name)
}
const expectChosen = (page: Page, name: string) => expect(tab(page, name)).toHaveAttribute('aria-selected', 'true')
const push = (page: Page, query: string) =>
  tellPhone(page, {
    push: { title: '', content: '', type: 'tabbar', path: `/pages/order/index?${query}` },
    tapped: true,
  })

const toBottom = (page: Page) =>
  top(page)
    .locator('.page-scroller')
    .evaluate((scroller) => scroller.scrollTo(0, scroller.scrollHeight))

/** A field of each further request to a path. */
function asked(page: Page, path: string, field: string) {
  const values: (string | null)[] = []
  page.on('request', (request) => {
    const { pathname, searchParams } = new URL(request.url())
    if (pathname.endsWith(path)) values.push(searchParams.get(field))
  })
  return values
}

async function withOrders(page: Page, address = TAB) {
  await signIn(page)
  await setSwitch(page, 'ride.pace', 'only step by step')
  await pressButton(page, 'order.samples')
  await page.goto(address)
}

async function signInByCode(page: Page, phone: string) {
  await top(page).getByRole('textbox').fill(phone)
  await top(page).getByRole('checkbox').click()
  await top(page).locator('.qv-main-button').click()
  await solvePuzzle(page, { phone })
  await expect(page).toHaveURL(/login\/code/)
  await top(page)
    .locator('input')
    .first()
    .pressSequentially(await smsCode(page))
}

test('25 rides come in three pages, and a page that failed is asked for again', async ({ page }) => {
  const pages = asked(page, '/order/list', 'pageNum')
  await withOrders(page)
  await expect(cards(page)).toHaveCount(10)
  await addFault(page, { path: '/order/list', kind: 'reply', times: 1 })
  await toBottom(page)
  await expect(page.getByText('系統繁忙')).toBeVisible()
  await button(page, 'Loading more').click()
  await expect(cards(page)).toHaveCount(20)
  // A new ride moves the twentieth row onto the third page.
  await pressButton(page, 'ride.searching')
  await toBottom(page)
  await expect(page.getByText('No more')).toBeAttached()
  await expect(cards(page)).toHaveCount(25)
  await toBottom(page)
  await tab(page, 'To Be Paid').click()
  await expect(cards(page)).toHaveCount(1)
  expect(pages).toEqual(['1', '2', '2', '3', '1'])
})

test('the tab shows what was ordered and has changed since, and leads back to the row that was left', async ({
  page,
}) => {
  await signIn(page)
  await setSwitch(page, 'ride.pace', 'only step by step')
  await page.goto(TAB)
  await expect(page.getByText('No Order Found')).toBeVisible()
  await tapTab(page, 'Me')
  await pressButton(page, 'order.samples')
  await tapTab(page, 'Orders')
  await expect(cards(page)).toHaveCount(10)
  for (const count of [20, 25]) {
    await toBottom(page)
    await expect(cards(page)).toHaveCount(count)
  }

  const left = cards(page).nth(22)
  await left.evaluate((row) => row.scrollIntoView({ block: 'center' }))
  const place = await settledBox(left)
  await left.click()
  await expect(page).toHaveURL(/callDetails/)
  const reloaded = page.waitForResponse(/order\/list/)
  await page.goBack()
  await reloaded
  await expect(top(page).getByText('No more')).toBeAttached()
  expect(await settledBox(left)).toEqual(place)

  await tapTab(page, 'Me')
  await pressButton(page, 'ride.searching')
  await addFault(page, { path: '/order/list', kind: 'reply', times: 1 })
  await tapTab(page, 'Orders')
  await expect(cards(page)).toHaveCount(25)
  await tapTab(page, 'Me')
  await tapTab(page, 'Orders')
  await expect(cards(page)).toHaveCount(26)
})

test('no row stands under another filter or business than its own', async ({ page }) => {
  await withOrders(page)
  await expect(cards(page)).toHaveCount(10)
  await addFault(page, { path: '/order/list', kind: 'reply', times: 1 })
  await tab(page, 'Booked').click()
  await expect(cards(page)).toHaveCount(0)
  await button(page, 'Try again').click()
  await expect(cards(page)).toHaveText([/Booking\s*For others/])

  await addFault(page, { path: '/order/list', kind: 'late', delay: 2500, times: 1 })
  const late = page.waitForResponse(/order\/list/)
  await tab(page, 'HK coach').click()
  await push(page, 'businessCode=ZORB')
  await late
  await expect(cards(page)).toHaveText(Array(6).fill(/Creation Time/))
})

test('the pull-down indicator ends after a failure, and signed out', async ({ page }) => {
  const indicator = page.locator('.pull-indicator')
  await page.goto(TAB)
  await expect(tab(page, 'All')).toBeVisible()
  await swipe(page, [200, 500], 250)
  await expect(indicator).toBeHidden()

  await withOrders(page)
  await expect(cards(page)).toHaveCount(10)
  await addFault(page, { path: '/order/list', kind: 'lost' })
  const refreshed = page.waitForResponse(/order\/list/)
  await swipe(page, [200, 400], 250)
  await refreshed
  await expect(indicator).toBeHidden()
  await expect(cards(page)).toHaveCount(10)
})

test('the stored tabs stand while the back end is silent, and a later show changes only their badges', async ({
  page,
}) => {
  await withOrders(page)
  await expect(tab(page, 'Radio taxi')).toHaveText('Radio taxi1')
  await addFault(page, { path: 'sysAppBusinessConfig', kind: 'status' })
  await page.reload()
  await expect(button(page, 'Try again')).toBeVisible()
  await expect(tab(page, 'Radio taxi')).toHaveText('Radio taxi')
  await tab(page, 'HK coach').click()
  await expect(cards(page)).toHaveCount(7)
  await clearFaults(page)

  for (const [count, badge] of [
    ['100', '99+'],
    ['99', '99'],
    ['0', ''],
  ]) {
    await setSwitch(page, 'order.badges', `are all ${count}`)
    await tapTab(page, 'Me')
    await tapTab(page, 'Orders')
    await expect(tab(page, 'Life')).toHaveText(`Life${badge}`)
  }
  await expectChosen(page, 'HK coach')
})

test('the mall’s filters count their orders', async ({ page }) => {
  await withOrders(page, `${TAB}?type=SHOP&searchStatus=AFTER`)
  await expectChosen(page, 'Refund/After Sales')
  await expect(page.locator('.order-filters').getByRole('tab')).toHaveText([
    'All',
    'To Be Paid4',
    'To Be Deliver3',
    'To Be Receive8',
    'Refund/After Sales2',
  ])
  await expect(page.getByText('No more')).toBeVisible()
})

test('a push opens its business and filter once, wherever the passenger is', async ({ page }) => {
  await withOrders(page, '/#/pages/order/history')
  await expect(page.getByText('No Order Found')).toBeVisible()
  const lists = asked(page, '/saleOrder/saleHisOrder', 'pageNum')
  for (const place of ['the tab was never open', 'it is in sight', 'it is covered']) {
    await test.step(place, async () => {
      if (place === 'it is covered') await tapTab(page, 'Me')
      await push(page, 'businessCode=LIFE&searchStatus=2')
      await expectChosen(page, 'Life')
      await expectChosen(page, 'To Be Used')
      await expect(cards(page)).toHaveText([/To Be Used/, /To Be Confirmed/])
      await tab(page, 'HK coach').click()
      await expectChosen(page, 'All')
    })
  }
  expect(lists).toEqual(['1', '1', '1'])
  await tapTab(page, 'Me')
  await tapTab(page, 'Orders')
  await expectChosen(page, 'HK coach')
})

test('a charter’s detail follows the tab, unless the passenger has left it', async ({ page }) => {
  await page.clock.install()
  await withOrders(page)
  await expect(cards(page)).toHaveCount(10)
  await page.clock.pauseAt(Date.now() + 60_000)
  await push(page, 'type=CHARTER&orderId=5&paySuccess=true')
  await expectChosen(page, 'Charter')
  await page.clock.runFor(1000)
  await tapTab(page, 'Me')
  await tapTab(page, 'Orders')
  await page.clock.runFor(3000)
  await expect(page).toHaveURL(/pages\/order\/index/)

  await page.clock.resume()
  await push(page, 'type=TRANSFER&orderId=6&paySuccess=true')
  await expect(page).toHaveURL(/webview/)
  expect(queryOf(page).url).toContain('/pages/oderGoods/index?orderId=6&orderType=TRANSFER')
})

test('the tab shows after a reload what was chosen, and opens no paid charter anew', async ({ page }) => {
  await page.clock.install()
  await withOrders(page, `${TAB}?type=CHARTER&orderId=5&paySuccess=true`)
  await page.clock.runFor(3000)
  await expect(page).toHaveURL(/webview/)
  await page.goBack()
  await expectChosen(page, 'Charter')
  await page.reload()
  await expectChosen(page, 'Charter')
  await page.clock.runFor(3000)
  await expect(page).toHaveURL(/order\/index/)

  await tab(page, 'Life').click()
  await tab(page, 'To Be Used').click()
  await expect(cards(page)).toHaveText([/To Be Used/, /To Be Confirmed/])
  await page.reload()
  await expectChosen(page, 'Life')
  await expectChosen(page, 'To Be Used')
  await expect(cards(page)).toHaveText([/To Be Used/, /To Be Confirmed/])
})

test('a link opens its business also when the tab was open before', async ({ page }) => {
  await withOrders(page)
  await expectChosen(page, 'Radio taxi')
  await page.evaluate(() => (location.hash = '/pages/order/index?type=SHOP'))
  await expectChosen(page, 'Shop')
  await tapTab(page, 'Me')
  await openAsApp(page, '/pages/order/index?businessCode=LIFE&searchStatus=2')
  await expectChosen(page, 'Life')
  await expectChosen(page, 'To Be Used')
})

test('without the business whose filter was chosen, the tab shows all orders of the first one', async ({ page }) => {
  await withOrders(page, `${TAB}?businessCode=GONE&searchStatus=2`)
  await expectChosen(page, 'Radio taxi')
  await expectChosen(page, 'All')
  await expect(cards(page)).toHaveCount(10)
})

test('a charter is paid from its web list, which then shows it as paid', async ({ page }) => {
  const list = top(page).frameLocator('iframe')
  await signIn(page)
  await pressButton(page, 'payment.charter')
  await page.goto(`${TAB}?type=CHARTER`)
  await list.getByRole('button', { name: 'Pay' }).click()
  await expect(top(page).locator('.pay-amount')).toHaveText('MOP 1280')
  await top(page).getByRole('radio').first().click()
  await button(page, 'Confirm Payment').click()
  await answerPhone(page, 'done')
  await expect(page.getByRole('heading', { name: 'Payment success' })).toBeVisible()
  await button(page, 'Back').click()
  await expect.poll(() => queryOf(page).url).toMatch(/oderGoods.*orderStatus=true/)
  await tellPhone(page, { back: true })
  await expect(list.getByText('· paid')).toBeVisible()
})

test('the chooser lies over a web list, and closes by a choice, a tap below it or the back key', async ({ page }) => {
  const logs: unknown[] = []
  page.on('request', (request) => request.url().endsWith('customerLog/add') && logs.push(request.postDataJSON()))
  const chooser = page.getByRole('dialog', { name: 'Order Type' })
  await withOrders(page)
  await expect(cards(page)).toHaveCount(10)
  for (const name of ['Taxi', 'Taxi', 'Radio taxi']) {
    await button(page, 'Order Type').click()
    await chooser.getByRole('button', { name, exact: true }).click()
    await expect(chooser).toBeHidden()
    if (name === 'Taxi') await expect(page.frameLocator('iframe').getByText('The app confirms this')).toBeVisible()
  }
  expect(logs).toMatchObject(Array(2).fill({ pageType: '1101', operType: 'view' }))

  await button(page, 'Order Type').click()
  await expect(chooser.getByRole('button', { pressed: true })).toHaveText('Radio taxi')
  await page.touchscreen.tap(200, 700)
  await expect(chooser).toBeHidden()
  await button(page, 'Order Type').click()
  await expect(chooser).toBeVisible()
  await tellPhone(page, { back: true })
  await expect(chooser).toBeHidden()
  await expect(cards(page)).toHaveCount(10)
})

test('the tab shows no toast for what nobody has tapped for: adverts, rules of points and the profile', async ({
  page,
}) => {
  const extras = ['advert/list', 'pointsBasicConfig/info', 'customer/getInfo']
  for (const path of extras) await addFault(page, { path, kind: 'reply', reply: { code: 500, msg: '維護中' } })
  await signIn(page)
  await page.goto('/#/pages/personal/index')
  await expect(page.locator('.toast-layer')).toHaveText('維護中')
  await expect(page.locator('.toast-layer')).toBeEmpty()
  const toasts = await watchToasts(page)
  const answersCome = () =>
    Promise.all(extras.map((path) => page.waitForResponse((answer) => answer.url().includes(path))))
  for (const show of [() => tapTab(page, 'Orders'), () => leaveAndReturn(page)]) {
    const answered = answersCome()
    await show()
    await answered
  }
  await drawn(page)
  expect(await toasts()).toEqual([])
})

test('signing in from the tab brings the rows, and the next passenger finds nothing of them', async ({ page }) => {
  await page.request.post('/sandbox/sign-in', { data: { phone: '66881234' } })
  await pressButton(page, 'order.samples')
  await page.goto(TAB)
  await button(page, 'login to').click()
  await signInByCode(page, '66881234')
  await expect(page).toHaveURL(/order\/index/)
  await expect(cards(page)).toHaveCount(10)
  await expect(tab(page, 'Radio taxi')).toHaveText('Radio taxi1')

  /** Signs somebody else in. The order tab lives on under the sign-in page. */
  async function changeTo(phone: string) {
    await page.goto('/#/pages/login/index?url=/pages/order/index')
    await signInByCode(page, phone)
    await page.getByRole('dialog').getByRole('button', { name: 'Switch' }).click()
    await expect(page).toHaveURL(/order\/index/)
  }
  await changeTo('66885678')
  await expect(page.getByText('No Order Found')).toBeVisible()
  await expect(tab(page, 'Radio taxi')).toHaveText('Radio taxi')

  await tab(page, 'Charter').click()
  await expect(page.frameLocator('iframe').getByText('Orders of 乘客5678')).toBeVisible()
  const token = new URL((await page.locator('iframe').getAttribute('src'))!).searchParams.get('token')!
  await changeTo('66889012')
  await expect(page.frameLocator('iframe').getByText('Orders of 乘客9012')).toBeVisible()
  expect(await page.locator('iframe').getAttribute('src')).not.toMatch(new RegExp(`${token}|66885678`))
  expect(await page.evaluate(() => localStorage.getItem('quvano:quvano_orderTabList'))).not.toContain('token=')
})

test('rows open their pages, and cancelling asks first', async ({ page }) => {
  await withOrders(page)
  await cards(page).first().getByRole('button', { name: 'Cancel Trip' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click()
  await expect(page).toHaveURL(/pages\/order\/index/)
  await cards(page).first().getByRole('button', { name: 'Cancel Trip' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click()
  await expect(page).toHaveURL(/cancellationOrder\?id=\d+&pageFrom=1$/)
  await page.goBack()

  for (const [business, name, address] of [
    ['Radio taxi', 'Pay Now', /callDetails\?info=.*historyOrder%22%3A0%7D&isShowCouponModel=1$/],
    ['HK coach', 'Pay Now', /expressLine\?orderId=\d+$/],
    ['Life', 'Pay Now', /groupPurchase\?orderId=\d+$/],
    ['Life', 'Trip Again', /purchase\/detail\?id=100&marketType=group$/],
    ['Custom', /Creation Time/, /zorb\/detail\?orderId=\d+$/],
  ] as const) {
    await tab(page, business).click()
    await cards(page).getByRole('button', { name }).first().dblclick()
    await expect(page).toHaveURL(address)
    await page.goBack()
    await expect(page).toHaveURL(/pages\/order\/index/)
  }
})

test('a row whose order was paid, rated or cancelled offers that no more, though no new list comes', async ({
  page,
}) => {
  test.slow()
  await signIn(page)
  await setSwitch(page, 'ride.pace', 'only step by step')
  await pressButton(page, 'ride.unpaid')
  await pressButton(page, 'ride.coming')
  await page.goto(TAB)
  await expect(cards(page)).toHaveCount(2)
  const loseLists = () => addFault(page, { path: '/order/list', kind: 'status' })
  await loseLists()
  const [coming, unpaid] = [cards(page).nth(0), cards(page).nth(1)]

  await unpaid.getByRole('button', { name: 'Pay Now' }).click()
  await expect(top(page).getByText(/^-MOP/)).toBeVisible()
  const due = await top(page).locator('.unpaid-amount').innerText()
  await button(page, 'Pay').click()
  await expect(top(page).getByRole('radio', { checked: true })).toBeVisible()
  await top(page).locator('.cashier .qv-main-button').click()
  await answerPhone(page, 'done')
  await expect(page.getByRole('heading', { name: /success/i })).toBeVisible({ timeout: 15_000 })
  await page.goBack()
  await expect(button(page, 'General')).toBeVisible()
  await page.goBack()
  await expect(unpaid).toContainText(due)

  await unpaid.getByRole('button', { name: 'Rate Now' }).click()
  await button(page, 'General').click()
  await addFault(page, { path: '/livery/order/', kind: 'silent', times: 1 })
  await button(page, 'Anonymous Comment').click()
  await expect(page.getByText('Evaluation submitted')).toBeVisible()
  await page.goBack()
  await expect(unpaid.getByRole('button')).toHaveText(['Orvexa'])
  await clearFaults(page)
  await loseLists()

  // The row follows its ride to another car. Cancelling the first order would leave the second car coming.
  await pressButton(page, 'ride.reassign')
  await coming.click()
  await expect(top(page).locator('.driver-card-plate')).toBeVisible()
  await page.goBack()
  await coming.getByRole('button', { name: 'Cancel Trip' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click()
  await top(page).getByRole('radio', { name: 'My plans have changed' }).click()
  await button(page, 'Submit').click()
  await expect(coming).toContainText('Canceled')
  await expect(coming.getByRole('button')).toHaveText(['Orvexa'])
})

test('a row that knows nothing of its ride’s new car cancels that one', async ({ page }) => {
  await signIn(page)
  await setSwitch(page, 'ride.pace', 'only step by step')
  await pressButton(page, 'ride.coming')
  await page.goto(TAB)
  await expect(cards(page)).toHaveCount(1)
  await pressButton(page, 'ride.reassign')
  const cancelled: number[] = []
  page.on('request', (request) => {
    if (request.url().includes('/order/cancel')) cancelled.push(request.postDataJSON().searchId)
  })

  await button(page, 'Cancel Trip').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click()
  await top(page).getByRole('radio', { name: 'My plans have changed' }).click()
  await button(page, 'Submit').click()
  await expect(cards(page)).toContainText('Canceled')
  expect(cancelled).toEqual([3001, 3002])
  await cards(page).click()
  await expect(top(page).getByText('My plans have changed')).toBeVisible()
})

test('the rows of a coach trip and of goods follow their pages', async ({ page }) => {
  await withOrders(page)
  for (const [business, list] of [
    ['HK coach', /order\/list.*searchType=3/],
    ['Custom', /pageZorbOrder/],
  ] as const) {
    // As if the second order had been paid since the list came.
    await page.route(list, async (route) => {
      const json = await (await route.fetch()).json()
      json.rows[1].status = json.rows[0].status
      await route.fulfill({ json })
    })
    await tab(page, business).click()
    const due = cards(page).filter({ hasText: 'Pending Payment' })
    await expect(due).toHaveCount(2)
    await due.last().click()
    await expect(top(page).locator('.order-state')).toBeVisible()
    await page.goBack()
    await expect(due).toHaveCount(1)
  }
})

test('records without ids or details break neither the tab nor the receipt page', async ({ page }) => {
  const business = { businessCode: 'VIDIV_EROD', historyNameEn: 'Rides', historyLink: '/pages/order?type=VIDIV_EROD' }
  const rows = [{ id: 1, orderType: '1', status: '150', amount: '30', detail: null }]
  await addFault(page, { path: 'order/list', kind: 'reply', reply: { code: 200, rows, total: '1' } })
  await addFault(page, { path: 'sysAppBusinessConfig', kind: 'reply', reply: { code: 200, data: [business] } })
  await withOrders(page)
  await expect(cards(page)).toHaveText([/MOP 30/])
  await page.reload()
  await expect(cards(page)).toHaveText([/MOP 30/])
  await button(page, 'itinerary').click()
  await expect(top(page).getByRole('checkbox', { name: 'MOP 30' })).toBeVisible()
})

test('the list page leads to the history, which ends at its first short page and begins anew at each return', async ({
  page,
}) => {
  await withOrders(page, '/#/pages/order/orderList?type=VIDIV_EROD')
  await expect(cards(page)).toHaveCount(10)
  await expect(button(page, 'View Orvexa history orders')).toBeHidden()
  await pressButton(page, 'order.history')
  await page.reload()
  const pages = asked(page, '/tolvikOrderList', 'pageNum')
  await button(page, 'View Orvexa history orders').click()
  await expect(page).toHaveURL(/history/)
  for (const count of [10, 20]) {
    await expect(cards(page)).toHaveCount(count)
    await toBottom(page)
  }
  await expect(top(page).getByText('No more')).toBeAttached()
  expect(pages).toEqual(['1', '2', '3'])

  const ride = page.waitForResponse(/tolvikOrder\/\d+/)
  await cards(page).last().click()
  expect((await (await ride).json()).code).toBe(200)
  await page.goBack()
  await expect(cards(page)).toHaveCount(10)
  // At its top the list stays as short as it is. At its end it would load further rows.
  await expect(cards(page).first()).toBeInViewport()
  expect(pages).toEqual(['1', '2', '3', '1'])
})
