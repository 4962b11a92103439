import type { Page } from '@playwright/test'
import { openTab } from './journeys/passenger'
import { signIn } from './passenger'
import { answerPhone, steerPhone, swipe, tellPhone } from './phone'
import { addFault, changeAnswer, clearFaults, expect, holdCalls, listed, pass, setSwitch, test } from './sandbox'
import { button, heading, onTop, queryOf, settledBox, tapTwice, toast } from './screen'

const TAB = '/pages/life/purchase/index'
const SEARCH = '/pages/life/purchase/search'
const RESULTS = '/pages/life/purchase/list'
const BOOTH = '/pages/life/purchase/boothList'

const front = (page: Page) => page.locator('.page-frame:visible').last()
const cards = (page: Page) => front(page).locator('.purchase-item')
const tab = (page: Page, name: string | RegExp) => page.getByRole('tab', { name })
const box = (page: Page) => page.getByRole('searchbox')
const booths = (page: Page) => page.locator('.purchase-booth button')
const scrollTo = (page: Page, top: number) =>
  front(page)
    .locator('.page-scroller')
    .evaluate((scroller, offset) => scroller.scrollTo(0, offset), top)
const toEnd = (page: Page) => scrollTo(page, 100_000)
const headerTop = async (page: Page) => Math.round((await front(page).locator('.sticky-header').boundingBox())!.y)

/** The queries, or the bodies, of all further calls to an address. */
function watchCalls(page: Page, path: string) {
  const sent: Record<string, string>[] = []
  page.on('request', (request) => {
    const { pathname, searchParams } = new URL(request.url())
    if (pathname.includes(path)) sent.push(request.postDataJSON() ?? Object.fromEntries(searchParams))
  })
  return sent
}

async function openMarket(page: Page, path = TAB) {
  await page.goto('about:blank')
  await page.goto(`/#${path}`)
  await page.getByRole('dialog').getByRole('button', { name: '關閉' }).click()
  await expect(cards(page)).toHaveCount(10)
  await expect(page.locator('.qv-popup')).toHaveCount(0)
}

test.beforeEach(({ page }) => steerPhone(page, { language: 'zh-Hant' }))

for (const language of ['zh-Hant', 'en'] as const)
  test(`a tile keeps a long price and its button whole in ${language}`, async ({ page }) => {
    await steerPhone(page, { language })
    await page.route(/groupSaleList/, async (route) => {
      const answer = await (await route.fetch()).json()
      const rows = answer.rows.map((row: object, place: number) => ({
        ...row,
        salePrice: '12888.50',
        isBeginPrice: place % 2,
      }))
      await route.fulfill({ json: { ...answer, rows } })
    })
    await page.goto(`/#${RESULTS}`)
    await page.locator('.purchase-search button').last().click()
    await expect(cards(page).first()).toHaveClass(/purchase-portrait/)
    await expect(cards(page).first()).toContainText('12888.50')
    const clipped = await page.locator('.deal-price').evaluateAll((pills) =>
      pills
        .filter((pill) => {
          const frame = pill.getBoundingClientRect()
          return [...pill.querySelectorAll('b, small, .deal-button, .deal-button span')].some((part) => {
            const { top, right, bottom } = part.getBoundingClientRect()
            return top < frame.top - 1 || right > frame.right + 1 || bottom > frame.bottom + 1
          })
        })
        .map((pill) => pill.textContent),
    )
    expect(clipped).toEqual([])
  })

test('the tab lists all 25 deals although a page fails, and sorts and filters them under its red bar', async ({
  page,
}) => {
  const asked = watchCalls(page, 'groupSaleList')
  await openMarket(page)
  const bar = page.locator('.market-bar')
  await expect(bar).toHaveCSS('background-color', 'rgba(0, 0, 0, 0)')
  await expect(cards(page).first()).toContainText('4.2km已售 2384')

  await addFault(page, { path: 'groupSaleList', kind: 'reply', times: 1 })
  await toEnd(page)
  await expect(toast(page)).toContainText('系統繁忙')
  await expect(bar).toHaveCSS('background-color', 'rgb(255, 70, 65)')
  await button(page, '加載更多').click()
  await expect(cards(page)).toHaveCount(20)
  await toEnd(page)
  await expect(cards(page)).toHaveCount(25)
  await toEnd(page)
  await expect(page.getByText('沒有更多了')).toBeInViewport()
  expect(await headerTop(page)).toBe(50)
  await button(page, '回到頂部').click()
  await expect(bar).toHaveCSS('background-color', 'rgba(0, 0, 0, 0)')
  expect(asked.map(({ pageNum }) => pageNum)).toEqual(['1', '2', '2', '3'])

  // A pull-down that fails ends, and the rows stay.
  await addFault(page, { path: 'groupSaleList', kind: 'status', times: 1 })
  await swipe(page, [195, 200], 200)
  await expect.poll(() => asked.length).toBe(5)
  await expect(page.locator('.pull-indicator')).toHaveCount(0)
  await expect(cards(page)).toHaveCount(25)

  await tab(page, '酒店').click()
  await expect(cards(page)).toHaveCount(3)
  await button(page, '智能排序').click()
  await expect.poll(() => headerTop(page)).toBe(50)
  await tellPhone(page, { back: true })
  await expect(button(page, '高價優先')).toHaveCount(0)
  await button(page, '智能排序').click()
  await button(page, '高價優先').click()
  await expect(cards(page)).toHaveText([/親子酒店/, /水療/, /自助晚餐/])
  await button(page, '以格子顯示').click()
  await expect(cards(page).first()).toHaveClass(/purchase-portrait/)
  expect(asked.slice(6)).toMatchObject([{ typeId: '1-6', orderType: '5', pageNum: '1' }])

  await tab(page, '演出').click()
  await expect(page.getByText('暫無商品')).toBeVisible()
  await expect(page.locator('.qv-load-more')).toHaveCount(0)
})

test('flash sales: the old market’s rows go at once, and a late answer stays out', async ({ page }) => {
  await openMarket(page)
  const release = await holdCalls(page, 'flashSaleList')
  await tab(page, '限時搶購').click()
  await expect(cards(page)).toHaveCount(0)
  await expect(page.getByRole('tab', { selected: true }).getByRole('timer')).toHaveText(/^0[12]:\d\d:\d\d$/)
  release()
  await expect(cards(page)).toHaveCount(6)

  // The passenger can choose again while the position is still sought.
  await steerPhone(page, { positionDelay: 60_000 })
  const late = page.waitForResponse(/flashId=71/)
  await tab(page, /已結束/).click()
  await steerPhone(page, { positionDelay: 0 })
  await tab(page, /即將開始/).click()
  await late
  await expect(cards(page)).toHaveText(Array(4).fill(/即將開搶/))
  await cards(page).first().click()
  await onTop(page, '/pages/life/purchase/detail')
  expect(queryOf(page)).toEqual({ id: '108', marketType: 'flash', flashId: '73' })
})

test('a flash sale begins while its list and its deal are open', async ({ page }) => {
  let hasBegun = false
  await page.clock.install()
  await changeAnswer<{ boothStatus: number }[]>(page, 'getSessionList', (sessions) =>
    sessions.forEach((session, place) => hasBegun && (session.boothStatus = place < 2 ? 2 : 1)),
  )
  await changeAnswer<{ flash: object }>(page, 'bizLifeFlash/getInfo', (data) => {
    if (hasBegun) data.flash = { boothStatus: 1 }
  })
  await openMarket(page)
  await tab(page, '限時搶購').click()
  await tab(page, /即將開始/).click()
  await expect(cards(page)).toHaveText(Array(4).fill(/即將開搶/))
  await cards(page).first().click()
  const buy = front(page).locator('.qv-foot-bar .buy-button')
  await expect(buy).toHaveText('即將開搶')

  hasBegun = true
  await pass(page, 2 * 60 * 60_000)
  await expect(buy).toBeEnabled()
  await page.goBack()
  await expect(page.getByRole('tab', { selected: true }).getByRole('timer')).toBeVisible()
  await expect(cards(page).first()).not.toContainText('即將開搶')
})

test('each visit is logged, and the cards below the header are reported as seen', async ({ page }) => {
  await signIn(page)
  const logs = watchCalls(page, 'customerLog/add')
  await addFault(page, { path: 'unread/count', kind: 'reply', reply: { code: 200, data: { totalNum: 2 } } })
  await openMarket(page)
  await expect(page.locator('.tab-dot')).toBeVisible()
  // More than half of the first card lies under the header.
  const { y, height } = (await cards(page).first().boundingBox())!
  const header = (await page.locator('.sticky-header').boundingBox())!
  await scrollTo(page, y - 50 - header.height + height * 0.6)
  await expect.poll(async () => (await listed(page, 'search.seen'))[0]).toMatch(/^GROUP_SALE 101,102,103(,104)?$/)
  await tab(page, '限時搶購').click()
  await expect.poll(async () => (await listed(page, 'search.seen'))[0]).toMatch(/^FLASH_SALE 100,104/)

  await cards(page).first().click()
  await onTop(page, '/pages/life/purchase/detail')
  await page.goBack()
  await expect.poll(() => logs.map(({ pageType }) => pageType)).toEqual(['04', '04'])
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('the deals stand without keywords, sessions, booths and adverts', async ({ page }) => {
  for (const path of ['getSearchKeyList', 'getSessionList', 'getBoothList', 'advert/list', 'goodsTypeSelect'])
    await addFault(page, { path, kind: 'status' })
  await setSwitch(page, 'deal.sold', 'rounded')
  await page.goto(`/#${TAB}`)
  await expect(cards(page).first()).toContainText('已售 2000+')
  await expect(page.getByRole('tab')).toHaveText(['特價團購'])

  await expect(button(page, '搜索 請輸入搜索關鍵詞')).toBeVisible()
  await page.getByText('搜索', { exact: true }).click()
  await onTop(page, SEARCH)
  expect(queryOf(page).keyId).toBe('999')
  await box(page).press('Enter')
  await onTop(page, RESULTS)
  await expect(cards(page)).toHaveCount(10)
  await box(page).click()
  await expect(page.locator('.search-panel')).toHaveText('')
  expect(await listed(page, 'search.counted')).toEqual([])

  await clearFaults(page)
  await page.goBack()
  await expect(tab(page, '限時搶購')).toBeVisible()
})

test('a keyword without words and a suggestion without a name are left out', async ({ page }) => {
  const answer = (path: string, data: unknown[]) => addFault(page, { path, kind: 'reply', reply: { code: 200, data } })
  await answer('getSearchKeyList', [
    { id: 1, searchKeyZhHant: null },
    { id: 2, searchKeyZhHant: '蛋糕' },
  ])
  await answer('listSaleNameByKeyword', [null, '芝士蛋糕'])
  await page.goto(`/#${SEARCH}`)
  await expect(page.getByRole('region', { name: '熱門搜索' }).getByRole('listitem')).toHaveText(['蛋糕'])
  await box(page).fill('蛋糕 ')
  await expect(page.locator('.search-suggestions b')).toHaveText(['蛋糕'])
})

test('the partner’s page takes the tab when the configuration comes late, and is logged as Lunet’s', async ({
  page,
}) => {
  await signIn(page)
  await setSwitch(page, 'deal.tab', 'the partner’s page')
  const release = await holdCalls(page, 'getConfig')
  await openMarket(page)
  release()
  await expect(page.frameLocator('iframe').getByRole('heading', { name: 'Noodles by the harbour' })).toBeVisible()
  await expect(page.locator('iframe')).toHaveAttribute('src', /\/deals\?channelId=quvano.*uPhone=\d+/)
  await expect(cards(page)).toHaveCount(0)

  const logs = watchCalls(page, 'customerLog/add')
  await tellPhone(page, { background: true })
  await tellPhone(page, { foreground: true })
  await expect.poll(() => logs.map(({ pageType }) => pageType)).toEqual(['07'])
})

test('the partner’s page is opened anew, without the passenger who has signed out', async ({ page }) => {
  await signIn(page)
  await setSwitch(page, 'deal.tab', 'the partner’s page')
  await page.goto(`/#${TAB}`)
  await expect(page.locator('iframe')).toHaveAttribute('src', /uPhone=\d+/)

  await openTab(page, '我的')
  await button(page, '設置').click()
  await button(page, '退出登錄').click()
  await button(page, '確認').click()
  await onTop(page, '/pages/login/index')
  await page.goBack()
  await openTab(page, 'Lunet團購')
  await expect(page.locator('iframe')).toHaveAttribute('src', /userId=&uPCode=&uPhone=&/)
})

test('the page to which coupons lead has group sales only, a floating advert and a way back', async ({ page }) => {
  await openMarket(page, '/pages/life/business/purchase')
  await expect(tab(page, '美食')).toBeVisible()
  await expect(tab(page, /團購|搶購/)).toHaveCount(0)
  await expect(page.locator('.advert-float')).toBeVisible()
  await scrollTo(page, 700)
  await expect.poll(() => headerTop(page)).toBe(88)
  await button(page, '返回').click()
  await onTop(page, '/pages/travel/index')
})

test('which searches are counted, and which are remembered', async ({ page }) => {
  await openMarket(page)
  const history = page.getByRole('region', { name: '歷史搜索' }).getByRole('listitem')
  async function openSearch() {
    await onTop(page, RESULTS)
    await expect(cards(page).first()).toBeVisible()
    await page.goBack()
    await button(page, /^搜索 /).click()
    await expect(box(page)).toBeFocused()
  }

  await tapTwice(button(page, '咖啡'))
  await openSearch()
  const preset = queryOf(page).keyword!
  await expect(box(page)).toHaveAttribute('placeholder', preset)
  await tapTwice(button(page, '搜索'))
  await openSearch()
  await button(page, '海鮮').click()
  await openSearch()
  await box(page).fill('雲吞')
  await expect(page.locator('.search-suggestions b')).toHaveText(['雲吞', '雲吞'])
  await button(page, /^鮮蝦/).click()
  await openSearch()
  await button(page, preset).click()
  await openSearch()

  await expect(history).toHaveText(['鮮蝦雲吞麵兩碗', preset])
  expect(await listed(page, 'search.counted')).toEqual([`${preset} × 1`, '咖啡 × 1', '海鮮 × 1'])
  await button(page, '刪除').click()
  await expect(heading(page, '歷史搜索')).toHaveCount(0)
})

test('the result list keeps to the keyword that was searched', async ({ page }) => {
  const asked = watchCalls(page, 'groupSaleList')
  await page.goto(`/#${SEARCH}`)
  await box(page).fill('A&B 50%')
  await button(page, '查找全部相關結果').click()
  await expect(page.getByText('暫無商品')).toBeVisible()
  await expect(box(page)).toHaveValue('A&B 50%')
  expect(asked.at(-1)!.saleName).toBe('A&B 50%')

  await button(page, '清除').click()
  await expect(button(page, 'A&B 50%')).toBeVisible()
  await expect(page.getByText('暫無商品')).toBeHidden()
  await box(page).press('Enter')
  await expect(cards(page)).toHaveCount(10)

  await box(page).fill('咖啡')
  await expect(button(page, /^冷萃/)).toBeVisible()
  await box(page).blur()
  await expect(cards(page).first()).toBeVisible()
  await toEnd(page)
  await expect(cards(page)).toHaveCount(20)
  await button(page, '智能排序').click()
  await button(page, '低價優先').click()
  await expect(cards(page).first()).toContainText('熱帶水果冰沙')
  await expect(cards(page).first()).toBeInViewport()

  await box(page).click()
  await page.locator('.search-panel').getByRole('button', { name: /^冷萃/ }).click({ delay: 400 })
  await expect(cards(page)).toHaveCount(1)
  await page.reload()
  await expect(cards(page)).toHaveText([/冷萃咖啡月票/])
})

test('a strip of five booths goes to its end, rests and returns; one that fits stands still', async ({ page }) => {
  await setSwitch(page, 'deal.booths', 'a small strip')
  await openMarket(page)
  await expect(booths(page)).toHaveCount(5)
  const strip = page.locator('.booth-strip > div')
  const shifts = await strip.evaluate((row) => {
    const animation = row.getAnimations()[0]!
    return [1425, 2850, 4850, 6275, 7700, 9700, 12_550].map((time) => {
      animation.currentTime = time
      return Math.round(Math.abs(new DOMMatrix(getComputedStyle(row).transform).e))
    })
  })
  // 570 rpx are 296 px here.
  expect(shifts).toEqual([146, 292, 292, 146, 0, 0, 292])

  const data = [1, 2].map((id) => ({ id, boothLogoFileIdUrl: ['/sandbox/booths/31/logo.svg'] }))
  await addFault(page, { path: 'getBoothList', kind: 'reply', reply: { code: 200, data } })
  await openMarket(page)
  await expect(booths(page)).toHaveCount(2)
  expect(await strip.evaluate((row) => row.getAnimations().length)).toBe(0)
})

test('with motion switched off a dragged mouse scrolls the strip of booths', async ({ page }) => {
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await setSwitch(page, 'deal.booths', 'a small strip')
  await openMarket(page)
  await expect(booths(page).last()).not.toBeInViewport()
  const { x, y } = await settledBox(booths(page).first())
  await page.mouse.move(x + 340, y + 20)
  await page.mouse.down()
  await page.mouse.move(x + 10, y + 25, { steps: 5 })
  await page.mouse.up()
  await expect(booths(page).last()).toBeInViewport({ ratio: 0.9 })
  await onTop(page, TAB)
})

test('booths lead to a web page and to other apps', async ({ page }) => {
  await signIn(page)
  await setSwitch(page, 'deal.booths', 'four tiles')
  await openMarket(page)
  const tile = (place: number) => page.locator('.purchase-booth-grid > div').nth(place).getByRole('button')
  const phone = page.locator('stand-in-phone dialog')

  await tile(2).click()
  await expect(phone).toContainText('微信')
  await answerPhone(page, 'back')
  await tile(3).click()
  await expect(phone).toContainText('https://cinemaclub.example/download')
  await answerPhone(page, 'back')

  await addFault(page, { path: 'getBoothDetail', kind: 'reply', times: 1 })
  await tile(1).click()
  await expect(toast(page)).toContainText('系統繁忙')
  await onTop(page, TAB)
  await tile(1).click()
  await onTop(page, '/pages/webview/webview')
  expect(queryOf(page).url).toBe('/prod-api/app/life/guide')
  await expect(page.locator('iframe')).toHaveAttribute('src', /guide\?.*Authorization=/)
  await page.goBack()

  await steerPhone(page, { os: 'ios' })
  await openMarket(page)
  await tile(3).click()
  await expect(toast(page)).toContainText('未找到“戲院會員”，请下载安装')

  await changeAnswer<{ redirectType: number }[]>(page, 'getBoothList', (rows) =>
    rows.forEach((row) => (row.redirectType = 4)),
  )
  await openMarket(page)
  await tile(1).click()
  await expect(toast(page)).toHaveText('此版本暫時無法打開該頁面')
})

test('a booth’s deals come page by page, are reported as seen, and can be shared', async ({ page }) => {
  await signIn(page)
  await setSwitch(page, 'deal.booths', 'a large strip')
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await openMarket(page)
  await booths(page).first().click()
  await onTop(page, BOOTH)
  await expect(heading(page, '甜品嘉年華')).toBeVisible()
  await expect.poll(async () => (await listed(page, 'search.seen'))[0]).toMatch(/^BOOTH_SALE 100,101/)

  await button(page, '智能排序').click()
  await expect(front(page).locator('.qv-banner')).not.toBeInViewport()
  await page.mouse.click(195, 800)
  await toEnd(page)
  await expect(cards(page)).toHaveCount(12)

  await button(page, '分享').click()
  await button(page, '微信好友').click()
  const phone = page.locator('stand-in-phone dialog')
  await expect(phone).toContainText('葡撻、蛋糕、咖啡一律特價')
  await expect(phone).toContainText('/pagesPublic/pages/life/purchase/boothList?boothId=21&shareType=boothDetails')
  await answerPhone(page, 'cancel')

  await cards(page).last().click()
  await onTop(page, '/pages/life/purchase/detail')
  expect(queryOf(page)).toEqual({ id: '124', marketType: 'booth' })
})
