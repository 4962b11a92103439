import type { Locator, Page } from '@playwright/test'
import { PNG } from 'pngjs'
import { pageUrl } from '../src/shell/address'
import { signIn } from './passenger'
import { payInBrowser, steerPhone } from './phone'
import { callsTo, day, expect, holdCalls, listed, pressButton, setConfig, setSwitch, test } from './sandbox'
import { button, drawn, heading, onTop, openAsApp, settledBox, waveAwayPopups } from './screen'

const AT = '/pages/life/purchase'
const DAY = 24 * 3600_000

const cards = (page: Page) => page.locator('.purchase-item')

/** Holds back the answers of these calls, until the function that it gives lets them all come. */
async function holdAnswers(page: Page, paths: readonly string[]) {
  const answers = paths.map((path) => page.waitForResponse((response) => response.url().includes(path)))
  const releases = await Promise.all(paths.map((path) => holdCalls(page, path)))
  return async () => {
    releases.forEach((release) => release())
    for (const answer of await Promise.all(answers)) await answer.finished()
  }
}

async function expectStill(control: Locator, change: () => Promise<unknown>) {
  const place = await settledBox(control)
  await change()
  await drawn(control.page())
  const { x, y } = (await control.boundingBox())!
  expect([Math.round(x - place.x), Math.round(y - place.y)]).toEqual([0, 0])
}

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
      const comeLate = await holdAnswers(page, late)
      await page.goto(`/#${address}`)
      const first = page.locator(below).first()
      await expect(first).toBeVisible()
      await expectStill(first, comeLate)
    })
})

const DISTANCE = /[\d.]+(m|km|米|公里)/

/** The place and the name of each of them. */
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

test.describe('around a taxi nothing moves under the finger', () => {
  test.beforeEach(async ({ page }) => {
    await signIn(page)
    await setSwitch(page, 'ride.pace', 'only step by step')
    await setConfig(page, { goToPassengerTime: 1, goToDestTime: 1 })
  })

  const openRide = async (page: Page, name: string, sample?: object) =>
    void (await page.goto(`/#${await pressButton(page, `ride.${name}`, sample)}`))

  async function openWithoutDropOff(page: Page) {
    await setSwitch(page, 'config.dropOff', 'not required')
    await setSwitch(page, 'travel.group', 'in order')
    const result = { title: '議事亭前地', adCode: '820000', scope: true, location: { lat: 22.19057, lng: 113.54481 } }
    await openAsApp(
      page,
      pageUrl('/pages/travel/confirmCar/momentCar', { pageFrom: 'INDEX', addressDetails: { result } }),
    )
  }

  async function openChat(page: Page) {
    await openRide(page, 'coming')
    await page.locator('.chat-bar-entry').click()
  }

  async function closePhrases(page: Page) {
    await openChat(page)
    await page.getByRole('log').click()
  }

  async function rate(page: Page) {
    await openRide(page, 'paid')
    await button(page, '一般般').click()
    await page.locator('.qv-popup:not(.qv-popup-enter-active)', { has: page.locator('.rating-faces') }).waitFor()
  }

  const faces = (page: Page) => page.getByRole('dialog').locator('.rating-faces')
  const late = [
    [
      'the adverts of a search come',
      'advert/list?start',
      (page) => openRide(page, 'searching'),
      (page) => button(page, '取消訂單'),
    ],
    [
      'the adverts of a ride come',
      'advert/list?start',
      (page) => openRide(page, 'riding'),
      (page) => button(page, '行程分享'),
    ],
    [
      'the dispatch tells of another trip',
      'orderStatusSearch',
      (page) => openRide(page, 'onOtherTrip'),
      (page) => button(page, '取消訂單'),
    ],
    [
      'the company’s account comes',
      'queryGroupUser',
      openWithoutDropOff,
      (page) => page.getByRole('checkbox', { name: '藍的' }),
    ],
    ['the tags of a rating come', 'dataList', rate, faces],
    ['the messages of a chat come', 'getOrderMessage', openChat, (page) => button(page, '請輸入內容...')],
    [
      'they come after its phrases were closed',
      'getOrderMessage',
      closePhrases,
      (page) => button(page, '請輸入內容...'),
    ],
  ] as const satisfies [string, string, (page: Page) => Promise<void>, (page: Page) => Locator][]

  for (const [what, path, open, controlOf] of late)
    test(`when ${what} late`, async ({ page }) => {
      const comeLate = await holdAnswers(page, [path])
      await open(page)
      // Waits until the page has slid in.
      await controlOf(page).hover()
      await expectStill(controlOf(page), comeLate)
    })

  test('when another face is chosen', async ({ page }) => {
    await rate(page)
    await button(page, '繞了一點路').hover()
    await expectStill(faces(page), () => faces(page).getByText('非常滿意').click())
  })

  test('when the driver sets out', async ({ page }) => {
    const answer = page.waitForResponse(/adPage=call_receive(?!.*type=)/)
    await openRide(page, 'assigned')
    await (await answer).finished()
    const phone = button(page, '聯系司機')
    await phone.hover()
    await expectStill(phone, async () => {
      await pressButton(page, 'ride.next')
      await expect(page.locator('.ride-map .map-shapes g > g')).toHaveCount(1)
    })
  })

  /** Runs in the page. Taps on the upper edge of a dialog's button as soon as that appears. */
  const tapWhenItComes = (name: string) =>
    new Promise<void>((resolve) => {
      const observer = new MutationObserver(() => {
        const control = [...document.querySelectorAll<HTMLElement>('[role=dialog] button')].find(
          ({ innerText }) => innerText.trim() === name,
        )
        if (!control) return
        observer.disconnect()
        requestAnimationFrame(() => {
          const { x, y, width } = control.getBoundingClientRect()
          const met = document.elementFromPoint(x + width / 2, y + 8)
          resolve((met as HTMLElement).click())
        })
      })
      observer.observe(document.body, { childList: true, subtree: true })
    })

  /** Opens the home tab while the operator has news of a typhoon. */
  async function openInTyphoon(page: Page, way: object) {
    const span = { withdrawalBeginTime: day(-1), withdrawalEndTime: day(1) }
    await steerPhone(page, { permissions: { notification: 'authorized' } })
    await page.request.put('/sandbox/home', { data: { platform: { ...span, promptContent: '八號風球', ...way } } })
    await page.goto('/#/pages/travel/index')
  }

  async function openSignedIn(page: Page, ...buttons: string[]) {
    await steerPhone(page, { permissions: { notification: 'authorized' } })
    await signIn(page)
    for (const name of buttons) await pressButton(page, name)
    await page.goto('/#/pages/travel/index')
  }

  const unasked = [
    ['the notice of a typhoon', '我已了解', (page) => openInTyphoon(page, { promptType: '1' })],
    ['the coupons of the day', '去使用', openSignedIn],
    ['the reminder of a ride', '去看看', (page) => openSignedIn(page, 'ride.coming')],
  ] as const satisfies [string, string, (page: Page) => Promise<void>][]
  for (const [what, control, open] of unasked)
    test(`when it meets ${what} as that comes up, also with motion switched off`, async ({ page }) => {
      await page.emulateMedia({ reducedMotion: 'reduce' })
      await open(page)
      await page.evaluate(tapWhenItComes, control)
      await page.waitForTimeout(600)
      expect(await page.getByRole('dialog').isVisible()).toBe(true)
      await onTop(page, '/pages/travel/index')
    })

  test('when it meets the reminder of a ride that a busy phone draws late', async ({ page }) => {
    const comeLate = await holdCalls(page, 'queryUnfinishOrderList')
    await openSignedIn(page, 'ride.coming')
    const busy = await page.addStyleTag({ content: '.qv-popup.unasked > * { animation-delay: 3600s !important }' })
    comeLate()
    const open = page.getByRole('dialog').getByRole('button', { name: '去看看' })
    const { x, y } = await settledBox(open)
    await page.waitForTimeout(600)
    await page.mouse.click(x + 20, y + 10)
    await busy.evaluate((style: Element) => style.remove())
    await open.click()
    await expect(page.getByRole('dialog')).toHaveCount(0)
    await expect(page).not.toHaveURL(/travel\/index/)
  })

  test('when such a notice comes to the foot of the home tab', async ({ page }) => {
    const comeLate = await holdCalls(page, 'Withdrawal?type=2')
    await openInTyphoon(page, { promptType: '2', rollPromptPosition: '3' })
    const call = button(page, '輸入目的地')
    await expectStill(call, async () => {
      comeLate()
      await expect(page.locator('.stop-bar')).toBeVisible()
      await settledBox(call)
    })
  })

  test('when it meets the question about waiting as that comes up', async ({ page }) => {
    await page.clock.install()
    await setConfig(page, { isOpenOnceCall: 0, enableFinalFixedSearch: 1, firstNotifyTime: 60, lastNotifyTime: 600 })
    await openRide(page, 'searching')
    await expect(page.getByRole('timer')).toBeVisible()
    await Promise.all([page.evaluate(tapWhenItComes, '取消叫車'), page.clock.runFor(60_000)])
    await button(page, '取消叫車').hover()
    expect(await listed(page, 'ride.orders')).toEqual([expect.stringContaining('100 searching')])
    await button(page, '取消叫車').click()
    await expect(page.getByText('訂單取消成功')).toBeVisible()
  })
})

/** The text of a page in the moment in which a part of it appears. The phone's clock stands still until then. */
async function textAtFirst(page: Page, part: string, open: () => Promise<unknown>): Promise<string> {
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 1000)
  const text = page.evaluate(
    (selector) =>
      new Promise<string>((resolve) => {
        const observer = new MutationObserver(() => {
          const element = document.querySelector(selector)
          if (!element) return
          observer.disconnect()
          resolve(element.closest<HTMLElement>('.page-frame')!.innerText)
        })
        observer.observe(document.body, { childList: true, subtree: true })
      }),
    part,
  )
  await open()
  const read = await text
  await page.clock.resume()
  return read
}

test.describe('what belongs together comes together', () => {
  test.beforeEach(async ({ page }) => {
    await page.clock.install()
    await signIn(page)
    await openAsApp(page, '/pages/order/index')
    await button(page, '我的').waitFor()
  })

  test('the menus of «我的» and the cards over them', async ({ page }) => {
    const text = await textAtFirst(page, '.promotion-tiles', () => button(page, '我的').click())
    expect(text).toMatch(/銀卡會員.*積分中心.*我的福利包.*暫無福利包券.*福利包.*週末吃喝出行包.*邀請好友/s)
  })

  test('but the menus wait no longer than 2 s', async ({ page }) => {
    await holdCalls(page, 'customerAccount')
    const text = textAtFirst(page, '.promotion-tiles', () => button(page, '我的').click())
    await page.locator('.personal-tab > .spinner').waitFor({ state: 'attached' })
    await page.clock.runFor(2000)
    expect(await text).toContain('邀請好友')
  })

  test('the notices of orders and their texts', async ({ page }) => {
    const text = await textAtFirst(page, '.order-notice', () => openAsApp(page, '/pages/message/messageList?type=3'))
    expect(text).toContain('司機會在起飛前三小時到酒店大堂接您。')
  })

  test('the season and its coupon', async ({ page }) => {
    await setSwitch(page, 'campaigns.date', '5 October, National Day')
    const season = await pressButton(page, 'campaigns.season')
    expect(await textAtFirst(page, '.campaign-cards .qv-card', () => openAsApp(page, season))).toContain('立即領取')
  })

  test('a shipped order’s day of receipt and the words around it', async ({ page }) => {
    const tellDays = await holdCalls(page, 'shop.autofinish.day')
    await openAsApp(page, await pressButton(page, 'mallOrder.shipped'))
    const line = page.locator('.parcel-state p')
    await expect(line).toBeAttached()
    await expect(line).toBeHidden()
    await expectStill(button(page, '複製').first(), async () => {
      tellDays()
      await expect(line).toBeVisible()
      await expect(line).toHaveText(/剩餘\s+\d\d天\d\d小時\d\d分鐘\s+自動確認收貨/)
    })
  })
})

test('a return to a page starts no motion on it', async ({ page }) => {
  await signIn(page)
  await setSwitch(page, 'ride.pace', 'only step by step')
  await openAsApp(page, '/pages/message/index')
  await page.getByRole('tab', { selected: true }).hover()
  await openAsApp(page, await pressButton(page, 'ride.coming'))
  await page.locator('.chat-bar-entry').hover()
  await openAsApp(page, '/pages/message/messageList')
  await page.evaluate(() => {
    const note = ({ target }: Event) =>
      (target as Element).closest('.ride-sheet, .qv-tabs') && document.documentElement.classList.add('has-moved')
    document.addEventListener('animationstart', note)
  })
  for (const part of ['.chat-bar-entry', '[role=tab]']) {
    await page.goBack()
    await expect(page.locator(part).first()).toBeVisible()
    await drawn(page)
  }
  await expect(page.locator('html')).not.toHaveClass(/has-moved/)
})

test.describe('in the first moment after a tap', () => {
  const tabPicture = (page: Page, name: string) =>
    page.getByRole('navigation').getByRole('button', { name }).locator('img')

  test('the tab bar has all its signs, which the map hasn’t waited for', async ({ page }) => {
    await steerPhone(page, { permissions: { location: 'authorized', notification: 'authorized' } })
    const pictures = callsTo(page, /images\/tabbar/)
    const loaded = new Set<string>()
    page.on('requestfinished', (request) => pictures.includes(request.url()) && loaded.add(request.url()))
    const tellName = await holdCalls(page, 'geocode/regeo')
    await page.goto('/')
    await page.getByRole('navigation').waitFor()
    await drawn(page)
    expect(pictures).toHaveLength(5)
    tellName()
    await expect.poll(() => loaded.size).toBe(10)
    await page.route(/images\/tabbar/, (route) => route.abort())
    await page.getByRole('navigation').getByRole('button', { name: '訂單' }).click()
    await onTop(page, '/pages/order/index')
    const isDrawn = (image: HTMLImageElement) => image.complete && image.naturalWidth > 0
    for (const name of ['首頁', '訂單']) expect(await tabPicture(page, name).last().evaluate(isDrawn)).toBe(true)
  })

  test('the map of a ride shows no other district', async ({ page }) => {
    await signIn(page)
    const tellRide = await holdCalls(page, '/livery/order/')
    const tiles = callsTo(page, /\/tiles\//)
    await openAsApp(page, await pressButton(page, 'ride.searching'))
    await expect(page.locator('.ride-map')).toBeVisible()
    await drawn(page)
    expect(tiles).toEqual([])
    tellRide()
    await expect(page.locator('.ride-map .leaflet-tile-loaded').first()).toBeVisible()
  })

  test('a deal’s first picture stands in for its video', async ({ page }) => {
    await holdCalls(page, '.webm')
    await openAsApp(page, `${AT}/detail?id=100&marketType=group`)
    const video = page.locator('.video-slide video')
    await expect(video).toBeVisible()
    const ground = async () => [...PNG.sync.read(await video.screenshot()).data.subarray(0, 3)]
    await expect.poll(ground).toEqual([255, 247, 209])
  })

  test('a ride is as paid as the cashier has said', async ({ page }) => {
    await signIn(page)
    await openAsApp(page, await pressButton(page, 'ride.unpaid'))
    await button(page, /支付$/).click()
    await page.getByRole('radio', { name: '工銀澳門' }).click()
    await button(page, '確認支付').click()
    await payInBrowser(page)
    await expect(heading(page, '支付成功')).toBeVisible()
    await expect(page.locator('.rating-faces')).toBeAttached()
    await holdCalls(page, '/livery/order/')
    await button(page, '返回').click()
    await expect(page.locator('.rating-faces')).toBeVisible()
  })
})
