import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { steerPhone } from './phone'
import { expect, test } from './sandbox'
import { button, onTop } from './screen'

const SIGN_IN = '/#/pages/login/index'
const AREA_CODES = '/pages/login/selectAreaCode'
const EGG_ROLLS = { id: 402, specId: 4021, businessId: 61, quantity: 2 }

const order = (product: object) =>
  `/#/pagesMall/pages/order/create?${new URLSearchParams({ pType: 'detail', detailType: 'shop', productInfo: JSON.stringify(product) })}`

async function chooseStore(page: Page) {
  await page.getByRole('textbox', { name: '提貨人' }).fill('黃美玲')
  await page.getByRole('textbox', { name: '手機號碼' }).fill('66881234')
  await page.getByRole('radio', { name: '新馬路店' }).click()
  await page.locator('.page-frame:visible .qv-main-button').last().click()
}

async function chooseFlight(page: Page) {
  await page.getByPlaceholder('請輸入航班號').fill('nx619')
  await button(page, '查詢').click()
  await page.locator('.flight-card').first().click()
}

/** For each page: the page that it opens, the steps there after the reload, and the text that then shows. */
const walks: Record<string, [string, (page: Page) => Promise<void>, (page: Page) => Promise<void>, string | RegExp]> = {
  'the area code of a sign-in': [
    SIGN_IN,
    (page) => button(page, /\+853$/).click(),
    (page) => button(page, /\+852$/).click(),
    /\+852$/,
  ],
  'the area code of a form that is drawn late': [
    '/#/pagesMall/pages/address/list',
    async (page) => {
      await button(page, /^編輯/).first().click()
      await button(page, /^\+\d+$/).click()
    },
    (page) => button(page, /\+852$/).click(),
    '+852',
  ],
  'the address of an order': [
    order({ id: 404, specId: 4041, businessId: 66, quantity: 1 }),
    (page) => page.locator('.buy-address').click(),
    (page) => page.getByRole('article').getByRole('button', { name: '情侶南路' }).click(),
    /情侶南路/,
  ],
  'the store of an order': [
    order(EGG_ROLLS),
    (page) => button(page, /所有門店/).click(),
    chooseStore,
    /新馬路店.*黃美玲.\+853 66881234/,
  ],
  'the flight of a ride': [
    '/#/pages/travel/macao?lat=22.19057&lng=113.54481',
    async (page) => {
      await page.getByRole('dialog').getByRole('button', { name: '關閉' }).click()
      await page.getByRole('tab', { name: '接機用車' }).click()
      await page.locator('.ride-row', { hasText: '航班' }).click()
    },
    chooseFlight,
    /NX619/,
  ],
}

for (const [name, [asking, ask, choose, shown]] of Object.entries(walks))
  test(`${name} is chosen after a reload`, async ({ page }) => {
    await steerPhone(page, { permissions: { location: 'authorized' } })
    await signIn(page)
    await page.goto(asking)
    await ask(page)
    await expect(page).not.toHaveURL(new RegExp(asking.split('?')[0]!))
    await page.reload()
    await choose(page)
    await expect(button(page, shown)).toBeVisible()
  })

test('a page that a link has opened over another one only goes back', async ({ page }) => {
  await page.goto(SIGN_IN)
  await expect(button(page, /\+853$/)).toBeVisible()
  await page.evaluate((path) => (location.hash = path), AREA_CODES)
  await onTop(page, AREA_CODES)
  await button(page, /\+852$/).click()
  await onTop(page, '/pages/login/index')
  await expect(button(page, /\+853$/)).toBeVisible()
})

test('coupons that a reload has lost are not called none', async ({ page }) => {
  await signIn(page)
  await page.goto(order(EGG_ROLLS))
  await button(page, /^優惠券/).click()
  await expect(page.getByRole('radio').first()).toBeVisible()
  await page.reload()
  await expect(page.getByText('頁面已失效')).toBeVisible()
  await button(page, '返回').last().click()
  await expect(button(page, /^優惠券/)).toBeVisible()
})
