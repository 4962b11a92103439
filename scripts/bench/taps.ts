import type { Browser, Page } from '@playwright/test'
import { signIn } from '../../tests/passenger'
import { pressButton } from '../../tests/sandbox'
import { waveAwayPopups } from '../../tests/screen'
import { median, newPage } from './phone'

const ROUNDS = 5

type Tap = { name: string; from: string; control: string; sample?: string }

const named = (name: string) => `role=button[name="${name}"s]`

const TAPS: Tap[] = [
  { name: 'place search', from: '/pages/travel/index', control: named('輸入目的地') },
  { name: 'coaches', from: '/pages/travel/index', control: named('港澳快線') },
  { name: 'mall', from: '/pages/travel/index', control: named('商城') },
  { name: 'a deal', from: '/pages/life/purchase/index', control: '[id="100"]:visible' },
  { name: 'a ride', from: '/pages/order/index', control: '.order-card', sample: 'ride.paid' },
  { name: 'coupons', from: '/pages/personal/index', control: 'role=button[name=/^優惠券/]' },
]

/** Runs in the page. Measures the milliseconds from the next tap to the first frame with the new page's own content. */
function timeNextTap() {
  const frames = () => [...document.querySelectorAll('.page-frame')]
  const before = frames()
  const stands = () =>
    frames().some((frame) => !before.includes(frame) && frame.querySelector('.page-scroller > :not(.page-notice)'))
  const time = new Promise<number>((resolve, reject) => {
    setTimeout(reject, 20_000, new Error('The tap opened no page'))
    const look = (tap: Event) =>
      requestAnimationFrame(() => (stands() ? setTimeout(() => resolve(performance.now() - tap.timeStamp)) : look(tap)))
    addEventListener('click', look, { capture: true, once: true })
  })
  return { time }
}

async function openAndReturn(page: Page, control: string): Promise<number> {
  const target = page.locator(control).first()
  await target.hover()
  const timing = await page.evaluateHandle(timeNextTap)
  await target.click()
  const time = await timing.evaluate(({ time }) => time)
  await page.waitForTimeout(1000)
  await page
    .getByRole('button', { name: /^(返回|取消)$/ })
    .first()
    .click()
  return time
}

/** The slowest of some much-used screens, measured from the tap to its drawing. Each was opened once before. */
export async function slowestReopening(browser: Browser): Promise<{ name: string; time: number }> {
  const results = []
  for (const { name, from, control, sample } of TAPS) {
    const page = await newPage(browser)
    await signIn(page)
    await waveAwayPopups(page)
    if (sample) await pressButton(page, sample)
    await page.goto(`/#${from}`, { waitUntil: 'networkidle' })
    await openAndReturn(page, control)
    const times = []
    for (let round = 0; round < ROUNDS; round++) times.push(await openAndReturn(page, control))
    results.push({ name, time: median(times) })
    await page.context().close()
  }
  return results.toSorted((a, b) => b.time - a.time)[0]!
}
