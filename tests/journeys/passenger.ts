import type { Page } from '@playwright/test'
import { signInBySms } from '../passenger'
import { answerPhone, steerPhone } from '../phone'
import { addFault, expect, setSwitch } from '../sandbox'
import { button, heading, onTop, waveAwayPopups } from '../screen'

const HOME = '/pages/travel/index'

export const seen = (page: Page, selector: string) => page.locator(`${selector}:visible`)
export const tab = (page: Page, name: string | RegExp) => page.getByRole('tab', { name })
export const inSheet = (page: Page, name: string) => page.getByRole('dialog').getByRole('button', { name, exact: true })

/** Goes back until the tab bar shows, and taps on it. */
export async function openTab(page: Page, name: '首頁' | 'Lunet團購' | '消息' | '訂單' | '我的'): Promise<void> {
  const bar = seen(page, '.tab-bar')
  const back = button(page, '返回').first()
  await expect(async () => {
    if (!(await bar.isVisible())) await back.click({ timeout: 2000 })
    await bar.getByRole('button', { name }).click({ timeout: 1000 })
  }).toPass()
}

/** The app's first start, up to the home tab of a passenger who has just signed in. */
export async function arrive(page: Page): Promise<void> {
  page.setDefaultTimeout(30_000)
  await steerPhone(page, { permissions: { notification: 'authorized', location: 'authorized' } })
  await setSwitch(page, 'ride.pace', 'only step by step')
  // Some deals are closed on holidays, and a journey must pass on every day of the year.
  await addFault(page, { path: 'oliday', kind: 'reply', reply: { code: 200, data: [] } })
  await waveAwayPopups(page)
  await page.goto('/')
  await button(page, '同意並開始使用').click()
  await onTop(page, HOME)
  await openTab(page, '我的')
  await button(page, /登錄/).click()
  await signInBySms(page)
  await expect(page.getByRole('navigation')).toBeVisible()
}

/** Pays, from the cashier to its success view. Gives the amount that the cashier showed. */
export async function pay(page: Page): Promise<number> {
  await expect(page.getByRole('radio', { name: '中國銀行' })).toBeChecked()
  const amount = await seen(page, '.pay-amount').innerText()
  await button(page, '確認支付').click()
  await answerPhone(page, 'done')
  await expect(heading(page, '支付成功')).toBeVisible()
  return Number(/[\d.]+/.exec(amount))
}

/** Signs out and lets another passenger sign in, while the app keeps running. */
export async function handOverPhone(page: Page): Promise<void> {
  await openTab(page, '我的')
  await button(page, '設置').click()
  await button(page, '退出登錄').click()
  await button(page, '確認').click()
  await signInBySms(page, '66995678')
  await openTab(page, '我的')
  await expect(button(page, '乘客5678')).toBeVisible()
}

export async function openOrders(page: Page, business: string): Promise<void> {
  await openTab(page, '訂單')
  // A tap on the open business would load its list anew, but the tab must do so by itself.
  if ((await tab(page, business).getAttribute('aria-selected')) !== 'true') await tab(page, business).click()
}

export async function openOrderNotices(page: Page): Promise<void> {
  await openTab(page, '消息')
  await tab(page, /^消息/).click()
  await button(page, /訂單消息/).click()
  await onTop(page, '/pages/message/messageList')
}
