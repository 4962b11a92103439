/*
 * Builds the app, serves it beside a development server, and prints one line for each measurement
 * taken in a real browser. The built app gives the sizes and the loading times; the development
 * server gives the pages that exist only as sources, such as the bench's own. Most figures come
 * from pages that note the moment a selector appears, which `weigh` and `timeUntil` read back. The
 * limits are only printed beside the figures, so exceeding one doesn't fail the run.
 */
import { type Browser, type Page, chromium } from '@playwright/test'
import { build, createServer, preview } from 'vite'
import { timeOfDeals } from './deals'
import { type Leftovers, afterDeals, afterRide } from './leftovers'
import { APP, NAMED_PIN, PORT, TAXI_MAP, markWhenThere, median, newPage } from './phone'
import { dragMap, scrollList } from './pictures'
import { weighScreens } from './screens'
import { slowestReopening } from './taps'

const FOLDER = 'node_modules/.bench'
const ROUNDS = 5

const say = (name: string, value: string, mark = '') => console.log(`${name.padEnd(64)} ${value.padStart(12)}  ${mark}`)

/** A slow phone on a slow network: 200 kB/s, 150 ms away, a four times slower processor. */
async function slowDown(page: Page) {
  const session = await page.context().newCDPSession(page)
  await session.send('Network.enable')
  await session.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 150,
    downloadThroughput: 200_000,
    uploadThroughput: 200_000,
  })
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
}

/** The compressed kB of all programs and texts that a page has asked for until `selector` is there. */
async function weigh(browser: Browser, address: string, selector: string): Promise<number> {
  const page = await newPage(browser)
  // Must come before `goto`, since an init script runs only in documents that are opened after it
  // was added.
  await markWhenThere(page, selector)
  await page.goto(address)
  await page.locator(selector).first().waitFor()
  // A file gets its resource entry only when it has finished. Waiting for a quiet network lets
  // those that were asked for before the mark, but arrived after it, be counted.
  await page.waitForLoadState('networkidle')
  const bytes = await page.evaluate(() => {
    const moment = performance.getEntriesByName('stands')[0]!.startTime
    const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    // Matches the end of the address, so `a.js` and `a.json` count, but `a.js?x=1` doesn't.
    const asked = files.filter((file) => /\.js(on)?$/.test(file.name) && file.startTime < moment)
    // A program is fetched first, and then imported from the browser's cache.
    const sizes = new Map(asked.map((file) => [file.name, file.encodedBodySize]))
    return [...sizes.values()].reduce((sum, size) => sum + size, 0)
  })
  await page.context().close()
  return bytes / 1000
}

/** Milliseconds from the page's opening until `selector` is there, on a slow phone. */
async function timeUntil(browser: Browser, address: string, selector: string): Promise<number> {
  const times: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    // A new context for each round starts with an empty cache, so every round loads everything
    // anew.
    const page = await newPage(browser)
    await slowDown(page)
    await markWhenThere(page, selector)
    // Returns as soon as the navigation is committed, leaving the waiting to the locator. The time
    // itself is the mark's, counted from the page's own start, so delays between the test and the
    // browser don't add to it.
    await page.goto(address, { waitUntil: 'commit' })
    await page.locator(selector).first().waitFor()
    times.push(await page.evaluate(() => performance.getEntriesByName('stands')[0]!.startTime))
    await page.context().close()
  }
  return median(times)
}

/** Milliseconds from a call until the next page is drawn, over one and over fifty pages of 200 rows. */
async function openOver(browser: Browser, address: string): Promise<{ second: number; fiftieth: number }> {
  const page = await newPage(browser)
  await page.goto(`${address}/tests/shell/index.html#/pages/travel/index`)
  await page.locator('.page-frame').first().waitFor()
  const times = await page.evaluate(async () => {
    // A frame callback runs before the browser paints; the timeout set within it runs after that,
    // so the time includes the drawing.
    const drawn = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
    const all: number[] = []
    for (let count = 0; count < 50; count++) {
      const start = performance.now()
      await window.shell.navigateTo(`/pages/order/history?n=${count}`)
      await drawn()
      all.push(performance.now() - start)
    }
    return all
  })
  await page.context().close()
  // Each figure is the median of five openings: the first five have 0 to 4 history pages beneath
  // them, the last five 45 to 49.
  return { second: median(times.slice(0, 5)), fiftieth: median(times.slice(-5)) }
}

function sayLeftovers(name: string, { megabytes, timers }: Leftovers) {
  say(`${name}: the heap has grown by`, `${megabytes.toFixed(1)} MB`, 'at most 5')
  say(`${name}: timers left running`, String(timers.length), 'none')
  // Each entry is the stack of the call that set the timer, which leads to the code that left it
  // running.
  timers.forEach((timer) => console.log(timer))
}

/** Prints how fast the app is. Only ratios within one run can be compared between machines. */
export async function bench(): Promise<void> {
  process.env.NODE_ENV = 'production'
  await build({ logLevel: 'error', build: { outDir: FOLDER, emptyOutDir: true } })
  // Has to follow the app's build, which empties the folder that this one writes into. The base
  // matches the subfolder, so that the preview finds the page's files under `/bare/`.
  await build({
    logLevel: 'error',
    base: '/bare/',
    build: { outDir: `${FOLDER}/bare`, rollupOptions: { input: 'scripts/bench/bare.html' } },
  })
  // With `strictPort` a taken port is an error instead of a move to the next one, which the fixed
  // addresses in phone.ts wouldn't follow.
  const built = await preview({
    logLevel: 'error',
    build: { outDir: FOLDER },
    preview: { port: PORT, strictPort: true },
  })
  const source = await createServer({
    logLevel: 'error',
    mode: 'walk',
    cacheDir: 'node_modules/.vite-bench',
    server: { port: PORT + 1, strictPort: true },
  })
  await source.listen()
  // bench.mjs sets this path before it loads the benchmark.
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM_PATH })
  // The sandbox needs a moment for its first call, and the launch screen wouldn't wait for it.
  await fetch(`${APP}/sandbox/`)

  say(
    'Programs before the first screen',
    `${(await weigh(browser, APP, '.launch-advert img')).toFixed(1)} kB`,
    'at most 55',
  )
  say(
    'Programs until the taxi map is ready',
    `${(await weigh(browser, TAXI_MAP, NAMED_PIN)).toFixed(1)} kB`,
    'at most 120',
  )
  const screens = await weighScreens(browser)
  // The first three screens are printed whatever they weigh, the others only above 60 kB: a fourth
  // screen of 61 kB is shown, one of 60 kB isn't.
  for (const { path, weight } of screens.filter(({ weight }, place) => place < 3 || weight > 60))
    say(`Added by ${path}`, `${weight.toFixed(1)} kB`, `at most 60, for each of ${screens.length}`)
  // Measured on the same slowed phone as the taxi map, to give a ratio that depends less on the
  // machine: 1500 ms against 1000 ms prints "1.50 times".
  const bare = await timeUntil(browser, `${APP}/bare/scripts/bench/bare.html`, '.leaflet-tile-loaded')
  const ready = await timeUntil(browser, TAXI_MAP, NAMED_PIN)
  say('Slow phone: only a map', `${Math.round(bare)} ms`)
  say(
    'Slow phone: the taxi map with its pin and name',
    `${Math.round(ready)} ms`,
    `${(ready / bare).toFixed(2)} times, at most 2`,
  )
  const development = `http://localhost:${PORT + 1}`
  const opening = await openOver(browser, development)
  say('Next page drawn, over one page of 200 rows', `${Math.round(opening.second)} ms`, 'at most 100')
  say(
    'Next page drawn, over fifty',
    `${Math.round(opening.fiftieth)} ms`,
    `${(opening.fiftieth / opening.second).toFixed(2)} times`,
  )
  const deals = await timeOfDeals(browser, 0)
  // Repeats the measurement with 1000 saved pictures, so the ratio tells how much a full storage
  // slows the list.
  const dealsLater = await timeOfDeals(browser, 1000)
  say('The deal tab’s list, with an empty storage', `${Math.round(deals)} ms`)
  say(
    'The deal tab’s list, with a thousand saved pictures',
    `${Math.round(dealsLater)} ms`,
    `${(dealsLater / deals).toFixed(2)} times, at most 1.5`,
  )
  say(
    'List of a thousand rows, scrolled',
    `${Math.round(await scrollList(browser, development))} pictures/s`,
    'at least 55',
  )
  say(
    'Map dragged with 40 cars and a route of 500 points',
    `${Math.round(await dragMap(browser, development))} pictures/s`,
    'at least 55',
  )
  const slowest = await slowestReopening(browser)
  say(`A screen drawn again after a tap, the slowest: ${slowest.name}`, `${Math.round(slowest.time)} ms`, 'at most 100')
  sayLeftovers('After an hour’s ride', await afterRide(browser))
  sayLeftovers('After fifty openings of a deal', await afterDeals(browser))
  await browser.close()
  await Promise.all([built.close(), source.close()])
}
