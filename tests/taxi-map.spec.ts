import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { steerPhone, tellPhone } from './phone'
import { MORNING, addFault, clearFaults, expect, pass, setSwitch, test } from './sandbox'
import { onTop, tapBeside } from './screen'

const MAP = '/#/pages/travel/macao'
const PIER = `${MAP}?lat=22.185658&lng=113.558631`
const HILL = `${MAP}?lat=22.1957&lng=113.5482`
const CONFIRM = /confirmCar\/momentCar\?(.*)/

const name = (page: Page) => page.locator('.pickup-name b')
const time = (seconds: number) => MORNING.add(seconds, 'second').format('YYYY-MM-DD HH:mm:ss')

/** Drags from the middle of the map, as far as a finger goes. */
async function drag(page: Page, x: number, y = 0) {
  await page.locator('.leaflet-tile-loaded').first().waitFor()
  await page.mouse.move(200, 480)
  await page.mouse.down()
  await page.mouse.move(200 + x / 2, 480 + y / 2, { steps: 3 })
  await page.mouse.move(200 + x, 480 + y, { steps: 3 })
  await page.mouse.up()
}

/** The map service's name for a place that the app has asked for. */
async function nameOf(page: Page, question: string): Promise<string> {
  const { regeocode } = await (await page.request.get(question)).json()
  return regeocode.pois[0].name.replace(regeocode.addressComponent.city, '')
}

const NAMING = '/geocode/regeo'

/** The places whose name the app has asked for, and those with an answer. */
function listen(page: Page) {
  const heard = { questions: [] as string[], answers: [] as string[] }
  page.on('request', (request) => request.url().includes(NAMING) && heard.questions.push(request.url()))
  page.on('requestfinished', (request) => request.url().includes(NAMING) && heard.answers.push(request.url()))
  return heard
}

async function booked(page: Page): Promise<URLSearchParams> {
  await page.getByRole('button', { name: '立即用車', exact: true }).last().click()
  await expect(page).toHaveURL(CONFIRM)
  return new URLSearchParams(CONFIRM.exec(page.url())![1])
}

test.beforeEach(async ({ page }) => {
  // Without a drop-off the call button stands on the map itself.
  await setSwitch(page, 'config.dropOff', 'not required')
  await addFault(page, { path: 'advert/list', kind: 'reply', reply: { code: 200, data: [] } })
})

test('while names come late and out of order, pin and booking have that of the last place', async ({ page }) => {
  const { questions, answers } = listen(page)
  await page.goto(HILL)
  await expect(name(page)).toBeVisible()
  for (const delay of [4000, 1500, 300]) await addFault(page, { path: 'regeo', kind: 'slow', delay, times: 1 })
  for (const [x, y] of [
    [-90, 60],
    [110, 130],
    [-120, -150],
  ]) {
    const asked = page.waitForRequest((request) => request.url().includes(NAMING))
    await drag(page, x!, y)
    await expect(name(page)).toBeHidden()
    await asked
  }
  const last = await nameOf(page, questions.at(-1)!)
  await expect(name(page)).toHaveText(last)
  await expect.poll(() => answers.length).toBe(4)
  expect(answers.indexOf(questions[1]!)).toBeGreaterThan(answers.indexOf(questions[3]!))
  await expect(name(page)).toHaveText(last)
  const ride = await booked(page)
  expect(JSON.parse(ride.get('addressDetails')!).result.title).toBe(last)
  expect(['appointment', 'pageFrom', 'kestoNoCarJumpFlag'].map((key) => ride.get(key))).toEqual(['0', 'MACAO', '0'])
})

test('ten quick drags ask for one name', async ({ page }) => {
  await page.goto(PIER)
  await expect(name(page)).toBeVisible()
  const { questions } = listen(page)
  for (let count = 0; count < 10; count++) await drag(page, count % 2 ? 60 : -90, 30)
  await expect(name(page)).toBeVisible()
  expect(questions).toHaveLength(1)
  await expect(name(page)).toHaveText(await nameOf(page, questions[0]!))
})

test('after a lost first name the map is free, and the next move finds one', async ({ page }) => {
  await addFault(page, { path: 'regeo', kind: 'status', status: 503, times: 1 })
  await page.goto(MAP)
  await expect(page.locator('.toast')).toBeVisible()
  await page.getByRole('button', { name: '立即用車', exact: true }).last().click()
  await expect(page.getByText('請先選擇上車地點')).toBeVisible()
  await drag(page, 40)
  await expect(name(page)).toBeVisible()
})

test('the pin has its name also on a day when the first map key is spent', async ({ page }) => {
  await page.request.put('/sandbox/spent-map-keys', { data: ['sandbox-lbs-1'] })
  await page.goto(HILL)
  await expect(name(page)).not.toBeEmpty()
})

test('in an area with fixed pick-up points the pin goes to the nearest one, and the choice of points opens', async ({
  page,
}) => {
  await page.goto(`${MAP}?lat=22.18605&lng=113.5596`)
  await expect(name(page)).toHaveText('藝術博物館門口')
  await expect(page.getByText('推薦上車點')).toBeVisible()
  await expect(page.getByText('科學館巴士站')).toBeHidden()
  await page.getByRole('button', { name: '圖文引導' }).click()
  await onTop(page, '/pages/webview/webview')
  await page.goBack()
  await name(page).click()
  await expect(page).toHaveURL(/commitPoint\?adCode=820003&aimType=start&pRoute=.*macao&/)
})

for (const point of ['文化中心正門', '文化中心海旁'])
  test(`a fixed pick-up point that is tapped on the map is the pick-up: ${point}`, async ({ page }) => {
    await page.goto(`${MAP}?lat=22.18605&lng=113.5596`)
    await expect(name(page)).toHaveText('藝術博物館門口')
    const label = (await page.locator('.pickup-dot', { hasText: point }).boundingBox())!
    await page.mouse.click(label.x - 10, label.y + 17)
    await expect(name(page)).toHaveText(point)
    const ride = await booked(page)
    expect(JSON.parse(ride.get('addressDetails')!).result.title).toBe(point)
  })

test('no taxi is called where none may stop', async ({ page }) => {
  await page.goto(`${MAP}?lat=22.1866&lng=113.5560`)
  await expect(page.getByText('此處車輛不可到達')).toBeVisible()
  await expect(page.locator('.toast')).toBeHidden({ timeout: 5000 })
  await page.getByRole('button', { name: '立即用車', exact: true }).last().click()
  await expect(page.getByText(/正在修路/)).toBeVisible()
  await onTop(page, '/pages/travel/macao')
})

test.describe('an answer about areas that never comes is made up for by the next', () => {
  // A browser may hold a request back for 20 seconds while an earlier one to the same address is unanswered.
  const NEXT = { timeout: 15_000 }

  async function open(page: Page, place: string, areas: string) {
    await page.clock.install()
    await addFault(page, { path: areas, kind: 'silent', times: 1 })
    const asked = page.waitForRequest(`**/${areas}`)
    await page.goto(`${MAP}?${place}`)
    await asked
    await expect(name(page)).not.toBeEmpty()
    const answered = page.waitForResponse(`**/${areas}`, NEXT)
    await page.clock.fastForward(23_000)
    await answered
  }

  test('no taxi is called where none may stop', async ({ page }) => {
    await open(page, 'lat=22.1866&lng=113.5560', 'Forbid_Area')
    await expect(page.getByText('此處車輛不可到達')).toBeVisible()
    await page.getByRole('button', { name: '立即用車', exact: true }).last().click()
    await expect(page.getByText(/正在修路/)).toBeVisible()
    await onTop(page, '/pages/travel/macao')
  })

  test('the pin goes to a fixed pick-up point', async ({ page }) => {
    await open(page, 'lat=22.18605&lng=113.5596', 'GetOnLimit_Area')
    await expect(name(page)).toHaveText('藝術博物館門口')
    await expect(page.getByText('推薦上車點')).toBeVisible()
  })
})

test('the pin goes to the phone as soon as its owner allows it', async ({ page }) => {
  await steerPhone(page, { permissions: { location: 'denied' } })
  await page.goto(MAP)
  await expect(page.getByText(/^暫未獲取到位置信息/).first()).toBeVisible()
  await page.getByRole('button', { name: '顯示我的位置' }).click()
  await page.getByRole('dialog', { name: '提示' }).getByRole('button', { name: '取消' }).click()
  await steerPhone(page, { permissions: { location: 'authorized' } })
  await expect(name(page)).toHaveText('議事亭前地旁')
})

test('the taxis stand still while another app is in front, and are asked for anew at the return', async ({ page }) => {
  const lookUps: string[] = []
  page.on('request', (request) => request.url().includes('queryEmptyVehicleList') && lookUps.push(request.url()))
  await page.clock.install()
  await page.goto(PIER)
  await expect(page.getByText(/附近有 \d+ 輛/)).toBeVisible()
  await tellPhone(page, { background: true })
  await page.clock.runFor(60_000)
  expect(lookUps).toHaveLength(1)
  await tellPhone(page, { foreground: true })
  await expect.poll(() => lookUps.length).toBe(2)
})

test('a stop of immediate calls ends by itself; its notice shows in a window and a bar', async ({ page }) => {
  await page.clock.install()
  const notice = {
    withdrawalBeginTime: time(-60),
    withdrawalEndTime: time(600),
    promptType: '1,2',
    promptContent: '<b>八號風球</b>',
    rollPromptPosition: '2',
  }
  const calls = { ...notice, bizWithdrawalFlag: 1, bizWithdrawalBeginTime: time(-60), bizWithdrawalEndTime: time(300) }
  await page.request.put('/sandbox/home', { data: { taxis: notice, calls } })
  await page.goto(PIER)
  const call = page.getByRole('button', { name: '立即用車', exact: true }).last()
  await expect(call).toBeDisabled()
  await page.getByRole('dialog').getByRole('button', { name: '我已了解' }).click()
  await expect(page.getByRole('status').getByText('八號風球')).toBeVisible()
  await page.getByRole('tab', { name: '網上預約' }).click()
  await expect(page.getByRole('button', { name: '網上預約' })).toBeEnabled()
  await page.getByRole('tab', { name: '立即用車' }).click()
  await pass(page, 301_000)
  await expect(call).toBeEnabled()
})

test('an order on its way is announced, and stands before a new call', async ({ page }) => {
  const order = { orderType: 1, status: 140, orderId: 7, detail: { id: 8, telecallOrderNo: 'T9' } }
  const justBooked = { orderType: 2, status: 100, orderId: 5, detail: { id: 6, telecallOrderNo: 'T5' } }
  await signIn(page)
  await page.request.put('/sandbox/unfinished-orders', { data: [{ orderType: 2, status: 135 }, justBooked, order] })
  await page.goto(PIER)
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByText('您有一筆進行中的訂單')).toBeVisible()
  await tapBeside(dialog)
  await expect(dialog).toBeHidden()
  await page.getByRole('button', { name: '立即用車', exact: true }).last().click()
  await dialog.getByRole('button', { name: '去看看' }).click()
  await onTop(page, '/pages/order/call/callDetails')
  const info = new URLSearchParams(page.url().split('?')[1]).get('info')
  expect(JSON.parse(info!)).toEqual({ orderType: 1, liveryId: 8, orderId: 7, telecallOrderNo: 'T9' })
})

test('a popup advert waits until the order on its way has been seen', async ({ page }) => {
  await signIn(page)
  await page.request.put('/sandbox/unfinished-orders', {
    data: [{ orderType: 1, status: 140, orderId: 7, detail: { id: 8, telecallOrderNo: 'T9' } }],
  })
  await clearFaults(page)
  await page.addInitScript(() => {
    const watcher = new MutationObserver(() => {
      // A popup that is closing doesn't count.
      if (document.querySelectorAll('.qv-popup:not([aria-hidden])').length < 2) return
      watcher.disconnect()
      document.title = 'two at once'
    })
    watcher.observe(document, { childList: true, subtree: true })
  })
  const adverts = page.waitForResponse(/advert\/list\?adPage=call$/)
  await page.goto(PIER)
  const reminder = page.getByRole('dialog')
  await expect(reminder.getByText('您有一筆進行中的訂單')).toBeVisible()
  await adverts
  await tapBeside(reminder)
  await expect(page.locator('.banner-modal')).toBeVisible()
  await expect(page).not.toHaveTitle('two at once')
})

test('a closed airport is explained and leads to the booking tab', async ({ page }) => {
  await page.request.put('/sandbox/app-config', { data: { isCloseAirport: 0 } })
  await page.goto(PIER)
  await page.getByRole('tab', { name: '接機用車' }).click()
  await expect(page.getByRole('dialog').getByText(/機場接送服務暫停/)).toBeVisible()
  await expect(page.getByRole('tab', { name: '立即用車' })).toHaveAttribute('aria-selected', 'true')
  await page.getByRole('button', { name: '我已了解' }).click()
  await expect(page.getByRole('tab', { name: '網上預約' })).toHaveAttribute('aria-selected', 'true')
})

test('the airport keeps its place under a drag, and with the other tabs the map comes back to the pick-up', async ({
  page,
}) => {
  const pickup = '藝術博物館門口'
  await page.goto(PIER)
  await expect(name(page)).toHaveText(pickup)
  const place = async () => Math.round((await page.locator('.pickup-pin').boundingBox())!.y)
  await page.getByRole('tab', { name: '接機用車' }).click()
  await expect(name(page)).toHaveText('澳門國際機場航站樓')
  const middle = await place()
  await drag(page, 0, 100)
  expect(await place()).toBeGreaterThan(middle + 90)
  await page.getByRole('button', { name: '顯示我的位置' }).click()
  await expect.poll(place).toBe(middle)
  await page.getByRole('tab', { name: '網上預約' }).click()
  await expect(name(page)).toHaveText(pickup)
})
