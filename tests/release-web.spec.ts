import { existsSync, rmSync } from 'node:fs'
import { signIn, signInBySms } from './passenger'
import {
  DEAL,
  FOLDER,
  PLAYED,
  REAL_SETTINGS,
  SANDBOX_SETTINGS,
  filesWith,
  forward,
  host,
  isUnavailable,
  npmRun,
  shareDeal,
  tryWhatNeedsThePlugin,
} from './release'
import { callsTo, expect, listed, pressButton, test } from './sandbox'
import { button, onTop } from './screen'

const APP = 'https://app.quvano.test'
const BUILT = `${FOLDER}/web`

// One worker, so one build.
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
  await host(page, APP, BUILT)
  await page.addInitScript(() => window.top === window && localStorage.setItem('quvano:new_quva_agreement', '"true"'))
})

test('holds nothing of the stand-in, the sandbox or the phones', () => {
  expect(filesWith('dist', PLAYED)).not.toEqual([])
  expect(filesWith(BUILT, PLAYED)).toEqual([])
  expect(filesWith(BUILT, /androidBridge/)).toEqual([])
})

test('the pin stands where the browser is', async ({ page, context }) => {
  // Taipa, in WGS 84.
  await context.setGeolocation({ latitude: 22.15, longitude: 113.56 })
  await context.grantPermissions(['geolocation'])
  const named = callsTo(page, /geocode\/regeo/)
  await page.goto(`${APP}/#/pages/travel/macao`)
  await expect.poll(() => decodeURIComponent(named.join())).toMatch(/location=113\.565\d*,22\.147/)
  await expect(page.locator('.pickup-name b')).not.toBeEmpty()
})

test('a refused position is no position, and the settings are not played', async ({ page, context }) => {
  await context.grantPermissions([])
  await page.goto(`${APP}/#/pages/travel/macao`)
  await page.getByRole('button', { name: '顯示我的位置' }).click()
  await page.locator('.location-setting button').last().click()
  await isUnavailable(page, '開啟設定')
})

test('signs in by SMS, not by WeChat, and tells the back ends nothing about push messages', async ({ page }) => {
  const ofPush = callsTo(page, /\/push|updateNoticeSetting|oauth/i)
  await page.goto(`${APP}/#/pages/login/index`)
  await page.locator('.provider').click()
  await isUnavailable(page, '使用微信')
  await signInBySms(page)
  await onTop(page, '/pages/travel/index')
  await page.reload()
  await page.waitForRequest(/sysAppNotice/)
  expect(ofPush).toEqual([])
})

test('scanning, WeChat and the banks’ apps say that they aren’t available', async ({ page }) => {
  await signIn(page)
  await tryWhatNeedsThePlugin(page, APP)
  expect(await listed(page, 'payment.requests')).toEqual([])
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

test('shares by the browser’s menu, or says that it has none', async ({ page }) => {
  await signIn(page)
  await page.goto(`${APP}/#${DEAL}`)
  await page.evaluate(() => Object.assign(navigator, { share: undefined }))
  await shareDeal(page)
  await isUnavailable(page, '使用分享')

  const shared: ShareData[] = []
  await page.exposeFunction('onShare', (data: ShareData) => void shared.push(data))
  await page.evaluate('navigator.share = onShare, null')
  await shareDeal(page)
  await expect.poll(() => shared).toMatchObject([{ url: expect.stringContaining('operator.quvano.test/goodDetails?') }])
})
