import type { Page } from '@playwright/test'
import { pageUrl } from '../src/shell/address'
import { LOOKS, inWordsOf } from './pages/looks'
import { rows } from './pages/rows'
import { signIn } from './passenger'
import { steerPhone } from './phone'
import { expect, setSwitch, test } from './sandbox'
import { onTop, toast } from './screen'

const BACK_END = /\/\w+-api\//
/** Words by which the screens say that there is nothing. */
const NOTHING = /為空|暫無|沒有|去設置|過期/

const top = (page: Page) => page.locator('.page-frame:visible').last()

/** Pages that say that their load has failed, and offer a way on. */
const PAGES = [
  '/pages/life/purchase/index',
  '/pages/message/index',
  '/pages/order/index',
  '/pages/life/purchase/detail',
  '/pages/life/purchase/businessDetail',
  '/pages/order/general/expressLine',
  '/pages/order/groupPurchase/groupPurchase',
  '/pages/order/zorb/detail',
  '/pages/order/charteredBus/orderDetails',
  '/pages/personal/setAddress/setAddress',
  '/pages/personal/feedback/historicalFeedback',
  '/pages/personal/senSelessPayment/senSelessPayment',
  '/pagesOrder/pages/order/itinerary/itinerary',
  '/pagesMall/pages/product/shopCart',
  '/pagesMall/pages/order/create',
  '/pagesMall/pages/order/detail',
]
/** Tabs that show what they can, and load the rest when the network returns. */
const OTHER_TABS = ['/pages/travel/index', '/pages/personal/index']

/** Opens a page while no call reaches the back end. */
async function openOffline(page: Page, path: string) {
  const { prepare, query, shows } = rows[path]!
  await setSwitch(page, 'adverts.places', 'beside the maps')
  await signIn(page)
  const prepared = await prepare?.(page)
  await page.route(BACK_END, (route) => route.abort())
  await page.goto(`/#${query ? pageUrl(path, query) : (prepared ?? path)}`)
  await onTop(page, path)
  return top(page).locator(inWordsOf(LOOKS[0]!, shows)).first()
}

for (const path of PAGES)
  test(`without a network nothing is called empty, and «Try again» brings it: ${path}`, async ({ page }) => {
    const record = await openOffline(page, path)
    const again = top(page).getByRole('button', { name: '重試' })
    await expect(again.first()).toBeVisible()
    await expect(top(page)).not.toContainText(NOTHING)

    await page.unroute(BACK_END)
    for (const button of (await again.all()).reverse()) await button.click()
    await expect(record).toBeVisible()
  })

for (const path of [...OTHER_TABS, ...PAGES])
  test(`without a network nothing is called empty, and its return brings it: ${path}`, async ({ page }) => {
    const record = await openOffline(page, path)
    await expect(toast(page)).toHaveText('網絡異常，請檢查後重試')
    await expect(top(page)).not.toContainText(NOTHING)

    await page.unroute(BACK_END)
    await steerPhone(page, { online: false })
    await steerPhone(page, { online: true })
    await expect(record).toBeVisible()
  })
