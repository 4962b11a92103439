import type { Locator, Page } from '@playwright/test'
import { signIn, signInBySms } from './passenger'
import { steerPhone, tellPhone } from './phone'
import { addFault, day, expect, holdCalls, listed, setConfig, setSwitch, test } from './sandbox'
import { button, openAsApp, toast, waveAwayPopups } from './screen'

type Spot = [title: string, lat: number, lng: number]
const SQUARE: Spot = ['議事亭前地', 22.19057, 113.54481]
const TOWER: Spot = ['澳門旅遊塔', 22.17668, 113.54202]
const ROADWORKS: Spot = ['皇朝廣場', 22.18655, 113.55598]
const CULTURAL_CENTRE: Spot = ['澳門文化中心', 22.18554, 113.55987]

const PLAN = '/pagesTravel/pages/travel/linePlan'
const RIDE = /callDetails\?info=%7B.*&pType=create/
const SUBMIT = '/livery/order/submit'
const CONFIG = '/config/getConfig'
const DRIVING = '/direction/driving'

function planOf([title, lat, lng] = SQUARE, [toAddress, toLat, toLon] = TOWER, query = '', more = {}) {
  const result = { title, address: title, adCode: '820000', scope: true, location: { lat, lng } }
  const details = encodeURIComponent(JSON.stringify({ result, toAddress, toLat, toLon, ...more }))
  return `${PLAN}?pageFrom=INDEX&addressDetails=${details}${query}`
}

const call = (page: Page) => button(page, '確認呼叫').click()
const tip = (page: Page) => page.locator('.plan-tip')
const fare = (page: Page) => page.locator('.car-box-fare')
const orders = (page: Page) => listed(page, 'ride.orders')
const stored = (page: Page) => page.evaluate(() => JSON.parse(localStorage.getItem('quvano:updateOrderReload')!))

/** Presses the call button and gives the order that goes out. */
async function ordered(page: Page) {
  const sent = page.waitForRequest((request) => request.url().includes(SUBMIT))
  await call(page)
  return (await sent).postDataJSON()
}

/** Puts a finger on the call button, even if the button takes no taps. */
async function fingerOnCall(page: Page) {
  const { x, y, width, height } = (await page.locator('.plan-call button').boundingBox())!
  return () => page.mouse.click(x + width / 2, y + height / 2)
}

/** Taps twice. The clock stands still meanwhile, so that the taps are as quick on a busy machine. */
async function doubleTap(page: Page, target: Locator, between?: () => Promise<void>) {
  await target.hover()
  const { x, y, width, height } = (await target.boundingBox())!
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 5000)
  await page.touchscreen.tap(x + width / 2, y + height / 2)
  await between?.()
  await page.touchscreen.tap(x + width / 2, y + height / 2)
  await page.clock.resume()
}

async function searchFor(page: Page, callout: RegExp, keyword: string, place = keyword) {
  await button(page, callout).locator('.marker-callout').click()
  await page.getByRole('searchbox').fill(keyword)
  await page.locator('.site-item:visible', { hasText: place }).first().click()
  await expect(button(page, callout)).toContainText(place)
}

test.beforeEach(({ page }) => steerPhone(page, { permissions: { location: 'authorized' } }))

test.describe('signed in', () => {
  test.beforeEach(({ page }) => signIn(page))

  test('from the map to a taxi: the order is what the page showed', async ({ page }) => {
    const logs: string[] = []
    page.on('request', (sent) => sent.url().includes('customerLog') && logs.push(sent.postDataJSON().pageType))
    await page.goto('/#/pages/travel/macao?lat=22.19057&lng=113.54481&kestoNoCarJumpFlag=2')
    await page.getByRole('dialog').getByRole('button', { name: '關閉' }).click()
    await page.locator('.ride-panel .qv-main-button').click()
    await page.getByRole('searchbox').fill('旅遊塔')
    await page.locator('.site-item:visible', { hasText: '旅遊塔' }).first().click()

    await expect(tip(page)).toHaveText(/^全程\d\.\d公里，約行駛\d+分鐘$/)
    await expect(fare(page)).toHaveText(/預估\s*MOP\s*\d+-\d+/)
    await expect(page.getByRole('img', { name: '我的位置' })).toBeAttached()
    await expect(page.getByText('5人内乘坐·隨機派車')).toBeVisible()
    await button(page, '車型偏好').click()
    await page.getByRole('button', { name: '大型車' }).click()
    await expect(page.getByText('5人内乘坐')).toBeHidden()
    const kilometres = Number(await tip(page).locator('b').first().textContent())

    const order = await ordered(page)
    expect(order).toMatchObject({
      orderType: 1,
      address: '議事亭前地',
      isOpenGetOffAddress: 1,
      kestoNoCarJumpFlag: 1,
      infoParam: { carKindId: 12, peopleNum: 7, groupId: 2, isGroupOrder: 0, passengerPhone: '66881234' },
    })
    expect(order.estimatedDistance / 1000).toBeCloseTo(kilometres, 1)
    await expect(page).toHaveURL(RIDE)
    expect(await stored(page)).toEqual(order)
    expect(logs).toEqual(expect.arrayContaining(['0201', '020101']))
    await expect(page.locator(`[data-path="${PLAN}"]`)).toHaveCount(0)
  })

  test('a taxi is planned and called while the map’s keys don’t come', async ({ page }) => {
    await steerPhone(page, { permissions: { notification: 'authorized' } })
    await waveAwayPopups(page)
    await addFault(page, { path: 'sysMapManage/list', kind: 'silent' })
    await page.goto('/')
    await expect(button(page, /議事亭前地.*出發/)).toBeVisible()
    await button(page, '輸入目的地').click()
    await page.getByRole('searchbox').fill('旅遊塔')
    await page.locator('.site-item:visible', { hasText: '旅遊塔' }).first().click()
    await expect(fare(page)).toHaveText(/預估\s*MOP/)
    await call(page)
    await expect(page).toHaveURL(RIDE)
  })

  test('a press on the map, and a drop-off after a reload, go their way also before the configuration', async ({
    page,
  }) => {
    const release = await holdCalls(page, CONFIG)
    await page.goto('/#/pages/travel/macao?lat=22.19057&lng=113.54481')
    await page.getByRole('dialog').getByRole('button', { name: '關閉' }).click()
    await expect(page.locator('.pickup-row-place')).toContainText('議事亭前地')
    await button(page, '立即用車').click()
    await expect(page.locator('.ride-panel .qv-main-button')).toContainText('正在加載')
    release()
    await expect(page).toHaveURL(/siteSelect.*aimType=end/)

    await holdCalls(page, CONFIG)
    await page.reload()
    await button(page, '主要樞紐').click()
    await page.getByRole('dialog').getByRole('button', { name: '關閘' }).click()
    await expect(button(page, /^更改目的地.*關閘/)).toBeVisible()
  })

  test('presses during a slow answer, after another app and before the hand-over order one taxi', async ({ page }) => {
    const answer = await holdCalls(page, SUBMIT)
    await openAsApp(page, planOf())
    await expect(fare(page)).toContainText('MOP')
    const press = await fingerOnCall(page)
    const answered = page.waitForResponse((answer) => answer.url().includes(SUBMIT))
    await press()
    await press()
    await tellPhone(page, { background: true })
    await tellPhone(page, { foreground: true })
    await press()
    answer()
    await answered
    await expect(toast(page)).not.toContainText('加載中')
    await press()
    await expect(page).toHaveURL(RIDE)
    expect(await orders(page)).toHaveLength(1)
  })

  test('who goes back after the press and begins again has one taxi, and is shown the way to it', async ({ page }) => {
    const answer = await holdCalls(page, SUBMIT)
    await openAsApp(page, planOf())
    const order = await ordered(page)
    await button(page, '返回').click()
    await expect(page).toHaveURL(/pages\/travel\/index/)
    await openAsApp(page, planOf())
    await call(page)
    await expect(toast(page)).toContainText('仍在提交中')
    answer()
    await expect(page.getByText('訂單提交成功')).toBeVisible()
    await expect(page).toHaveURL(/linePlan/)
    expect(await stored(page)).toEqual(order)
    await button(page, '查看訂單').click()
    await expect(page).toHaveURL(RIDE)
    expect(await orders(page)).toHaveLength(1)
  })

  test('a double tap on a sheet or a page over the call button orders nothing', async ({ page }) => {
    await page.clock.install()
    await openAsApp(page, planOf(CULTURAL_CENTRE))
    await button(page, '車型偏好').click()
    await doubleTap(page, page.getByRole('button', { name: '大型車' }))
    await button(page, '更改上車地點：文化中心正門').locator('.marker-callout').click()
    await page.locator('.point-list').getByRole('button', { name: '文化中心海旁' }).click()
    await doubleTap(page, button(page, '確認上車點'), () => button(page, '確認呼叫').hover())
    await expect(page.locator('.plan-call button')).toBeFocused()
    await page.clock.fastForward(1000)
    await button(page, '確認呼叫').tap()
    await expect(page).toHaveURL(RIDE)
    expect(await orders(page)).toEqual([expect.stringMatching(/文化中心海旁.*carKindId 12/)])
  })

  test('reloads bring back the places as they were changed, and the way to the plan', async ({ page }) => {
    await page.goto('/#/pages/travel/index')
    await expect(page.locator('.ride-panel')).toBeVisible()
    await openAsApp(page, planOf(CULTURAL_CENTRE))
    await searchFor(page, /^更改目的地/, '官也街')
    await button(page, '更改上車地點：文化中心正門').locator('.marker-callout').click()
    await page.getByRole('button', { name: '請輸入起點' }).click()
    await expect(page).toHaveURL(/siteSelect/)
    await page.reload()
    await page.getByRole('button', { name: '三盞燈' }).click()
    await expect(page.locator('.point-name')).toHaveText('三盞燈')
    await button(page, '確認上車點').click()
    await expect(page).toHaveURL(new RegExp(`linePlan.*${encodeURIComponent('三盞燈')}`))
    await page.reload()
    expect(await ordered(page)).toMatchObject({ address: '三盞燈', toAddress: '官也街' })
  })

  test('areas that couldn’t be read are asked for again at the press; a fare needs its amounts', async ({ page }) => {
    await addFault(page, { path: 'Forbid_Area', kind: 'reply', times: 1 })
    await addFault(page, { path: 'getEstimatedAmount', kind: 'reply', reply: { code: 200, data: { minAmount: null } } })
    const estimated = page.waitForEvent('requestfinished', (sent) => sent.url().includes('getEstimatedAmount'))
    await openAsApp(page, planOf(ROADWORKS))
    await expect(toast(page)).toContainText('系統繁忙')
    await estimated
    await call(page)
    await expect(toast(page)).toContainText('的士不能停車')
    await expect(fare(page)).toHaveText('咪錶計價')
  })

  test('a new pick-up that no taxi serves is told of at once, and not ordered', async ({ page }) => {
    await openAsApp(page, planOf())
    await searchFor(page, /^更改上車地點/, '橫琴', '横琴口岸')
    await expect(toast(page)).toContainText('出發地不在服務範圍內')
    await expect(toast(page)).toBeEmpty()
    await page.reload()
    await call(page)
    await expect(toast(page)).toContainText('出發地不在服務範圍內')
    await addFault(page, { path: 'queryEmptyVehicleList', kind: 'status' })
    await searchFor(page, /^更改上車地點/, '大三巴')
    await call(page)
    await expect(page).toHaveURL(RIDE)
  })

  test('a plan that was covered after the press gives way to the ride when it is back', async ({ page }) => {
    const answer = await holdCalls(page, SUBMIT)
    await openAsApp(page, planOf())
    await ordered(page)
    await page.goto('/#/pages/login/selectAreaCode')
    answer()
    await expect(toast(page)).toContainText('訂單提交成功')
    await expect(page).toHaveURL(/selectAreaCode/)
    await tellPhone(page, { back: true })
    await expect(page).toHaveURL(RIDE)
  })

  test('code 1002, a refusal and a lost network leave the choices and a free button', async ({ page }) => {
    await openAsApp(page, planOf(SQUARE, TOWER, '&carKindId=15'))
    await addFault(page, { path: SUBMIT, kind: 'reply', reply: { code: 1002 }, times: 1 })
    await addFault(page, { path: SUBMIT, kind: 'reply', reply: { code: 500, msg: '附近沒有車' }, times: 1 })
    await ordered(page)
    await ordered(page)
    await expect(toast(page)).toContainText('附近沒有車')
    await page.route(`**${SUBMIT}`, (route) => route.abort(), { times: 1 })
    await ordered(page)
    // The app has looked for the taxi, and says again that none was called.
    await expect(toast(page)).toHaveText('提交中')
    await expect(toast(page)).toHaveText('網絡異常，請檢查後重試')
    await expect(button(page, '確認呼叫')).toBeVisible()
    expect(await stored(page)).toBeNull()
    await call(page)
    await expect(page).toHaveURL(RIDE)
    expect(await orders(page)).toEqual([expect.stringContaining('carKindId 15 · peopleNum 6')])
  })

  test('without configuration and road the points can be changed; a failed road leaves no old one', async ({
    page,
  }) => {
    await addFault(page, { path: CONFIG, kind: 'status' })
    await addFault(page, { path: DRIVING, kind: 'silent', times: 1 })
    await openAsApp(page, planOf())
    await searchFor(page, /^更改目的地/, '關閘')
    await expect(tip(page)).toBeVisible()
    await expect(fare(page)).toHaveText('咪錶計價')
    await addFault(page, { path: DRIVING, kind: 'reply', reply: { info: 'OK', route: { paths: [] } } })
    await searchFor(page, /^更改目的地/, '旅遊塔')
    await expect(tip(page)).toBeHidden()
    await expect(button(page, /^更改目的地/)).toBeInViewport()
    const order = await ordered(page)
    expect(order).toMatchObject({ toAddress: '澳門旅遊塔', isOpenGetOffAddress: 1 })
    expect(Object.keys(order).filter((name) => name.startsWith('estimated'))).toEqual([])
  })

  test('a new pick-up brings a new fare and its tip, once; the road’s tip gives way to it and to a drag', async ({
    page,
  }) => {
    await openAsApp(page, planOf())
    await expect(fare(page)).toContainText('MOP')
    const first = await fare(page).textContent()
    await searchFor(page, /^更改上車地點/, '外港客運碼頭')
    await expect(page.getByRole('dialog')).toContainText('碼頭地下層')
    await expect(fare(page)).toContainText('MOP')
    await expect(fare(page)).not.toHaveText(first!)
    await expect(tip(page)).toBeHidden()
    await button(page, '我已了解').click()
    await searchFor(page, /^更改上車地點/, '外港客運碼頭')
    await expect(tip(page)).toBeVisible()
    await expect(page.getByRole('dialog')).toHaveCount(0)

    await page.mouse.move(200, 40)
    await page.mouse.down()
    await page.mouse.move(260, 90, { steps: 4 })
    await expect(tip(page)).toBeHidden()
    await page.mouse.up()
    await expect(tip(page)).toBeVisible()
  })

  test('in a limit area the passenger sees the point that is ordered, and can take another', async ({ page }) => {
    const release = await holdCalls(page, '/sysRecommend/list')
    await openAsApp(page, planOf(CULTURAL_CENTRE))
    await call(page)
    release()
    await expect(toast(page)).toContainText('上車地點已改為文化中心正門')
    expect(await orders(page)).toEqual([])

    await button(page, '更改上車地點：文化中心正門').locator('.marker-callout').click()
    await page.locator('.point-list').getByRole('button', { name: '文化中心海旁' }).click()
    await button(page, '確認上車點').click()
    await expect(button(page, '更改上車地點：文化中心海旁')).toBeVisible()
    expect(await ordered(page)).toMatchObject({ address: '文化中心海旁', lat: 22.184659, lon: 113.560358 })
  })

  const REFUSED: [string, string, string][] = [
    ['a forbidden pick-up', planOf(ROADWORKS), '的士不能停車'],
    ['a drop-off next door', planOf(SQUARE, ['隔壁', 22.19087, 113.54481]), '起終點相同或相近'],
    ['a booked ride without a time', planOf(SQUARE, TOWER, '&appointment=1'), '請選擇預約時間'],
    ['no drop-off', planOf(SQUARE, TOWER, '', { toLat: 'north' }), '目的地不可為空'],
  ]
  for (const [name, address, reason] of REFUSED)
    test(`${name} orders nothing`, async ({ page }) => {
      await openAsApp(page, address)
      await call(page)
      await expect(toast(page)).toContainText(reason)
      await expect(button(page, '確認呼叫')).toBeVisible()
      await expect(toast(page)).toBeEmpty()
      expect(await orders(page)).toEqual([])
    })

  test('the monthly account: chosen when in order, refused when empty or expired', async ({ page }) => {
    const monthly = page.getByRole('tab', { name: '月結' })
    for (const [account, reason] of [
      ['empty', '月結余額不足'],
      ['expired', '月結合約已過期'],
    ] as const) {
      await setSwitch(page, 'travel.group', account)
      await page.goto('about:blank')
      await openAsApp(page, planOf())
      await expect(monthly).toHaveAttribute('aria-selected', 'false')
      await monthly.click()
      await call(page)
      await expect(toast(page)).toContainText(reason)
    }
    await setSwitch(page, 'travel.group', 'in order')
    await setConfig(page, { isEnableGroupCall: 1 })
    await page.reload()
    await expect(fare(page)).toContainText('MOP')
    await expect(monthly).toHaveCount(0)
    await setConfig(page, { isEnableGroupCall: '1' })
    await page.reload()
    await expect(monthly).toHaveAttribute('aria-selected', 'true')
    await page.getByRole('tab', { name: '個人' }).click()
    await page.reload()
    await expect(monthly).toHaveAttribute('aria-selected', 'false')
    await monthly.click()
    expect((await ordered(page)).infoParam.isGroupOrder).toBe(1)
  })

  test('a stop tells in one window of time and refuses booked rides in the other', async ({ page }) => {
    await setSwitch(page, 'travel.calls', 'told by a dialog and a bar at the foot')
    await openAsApp(page, planOf())
    await button(page, '我已了解').click()
    await page.locator('.plan-card').getByRole('button', { name: '詳情' }).click()
    await expect(page.getByRole('dialog')).toContainText('司機換更中')

    await setSwitch(page, 'travel.bookings', 'refused tomorrow')
    const useTime = `${day(1)} 12:00:00`
    const known = page.waitForResponse(/CALL_RESERVATION/)
    await openAsApp(
      page,
      planOf(SQUARE, TOWER, '&appointment=1', { timePicker: { useTime, useTimeName: '明天 12:00' } }),
    )
    await known
    await expect(tip(page).last()).toBeVisible()
    await call(page)
    await expect(page.getByRole('dialog')).toContainText('明天全日暫停預約用車')
    expect(await orders(page)).toEqual([])
  })

  test('a rider is withdrawn with a hint, forgotten on leaving, and ordered with the caller’s name', async ({
    page,
  }) => {
    async function nameRider() {
      await button(page, '幫人叫車').click()
      await page.locator('.rider input[type=tel]').fill('66123456')
      await button(page, '確認').click()
      await expect(button(page, '尾號3456')).toBeVisible()
    }
    await openAsApp(page, planOf())
    await nameRider()
    await button(page, '尾號3456').click()
    await page.locator('.rider-buttons .qv-plain-button').click()
    await expect(toast(page)).toContainText('當前為本人用車')
    await nameRider()
    await button(page, '返回').click()
    await expect(page).toHaveURL(/pages\/travel\/index/)
    await openAsApp(page, planOf())
    await nameRider()
    const { infoParam } = await ordered(page)
    expect(infoParam).toMatchObject({ isCallOther: 1, passengerPhone: '66123456', passengerName: '乘客1234' })
  })
})

test('a signed-out press leads to the sign-in and loses no choice; the newcomer can be reached', async ({ page }) => {
  await openAsApp(page, planOf())
  await button(page, '車型偏好').click()
  await page.getByRole('button', { name: '無障礙車' }).click()
  await call(page)
  await expect(page).toHaveURL(/login\/index/)
  await signInBySms(page)
  await expect(button(page, '無障礙車')).toBeVisible()
  const pushRecords = async () => (await (await page.request.get('/sandbox/push')).json()).data
  await expect.poll(pushRecords).toMatchObject([{ aliasAreaCode: '00853', aliasPhone: '66881234' }])
  expect(await orders(page)).toEqual([])
  expect((await ordered(page)).infoParam).toMatchObject({ carKindId: 13, passengerPhone: '66881234' })
})

test('a guest whose company pays for taxis signs in at the press, and the company pays', async ({ page }) => {
  await setSwitch(page, 'travel.group', 'in order')
  await openAsApp(page, planOf())
  await call(page)
  await signInBySms(page)
  await expect(page.getByRole('tab', { name: '月結' })).toHaveAttribute('aria-selected', 'true')
  expect((await ordered(page)).infoParam).toMatchObject({ isGroupOrder: 1 })
})

const returns = {
  'goes back': async (page: Page) => {
    await button(page, '返回').click()
    await expect(page).toHaveURL(/login\/index/)
    await tellPhone(page, { back: true })
  },
  'starts the app anew': async (page: Page) => {
    await page.goto('about:blank')
    await openAsApp(page, planOf())
  },
}
for (const [how, returnToPlan] of Object.entries(returns))
  test(`a passenger whose record is lost at the sign-in and who ${how} gets a taxi whose driver can ring them`, async ({
    page,
  }) => {
    await openAsApp(page, planOf())
    await call(page)
    await addFault(page, { path: 'customer/getInfo', kind: 'lost', times: 1 })
    await signInBySms(page)
    await expect(button(page, '重試')).toBeVisible()
    await returnToPlan(page)
    await call(page)
    await signInBySms(page)
    await expect(page).toHaveURL(new RegExp(PLAN))
    expect((await ordered(page)).infoParam).toMatchObject({ passengerPhone: '66881234', passengerAreaCode: '00853' })
  })
