import type { Page } from '@playwright/test'
import { expect, listed, pressButton, test } from '../sandbox'
import { button, heading, onTop, toast } from '../screen'
import { arrive, handOverPhone, inSheet, openOrders, openTab, pay, seen } from './passenger'

test.use({ isFirstRun: true })

const CONSIGNEE = '黃美玲'

/** Goes from the mall's home to the product's page and puts the product into the cart. The page stays open. */
async function putInCart(page: Page, name: string) {
  await openTab(page, '首頁')
  await button(page, '商城').click()
  await button(page, /^搜索 /).click()
  await page.getByRole('searchbox').fill(name)
  await page.getByRole('searchbox').press('Enter')
  await onTop(page, '/pagesMall/pages/product/list')
  await button(page, new RegExp(`${name}.*MOP`)).click()
  await button(page, '加入購物車').click()
  await inSheet(page, '加入購物車').click()
  await expect(toast(page)).toHaveText('已加入購物車')
}

async function receive(page: Page, merchant: string) {
  await openOrders(page, '商城')
  await seen(page, 'article').filter({ hasText: merchant }).click()
  await button(page, '確認收貨').click()
  await inSheet(page, '確定').click()
  await expect(seen(page, '.parcel-state')).toHaveText('交易成功')
}

test('goods of two merchants are bought, received and returned; the next passenger sees none of it', async ({
  page,
}) => {
  test.slow()
  await arrive(page)
  await putInCart(page, '花磚馬克杯')
  await putInCart(page, '即焗葡撻')
  await button(page, '購物車 2').click()
  await expect(seen(page, '.cart-foot')).toContainText(/已選2件應付\s+MOP \d/)
  await button(page, /立即購買/).click()

  await button(page, /所有門店/).click()
  await page.getByRole('textbox', { name: '提貨人' }).fill(CONSIGNEE)
  await page.getByRole('textbox', { name: '手機號碼' }).fill('66881234')
  await page.getByRole('radio', { name: '新馬路店' }).click()
  await seen(page, '.qv-main-button').last().click()
  await expect(button(page, /所有門店/)).toContainText(CONSIGNEE)
  await expect(seen(page, '.buy-bar')).toContainText(/共2件.*85\.00/)
  await button(page, '立即購買').click()
  expect(await pay(page)).toBe(85)
  // The cashier leads to the order tab, and a moment later to the order.
  await button(page, '返回').last().click()
  await onTop(page, '/pagesMall/pages/order/detail')

  for (const step of ['ship', 'stockUp', 'handOver']) await pressButton(page, `mallOrder.${step}`)
  await receive(page, '濠江茶室')
  await receive(page, '海風生活百貨')

  await button(page, /^(退款|申請售後)$/)
    .first()
    .click()
  await inSheet(page, '退貨退款').click()
  await inSheet(page, '下一步').click()
  await button(page, /^退款原因/).click()
  await page.getByRole('radio', { name: '不想要了' }).click()
  await inSheet(page, '確定').click()
  await button(page, '提交').click()
  await expect(seen(page, '.after-sale-state')).toContainText('待賣家審核')
  await pressButton(page, 'afterSale.accept')
  await button(page, '返回').click()
  await button(page, '退款中').click()
  await button(page, /^物流單號/).click()
  await page.getByPlaceholder('快遞公司').fill('澳門郵電')
  await page.getByRole('dialog').getByPlaceholder('物流單號').fill('RR123MO')
  await inSheet(page, '確認').click()
  await expect(seen(page, '.return-shipment')).toContainText('澳門郵電 · RR123MO')
  for (const step of ['receive', 'approve']) await pressButton(page, `afterSale.${step}`)
  await button(page, '返回').click()
  await button(page, '退款完成').click()
  await expect(heading(page, '退款完成')).toBeVisible()
  expect(await listed(page, 'afterSale.requests')).toHaveLength(1)
  await putInCart(page, '手工鮮蛋卷')

  await handOverPhone(page)
  await openOrders(page, '商城')
  await expect(page.getByText('暫無訂單')).toBeVisible()
  await putInCart(page, '即焗葡撻')
  await button(page, '購物車 1').click()
  await expect(seen(page, '.cart-foot')).toContainText(/已選1件應付\s+MOP \d/)
  await button(page, /立即購買/).click()
  await button(page, /所有門店/).click()
  await expect(page.getByRole('radio', { name: '新馬路店' })).toBeVisible()
  await expect(page.getByRole('textbox', { name: '提貨人' })).not.toHaveValue(CONSIGNEE)
})
