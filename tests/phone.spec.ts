import { expect, test } from '@playwright/test'
import { steerPhone } from './phone'

/** Each test has back ends of its own. */
test.beforeEach(async ({ context, baseURL }) => {
  await context.addCookies([{ name: 'world', value: crypto.randomUUID(), url: baseURL! }])
})

test('the page beside the app gives an iPhone its network back', async ({ page, context }) => {
  await steerPhone(page, { os: 'ios' })
  await steerPhone(page, { online: false })
  await page.goto('/')
  await page.getByRole('button', { name: '同意並開始使用' }).click()
  const guide = page.getByText('開啟網絡權限')
  await expect(guide).toBeVisible()
  const beside = await context.newPage()
  await beside.goto('/sandbox/')
  await expect(beside.getByLabel('System')).toHaveValue('ios')
  await beside.getByLabel('Network').check()
  await expect(guide).toBeHidden()
})

test('it shows the last SMS code and makes the back ends fail and recover', async ({ page }) => {
  await page.goto('/sandbox/')
  const passenger = { phone: '66123456', phoneAreaCode: '00853' }
  await page.request.post('/prod-api/auth/getImgSwipe', { data: passenger })
  const gap = (await (await page.request.get(`/sandbox/gap/${passenger.phoneAreaCode}${passenger.phone}`)).json()).data
  const send = () => page.request.post('/prod-api/auth/sendCaptcha', { data: { ...passenger, imgSwipeXPosition: gap } })
  await page.getByRole('button', { name: '503' }).click()
  await expect(page.getByText('503: /')).toBeVisible()
  expect((await send()).status()).toBe(503)
  await page.getByRole('button', { name: 'All well again' }).click()
  await expect(page.getByText('503: /')).toBeHidden()
  await send()
  const { data } = await (await page.request.get('/sandbox/sms')).json()
  await expect(page.getByRole('status')).toHaveText(data[0].code)
})

test('the app starts where a browser lets it store nothing, as in another site’s frame', async ({ page }) => {
  await page.addInitScript(() => {
    const forbid = () => {
      throw new DOMException('Access is denied for this document.', 'SecurityError')
    }
    Object.defineProperty(window, 'localStorage', { get: forbid })
  })
  await page.goto('/')
  await page.getByRole('button', { name: '同意並開始使用' }).click()
  await page.getByRole('button', { name: /^跳過/ }).click()
  await expect(page).toHaveURL(/travel\/index$/)
})
