import type { Page } from '@playwright/test'
import { signIn, smsCode, solvePuzzle } from './passenger'
import { answerPhone, steerPhone } from './phone'
import { addFault, clearFaults, expect, holdCalls, pressButton, setSwitch, test } from './sandbox'
import { openAsApp, queryOf, settledBox } from './screen'

const HILL = '/#/pages/travel/macao?lat=22.1957&lng=113.5482&kestoNoCarJumpFlag=1'
/** A place inside the area with fixed pick-up points. */
const MUSEUM = '/#/pages/travel/macao?lat=22.18605&lng=113.5596&kestoNoCarJumpFlag=1'

const top = (page: Page) => page.locator('.page-frame:visible').last()
const button = (page: Page, name: string | RegExp) => top(page).getByRole('button', { name })
const pinName = (page: Page) => top(page).locator('.pickup-name b, .point-name')
const placesOf = (page: Page) => JSON.parse(queryOf(page).addressDetails!)
const stored = (page: Page, key: string) =>
  page.evaluate((name) => JSON.parse(localStorage.getItem(`quvano:${name}`) ?? 'null'), key)

/** The last words of the open pages' paths, oldest first. */
async function stackIs(page: Page, names: string) {
  const read = (frames: HTMLElement[]) => frames.map(({ dataset }) => dataset.path!.split('/').at(-1)).join(' ')
  await expect.poll(() => page.locator('.page-frame').evaluateAll(read)).toBe(names)
}

async function openMap(page: Page, address = HILL) {
  await page.goto(address)
  await expect(pinName(page)).toBeVisible()
}

async function choose(page: Page, text: string, title = text) {
  await top(page).getByRole('searchbox').fill(text)
  await button(page, title).first().click()
}

async function drag(page: Page, x: number, y: number) {
  await top(page).locator('.leaflet-tile-loaded').first().waitFor()
  await page.mouse.move(200, 380)
  await page.mouse.down()
  await page.mouse.move(200 + x, 380 + y, { steps: 6 })
  await page.mouse.up()
}

const mapIsFree = (page: Page) => expect(top(page).locator('.travel-map-streets')).not.toHaveAttribute('inert')

async function pointAtPhone(page: Page) {
  await button(page, '地圖選點').click()
  await expect(pinName(page)).toHaveText('議事亭前地旁')
}

async function openPlan(page: Page) {
  await openMap(page)
  await button(page, '輸入目的地').click()
  await choose(page, '官也街')
  await stackIs(page, 'macao linePlan')
}

test.beforeEach(({ page }) => addFault(page, { path: 'advert/list', kind: 'reply', reply: { code: 200, data: [] } }))

test.describe('the search', () => {
  test('gives way to the route plan with a typed drop-off, and remembers it', async ({ page }) => {
    await openMap(page)
    const pickup = await pinName(page).innerText()
    await button(page, '輸入目的地').click()
    await expect(page.getByRole('searchbox')).toBeFocused()
    await page.keyboard.insertText('旅遊')
    await expect(page.locator('mark')).toHaveText('旅遊')
    await button(page, '旅遊塔').click()
    await stackIs(page, 'macao linePlan')
    expect(queryOf(page)).toMatchObject({ appointment: '0', pageFrom: 'MACAO', kestoNoCarJumpFlag: '1' })
    expect(placesOf(page)).toMatchObject({ result: { title: pickup }, toAddress: '澳門旅遊塔', scope: true })

    await page.goBack()
    await pinName(page).click()
    await button(page, '澳門旅遊塔').click()
    await stackIs(page, 'macao')
    await expect(pinName(page)).toHaveText('澳門旅遊塔')
    expect(JSON.parse(await stored(page, 'addressSearchHistory'))).toMatchObject([{ adCode: '820000' }])
    await pinName(page).click()
    await button(page, '清空').click()
    await expect(button(page, '澳門旅遊塔')).toBeHidden()
  })

  test('takes no drop-off that is out of service or couldn’t be tested', async ({ page }) => {
    await openMap(page)
    await button(page, '輸入目的地').click()
    await choose(page, '橫琴', '横琴口岸')
    await expect(page.getByText(/^目的地不在服務範圍內/)).toBeVisible()
    await addFault(page, { path: 'queryEmptyVehicleList', kind: 'reply', reply: { code: 500, msg: '系統繁忙' } })
    await choose(page, '官也街')
    await expect(page.getByText('系統繁忙')).toBeVisible()
    await stackIs(page, 'macao siteSelect')
    expect(await stored(page, 'addressSearchHistory')).toBeNull()
    await clearFaults(page)
    await button(page, '官也街').first().click()
    await stackIs(page, 'macao linePlan')
  })

  test('takes one tap while it tests, and moves no page after the passenger has left', async ({ page }) => {
    await openMap(page)
    await button(page, '輸入目的地').click()
    await page.getByRole('searchbox').fill('中心')
    const second = (await page.locator('.site-item').nth(1).boundingBox())!
    const held: (() => Promise<void>)[] = []
    await page.route('**/queryEmptyVehicleList?*adCode=820000*', (route) => void held.push(() => route.continue()))
    await page.locator('.site-item').first().click()
    await page.mouse.click(second.x + 50, second.y + 20)
    await button(page, '返回').click()
    await stackIs(page, 'macao')
    expect(held).toHaveLength(1)
    const answered = page.waitForEvent('requestfinished', (request) => request.url().includes('adCode=820000'))
    await held[0]!()
    await answered
    await button(page, '輸入目的地').click()
    await stackIs(page, 'macao siteSelect')
    expect(await stored(page, 'addressSearchHistory')).toBeNull()
  })

  test('offers home after the sign-in, work once it is saved, and hubs also after a lost list', async ({ page }) => {
    await addFault(page, { path: 'trafficHubListSearch', kind: 'status', status: 503, times: 1 })
    await openMap(page)
    await page.getByRole('tab', { name: '網上預約' }).click()
    await button(page, '輸入目的地').click()
    await button(page, '設置家庭地址').click()
    await top(page).getByRole('textbox').fill('66881234')
    await top(page).getByRole('checkbox').check()
    await button(page, '下一步').click()
    await solvePuzzle(page)
    await stackIs(page, 'macao siteSelect index code')
    await top(page)
      .getByRole('textbox')
      .fill(await smsCode(page))
    await expect(button(page, '三盞燈')).toBeVisible()

    await button(page, '設置工作地址').click()
    await expect(page).toHaveURL(/addAddress\?type=2$/)
    await pressButton(page, 'account.work')
    await page.goBack()
    await expect(button(page, '中華廣場')).toBeVisible()

    await button(page, '主要樞紐').click()
    await page.getByRole('dialog').getByRole('button', { name: '澳門國際機場' }).click()
    await stackIs(page, 'macao bookService')
    expect([queryOf(page).appointment, placesOf(page).toAddress]).toEqual(['1', '澳門國際機場'])
  })

  test('waits at a quick tap until the saved address is known, and sets none meanwhile', async ({ page }) => {
    await signIn(page)
    await openMap(page)
    await addFault(page, { path: 'address/list', kind: 'status' })
    await button(page, '輸入目的地').click()
    await button(page, /^家$/).click()
    await expect(page.locator('.toast-layer')).toContainText(/系統|網絡/)
    await stackIs(page, 'macao siteSelect')

    await clearFaults(page)
    const tellAddress = await holdCalls(page, 'address/list')
    await button(page, /^家$/).click()
    await expect(page.locator('.toast-layer.masks')).toBeVisible()
    tellAddress()
    await stackIs(page, 'macao linePlan')
    expect(placesOf(page).toAddress).toBe('三盞燈')
  })

  test('takes the first answer about the saved address, though a quick tap has asked again', async ({ page }) => {
    await signIn(page)
    await openMap(page)
    const tellAddress = await holdCalls(page, 'address/list')
    await button(page, '輸入目的地').click()
    await button(page, /^家$/).hover()
    await holdCalls(page, 'address/list')
    await button(page, /^家$/).click()
    await expect(page.locator('.toast-layer.masks')).toBeVisible()
    tellAddress()
    await stackIs(page, 'macao linePlan')
  })

  test('offers no place without a position, and a search that hangs holds nobody up', async ({ page }) => {
    await signIn(page)
    const hubs = [null, { name: '無處', longitude: null }, { name: '關閘', longitude: '113.5544', latitude: '22.2123' }]
    await addFault(page, { path: 'trafficHubListSearch', kind: 'reply', reply: { code: 200, data: hubs } })
    await openMap(page)
    await pinName(page).click()
    await holdCalls(page, 'inputtips')
    const asked = page.waitForRequest(/inputtips/)
    await page.getByRole('searchbox').fill('官也')
    await asked
    await page.getByRole('searchbox').clear()
    await button(page, '主要樞紐').click()
    await expect(page.getByRole('dialog').getByRole('button')).toHaveText(['關閘', '取消'])
  })

  test('replaces its places, also where two are the same, and says that there is nothing only when it knows', async ({
    page,
  }) => {
    const tip = { id: '1', adcode: '820001', location: '113.55,22.19' }
    const places: Record<string, string[]> = { one: ['A', 'A', 'B'], two: ['B', 'A', 'A', 'C'], three: ['D'], none: [] }
    await page.route(/inputtips/, async (route) => {
      const names = places[new URL(route.request().url()).searchParams.get('keywords')!]
      const tips = names?.map((name) => ({ ...tip, name, address: name }))
      return names ? route.fulfill({ json: { status: '1', info: 'OK', tips } }) : route.abort()
    })
    await openMap(page)
    await pinName(page).click()
    const type = (text: string) => page.getByRole('searchbox').fill(text)
    const [nothing, map, retry] = [page.getByText('換個詞再試試吧'), button(page, '地圖選點'), button(page, '重試')]

    await type('lost')
    await expect(page.getByRole('progressbar', { name: '加載中...' })).toBeVisible()
    await expect(map).toBeVisible()
    const place = await settledBox(map)
    await expect(retry).toBeVisible()
    await expect(nothing).toHaveCount(0)
    places.lost = []
    await retry.click()
    await expect(nothing).toBeVisible()
    expect(await settledBox(map)).toEqual(place)
    await type('none')
    await expect(nothing).toHaveCount(0)
    await expect(nothing).toBeVisible()

    const spoken = page.getByRole('main').getByRole('status')
    await expect(spoken).toHaveText('數據為空')
    for (const word of ['one', 'two', 'three']) {
      await type(word)
      const names = places[word]!
      await expect(page.locator('.site-item:visible b')).toHaveText(names)
      await expect(spoken).toHaveText(`找到${names.length}個：${names[0]}`)
    }

    // Places for another text would lead to the wrong one.
    await type('')
    await type('lost')
    await expect(page.getByRole('progressbar', { name: '加載中...' })).toBeVisible()
    await expect(page.locator('.site-item:visible')).toHaveCount(0)
  })

  test('still answers after a reload', async ({ page }) => {
    await signIn(page)
    await setSwitch(page, 'config.dropOff', 'not required')
    await openMap(page)
    await pinName(page).click()
    await stackIs(page, 'macao siteSelect')
    await page.reload()
    await button(page, '三盞燈').click()
    await expect(pinName(page)).toHaveText('三盞燈')
    expect(await stored(page, 'commitPointData')).toBeNull()
  })

  test('keeps its own pick-up over a reload, whatever another tab of the browser has chosen', async ({
    page,
    context,
  }) => {
    await openMap(page)
    const pickup = await pinName(page).innerText()
    await button(page, '輸入目的地').click()
    const other = await context.newPage()
    await openMap(other, '/#/pages/travel/macao?lat=22.1460&lng=113.5590')
    await button(other, '輸入目的地').click()
    await stackIs(other, 'macao siteSelect')
    await page.reload()
    await choose(page, '旅遊塔')
    await stackIs(page, 'macao linePlan')
    expect(placesOf(page).result.title).toBe(pickup)
  })

  test('never makes a destination the pick-up, also when the operator stops asking for one', async ({ page }) => {
    await openMap(page)
    const pickup = await pinName(page).innerText()
    await setSwitch(page, 'config.dropOff', 'not required')
    const tellConfig = await holdCalls(page, '/config/getConfig')
    await page.reload()
    await expect(pinName(page)).toHaveText(pickup)
    await button(page, '輸入目的地').click()
    await top(page).getByRole('searchbox').fill('旅遊塔')
    const place = button(page, '旅遊塔').first()
    await expect(place).toBeVisible()
    const isTold = page.waitForResponse(/config\/getConfig/)
    tellConfig()
    await isTold
    await place.click()
    await stackIs(page, 'macao')
    await expect(button(page, '立即用車')).toBeVisible()
    await expect(pinName(page)).toHaveText(pickup)
  })
})

test.describe('the confirmation', () => {
  test('opens the route plan on top; the plan’s own map choice edits the plan, two pages back', async ({ page }) => {
    await openMap(page)
    await button(page, '輸入目的地').click()
    await pointAtPhone(page)
    await button(page, '請輸入終點').click()
    await stackIs(page, 'macao siteSelect')
    await pointAtPhone(page)
    await button(page, '確認下車點').click()
    await stackIs(page, 'macao siteSelect commitPoint linePlan')
    expect(placesOf(page)).toMatchObject({ toAddress: '議事亭前地旁', toLat: '22.19068', toLon: '113.54511' })

    await top(page).getByText('議事亭前地旁').click()
    await pointAtPhone(page)
    await stackIs(page, 'macao siteSelect commitPoint linePlan siteSelect commitPoint')
    await mapIsFree(page)
    const name = await holdCalls(page, 'regeo')
    await drag(page, -120, -200)
    await button(page, '確認下車點').click()
    await expect(page.getByText('目的地不可為空')).toBeVisible()
    name()
    await expect(pinName(page)).not.toHaveText(/議事亭前地旁|加載中/)
    const dropOff = await pinName(page).innerText()
    await button(page, '確認下車點').click()
    await stackIs(page, 'macao siteSelect commitPoint linePlan')
    await expect(top(page).getByText(dropOff, { exact: true })).toBeVisible()
    expect(await stored(page, 'commitPointData')).toBeNull()
  })

  test('gives the home tab a pick-up, which stays when the next choice is left by the arrow', async ({ page }) => {
    await steerPhone(page, { permissions: { notification: 'authorized' } })
    await openMap(page, '/#/pages/travel/index')
    await pinName(page).click()
    await pointAtPhone(page)
    await mapIsFree(page)
    await drag(page, -120, -200)
    await expect(pinName(page)).not.toHaveText('議事亭前地旁')
    const pickup = await pinName(page).innerText()
    await button(page, '確認上車點').click()
    await stackIs(page, 'index')
    await expect(pinName(page)).toHaveText(pickup)

    await button(page, '輸入目的地').click()
    await button(page, '返回').click()
    await button(page, '輸入目的地').click()
    await pointAtPhone(page)
    await button(page, '確認下車點').click()
    await stackIs(page, 'index siteSelect commitPoint linePlan')
    expect([queryOf(page).pageFrom, placesOf(page).result.title]).toEqual(['INDEX', pickup])
  })

  test('answers the route plan also when the phone hasn’t been located yet', async ({ page }) => {
    await openPlan(page)
    await steerPhone(page, { positionDelay: 60_000 })
    await top(page).getByText('官也街').click()
    await expect(top(page).getByRole('searchbox')).toBeFocused()
    await steerPhone(page, { positionDelay: 0 })
    await pointAtPhone(page)
    expect(queryOf(page).fromLocat).toBe('')
    await button(page, '確認下車點').click()
    await stackIs(page, 'macao linePlan')
    await expect(top(page).getByText('議事亭前地旁')).toBeVisible()
  })

  test('lists an area’s points, and keeps the tapped one through a refresh, and the map has it at once', async ({
    page,
  }) => {
    await signIn(page)
    await page.clock.install()
    await openMap(page, MUSEUM)
    await expect(pinName(page)).toHaveText('藝術博物館門口')
    await pinName(page).click()
    const chosen = top(page).getByRole('button', { pressed: true })
    await expect(page.locator('.point-list button')).toHaveText(['藝術博物館門口', '文化中心正門', '文化中心海旁'])
    await expect(chosen).toHaveText('藝術博物館門口')
    await button(page, '查看圖文引導').click()
    await stackIs(page, 'macao commitPoint webview')
    await page.goBack()

    await page.locator('.point-list button').nth(2).click()
    let refreshes = 0
    page.on('response', (answer) => answer.url().includes('queryEmptyVehicleList?lat=22.184659') && refreshes++)
    await expect.poll(() => page.clock.fastForward(10_000).then(() => refreshes)).toBeGreaterThan(1)
    await expect(chosen).toHaveText('文化中心海旁')
    await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 5000)
    await button(page, '確認上車點').click()
    await stackIs(page, 'macao')
    await expect(pinName(page)).toHaveText('文化中心海旁')
  })

  test('keeps its own pick-up over a reload while another tab has chosen one', async ({ page, context }) => {
    const openPoints = async (tab: Page) => {
      await openMap(tab, MUSEUM)
      await expect(pinName(tab)).toHaveText('藝術博物館門口')
      await pinName(tab).click()
      await stackIs(tab, 'macao commitPoint')
    }
    await openPoints(page)
    const other = await context.newPage()
    await openPoints(other)
    await other.locator('.point-list button').nth(2).click()
    await button(other, '確認上車點').click()
    await stackIs(other, 'macao')
    await pinName(other).click()
    await expect(pinName(other)).toHaveText('文化中心海旁')
    await page.reload()
    await expect(pinName(page)).toHaveText('藝術博物館門口')
  })

  test('keeps the map still until the areas are read, but not after they have failed', async ({ page }) => {
    await openMap(page, MUSEUM)
    await expect(pinName(page)).toHaveText('藝術博物館門口')
    let fail: (() => Promise<void>) | undefined
    await page.route('**/GetOnLimit_Area', (route) => void (fail ??= () => route.abort()))
    await page.route('**/Forbid_Area', () => {})
    await pinName(page).click()
    await stackIs(page, 'macao commitPoint')
    await drag(page, 150, -100)
    expect(await pinName(page).allInnerTexts()).toEqual(['藝術博物館門口'])
    await fail!()
    await mapIsFree(page)
    await drag(page, 150, -100)
    await expect(pinName(page)).not.toHaveText('藝術博物館門口')
  })

  test('opens the search, and without a required drop-off passes the booking on as it came', async ({ page }) => {
    await setSwitch(page, 'config.dropOff', 'not required')
    await openMap(page, MUSEUM)
    await expect(pinName(page)).toHaveText('藝術博物館門口')
    await page.getByRole('tab', { name: '網上預約' }).click()
    await pinName(page).click()
    await button(page, '請輸入起點').click()
    await button(page, '地圖選點').click()
    await stackIs(page, 'macao commitPoint')
    await button(page, '請輸入起點').click()
    await choose(page, '官也街')
    await expect(pinName(page)).toHaveText('官也街')
    await expect(page.locator('.point-list')).toBeHidden()
    await button(page, '確認上車點').click()
    await stackIs(page, 'macao commitPoint momentCar')
    expect(queryOf(page)).toMatchObject({ appointment: '1', pageFrom: 'MACAO', kestoNoCarJumpFlag: '1' })
    expect(placesOf(page).result).toMatchObject({ title: '官也街', adCode: '820000' })
  })

  test('begins in the middle of Macau without a position, and gives a tapped point its region', async ({ page }) => {
    await steerPhone(page, { permissions: { location: 'denied' } })
    await setSwitch(page, 'config.dropOff', 'not required')
    await openMap(page)
    await pinName(page).click()
    await button(page, '地圖選點').click()
    await expect(page).toHaveURL(/fromLocat=113.558631%2C22.185658/)
    await expect(page.locator('.point-list button')).toHaveCount(3)
    await expect(top(page).getByRole('button', { pressed: true })).toBeHidden()
    await page.locator('.point-list').getByText('文化中心對面').click()
    await button(page, '確認上車點').click()
    await stackIs(page, 'macao siteSelect commitPoint momentCar')
    expect(placesOf(page).result).toMatchObject({ title: '文化中心對面', adCode: '820003' })
  })
})

test.describe('the rider', () => {
  const number = (page: Page) => page.getByRole('textbox', { name: '輸入乘車人手機號' })

  test('is checked by the area code, remembered, and withdrawn', async ({ page }) => {
    await openPlan(page)
    await button(page, '幫人叫車').click()
    await button(page, '確認').click()
    await expect(page.getByText('手機號不可為空')).toBeVisible()
    await expect(button(page, '取消代叫')).toBeHidden()
    await number(page).fill('13800138000')
    await page.getByRole('textbox', { name: /姓名/ }).fill('媽媽')
    await button(page, '確認').click()
    await expect(page.getByText('手機號格式有誤')).toBeVisible()
    await button(page, '+853').click()
    await page.getByRole('dialog').getByRole('button', { name: '+86' }).click()
    await button(page, '確認').click()

    await button(page, '媽媽 尾號8000').click()
    await expect(number(page)).toHaveValue('13800138000')
    await button(page, '取消代叫').click()
    await expect(page.getByText('當前為本人用車')).toBeVisible()
    await button(page, '幫人叫車').click()
    await button(page, '媽媽 138****8000').click()
    await button(page, '媽媽 尾號8000').click()
    await button(page, '刪除 媽媽').click()
    await expect(page.getByText('歷史乘車人')).toBeHidden()
    await stackIs(page, 'macao linePlan vicariousCall')
  })

  test('outlasts a reload, but no sign-out', async ({ page }) => {
    const FORM = '/pages/travel/confirmCar/vicariousCall'
    await signIn(page)
    await openAsApp(page, FORM)
    await number(page).fill('66123456')
    await expect.poll(() => page.url()).toContain('aside=')
    await page.reload()
    await expect(number(page)).toHaveValue('66123456')
    await openAsApp(page, '/pages/personal/setting/index')
    await button(page, '退出登錄').click()
    await page.getByRole('dialog').getByRole('button', { name: '確認' }).click()
    await expect.poll(() => stored(page, 'keptAside')).toBeNull()
  })

  test('comes from the address book with every digit', async ({ page }) => {
    await page.goto('/#/pages/travel/confirmCar/vicariousCall')
    await button(page, '通訊錄').click()
    await answerPhone(page, 'allow')
    await button(page, '單雄信').click()
    await expect(number(page)).toHaveValue('85366123456')
    await button(page, '確認').click()
    await expect(page.getByText('手機號格式有誤')).toBeVisible()

    await button(page, '通訊錄').click()
    await button(page, '曾小賢').click()
    await page.getByRole('dialog', { name: '請選擇一個號碼' }).getByRole('button', { name: '+86' }).click()
    await expect(number(page)).toHaveValue('8613800138000')
    await expect(page.getByRole('textbox', { name: /姓名/ })).toHaveValue('曾小賢')

    await button(page, '通訊錄').click()
    await stackIs(page, 'vicariousCall phonebook')
    await page.reload()
    await expect(page.getByText('頁面已失效')).toBeVisible()
    await button(page, '返回').last().click()
    await stackIs(page, 'vicariousCall')
  })

  test('is typed when the address book is refused or can’t be read', async ({ page }) => {
    await page.goto('/#/pages/travel/confirmCar/vicariousCall')
    await button(page, '通訊錄').click()
    await answerPhone(page, 'refuse')
    await expect(page.getByText('获取通讯录对象失败:無權限')).toBeVisible()
    await steerPhone(page, { permissions: { contacts: 'config error' } })
    await expect(async () => {
      await button(page, '通訊錄').click()
      await expect(page.getByText('获取联系人失败')).toBeVisible({ timeout: 1000 })
    }).toPass()
    await stackIs(page, 'vicariousCall')
  })
})
