import type { Page, Route } from '@playwright/test'
import { pageUrl } from '../src/shell/address'
import { signIn } from './passenger'
import { steerPhone } from './phone'
import { MORNING, addFault, expect, pressButton, setConfig, setSwitch, test } from './sandbox'
import { button, onTop, openAsApp, waveAwayPopups } from './screen'

const HOME = '/pages/travel/index'
const ME = '/pages/personal/index'
const AREA_CODES = '/pages/login/selectAreaCode'

const open = (page: Page, address: string) => page.evaluate((hash) => (location.hash = hash), address)
const retry = (page: Page) => page.getByRole('button', { name: '重試' })

/**
 * Lets files get lost, or hang, until the network returns. As in Chrome 111, a program that got lost while it was being
 * imported never comes again.
 */
async function lose(page: Page, files: RegExp, how = (route: Route): unknown => route.abort()) {
  let isLost = true
  const neverComing = new Set<string>()
  const asked = page.waitForRequest(files)
  await page.route(files, (route) => {
    const request = route.request()
    if (isLost && request.resourceType() === 'script') neverComing.add(request.url())
    if (isLost) return how(route)
    return neverComing.has(request.url()) ? route.abort() : route.continue()
  })
  const mend = () => void (isLost = false)
  return { asked, mend }
}

/** Opens the page for which the back end gives the address of a QR code. */
async function openFollowCode(page: Page) {
  const reply = { code: 200, data: '/static/sandbox/deal/tart.png' }
  await addFault(page, { path: 'get-qrcode-subscribe', kind: 'reply', reply })
  return pressButton(page, 'campaigns.follow')
}

/** Plays a newer release. An app that starts anew gets it with its files. */
const release = (page: Page, { mend }: { mend: () => void }) =>
  page.route('/', async (route) => {
    if (route.request().isNavigationRequest()) {
      mend()
      return route.continue()
    }
    const answer = await route.fetch()
    await route.fulfill({ body: (await answer.text()).replace(/index-[\w-]+\.js/, 'index-newer.js') })
  })

async function networkReturns(page: Page) {
  await steerPhone(page, { online: false })
  await steerPhone(page, { online: true })
}

test.describe('files that load late', () => {
  test('the app starts although the network loses its texts at first', async ({ page }) => {
    const texts = await lose(page, /start\.json/)
    await page.goto(`/#${AREA_CODES}`)
    await expect(page.locator('#app > .spinner')).toHaveCSS('opacity', '1')
    texts.mend()
    await networkReturns(page)
    await onTop(page, AREA_CODES)
  })

  test.describe(() => {
    test.use({ isFirstRun: true })

    test('without the consent card nobody leaves the launch screen, and the card comes later', async ({ page }) => {
      const card = await lose(page, /AgreementPopup/)
      await page.goto('/')
      await page.locator('.launch-advert').click({ position: { x: 330, y: 70 } })
      await expect(page.getByRole('button', { name: /^跳過/ })).toBeHidden()
      card.mend()
      await networkReturns(page)
      await expect(page.getByRole('button', { name: '同意並開始使用' })).toBeVisible()
      await onTop(page, '/pages/index/index')
    })
  })

  test('the map and a mandatory update come when their files do', async ({ page }) => {
    const reply = { code: 200, data: { version: 'V9.0.0', appUrl: 'http://operator.localhost/', isMustUpdate: 1 } }
    await addFault(page, { path: 'ersion', kind: 'reply', reply })
    const map = await lose(page, /StreetMap/)
    const update = await lose(page, /upgradePopup|PopupLayer/)
    await page.goto(`/#${HOME}`)
    await update.asked
    map.mend()
    update.mend()
    await networkReturns(page)
    await expect(page.locator('.leaflet-container')).toBeVisible()
    await expect(page.locator('.popup-layer').getByRole('dialog')).toBeVisible()
  })

  test('a page whose files are lost with the network opens when it is back', async ({ page, context }) => {
    await page.goto(`/#${AREA_CODES}`)
    await page.waitForLoadState('networkidle')
    await context.setOffline(true)
    await open(page, '/pages/login/index')
    await retry(page).click()
    await expect(retry(page)).toBeVisible()
    await context.setOffline(false)
    await networkReturns(page)
    await expect(page.getByRole('button', { name: '下一步' })).toBeVisible()
  })

  test('a page whose file hangs has a way back and an indicator, and later offers to try again', async ({ page }) => {
    await page.clock.install()
    const file = await lose(page, /wxPhoneLogin.*\.js/, () => {})
    await page.goto(`/#${AREA_CODES}`)
    await page.waitForLoadState('networkidle')
    await open(page, '/pages/login/wxPhoneLogin')
    await expect(page.getByRole('progressbar')).toBeVisible()
    await expect(page.getByRole('button', { name: '返回' })).toBeVisible()
    await page.clock.fastForward(12_000)
    file.mend()
    await retry(page).click()
    await expect(page.getByRole('button', { name: '下一步' })).toBeVisible()
  })

  test('a page whose file a newer release has taken away opens by a new start of the app', async ({ page }) => {
    const file = await lose(page, /wxPhoneLogin.*\.js/, (route) => route.fulfill({ status: 410 }))
    await page.goto(`/#${AREA_CODES}`)
    await onTop(page, AREA_CODES)
    await open(page, '/pages/login/wxPhoneLogin')
    await release(page, file)
    await retry(page).click()
    await expect(page.getByRole('button', { name: '下一步' })).toBeVisible()
    await page.getByRole('button', { name: '返回' }).click()
    await onTop(page, AREA_CODES)
  })

  for (const [part, files] of [
    ['days', /StockCalendar[^/]*\.js/],
    ['sheet', /UseTime[^/]*\.js/],
  ] as const)
    test(`so do the ${part} of a dated deal, whose page is open already`, async ({ page }) => {
      await signIn(page)
      const file = await lose(page, files, (route) => route.fulfill({ status: 410 }))
      await openAsApp(page, '/pages/life/purchase/detail?id=102&marketType=group')
      const buy = page.locator('.buy-button:visible').first()
      await buy.click()
      await release(page, file)
      await retry(page).click()
      await expect(retry(page)).toBeHidden()
      await buy.click()
      await expect(page.locator('.van-calendar__day:visible').first()).toBeVisible()
    })

  test('trying a hanging file again waits for no answer that another page needs', async ({ page }) => {
    await page.clock.install()
    const file = await lose(page, /wxPhoneLogin.*\.js/, () => {})
    const held = new Promise<Route>((resolve) => void page.route(/getImgSwipe/, resolve))
    await page.goto('/#/pages/login/index')
    await page.getByPlaceholder('請輸入手機號碼').fill('66123456')
    await page.getByLabel('我已閱讀並同意').check()
    await page.clock.pauseAt(Date.now() + 60_000)
    await page.getByRole('button', { name: '下一步' }).click()
    await held
    await open(page, '/pages/login/wxPhoneLogin')
    await file.asked
    await page.clock.runFor(12_000)
    file.mend()
    await retry(page).press('Enter')
    await expect(page.locator('[data-path$=wxPhoneLogin]').getByRole('button', { name: '下一步' })).toBeVisible()
  })

  for (const [place, file, open] of [
    ['tab', 'tabbar', () => HOME],
    ['store', 'deal/tart', () => '/pages/life/purchase/storeDetail?storeId=51'],
    ['driver', 'driver/', (page) => pressButton(page, 'ride.coming')],
    ['WeChat account', 'deal/tart', openFollowCode],
    ['level', 'member/', () => ME],
    ['menu', 'menu_feedback', () => ME],
    ['passenger', 'person/user', () => ME],
    ['kind of notices', 'message/service', () => '/pages/message/index'],
  ] satisfies [string, string, (page: Page) => unknown][])
    test(`a ${place} whose picture is lost gets it with the network`, async ({ page }) => {
      await signIn(page)
      const address = await open(page)
      const picture = await lose(page, new RegExp(`${file}.*\\.png`, 'i'))
      const failed = page.waitForEvent('requestfailed')
      await page.goto(`/#${address}`)
      await failed
      picture.mend()
      await networkReturns(page)
      const image = page.locator(`.page-frame:visible img[src*="${file}" i]`).first()
      await expect(image).toBeVisible()
      await expect.poll(() => image.evaluate(({ naturalWidth }: HTMLImageElement) => naturalWidth)).toBeGreaterThan(0)
    })

  test('the signs of buttons need no file of their own', async ({ page }) => {
    await page.route(/font/, (route) => route.abort())
    await page.goto(`/#${ME}`)
    const signs = () => document.fonts.load('16px iconfont', '\ue8df').then((faces) => faces.length)
    expect(await page.evaluate(signs)).toBe(1)
  })

  test('a page has its title while its file is on its way', async ({ page }) => {
    await lose(page, /selectAreaCode.*\.js$/, () => {})
    await page.goto(`/#${AREA_CODES}`, { waitUntil: 'commit' })
    await expect(page.getByRole('heading', { name: '選擇國家和地區' })).toBeVisible()
  })

  test('a first action sheet needs no file', async ({ page }) => {
    await signIn(page)
    await page.goto(`/#/pages/webview/webview?url=${encodeURIComponent('http://operator.localhost/')}`)
    const share = page.frameLocator('iframe').getByRole('button', { name: 'share', exact: true })
    await share.waitFor()
    await page.route('**/assets/*', (route) => route.abort())
    await share.click()
    await expect(page.getByRole('button', { name: '微信好友' })).toBeVisible()
  })
})

test.describe('answers that never come', () => {
  test('a passenger who waits for the orders calls a taxi meanwhile', async ({ page }) => {
    await signIn(page)
    await setSwitch(page, 'ride.pace', 'only step by step')
    await addFault(page, { path: '/app/order/list', kind: 'silent' })
    await steerPhone(page, { permissions: { notification: 'authorized', location: 'authorized' } })
    await waveAwayPopups(page)
    const asked = page.waitForRequest(/app\/order\/list/)
    await page.goto('/#/pages/order/index')
    await asked
    await page.getByRole('navigation').getByRole('button', { name: '首頁' }).click({ timeout: 5000 })
    // A window of the home tab may open in the very moment of the tap, and take it.
    await expect(async () => {
      await button(page, '輸入目的地').click()
      await expect(page.getByRole('searchbox')).toBeVisible({ timeout: 3000 })
    }).toPass()
    await page.getByRole('searchbox').fill('路環')
    await page.locator('.site-item:visible').first().click()
    await button(page, '確認呼叫').click()
    await expect(page.getByRole('timer')).toContainText('正在尋找')
  })

  test('a page that is opened again asks again, though its first question is still unanswered', async ({ page }) => {
    await signIn(page)
    await page.goto(`/#${AREA_CODES}`)
    await onTop(page, AREA_CODES)
    await addFault(page, { path: 'feedback/list', kind: 'silent', times: 1 })
    const asked = page.waitForRequest(/feedback\/list/)
    await open(page, '/pages/personal/feedback/historicalFeedback')
    await asked
    await page.goBack()
    await onTop(page, AREA_CODES)
    const answered = page.waitForResponse(/feedback\/list/, { timeout: 10_000 })
    await open(page, '/pages/personal/feedback/historicalFeedback')
    await answered
  })

  test('a drop-off that can’t be tested isn’t chosen, and frees the search after 10 seconds', async ({ page }) => {
    await page.clock.install()
    await signIn(page)
    await steerPhone(page, { permissions: { notification: 'authorized', location: 'authorized' } })
    await waveAwayPopups(page)
    await page.goto(`/#${HOME}`)
    await button(page, '輸入目的地').click()
    await page.getByRole('searchbox').fill('路環')
    const row = page.locator('.site-item:visible').first()
    await row.waitFor()
    await addFault(page, { path: 'queryEmptyVehicleList', kind: 'silent', times: 1 })
    const asked = page.waitForRequest(/queryEmptyVehicleList/)
    await row.click()
    await asked
    await expect(page.locator('.site-select main')).toHaveAttribute('inert')
    await page.clock.fastForward(10_000)
    await expect(page.locator('.site-select main')).not.toHaveAttribute('inert')
    await row.click()
    await expect(button(page, '確認呼叫')).toBeVisible()
  })

  test('a new pick-up that can’t be tested holds the taxi up for 10 seconds, not for each question anew', async ({
    page,
  }) => {
    await page.clock.install()
    await signIn(page)
    await setSwitch(page, 'config.dropOff', 'not required')
    const result = { title: '議事亭前地', adCode: '820000', scope: true, location: { lat: 22.19057, lng: 113.54481 } }
    await openAsApp(page, pageUrl('/pages/travel/confirmCar/momentCar', { addressDetails: { result } }))
    for (const path of ['queryEmptyVehicleList', 'Forbid_Area']) await addFault(page, { path, kind: 'silent' })
    await button(page, /議事亭前地/).click()
    await page.getByRole('searchbox').fill('大三巴')
    await page.locator('.site-item:visible', { hasText: '大三巴' }).first().click()
    await button(page, '確認呼叫').click()
    await expect(button(page, '提交中')).toBeVisible()
    const sent = page.waitForRequest(/order\/submit/, { timeout: 10_000 })
    await page.clock.fastForward(10_000)
    await sent
  })

  test('a silent advert keeps nobody on the launch screen', async ({ page }) => {
    await addFault(page, { path: '/advert/list', kind: 'silent', times: 1 })
    await page.goto('/')
    await expect(page.locator(`[data-path="${HOME}"]`)).toBeVisible({ timeout: 15_000 })
  })

  test('a silent puzzle frees the sign-in page after 30 seconds', async ({ page }) => {
    await page.clock.install()
    await addFault(page, { path: 'getImgSwipe', kind: 'silent' })
    await page.goto('/#/pages/login/index')
    await page.getByPlaceholder('請輸入手機號碼').fill('66123456')
    await page.getByLabel('我已閱讀並同意').check()
    const asked = page.waitForRequest(/getImgSwipe/)
    await page.getByRole('button', { name: '下一步' }).click()
    await asked
    await expect(page.locator('.toast-layer.masks')).toBeAttached()
    await page.clock.fastForward(29_000)
    await expect(page.locator('.toast-layer.masks')).toBeAttached()
    await page.clock.fastForward(1000)
    await expect(page.locator('.toast-layer.masks')).toHaveCount(0)
  })

  test('one answer with a wrong time closes no order', async ({ page }) => {
    await signIn(page)
    const address = await pressButton(page, 'payment.coach')
    const date = MORNING.add(90, 'minute').toDate().toUTCString()
    await page.route(
      '**/express/order/**',
      async (route) => {
        const response = await route.fetch()
        await route.fulfill({ response, headers: { ...response.headers(), date } })
      },
      { times: 1 },
    )
    await page.goto(`/#${address}`)
    await expect(page.getByRole('timer')).toBeVisible()
  })

  test('configuration, regions and the pin’s name come when the network returns', async ({ page }) => {
    await setConfig(page, { isEnableAirportCall: '1' })
    await steerPhone(page, { online: false })
    await page.goto(`/#${HOME}`)
    await expect(page.locator('.ride-panel')).toBeVisible()
    const airport = page.locator('.ride-panel').getByText('接機')
    await expect(airport).toBeHidden()
    await steerPhone(page, { online: true })
    await expect(airport).toBeVisible()
    await expect(page.locator('.pickup-bubble')).toContainText('議事亭前地')
    await expect.poll(() => page.evaluate(() => localStorage.getItem('quvano:quvano_adminList'))).toContain('8200')
  })

  test('a stored language that the app doesn’t have counts as none', async ({ page }) => {
    await page.addInitScript(() => {
      localStorage.setItem('quvano:phone.locale', '7')
      localStorage.setItem('quvano:quvs_applicationLocale', '"pt"')
    })
    await page.goto(`/#${HOME}`)
    await expect(page.locator('.services-strip')).toContainText('的士')
  })
})
