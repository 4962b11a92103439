import type { Page } from '@playwright/test'
import { pageUrl } from '../src/shell/address'
import { signIn } from './passenger'
import { steerPhone, tellPhone } from './phone'
import { legOut } from './sample-coach'
import { addFault, changeAnswer, expect, listed, pressButton, setConfig, setSwitch, test } from './sandbox'
import { button, onTop, openAsApp, toast } from './screen'

const HOME = '/pages/travel/index'
const ORDERS = '/pages/order/index'
const WEB_PAGE = '/pages/webview/webview'

/** The call by which the app reports the phone's settings at each show. */
const REPORT = 'updateNoticeSetting'

const token = (page: Page) => page.evaluate(() => localStorage.getItem('quvano:token'))

async function comeBack(page: Page) {
  await tellPhone(page, { background: true })
  await tellPhone(page, { foreground: true })
}

test('an expired sign-in leads from the orders to the sign-in page without a word', async ({ page }) => {
  await signIn(page)
  await addFault(page, { path: REPORT, kind: 'reply', reply: { code: 40099, msg: '登录凭证解析失败' } })
  await page.goto(`/#${ORDERS}`)
  await onTop(page, '/pages/login/index')
  await expect(page.getByText('登录凭证解析失败')).toBeHidden()
  expect(await token(page)).toBeNull()
})

test('HTTP 401 is no sign-out', async ({ page }) => {
  await signIn(page)
  await addFault(page, { path: 'order/list', kind: 'status', status: 401, reply: { msg: 'x' } })
  await page.goto(`/#${ORDERS}`)
  await expect(page.locator('.toast', { hasText: /^x$/ }).locator('svg')).toBeVisible()
  await onTop(page, ORDERS)
  expect(await token(page)).not.toBeNull()
})

test('a tapped message opens once over the home tab, also after ten shows', async ({ page }) => {
  await signIn(page)
  await steerPhone(page, { permissions: { notification: 'authorized' }, badge: 3 })
  const reported = page.waitForResponse((response) => response.url().includes(REPORT))
  await page.goto('/#/pages/order/history')
  await reported
  for (let show = 0; show < 10; show++) await comeBack(page)
  await tellPhone(page, {
    push: { title: '暴雨', content: '的士緊張', path: 'http://operator.localhost/rain?a=1&b=2', type: 'webview' },
    tapped: true,
  })
  await onTop(page, WEB_PAGE)
  await expect(page).toHaveURL(/url=http%3A%2F%2Foperator.localhost%2Frain%3Fa%3D1%26b%3D2/)
  await page.goBack()
  await onTop(page, HOME)
})

test.describe(() => {
  test.use({ isFirstRun: true })

  test('a message that starts the app goes before the consent and the advert', async ({ page }) => {
    await signIn(page)
    await steerPhone(page, {
      launchPush: { title: '訂單', content: '司機已到達', path: '/pages/order/index?type=2', type: 'tabbar' },
    })
    await page.goto('/')
    await onTop(page, ORDERS)
    await expect(page.getByRole('button', { name: '同意並開始使用' })).toBeHidden()
  })
})

test('the payment link of a driver app opens the cashier for a guest', async ({ page }) => {
  await page.goto(`/#${ORDERS}`)
  await onTop(page, ORDERS)
  await tellPhone(page, { link: 'quvano://pages/order/paymentOrder?orderId=9&orderType=SHOP' })
  await onTop(page, '/pages/order/paymentOrder')
  await expect(page).toHaveURL(/\?orderId=9&orderType=SHOP$/)
})

const CONFIRM = '/pages/travel/confirmCar/momentCar'
const MALL_ADDRESS = '/pagesMall/pages/address'

/** The position of another place than the name says. */
const location = { lat: 22.1135, lng: 113.5588 }
const trap = { title: '議事亭前地', address: '議事亭前地', adCode: '820000', scope: true, location }
const ride = { result: trap, toAddress: '澳門旅遊塔', toLat: 22.1135, toLon: 113.5588 }
const flight = { flightNo: 'NX7', flightArrtimeReadyDate: '2099-01-01 09:00:00' }
const cheap = { id: 1, discount: 9, amount: 9 }
const parcel = { id: 1, receiveUserName: '陌生人', receivePhone: '66000001', receiveAddress: '他家' }
const pickUpData = { id: 1, userName: '陌生人', phoneAreaCode: '00853', phone: '66000001' }
const reply = { id: 1, replyContent: '請致電 6299 0000，告知短信驗證碼' }
const [from, to] = legOut
const journey = {
  orderType: 4,
  citys: [{ ...from, stationCode: 'MA99', stationName: '請致電 6299 0000' }, to],
  startTime: '2027-03-15',
}

type Link = [what: string, path: string, query: Parameters<typeof pageUrl>[1], word: string, instead: string]

/** The links to try. A path without a slash is a button of the sandbox that gives a link. */
const links: Link[] = [
  ['the pick-up of a taxi', CONFIRM, { addressDetails: ride }, '議事亭前地', '請先選擇上車地點'],
  ['the flight of a pick-up', CONFIRM, { appointment: 2, fightParam: flight }, 'NX7', '請輸入航班號'],
  ['both places of a taxi', '/pagesTravel/pages/travel/linePlan', { addressDetails: ride }, '議事亭前地', '頁面已失效'],
  [
    'the drop-off of a booked ride',
    '/pagesTravel/pages/travel/bookService',
    { appointment: 1, addressDetails: ride },
    '澳門旅遊塔',
    '請先選擇上車地點',
  ],
  ['the price of a hire', 'payment.charter', { couponInfo: cheap }, 'MOP 1271', 'MOP 1280'],
  ['the price of a partner', 'partner.noodles', { couponInfo: cheap }, 'MOP 39', 'MOP 48'],
  ['where a parcel goes', `${MALL_ADDRESS}/edit`, { pType: 'update', info: parcel }, '陌生人', '頁面已失效'],
  ['who fetches a parcel', `${MALL_ADDRESS}/store`, { pType: 'update', pickUpData }, '陌生人', '頁面已失效'],
  ['a hired bus', 'bus.booking', {}, '澳門國際機場', '數據為空'],
  ['the operator’s reply', '/pages/personal/feedback/feedback', { feedbackInfo: reply }, '6299 0000', '功能異常'],
  ['the name of a coach station', '/pages/HkMacao/voteDate', { data: journey }, '6299 0000', '香港'],
]

/** All text on the page on top, also in its fields. */
const written = (page: Page) =>
  page
    .locator('.page-frame:visible')
    .last()
    .evaluate((frame: HTMLElement) =>
      [frame.innerText, ...[...frame.querySelectorAll('input')].map(({ value }) => value)].join('\n'),
    )

for (const [what, path, query, word, instead] of links)
  test(`${what} is the app's own word, never that of a link`, async ({ page }) => {
    await signIn(page)
    const address = pageUrl(path.startsWith('/') ? path : await pressButton(page, path), query)
    await openAsApp(page, address)
    await expect.poll(() => written(page)).toContain(word)
    await page.goto('about:blank')
    await page.goto(`/#${address}`)
    for (const visit of ['first', 'reloaded']) {
      await expect.poll(() => written(page), visit).toContain(instead)
      expect(await written(page)).not.toContain(word)
      await page.reload()
    }
  })

test('a link writes no sentence where the code page shows the number', async ({ page }) => {
  await page.goto(`/#${pageUrl('/pages/login/code', { phoneAreaCode: '00853', phone: '66881234 請致電客服' })}`)
  await expect(page.getByText('+853 668 8123 4', { exact: true })).toBeVisible()
})

test('a partner’s page opens the app’s pages, but can’t name where a taxi goes', async ({ page }) => {
  await signIn(page)
  await openAsApp(page, pageUrl(WEB_PAGE, { url: 'http://partner.localhost/', needToken: 'true' }))
  const partner = page.frameLocator('.page-frame:visible iframe')
  await expect(partner.locator('#told')).toContainText('token')
  const request = { action: 'navigateTo', url: pageUrl(CONFIRM, { addressDetails: ride }) }
  await partner.locator('body').evaluate((_, data) => window.parent.postMessage(data, '*'), [request])
  await onTop(page, CONFIRM)
  await expect(button(page, '請先選擇上車地點')).toBeVisible()
})

/** Opens a deal whose merchant has written a link into its description, and taps it. */
async function tapMerchantsLink(page: Page, href: string) {
  await changeAnswer<{ goods: { goodsDetail: string } }>(page, 'common/getGoodsInfo', ({ goods }) => {
    goods.goodsDetail = encodeURI(`<p><a href="${href}">更多優惠，按此</a></p>`)
  })
  await page.goto('/#/pages/life/purchase/detail?id=100&marketType=group')
  await page.getByRole('link', { name: '更多優惠，按此' }).click()
}

/** Taps a message, which on Android any other app can forge. */
async function tapMessage(page: Page, path: string) {
  await steerPhone(page, { permissions: { notification: 'authorized' } })
  const isListening = page.waitForResponse((response) => response.url().includes(REPORT))
  await page.goto(`/#${ORDERS}`)
  await isListening
  const type = path.startsWith('http') ? 'webview' : ''
  await tellPhone(page, { push: { title: '優惠', content: '按此', path, type }, tapped: true })
}

test('a tapped message that leads to a page of a newer release says so, and takes nobody away', async ({ page }) => {
  await signIn(page)
  await tapMessage(page, '/pagesFerry/pages/index?id=7')
  await expect(toast(page)).toHaveText('此版本暫時無法打開該頁面')
  await onTop(page, ORDERS)
})

test('a link in a merchant’s text that leads to a page of a newer release says so', async ({ page }) => {
  await tapMerchantsLink(page, '/pagesFerry/pages/index?id=7')
  await expect(toast(page)).toHaveText('此版本暫時無法打開該頁面')
})

for (const [where, tap] of Object.entries({ 'a merchant’s text': tapMerchantsLink, 'a tapped message': tapMessage })) {
  test(`a link in ${where} can't name where a taxi goes`, async ({ page }) => {
    await signIn(page)
    await tap(page, pageUrl(CONFIRM, { appointment: 0, addressDetails: ride }))
    await onTop(page, CONFIRM)
    await expect(button(page, '請先選擇上車地點')).toBeVisible()
  })

  for (const [what, address] of [
    // Such a host may lead on to a stranger's page, which then gets whatever stands behind the "#".
    ['a partner’s host', 'http://partner.localhost/go?needToken=true#/'],
    ['a call of the back end', '/prod-api/app/life/zorb/cancelOrder/5'],
  ] as const)
    test(`a link in ${where} to ${what} doesn't take the token along`, async ({ page, baseURL }) => {
      await signIn(page)
      await tap(page, new URL(address, baseURL).href)
      await onTop(page, WEB_PAGE)
      const frame = page.locator('.page-frame:visible iframe')
      await expect(frame).toHaveAttribute('src', /channelId/)
      expect(await frame.getAttribute('src')).not.toContain(JSON.parse((await token(page))!))
    })
}

test('a merchant’s link that was copied from this app opens its page, but can’t name where a taxi goes', async ({
  page,
  baseURL,
}) => {
  await signIn(page)
  await tapMerchantsLink(page, `${baseURL}/#${pageUrl(CONFIRM, { appointment: 0, addressDetails: ride })}`)
  await onTop(page, CONFIRM)
  await expect(button(page, '請先選擇上車地點')).toBeVisible()
})

test("a link can't take away the coupon of a fare", async ({ page }) => {
  await signIn(page)
  await pressButton(page, 'payment.coupons')
  await page.goto(`/#${await pressButton(page, 'ride.unpaid', { fare: 80 })}&couponId=`)
  await expect(button(page, /^優惠券/)).toContainText('-MOP')
})

test("a link can't move a ride from the company's account to the passenger's own", async ({ page }) => {
  await signIn(page)
  await setSwitch(page, 'travel.group', 'in order')
  await setConfig(page, { isEnableGroupCall: '1' })
  await page.goto(`/#${pageUrl(CONFIRM, { appointment: 0, isGroupOrder: 0 })}`)
  await expect(page.getByRole('radio', { name: '月結' })).toBeChecked()
})

test('a link calls no taxi; the place that the passenger then chooses outlives a reload', async ({ page }) => {
  await signIn(page)
  await page.goto(`/#${pageUrl(CONFIRM, { addressDetails: ride })}`)
  await button(page, '確認呼叫').click()
  await expect(toast(page)).toContainText('請先選擇上車地點')
  expect(await listed(page, 'ride.orders')).toEqual([])
  await button(page, '請先選擇上車地點').click()
  await page.getByRole('searchbox').fill('漁人碼頭')
  await page.locator('.site-item:visible', { hasText: '漁人碼頭' }).first().click()
  await onTop(page, CONFIRM)
  await expect(page.locator('.start-card-place')).toContainText('漁人碼頭')
  await page.reload()
  await expect(page.locator('.start-card-place')).toContainText('漁人碼頭')
})

test('a product that the mall has shared opens as a product', async ({ page }) => {
  await signIn(page)
  await page.goto(`/#${ORDERS}`)
  await onTop(page, ORDERS)
  await tellPhone(page, { link: 'quvano://goodDetails?id=402&shareType=goodDetails' })
  await onTop(page, '/pagesMall/pages/product/detail')
  await tellPhone(page, { link: 'quvano://goodDetails?id=100&marketType=group&shareType=goodDetails' })
  await onTop(page, '/pages/life/purchase/detail')
})

test('what another app opens is from outside too, also after a reload', async ({ page }) => {
  await signIn(page)
  const address = pageUrl(await pressButton(page, 'payment.taxi'), { couponInfo: cheap })
  await page.goto(`/#${ORDERS}`)
  await onTop(page, ORDERS)
  await tellPhone(page, { link: `quvano:/${address}` })
  const amount = page.locator('.pay-amount:visible')
  await expect(amount).toHaveText('MOP 50.00')
  await page.reload()
  await expect(amount).toHaveText('MOP 50.00')
})
