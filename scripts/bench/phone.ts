import type { Browser, Page } from '@playwright/test'

/** The port of the built app. The development server takes the next one. */
export const PORT = Number(process.env.TEST_PORT ?? 5180)
export const APP = `http://localhost:${PORT}`
export const TAXI_MAP = `${APP}/#/pages/travel/macao`
export const NAMED_PIN = '.pickup-name b:not(:empty)'

const PHONE = { viewport: { width: 390, height: 844 }, deviceScaleFactor: 2, hasTouch: true, locale: 'zh-HK' }

export const median = (values: number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]!

/** Opens a phone that has started the app before, with back ends of its own. */
export async function newPage(browser: Browser): Promise<Page> {
  const context = await browser.newContext({ ...PHONE, baseURL: APP })
  await context.addCookies([{ name: 'world', value: crypto.randomUUID(), domain: 'localhost', path: '/' }])
  await context.addInitScript(() => {
    if (location.hostname !== 'localhost') return
    localStorage.setItem('quvano:new_quva_agreement', '"true"')
    localStorage.setItem('stand-in', JSON.stringify({ permissions: { notification: 'authorized' } }))
  })
  return context.newPage()
}

/**
 * Notes the moment in which `selector` appears, as the page's own mark «stands». A locator looks only now and then, up to
 * half a second too late.
 */
export const markWhenThere = (page: Page, selector: string) =>
  page.addInitScript((wanted) => {
    const watcher = new MutationObserver(() => {
      if (!document.querySelector(wanted)) return
      watcher.disconnect()
      performance.mark('stands')
    })
    watcher.observe(document, { attributes: true, childList: true, subtree: true, characterData: true })
  }, selector)
