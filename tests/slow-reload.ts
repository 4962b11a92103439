import { type Page, expect } from '@playwright/test'
import { holdCalls } from './sandbox'

/**
 * Reloads the page on a very slow network. The old page lives on for seconds: it gets the answer to its order and opens
 * the next page before the new one comes. `call` is part of the address to which `order` sends.
 */
export async function reloadWhileOrdering(page: Page, call: string, order: () => Promise<unknown>): Promise<void> {
  const answer = await holdCalls(page, call)
  const sent = page.waitForRequest((next) => next.url().includes(call))
  await order()
  await sent
  let load = () => {}
  const isLoading = new Promise<void>((resolve) => (load = resolve))
  await page.route(
    ({ pathname }) => pathname === '/',
    (route) => isLoading.then(() => route.continue()),
  )
  const address = page.url()
  const asked = page.waitForRequest((next) => next.isNavigationRequest() && next.frame() === page.mainFrame())
  const reloaded = page.reload({ waitUntil: 'commit' })
  await asked
  answer()
  await expect.poll(() => page.url()).not.toBe(address)
  load()
  await reloaded
}
