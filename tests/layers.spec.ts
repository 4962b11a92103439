import type { Page } from '@playwright/test'
import type { SaleStore } from '../src/common/api/deals'
import { expectInReach } from './pages/layers'
import { signIn } from './passenger'
import { steerPhone } from './phone'
import { changeAnswer, expect, pressButton, setConfig, test } from './sandbox'
import { button, waveAwayPopups } from './screen'

// Most sheets and dialogs are tried in low windows by `pages.spec.ts`. The layers here need more than one tap.

/** Makes forty of the first entry of a back end's list. */
const makeForty = <Entry>(page: Page, path: string, nameOf: (place: number) => Partial<Entry>) =>
  changeAnswer<Entry[]>(page, path, (list) => {
    const [first] = list.splice(0)
    for (let place = 1; place <= 40; place++) list.push({ ...first!, ...nameOf(place) })
  })

async function openStores(page: Page) {
  await makeForty<SaleStore>(page, 'selectByStoreIds', (place) => ({
    storeId: 500 + place,
    storeName: `第 ${place} 站`,
  }))
  await page.goto('/#/pages/life/purchase/detail?id=102&marketType=group')
  await page.locator('.qv-foot-bar .buy-button').click()
  await button(page, /使用門店/).click()
}

async function openHubs(page: Page) {
  await makeForty<{ name: string }>(page, 'trafficHubListSearch', (place) => ({ name: `第 ${place} 站` }))
  await page.goto('/#/pages/travel/macao?lat=22.1957&lng=113.5482')
  await page.locator('.ride-panel .qv-main-button').click()
  await button(page, '主要樞紐').click()
}

for (const [name, open] of [
  ['a chain’s stores', openStores],
  ['the traffic hubs', openHubs],
] as const)
  test(`of ${name} the first can be chosen as well as the last, with the way back in sight`, async ({ page }) => {
    await steerPhone(page, { permissions: { location: 'authorized', notification: 'authorized' } })
    await signIn(page)
    await waveAwayPopups(page)
    await open(page)
    const sheet = page.getByRole('dialog')
    const row = (place: number) => sheet.getByRole('button', { name: `第 ${place} 站`, exact: true })
    await expect(row(1)).toBeInViewport({ ratio: 1 })
    await row(40).scrollIntoViewIfNeeded()
    await expect(row(40)).toBeInViewport({ ratio: 0.9 })
    await expect(sheet.getByRole('button', { name: '取消' })).toBeInViewport({ ratio: 1 })
    await expectInReach(page)
    await row(1).click()
    await expect(row(1)).toHaveCount(0)
  })

test('in a low window a passenger for whom no car is found can still cancel', async ({ page }) => {
  await setConfig(page, { isOpenOnceCall: 1, searchDuration: 40, firstNotifyTime: 120, lastNotifyTime: 180 })
  await page.clock.install()
  await signIn(page)
  await page.goto(`/#${await pressButton(page, 'ride.searching', { story: 'ordinaryTaxi' })}`)
  await expect(page.getByRole('timer')).toBeVisible()
  await page.clock.runFor(42_000)
  await button(page, '取消叫車').waitFor()
  await expectInReach(page)
})
