import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import type { PurchaseOrder } from '../src/common/api/purchase'
import { signIn } from './passenger'
import { answerPhone } from './phone'
import {
  MORNING,
  addFault,
  changeAnswer,
  clearFaults,
  day,
  expect,
  holdCalls,
  listed,
  pass,
  pressButton,
  setClock,
  test,
} from './sandbox'
import { button, heading, onTop, queryOf, tapTwice, toast } from './screen'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const PAGES = '/pages/order/groupPurchase'

const state = (page: Page) => page.locator('.order-state:visible')
const fact = (page: Page, label: string) => page.locator('.order-fact:visible', { hasText: label }).locator('dd')
const footButtons = (page: Page) => page.locator('.qv-foot-bar:visible button')
const groups = (page: Page) => page.locator('.voucher-group:visible h4')
const qrCode = (page: Page) => page.locator('.voucher-code[role=img]:visible img')
const inSheet = (page: Page, name: string) => page.getByRole('dialog').getByRole('button', { name, exact: true })
const backAtOrder = (page: Page) => onTop(page, `${PAGES}/groupPurchase`)

async function open(page: Page, name: string, sample: object = {}) {
  await page.goto(`/#${await pressButton(page, `dealOrder.${name}`, sample)}`)
  await expect(state(page)).toBeVisible()
}

function bodiesTo(page: Page, call: string) {
  const sent: Record<string, unknown>[] = []
  page.on('request', (request) => request.url().endsWith(call) && sent.push(request.postDataJSON()))
  return sent
}

async function pickStore(page: Page, row: RegExp, store: RegExp) {
  await button(page, row).click()
  await tapTwice(button(page, store))
  await expect(button(page, row)).toContainText(store)
}

/** Turns the open calendar forward if the day lies in a later month. */
async function pickDay(page: Page, date: string) {
  const sheet = page.getByRole('dialog')
  await expect(sheet.locator('.calendar-day[aria-pressed=true]')).toBeVisible()
  if (!(await sheet.innerText()).includes(dayjs(date).format('YYYY年M月'))) await inSheet(page, '下個月').click()
  await inSheet(page, String(dayjs(date).date())).click()
  await inSheet(page, '確認').click()
}

async function chooseReason(page: Page) {
  await button(page, /退款原因/).click()
  await page.getByRole('radio', { name: '預約不上' }).click()
  await inSheet(page, '確認').click()
}

async function fillTraveler(form: ReturnType<Page['locator']>, name: string) {
  await form.getByLabel('姓名').fill(name)
  await form.getByLabel('拼音姓').fill('chan')
  await form.getByLabel('拼音名').fill('ka ian')
}

test.beforeEach(({ page }) => signIn(page))

test('an order is paid, shows its vouchers and the won coupon once, and is bought again', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await open(page, 'unpaid', { age: 3.5 * MINUTE })
  await expect(state(page)).toContainText(/請在00:08:[0-3]\d內完成支付/)
  await expect(footButtons(page)).toHaveText(['取消訂單', 'MOP804 繼續支付'])
  await button(page, /繼續支付/).click()
  await button(page, '確認支付').click()
  await answerPhone(page, 'done')
  await expect(heading(page, '支付成功')).toBeVisible()
  await page.locator('.paid-view > .qv-main-button').click()

  await expect(heading(page, '恭喜獲得')).toBeVisible()
  await inSheet(page, '關閉').click()
  await expect(qrCode(page)).toBeVisible()
  await expect(groups(page)).toHaveText(['待使用（3張）'])
  await expect(fact(page, '手機號碼')).toHaveText('668***34')
  await expect(fact(page, '支付方式')).toHaveText('中銀支付')
  await button(page, '複製').click()
  await expect(toast(page)).toHaveText('訂單號複製成功')
  await expect(fact(page, '訂單號')).toContainText(await page.evaluate(() => navigator.clipboard.readText()))
  await button(page, '更多').click()
  await expect(page.locator('.order-note', { hasText: '使用規則' })).toBeVisible()

  await pressButton(page, 'dealOrder.use')
  await button(page, '更多適用門店').click()
  await expect(page.locator('.order-stores')).toContainText('營業時間 : 11:30-22:00')
  await expect(page.locator('.order-stores button')).toHaveCount(0)
  await page.goBack()
  await expect(groups(page)).toHaveText(['待使用（2張）', '已使用'])
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await button(page, '再來一單').click()
  await expect.poll(() => queryOf(page)).toEqual({ id: '107', marketType: 'group' })
})

test('vouchers appear by themselves, through lost answers', async ({ page }) => {
  await setClock(page, { speed: 0 })
  await open(page, 'issuing')
  await expect(page.getByText('正在生成券碼')).toBeVisible()
  await addFault(page, { path: 'saleOrder/getInfo', kind: 'lost', times: 1 })
  await setClock(page, { jump: 5000 })
  await expect(qrCode(page)).toBeVisible()
})

test('an order is cancelled once, after a refusal, and its row in the list follows', async ({ page }) => {
  await pressButton(page, 'dealOrder.unpaid')
  await page.goto('/#/pages/order/index')
  await page.getByRole('tab', { name: '吃喝玩樂' }).click()
  await button(page, '立即支付').click()
  const sent = bodiesTo(page, 'orderCancel')
  await addFault(page, { path: 'orderCancel', kind: 'reply', reply: { code: 500, msg: '系統繁忙' }, times: 1 })
  await button(page, '取消訂單').click()
  await page.getByRole('radio', { name: '忘了使用優惠券' }).click()
  await inSheet(page, '確認').click()
  await expect(toast(page)).toHaveText('系統繁忙')
  await tapTwice(inSheet(page, '確認'))
  await expect(state(page)).toContainText('您的訂單已取消')
  await expect(footButtons(page)).toHaveText(['再來一單'])
  expect(sent.map(({ cancelReason }) => cancelReason)).toEqual([3, 3])
  await page.goBack()
  await expect(page.locator('.order-card:visible')).toContainText('已取消')
})

test('two of three vouchers are refunded once, and the money arrives', async ({ page }) => {
  await open(page, 'paid')
  const sent = bodiesTo(page, 'orderRefund')
  await button(page, '申請退款').click()
  await button(page, '+').click()
  await expect(page.locator('.refund-form .order-amount')).toHaveText('MOP 536')
  await button(page, '申請退款').click()
  await expect(toast(page)).toHaveText('請選擇退款原因')
  await button(page, /退款原因/).click()
  await page.getByRole('radio', { name: '預約不上' }).click()
  await inSheet(page, '暫不退款').click()
  await page.getByLabel('退款說明').fill('改天再來')
  await tapTwice(button(page, '申請退款'))
  await expect(toast(page)).toHaveText('退款申請已提交')
  await tapTwice(button(page, '申請退款'))

  await backAtOrder(page)
  await expect(groups(page)).toHaveText(['待使用（1張）', '退款中'])
  const ticketIds = (await page.locator('.voucher-group s').allInnerTexts()).join()
  expect(sent).toMatchObject([
    { ticketNumber: 2, refundAmount: 536, refundReason: 34, refundRemark: '改天再來', ticketIds },
  ])
  await pressButton(page, 'dealOrder.finishRefund')
  await pressButton(page, 'dealOrder.expire')
  await page.reload()
  await expect(groups(page)).toHaveText(['待使用（1張）', '已退款'])
  await expect(footButtons(page)).toHaveText(['申請退款', '再來一單'])

  await footButtons(page).first().click()
  await onTop(page, `${PAGES}/applyForRefund`)
  await page.reload()
  await expect(page.getByText('頁面已失效')).toBeVisible()
  await expect(button(page, '申請退款')).toHaveCount(0)
})

test('a refund takes the spare voucher, and a returned one is no longer booked', async ({ page }) => {
  // The first voucher is returned, and the second one booked.
  await changeAnswer<Pick<PurchaseOrder, 'ticket'>>(page, 'life/saleOrder/getInfo', ({ ticket }) => {
    for (const voucher of ticket.slice(0, 2)) Object.assign(voucher, { bookUseStoreId: 51, bookUseDate: day(1) })
    ticket[0]!.status = 3
  })
  await open(page, 'toBook')
  const [booked, spare] = await page.locator('.voucher-group b').allInnerTexts()
  await button(page, '預訂詳情').click()
  await expect(fact(page, '已選券碼')).toHaveText(booked!)
  await page.goBack()

  const sent = bodiesTo(page, 'orderRefund')
  await button(page, '申請退款').click()
  await expect(page.locator('.returned-vouchers')).toHaveText(`退回券碼${spare}`)
  await chooseReason(page)
  await button(page, '申請退款').click()
  await expect.poll(() => sent.map(({ ticketIds }) => ticketIds)).toEqual([spare])
})

test('a refund tells whose voucher goes back, and the booking keeps the other traveller', async ({ page }) => {
  const travellers = page.getByRole('button', { name: /^出行人/ })
  await open(page, 'travellers')
  await expect(travellers).toHaveCount(2)
  await button(page, '申請退款').click()
  await expect(page.locator('.returned-vouchers')).toContainText(`${day(5)} 陳嘉欣`)
  await chooseReason(page)
  await button(page, '申請退款').click()
  await backAtOrder(page)
  await expect(travellers).toHaveCount(1)
  await expect(fact(page, '姓名')).toContainText('陳子朗')
})

test('a refused refund goes on with the vouchers that are left', async ({ page }) => {
  await open(page, 'paid')
  await button(page, '申請退款').click()
  await button(page, '+').click()
  await button(page, '+').click()
  await chooseReason(page)
  await pressButton(page, 'dealOrder.use')
  await button(page, '申請退款').click()
  await expect(toast(page)).toHaveText('券碼不可用')
  await expect(page.getByText('最多可退2張')).toBeVisible()
  await button(page, '申請退款').click()
  await backAtOrder(page)
  await expect(groups(page)).toHaveText(['已使用', '退款中'])
})

test('each of two phones returns a voucher of its own', async ({ page, other }) => {
  await signIn(other)
  const address = await pressButton(page, 'dealOrder.paid')
  for (const phone of [page, other]) {
    await phone.goto(`/#${address}`)
    await button(phone, '申請退款').click()
    await chooseReason(phone)
  }
  await button(page, '申請退款').click()
  await expect(toast(page)).toHaveText('退款申請已提交')
  await button(other, '申請退款').click()
  await expect(toast(other)).toHaveText('券碼不可用')
  await button(other, '申請退款').click()
  await expect(toast(other)).toHaveText('退款申請已提交')
  await expect(groups(other)).toHaveText(['待使用（1張）', '退款中'])
})

test('a voucher that was booked on another phone isn’t returned for a spare one', async ({ page }) => {
  const returned = page.locator('.returned-vouchers li')
  await open(page, 'toBook')
  await button(page, '申請退款').click()
  await chooseReason(page)
  const sent = bodiesTo(page, 'orderRefund')
  await changeAnswer<PurchaseOrder>(page, 'saleOrder/getInfo', ({ ticket: [first] }) =>
    Object.assign(first!, { bookUseStoreId: 51, bookUseDate: day(3), bookUseTime: '11:00-12:00' }),
  )
  await button(page, '申請退款').click()
  await expect(toast(page)).toHaveText('訂單已有變動，請核對')
  await expect(returned).toHaveText(/0002$/)
  expect(sent).toEqual([])
  await button(page, '申請退款').click()
  await expect(toast(page)).toHaveText('退款申請已提交')
  expect(sent).toEqual([expect.objectContaining({ ticketIds: expect.stringMatching(/0002$/) })])
})

test('a confirmed order shows its code in place of vouchers', async ({ page }) => {
  await open(page, 'toConfirm')
  await expect(state(page)).toContainText('商家將在2小時內確認')
  await setClock(page, { jump: MINUTE })
  await page.reload()
  await expect(page.locator('.confirm-code')).toHaveText(/\(確認碼：CF\d{6}\)/)
  await expect(fact(page, '已選門店')).toHaveText('海灣度假酒店（路氹）')
  await expect(page.locator('.voucher-block')).toHaveCount(0)
})

test('vouchers are booked although package, stores and slots failed at first, and are then viewed', async ({
  page,
}) => {
  let failed = 0
  page.on('response', (answer) => answer.status() === 503 && failed++)
  for (const path of ['getGoodsInfo', 'getStoreInfo', 'getUseTimeRange'])
    await addFault(page, { path, kind: 'status', status: 503 })
  await open(page, 'toBook')
  await expect.poll(() => failed).toBe(3)
  await button(page, '預訂').click()
  await expect.poll(() => failed).toBe(6)
  await clearFaults(page)
  await backAtOrder(page)
  // The deal is closed on holidays, and the walk must pass on every day of the year.
  await addFault(page, { path: 'oliday', kind: 'reply', reply: { code: 200, data: [] } })
  const sent = bodiesTo(page, 'submitTicketUseTime')
  await button(page, '預訂').click()

  await button(page, /使用日期/).click()
  await expect(toast(page)).toHaveText('請先選擇使用門店')
  await pickStore(page, /^使用門店/, /新口岸/)
  await button(page, /使用日期/).click()
  await pickDay(page, day(3))
  await expect(button(page, '11:00-12:00')).toBeDisabled()
  await expect(button(page, '14:00-15:00')).toHaveAttribute('aria-pressed', 'true')

  await button(page, '+').click()
  await fillTraveler(page.getByRole('group', { name: '出行人1' }), '陳嘉欣')
  await button(page, '確認').click()
  await expect(toast(page)).toContainText('出行人2')
  await fillTraveler(page.getByRole('group', { name: '出行人2' }), '陳子朗')
  await page.getByRole('textbox', { name: '手機號碼' }).fill('66123456')
  await page.getByLabel('聯繫郵箱').fill('kaian@example.com')
  await tapTwice(button(page, '確認'))
  await expect(toast(page)).toHaveText('日期選擇成功')
  await backAtOrder(page)
  expect(sent).toHaveLength(1)

  await button(page, '預訂詳情').click()
  await expect(heading(page, '預訂詳情')).toBeVisible()
  await expect(fact(page, '已選日期')).toHaveText(day(3))
  await expect(fact(page, '已選時段')).toHaveText('14:00-15:00')
  await expect(fact(page, '已選券碼')).toHaveText(/^\d+0001、\d+0002$/)
  await expect(fact(page, '姓名')).toHaveText(['陳嘉欣（CHAN KA IAN）', '陳子朗（CHAN KA IAN）'])
  await expect(fact(page, '手機號碼')).toHaveText('661***56')
  await page.goBack()
  await button(page, '預訂').click()
  await expect(page.getByText('最多可選1張')).toBeVisible()
})

test('a refused booking goes on with the vouchers that are left', async ({ page }) => {
  await addFault(page, { path: 'oliday', kind: 'reply', reply: { code: 200, data: [] } })
  await open(page, 'toBook')
  await button(page, '預訂').click()
  await pickStore(page, /^使用門店/, /新口岸/)
  await button(page, /使用日期/).click()
  await pickDay(page, day(3))
  await fillTraveler(page.getByRole('group', { name: '出行人1' }), '陳嘉欣')
  await page.getByRole('textbox', { name: '手機號碼' }).fill('66123456')
  await page.getByLabel('聯繫郵箱').fill('kaian@example.com')
  await pressButton(page, 'dealOrder.use')
  await button(page, '確認').click()
  await expect(toast(page)).toHaveText('券碼不可用')
  await expect(page.getByText('最多可選2張')).toBeVisible()
  await button(page, '確認').click()
  await backAtOrder(page)
  await expect(button(page, '預訂詳情')).toBeVisible()
})

test('a voucher is booked although its package is no longer told', async ({ page }) => {
  await addFault(page, { path: 'getGoodsInfo', kind: 'reply', reply: { code: 500, msg: '商品不存在' } })
  await open(page, 'toBook')
  await button(page, '預訂').click()
  await pickStore(page, /^使用門店/, /新口岸/)
  await button(page, /使用日期/).click()
  await expect(page.getByRole('dialog').locator('.calendar-day:enabled').first()).toBeVisible()
})

test('stores that never come cover a voucher’s code for ten seconds at most', async ({ page }) => {
  await page.clock.install()
  await addFault(page, { path: 'getStoreInfo', kind: 'silent' })
  await open(page, 'toBook')
  await button(page, '預訂').click()
  await expect(toast(page)).toContainText('加載中')
  await page.clock.fastForward(12_000)
  await expect(toast(page)).not.toContainText('加載中')
})

test('what comes beside an order moves nothing', async ({ page }) => {
  for (const [sample, below] of [
    ['toBook', '更多適用門店'],
    ['travellers', '聯繫郵箱'],
  ] as const) {
    const held = await Promise.all(['getStoreInfo', 'getGoodsInfo', 'dataList'].map((path) => holdCalls(page, path)))
    await open(page, sample)
    const row = page.locator('.order-page').getByText(below)
    const { y } = (await row.boundingBox())!
    held.forEach((release) => release())
    await expect(heading(page, '訂單信息')).toBeVisible()
    await expect(page.locator('.order-page .spinner')).toHaveCount(0)
    expect((await row.boundingBox())!.y).toBeCloseTo(y, 0)
    await page.unrouteAll()
  }
})

test('a booking for today begins with a slot that lies ahead', async ({ page }) => {
  await page.clock.install()
  await addFault(page, { path: 'oliday', kind: 'reply', reply: { code: 200, data: [] } })
  await changeAnswer<{ saleGoodsExtent: object }>(page, 'saleOrder/getInfo', ({ saleGoodsExtent }) =>
    Object.assign(saleGoodsExtent, { earliestDay: 0, deferTime: '' }),
  )
  const slots = ['09:00-10:00', '20:00-22:00']
  await addFault(page, { path: 'getUseTimeRange', kind: 'reply', reply: { code: 200, data: slots } })
  await open(page, 'toBook')
  await button(page, '預訂').click()
  await pickStore(page, /^使用門店/, /新口岸/)
  await button(page, /使用日期/).click()
  await pickDay(page, day(0))
  await expect(button(page, slots[0]!)).toBeDisabled()
  await expect(button(page, slots[1]!)).toHaveAttribute('aria-pressed', 'true')
  // The time slot ends while the form is open.
  await pass(page, 12 * HOUR)
  await button(page, '確認').click()
  await expect(toast(page)).toHaveText('請選擇使用時段')
  await expect(button(page, slots[1]!)).toBeDisabled()
})

test('a date is changed among the days of the chosen store alone', async ({ page }) => {
  await open(page, 'dated')
  await expect(fact(page, '證件號碼')).toHaveText('51****67')
  await expect(page.getByText(`${day(5)} 22:00 到期`)).toBeVisible()
  await button(page, '修改使用日期').click()
  await pickStore(page, /^使用門店/, /路氹）/)
  await expect(page.getByText('選擇數量')).toHaveCount(0)
  await button(page, /使用日期/).click()
  await pickDay(page, day(7))

  await addFault(page, { path: 'getGoodsStock', kind: 'status', status: 503 })
  await pickStore(page, /^使用門店/, /新口岸/)
  await button(page, /使用日期/).click()
  await expect(inSheet(page, '重試')).toBeVisible()
  await expect(page.locator('.calendar-day:enabled')).toHaveCount(0)
  await clearFaults(page)
  await inSheet(page, '重試').click()
  await expect(page.locator('.calendar-day[aria-pressed=true]')).toHaveText(String(dayjs(day(7)).date()))
  await inSheet(page, '確認').click()

  // Nobody has to type the traveller again.
  await expect(page.locator('.travelers')).toContainText('澳門身份證')
  await button(page, '確認').click()
  await backAtOrder(page)
  await expect(state(page)).toContainText(`請在${day(7)}當天使用`)
  await expect(fact(page, '證件號碼')).toHaveText('51****67')
  await expect(fact(page, '已選門店')).toHaveText('海灣度假酒店（新口岸）')
})

test('the form for another date begins with the first traveller, phone and e-mail', async ({ page }) => {
  await changeAnswer<PurchaseOrder>(page, 'saleOrder/getInfo', (order) => (order.saleGoodsExtent.appModify = 1))
  await open(page, 'travellers')
  await button(page, '修改使用日期').click()
  const form = page.locator('.travelers')
  await expect(form.getByLabel('姓名', { exact: true })).toHaveValue('陳嘉欣')
  await expect(form.getByRole('textbox', { name: '手機號碼' })).toHaveValue('66123456')
  await expect(form.getByLabel('聯繫郵箱')).toHaveValue('kaian@example.com')
})

test('the calendar opens on the first day that can be booked, and moves on at the cut-off', async ({ page }) => {
  const picked = page.locator('.calendar-day[aria-pressed=true]')
  await page.clock.install()
  await setClock(page, { reads: MORNING.hour(17).minute(50).valueOf() })
  await open(page, 'dated')
  await button(page, '修改使用日期').click()
  await pickStore(page, /^使用門店/, /路氹）/)
  await button(page, /使用日期/).click()
  await expect(picked).toHaveText(String(dayjs(day(1)).date()))
  await pass(page, 10 * MINUTE)
  await expect(picked).toHaveText(String(dayjs(day(2)).date()))
  await inSheet(page, '確認').click()
  await expect(button(page, /^使用日期/)).toContainText(day(2))
})

test('a visit is reserved for the time that was tapped, and whoever goes back is not sent further', async ({
  page,
}) => {
  await page.clock.install()
  await open(page, 'toReserve')
  await button(page, '預約').click()
  await button(page, /明天/).click()
  await button(page, '13:30').click()
  await page.getByRole('tab', { name: '18:00-21:00' }).click()
  await expect(button(page, '21:00')).toBeInViewport()
  await page.getByLabel('預約人', { exact: true }).fill('陳嘉欣')
  await page.getByLabel('聯繫電話').fill('66123456')
  await button(page, '立即預約').click()
  await expect(toast(page)).toHaveText('請選擇門店')
  await pickStore(page, /^預約門店/, /官也街店/)
  await button(page, /^預約門店/).click()
  await expect(page.locator('.order-stores [aria-pressed=true]')).toContainText('官也街店')
  await page.goBack()

  await addFault(page, { path: 'orderBook', kind: 'reply', reply: { code: 500, msg: '已約滿' }, times: 1 })
  await button(page, '立即預約').click()
  await expect(toast(page)).toHaveText('已約滿')
  const release = await holdCalls(page, 'orderBook')
  const sent = bodiesTo(page, 'orderBook')
  await tapTwice(button(page, '立即預約'))
  release()
  await expect(toast(page)).toHaveText('預約成功')
  await page.goBack()
  await backAtOrder(page)
  await page.clock.fastForward(5000)
  await backAtOrder(page)
  expect(sent).toHaveLength(1)
  expect((await listed(page, 'dealOrder.orders'))[0]).toContain(
    `reserved 濠江茶室（官也街店） ${day(1)} 13:30 陳嘉欣 66123456`,
  )

  await button(page, '預約').click()
  await onTop(page, `${PAGES}/reservation`)
  await page.reload()
  await expect(button(page, '立即預約')).toHaveCount(0)
  await page.locator('.lost-page button').click()
  await backAtOrder(page)
})

test('an order has one change at a time, on all its pages, and shows it when the passenger has gone back', async ({
  page,
}) => {
  const refund = () => button(page, '申請退款').click()
  const release = await holdCalls(page, 'orderRefund')
  const sent = bodiesTo(page, 'orderRefund')
  await open(page, 'paid')
  for (const outcome of ['加載中', '仍在提交中']) {
    await refund()
    await chooseReason(page)
    await refund()
    await expect(toast(page)).toContainText(outcome)
    await page.goBack()
    await backAtOrder(page)
  }
  release()
  await expect(toast(page)).toHaveText('退款申請已提交')
  await expect(groups(page)).toHaveText(['待使用（2張）', '退款中'])
  expect(sent).toHaveLength(1)
})

test('a refund whose answer is lost counts as under way until the order has told', async ({ page }) => {
  await open(page, 'paid')
  await button(page, '申請退款').click()
  await chooseReason(page)
  const release = await holdCalls(page, 'saleOrder/getInfo')
  await addFault(page, { path: 'orderRefund', kind: 'lost', times: 1 })
  const look = page.waitForRequest(/saleOrder\/getInfo/)
  await button(page, '申請退款').click()
  await look
  await expect(toast(page)).toHaveText('加載中...')
  release()
  await expect(toast(page)).toHaveText('退款申請已提交')
})

test('a visit is reserved for the day that was chosen last', async ({ page }) => {
  async function reserve(place: number) {
    await button(page, '預約').click()
    await page.locator('.reservation-days:visible button').nth(place).click()
    await pickStore(page, /^預約門店/, /官也街店/)
    await page.getByLabel('預約人', { exact: true }).fill('陳嘉欣')
    await page.getByLabel('聯繫電話').fill('66123456')
    await button(page, '立即預約').click()
  }
  const release = await holdCalls(page, 'orderBook')
  await open(page, 'toReserve')
  const first = page.waitForRequest(/orderBook/)
  await reserve(1)
  await first
  await page.goBack()
  await reserve(3)
  await expect(toast(page)).toHaveText('這張訂單的上一項申請仍在提交中，請稍候')
  release()
  await expect(toast(page)).toHaveText('預約成功')
  await button(page, '立即預約').click()
  await backAtOrder(page)
  expect((await listed(page, 'dealOrder.orders'))[0]).toContain(day(3))
})
