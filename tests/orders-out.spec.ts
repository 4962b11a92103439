import type { Page } from '@playwright/test'
import { signIn, signInBySms } from './passenger'
import { steerPhone } from './phone'
import { addFault, day, expect, listed, pressButton, test } from './sandbox'
import { button, onTop, openAsApp, waveAwayPopups } from './screen'
import { reloadWhileOrdering } from './slow-reload'

type Walk = {
  /** The sandbox's list that holds these orders. */
  orders: string
  /** A part of the address of the call that places an order. */
  call: string
  /** Opens the page with the order button, ready for the tap. */
  prepare: (page: Page) => Promise<unknown>
  order: string
  /** No list of the app shows these orders. */
  isUnlisted?: boolean
}

const goods = (detailType: string, product: object) => (page: Page) =>
  openAsApp(
    page,
    `/pagesMall/pages/order/create?${new URLSearchParams({ pType: 'detail', detailType, productInfo: JSON.stringify(product) })}`,
  )

async function buyDeal(page: Page) {
  await openAsApp(page, '/pages/life/purchase/detail?id=100&marketType=group')
  await button(page, '領券購買').click()
  await onTop(page, '/pages/life/purchase/submitOrder')
  // The button does nothing while the coupons are loading.
  await expect(button(page, /^優惠券.*(MOP|可用)/)).toBeVisible()
}

async function bookCoach(page: Page) {
  const end = (cityCode: string, stationCode: string) => ({ cityCode, cityName: cityCode, stationCode })
  const citys = [end('MA00', 'MA01'), end('HK00', 'HK01')]
  const data = JSON.stringify({ citys, startTime: day(3), orderType: 4 })
  await openAsApp(page, `/pages/HkMacao/voteDate?${new URLSearchParams({ data })}`)
  await page.locator('.trip-card', { hasText: 'Z109' }).getByRole('button').click()
  await page.getByRole('group', { name: '成人' }).getByRole('button', { name: '+' }).click()
  await page.getByRole('checkbox').click()
  await expect(page.locator('.coach-total:visible')).toContainText('MOP')
}

const walks: Record<string, Walk> = {
  'a deal': { orders: 'dealOrder.orders', call: 'saleOrder/submitOrder', prepare: buyDeal, order: '立即支付' },
  goods: {
    orders: 'mallOrder.orders',
    call: 'saleOrder/submitOrder',
    prepare: goods('shop', { id: 404, specId: 4041, businessId: 66, quantity: 1 }),
    order: '立即購買',
  },
  'goods for points': {
    orders: 'mallOrder.orders',
    call: 'submitOrder',
    async prepare(page) {
      await goods('point', { id: 451, specId: 4511, businessId: 61, quantity: 1 })(page)
      await page.getByRole('radio', { name: '郵寄' }).click()
    },
    order: '立即兌換',
  },
  'coach tickets': { orders: 'coach.orders', call: 'submitExpress', prepare: bookCoach, order: '確認提交' },
  'a chartered bus': {
    orders: 'bus.orders',
    call: 'order/submit',
    async prepare(page) {
      await openAsApp(page, await pressButton(page, 'bus.booking'))
      // Before the price has come, a tap only asks for the price.
      await expect(page.locator('.order-state:visible')).toContainText(/MOP \d+/)
    },
    order: '立即提交',
    isUnlisted: true,
  },
  'a package of coupons': {
    orders: 'packages.orders',
    call: 'Package/order',
    prepare: (page) => openAsApp(page, '/pagesPublic/pages/benefitPackage/benefitPackageInfo?id=1'),
    order: '立即購買',
    isUnlisted: true,
  },
}

/** Taps a button that may look disabled. Such a button only says what is still missing. */
async function tapOrder(page: Page, name: string) {
  await expect(button(page, name)).not.toHaveClass(/refused/)
  await button(page, name).click()
}

const notice = (page: Page) => page.getByRole('dialog').or(page.getByRole('alertdialog'))

for (const [name, { orders, call, prepare, order, isUnlisted }] of Object.entries(walks))
  test(`who reloads while an order of ${name} is out hears of it once, before a second one leaves`, async ({
    page,
  }) => {
    await signIn(page)
    await prepare(page)
    const before = (await listed(page, orders)).length
    await addFault(page, { path: call, kind: 'late', delay: 60_000, times: 1 })
    await tapOrder(page, order)
    await expect.poll(async () => (await listed(page, orders)).length).toBe(before + 1)
    await page.reload()
    await expect(notice(page)).toContainText('訂單可能已經提交')
    await expect(notice(page).getByRole('button', { name: '查看訂單' })).toHaveCount(isUnlisted ? 0 : 1)
    await notice(page).getByRole('button').first().click()

    // A passenger who has been told of the order may order again.
    await page.goto('about:blank')
    await prepare(page)
    await tapOrder(page, order)
    await expect.poll(async () => (await listed(page, orders)).length).toBe(before + 2)
  })

for (const name of ['a deal', 'a package of coupons'])
  test(`an order of ${name} that is answered during a reload is before the passenger`, async ({ page }) => {
    await signIn(page)
    const { call, prepare, order } = walks[name]!
    await prepare(page)
    await reloadWhileOrdering(page, call, () => tapOrder(page, order))
    await onTop(page, '/pages/order/paymentOrder')
    await expect(button(page, '確認支付')).toBeVisible()
  })

test('an order that was placed under another page is nothing for the next passenger', async ({ page }) => {
  await steerPhone(page, { permissions: { notification: 'authorized' } })
  await waveAwayPopups(page)
  await signIn(page)
  const { call, prepare, order } = walks.goods!
  await prepare(page)
  await addFault(page, { path: call, kind: 'late', delay: 1500, times: 1 })
  const placed = page.waitForResponse((answer) => answer.url().includes(call))
  await tapOrder(page, order)
  await openAsApp(page, '/pages/personal/setting/index')
  await placed
  await button(page, '退出登錄').click()
  await notice(page).getByRole('button').last().click()
  await onTop(page, '/pages/login/index')
  await signInBySms(page, '66880002')
  await onTop(page, '/pages/travel/index')
  // A question about the order would cover the tabs.
  await page.locator('.tab-bar').getByText('訂單').click()
  await onTop(page, '/pages/order/index')
})
