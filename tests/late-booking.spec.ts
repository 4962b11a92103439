import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { answerPhone, payInBrowser, tellPhone } from './phone'
import { callsTo, expect, holdCalls, listed, pass, pressButton, setClock, setConfig, setSwitch, test } from './sandbox'
import { button, heading, openAsApp } from './screen'

const MINUTE = 60_000
const top = (page: Page) => page.locator('.page-frame:visible').last()

async function expectNothingToDo(page: Page, because: string) {
  await expect(top(page).getByRole('status').filter({ hasText: because })).toBeVisible()
  await expect(top(page).getByRole('button', { name: /支付|付款|取消/ })).toHaveCount(0)
}

for (const [sample, open, state, row] of [
  ['coach.unpaid', /^立即支付/, '待使用', '待使用'],
  ['goods.unpaid', /^去支付/, '已付款', '已付款'],
  ['dealOrder.unpaid', /繼續支付/, '待使用', '待使用'],
  ['mallOrder.batch', /繼續付款/, '買家已付款', '待發貨'],
  ['ride.unpaid', /支付$/, '匿名評價', '已完成'],
] as const)
  for (const channel of ['中國銀行', '微信支付'])
    test(`${sample} by ${channel}: while the payment isn’t booked, no page lets it be paid again or cancelled`, async ({
      page,
    }) => {
      await signIn(page)
      await setSwitch(page, 'payment.booking', 'after 20 s')
      await setClock(page, { speed: 0 })
      const address = await pressButton(page, sample)
      // Goods then have no countdown.
      await setConfig(page, { zorbOrderCloseTime: null })
      await page.goto(`/#${address}`)
      const order = page.url()
      await button(page, open).click()
      if (sample === 'mallOrder.batch') await page.getByRole('dialog').getByRole('button', { name: '付款' }).click()
      await page.getByRole('radio', { name: channel }).click()
      await button(page, '確認支付').click()
      await answerPhone(page, 'done')
      // In the mall the wallet's own report is enough.
      const isDone = sample === 'mallOrder.batch' && channel === '微信支付'
      const told = isDone ? '支付成功' : '正在確認支付結果'
      await expect(heading(page, told)).toBeVisible()
      await button(page, '返回').click()
      await expect(page).toHaveURL(order)
      await expectNothingToDo(page, told)

      const type = { coach: 'HkMacao', goods: 'ZORB', dealOrder: 'purchase', mallOrder: 'SHOP' }[sample.split('.')[0]!]
      const rows = top(page).getByRole('article')
      await page.goto(`/#/pages/order/index?type=${type}`)
      await rows.last().click()
      await expectNothingToDo(page, told)
      await setClock(page, { jump: MINUTE })
      await expect(top(page)).toContainText(state)
      await tellPhone(page, { back: true })
      await expect(rows.filter({ hasText: row })).toHaveCount(await rows.count())
      expect(await listed(page, 'payment.payments')).toHaveLength(1)
    })

test('an order that was closed after the bank has taken the money isn’t called paid', async ({ page }) => {
  await signIn(page)
  await setSwitch(page, 'payment.booking', 'never')
  await openAsApp(page, await pressButton(page, 'coach.unpaid'))
  await button(page, /^立即支付/).click()
  await button(page, '確認支付').click()
  await answerPhone(page, 'done')
  await expect(heading(page, '正在確認支付結果')).toBeVisible()
  await setClock(page, { jump: 13 * MINUTE })
  await expect(heading(page, '款項已扣除，但訂單已關閉')).toBeVisible()
  const release = await holdCalls(page, 'express/order')
  await button(page, '返回').click()
  await expectNothingToDo(page, '正在確認支付結果')
  release()
  await expect(top(page)).toContainText('款項已扣除，但訂單已關閉')
})

const doubt = (page: Page) => page.getByRole('dialog', { name: '您是否已經付款？' })

for (const { sample, open, cancel, confirm, state } of [
  { sample: 'goods.unpaid', open: ['去支付'], cancel: '取消訂單', confirm: '確認', state: '已付款' },
  { sample: 'dealOrder.unpaid', open: [/繼續支付/], cancel: '取消訂單', confirm: '確認', state: '待使用' },
  { sample: 'mallOrder.batch', open: [/繼續付款/, '付款'], cancel: '取消', confirm: '確認取消', state: '買家已付款' },
  { sample: 'bus.unpaid', open: ['立即支付'], cancel: '取消訂單', confirm: '確認', state: '處理中' },
])
  test(`${sample} on a bank’s web page, which tells nothing: nobody pays again or cancels unasked`, async ({
    page,
  }) => {
    await signIn(page)
    await setSwitch(page, 'payment.booking', 'after 20 s')
    await setClock(page, { speed: 0 })
    await openAsApp(page, await pressButton(page, sample))
    const isBus = sample === 'bus.unpaid'
    for (const name of open) await top(page).getByRole('button', { name, exact: true }).last().click()
    const payByPage = async () => {
      if (isBus) return page.getByRole('button', { name: '工銀澳門' }).click()
      await page.getByRole('radio', { name: '工銀澳門' }).click()
      await button(page, '確認支付').click()
    }
    await payByPage()
    await payInBrowser(page)

    const calls = callsTo(page, /payConfig|ancel/)
    if (isBus) await button(page, '立即支付').click()
    await payByPage()
    await doubt(page).getByRole('button', { name: '等待結果' }).click()
    await button(page, isBus ? '取消' : '返回').click()
    if (!isBus) {
      await expect(page.getByRole('dialog')).toContainText('如已付款，無需再次支付')
      await button(page, '确認離開').click()
    }
    await button(page, cancel).click()
    if (sample === 'mallOrder.batch') await page.getByRole('dialog').getByRole('radio').first().click()
    await page.getByRole('dialog').getByRole('button', { name: confirm, exact: true }).click()
    await expect(doubt(page)).toContainText('如已付款')
    // The question goes away with its reason.
    await setClock(page, { jump: MINUTE })
    await expect(doubt(page)).toBeHidden()
    await expect(top(page)).toContainText(state)
    expect(calls).toEqual([])
    expect(await listed(page, 'payment.payments')).toHaveLength(1)
  })

test('a payment stays in doubt when the app was ended at the bank, until the passenger says that it isn’t paid', async ({
  page,
}) => {
  await signIn(page)
  await setSwitch(page, 'payment.booking', 'never')
  await openAsApp(page, await pressButton(page, 'payment.coach'))
  await button(page, '確認支付').click()
  await expect(page.locator('stand-in-phone dialog')).toBeVisible()
  await page.reload()
  const payByWallet = async () => {
    await page.getByRole('radio', { name: '微信支付' }).click()
    await button(page, '確認支付').click()
  }
  await payByWallet()
  await doubt(page).getByRole('button', { name: '等待結果' }).click()
  await payByWallet()
  await doubt(page).getByRole('button', { name: '還未付款' }).click()
  // A closed wallet leaves no doubt about the payment, but a failed one does.
  for (const told of ['cancel', 'fail']) {
    await answerPhone(page, told)
    await payByWallet()
  }
  await expect(doubt(page)).toBeVisible()
})

test('a taxi fare that was left unpaid at a bank’s page is asked about for half an hour', async ({ page }) => {
  await page.clock.install()
  await signIn(page)
  await openAsApp(page, await pressButton(page, 'payment.taxi'))
  const pay = () => button(page, '確認支付').click()
  await page.getByRole('radio', { name: '工銀澳門' }).click()
  await pay()
  await answerPhone(page, 'back')
  await pass(page, 25 * MINUTE)
  await page.reload()
  await pay()
  await doubt(page).getByRole('button', { name: '等待結果' }).click()
  const asked = page.waitForRequest(/livery\/order/)
  await page.clock.fastForward(3000)
  await asked
  await pass(page, 5 * MINUTE)
  await pay()
  await answerPhone(page, 'done')
  await expect(heading(page, '支付成功')).toBeVisible()
})
