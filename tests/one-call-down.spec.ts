import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { answerPhone, steerPhone } from './phone'
import { day, listed, pressButton, expect as expectSoon, setSwitch, test } from './sandbox'
import { button, heading, onTop, openAsApp, waveAwayPopups } from './screen'

/**
 * The calls without which nobody can go a way, by the ends of their paths. A star stands for an id. All others are spare,
 * and the passenger must get through when they fail.
 */
const NEEDED = {
  taxi: [
    // Says whether a taxi needs a drop-off, and so which way it is.
    'config/getConfig',
    'geocode/regeo',
    'assistant/inputtips',
    'queryEmptyVehicleList',
    'livery/order/submit',
    'livery/order/*',
    // Without it the ride's page hears of the driver only every 30 s.
    'realTimeOrderSearch',
  ],
  deal: ['groupSaleList', 'bizLifeGroup/getInfo', 'saleOrder/submitOrder', 'saleOrder/getInfo/*'],
  mall: [
    'bizLifeMaterialSale/list',
    'bizLifeMaterialSale/getInfo/*',
    'bizLifeMaterialReceiveAddress/list',
    'listByBusinessId',
    'sysCustomerCoupon/listForOrder',
    'saleOrder/submitOrder',
    'saleOrder/saleHisOrder',
    'saleOrder/getInfo/*',
  ],
  coach: ['getStations', 'getTrains', 'getConfigList', 'submitExpress', 'express/order/*'],
}
const NEEDED_TO_PAY = ['pay/configList', 'payConfig']

type Way = keyof typeof NEEDED

/** A step may wait up to ten seconds for a call that it can do without, and the next step again. */
const expect = expectSoon.configure({ timeout: 30_000 })

const seen = (page: Page, selector: string) => page.locator(`${selector}:visible`)

const ways: Record<Way, (page: Page) => Promise<void>> = {
  async taxi(page) {
    await page.goto('/')
    await expect(button(page, /出發/)).toBeVisible()
    await button(page, '輸入目的地').click()
    await page.getByRole('searchbox').fill('路環')
    await seen(page, '.site-item').filter({ hasText: '路環' }).first().click()
    await button(page, '確認呼叫').click()
    await expect(page.getByRole('timer')).toContainText('正在尋找')
    for (let step = 0; step < 5; step++) await pressButton(page, 'ride.next')
    await button(page, /^去支付/).click()
  },
  async deal(page) {
    await page.goto('/#/pages/life/purchase/index')
    await seen(page, '[id="103"]').first().click()
    await seen(page, '.buy-button').click()
    await expect(button(page, '立即支付')).toHaveAttribute('aria-busy', 'false')
    await button(page, '立即支付').click()
  },
  async mall(page) {
    await page.goto('/#/pagesMall/pages/product/index')
    await button(page, /^搜索 /).click()
    await page.getByRole('searchbox').fill('花磚馬克杯')
    await page.getByRole('searchbox').press('Enter')
    await button(page, /花磚馬克杯.*MOP/).click()
    await button(page, /購買$/).click()
    await page.getByRole('dialog').getByRole('button', { name: /購買$/ }).click()
    await onTop(page, '/pagesMall/pages/order/create')
    await button(page, '立即購買').last().click()
  },
  async coach(page) {
    await page.goto('/#/pages/HkMacao/index')
    await expect(seen(page, '.coach-leg-end').first()).toContainText('外港碼頭')
    await button(page, /查詢/).click()
    await page.getByRole('button', { name: day(2, 'MM月DD日') }).click()
    await seen(page, '.trip-card').filter({ hasText: 'Z109' }).getByRole('button').click()
    await page.getByRole('group', { name: '成人' }).getByRole('button', { name: '+' }).click()
    await page.getByRole('checkbox').click()
    await button(page, '確認提交').click()
    await button(page, '立即付款').click()
  },
}

async function confirm(page: Page) {
  await expect(page.getByRole('radio', { name: '中國銀行' })).toBeChecked()
  await button(page, '確認支付').click()
  await answerPhone(page, 'done')
}

async function pay(page: Page) {
  await confirm(page)
  await expect(heading(page, '支付成功')).toBeVisible()
}

/** The path of a back-end call, with a star for each id. Empty for any other request. */
const callOf = ({ pathname }: URL) =>
  /^\/\w+-api\//.test(pathname) ? pathname.replace(/\/\w*\d\w*(?=\/|$)/g, '/*') : ''

const isAmong = (ends: string[], call: string) => [...ends, ...NEEDED_TO_PAY].some((end) => call.endsWith(`/${end}`))
const isNeeded = (way: Way, call: string) => isAmong(NEEDED[way], call)

for (const way of Object.keys(ways) as Way[])
  for (const fault of ['refused', 'silent'] as const)
    test(`nobody is stopped by calls that the way doesn’t need: ${way}, ${fault}`, async ({ page }) => {
      test.slow()
      page.setDefaultTimeout(30_000)
      const failed = new Set<string>()
      let answered = new Set<string>()
      await steerPhone(page, { permissions: { notification: 'authorized', location: 'authorized' } })
      await setSwitch(page, 'ride.pace', 'only step by step')
      await signIn(page)
      await waveAwayPopups(page)
      await page.route(
        (url) => callOf(url) !== '' && !isNeeded(way, callOf(url)) && !answered.has(callOf(url)),
        async (route) => {
          failed.add(callOf(new URL(route.request().url())))
          if (fault === 'refused') await route.fulfill({ json: { code: 500, msg: '系統繁忙' } })
        },
      )
      try {
        await ways[way](page)
        await pay(page)
        // Some calls are only made after the answers to others.
        answered = new Set(failed)
        await page.goto('about:blank')
        await ways[way](page)
        await pay(page)
      } catch (failure) {
        throw new Error(`These calls have failed: ${[...failed].join(', ')}`, { cause: failure })
      }
      expect([...failed]).toContain('/prod-api/app/pay/discountTitleList')
    })

/**
 * The unpaid orders: the call that loads one at the cashier, and the button on its own page. Those without a button are
 * paid from a web page, which opens the cashier.
 */
const unpaid: Record<string, [call: string, pay?: string | RegExp]> = {
  'ride.unpaid': ['livery/order/*', /^去支付/],
  'dealOrder.unpaid': ['saleOrder/getInfo/*', /繼續支付/],
  'mallOrder.unpaid': ['saleOrder/saleHisOrder', /繼續付款/],
  'mallOrder.points': ['saleOrder/getInfo/*', /繼續付款/],
  'coach.return.unpaid': ['express/order/*', '立即支付'],
  'goods.unpaid': ['zorb/detail/*', '去支付'],
  'payment.package': ['getOrder/*'],
  'payment.charter': ['travelCharterOrder/info/*'],
  'payment.surcharge': ['travelCharterOrderSurcharge/info/*'],
  'payment.pointsMall': ['pointsMallSaleOrder/getInfo/*'],
  'partner.noodles': ['getTransactionInfo/*'],
}

for (const [sample, [call, name]] of Object.entries(unpaid))
  test(`an order is paid although all other calls hang from its own page on: ${sample}`, async ({ page }) => {
    test.slow()
    page.setDefaultTimeout(30_000)
    await signIn(page)
    await waveAwayPopups(page)
    const address = await pressButton(page, sample)
    await openAsApp(page, name ? address : '/pages/personal/setting/about')
    if (name) await expect(button(page, name)).toBeVisible()
    await page.waitForLoadState('networkidle')
    await page.route(
      (url) => callOf(url) !== '' && !isAmong([call], callOf(url)),
      () => {},
    )
    await (name ? button(page, name).click() : openAsApp(page, address))
    await confirm(page)
    await expect.poll(() => listed(page, 'payment.payments')).toHaveLength(1)
  })
