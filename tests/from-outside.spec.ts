import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { steerPhone, tellPhone } from './phone'
import { addFault, expect, test } from './sandbox'
import { onTop } from './screen'

const HOME = '/pages/travel/index'
const ORDERS = '/pages/order/index'

/** The call with which the app reports at each show how the phone is set. */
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
  await addFault(page, { path: REPORT, kind: 'status', status: 401, reply: { msg: 'x' } })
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
  await onTop(page, '/pages/webview/webview')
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
