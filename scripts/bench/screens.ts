import type { Browser, Page } from '@playwright/test'
import { inspect } from '../../tests/pages/inspection'
import { LOOKS } from '../../tests/pages/looks'
import { type Row, rows } from '../../tests/pages/rows'
import { wayTo } from '../../tests/pages/way'
import { signIn } from '../../tests/passenger'
import { NAMED_PIN, TAXI_MAP, newPage } from './phone'

/** Left out, since it needs a table of pronunciations and is rarely opened. */
const PHONEBOOK = '/pages/travel/confirmCar/phonebook'

/** The programs and texts that the document has asked for, with their compressed bytes. */
const filesOf = (page: Page) =>
  page.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
      .filter(({ name }) => /\/assets\/.*\.js(on)?$/.test(name))
      .map(({ name, encodedBodySize }) => [name, encodedBodySize] as const),
  )

async function filesOfTaxiMap(browser: Browser) {
  const page = await newPage(browser)
  await signIn(page)
  await page.goto(TAXI_MAP)
  await page.locator(NAMED_PIN).waitFor()
  await page.waitForLoadState('networkidle')
  const files = await filesOf(page)
  await page.context().close()
  return new Map(files)
}

async function filesOfScreen(browser: Browser, path: string, row: Row) {
  const page = await newPage(browser)
  const { rest } = inspect(page)
  const open = await wayTo(page, path, row, rest)
  await open(LOOKS[0]!)
  // After a reload only the page on top is loaded, without the pages that led to it.
  if (row.steps) await page.reload({ waitUntil: 'networkidle' })
  const files = await filesOf(page)
  await page.context().close()
  return new Map(files)
}

/** The kB that each screen, with real data, adds to the ready taxi map; the heaviest first. */
export async function weighScreens(browser: Browser): Promise<{ path: string; weight: number }[]> {
  const known = await filesOfTaxiMap(browser)
  const screens = []
  for (const [path, row] of Object.entries(rows)) {
    // The launch screen has a mark of its own.
    if (!row || path === PHONEBOOK || row.isFirstRun) continue
    const added = [...(await filesOfScreen(browser, path, row))].filter(([name]) => !known.has(name))
    screens.push({ path, weight: added.reduce((sum, [, bytes]) => sum + bytes, 0) / 1000 })
  }
  return screens.sort((one, other) => other.weight - one.weight)
}
