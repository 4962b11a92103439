import type { Browser, Page } from '@playwright/test'
import { signIn } from '../../tests/passenger'
import { pressButton, setClock, setSwitch } from '../../tests/sandbox'
import { button, onTop } from '../../tests/screen'
import { newPage } from './phone'

/** How much more the heap holds than before, and where the timers that still run were set. */
export type Leftovers = { megabytes: number; timers: string[] }

const SECOND = 1000
/** A page that does nothing by itself. */
const QUIET = '/pages/personal/setting/about'

type Watched = Window & { runningTimers: Map<number, string> }

/** Runs in the page, over the fast clock: keeps the timers and animation frames that are still to come. */
function watchTimers() {
  const running = ((window as unknown as Watched).runningTimers = new Map())
  const kinds = [
    ['setTimeout', 'clearTimeout'],
    ['setInterval', 'clearInterval'],
    ['requestAnimationFrame', 'cancelAnimationFrame'],
  ] as const
  for (const [setter, clearer] of kinds) {
    const set = window[setter] as (step: (...input: unknown[]) => void, ...rest: unknown[]) => number
    const clear = window[clearer]
    function watchedSet(step: (...input: unknown[]) => void, ...rest: unknown[]) {
      const id = set(
        (...input) => {
          if (setter !== 'setInterval') running.delete(id)
          step(...input)
        },
        ...rest,
      )
      running.set(id, new Error(setter).stack!)
      return id
    }
    const watchedClear = (id: number) => void (running.delete(id), clear(id))
    Object.assign(window, { [setter]: watchedSet, [clearer]: watchedClear })
  }
}

const open = (page: Page, address: string) => page.evaluate((hash) => void (location.hash = hash), address)

/** Moves the phone's clock and the back ends' alike, in steps between which answers can arrive. */
async function pass(page: Page, seconds: number) {
  for (let passed = 0; passed < seconds; passed += 5) {
    await setClock(page, { pass: 5 * SECOND })
    await page.clock.runFor(5 * SECOND)
  }
}

async function heapAtRest(page: Page): Promise<number> {
  await onTop(page, QUIET)
  await pass(page, 10)
  const session = await page.context().newCDPSession(page)
  await session.send('HeapProfiler.collectGarbage')
  return (await session.send('Runtime.getHeapUsage')).usedSize / 1e6
}

/** `use` goes from a quiet page to a screen and back. A first, short use brings the screen's files. */
async function leftBy(browser: Browser, use: (page: Page, length: number) => Promise<void>, length: number) {
  const page = await newPage(browser)
  await page.clock.install()
  await page.addInitScript(watchTimers)
  await signIn(page)
  await page.goto(`/#${QUIET}`)
  await use(page, 1)
  const before = await heapAtRest(page)
  await use(page, length)
  const megabytes = (await heapAtRest(page)) - before
  const timers = await page.evaluate(() => [...(window as unknown as Watched).runningTimers.values()])
  await page.context().close()
  return { megabytes, timers }
}

/** From the driver’s answer to the fare; half of the time is spent in the car. */
async function ride(page: Page, minutes: number) {
  await setSwitch(page, 'ride.pace', 'only step by step')
  await open(page, await pressButton(page, 'ride.assigned'))
  await page.locator('.ride-map').waitFor()
  for (const share of [1 / 12, 1 / 4, 1 / 6, 1 / 2]) {
    await pass(page, share * minutes * 60)
    await pressButton(page, 'ride.next')
  }
  await page.getByText('請支付行程費用').waitFor()
  await button(page, '返回').click()
}

async function openDeal(page: Page, times: number) {
  for (let count = 0; count < times; count++) {
    await open(page, '/pages/life/purchase/detail?id=102&marketType=group')
    await page.locator('.buy-button').waitFor()
    await button(page, '返回').click()
    await onTop(page, QUIET)
  }
}

export const afterRide = (browser: Browser): Promise<Leftovers> => leftBy(browser, ride, 60)
export const afterDeals = (browser: Browser): Promise<Leftovers> => leftBy(browser, openDeal, 50)
