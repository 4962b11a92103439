import type { Page, Route } from '@playwright/test'
import { answerPhone, steerPhone, tellPhone } from './phone'
import { addFault, expect, test } from './sandbox'
import { onTop } from './screen'

const HOME = '/pages/travel/index'
const ADVERTS = '/prod-api/app/advert/list'

const skip = (page: Page) => page.getByRole('button', { name: /^跳過/ })
const hasAgreed = (page: Page) => page.addInitScript(() => localStorage.setItem('quvano:new_quva_agreement', '"true"'))
const agree = (page: Page) => page.getByRole('button', { name: '同意並開始使用' }).click()

test.use({ isFirstRun: true })

test('the advert stops counting while its page is open, and goes on to the home tab', async ({ page }) => {
  await hasAgreed(page)
  await page.clock.install()
  await page.clock.pauseAt(Date.now() + 60_000)
  await page.goto('/')
  await expect(skip(page)).toHaveText('跳過 5')
  await page.clock.runFor(2300)
  await expect(skip(page)).toHaveText('跳過 3')
  const counted = page.waitForRequest('**/advert/clickNum/inc')
  await page.locator('.launch-advert').click()
  expect((await counted).postDataJSON()).toEqual({ ids: [1] })
  await onTop(page, '/pages/HkMacao/index')

  // The page's popup advert would react to the back key.
  await page.locator('.banner-modal-close').click()
  await page.clock.runFor(30_000)
  await page.goBack()
  await expect(skip(page)).toHaveText('跳過 3')
  await page.clock.runFor(2900)
  await expect(skip(page)).toHaveText('跳過 1')
  await page.clock.runFor(200)
  await onTop(page, HOME)
})

test('an iPhone without a network gets consent, guide and, once connected in the settings, the advert', async ({
  page,
}) => {
  await steerPhone(page, { os: 'ios', online: false })
  await page.goto('/')
  const guide = page.getByRole('dialog', { name: '開啟網絡權限' })
  await expect(guide).toBeHidden()
  await agree(page)
  await guide.getByRole('button', { name: '立即設置' }).click()
  await steerPhone(page, { online: true })
  await answerPhone(page, 'back')
  await expect(guide).toBeHidden()
  await expect(skip(page)).toBeVisible()
  await skip(page).click()
  await onTop(page, HOME)
})

test('the documents open over the consent; who declines twice leaves, and is asked again', async ({ page }) => {
  await page.goto('/')
  await page.getByRole('link', { name: '隱私政策' }).click()
  await onTop(page, '/pages/webview/webview')
  await expect(page).toHaveURL(/agreement%3Ftype%3D1%26language%3Dzh-Hant&needToken=false/)
  await page.goBack()
  await page.getByRole('button', { name: '不同意' }).click()
  await page.getByRole('button', { name: '放棄使用' }).click()
  await answerPhone(page, 'open')
  await expect(page.getByRole('button', { name: '不同意' })).toBeVisible()
})

test('without an advert, or without an answer, the home tab opens', async ({ page }) => {
  await addFault(page, { path: ADVERTS, kind: 'reply', reply: { code: 200, data: [] }, times: 2 })
  await page.goto('/')
  await agree(page)
  await onTop(page, HOME)
  await addFault(page, { path: ADVERTS, kind: 'status', status: 503 })
  await page.goto('about:blank')
  await page.goto('/')
  await onTop(page, HOME)
})

test('the start shows that it waits for its advert', async ({ page }) => {
  await hasAgreed(page)
  await addFault(page, { path: ADVERTS, kind: 'silent' })
  await page.goto('/')
  await expect(page.locator('.launch .spinner')).toBeVisible({ timeout: 2500 })
})

test('an advert that comes after the app has gone to the background waits there', async ({ page }) => {
  await hasAgreed(page)
  const asked = new Promise<Route>((resolve) => void page.route(`**${ADVERTS}?*`, resolve, { times: 1 }))
  const late = page.waitForResponse(`**${ADVERTS}?*`)
  await page.goto('/')
  const held = await asked
  await tellPhone(page, { background: true })
  await held.continue()
  await late
  await expect(skip(page)).toBeHidden()
  await tellPhone(page, { foreground: true })
  await expect(skip(page)).toBeVisible()
})

test('with a keyboard one stays inside the consent until it is answered', async ({ page }) => {
  await page.goto('/')
  const agreeButton = page.getByRole('button', { name: '同意並開始使用' })
  await agreeButton.waitFor()
  for (const key of ['Shift+Tab', 'Tab', 'Tab', 'Tab', 'Tab', 'Tab', 'Tab']) {
    await page.keyboard.press(key)
    await expect(page.locator('.qv-popup :focus')).toBeVisible()
  }
})
