import { type Locator, type Page, expect } from '@playwright/test'

export const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
export const heading = (page: Page, name: string) => page.getByRole('heading', { name })
export const toast = (page: Page) => page.locator('.toast-layer')

/** Runs in the page. A running app takes this for a way forward to a page that it has opened itself. */
function goForward(address: string) {
  if (!history.state?.stack) return false
  const { i, stack } = history.state
  history.pushState({ i: i + 1, stack: [...stack, { address, isFromOutside: false }] }, '', `#${address}`)
  return dispatchEvent(new PopStateEvent('popstate'))
}

/**
 * Opens an address, such as "/pages/order/history?a=b", as the app itself does: over its pages, or as the first one.
 * `page.goto('/#…')` is a link from outside instead, whose query is trusted less (`Page.isFromOutside`).
 */
export async function openAsApp(page: Page, address: string): Promise<void> {
  if (await page.evaluate(goForward, address)) return
  await page.goto(`/sandbox/open?${new URLSearchParams({ page: address })}`, { waitUntil: 'commit' })
  await page.locator('.page-frame').first().waitFor({ state: 'attached' })
}

/** Waits until the page of this path lies over all others. */
export const onTop = (page: Page, path: string) =>
  expect(page.locator('.page-frame:visible').last()).toHaveAttribute('data-path', path)

export const queryOf = (page: Page) => Object.fromEntries(new URLSearchParams(page.url().split('?')[1]))

/** Waits until the page has drawn its latest changes. */
export const drawn = (page: Page) =>
  page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve))))

/** The place of a control once its page has slid in. */
export async function settledBox(control: Locator) {
  await (await control.elementHandle())!.waitForElementState('stable')
  return (await control.boundingBox())!
}

/** Taps twice before the screen can change. */
export const tapTwice = (control: Locator) =>
  control.evaluate((element: HTMLElement) => [element.click(), element.click()])

/** Closes adverts, gifts and notices whenever they come. */
export async function waveAwayPopups(page: Page): Promise<void> {
  const won = page.getByRole('dialog').filter({ hasText: '恭喜獲得' })
  await page.addLocatorHandler(won, () => won.getByRole('button', { name: '關閉' }).click())
  await page.addLocatorHandler(page.locator('.banner-modal-close:visible'), (close) => close.click())
}

/** Taps beside a window that came by itself, as soon as that takes taps. */
export async function tapBeside(dialog: Locator): Promise<void> {
  await dialog.getByRole('button').first().click({ trial: true })
  await dialog.click({ position: { x: 10, y: 200 } })
}
