import type { Locator, Page } from '@playwright/test'
import { signIn } from './passenger'
import { steerPhone } from './phone'
import { expect, holdCalls, test } from './sandbox'
import { button, waveAwayPopups } from './screen'

const AT = '/pages/life/purchase'
const DAY = 24 * 3600_000

const cards = (page: Page) => page.locator('.purchase-item')
const drawn = (page: Page) =>
  page.evaluate(() => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done))))

test.beforeEach(async ({ page }) => {
  await steerPhone(page, { language: 'zh-Hant', permissions: { location: 'authorized' } })
  await waveAwayPopups(page)
})

test.describe('what comes late to the upper part of a page moves nothing below', () => {
  const screens = [
    [
      'the deal tab',
      `${AT}/index`,
      '.purchase-item',
      ['advert/list', 'getBoothList', 'getSearchKeyList', 'goodsTypeSelect'],
    ],
    ['a booth', `${AT}/boothList?boothId=21`, '.purchase-search button', ['getBoothDetail']],
    ['the mall', '/pagesMall/pages/product/index', '.purchase-item', ['advert/list', 'goodsTypeSelect']],
    ['a search in the mall', '/pagesMall/pages/product/list', '.purchase-item', ['goodsTypeSelect']],
    ['a store', `${AT}/storeDetail?storeId=53`, '.purchase-item', ['store/selectInfoById']],
    ['a deal', `${AT}/detail?id=111&marketType=group`, '.choice-chips button', ['selectByStoreIds', 'getGoodsInfo']],
    ['a deal for a day', `${AT}/detail?id=102&marketType=group`, '[role=tab]', ['selectByStoreIds', 'getGoodsStock']],
  ] as const

  for (const [name, address, below, late] of screens)
    test(name, async ({ page }) => {
      const answers = late.map((path) => page.waitForResponse((response) => response.url().includes(path)))
      const releases = await Promise.all(late.map((path) => holdCalls(page, path)))
      await page.goto(`/#${address}`)
      const first = page.locator(below).first()
      await expect(first).toBeVisible()
      const place = await first.boundingBox()
      releases.forEach((release) => release())
      for (const answer of await Promise.all(answers)) await answer.finished()
      await drawn(page)
      expect(await first.boundingBox()).toEqual(place)
    })
})

const DISTANCE = /[\d.]+(m|km|米|公里)/

/** Where each of them stands, and its name. */
const placesOf = (list: Locator) =>
  list.evaluateAll((all) =>
    all.map((one) => `${one.querySelector('b, h3')!.textContent} ${one.getBoundingClientRect().top}`),
  )

test.describe('without waiting for a late position, which then moves nothing, come', () => {
  const screens = [
    ['search results', `${AT}/list`, '.purchase-item', 10, 6],
    ['a merchant’s deals', `${AT}/businessDetail?id=63`, '.purchase-item', 5, 1],
    ['a store and its deals', `${AT}/storeDetail?storeId=53`, '.store-card, .purchase-item', 5, 3],
    ['a deal’s stores', `${AT}/storeList?storeIds=51,52,53,54`, '.store-card', 4, 4],
    ['the stores for a pick-up', '/pagesMall/pages/address/store?pType=select&businessId=61', '.pickup-store', 2, 2],
  ] as const

  for (const [name, address, rows, count, distances] of screens)
    test(name, async ({ page }) => {
      await page.clock.install()
      await steerPhone(page, { positionDelay: DAY })
      await page.goto(`/#${address}`)
      const list = page.locator(rows)
      const withDistance = list.filter({ hasText: DISTANCE })
      await expect(list).toHaveCount(count)
      await expect(withDistance).toHaveCount(0)
      const places = await placesOf(list)
      await page.clock.fastForward(DAY)
      await expect(withDistance).toHaveCount(count)
      expect(await placesOf(list)).toEqual(places)
      const told = (await list.allInnerTexts()).map((text) => DISTANCE.exec(text)![0])
      expect(new Set(told).size).toBe(distances)
    })

  test('an order for goods, with a store', async ({ page }) => {
    await signIn(page)
    await steerPhone(page, { positionDelay: DAY })
    const productInfo = JSON.stringify({ id: 402, specId: 4021, businessId: 61, quantity: 2 })
    await page.goto(`/#/pagesMall/pages/order/create?${new URLSearchParams({ pType: 'detail', productInfo })}`)
    await expect(page.locator('.buy-group')).toContainText('濠江茶室')
    await expect(page.locator('.buy-bar')).toContainText(/MOP\s*\d/)
  })
})

test('the nearest first: only then the deals wait until the phone has found its place', async ({ page }) => {
  await page.clock.install()
  await steerPhone(page, { positionDelay: DAY })
  await page.goto(`/#${AT}/list`)
  await expect(cards(page)).toHaveCount(10)
  const answer = page.waitForResponse(/groupSaleList.*orderType=6/)
  await button(page, '智能排序').click()
  await button(page, '距離優先').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await page.clock.fastForward(DAY)
  const { rows } = await (await answer).json()
  const distances = rows.map(({ distance }: { distance: number }) => distance)
  expect(distances).toEqual(distances.toSorted((one: number, other: number) => one - other))
  await expect(cards(page).first()).toContainText(`${distances[0]}m`)
})
