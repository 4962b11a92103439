import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { answerPhone, tellPhone } from './phone'
import { expect, listed, pressButton, setClock, setConfig, setSwitch, test } from './sandbox'
import { button, heading } from './screen'

const MINUTE = 60_000
const top = (page: Page) => page.locator('.page-frame:visible').last()
const confirming = (page: Page) => top(page).getByRole('status').filter({ hasText: '正在確認支付結果' })

async function expectNothingToDo(page: Page) {
  await expect(confirming(page)).toBeVisible()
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
      // For the mall the wallet's word is enough.
      const isDone = sample === 'mallOrder.batch' && channel === '微信支付'
      await expect(heading(page, isDone ? '支付成功' : '正在確認支付結果')).toBeVisible()
      await button(page, '返回').click()
      await expect(page).toHaveURL(order)
      await expectNothingToDo(page)

      const type = { coach: 'HkMacao', goods: 'ZORB', dealOrder: 'purchase', mallOrder: 'SHOP' }[sample.split('.')[0]!]
      const rows = top(page).getByRole('article')
      await page.goto(`/#/pages/order/index?type=${type}`)
      await rows.last().click()
      await expectNothingToDo(page)
      await setClock(page, { jump: MINUTE })
      await expect(top(page)).toContainText(state)
      await tellPhone(page, { back: true })
      await expect(rows.filter({ hasText: row })).toHaveCount(await rows.count())
      expect(await listed(page, 'payment.payments')).toHaveLength(1)
    })
