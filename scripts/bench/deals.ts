import type { Browser, Page } from '@playwright/test'
import { APP, markWhenThere, median, newPage } from './phone'

const DEAL_TAB = `${APP}/#/pages/life/purchase/index`
const PICTURE = '.purchase-item img'
const ROUNDS = 3

/** Runs in the page. Saves a picture of 50 kB for each of so many deals, as the app does when it shows them. */
async function savePictures(count: number) {
  const folder = await caches.open('saved')
  const notes: Record<string, object> = JSON.parse(localStorage.getItem('quvano:imgCache') ?? '{}')
  const picture = new Blob([new Uint8Array(50_000)], { type: 'image/png' })
  for (let id = 0; id < count; id++) {
    const address = `${origin}/saved/${id}.png`
    await folder.put(address, new Response(picture))
    notes[`list_saved${id}`] = { [address]: address }
  }
  localStorage.setItem('quvano:imgCache', JSON.stringify(notes))
}

async function openDealTab(page: Page): Promise<number> {
  await page.goto('about:blank')
  await page.goto(DEAL_TAB)
  await page.locator(PICTURE).first().waitFor()
  const time = await page.evaluate(() => performance.getEntriesByName('stands')[0]!.startTime)
  await page.waitForLoadState('networkidle')
  return time
}

/** Milliseconds until the deal tab shows its list, on a phone that has saved so many pictures. */
export async function timeOfDeals(browser: Browser, saved: number): Promise<number> {
  const page = await newPage(browser)
  await markWhenThere(page, PICTURE)
  await openDealTab(page)
  await page.evaluate(savePictures, saved)
  const times: number[] = []
  for (let round = 0; round < ROUNDS; round++) times.push(await openDealTab(page))
  await page.context().close()
  return median(times)
}
