import { existsSync, readFileSync, rmSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { signIn, signInBySms } from './passenger'
import {
  DEAL,
  FOLDER,
  PLAYED,
  REAL_SETTINGS,
  SANDBOX_SETTINGS,
  filesWith,
  forward,
  fromInternet,
  host,
  npmRun,
  openOver,
  shareDeal,
  tryWhatNeedsThePlugin,
} from './release'
import { addFault, callsTo, expect, listed, pressButton, test } from './sandbox'
import { button, onTop, toast, waveAwayPopups } from './screen'

const APP = 'https://app.quvano.test'
const BUILT = `${FOLDER}/web`
const DRIVER_APP = REAL_SETTINGS.VITE_DRIVER_HOST_ORIGIN!
/** The headers that the README tells the host to send. */
const HEADERS = Object.fromEntries(
  [...readFileSync('README.md', 'utf8').matchAll(/^([\w-]+-Policy): (.+)$/gm)].map(([, name, value]) => [
    name!,
    value!.replace(/<.+>/, DRIVER_APP),
  ]),
)

// The tests of this file share one worker, so that the app is built once.
test.describe.configure({ mode: 'default' })

test.beforeAll(() => {
  test.setTimeout(300_000)
  rmSync(BUILT, { recursive: true, force: true })
  const refused = npmRun('build', SANDBOX_SETTINGS)
  expect(refused.status).toBe(1)
  expect(refused.said).toContain("VITE_TOLVIK_ADMIN_URL is still the sandbox's: /prod-api")
  expect(refused.said).toContain('.env.release.local')
  expect(existsSync(BUILT)).toBe(false)
  expect(npmRun('build', REAL_SETTINGS)).toMatchObject({ status: 0 })
})

test.beforeEach(async ({ page }) => {
  await page.route('https://*.quvano.test/**', (route) => forward(page, route))
  await host(page, APP, BUILT, HEADERS)
  await page.addInitScript(() => window.top === window && localStorage.setItem('quvano:new_quva_agreement', '"true"'))
})

test('holds nothing of the stand-in, the sandbox or the phones', () => {
  expect(filesWith('dist', PLAYED)).not.toEqual([])
  expect(filesWith(BUILT, PLAYED)).toEqual([])
  expect(filesWith(BUILT, /androidBridge/)).toEqual([])
  // The libraries' licences require these notices.
  expect(readFileSync(`${BUILT}/licenses.md`, 'utf8')).toContain('Copyright')
})

async function choosePlace(page: Page, name: string) {
  await page.getByRole('searchbox').fill(name)
  await page.locator('.site-item:visible', { hasText: name }).first().click()
}

async function callTaxi(page: Page) {
  await button(page, '輸入目的地').click()
  await choosePlace(page, '路環')
  await expect(page.locator('.car-box-fare')).toContainText('MOP')
  await button(page, '確認呼叫').click()
  await expect(page.getByRole('timer')).toContainText('正在尋找')
}

test('a taxi is called to where the browser is', async ({ page, context }) => {
  await signIn(page)
  await waveAwayPopups(page)
  // A place on Taipa, in WGS 84.
  await context.setGeolocation({ latitude: 22.15, longitude: 113.56 })
  await context.grantPermissions(['geolocation'])
  const named = callsTo(page, /geocode\/regeo/)
  await page.goto(`${APP}/#/pages/travel/macao`)
  await expect.poll(() => decodeURIComponent(named.join())).toMatch(/location=113\.565\d*,22\.147/)
  await expect(page.locator('.pickup-name b')).not.toBeEmpty()
  await callTaxi(page)
})

test('while the browser’s question stays open, a taxi is called to a typed place', async ({ page }) => {
  await page.addInitScript('navigator.geolocation.getCurrentPosition = () => {}')
  await signIn(page)
  await waveAwayPopups(page)
  await page.goto(`${APP}/#/pages/travel/macao`)
  await button(page, /暫未獲取到位置信息/)
    .last()
    .click()
  await choosePlace(page, '議事亭前地')
  await expect(page.locator('.pickup-name b:visible')).toContainText('議事亭前地')
  await callTaxi(page)
})

test('the driver app may frame the pages and signs its driver in; nobody else may frame them', async ({ page }) => {
  const { data } = await (await page.request.post('/sandbox/sign-in', { data: {} })).json()
  const order = `${APP}/#${await pressButton(page, 'mallOrder.unpaid')}&channelId=driverQvs`
  const answer = JSON.stringify({ action: 'getAppToken', code: 200, data: { token: data.token } })
  await page.route('**/around', (route) =>
    route.fulfill({
      contentType: 'text/html',
      body: `<script>onmessage = ({ source }) => source.postMessage(${answer}, '*')</script>
        <iframe src="${order}" width="370" height="800"></iframe>`,
    }),
  )
  // The driver's record is lost once. The page must ask for it again and not lead to the sign-in.
  await addFault(page, { path: 'customer/getInfo', kind: 'lost', times: 1 })
  await page.goto(`${DRIVER_APP}/around`)
  await expect(page.frameLocator('iframe').getByRole('heading', { name: '價格明細' })).toBeVisible()

  await page.goto('https://stranger.quvano.test/around')
  await expect.poll(() => page.frames()[1]?.url()).toMatch(/^chrome-error:/)
})

test('a passenger who has refused the position is told to type the pick-up, since a browser opens no settings', async ({
  page,
  context,
}) => {
  await context.grantPermissions([])
  await page.goto(`${APP}/#/pages/travel/macao`)
  await page.getByRole('button', { name: '顯示我的位置' }).click()
  await expect(page.locator('.toast-layer')).toContainText('請手动輸入上車地點')
  await expect(page.locator('.location-setting')).toBeHidden()
})

test('signs in by SMS, not by WeChat, and tells the back ends nothing about push messages', async ({ page }) => {
  const ofPush = callsTo(page, /\/push|updateNoticeSetting|oauth/i)
  await page.goto(`${APP}/#/pages/login/index`)
  await signInBySms(page)
  await onTop(page, '/pages/travel/index')
  await page.reload()
  await page.waitForRequest(/sysAppNotice/)
  expect(ofPush).toEqual([])
})

test('a WeChat account can’t be bound here, but one that is bound can be unbound', async ({ page }) => {
  await signIn(page)
  await page.goto(`${APP}/#/pages/personal/setting/accountAndSecurity/thirdAppBind`)
  const row = button(page, /^微信/)
  await expect(row).toBeDisabled()
  const authorization = await page.evaluate(() => JSON.parse(localStorage.getItem('quvano:token')!))
  await page.request.put('/prod-api/app/sysCustomerOauth/bind?code=one&source=wechat', { headers: { authorization } })
  await page.reload()
  await row.click()
  await button(page, '解除綁定').click()
  await expect(row).toBeDisabled()
})

test('scanning, WeChat and the banks’ apps say that they aren’t available', async ({ page }) => {
  await signIn(page)
  await tryWhatNeedsThePlugin(page, APP)
  expect(await listed(page, 'payment.requests')).toEqual([])
})

for (const [path, lowest, missing] of [
  ['/pages/login/index', '下一步', '.provider'],
  ['/pages/personal/setting/index', '退出登錄', 'text=消息通知'],
] as const)
  test(`what can’t be used isn’t offered: ${path}`, async ({ page }) => {
    if (!path.includes('login')) await signIn(page)
    await page.goto(`${APP}/#${path}`)
    await expect(button(page, lowest)).toBeVisible()
    await expect(page.locator(missing)).toBeHidden()
  })

for (const order of ['payment.goods', 'payment.package', 'partner.noodles'])
  test(`the cashier offers only what works in a browser: ${order}`, async ({ page }) => {
    await signIn(page)
    await page.goto(`${APP}/#${await pressButton(page, order)}`)
    await expect(page.getByRole('radio')).toHaveText([/工銀澳門/])
    await expect(page.getByRole('radio')).toBeChecked()
  })

test('an order that can’t be paid in a browser says why', async ({ page }) => {
  await signIn(page)
  await page.route(/\/pay\/configList/, async (route) => {
    const { data, ...answer } = await (await fromInternet(page, route.request().url())).json()
    await route.fulfill({ json: { ...answer, data: data.filter(({ name }: { name: string }) => name !== '工銀澳門') } })
  })
  await page.goto(`${APP}/#${await pressButton(page, 'payment.taxi')}`)
  await expect(page.getByText('此處無法使用銀行的應用程式')).toBeVisible()
  await expect(button(page, '確認支付')).toBeDisabled()
})

test('only a card that can be signed in a browser is offered for paying without a tap', async ({ page }) => {
  await signIn(page)
  await page.goto(`${APP}/#/pages/personal/senSelessPayment/senSelessPayment`)
  await expect(page.locator('.bank-card-row')).toHaveText([/中國銀行/])
})

/** Opens the bank's page, and gives the address by which it is to lead back. */
async function wayBack(page: Page, pay: () => Promise<void>): Promise<string> {
  const asked = page.waitForRequest(/\/payConfig\?/)
  const opening = page.context().waitForEvent('page')
  await pay()
  await (await opening).close()
  const { searchParams } = new URL((await asked).url())
  const back = searchParams.get('returnUrl') ?? searchParams.get('search')!
  expect(back).toMatch(/^https:/)
  return back
}

for (const [order, business] of [
  ['payment.taxi', '電召的士'],
  ['payment.deal', '吃喝玩樂'],
  ['payment.coach', '港澳快線'],
  ['payment.mall', '商城'],
  ['payment.surcharge', '旅遊包車'],
  ['payment.crossBorder', '旅遊包車'],
  ['partner.taxi', '普通的士'],
] as const)
  test(`the bank’s page leads back to the orders of the same kind: ${order}`, async ({ page }) => {
    const chosen = page.getByRole('tab', { selected: true }).first()
    await signIn(page)
    await page.goto(`${APP}/#/pages/order/index?type=ZORB`)
    await expect(chosen).toHaveText('訂製好物')
    await openOver(page, await pressButton(page, order))
    const back = await wayBack(page, () => button(page, '確認支付').click())
    // The app may still run there, or start anew.
    await page.goto(back)
    await onTop(page, '/pages/order/index')
    await expect(chosen).toContainText(business)
    await page.goto(REAL_SETTINGS.VITE_MEMBER_URL!)
    await page.goto(back)
    await onTop(page, '/pages/order/index')
    await expect(chosen).toContainText(business)
  })

test('the bank’s page leads back to the bus, which no list of orders shows', async ({ page }) => {
  await signIn(page)
  await page.goto(`${APP}/#${await pressButton(page, 'bus.unpaid')}`)
  await button(page, '立即支付').click()
  await expect(page.locator('.bus-bank')).toHaveText([/工銀澳門/])
  const back = await wayBack(page, () => page.locator('.bus-bank').click())
  await page.goto(REAL_SETTINGS.VITE_MEMBER_URL!)
  await page.goto(back)
  await onTop(page, '/pages/order/charteredBus/orderDetails')
  await expect(button(page, '立即支付')).toBeVisible()
})

test('a bank’s page opens in a tab of its own, which can’t steer the app', async ({ page, context }) => {
  await signIn(page)
  await page.goto(`${APP}/#${await pressButton(page, 'payment.taxi')}`)
  await page.getByRole('radio', { name: '工銀澳門' }).click()
  const opening = context.waitForEvent('page')
  await button(page, '確認支付').click()
  const bank = await opening
  await bank.waitForURL(/^http/)
  expect(await bank.evaluate(() => window.opener)).toBeNull()
})

test('a bus that is paid on a page beside the app shows as paid, although nobody comes back to the app', async ({
  page,
  context,
}) => {
  await signIn(page)
  await page.goto(`${APP}/#${await pressButton(page, 'bus.unpaid')}`)
  await button(page, '立即支付').click()
  const opening = context.waitForEvent('page')
  await page.locator('.bus-bank').click()
  await (await opening).getByRole('button').click()
  await expect(button(page, '申請退款')).toBeVisible()
})

test('a picture comes from the browser’s own chooser', async ({ page }) => {
  await signIn(page)
  await page.goto(`${APP}/#/pages/personal/editUser/index`)
  const choosing = page.waitForEvent('filechooser')
  const sent = page.waitForRequest(/file\/upload/)
  await button(page, /頭像/).click()
  const chooser = await choosing
  expect(await chooser.element().getAttribute('accept')).toBe('image/*')
  await chooser.setFiles({ name: 'me.png', mimeType: 'image/png', buffer: await page.screenshot() })
  await sent
})

test('shares web addresses by the browser’s menu', async ({ page }) => {
  const shared: (string | undefined)[] = []
  await page.exposeFunction('onShare', ({ url }: ShareData) => void shared.push(url))
  await page.addInitScript('navigator.share = onShare')
  await signIn(page)
  await page.goto(`${APP}/#${DEAL}`)
  await shareDeal(page)
  await page.goto(`${APP}/#/pages/personal/inviteFriends`)
  await button(page, '分享').click()
  await button(page, '微信好友').click()
  const deal = expect.stringContaining('operator.quvano.test/goodDetails?')
  await expect.poll(() => shared).toEqual([deal, `${APP}/#/pages/travel/index`])
})

test('a browser without a share menu copies the link, and says so', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await page.addInitScript(() => Object.assign(navigator, { share: undefined }))
  await signIn(page)
  await page.goto(`${APP}/#${await pressButton(page, 'ride.coming')}`)
  await button(page, '行程分享').click()
  const share = page.getByRole('dialog', { name: '行程分享' }).locator('.qv-main-button')
  await share.click()
  await expect(toast(page)).toContainText('操作成功')
  expect(await page.evaluate(() => navigator.clipboard.readText())).toContain('/callDetails?info=')

  await page.evaluate(() => (navigator.clipboard.writeText = () => Promise.reject(new Error('refused'))))
  await button(page, '行程分享').click()
  await share.click()
  await expect(toast(page)).toContainText('未能複製')
})

test('a web page that refuses to be framed can be opened in the browser', async ({ page, context }) => {
  const help = 'https://operator.quvano.test/help'
  for (const place of [page, context])
    await place.route(`${help}*`, (route) =>
      route.fulfill({ contentType: 'text/html', body: 'Help', headers: { 'X-Frame-Options': 'DENY' } }),
    )
  await signIn(page)
  await page.goto(`${APP}/#/pages/webview/webview?${new URLSearchParams({ url: help, needToken: 'true' })}`)
  const opening = context.waitForEvent('page')
  await button(page, '在瀏覽器開啟').click()
  await (await opening).waitForURL(help)
})

test('a passenger who refuses the terms can go back to them', async ({ page }) => {
  await page.addInitScript(() => localStorage.removeItem('quvano:new_quva_agreement'))
  await page.goto(APP)
  await button(page, '不同意').click()
  await page.locator('.agreement-refuse').click()
  await page.waitForURL('about:blank')
  await page.goBack()
  await expect(button(page, '不同意')).toBeVisible()
})
