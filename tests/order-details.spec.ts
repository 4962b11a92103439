import type { Locator, Page } from '@playwright/test'
import { signIn } from './passenger'
import { answerPhone, leaveAndReturn, payInBrowser, tellPhone } from './phone'
import {
  addFault,
  changeAnswer,
  clearFaults,
  expect,
  holdCalls,
  listed,
  pass,
  pressButton,
  setClock,
  setConfig,
  setSwitch,
  test,
} from './sandbox'
import { button, onTop, openAsApp, settledBox, tapTwice } from './screen'

const [MINUTE, HOUR] = [60_000, 3_600_000]
const inDialog = (page: Page, name: string) => page.getByRole('dialog').getByRole('button', { name, exact: true })
const state = (page: Page) => page.locator('.order-state:visible')
const fact = (page: Page, label: string) => page.locator('.order-fact:visible', { hasText: label }).locator('dd')
const footButtons = (page: Page) => page.locator('.qv-foot-bar:visible button')
const phoneShows = (page: Page) => page.locator('stand-in-phone dialog p')
const standsAt = (page: Page, name: string) =>
  expect(state(page).getByRole('heading')).toHaveText(name, { timeout: 10_000 })

async function open(page: Page, name: string, sample: object = {}) {
  await openAsApp(page, await pressButton(page, name, sample))
  await expect(state(page)).toBeVisible()
}

function requestsTo(page: Page, path: string) {
  const sent: string[] = []
  page.on('request', (request) => request.url().includes(path) && sent.push(request.url()))
  return sent
}

/** Taps twice in one place, without time between the taps. The second tap lands on whatever the first has opened. */
async function tapThrough(page: Page, control: Locator) {
  const { x, y, width, height } = await settledBox(control)
  const tap = () => page.touchscreen.tap(x + width / 2, y + height / 2)
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 5000)
  await tap()
  // A sheet begins to move only with the next frames.
  await page.clock.runFor(350)
  await tap()
  await page.clock.resume()
  await page.clock.fastForward(1000)
}

test.beforeEach(({ page }) => signIn(page))

test.describe('a coach order', () => {
  test('is not paid by the double tap that opens its cashier', async ({ page }) => {
    await page.clock.install()
    await open(page, 'coach.return.unpaid')
    const sent = requestsTo(page, 'order/payConfig')
    await tapThrough(page, button(page, '立即支付'))
    await button(page, '確認支付').hover()
    // A button that has just come takes no tap.
    await page.clock.fastForward(1000)
    expect(sent).toEqual([])
    await button(page, '確認支付').tap()
    await expect.poll(() => sent).toHaveLength(1)
  })

  test('is paid at the cashier, and then shows a ticket for each seat and way', async ({ page }) => {
    await open(page, 'coach.return.unpaid')
    await expect(state(page)).toContainText(/還剩00:1[12]:\d\d自動關閉/)
    await button(page, '立即支付').click()
    await button(page, '確認支付').click()
    await answerPhone(page, 'done')
    await expect(page.getByRole('heading', { name: '支付成功' })).toBeVisible()
    await page.goBack()
    await standsAt(page, '待使用')
    await expect(fact(page, '訂單號')).toHaveCount(0)

    const popup = page.getByRole('dialog')
    await button(page, '查看票號').first().click()
    await expect(popup).toContainText(/去程.*票號：T\d+201/)
    await expect(popup.locator('.qv-image.shown')).toHaveCount(6)
    for (const ticket of [/202$/, /203$/, /返程.*301$/]) {
      await inDialog(page, '下一張車票').click()
      await expect(popup).toHaveText(ticket)
    }
    await popup.click({ position: { x: 20, y: 20 } })
    await button(page, '查看票號').last().click()
    await expect(popup).toContainText(/去程.*201/)
  })

  test('shows its tickets by itself when they come after the payment', async ({ page }) => {
    let areIssued = false
    await changeAnswer<{ expressTicketList: unknown[] }>(page, '/app/express/order/', (order) => {
      if (!areIssued) order.expressTicketList = []
    })
    await open(page, 'coach.paid')
    await expect(page.locator('.coach-trip')).toContainText('成人')
    areIssued = true
    await expect(button(page, '查看票號')).toBeVisible()
  })

  test('closes when its time is up, and leaves no mask', async ({ page }) => {
    await setClock(page, { speed: 0 })
    await page.clock.install()
    await open(page, 'coach.unpaid')
    await expect(button(page, '立即支付')).toBeVisible()
    await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 13 * MINUTE)
    await expect(page.locator('.toast-layer.masks')).toBeVisible()
    await expect(button(page, '立即支付')).toHaveCount(0)
    await setClock(page, { jump: 13 * MINUTE })
    await page.clock.resume()
    await standsAt(page, '已取消')
    await expect(page.locator('.toast-layer.masks')).toHaveCount(0)
    await expect(fact(page, '待支付金額')).toHaveText('MOP 320')
    await expect(page.locator('.station-address')).toHaveCount(0)
  })

  test('does without its stations until they come; they lead to a map app, the notice to its page', async ({
    page,
  }) => {
    await addFault(page, { path: 'getTrainsList', kind: 'status', times: 1 })
    await open(page, 'coach.refunded')
    await expect(fact(page, '退款時間')).toHaveText(/^\d{4}-/)
    await expect(page.locator('.station-address h3')).toHaveText(['澳門 · 外港碼頭', '香港 · 太子'])
    await button(page, '外港碼頭').click()
    await expect(page.getByText('請選擇地圖')).toBeVisible()
    await button(page, '取消').click()
    await button(page, '退票須知').click()
    await expect(page.frameLocator('iframe').getByRole('heading', { name: '退票須知' })).toBeVisible()
  })
})

test.describe('an order of goods', () => {
  test('counts past the hour, and is cancelled once the back end agrees', async ({ page }) => {
    await setConfig(page, { zorbOrderCloseTime: 90 })
    await open(page, 'goods.unpaid', { age: 10_000 })
    await expect(state(page)).toContainText(/剩餘 89分\d\d秒/)
    await addFault(page, { path: 'cancelOrder', kind: 'reply', times: 1 })
    await button(page, '取消訂單').click()
    await inDialog(page, '確認').click()
    await expect(page.getByText('系統繁忙')).toBeVisible()
    await standsAt(page, '待支付')

    const sent = requestsTo(page, 'cancelOrder')
    await button(page, '取消訂單').click()
    await tapTwice(inDialog(page, '確認'))
    await standsAt(page, '已取消')
    await expect(footButtons(page)).toHaveCount(0)
    expect(sent).toHaveLength(1)
  })

  test('has no countdown without the setting, and is paid, delivered and received', async ({ page }) => {
    const address = await pressButton(page, 'goods.unpaid')
    await setConfig(page, { zorbOrderCloseTime: null })
    await page.goto(`/#${address}`)
    await expect(state(page)).toHaveText('待支付')
    await button(page, '去支付').click()
    await button(page, '確認支付').click()
    await answerPhone(page, 'done')
    await expect(page.getByRole('heading', { name: '支付成功' })).toBeVisible()
    await setClock(page, { jump: 73 * HOUR })
    await page.goBack()
    await button(page, '確認收貨').click()
    await inDialog(page, '確認').click()
    await expect(page.getByText('確認收貨成功!')).toBeVisible()
    await standsAt(page, '待評價')
  })
})

for (const name of ['coach.paid', 'goods.paid', 'bus.processing'])
  test(`${name}: a lost load can be tried again, and another passenger sees nothing`, async ({ page }) => {
    const address = await pressButton(page, name)
    await addFault(page, { path: address.split('=')[1]!, kind: 'status', times: 1 })
    await page.goto(`/#${address}`)
    await button(page, '重試').click()
    await expect(state(page)).toBeVisible()
    await signIn(page, { phone: '66000001' })
    await onTop(page, '/pages/travel/index')
    await page.goto(`/#${address}`)
    await expect(page.getByRole('paragraph').filter({ hasText: '訂單不存在' })).toBeVisible()
    await expect(state(page)).toHaveCount(0)
  })

test.describe('a chartered bus', () => {
  test('is booked for somebody else once, and paid on the bank’s page', async ({ page }) => {
    await open(page, 'bus.booking')
    await expect(fact(page, '聯繫電話')).toHaveText('+853 66881234')
    await page.getByRole('switch').click()
    await page.getByPlaceholder('預約人').fill('爸爸')
    await page.getByRole('switch').click()
    await page.getByRole('switch').click()
    await expect(page.getByPlaceholder('預約人')).toHaveValue('')
    await page.getByPlaceholder('預約人').fill('媽媽')
    await page.getByRole('textbox', { name: '備註' }).fill('有輪椅')
    await expect.poll(() => page.url()).toContain('aside=')
    await page.reload()
    await expect(state(page)).toContainText(/MOP \d+/)
    await addFault(page, { path: 'order/submit', kind: 'reply', times: 1 })
    await button(page, '立即提交').click()
    await expect(page.getByText('系統繁忙')).toBeVisible()
    await tapTwice(button(page, '立即提交'))
    await standsAt(page, '待支付')
    expect(await listed(page, 'bus.orders')).toEqual([
      expect.stringMatching('isCallOther 1 · 媽媽 00853 66881234 · 有輪椅$'),
    ])

    const sent = requestsTo(page, 'payConfig')
    await button(page, '立即支付').click()
    await expect(page.locator('.bus-bank b')).toHaveText(['中國銀行', '工銀澳門', '大豐銀行'])
    await tapTwice(page.getByRole('button', { name: '工銀澳門' }))
    await payInBrowser(page)
    await standsAt(page, '處理中')
    expect(sent).toEqual([expect.stringContaining('searchType=1&search=tolvikApp%3A%2F%2F')])
    expect(await listed(page, 'payment.payments')).toHaveLength(1)
  })

  test('is ordered with the phone number that was changed on another phone', async ({ page }) => {
    await open(page, 'bus.booking')
    await expect(state(page)).toContainText(/MOP \d+/)
    await changeAnswer<{ phone: string }>(page, 'customer/getInfo', (user) => (user.phone = '66997788'))
    await leaveAndReturn(page)
    await expect(fact(page, '聯繫電話')).toHaveText('+853 66997788')
    await button(page, '立即提交').click()
    await standsAt(page, '待支付')
    expect(await listed(page, 'bus.orders')).toEqual([expect.stringContaining('66997788')])
  })

  test('is not ordered without a price, nor from an address that holds no booking', async ({ page }) => {
    await addFault(page, { path: 'calculatedAmount', kind: 'reply' })
    await open(page, 'bus.booking')
    await expect(page.getByText('系統繁忙')).toBeVisible()
    await clearFaults(page)
    await button(page, '立即提交').click()
    await expect(state(page)).toContainText(/MOP \d+/)
    expect(await listed(page, 'bus.orders')).toEqual([])

    const sent = requestsTo(page, '/charterBus/')
    await openAsApp(page, '/pages/order/charteredBus/ToBeSubmitted?info={"useDay":1}')
    await expect(page.locator('.qv-no-data:visible')).toBeVisible()
    await expect(footButtons(page)).toHaveCount(0)
    expect(sent).toEqual([])
  })

  async function payFromForm(page: Page) {
    await open(page, 'bus.booking')
    await expect(state(page)).toContainText(/MOP \d+/)
    await button(page, '立即提交').click()
    await button(page, '立即支付').click()
    await page.getByRole('button', { name: '工銀澳門' }).click()
    await payInBrowser(page)
  }

  async function submitAgain(page: Page) {
    await tellPhone(page, { back: true })
    await standsAt(page, '待提交')
    await button(page, '立即提交').click()
  }

  test('that may have been paid isn’t ordered again by the form below it, also after a reload', async ({ page }) => {
    await setSwitch(page, 'payment.booking', 'never')
    await payFromForm(page)
    await page.reload()
    await submitAgain(page)
    await standsAt(page, '待支付')
    expect(await listed(page, 'bus.orders')).toHaveLength(1)
  })

  test('that was paid is ordered again by the form below it only after a refund', async ({ page }) => {
    await page.clock.install()
    await payFromForm(page)
    await standsAt(page, '處理中')
    await pass(page, 40 * MINUTE)
    await submitAgain(page)
    await standsAt(page, '處理中')
    expect(await listed(page, 'bus.orders')).toHaveLength(1)
    await button(page, '申請退款').click()
    await inDialog(page, '退款').click()
    await standsAt(page, '退款中')
    await submitAgain(page)
    await standsAt(page, '待支付')
    expect(await listed(page, 'bus.orders')).toHaveLength(2)
  })

  for (const bank of ['中國銀行', '大豐銀行'])
    test(`is paid in the app of ${bank}, which books it late, and takes no second payment meanwhile`, async ({
      page,
    }) => {
      await setClock(page, { speed: 0 })
      await setSwitch(page, 'payment.booking', 'after 20 s')
      await open(page, 'bus.unpaid')
      await addFault(page, { path: 'payConfig', kind: 'reply', times: 1 })
      await button(page, '立即支付').click()
      await page.getByRole('button', { name: bank }).click()
      await expect(page.getByText('系統繁忙')).toBeVisible()
      await page.getByRole('button', { name: bank }).click()
      await answerPhone(page, 'done')
      await expect(page.getByText('正在確認支付結果')).toBeVisible()
      await page.reload()
      await standsAt(page, '待支付')
      await expect(footButtons(page)).toHaveText([/客服/])
      await setClock(page, { jump: 20_000 })
      await standsAt(page, '處理中')
    })

  for (const [name, title, buttons, facts] of [
    ['unpaid', '待支付', ['取消訂單', '立即支付'], ['服務費用']],
    ['processing', '處理中', ['申請退款'], ['支付時間', '服務費用']],
    ['arranged', '進行中', ['申請退款'], ['司機姓名', '車牌號碼', '司機電話', '支付時間', '服務費用']],
    ['completed', '已完成', ['立即評價'], ['司機姓名', '車牌號碼', '支付時間', '服務費用']],
    ['refunding', '退款中', [], []],
    ['refunded', '已退款', [], []],
    ['cancelled', '已取消', [], []],
    ['closed', '已關閉', [], []],
  ] as [string, string, string[], string[]][])
    test(`shows what belongs to the state ${name}`, async ({ page }) => {
      await open(page, `bus.${name}`)
      await standsAt(page, title)
      await expect(footButtons(page)).toHaveText([/客服/, ...buttons])
      await expect(page.locator('.service-facts dt')).toHaveText(facts)
    })

  for (const [step, opener, press] of [
    ['cancelled without its fee', '取消訂單', (page: Page) => inDialog(page, '確認')],
    ['paid again', '立即支付', (page: Page) => page.locator('.bus-bank').first()],
  ] as const)
    test(`that another phone has paid isn’t ${step}`, async ({ page, other }) => {
      await signIn(other)
      const address = await pressButton(page, 'bus.unpaid', { ahead: 5 * HOUR })
      for (const phone of [page, other]) await openAsApp(phone, address)
      await button(page, opener).click()
      await button(other, '立即支付').click()
      await other.locator('.bus-bank').first().click()
      await answerPhone(other, 'done')
      await expect(button(other, '申請退款')).toBeVisible()
      const cancellations = requestsTo(page, 'order/cancel')
      await press(page).click()
      await button(page, '申請退款').click()
      await expect(page.getByRole('dialog')).toContainText('50%')
      expect(cancellations).toEqual([])
      expect(await listed(page, 'payment.payments')).toHaveLength(1)
    })

  test('isn’t paid while its cancellation is on its way', async ({ page }) => {
    await open(page, 'bus.unpaid')
    await button(page, '取消訂單').click()
    const release = await holdCalls(page, 'order/cancel')
    const sent = page.waitForRequest(/order\/cancel/)
    await inDialog(page, '確認').click()
    await sent
    await inDialog(page, '關閉').click()
    await expect(button(page, '立即支付')).toBeDisabled()
    release()
    await standsAt(page, '已取消')
  })

  test('isn’t cancelled while nobody can tell whether it was paid', async ({ page }) => {
    await open(page, 'bus.unpaid')
    await button(page, '取消訂單').click()
    const cancellations = requestsTo(page, 'order/cancel')
    await addFault(page, { path: 'charterBus/order/', kind: 'reply', times: 1 })
    await inDialog(page, '確認').click()
    await expect(page.getByText('系統繁忙')).toBeVisible()
    expect(cancellations).toEqual([])
    await inDialog(page, '確認').click()
    await standsAt(page, '已取消')
  })

  test('names the fee of its table, and asks for the refund once', async ({ page }) => {
    await open(page, 'bus.processing')
    await button(page, '服務說明').click()
    await expect(page.getByRole('row', { name: /^12 小時/ })).toHaveText(/< 24小時\s*30%/)
    await expect(page.getByRole('dialog')).toContainText('濠江旅遊車行')
    await inDialog(page, '確認').click()
    await button(page, '申請退款').click()
    await expect(page.getByRole('dialog')).toContainText(/不足 24小時 .*收取 30% /)
    await addFault(page, { path: 'order/cancel', kind: 'reply', times: 1 })
    await inDialog(page, '退款').click()
    await expect(page.getByText('系統繁忙')).toBeVisible()

    const sent = requestsTo(page, 'order/cancel')
    await tapTwice(inDialog(page, '退款'))
    await standsAt(page, '退款中')
    expect(sent).toHaveLength(1)
  })

  test('isn’t refunded at a higher fee than its open sheet names', async ({ page }) => {
    await page.clock.install()
    await open(page, 'bus.processing', { ahead: 12 * HOUR + 5 * MINUTE })
    await button(page, '申請退款').click()
    await expect(page.getByRole('dialog')).toContainText('收取 30%')
    await pass(page, 10 * MINUTE)
    const sent = requestsTo(page, 'order/cancel')
    await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 1000)
    await inDialog(page, '退款').click()
    await expect(page.getByRole('dialog')).toContainText('收取 50%')
    // An impatient second tap was meant for the lower fee.
    await expect(inDialog(page, '退款')).toBeDisabled()
    await page.clock.resume()
    expect(sent).toEqual([])
    await inDialog(page, '退款').click()
    await standsAt(page, '退款中')
  })

  test('is refunded only once its fee is known, and calls no cancellation free before', async ({ page }) => {
    await page.clock.install()
    // The first call for the fees gets no answer.
    await page.route(/serviceRule/, () => {}, { times: 1 })
    await open(page, 'bus.processing')
    await button(page, '服務說明').click()
    await expect(page.getByRole('dialog')).toContainText('濠江旅遊車行')
    await expect(page.getByRole('row')).toHaveCount(0)
    await inDialog(page, '確認').click()
    await button(page, '申請退款').click()
    await expect(inDialog(page, '退款')).toBeDisabled()
    await page.clock.fastForward(10_000)
    await expect(page.getByRole('dialog')).toContainText(/收取 30% /)
    await expect(inDialog(page, '退款')).toBeEnabled()
  })

  for (const [name, opener, sender, call] of [
    ['processing', '申請退款', '退款', 'order/cancel'],
    ['completed', '立即評價', '匿名評價', 'evaluation/submit'],
    ['unpaid', '立即支付', '大豐銀行', 'order/payConfig'],
  ] as const)
    test(`a double tap on ${opener} only opens its sheet`, async ({ page }) => {
      await page.clock.install()
      await open(page, `bus.${name}`)
      const sent = requestsTo(page, call)
      const sends = page.getByRole('dialog').getByRole('button', { name: sender })
      await tapThrough(page, button(page, opener))
      await sends.hover()
      await page.clock.fastForward(1000)
      expect(sent).toEqual([])
      await sends.tap()
      await expect.poll(() => sent).toHaveLength(1)
    })

  test('is not ordered by a double tap that closes the notice', async ({ page }) => {
    await page.clock.install()
    await open(page, 'bus.booking')
    await expect(state(page)).toContainText(/MOP \d+/)
    const sent = requestsTo(page, 'order/submit')
    await button(page, '預約須知').click()
    await tapThrough(page, inDialog(page, '確認'))
    expect(sent).toEqual([])
    await button(page, '立即提交').tap()
    await standsAt(page, '待支付')
  })

  test('is paid at a bank whose number comes as a text', async ({ page }) => {
    await page.route('**/pay/configList*', (route) =>
      route.fulfill({ json: { code: 200, data: [{ id: '3', name: '大豐銀行' }] } }),
    )
    await open(page, 'bus.unpaid')
    await button(page, '立即支付').click()
    await page.getByRole('button', { name: '大豐銀行' }).click()
    await answerPhone(page, 'done')
    await standsAt(page, '處理中')
  })

  test('says so when there is no bank to pay at', async ({ page }) => {
    await addFault(page, { path: 'configList', kind: 'reply', reply: { code: 200, data: null } })
    await open(page, 'bus.unpaid')
    await button(page, '立即支付').click()
    await expect(page.getByRole('dialog')).toContainText('數據為空')
  })

  test('calls its driver', async ({ page }) => {
    await open(page, 'bus.arranged')
    await expect(page.getByText('距離出發時間還有').locator('..')).toContainText(/01:5\d:\d\d/)
    await button(page, '司機電話').click()
    await expect(phoneShows(page)).toHaveText('tel:66280066')
  })

  test.describe('in English', () => {
    test.use({ locale: 'en-US' })

    test('keeps a rating through a closed sheet and a failure, and shows it afterwards', async ({ page }) => {
      await open(page, 'bus.completed')
      await button(page, 'Rate Now').click()
      await inDialog(page, 'Vehicle Hygiene').click()
      await inDialog(page, 'General').click()
      await inDialog(page, 'Close').click()
      await button(page, 'Rate Now').click()
      await expect(page.getByRole('button', { pressed: true })).toHaveText([
        'General',
        'The vehicle is relatively clean',
      ])
      await addFault(page, { path: 'evaluation/submit', kind: 'reply', times: 1 })
      await inDialog(page, 'Anonymous Comment').click()
      await expect(page.getByText('系統繁忙')).toBeVisible()

      const sent = requestsTo(page, 'evaluation/submit')
      await tapTwice(inDialog(page, 'Anonymous Comment'))
      await expect(page.locator('.toast')).toHaveText(/Submi/)
      await expect(fact(page, 'Comment Content')).toHaveText('The vehicle is relatively clean')
      await expect(footButtons(page)).toHaveText(['Contact support'])
      expect(sent).toHaveLength(1)
      expect(await listed(page, 'bus.orders')).toEqual([expect.stringContaining('level 2: ')])
    })
  })
})
