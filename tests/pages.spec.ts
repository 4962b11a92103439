import type { Page } from '@playwright/test'
import { pageUrl } from '../src/shell/address'
import { findRoute, routes } from '../src/shell/routes'
import { inspect } from './pages/inspection'
import { chooseLook, inWordsOf, type Look, LOOKS, NARROW_PHONE } from './pages/looks'
import { type Row, rows } from './pages/rows'
import { signIn } from './passenger'
import { steerPhone } from './phone'
import { expect, setSwitch, test } from './sandbox'
import { onTop } from './screen'

test.use(NARROW_PHONE)

const top = (page: Page) => page.locator('.page-frame:visible').last()
/** Below the title bar, which may know a name before the page does. */
const find = (page: Page, look: Look, selector: string) =>
  top(page).locator('.page-body').locator(inWordsOf(look, selector)).filter({ visible: true }).first()

/** Adverts and gifts that come over a page as it opens. */
async function closePopups(page: Page, rest: () => Promise<void>) {
  const close = top(page).locator('.banner-modal-close:visible')
  for (await rest(); await close.count(); await rest()) await close.last().click()
}

const photograph = (page: Page, path: string, name: string) =>
  page.screenshot({ path: `screenshots/${path.slice(1).replaceAll('/', '-')}.${name}.png` })

async function walk(page: Page, path: string, row: Row) {
  await setSwitch(page, 'adverts.places', 'beside the maps')
  await steerPhone(page, { permissions: { notification: 'authorized', ...row.permissions } })
  if (!row.isGuest) await signIn(page)
  const prepared = await row.prepare?.(page)
  const address = row.from ?? (row.query ? pageUrl(path, row.query) : (prepared ?? path))
  const { rest, findings } = inspect(page)

  for (const look of LOOKS) {
    await chooseLook(page, look)
    await page.goto(`/#${address}`)
    for (const step of row.steps ?? []) {
      await closePopups(page, rest)
      await (typeof step === 'string' ? find(page, look, step).click() : step(page))
    }
    await onTop(page, row.endsAt ?? path)
    await expect(find(page, look, row.shows)).toBeVisible()
    await closePopups(page, rest)
    await expect(page.locator('html')).toHaveAttribute('lang', look.language)
    await photograph(page, path, look.name)
    const faults = (await findings()).filter((finding) => !row.refused || !finding.includes(row.refused))
    expect.soft(faults, look.name).toEqual([])
    if (look.isLarge && page.viewportSize()!.height > NARROW_PHONE.viewport.height)
      await photograph(page, path, 'whole')
  }
}

test('no row is left of a page that has gone', () => {
  expect(Object.keys(rows).filter((path) => !findRoute(path))).toEqual([])
})

test.describe('in three languages and in large font, nothing is wrong on', () => {
  test.describe.configure({ timeout: 180_000 })

  for (const { path } of routes) {
    const row = rows[path]
    test.describe(() => {
      test.use({ isFirstRun: row?.isFirstRun ?? false })
      test(path, async ({ page }) => {
        expect(row, 'Every page needs a row in tests/pages/rows.ts').toBeDefined()
        await walk(page, path, row!)
      })
    })
  }
})
