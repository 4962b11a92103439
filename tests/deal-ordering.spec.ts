import type { Locator, Page } from '@playwright/test'
import { signIn } from './passenger'
import { answerPhone } from './phone'
import { addFault, changeAnswer, expect, holdCalls, listed, test } from './sandbox'
import { button, heading, onTop, tapTwice, toast } from './screen'

const [TEA, CAKE, GUIDED_WALK, HOTEL] = [100, 111, 118, 119]
const CONFIRMATION = '/pages/life/purchase/submitOrder'
const CASHIER = '/pages/order/paymentOrder'

const pay = (page: Page) => button(page, '立即支付')
const sums = (page: Page) => page.locator('.confirm-bar [role=status]')
const couponRow = (page: Page) => button(page, /^優惠券/)
const field = (within: Page | Locator, name: string) => within.getByRole('textbox', { name, exact: true })
const dialog = (page: Page) => page.getByRole('dialog')

/** The bodies of all further orders. */
function watchOrders(page: Page) {
  const bodies: Record<string, unknown>[] = []
  page.on('request', (sent) => sent.url().endsWith('/saleOrder/submitOrder') && bodies.push(sent.postDataJSON()))
  return bodies
}

async function buy(page: Page, id: number) {
  await page.goto(`/#/pages/life/purchase/detail?id=${id}&marketType=group`)
  await button(page, '領券購買').click()
  if (id !== TEA) {
    await dialog(page).getByRole('button', { disabled: false }).filter({ hasText: 'MOP' }).first().click()
    await dialog(page).getByRole('button', { name: '領券購買' }).click()
  }
  await onTop(page, CONFIRMATION)
}

/** Taps on the pay button once the amounts are there, and reads the answer. */
async function payAndRead(page: Page, message: string) {
  await expect(pay(page)).toHaveAttribute('aria-busy', 'false')
  await pay(page).click()
  await expect(toast(page)).toContainText(message)
}

async function fill(form: Page | Locator, entries: Record<string, string>) {
  for (const [name, text] of Object.entries(entries)) await field(form, name).fill(text)
}

test.beforeEach(({ page }) => signIn(page))

test('buys what was seen, once, up to the limit of the day', async ({ page }) => {
  const orders = watchOrders(page)
  await buy(page, TEA)
  await expect(toast(page)).toContainText('已自動領取優惠券')
  await expect(couponRow(page)).toContainText('-MOP 20.00')

  const release = await holdCalls(page, 'listForOrder')
  for (let tap = 0; tap < 3; tap++) await button(page, '+').click()
  await expect(toast(page)).toContainText('最多可選3張')
  await pay(page).click()
  await expect(toast(page)).toContainText('正在獲取優惠券信息，請稍後!')
  release()
  await expect(sums(page)).toHaveText(/MOP 484.00\s*共3件，總價 504，已優惠 20.00/)

  await couponRow(page).click()
  await button(page, /張不可用優惠券/).click()
  await expect(page.getByText('僅限指定商家可用')).toBeVisible()
  await page.getByRole('radio', { name: /專享券/ }).click()
  await button(page, '確認').click()
  await expect(couponRow(page)).toContainText('2張可用')
  await expect(sums(page)).toHaveText(/MOP 504\s*共3件$/)
  await couponRow(page).click()
  await page.getByRole('radio', { name: /全平台通用券/ }).click()
  await button(page, '確認').click()
  await expect(sums(page)).toContainText('MOP 499.00')

  await field(page, '備註').fill('靠窗')
  await tapTwice(pay(page))
  await onTop(page, CASHIER)
  await expect(page.locator(`.page-frame[data-path="${CONFIRMATION}"]`)).toHaveCount(0)
  await expect(page.locator('.pay-amount:visible')).toHaveText('MOP 499')
  expect(orders).toEqual([expect.objectContaining({ quantity: 3, orderAmount: '499.00', remark: '靠窗' })])
  await button(page, '確認支付').click()
  await answerPhone(page, 'done')
  await expect(heading(page, '支付成功')).toBeVisible()
  expect(await listed(page, 'dealOrder.orders')).toEqual([expect.stringContaining('葡式下午茶雙人套餐 × 3 · state 10')])

  await page.goto('about:blank')
  await buy(page, TEA)
  await expect(page.getByRole('group', { name: '數量' })).toContainText('今日已到達購買上限')
  await payAndRead(page, '今日已到達購買上限')
  expect(orders).toHaveLength(1)
})

test('names two travellers, and keeps all entries through lost card types and a refusal', async ({ page }) => {
  const orders = watchOrders(page)
  const [first, second] = [1, 2].map((place) => page.getByRole('group', { name: `出行人${place}` })) as [
    Locator,
    Locator,
  ]
  await addFault(page, { path: 'dataList', kind: 'lost', times: 1 })
  await buy(page, HOTEL)
  await expect(toast(page)).toContainText('系統錯誤')
  await expect(pay(page)).toHaveAttribute('aria-busy', 'false')
  await pay(page).click()

  await fill(first, { 姓名: '歐陽文', 拼音姓: '  ou  yang ', 拼音名: 'man', 證件號碼: '440106 1990 0615 0017' })
  await expect(field(first, '拼音名')).toHaveValue('MAN')
  await first.getByRole('button', { name: /證件類型/ }).click()
  await dialog(page).getByRole('spinbutton').press('ArrowDown')
  await button(page, '確認').click()
  await first.getByRole('button', { name: /澳門身份證/ }).click()
  await button(page, '確認').click()
  await expect(first).toContainText('澳門身份證')
  await first.getByRole('button', { name: /出生日期/ }).click()
  await button(page, '確認').click()
  await expect(first).toContainText('1990-06-15')
  await expect(field(first, '監護人')).toHaveCount(0)

  await button(page, '+').click()
  await button(page, '出行人2').click()
  await payAndRead(page, '請輸入出行人2姓名')
  await expect(field(second, '姓名')).toBeInViewport()
  await fill(second, { 姓名: '歐陽晴', 拼音姓: 'ou yang', 拼音名: 'cheng', 證件號碼: '87654321' })
  await second.getByRole('button', { name: /出生日期/ }).click()
  for (let year = 1990; year < 2024; year++) await dialog(page).getByRole('spinbutton').first().press('ArrowDown')
  await button(page, '確認').click()
  // A passenger who types a new quantity passes through a smaller one.
  await button(page, '−').click()
  await expect(second).toHaveCount(0)
  await button(page, '+').click()
  await expect(field(second, '姓名')).toHaveValue('歐陽晴')
  await payAndRead(page, '請輸入出行人2監護人')
  await fill(second, { 監護人: '歐陽文', 監護人拼音姓: 'ou yang', 監護人拼音名: 'man' })

  await fill(page, { 手機號碼: '13800138000', 聯繫郵箱: 'man@example' })
  await payAndRead(page, '手機號格式有誤')
  await button(page, '+853').click()
  await button(page, '+86').click()
  expect(orders).toEqual([])
  await payAndRead(page, '郵箱格式不正確')
  const contactEmail = 'man.ou-yang.fernandes@library.um.edu.mo'
  await fill(page, { 聯繫郵箱: contactEmail })
  await pay(page).click()
  await onTop(page, CASHIER)
  expect(orders[1]).toMatchObject({
    contactEmail,
    contactPhone: '008613800138000',
    contactList: [
      { contactFirstName: 'OU YANG', cardType: '2', cardNo: '440106199006150017', contactBirthday: '1990-06-15' },
      { cardType: '1', contactBirthday: '2024-06-15', contactGuardianLastName: 'MAN' },
    ],
  })
})

test('who goes back while an order is out, or loses its answer, is led to it and places no second one', async ({
  page,
}) => {
  const orders = watchOrders(page)
  await buy(page, TEA)
  await expect(pay(page)).toHaveAttribute('aria-busy', 'false')
  const answer = await holdCalls(page, 'saleOrder/submitOrder')
  const sent = page.waitForRequest(/saleOrder\/submitOrder/)
  await pay(page).click()
  await sent
  await page.goBack()
  await button(page, '領券購買').click()
  await onTop(page, CONFIRMATION)
  await payAndRead(page, '仍在提交中')
  answer()
  await button(page, '查看訂單').click()
  await onTop(page, '/pages/order/groupPurchase/groupPurchase')
  expect(orders).toHaveLength(1)

  await page.goto('about:blank')
  await buy(page, TEA)
  await expect(pay(page)).toHaveAttribute('aria-busy', 'false')
  await addFault(page, { path: 'saleOrder/submitOrder', kind: 'lost', times: 1 })
  await pay(page).click()
  await expect(dialog(page)).toContainText('訂單可能已經提交')
  await button(page, '查看訂單').click()
  await expect(page.getByRole('article')).toHaveCount(2)
})

test('orders for one name at the full price when the coupons are lost, and nothing after a reload', async ({
  page,
}) => {
  const orders = watchOrders(page)
  await addFault(page, { path: 'listForOrder', kind: 'status', status: 503 })
  await buy(page, GUIDED_WALK)
  await expect(sums(page)).toContainText('MOP 260')
  await payAndRead(page, '請輸入姓名')
  await fill(page, { 姓名: '陳大文', 拼音姓: 'chan', 拼音名: 'tai man', 手機號碼: '66123456' })
  await pay(page).click()
  await onTop(page, CASHIER)
  expect(orders).toEqual([expect.objectContaining({ orderAmount: 260, userCouponId: '', contactLastName: 'TAI MAN' })])

  await page.goto(`/#${CONFIRMATION}`)
  await page.reload()
  await expect(page.getByText('頁面已失效')).toBeVisible()
  await expect(pay(page)).toHaveCount(0)
})

test('a coupon that was declined stays unused when the quantity changes', async ({ page }) => {
  const orders = watchOrders(page)
  await buy(page, TEA)
  await expect(couponRow(page)).toContainText('-MOP 20.00')
  await couponRow(page).click()
  await page.getByRole('radio', { checked: true }).click()
  await button(page, '確認').click()
  await button(page, '+').click()
  await expect(sums(page)).toHaveText(/MOP 336\s*共2件$/)
  await pay(page).click()
  await onTop(page, CASHIER)
  expect(orders).toMatchObject([{ quantity: 2, orderAmount: 336, userCouponId: '' }])
})

test('confirming «none» while no coupon fits declines none for a larger order', async ({ page }) => {
  await addFault(page, { path: 'listForOrder', kind: 'reply', reply: { code: 200, data: [] }, times: 1 })
  await buy(page, TEA)
  await expect(sums(page)).toContainText('MOP 168')
  await couponRow(page).click()
  await button(page, '確認').click()
  await button(page, '+').click()
  await expect(couponRow(page)).toContainText('-MOP 20.00')
})

test('a coupon whose answer was lost comes at a tap', async ({ page }) => {
  await addFault(page, { path: 'listForOrder', kind: 'status', times: 1 })
  await buy(page, TEA)
  await expect(couponRow(page)).toContainText('未能獲取')
  await expect(sums(page)).toContainText('MOP 168')
  await couponRow(page).click()
  await expect(couponRow(page)).toContainText('-MOP 20.00')
  await expect(sums(page)).toContainText('MOP 148.00')
})

test('coupons that never come hold no order up for longer than ten seconds', async ({ page }) => {
  await page.clock.install()
  await addFault(page, { path: 'listForOrder', kind: 'silent' })
  const asked = page.waitForRequest(/listForOrder/)
  await buy(page, TEA)
  await asked
  await page.clock.fastForward(12_000)
  await pay(page).click()
  await onTop(page, CASHIER)
})

test('after a refusal the deal’s page shows the price that holds, and keeps the package', async ({ page }) => {
  const days = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday']
  const earlier = { minPrice: 40, ...Object.fromEntries(days.map((day) => [`${day}Price`, 40])) }
  await changeAnswer<{ goods: object[] }>(page, 'bizLifeGroup/getInfo', ({ goods }) =>
    goods.forEach((one) => Object.assign(one, earlier)),
  )
  await page.goto(`/#/pages/life/purchase/detail?id=${CAKE}&marketType=group`)
  await button(page, '士多啤梨').click()
  await page.locator('.qv-foot-bar .buy-button').click()
  await onTop(page, CONFIRMATION)
  await expect(sums(page)).toContainText('總價 40')
  await page.unrouteAll()
  await payAndRead(page, '訂單金額有誤')
  await page.goBack()
  await expect(page.locator('.qv-foot-bar .sale-price')).toContainText('MOP248')
  await expect(button(page, '士多啤梨')).toHaveAttribute('aria-pressed', 'true')
})

test('the travellers’ forms push nothing away when the kinds of card come late', async ({ page }) => {
  const release = await holdCalls(page, 'dataList')
  await buy(page, HOTEL)
  const remark = field(page, '備註')
  await remark.click()
  const { y } = (await remark.boundingBox())!
  release()
  await expect(button(page, /證件類型.*身份/)).toBeVisible()
  expect((await remark.boundingBox())!.y).toBeCloseTo(y, 0)
})

test('asks for the card number alone when the operator names no card types', async ({ page }) => {
  await addFault(page, { path: 'dataList', kind: 'reply', reply: { code: 200, data: [] } })
  await buy(page, HOTEL)
  await expect(field(page, '證件號碼')).toBeVisible()
  await expect(page.getByText('證件類型')).toHaveCount(0)
})

test('a remark of three lines shows whole, also in a browser whose style sheets can’t size a field', async ({
  page,
}) => {
  await buy(page, TEA)
  await page.addStyleTag({ content: 'textarea { field-sizing: fixed !important }' })
  const remark = field(page, '備註')
  await remark.fill('靠窗\n少辣\n三個小孩')
  await expect.poll(() => remark.evaluate((area) => area.scrollHeight - area.clientHeight)).toBeLessThan(2)
})
