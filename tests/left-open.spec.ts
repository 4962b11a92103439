// Pages that stay open while days pass, or while others change what they show.
import type { Page } from '@playwright/test'
import { pageUrl } from '../src/shell/address'
import { watchToasts } from './pages/returns'
import { signIn } from './passenger'
import { leaveAndReturn, steerPhone } from './phone'
import {
  MORNING,
  addFault,
  callsTo,
  changeAnswer,
  day,
  expect,
  pass,
  pressButton,
  setClock,
  setConfig,
  setSwitch,
  test,
} from './sandbox'
import { button, drawn, openAsApp, toast, waveAwayPopups } from './screen'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const A_DAY = 24 * HOUR

const top = (page: Page) => page.locator('.page-frame:visible').last()

test.beforeEach(({ page }) => signIn(page))

test.describe('on a page that was opened yesterday', () => {
  test.beforeEach(({ page }) => page.clock.install())

  test('a visit is reserved for today or tomorrow as they are now', async ({ page }) => {
    await page.goto(`/#${await pressButton(page, 'dealOrder.toReserve')}`)
    await button(page, '預約').click()
    await expect(button(page, /^明天/)).toHaveText(`明天 ${day(1, 'MM-DD')}`)
    await pass(page, A_DAY)
    await expect(button(page, /^明天/)).toHaveText(`明天 ${day(2, 'MM-DD')}`)
  })

  test('a ride is booked for a time that is still to come', async ({ page }) => {
    const result = { title: '議事亭前地', adCode: '820000', scope: true, location: { lat: 22.19057, lng: 113.54481 } }
    const query = new URLSearchParams({ appointment: '1', addressDetails: JSON.stringify({ result }) })
    await openAsApp(page, `/pages/travel/confirmCar/momentCar?${query}`)
    const openTimes = () => button(page, '請選擇用車時間').click()
    const wheel = (name: string) => page.getByRole('spinbutton', { name })
    await openTimes()
    await button(page, '取消').click()
    await pass(page, HOUR)
    await openTimes()
    await expect(wheel('小時')).toHaveAttribute('aria-valuetext', '12')
    await button(page, '取消').click()
    await pass(page, A_DAY)
    await openTimes()
    await expect(wheel('日期')).toHaveAttribute('aria-valuetext', new RegExp(day(1, 'MM月DD日')))
  })

  for (const [place, path] of [
    ['with', '/pagesTravel/pages/travel/bookService'],
    ['without', '/pages/travel/confirmCar/momentCar'],
  ] as const)
    test(`a ride ${place} a drop-off stays at its time when the passenger only confirms that again`, async ({
      page,
    }) => {
      const result = { title: '議事亭前地', adCode: '820000', scope: true, location: { lat: 22.19057, lng: 113.54481 } }
      const timePicker = { useTime: `${day(2)} 12:20:00` }
      await openAsApp(page, pageUrl(path, { appointment: 1, addressDetails: { result, timePicker } }))
      const time = button(page, new RegExp(`${day(2, 'MM月DD日')}.* 12:20`))
      for (const passed of [0, HOUR, A_DAY]) {
        await pass(page, passed)
        await time.click()
        await button(page, '確認').click()
        await expect(page.getByRole('dialog')).toHaveCount(0)
      }
      await expect(time).toBeVisible()
    })

  test('the times that are fully booked are asked for again', async ({ page }) => {
    await openAsApp(page, '/pagesTravel/pages/travel/bookService?appointment=1')
    const times = page.getByRole('dialog')
    await expect(times.getByRole('spinbutton', { name: '日期' })).toBeVisible()
    await button(page, '關閉').click()
    await expect(times).toHaveCount(0)
    await pass(page, A_DAY)
    await Promise.all([page.waitForRequest(/queryFullyBooked/), button(page, /選擇用車時間/).click()])
  })

  test('flights are looked up for today', async ({ page }) => {
    await page.goto('/#/pages/travel/pickUp/flightInfo')
    const search = () => Promise.all([page.waitForRequest(/queryFlightInfo/), button(page, '查詢').click()])
    await page.getByPlaceholder('請輸入航班號').fill('NX619')
    await search()
    await pass(page, A_DAY)
    const [asked] = await search()
    expect(asked.url()).toContain(`searchDate=${day(1)}`)
  })

  test('a deal can be bought again, though yesterday’s limit was reached', async ({ page }) => {
    for (let piece = 0; piece < 3; piece++) await pressButton(page, 'payment.deal')
    await page.goto('/#/pages/life/purchase/detail?id=100&marketType=group')
    await expect(button(page, '領券購買')).toBeVisible()
    const reloaded = page.waitForResponse(/bizLifeGroup\/getInfo/)
    await pass(page, A_DAY)
    await reloaded
    await button(page, '領券購買').click()
    const quantity = page.getByRole('group', { name: '數量' })
    await expect(quantity).toBeVisible()
    await expect(quantity).not.toContainText('今日已到達購買上限')
  })
})

test.describe('news of the operator reach an open app:', () => {
  const stop = {
    withdrawalBeginTime: `${day(-1)} 00:00:00`,
    withdrawalEndTime: `${day(0)} 12:00:00`,
    promptType: '2',
    promptContent: '八號風球懸掛期間，服務暫停。',
    rollPromptPosition: '1',
  }
  const { withdrawalBeginTime: bizWithdrawalBeginTime, withdrawalEndTime: bizWithdrawalEndTime } = stop
  const refused = { ...stop, bizWithdrawalFlag: 1, bizWithdrawalBeginTime, bizWithdrawalEndTime }
  const news = (page: Page, data: object) => page.request.put('/sandbox/home', { data })
  const bar = (page: Page) => page.locator('.stop-bar:visible')
  /** The home tab asks for news that are older than a minute. */
  async function returnLater(page: Page) {
    await pass(page, 2 * MINUTE)
    await leaveAndReturn(page)
  }

  const MAPS = {
    'the home tab': '/pages/travel/index',
    'the taxi map': '/pages/travel/macao?lat=22.19057&lng=113.54481',
    'the map of a pick-up': '/pagesPublic/pages/travel/commitPoint',
  }

  test.beforeEach(async ({ page }) => {
    await steerPhone(page, { permissions: { location: 'authorized', notification: 'authorized' } })
    await waveAwayPopups(page)
  })

  for (const [name, address] of Object.entries(MAPS))
    test(`${name} calls taxis again when a stop is lifted early, and none in a new stop`, async ({ page }) => {
      await page.clock.install()
      // The map itself then has the button that calls.
      await setConfig(page, { isOpenGetOffAddress: 0 })
      await news(page, { calls: refused })
      await openAsApp(page, address)
      const call = top(page).locator('.qv-main-button')
      await expect(call).toBeDisabled()
      await news(page, { calls: null })
      await returnLater(page)
      await expect(call).toBeEnabled()
      await news(page, { calls: refused })
      await returnLater(page)
      await expect(call).toBeDisabled()
    })

  for (const [name, address, kind] of [
    ['the home tab', MAPS['the home tab'], 'platform'],
    ['the taxi map', MAPS['the taxi map'], 'taxis'],
    ['the coaches’ home', '/pages/HkMacao/index', 'coaches'],
  ] as const)
    test(`the bar over ${name} goes when its time is over, or when the operator ends it`, async ({ page }) => {
      await page.clock.install()
      await news(page, { [kind]: stop })
      await openAsApp(page, address)
      // The home tab asks for it after everything else.
      await expect(bar(page)).toBeVisible({ timeout: 30_000 })
      await news(page, { [kind]: null })
      await returnLater(page)
      await expect(bar(page)).toHaveCount(0)
      await news(page, { [kind]: stop })
      await returnLater(page)
      await expect(bar(page)).toBeVisible()
      await pass(page, 2 * HOUR)
      await expect(bar(page)).toHaveCount(0)
    })

  test('the window about the coaches’ stop keeps its text when the stop is lifted', async ({ page }) => {
    await news(page, { coaches: { ...refused, promptType: '1' } })
    await openAsApp(page, '/pages/HkMacao/index')
    const query = page.locator('.coach-plan > .qv-main-button')
    await expect(page.getByRole('dialog')).toContainText('八號風球')
    await expect(query).toBeDisabled()
    await news(page, { coaches: null })
    await leaveAndReturn(page)
    await expect(query).toBeEnabled()
    await expect(page.getByRole('dialog')).toContainText('八號風球')
  })

  test('a ride can be booked on an open page again, once a stop is lifted early', async ({ page }) => {
    await page.clock.install()
    const result = { title: '議事亭前地', adCode: '820000', scope: true, location: { lat: 22.19057, lng: 113.54481 } }
    const dropOff = { toAddress: '澳門旅遊塔', toLat: 22.17668, toLon: 113.54202 }
    const addressDetails = { result, ...dropOff, timePicker: { useTime: `${day(1)} 12:20:00` } }
    await news(page, { bookings: { ...refused, bizWithdrawalEndTime: `${day(2)} 12:00:00` } })
    await openAsApp(page, pageUrl('/pagesTravel/pages/travel/bookService', { appointment: 1, addressDetails }))
    await button(page, '馬上預約').click()
    await expect(page.getByRole('dialog')).toContainText('八號風球')
    await button(page, '我已了解').click()
    await news(page, { bookings: null })
    await pass(page, HOUR)
    await button(page, '馬上預約').click()
    await expect(button(page, '確認呼叫')).toBeVisible()
  })

  test('a street that was closed yesterday is open to taxis', async ({ page }) => {
    await page.clock.install()
    await openAsApp(page, '/pages/travel/macao?lat=22.18655&lng=113.55598')
    const closed = page.getByText('此處車輛不可到達')
    await expect(closed).toBeVisible()
    await page.route(/Forbid_Area/, (route) => route.fulfill({ json: { code: 200, data: [] } }))
    await pass(page, A_DAY)
    await expect(closed).toHaveCount(0)
  })
})

test('once its last time is over, today can’t be reserved, and no other day takes its place', async ({ page }) => {
  await page.clock.install()
  await setClock(page, { reads: MORNING.hour(20).minute(58).valueOf() })
  await page.goto(`/#${await pressButton(page, 'dealOrder.toReserve')}`)
  await button(page, '預約').click()
  await button(page, /^預約門店/).click()
  await button(page, /官也街店/).click()
  await page.getByLabel('預約人', { exact: true }).fill('陳嘉欣')
  await page.getByLabel('聯繫電話').fill('66123456')
  await pass(page, HOUR)
  const sent = callsTo(page, /orderBook/)
  for (const told of ['所選時間已過，請重新選擇', '請選擇到店日期']) {
    await button(page, '立即預約').click()
    await expect(toast(page)).toHaveText(told)
  }
  await expect(button(page, /^今天/)).toHaveCount(0)
  expect(sent).toEqual([])
})

test.describe('a passenger who comes back to the app sees', () => {
  type Step = (page: Page) => Promise<unknown>
  type News = { open: string | ((page: Page) => Promise<string>); before: string; change: Step; after: string | RegExp }

  const NEWS: Record<string, News> = {
    'the driver of a chartered bus': {
      open: (page) => pressButton(page, 'bus.processing', { ahead: 6.5 * HOUR }),
      before: '處理中',
      change: (page) => setClock(page, { pass: HOUR }),
      after: '黃師傅',
    },
    'the newest notice, before the list counts as read': {
      open: '/pages/message/messageList?type=3',
      before: '船票已出票',
      async change(page) {
        await setSwitch(page, 'ride.pace', 'only step by step')
        await pressButton(page, 'ride.searching')
        await pressButton(page, 'ride.next')
      },
      after: '司機已接單',
    },
    'the answer to their feedback': {
      open: '/pages/personal/feedback/historicalFeedback',
      before: '意見與建議',
      change: (page) =>
        changeAnswer<{ replyContent: string }[]>(page, 'feedback/list', (threads) =>
          threads.forEach((thread) => (thread.replyContent = '問題已修復')),
        ),
      after: '問題已修復',
    },
    'the price of a product': {
      open: '/pagesMall/pages/product/detail?id=401',
      before: '杏仁餅',
      change: (page) => pressButton(page, 'mall.raisePrices'),
      after: /MOP\s*73/,
    },
    'the price of a deal': {
      open: '/pages/life/purchase/detail?id=100&marketType=group',
      before: '消費須知',
      change: (page) =>
        changeAnswer<{ goods: { minPrice: number }[] }>(page, 'bizLifeGroup/getInfo', ({ goods }) =>
          goods.forEach((one) => (one.minPrice = 777)),
        ),
      after: 'MOP777',
    },
  }

  for (const [title, { open, before, change, after }] of Object.entries(NEWS))
    test(title, async ({ page }) => {
      await openAsApp(page, typeof open === 'string' ? open : await open(page))
      await expect(top(page)).toContainText(before)
      await change(page)
      await leaveAndReturn(page)
      await expect(top(page)).toContainText(after)
    })

  test('no button that pays a coach order, once that has closed', async ({ page }) => {
    const id = (await pressButton(page, 'coach.unpaid')).split('=').at(-1)
    await openAsApp(page, `/pages/HkMacao/toBePaid?expressId=${id}`)
    await expect(button(page, '立即付款')).toBeVisible()
    await setClock(page, { pass: HOUR })
    await leaveAndReturn(page)
    await expect(button(page, '立即付款')).toHaveCount(0)
  })
})

test.describe('while the back end is busy, nothing changes for a passenger who comes back to', () => {
  type Open = string | ((page: Page) => Promise<string>)
  const KEPT: [name: string, open: Open, call: string, shown: string | RegExp][] = [
    ['a product', '/pagesMall/pages/product/detail?id=401', 'MaterialSale/getInfo', '領券購買'],
    ['a product for points', '/pagesMall/pages/product/detail?id=451&pType=point', 'getInfo', '立即兌換'],
    ['the cashier', (page) => pressButton(page, 'payment.taxi'), 'livery/order', '中國銀行'],
    ['a partner’s cashier', (page) => pressButton(page, 'partner.noodles'), 'getTransactionInfo', '中國銀行'],
    ['their packages, of which there are none', '/pages/personal/index', 'sysCustomerCoupon/page', '暫無福利包券'],
  ]

  for (const [name, open, call, shown] of KEPT)
    test(name, async ({ page }) => {
      await openAsApp(page, typeof open === 'string' ? open : await open(page))
      await expect(top(page)).toContainText(shown)
      const toasts = await watchToasts(page)
      await addFault(page, { path: '-api/', kind: 'reply' })
      // A question that is asked again and again tells only its second failure.
      for (let time = 0; time < 2; time++) {
        const refused = page.waitForResponse((answer) => answer.url().includes(call))
        await leaveAndReturn(page)
        await (await refused).finished()
      }
      await drawn(page)
      await expect(top(page)).toContainText(shown)
      expect(await toasts()).toEqual([])
    })
})

test('nobody is told when the report of which cards they saw gets lost', async ({ page }) => {
  await addFault(page, { path: 'anchorPointSave', kind: 'reply' })
  const refused = page.waitForResponse(/anchorPointSave/)
  await page.goto('/#/pagesMall/pages/product/index')
  await expect(page.locator('.mall-item-name').first()).toBeVisible()
  const toasts = await watchToasts(page)
  await (await refused).finished()
  await drawn(page)
  expect(await toasts()).toEqual([])
})
