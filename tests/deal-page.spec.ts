import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import type { SaleDetail } from '../src/common/api/deals'
import { signIn, signInBySms } from './passenger'
import { steerPhone, tellPhone } from './phone'
import { MORNING, addFault, changeAnswer, clearFaults, expect, holdCalls, pass, setClock, test } from './sandbox'
import { button, heading, onTop, queryOf, tapTwice, toast } from './screen'

const MINUTE = 60_000
const AT = '/pages/life/purchase'
const dealAddress = (id: number, rest = 'marketType=group') => `${AT}/detail?id=${id}&${rest}`
const openDeal = (page: Page, id: number, rest?: string) => page.goto(`/#${dealAddress(id, rest)}`)
const openOver = (page: Page, address: string) => page.evaluate((hash) => void (location.hash = hash), address)

const top = (page: Page) => page.locator('.page-frame:visible').last()
const buy = (page: Page) => top(page).locator('.qv-foot-bar .buy-button')
const sheet = (page: Page) => page.getByRole('dialog', { name: '請選擇使用日期' })
const inSheet = (page: Page, name: string | RegExp) => sheet(page).getByRole('button', { name })
const openDays = (page: Page) => sheet(page).locator('.calendar-day:enabled')
const scrollTo = (page: Page, offset: number) =>
  top(page)
    .locator('.page-scroller')
    .evaluate((scroller, to) => void (scroller.scrollTop = to), offset)
const dateIn = (days: number) => MORNING.add(days, 'day')

/** The cell of a day, whatever its month. */
async function dayIn(page: Page, days: number) {
  const date = dateIn(days)
  const month = sheet(page).getByText(/^\d{4}年\d+月$/)
  const [year, shown] = (await month.innerText()).match(/\d+/g)!.map(Number)
  const ahead = (date.year() - year!) * 12 + date.month() + 1 - shown!
  if (ahead) await inSheet(page, ahead > 0 ? '下個月' : '上個月').click()
  await expect(month).toHaveText(date.format('YYYY年M月'))
  return sheet(page)
    .locator('.calendar-day')
    .nth(date.date() - 1)
}

async function chooseStore(page: Page, name: string) {
  await inSheet(page, /使用門店/).click()
  await button(page, name).click()
}

test('a voucher: coupons, notes, stores, sharing, and one way to the order', async ({ page }) => {
  await steerPhone(page, { permissions: { location: 'authorized' } })
  await signIn(page)
  await openDeal(page, 100)
  await expect(top(page)).toContainText(/氹仔官也街 21 號\s*\| 距您[\d.]+(公里|米)/)

  await button(page, /滿160減20/).click()
  const coupons = page.getByRole('dialog', { name: '精選好券' })
  const claims = coupons.getByRole('button', { name: '立即領' })
  await expect(claims).toHaveCount(1)
  await claims.click()
  await expect(page.locator('.toast:not(:has(svg))')).toHaveText('领取成功')
  await expect(claims).toHaveCount(0)
  await coupons.getByRole('button', { name: '關閉' }).click()

  await page.getByRole('button', { name: '消費須知' }).click()
  await expect(page.getByRole('dialog', { name: '消費須知' })).toContainText('不設找贖')
  await tellPhone(page, { back: true })
  await expect(page.getByRole('dialog')).toHaveCount(0)

  await button(page, '分享').click()
  await expect(page.getByRole('button', { name: /複製/ })).toBeVisible()
  await tellPhone(page, { back: true })
  await expect(page.getByRole('button', { name: /複製/ })).toBeHidden()

  await button(page, '查看適用門店').click()
  await page.getByRole('button', { name: /新馬路店.*\d+m/ }).click()
  await onTop(page, `${AT}/storeDetail`)
  expect(queryOf(page)).toEqual({ storeId: '52' })
  await expect(top(page)).toContainText(/距您 \d+米/)
  await button(page, '導航').click()
  await button(page, '取消').click()

  // The page of a second deal lies over the first. Neither changes the other.
  await page.getByRole('button', { name: /六吋生日蛋糕/ }).click()
  await expect(button(page, '朱古力')).toHaveAttribute('aria-pressed', 'true')
  await scrollTo(page, 600)
  await expect(page.locator('.floating-video:visible')).toHaveCount(0)
  await button(page, /售罄\s*芒果忌廉/).click()
  await expect(buy(page)).toHaveText('售罄')
  for (const below of ['storeDetail', 'storeList', 'detail']) {
    await button(page, '返回').click()
    await onTop(page, `${AT}/${below}`)
  }

  await expect(buy(page)).toHaveText('領券購買')
  await tapTwice(buy(page))
  await onTop(page, `${AT}/submitOrder`)
  await expect(top(page)).toContainText('每人每日限購 3 份')
  await expect(page.locator(`[data-path="${AT}/submitOrder"]`)).toHaveCount(1)
})

test('the month is fetched for the sheet, which keeps its room and outlasts a lost file', async ({ page }) => {
  const month = /\/qv-calendar-[^/]*\.js$/
  const asked: string[] = []
  await page.route(month, (route) => (asked.push(route.request().url()), route.abort()))
  await signIn(page)
  await openDeal(page, 102)
  await expect(top(page).locator('.deal-days')).toBeVisible()
  expect(asked).toEqual([])

  await buy(page).click()
  await inSheet(page, '成人一位').click()
  const days = sheet(page).locator('.use-time-days')
  await expect(days.locator('.spinner')).toBeVisible()
  await expect.poll(() => asked.length).toBeGreaterThan(0)
  const { height } = (await days.boundingBox())!

  await page.unroute(month)
  await expect(openDays(page).first()).toBeVisible({ timeout: 20_000 })
  await expect(days.locator('.spinner')).toHaveCount(0)
  expect((await days.boundingBox())!.height).toBeCloseTo(height, 0)
})

test('a deal that opens on holidays is bought without the list of holidays', async ({ page }) => {
  await signIn(page)
  await addFault(page, { path: 'holiday/list', kind: 'reply' })
  await openDeal(page, 118)
  await buy(page).click()
  await expect(openDays(page).first()).toBeVisible()
})

test('only days of the package and store that the sheet names can be bought', async ({ page }) => {
  await signIn(page)
  await openDeal(page, 102)
  await buy(page).click()
  const finish = sheet(page).locator('.buy-button')
  await finish.click()
  await expect(toast(page)).toHaveText('請選擇套餐')
  await inSheet(page, '成人一位').click()
  await finish.click()
  await expect(toast(page)).toHaveText('請選擇使用日期')

  // A closed day, a full one, and one with a price of its own.
  await expect(openDays(page).first()).toBeVisible()
  await expect(await dayIn(page, 4)).toBeDisabled()
  await expect(await dayIn(page, 6)).toBeDisabled()
  await expect(await dayIn(page, 9)).toContainText('MOP498')
  await inSheet(page, '17:30-19:30').click()
  await (await dayIn(page, 3)).click()
  await expect(inSheet(page, '17:30-19:30')).toBeDisabled()
  await finish.click()
  await expect(toast(page)).toHaveText('請選擇使用時段')

  const release = await holdCalls(page, 'goodsId=1022&storeId=53')
  await inSheet(page, '兩大一小家庭套票').click()
  await expect(sheet(page).locator('.spinner')).toBeVisible()
  await expect(openDays(page)).toHaveCount(0)
  await addFault(page, { path: 'getGoodsStock', kind: 'status', status: 503 })
  await chooseStore(page, '海灣度假酒店（新口岸）')
  await expect(inSheet(page, '重試')).toBeVisible()
  await clearFaults(page)
  release()
  await inSheet(page, '重試').click()
  // This store has no family tickets.
  await expect(sheet(page).locator('[aria-busy=false]')).toBeVisible()
  await expect(inSheet(page, '重試')).toBeHidden()
  await expect(openDays(page)).toHaveCount(0)

  // The choice of the store was never confirmed.
  await inSheet(page, '關閉').click()
  await buy(page).click()
  await expect(inSheet(page, /使用門店/)).toContainText('路氹')
  await inSheet(page, '兩大一小家庭套票').click()
  await expect(openDays(page).first()).toBeVisible()
  // The closed day belongs to the other package.
  await (await dayIn(page, 4)).click()
  await inSheet(page, '20:00-22:00').click()
  const price = [5, 6, 0].includes(dateIn(4).day()) ? 988 : 888
  await expect(sheet(page).locator('footer')).toContainText(`MOP${price}`)
  await finish.click()
  await onTop(page, `${AT}/submitOrder`)
  for (const fact of ['兩大一小家庭套票', '（路氹）', dateIn(4).format('YYYY-MM-DD'), '20:00-22:00', `MOP ${price}`])
    await expect(top(page)).toContainText(fact)
})

test('a slot of today that is over can’t be bought', async ({ page }) => {
  await page.clock.install()
  await addFault(page, { path: 'oliday', kind: 'reply', reply: { code: 200, data: [] } })
  await changeAnswer<{ baseExtent: object }>(page, 'bizLifeGroup/getInfo', ({ baseExtent }) =>
    Object.assign(baseExtent, { earliestDay: 0, deferTime: '', canUseTimes: '08:00-10:00,20:00-22:00' }),
  )
  await changeAnswer<object[]>(page, 'getGoodsStock', (stock) =>
    stock.push({ stockDate: dateIn(0).format('YYYY-MM-DD'), stockNumber: 5 }),
  )
  await signIn(page)
  await openDeal(page, 102)
  await buy(page).click()
  await inSheet(page, '成人一位').click()
  await (await dayIn(page, 0)).click()
  await expect(inSheet(page, '08:00-10:00')).toBeDisabled()
  await inSheet(page, '20:00-22:00').click()
  // The last time slot ends while the sheet is open.
  await pass(page, 12 * 60 * MINUTE)
  await expect(await dayIn(page, 0)).toBeDisabled()
})

test('an order is for a store that has come, not for the first of the deal’s', async ({ page }) => {
  await changeAnswer<object[]>(page, 'selectByStoreIds', (stores) => stores.splice(0))
  await signIn(page)
  await openDeal(page, 119)
  await buy(page).click()
  await sheet(page).locator('.buy-button').click()
  await expect(toast(page)).toHaveText('請選擇壹個使用門店')

  await page.unrouteAll()
  await changeAnswer<object[]>(page, 'selectByStoreIds', (stores) => stores.shift())
  await page.goto('about:blank')
  await openDeal(page, 119)
  await buy(page).click()
  await expect(inSheet(page, /使用門店/)).toContainText('路氹')
  await openDays(page).first().click()
  await sheet(page).locator('.buy-button').click()
  await expect(top(page).locator('.confirm-head')).toContainText(/使用門店：海灣.*路氹/)
})

test('stores whose answer was lost twice come into the open sheet at a tap', async ({ page }) => {
  await signIn(page)
  for (const tapped of [sheet(page).locator('.buy-button'), inSheet(page, /使用門店/)]) {
    await addFault(page, { path: 'selectByStoreIds', kind: 'lost', times: 2 })
    await openDeal(page, 119)
    await buy(page).click()
    await openDays(page).first().click()
    await tapped.click()
    await expect(inSheet(page, /使用門店/)).toContainText('酒店')
    await sheet(page).locator('.buy-button').click()
    await onTop(page, `${AT}/submitOrder`)
    await page.goto('about:blank')
  }
})

for (const kind of ['status', 'silent'] as const)
  test(`a deal for a day is bought although its only store never comes (${kind})`, async ({ page }) => {
    await signIn(page)
    await addFault(page, { path: 'selectByStoreIds', kind })
    await openDeal(page, 118)
    await buy(page).click()
    await openDays(page).first().click()
    await sheet(page).locator('.buy-button').click()
    await onTop(page, `${AT}/submitOrder`)
    await expect(top(page).locator('.confirm-head')).not.toContainText('使用門店')
  })

test.describe('an open page follows the operator', () => {
  const changeDeal = (page: Page, change: (base: SaleDetail['base']) => void) =>
    changeAnswer<SaleDetail>(page, 'bizLifeGroup/getInfo', ({ base }) => change(base))

  /** Looks at the stores and comes back, which loads the deal again. */
  async function leaveAndReturn(page: Page) {
    await button(page, '查看適用門店').click()
    await onTop(page, `${AT}/storeList`)
    await button(page, '返回').click()
    await onTop(page, `${AT}/detail`)
  }

  test('who prolongs a sale, and counts down to its old end no longer', async ({ page }) => {
    await openDeal(page, 102)
    await expect(buy(page)).toContainText('距結束')
    await changeDeal(page, (base) => {
      const later = (hours: number) => dayjs(base.timestamp).add(hours, 'hour').format('YYYY-MM-DD HH:mm:ss')
      Object.assign(base, { remindTime: later(100), saleEndTime: later(200) })
    })
    await leaveAndReturn(page)
    await expect(buy(page)).not.toContainText('距結束')
  })

  test('who moves a deal to another store, and shows that one', async ({ page }) => {
    let storeIds = '56'
    await changeDeal(page, (base) => void (base.storeIds = storeIds))
    await openDeal(page, 119)
    await expect(top(page).locator('.deal-store')).toContainText('新口岸')
    storeIds = '53'
    await leaveAndReturn(page)
    await expect(top(page).locator('.deal-store')).toContainText('路氹')
  })
})

test('terms that are too long for their card are cut', async ({ page }) => {
  await openDeal(page, 103)
  const terms = page.locator('.deal-head-terms')
  await expect(terms).toContainText('11:00-12:00')
  const [row, card] = await Promise.all([terms.getByRole('button').boundingBox(), terms.boundingBox()])
  expect(row!.width).toBeLessThanOrEqual(card!.width + 1)
})

test('a day chosen before signing in goes with its package', async ({ page }) => {
  await openDeal(page, 102)
  await button(page, '選擇更多').click()
  await inSheet(page, '成人一位').click()
  await (await dayIn(page, 9)).click()
  await inSheet(page, '20:00-22:00').click()
  await sheet(page).locator('.buy-button').click()
  await onTop(page, '/pages/login/index')
  expect(JSON.parse(queryOf(page).loadData!)).toEqual({ id: '102', marketType: 'group' })
  await signInBySms(page)

  await onTop(page, `${AT}/detail`)
  await button(page, '兩大一小家庭套票').click()
  await expect(top(page).locator('.deal-days')).toContainText(/MOP[89]88/)
  await buy(page).click()
  await expect(sheet(page)).toBeVisible()
})

test('who signs in on the way to an order finds the coupons', async ({ page }) => {
  await openDeal(page, 100)
  await buy(page).click()
  await signInBySms(page)
  await onTop(page, `${AT}/detail`)
  await expect(button(page, /滿160減20/)).toBeVisible()
  await expect(buy(page)).toHaveText('領券購買')
})

test('a deal of no known kind says that there is nothing', async ({ page }) => {
  await openDeal(page, 402, 'shareType=goodDetails')
  await expect(top(page).locator('.qv-no-data')).toBeVisible()
})

test('a store that didn’t come can be asked for again', async ({ page }) => {
  await addFault(page, { path: 'store/selectInfoById', kind: 'status', status: 503, times: 1 })
  await page.goto(`/#${AT}/storeDetail?storeId=52`)
  await button(page, '重試').click()
  await expect(page.locator('.store-card')).toContainText('新馬路店')
  await expect(page.locator('.purchase-item').first()).toBeVisible()
})

test('a merchant’s tabs come once all that it sells is counted', async ({ page }) => {
  await addFault(page, { path: 'groupSaleList', kind: 'status', status: 503, times: 1 })
  await page.goto(`/#${AT}/businessDetail?id=61`)
  await button(page, '重試').click()
  await expect(page.getByRole('tab')).toHaveText(['商城', '特價團購', '商家資質'])
})

test('the cut-off takes the chosen day away; the sale’s begin tells the price', async ({ page }) => {
  await page.clock.install()
  await setClock(page, { reads: MORNING.hour(17).minute(50).valueOf() })
  await openDeal(page, 102)
  await button(page, '選擇更多').click()
  await (await dayIn(page, 1)).click()
  await expect(sheet(page).locator('footer')).toContainText('MOP')
  await pass(page, 11 * MINUTE)
  await expect(sheet(page).locator('footer')).not.toContainText('MOP')
  await expect(await dayIn(page, 1)).toBeDisabled()

  await changeAnswer<{ base: { timestamp: number; saleBeginTime: string } }>(
    page,
    'bizLifeGroup/getInfo',
    ({ base }) => {
      base.saleBeginTime = dayjs(base.timestamp).add(5, 'minute').format('YYYY-MM-DD HH:mm:ss')
    },
  )
  await openOver(page, dealAddress(101))
  await expect(buy(page)).toHaveText(/即將開搶\s*00:0\d:\d\d/)
  await expect(top(page).locator('.qv-foot-bar')).toContainText('MOP??')
  await pass(page, 6 * MINUTE)
  await expect(buy(page)).toHaveText('馬上搶')
  await expect(top(page).locator('.qv-foot-bar')).toContainText('MOP58')
})

const WEEK = { mondayPrice: '1280.00', tuesdayPrice: '398.00', wednesdayPrice: '1280.50', thursdayPrice: '12800.50' }

test('the calendar cuts no price', async ({ page }) => {
  await changeAnswer<SaleDetail>(page, 'bizLifeGroup/getInfo', ({ goods, baseExtent }) => {
    baseExtent.lastDay = 60
    for (const spec of goods) Object.assign(spec, { salePriceList: [], ...WEEK })
  })
  await signIn(page)
  await openDeal(page, 119)
  await buy(page).click()
  await inSheet(page, '下個月').click()
  const prices = sheet(page).locator('.calendar-day:enabled small')
  for (const price of ['MOP1280', 'MOP398', 'MOP1280.5', '12800.5'])
    await expect(prices.getByText(price, { exact: true }).first()).toBeVisible()
  const cut = (all: Element[]) => all.filter((one) => one.scrollWidth > one.clientWidth).map((one) => one.textContent)
  expect(await prices.evaluateAll(cut)).toEqual([])
})

test('a coupon that the order’s confirmation has claimed isn’t offered again', async ({ page }) => {
  await signIn(page)
  await openDeal(page, 100)
  await expect(buy(page)).toHaveText('領券購買')
  await buy(page).click()
  await expect(top(page)).toContainText('-MOP 20.00')
  await button(page, '返回').click()
  await onTop(page, `${AT}/detail`)
  await button(page, /滿160減20/).click()
  const coupons = page.getByRole('dialog', { name: '精選好券' })
  await expect(coupons.locator('.coupon-item').first()).toBeVisible()
  await expect(coupons.getByRole('button', { name: '立即領' })).toHaveCount(0)
})

test('a deal whose last day is over says so, and offers no retry that can’t help', async ({ page }) => {
  const none = '暫無可預約的時間'
  await changeAnswer<SaleDetail>(page, 'bizLifeGroup/getInfo', ({ baseExtent }) => {
    baseExtent.lastSelectDate = dateIn(-2).format('YYYY-MM-DD')
  })
  await signIn(page)
  await openDeal(page, 119)
  await expect(top(page).locator('.deal-days')).toHaveText(none)
  await expect(top(page).locator('.deal-head')).not.toContainText('可定')
  await button(page, '選擇更多').click()
  await expect(sheet(page).locator('.use-time-days .qv-load')).toHaveText(none)
})

test('the button tells why a deal can’t be bought, and a preview leads nowhere', async ({ page }) => {
  await signIn(page)
  await openDeal(page, 104, 'marketType=flash&flashId=72')
  await expect(buy(page)).toBeEnabled()
  for (const [address, face] of [
    [dealAddress(106, 'marketType=booth'), '售罄'],
    [dealAddress(120), '已下架'],
    [dealAddress(108, 'marketType=flash&flashId=73'), '即將開搶'],
    [dealAddress(119, 'marketType=flash&flashId=71'), '已結束'],
  ] as const) {
    await openOver(page, address)
    await expect(buy(page)).toHaveText(face)
    await expect(buy(page)).toBeDisabled()
  }
  await button(page, '選擇更多').click()
  await expect(toast(page)).toHaveText('該活動已結束')

  await openOver(page, dealAddress(100, 'marketType=group&pageAction=preDetail'))
  await expect(heading(page, '葡式下午茶雙人套餐').last()).toBeVisible()
  for (const control of [button(page, '查看適用門店'), button(page, /官也街店/), button(page, '導航'), buy(page)]) {
    await expect(toast(page)).toHaveText('')
    await control.click()
    await expect(toast(page)).toHaveText('預覽模式下無法使用該功能')
  }
  expect(queryOf(page).pageAction).toBe('preDetail')
})

test('on a bad network the deal is asked for again, and bought without stores and coupons', async ({ page }) => {
  await signIn(page)
  await addFault(page, { path: 'bizLifeGroup/getInfo', kind: 'status', status: 503, times: 1 })
  for (const path of ['selectByStoreIds', 'listGoodsUsableCoupon'])
    await addFault(page, { path, kind: 'status', status: 503 })
  await openDeal(page, 111)
  await expect(button(page, '返回')).toBeVisible()
  await button(page, '重試').click()
  await expect(top(page)).toContainText('此為「朱古力」')

  const release = await holdCalls(page, 'getGoodsInfo/1111')
  await button(page, /芒果忌廉/).click()
  await button(page, '士多啤梨').click()
  await expect(top(page)).toContainText('此為「士多啤梨」')
  const late = page.waitForResponse(/getGoodsInfo\/1111/)
  release()
  await (await late).finished()
  await expect(buy(page)).toHaveText('馬上搶')
  await expect(top(page)).toContainText('此為「士多啤梨」')
  await buy(page).click()
  await onTop(page, `${AT}/submitOrder`)
  await expect(top(page)).toContainText('MOP 248')
})

test.describe('on a small phone', () => {
  test.use({ viewport: { width: 375, height: 667 } })

  test('videos wait for a tap; the small one is dragged, and gives way to sheets', async ({ page }) => {
    await changeAnswer<{ goods: { goodsDetail: string } }>(page, 'getGoodsInfo/1001', ({ goods }) => {
      goods.goodsDetail += encodeURI(
        '<img src="x" onerror="window.ran=1"><iframe srcdoc="<script>top.ran=1</script>"></iframe>',
      )
    })
    await openDeal(page, 100)
    const [large, small] = [page.locator('.video-slide video'), page.locator('.floating-video')]
    const smallVideo = small.locator('video')
    await expect(large).toHaveJSProperty('videoWidth', 480)
    await expect(large).toHaveJSProperty('paused', true)
    await button(page, '播放').tap()
    await expect.poll(() => large.evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(0.1)
    await page.getByRole('group', { name: '查看圖片' }).press('ArrowRight')
    await expect(large).toHaveJSProperty('paused', true)
    await expect(page.locator('.image-video-swiper-count')).toHaveText('2/4')
    await page.locator('.image-video-swiper-picture:not([inert])').tap()
    await button(page, '上一張').click()
    await expect(page.getByRole('dialog')).toContainText('3 / 3')
    await button(page, '關閉').click()

    await scrollTo(page, 296)
    await expect.poll(() => small.boundingBox()).toEqual({ x: 270, y: 200, width: 100, height: 100 })
    await small.hover()
    await page.mouse.down()
    await page.mouse.move(187, 190, { steps: 4 })
    await page.mouse.up()
    await expect.poll(() => small.boundingBox()).toMatchObject({ x: 5, y: 140 })
    await expect(smallVideo).toHaveJSProperty('paused', true)
    await small.tap()
    await expect(smallVideo).toHaveJSProperty('paused', false)
    await page.getByRole('button', { name: '消費須知' }).click()
    await expect(small).toBeHidden()
    await button(page, '關閉').click()
    await expect(small).toBeVisible()
    await expect(smallVideo).toHaveJSProperty('paused', true)

    await page.getByRole('tab', { name: '消費須知' }).click()
    await expect(heading(page, '消費須知')).toBeInViewport()
    await expect(page.locator('.qv-rich-text video').first()).toHaveJSProperty('videoWidth', 480)
    await expect(page.locator('.qv-rich-text :is(iframe, script, [onerror], [srcdoc])')).toHaveCount(0)

    await small.tap()
    await expect(smallVideo).toHaveJSProperty('paused', false)
    await openOver(page, `${AT}/videoDetail?title=Tea&url=/sandbox/deal/tea.webm`)
    await expect(page.locator('.video-page')).toHaveJSProperty('videoWidth', 480)
    // Anybody may have written the title of a link, so it isn't shown.
    await expect(heading(page, 'Tea')).toHaveCount(0)
    expect(await smallVideo.evaluate((video: HTMLVideoElement) => video.paused && video.currentTime > 0)).toBe(true)
  })
})

test('a merchant’s tabs keep their own rows, and its distributor goes with the order', async ({ page }) => {
  await signIn(page)
  const visit = page.waitForRequest(/DistributorOpenLog/)
  const release = await holdCalls(page, 'bizLifeMaterialSale/list?pageNum=1&pageSize=10')
  await page.goto(`/#${AT}/businessDetail?id=61&distributorId=9`)
  expect((await visit).postDataJSON()).toMatchObject({ businessId: '61', distributorId: '9' })
  await expect(page.getByRole('tab')).toHaveText(['商城', '特價團購', '商家資質'])
  await expect(page.getByRole('listitem').filter({ hasText: '滿80打9折' })).toBeVisible()

  const cards = top(page).locator('.purchase-item')
  await page.getByRole('tab', { name: '特價團購' }).dispatchEvent('click')
  release()
  await expect(cards).toHaveCount(10)
  await addFault(page, { path: 'groupSaleList', kind: 'status', status: 503, times: 1 })
  await scrollTo(page, 9000)
  await button(page, '加載更多').click()
  await expect(cards).toHaveCount(13)

  await page.getByRole('tab', { name: '商城' }).click()
  await expect(cards.nth(3)).toContainText('MOP303.00 券後價')
  await page.getByRole('tab', { name: '商家資質' }).click()
  await expect(button(page, '查看圖片')).toHaveCount(2)

  await page.getByRole('tab', { name: '特價團購' }).click()
  await page.getByRole('button', { name: /手沖咖啡兩杯/ }).click()
  await buy(page).click()
  await expect(top(page).locator('.qv-foot-bar')).toContainText('MOP')
  await expect(top(page).locator('.spinner')).toHaveCount(0)
  const order = page.waitForRequest(/saleOrder\/submitOrder/)
  await button(page, '立即支付').click()
  expect((await order).postDataJSON()).toMatchObject({ distributorId: '9', saleId: 104, unitPrice: 46 })

  await onTop(page, '/pages/order/paymentOrder')
  await openOver(page, `${AT}/businessDetail?id=65`)
  await expect(heading(page, '福隆餅家')).toBeVisible()
  await expect(top(page)).toContainText('暫無售賣商品')
})
