/*
 * Counts animation frames inside the page while the mouse, driven from outside, drags the map for
 * the same four seconds.
 */
import type { Browser } from '@playwright/test'

const SECONDS = 4

/** Pictures a second while a finger drags a map with 40 driving cars and a route of 500 points. `address` is that of the development server. */
export async function measureMap(browser: Browser, address: string): Promise<number> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, deviceScaleFactor: 2 })
  const page = await context.newPage()
  await page.goto(`${address}/scripts/bench/map.html`)
  await page.locator('.map-marker').first().waitFor()
  await page.locator('.leaflet-tile-loaded').first().waitFor()
  // Not awaited yet, so that the counting runs while the drag below goes on.
  const counted = page.evaluate(
    (seconds) =>
      new Promise<number>((resolve) => {
        // The first callback only opens the first interval: 241 callbacks in 4 seconds are 240
        // pictures, or 60 a second.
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
  await page.mouse.move(195, 422)
  await page.mouse.down()
  for (let step = 0; Date.now() < end; step++) {
    // The sines keep x between 45 and 345 and y between 122 and 722, within the 390 by 844
    // viewport.
    await page.mouse.move(195 + 150 * Math.sin(step / 25), 422 + 300 * Math.sin(step / 40))
  }
  await page.mouse.up()
  const result = await counted
  await context.close()
  return result
}
