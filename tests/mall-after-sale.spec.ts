import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { tellPhone } from './phone'
import {
  addFault,
  callsTo,
  changeAnswer,
  clearFaults,
  expect,
  holdCalls,
  listed,
  pass,
  pressButton,
  test,
} from './sandbox'
import { button, heading, onTop, openAsApp, tapTwice, toast } from './screen'

const APPLY = '/pagesMall/pages/afterSale/apply'
const DETAIL = '/pagesMall/pages/afterSale/detail'
const ORDER = '/pagesMall/pages/order/detail'

const top = (page: Page) => page.locator('.page-frame:visible').last()
const dialog = (page: Page) => page.getByRole('dialog')
const inDialog = (page: Page, name: string) => dialog(page).getByRole('button', { name, exact: true })
const state = (page: Page) => page.locator('.after-sale-state')
const fact = (page: Page, label: string) => top(page).locator('.order-fact', { hasText: label }).locator('dd')
const requests = (page: Page) => listed(page, 'afterSale.requests')
const back = (page: Page) => top(page).getByRole('button', { name: '返回' }).click()

const photo = (name: string, padding = 0) => ({
  name,
  mimeType: 'image/svg+xml',
  buffer: Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30"/>${' '.repeat(padding)}`),
})

async function open(page: Page, name: string, sample = {}) {
  await page.goto(`/#${await pressButton(page, `afterSale.${name}`, sample)}`)
}

async function chooseReason(page: Page, name: string) {
  await button(page, /^退款原因/).click()
  await page.getByRole('radio', { name }).click()
  await inDialog(page, '確定').click()
}

async function addPhotos(page: Page, files: ReturnType<typeof photo>[]) {
  await button(page, /上傳照片/).click()
  const choosing = page.waitForEvent('filechooser')
  await button(page, '从相册选择').click()
  await (await choosing).setFiles(files)
}

test.beforeEach(({ page }) => signIn(page))

test('goods go back by post, from the order to a smaller refund', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await page.goto(`/#${await pressButton(page, 'mallOrder.shipped')}`)
  await button(page, '退款').first().click()
  await inDialog(page, '下一步').click()
  await expect(page.locator('.refund-amount')).toHaveText(/MOP 68\.00\s*已發貨，不退運費\s*最多 MOP 68\.00/)
  await expect(page.getByText('退貨方式')).toBeHidden()
  await button(page, /^售後類型/).click()
  await inDialog(page, '退貨退款').click()
  await expect(page.getByText('自行寄回')).toBeVisible()
  await chooseReason(page, '其他原因')
  await page.getByRole('textbox').fill('盒子壓扁了')
  const sent = callsTo(page, /After\/(add|submitExpress)/)
  await tapTwice(button(page, '提交'))
  await expect(state(page)).toContainText('待賣家審核')
  await expect(top(page)).toContainText('盒子壓扁了')

  await pressButton(page, 'afterSale.accept')
  await back(page)
  await onTop(page, ORDER)
  await button(page, '退款中').click()
  await expect(page.getByRole('timer')).toHaveText(/剩餘 (07天00時00分|06天23時5\d分)/)
  await page.locator('address').getByRole('button').click()
  await expect(toast(page)).toHaveText('已複製')
  const copied = await page.evaluate(() => navigator.clipboard.readText())
  expect(copied).toBe('澳門特別行政區氹仔官也街 21 號 濠江茶室售後部 +853 28820051')

  await button(page, /^物流單號/).click()
  await inDialog(page, '確認').click()
  await expect(toast(page)).toHaveText('請填寫快遞公司')
  await page.getByPlaceholder('快遞公司').fill('澳門郵電')
  await inDialog(page, '暫不填寫').click()
  await button(page, /^物流單號/).click()
  await inDialog(page, '確認').click()
  await expect(toast(page)).toHaveText('請填寫物流單號')
  await dialog(page).getByPlaceholder('物流單號').fill('RR123MO')
  await addFault(page, { path: 'submitExpress', kind: 'reply', times: 1 })
  await inDialog(page, '確認').click()
  await expect(toast(page)).toHaveText('系統繁忙')
  await tapTwice(inDialog(page, '確認'))
  await expect(page.locator('.return-shipment')).toHaveText('物流單號澳門郵電 · RR123MO')
  await expect(page.locator('[aria-current=step]')).toHaveText('賣家處理')
  expect(sent).toHaveLength(3)

  await pressButton(page, 'afterSale.receive')
  await pressButton(page, 'afterSale.approveHalf')
  await back(page)
  await button(page, '退款完成').click()
  await expect(heading(page, '退款完成')).toBeVisible()
  await expect(fact(page, '申請金額')).toHaveText('MOP 68')
  await expect(fact(page, '退款金額')).toHaveText('MOP 34')
})

test('the application checks its reason and its amount, and lists all its goods', async ({ page }) => {
  const lines = [
    { goodsId: 4011, quantity: 1, unitPrice: 10, postageAmount: 5 },
    { goodsId: 4021, quantity: 1, unitPrice: 15.5 },
    ...Array.from({ length: 6 }, () => ({ goodsId: 4081, quantity: 2, unitPrice: 0 })),
  ]
  await open(page, 'apply', { stage: 'paid', lines })
  await expect(page.locator('.goods-line')).toHaveCount(2)
  await button(page, /^共\s*14\s*件\s*退款商品/).click()
  await dialog(page).locator('.goods-line').nth(7).scrollIntoViewIfNeeded()
  await expect(dialog(page).locator('.goods-line').nth(7)).toBeInViewport()
  await inDialog(page, '關閉').click()

  await button(page, /^售後類型/).click()
  await expect(dialog(page).getByRole('group').getByRole('button')).toHaveText(['退款'])
  await inDialog(page, '退款').click()

  await button(page, /^退款原因/).click()
  await expect(page.getByRole('radio').first()).toBeInViewport()
  await page.getByRole('radio').first().click()
  await inDialog(page, '關閉').click()
  await button(page, '提交').click()
  await expect(toast(page)).toHaveText('請選擇退款原因')
  await button(page, /^退款原因/).click()
  await expect(page.getByRole('radio', { checked: true })).toHaveCount(0)
  await inDialog(page, '確定').click()
  await page.getByRole('radio', { name: '不想要了' }).click()
  await inDialog(page, '確定').click()

  const amount = dialog(page).getByRole('textbox')
  await button(page, /^退款金額\s*MOP 30\.50/).click()
  await expect(amount).toBeFocused()
  for (const [typed, refusal] of [
    ['01', '請輸入正確格式的金額'],
    ['31', '退款金额不能大于MOP30.50'],
  ] as const) {
    await amount.fill(typed)
    await inDialog(page, '確認').click()
    await expect(toast(page)).toHaveText(refusal)
  }
  await inDialog(page, '取消').click()
  await button(page, /^退款金額\s*MOP 30\.50/).click()
  await expect(amount).toHaveValue('30.50')
  await amount.fill('0')
  await inDialog(page, '確認').click()
  await button(page, '提交').click()
  await expect(fact(page, '售後類型')).toHaveText('退款(無需退貨)')
  await expect(fact(page, '申請金額')).toBeHidden()
  expect(await requests(page)).toEqual([expect.stringContaining('refund · MOP 0.00 · 不想要了')])
})

test('only photos that have arrived go along, and they come back', async ({ page }) => {
  await open(page, 'apply')
  await chooseReason(page, '質量問題')
  await page.getByRole('textbox').fill('見照片')
  await addPhotos(page, [photo('large', 10 * 1024 * 1024)])
  await expect(toast(page)).toContainText('10M')

  const release = await holdCalls(page, 'uploadFileStorage')
  await addFault(page, { path: 'uploadFileStorage', kind: 'status', times: 1 })
  await addPhotos(
    page,
    [...'abcdefghij'].map((name) => photo(name)),
  )
  await expect(button(page, /上傳中/)).toHaveCount(9)
  await expect(button(page, /上傳照片/)).toBeHidden()
  await button(page, '提交').click()
  await expect(toast(page)).toHaveText('上傳中')
  release()
  await expect(button(page, /上傳中/)).toHaveCount(0)
  await expect(button(page, /上傳失敗/)).toHaveCount(1)
  expect(await requests(page)).toEqual([])

  await button(page, '提交').click()
  await page.getByRole('alertdialog').or(dialog(page)).getByRole('button', { name: '提交' }).click()
  const photos = page.locator('.refund-evidence-photos img')
  await expect(photos).toHaveCount(8)
  await photos.first().click()
  await expect(photos.first()).toHaveJSProperty('naturalWidth', 40)
  await expect(dialog(page)).toBeVisible()
})

test('a long link in the description widens nothing', async ({ page }) => {
  await open(page, 'apply')
  const description = page.getByRole('textbox')
  const width = () => description.evaluate((field) => field.clientWidth)
  const before = await width()
  await description.fill(`https://photos.example.com/${'almond_biscuits_'.repeat(8)}.jpg`)
  expect(await width()).toBe(before)
})

test('an application outlasts a reload until it is sent', async ({ page }) => {
  const description = page.getByRole('textbox')
  const photos = button(page, /查看圖片/)
  const application = await pressButton(page, 'afterSale.apply')
  await openAsApp(page, application)
  await button(page, /^售後類型/).click()
  await inDialog(page, '退貨退款').click()
  await chooseReason(page, '質量問題')
  await button(page, /^退款金額/).click()
  await dialog(page).getByRole('textbox').fill('12,5')
  await inDialog(page, '確認').click()
  await description.fill('盒子壓扁了')
  await addPhotos(page, [photo('a'), photo('b')])
  await expect(photos).toHaveCount(2)
  await expect(button(page, /上傳中/)).toHaveCount(0)
  await page.reload()
  await expect(description).toHaveValue('盒子壓扁了')
  await expect(photos).toHaveCount(2)
  await expect(button(page, /^售後類型/)).toContainText('退貨退款')
  await expect(button(page, /^退款原因/)).toContainText('質量問題')
  await expect(button(page, /^退款金額/)).toContainText('MOP 12.50')
  await button(page, '提交').click()
  await onTop(page, DETAIL)
  await expect(top(page)).toContainText('盒子壓扁了')
  await expect(page.locator('.refund-evidence-photos img')).toHaveCount(2)

  await button(page, '撤銷退款').click()
  await inDialog(page, '確認').click()
  await expect(state(page)).toContainText('主動撤銷')
  await openAsApp(page, application)
  await expect(description.last()).toHaveValue('')
  await expect(photos).toHaveCount(0)
})

test('who comes back finds the return accepted, and after a reload the courier that was typed', async ({ page }) => {
  await openAsApp(page, await pressButton(page, 'afterSale.inReview'))
  await expect(state(page)).toContainText('待賣家審核')
  await pressButton(page, 'afterSale.accept')
  await tellPhone(page, { background: true })
  await tellPhone(page, { foreground: true })
  await expect(state(page)).toContainText('待退回商品')

  await button(page, /^物流單號/).click()
  await page.getByPlaceholder('快遞公司').fill('澳門郵電')
  await dialog(page).getByPlaceholder('物流單號').fill('RR123MO')
  await page.reload()
  await button(page, /^物流單號/).click()
  await expect(dialog(page).getByPlaceholder('物流單號')).toHaveValue('RR123MO')
  await inDialog(page, '確認').click()
  await expect(page.locator('.return-shipment')).toHaveText('物流單號澳門郵電 · RR123MO')
})

test('a return without a deadline shows no time that is up', async ({ page }) => {
  await changeAnswer<{ returnLimitTime: null }>(page, 'SaleOrderAfter/getInfo', (request) => {
    request.returnLimitTime = null
  })
  await open(page, 'toPost')
  await expect(state(page)).toContainText('待退回商品')
  await expect(page.getByRole('timer')).toHaveCount(0)
})

test('a request is made once, whatever is lost on the way', async ({ page }) => {
  await addFault(page, { path: 'saleOrder/getInfo', kind: 'status', times: 1 })
  await addFault(page, { path: 'dataList', kind: 'status', times: 1 })
  await open(page, 'apply', { points: 'only', pickup: true })
  await button(page, /^退款原因/).click()
  await dialog(page).locator('.qv-plain-button').click()
  await page.getByRole('radio', { name: '不想要了' }).click()
  await inDialog(page, '確定').click()
  await button(page, '提交').click()
  await expect(toast(page)).toHaveText('請輸入退款金額')
  await page.locator('.chosen-goods .qv-plain-button').click()
  await expect(page.locator('.needed-cell').last()).toHaveText(/退回積分\*\s*500 積分/)
  await expect(page.locator('.refund-amount')).toBeHidden()

  const sent = callsTo(page, /After\/add/)
  await addFault(page, { path: 'After/add', kind: 'reply', times: 1 })
  await button(page, '提交').click()
  await expect(toast(page)).toHaveText('系統繁忙')
  await addFault(page, { path: 'After/add', kind: 'lost', times: 1 })
  await button(page, '提交').click()
  await onTop(page, DETAIL)
  expect(await requests(page)).toHaveLength(1)
  await expect(fact(page, '申請積分')).toHaveText('500 積分')
  expect(sent).toHaveLength(2)
})

test('who goes back while a request is on its way, and applies again, is led to that request', async ({ page }) => {
  async function apply() {
    await button(page, '退款').first().click()
    await inDialog(page, '下一步').click()
    await onTop(page, APPLY)
  }

  await page.goto(`/#${await pressButton(page, 'mallOrder.shipped')}`)
  await apply()
  await chooseReason(page, '不想要了')
  const sent = callsTo(page, /After\/add/)
  const release = await holdCalls(page, 'After/add')
  await button(page, '提交').click()
  await expect.poll(() => sent).toHaveLength(1)
  await back(page)
  await apply()
  const application = page.url()
  release()
  await expect(state(page)).toContainText('待賣家處理')

  await page.goto('about:blank')
  await page.goto(application)
  await onTop(page, DETAIL)
  expect(sent).toHaveLength(1)
})

test('a withdrawal shows even if the next load is lost, and the tab’s rows follow their requests', async ({ page }) => {
  await pressButton(page, 'afterSale.toStore')
  await pressButton(page, 'afterSale.refunding')
  await page.goto('/#/pages/order/index?type=SHOP&searchStatus=AFTER')
  const rows = page.locator('.after-sale-row-state')
  await expect(rows).toHaveText([/待賣家處理/, /待退回商品\s*剩餘/])

  await rows.last().click()
  await expect(page.locator('.return-store')).toContainText('濠江茶室（官也街店）')
  const sent = callsTo(page, /cancelAfter/)
  await button(page, '撤銷退款').click()
  await addFault(page, { path: 'After/getInfo', kind: 'status' })
  await tapTwice(inDialog(page, '確認'))
  await expect(state(page)).toContainText('主動撤銷')
  await expect(button(page, '撤銷退款')).toBeHidden()
  expect(sent).toHaveLength(1)
  await clearFaults(page)
  await back(page)

  await pressButton(page, 'afterSale.approveHalf')
  await rows.first().click()
  await expect(fact(page, '退款金額')).toHaveText('MOP 66.50')
  await back(page)
  await expect(rows).toHaveText([/售後完成/, /售後關閉/])
  await expect(top(page)).toContainText('共退款 MOP 66.50')
})

test('the seller’s refusal and a missed deadline are told', async ({ page }) => {
  await open(page, 'toPost')
  await button(page, '撤銷退款').click()
  await pressButton(page, 'afterSale.reject')
  await inDialog(page, '確認').click()
  await expect(toast(page)).toHaveText('售後狀態已變更，無法撤銷')
  await expect(dialog(page)).toHaveCount(0)
  await expect(heading(page, '退款失敗')).toBeVisible()
  await expect(state(page)).toContainText('商品已開封食用')

  await page.clock.install()
  await open(page, 'toStore')
  await expect(page.getByRole('timer')).toContainText('05天')
  await pass(page, 6 * 86_400_000)
  await expect(page.getByRole('timer')).toHaveText('剩餘 00天00時00分')
  await pressButton(page, 'afterSale.deadline')
  await page.reload()
  await expect(top(page)).toContainText('您未及時寄回商品，售後已關閉')
  await expect(button(page, '撤銷退款')).toBeHidden()
})

test('in the driver app the detail draws no bar and hands its title over', async ({ page }) => {
  await page.request.post('/sandbox/sign-in', { data: { phone: '66990001', phoneAreaCode: '00853' } })
  await pressButton(page, 'afterSale.inReview')
  const { data: orders } = await (await page.request.get('/sandbox/lists/mallOrder.orders')).json()
  await page.goto(`/sandbox/driver-app?page=${encodeURIComponent(orders[0].open)}`)
  const app = page.frameLocator('iframe')
  const newest = page.locator('#messages li').first()
  await app.getByRole('button', { name: '退款中' }).click()
  await expect(newest).toHaveText('{"action":"QVSUpdateTitle","params":{"title":"退貨退款詳情"}}')
  await expect(app.locator('.after-sale .qv-nav-bar')).toHaveCount(0)
  await app.getByRole('button', { name: '撤銷退款' }).click()
  await app.getByRole('button', { name: '確認', exact: true }).click()
  await expect(newest).toContainText('退款關閉')
})

test('no more is offered for a refund than a bank’s discount has left to pay', async ({ page }) => {
  await changeAnswer<{ orderAmount: number }>(page, 'saleOrder/getInfo', (order) => (order.orderAmount = 60))
  await open(page, 'apply', { stage: 'paid', lines: [{ goodsId: 4011, quantity: 1 }] })
  await expect(page.locator('.refund-amount')).toHaveText(/MOP 60\.00.*最多 MOP 60\.00/)
})

test('a refusal teaches the form what can still be refunded, and what was chosen stays', async ({ page }) => {
  const amount = page.locator('.refund-amount')
  await page.goto(`/#${await pressButton(page, 'mallOrder.paid')}`)
  await button(page, '退款').first().click()
  await button(page, '下一步').click()
  await expect(amount).toContainText('最多 MOP 78.00')
  await pressButton(page, 'mallOrder.ship')
  await chooseReason(page, '其他原因')
  await button(page, '提交').click()
  await expect(amount).toContainText('最多 MOP 68.00')
  await expect(button(page, /^退款原因/)).toContainText('其他原因')
  await button(page, '提交').click()
  await onTop(page, DETAIL)
  await expect(fact(page, '申請金額')).toHaveText('MOP 68')
})
