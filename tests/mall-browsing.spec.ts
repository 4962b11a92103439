import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { steerPhone, swipe, tellPhone } from './phone'
import { addFault, callsTo, clearFaults, expect, holdCalls, listed, pressButton, setSwitch, test } from './sandbox'
import { button, heading, onTop, queryOf, tapTwice, toast } from './screen'

const AT = '/pagesMall/pages/product'
const HOME = `${AT}/index`
const GOODS = 'bizLifeMaterialSale/list?'

const front = (page: Page) => page.locator('.page-frame:visible').last()
const cards = (page: Page) => front(page).locator('.purchase-item')
const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true })
const box = (page: Page) => page.getByRole('searchbox')
const scroller = (page: Page) => front(page).locator('.page-scroller')
const scrollTo = (page: Page, top: number) => scroller(page).evaluate((one, offset) => one.scrollTo(0, offset), top)
const toEnd = (page: Page) => scrollTo(page, 100_000)
const pullDown = (page: Page) => swipe(page, [195, 400], 200)
const closePopup = async (page: Page) => {
  await page.getByRole('dialog').getByRole('button', { name: '關閉' }).click()
  await expect(page.locator('.qv-popup')).toHaveCount(0)
}

/** A field of each further call for goods. */
function watchGoods(page: Page) {
  const calls = callsTo(page, /bizLifeMaterialSale\/list\?/)
  return (field: string) => calls.map((call) => new URL(call).searchParams.get(field))
}

async function openHome(page: Page, query = '') {
  await page.goto('about:blank')
  await page.goto(`/#${HOME}${query}`)
  await closePopup(page)
}

test.beforeEach(({ page }) => steerPhone(page, { language: 'zh-Hant', permissions: { notification: 'authorized' } }))

test('all goods come, each once, although a page and a pull-down fail', async ({ page }) => {
  const asked = watchGoods(page)
  await openHome(page)
  await expect(cards(page)).toHaveCount(10)
  await expect(cards(page).first()).toHaveText(/杏仁餅禮盒MOP68\s*已售 1.3万\+/)

  await addFault(page, { path: 'bizLifeMaterialSale/list', kind: 'reply', times: 1 })
  await toEnd(page)
  await expect(toast(page)).toContainText('系統繁忙')
  await scrollTo(page, 300)
  await expect(button(page, '回到頂部')).toHaveCount(0)
  for (const count of [20, 30, 32]) {
    await toEnd(page)
    await expect(cards(page)).toHaveCount(count)
  }
  await toEnd(page)
  await expect(page.getByText('沒有更多了')).toBeInViewport()
  expect(new Set(await cards(page).evaluateAll((all) => all.map(({ id }) => id))).size).toBe(32)
  await button(page, '回到頂部').click()
  await expect.poll(() => scroller(page).evaluate(({ scrollTop }) => scrollTop)).toBe(0)
  expect(asked('pageNum')).toEqual(['1', '2', '2', '3', '4'])

  await addFault(page, { path: 'bizLifeMaterialSale/list', kind: 'status', times: 1 })
  await pullDown(page)
  await expect.poll(() => asked('pageNum').length).toBe(6)
  await expect(page.locator('.pull-indicator')).toHaveCount(0)
  await expect(cards(page)).toHaveCount(32)

  // A successful answer without rows doesn't empty the list either.
  await page.route(/bizLifeMaterialSale\/list\?/, (route) => route.fulfill({ json: { code: 1002 } }), { times: 1 })
  await pullDown(page)
  await expect.poll(() => asked('pageNum').length).toBe(7)
  await expect(page.locator('.pull-indicator')).toHaveCount(0)
  await expect(cards(page)).toHaveCount(32)
})

test('tabs, pills and the panel choose a category, and the last choice counts', async ({ page }) => {
  await openHome(page)
  await expect(cards(page)).toHaveCount(10)
  const asked = watchGoods(page)

  await scrollTo(page, 500)
  await tab(page, '手信美食').click()
  await expect(cards(page).first()).toBeInViewport({ ratio: 1 })
  await tab(page, '糕餅').click()
  await expect(cards(page)).toHaveCount(5)
  await tab(page, '全部').last().click()
  await tab(page, '全部').first().click()
  await expect(tab(page, '糕餅')).toHaveCount(0)
  await expect(cards(page)).toHaveCount(10)
  expect(asked('typeId')).toEqual(['1-3-12', '1-3-12-34', '1-3-12', ''])

  const release = await holdCalls(page, 'typeId=1-3-12')
  await tab(page, '手信美食').click()
  await expect(cards(page)).toHaveCount(0)
  await tab(page, '零食').click()
  await tab(page, '茶酒咖啡').click()
  await expect(cards(page)).toHaveCount(4)
  const late = page.waitForResponse(/typeId=1-3-12-35/)
  release()
  await late

  const panel = page.getByRole('dialog', { name: '所有分類' })
  await button(page, '所有分類').click()
  await expect(panel.getByRole('button', { pressed: true })).toHaveText('茶酒咖啡')
  await expect(cards(page)).toHaveText([/咖啡/, /普洱/, /茉莉/, /砵酒/])
  await swipe(page, [195, 600], 200)
  await swipe(page, [195, 400], -200)
  await swipe(page, [195, 800], -200)
  expect(await scroller(page).evaluate(({ scrollTop }) => scrollTop)).toBe(0)
  await tellPhone(page, { back: true })
  await expect(panel).toHaveCount(0)
  expect(asked('typeId')).toHaveLength(7)
  await pullDown(page)
  await expect.poll(() => asked('typeId').slice(7)).toEqual(['1-3-13'])

  await button(page, '所有分類').click()
  await panel.getByRole('button', { name: '鮮花' }).click()
  await expect(page.getByText('暫無商品')).toBeVisible()
  await expect(panel).toHaveCount(0)
  await expect(tab(page, '鮮花')).toBeInViewport()
})

test('opened for one category, the home waits for the categories and shows no other', async ({ page }) => {
  const asked = watchGoods(page)
  await addFault(page, { path: 'goodsTypeSelect', kind: 'reply', times: 1 })
  await openHome(page, '?typeId=12')
  expect(asked('typeId')).toEqual([])
  await button(page, '重試').click()
  await expect(page.getByRole('tab')).toHaveText(['全部', '糕餅', '零食', '醬料罐頭'])
  await expect(cards(page)).toHaveCount(10)

  await openHome(page, '?typeId=12-34')
  await expect(cards(page)).toHaveCount(5)
  await expect(page.getByRole('tab')).toHaveCount(0)

  await openHome(page, '?typeId=77')
  await expect(cards(page)).toHaveCount(10)
  await expect(page.getByRole('tab')).toHaveCount(0)
  expect(asked('typeId')).toEqual(['1-3-12', '1-3-12-34', ''])
})

test('the goods stand without keywords, adverts and categories, which come later', async ({ page }) => {
  await setSwitch(page, 'search.keywords', 'none')
  for (const path of ['getSearchKeyList', 'advert/list', 'goodsTypeSelect'])
    await addFault(page, { path, kind: 'status' })
  await page.goto(`/#${HOME}`)
  await expect(cards(page)).toHaveCount(10)
  await expect(toast(page)).toBeVisible()
  await expect(page.getByRole('tab')).toHaveCount(0)
  await button(page, '搜索 輸入商品名搜索').click()
  await onTop(page, `${AT}/search`)
  expect(queryOf(page)).toEqual({})

  await clearFaults(page)
  const late = ['advert/list', 'goodsTypeSelect'].map((path) => page.waitForResponse(new RegExp(path)))
  await page.goBack()
  for (const answer of late) await (await answer).finished()
  await pullDown(page)
  await closePopup(page)
  await expect(tab(page, '手信美食')).toBeVisible()
  await button(page, '搜索 請輸入搜索關鍵詞').click()
  await onTop(page, `${AT}/search`)
  expect(queryOf(page).keyId).toBe('999')
  await box(page).press('Enter')
  await onTop(page, `${AT}/list`)
  await expect(cards(page)).toHaveCount(10)
  expect(await listed(page, 'search.counted')).toEqual([])
})

test('one retry brings the goods and their categories', async ({ page }) => {
  for (const path of ['bizLifeMaterialSale/list', 'goodsTypeSelect']) await addFault(page, { path, kind: 'status' })
  const categories = page.waitForResponse(/goodsTypeSelect/)
  await page.goto(`/#${AT}/list`)
  await categories
  await expect(button(page, '重試')).toBeVisible()
  await clearFaults(page)
  await button(page, '重試').click()
  await expect(cards(page)).toHaveCount(10)
  await expect(tab(page, '手信美食')).toBeVisible()
})

test('the ticker’s word, a hot word and a typed one are searched; the deals share the history', async ({ page }) => {
  await signIn(page)
  await openHome(page)
  const asked = watchGoods(page)
  const search = async () => {
    await page.locator('.keyword-ticker').click()
    await onTop(page, `${AT}/search`)
  }
  const backHome = async () => {
    await page.goBack()
    await onTop(page, HOME)
  }

  await search()
  const word = queryOf(page).keyword!
  await expect(box(page)).toHaveAttribute('placeholder', word)
  await box(page).press('Enter')
  await expect(cards(page).first()).toContainText(word)
  await backHome()

  await search()
  await tapTwice(button(page, '橄欖'))
  await expect(cards(page)).toHaveCount(3)
  await backHome()

  await search()
  await box(page).fill('茶')
  await expect(page.locator('.search-suggestions b')).toHaveText(['茶', '茶', '茶'])
  await box(page).fill('A&B 50%')
  await button(page, '查找全部相關結果').click()
  await expect(front(page).getByText('暫無商品')).toBeVisible()
  await page.reload()
  await expect(box(page)).toHaveValue('A&B 50%')
  await expect.poll(() => asked('saleName')).toEqual([word, '橄欖', 'A&B 50%', 'A&B 50%'])
  expect(await listed(page, 'search.counted')).toEqual([`${word} × 1`, '橄欖 × 1'])

  await page.goto('/#/pages/life/purchase/search')
  await expect(page.getByRole('region', { name: '歷史搜索' }).getByRole('listitem')).toHaveText(['A&B 50%', word])
})

test('the list pages on with what was searched, and keeps its category for another word', async ({ page }) => {
  await signIn(page)
  const asked = watchGoods(page)
  await page.goto(`/#${AT}/list`)
  await expect(cards(page)).toHaveCount(10)

  await box(page).fill('咖')
  await expect(button(page, /^掛耳\s*咖\s*啡十包$/)).toBeVisible()
  await expect(cards(page).first()).toBeHidden()
  await box(page).blur()
  await expect(cards(page).first()).toBeVisible()
  await toEnd(page)
  await expect(cards(page)).toHaveCount(20)
  expect(asked('saleName')).toEqual(['', ''])

  const release = await holdCalls(page, GOODS)
  await box(page).fill('花')
  await box(page).press('Enter')
  await expect(cards(page)).toHaveCount(0)
  release()
  await expect(cards(page)).toHaveCount(6)
  await expect(cards(page).first()).toBeInViewport({ ratio: 1 })
  await tab(page, '茶酒咖啡').click()
  await expect(cards(page)).toHaveText([/茉莉花茶/])

  await box(page).fill('茶')
  await box(page).press('Enter')
  await expect(cards(page)).toHaveText([/普洱/, /茉莉/])
  await button(page, '清除').click()
  await button(page, '花').click()
  await expect(cards(page)).toHaveText([/茉莉花茶/])

  await page.goto('about:blank')
  await page.goto(`/#${AT}/list?keyword=%20茶%20`)
  await expect(cards(page)).toHaveCount(3)
  expect(asked('saleName').at(-1)).toBe('茶')
})

test('a passenger’s cart is counted at each show, cards in sight are reported, and the orders open', async ({
  page,
}) => {
  let lines = 99
  await page.route(/CartGoods\/count/, (route) => route.fulfill({ json: { code: 200, data: lines } }))
  await signIn(page)
  await page.goto('/#/pages/order/index')
  await expect(page.getByRole('tab').first()).toBeVisible()
  await page.evaluate((path) => (location.hash = path), HOME)
  await closePopup(page)
  await expect(page.locator('.mall-cart')).toHaveText('99')
  await expect.poll(() => listed(page, 'search.seen')).toContain('MATERIAL_SALE 401,402,403,404')

  // Most of the first two cards lies under the tabs.
  await scrollTo(page, 330)
  await expect.poll(async () => (await listed(page, 'search.seen'))[0]).toMatch(/^MATERIAL_SALE 403,404,/)

  lines = 120
  await button(page, '購物車 99').click()
  await onTop(page, `${AT}/shopCart`)
  await page.goBack()
  await expect(page.locator('.mall-cart')).toHaveText('99+')

  await button(page, '訂單').click()
  await onTop(page, '/pages/order/index')
  await expect(page.getByRole('tab', { name: '商城', selected: true })).toBeVisible()
})

test('a stranger comes from the home tab; nothing is counted or reported, and the adverts lead to goods', async ({
  page,
}) => {
  const personal = callsTo(page, /CartGoods\/count|anchorPointSave/)
  await page.clock.install()
  await page.goto('/#/pages/travel/index')
  await closePopup(page)
  await button(page, '商城').dispatchEvent('click')
  await onTop(page, HOME)
  await expect(cards(page)).toHaveCount(10)
  await page.clock.runFor(3000)
  expect(personal).toEqual([])

  await page
    .getByRole('dialog')
    .getByRole('button', { name: /美好生活/ })
    .click()
  await expect(heading(page, '澳門手信八味禮籃').last()).toBeVisible()
  await page.goBack()
  await closePopup(page)
  await front(page)
    .getByRole('button', { name: /美好生活/ })
    .first()
    .click()
  await onTop(page, `${AT}/list`)
  await expect(cards(page)).toHaveText([/花磚/, /花磚/])
  await cards(page).first().click()
  await expect(heading(page, '葡式花磚馬克杯').last()).toBeVisible()
})

test('a withdrawn product leads to its merchant, once that is known, or back into the mall', async ({ page }) => {
  const release = await holdCalls(page, 'selectInfoBySaleId')
  await page.goto(`/#${AT}/detailNone?productId=440`)
  await expect(page.getByText('當前商品已過期')).toBeVisible()
  await expect(button(page, '進店')).toBeDisabled()
  release()
  await button(page, '濠江茶室 進店').click()
  await expect(page.getByRole('tab', { name: '商城', selected: true })).toBeVisible()
  expect(queryOf(page)).toEqual({ id: '61', pType: 'shop' })
  await expect(cards(page).nth(3)).toContainText('MOP303.00 券後價')

  await page.goBack()
  await button(page, '去逛逛其它商品').click()
  await onTop(page, HOME)
  await expect(page.locator(`[data-path="${AT}/detailNone"]`)).toHaveCount(0)
})

test('a coupon, the personal tab’s banner and a notice lead into the mall', async ({ page }) => {
  await signIn(page)
  await page.goto('/#/pages/personal/coupon/index')
  await page.getByRole('article').filter({ hasText: '商城' }).getByRole('button', { name: '去使用' }).first().click()
  await onTop(page, HOME)

  await page.goto('about:blank')
  await page.goto('/#/pages/personal/index')
  await page.locator('.qv-banner .van-swipe-item button').nth(1).dispatchEvent('click')
  await expect(tab(page, '糕餅')).toBeVisible()

  await pressButton(page, 'mallOrder.paid')
  await page.goto('about:blank')
  await page.goto('/#/pages/message/index')
  await page.locator('.message-row').first().click()
  await page.locator('.notice-card').filter({ hasText: '商城' }).first().click()
  await expect(front(page)).toContainText('訂單編號')
  await onTop(page, '/pagesMall/pages/order/detail')
})
