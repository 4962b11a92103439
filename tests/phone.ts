import type { Page } from '@playwright/test'
import type { StandInEvent, Steering } from '../src/platform/stand-in/phone'

type Change = { set: Steering; id: string }

/** Runs in the page. If the app hasn't started yet, it finds the change in the storage. A running app hears of it. */
export function applyOnce({ set, id }: Change) {
  // Web pages in the app's frames have no phone, and some have no storage.
  const isWebPage = location.hostname.endsWith('.localhost') || origin === 'null'
  if (isWebPage || sessionStorage.getItem(id)) return
  sessionStorage.setItem(id, 'applied')
  const phone: Record<string, unknown> = JSON.parse(localStorage.getItem('stand-in') ?? '{}')
  for (const [name, value] of Object.entries(set)) {
    const isGroup = name === 'permissions' || name === 'insets'
    phone[name] = isGroup ? { ...(phone[name] as object), ...(value as object) } : value
  }
  localStorage.setItem('stand-in', JSON.stringify(phone))
  const channel = new BroadcastChannel('stand-in')
  channel.postMessage({ set })
  channel.close()
}

/** Changes the phone under the app, before its first page opens or while it runs. */
export async function steerPhone(page: Page, set: Steering): Promise<void> {
  const change = { set, id: `steering ${crypto.randomUUID()}` }
  if (page.url().startsWith('http')) await page.evaluate(applyOnce, change)
  else await page.addInitScript(applyOnce, change)
}

/**
 * Sends an event to the phone while the app runs: a push message, a link, the way to the background and back, or the
 * back key.
 */
export async function tellPhone(page: Page, event: StandInEvent): Promise<void> {
  await page.evaluate((message) => {
    const channel = new BroadcastChannel('stand-in')
    channel.postMessage(message)
    channel.close()
  }, event)
}

/** Puts the app into the background and opens it again. */
export async function leaveAndReturn(page: Page): Promise<void> {
  await tellPhone(page, { background: true })
  await tellPhone(page, { foreground: true })
}

/** Taps a button of the phone's own dialog by its name in the code, which is the same in all languages: `allow`, `refuse`, `done`, `cancel`, `back` … */
export async function answerPhone(page: Page, choice: string): Promise<void> {
  await page.locator(`stand-in-phone dialog button[value="${choice}"]`).click()
}

/** Pays on the bank's page that the phone's browser was asked to open, and comes back to the app. */
export async function payInBrowser(page: Page): Promise<void> {
  const bank = await page.context().newPage()
  await bank.goto((await page.locator('stand-in-phone dialog p').textContent())!)
  await bank.getByRole('button').click()
  await bank.getByRole('status').filter({ hasText: 'Paid' }).waitFor()
  await bank.close()
  await answerPhone(page, 'back')
}

/** Swipes up or down from a place. */
export async function swipe(page: Page, [x, y]: [number, number], distance: number): Promise<void> {
  const phone = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', moved: number) =>
    phone.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : [{ x, y: y + moved }] })
  await touch('touchStart', 0)
  for (let step = 1; step <= 10; step++) await touch('touchMove', (distance * step) / 10)
  await touch('touchEnd', distance)
}
