import type { Browser, Page } from '@playwright/test'

const SECONDS = 4

/**
 * The number of frames a second while `act` is repeated on one of the bench's pages. `address` is that of the
 * development server.
 */
async function countPictures(
  browser: Browser,
  address: string,
  selector: string,
  act: (page: Page, step: number) => Promise<void>,
): Promise<number> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, deviceScaleFactor: 2 })
  const page = await context.newPage()
  await page.goto(address)
  await page.locator(selector).first().waitFor()
  await page.mouse.move(195, 422)
  const counted = page.evaluate(
    (seconds) =>
      new Promise<number>((resolve) => {
        let pictures = -1
        const start = performance.now()
        const count = () => {
          pictures++
          const passed = (performance.now() - start) / 1000
          if (passed < seconds) requestAnimationFrame(count)
          else resolve(pictures / passed)
        }
        requestAnimationFrame(count)
      }),
    SECONDS,
  )
  const end = Date.now() + SECONDS * 1000
  for (let step = 0; Date.now() < end; step++) await act(page, step)
  const result = await counted
  await context.close()
  return result
}

/** A finger drags the map with 40 driving cars and a route of 500 points. */
export async function dragMap(browser: Browser, address: string): Promise<number> {
  return countPictures(
    browser,
    `${address}/scripts/bench/load.html`,
    '.leaflet-tile-loaded',
    async ({ mouse }, step) => {
      if (step === 0) await mouse.down()
      await mouse.move(195 + 150 * Math.sin(step / 25), 422 + 300 * Math.sin(step / 40))
    },
  )
}

/** A list of a thousand coupons scrolls. */
export async function scrollList(browser: Browser, address: string): Promise<number> {
  return countPictures(browser, `${address}/scripts/bench/load.html#list`, '.coupon-item', ({ mouse }) =>
    mouse.wheel(0, 60),
  )
}
