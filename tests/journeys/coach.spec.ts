import { day, expect, listed, test } from '../sandbox'
import { button } from '../screen'
import { arrive, handOverPhone, openOrders, openTab, pay, seen, tab } from './passenger'

test.use({ isFirstRun: true })

test('a return coach trip is paid; the next passenger sees none of it', async ({ page }) => {
  test.slow()
  const book = (code: string) => seen(page, '.trip-card').filter({ hasText: code }).getByRole('button').click()
  await arrive(page)

  await openTab(page, '首頁')
  await button(page, '港澳快線').click()
  await tab(page, /往返/).click()
  await button(page, /查詢/).click()
  await page.getByRole('button', { name: day(2, 'MM月DD日') }).click()
  await book('Z109')
  await book('Z212')
  await page.getByRole('group', { name: '成人' }).getByRole('button', { name: '+' }).click()
  await page.getByRole('checkbox').click()
  await button(page, '確認提交').click()
  await expect(button(page, '立即付款')).toBeVisible()
  const total = await seen(page, '.coach-total').innerText()
  await button(page, '立即付款').click()
  const paid = await pay(page)
  expect(total).toMatch(new RegExp(`MOP\\s*${paid}$`))

  // The way back leads to the orders, and on to this one.
  await button(page, '返回').click()
  await expect(seen(page, '.trip-leg')).toContainText(['Z109', 'Z212'])
  await openOrders(page, '港澳快線')
  await expect(seen(page, '.order-card')).toContainText('待使用')
  expect(await listed(page, 'coach.orders')).toEqual([expect.stringContaining(`MOP ${paid} · status 10`)])

  await handOverPhone(page)
  await openOrders(page, '港澳快線')
  await expect(page.getByText('暫無訂單')).toBeVisible()
})
