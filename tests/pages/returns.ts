import { type Page, expect } from '@playwright/test'
import { leaveAndReturn } from '../phone'

/** Runs in the page. The loading indicator is no toast. */
function noteToasts() {
  const noted: string[] = []
  new MutationObserver(() => {
    const toast = document.querySelector<HTMLElement>('.toast-layer .toast:not(:has(.spinner))')
    if (toast) noted.push(toast.innerText)
  }).observe(document.querySelector('.toast-layer')!, { childList: true, subtree: true, characterData: true })
  return noted
}

/** Notes all toasts from now on, also those that go again. The function that it gives lists them. */
export async function watchToasts(page: Page): Promise<() => Promise<string[]>> {
  const noted = await page.evaluateHandle(noteToasts)
  return () => noted.jsonValue()
}

/**
 * Leaves the app and comes back while the back end refuses each call once. Nobody has tapped, so no toast may show. The
 * second return also reaches the calls that wait for another one's answer.
 */
export async function expectQuietReturns(page: Page, rest: () => Promise<void>) {
  const refused = new Set<string>()
  await page.route(/\/\w+-api\//, (route) => {
    const { pathname } = new URL(route.request().url())
    if (refused.has(pathname)) return route.fallback()
    refused.add(pathname)
    return route.fulfill({ status: 503, json: {} })
  })
  const toasts = await watchToasts(page)
  for (let time = 0; time < 2; time++) {
    await leaveAndReturn(page)
    await rest()
  }
  expect(await toasts(), `toasts after a return, with these calls refused: ${[...refused].join(' ')}`).toEqual([])
}
