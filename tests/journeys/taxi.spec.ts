import { expect, listed, pressButton, setConfig, test } from '../sandbox'
import { button, heading, onTop } from '../screen'
import { arrive, handOverPhone, openOrderNotices, openOrders, openTab, pay, seen, tab } from './passenger'

test.use({ isFirstRun: true })

test('a new passenger claims a coupon, rides, chats, pays and rates; the next one sees none of it', async ({
  page,
}) => {
  test.slow()
  const offer = seen(page, 'article').filter({ hasText: '雨天出行券' })
  const ride = seen(page, '.order-card').filter({ hasText: '路環' })
  const nextStep = () => pressButton(page, 'ride.next')
  await setConfig(page, { goToPassengerTime: 1, goToDestTime: 1 })
  await arrive(page)

  await openTab(page, '我的')
  await button(page, /^天天神券/).click()
  await offer.getByRole('button', { name: '立即領' }).click()
  await expect(offer).toContainText('已領取')

  await openTab(page, '首頁')
  await expect(button(page, /議事亭前地.*出發/)).toBeVisible()
  await button(page, '輸入目的地').click()
  await page.getByRole('searchbox').fill('路環')
  await seen(page, '.site-item').filter({ hasText: '路環' }).first().click()
  await expect(page.locator('.car-box-fare')).toContainText('MOP')
  await button(page, '確認呼叫').click()
  await expect(page.getByRole('timer')).toContainText('正在尋找')
  await nextStep()

  await page.locator('.chat-bar-entry').click()
  await button(page, '我已到達上車點。').click()
  await expect(page.locator('.chat-message.passenger')).toContainText('我已到達上車點。')
  await button(page, '返回').click()
  await nextStep()
  await nextStep()
  await nextStep()
  await expect(heading(page, '前往目的地')).toBeVisible()
  await nextStep()

  await expect(button(page, /^優惠券/)).toContainText('-MOP 10.00')
  const due = Number(await seen(page, '.unpaid-amount b').innerText())
  await button(page, /^去支付/).click()
  expect(await pay(page)).toBe(due)
  expect(await listed(page, 'payment.payments')).toEqual([expect.stringMatching(`MOP ${due} .*order coupon -10`)])
  await button(page, '返回').click()

  await button(page, '非常滿意').click()
  await button(page, '車廂整潔').click()
  await button(page, '匿名評價').click()
  await expect(button(page, '查看評價')).toBeVisible()

  await openOrders(page, '電召的士')
  await expect(ride).toContainText('已完成')
  await openOrderNotices(page)
  const notice = seen(page, '.notice-card').filter({ hasText: '行程已結束' }).first()
  const [orderNo] = /C\d+/.exec(await notice.innerText())!
  await notice.click()
  await onTop(page, '/pages/order/call/callDetails')
  await expect(button(page, '查看評價')).toBeVisible()

  await handOverPhone(page)
  await button(page, /^天天神券/).click()
  await expect(offer.getByRole('button', { name: '立即領' })).toBeVisible()
  await openOrders(page, '電召的士')
  await expect(page.getByText('暫無訂單')).toBeVisible()
  await openOrderNotices(page)
  await expect(seen(page, '.notice-card').first()).toBeVisible()
  await expect(page.getByText(orderNo)).toHaveCount(0)
  await openTab(page, '消息')
  await tab(page, /^對話/).click()
  await expect(page.getByText('師傅').first()).toBeVisible()
  await expect(page.getByText('我已到達上車點。')).toHaveCount(0)
  await openTab(page, '首頁')
  await button(page, '輸入目的地').click()
  await expect(page.getByRole('searchbox')).toBeVisible()
  await expect(page.locator('.site-item', { hasText: '路環' })).toHaveCount(0)
})
