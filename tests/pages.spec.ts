import type { Page } from '@playwright/test'
import { findRoute, homePath, routes } from '../src/shell/routes'
import { inspect } from './pages/inspection'
import { expectInReach } from './pages/layers'
import { LOOKS, NARROW_PHONE } from './pages/looks'
import { expectQuietReturns } from './pages/returns'
import { type Row, rows } from './pages/rows'
import { expectOwnStyles } from './pages/styles'
import { take, wayTo } from './pages/way'
import { signIn } from './passenger'
import { tellPhone } from './phone'
import { expect, pressButton, setSwitch, test } from './sandbox'
import { onTop, openAsApp } from './screen'

// Windows appear at once, so that none is judged while it is half faded.
test.use({ ...NARROW_PHONE, contextOptions: { reducedMotion: 'reduce' } })

const photograph = (page: Page, path: string, name: string) =>
  page.screenshot({ path: `screenshots/${path.slice(1).replaceAll('/', '-')}.${name}.png` })

async function walk(page: Page, path: string, row: Row) {
  const { rest, findings } = inspect(page)
  const open = await wayTo(page, path, row, rest)

  for (const look of LOOKS) {
    await open(look)
    await expect(page.locator('html')).toHaveAttribute('lang', look.language)
    await photograph(page, path, look.name)
    const faults = (await findings()).filter((finding) => !row.refused || !finding.includes(row.refused))
    expect.soft(faults, look.name).toEqual([])
    if (look.isLarge && page.viewportSize()!.height > NARROW_PHONE.viewport.height)
      await photograph(page, path, 'whole')
  }

  await page.setViewportSize(NARROW_PHONE.viewport)
  await expectOwnStyles(page)
  for (const layer of row.layers ?? []) {
    await take(page, LOOKS.at(-1)!, layer)
    await rest()
    await expectOwnStyles(page)
    await expectInReach(page)
    await tellPhone(page, { back: true })
  }
  await expectQuietReturns(page, rest)
}

test('no row is left of a page that has gone', () => {
  expect(Object.keys(rows).filter((path) => !findRoute(path))).toEqual([])
})

test('a link to a page that doesn’t exist ends at the home tab', async ({ page }) => {
  await page.goto('/#/pagesMall/pages/nowhere?id=1')
  // The way leads over the launch screen and its advert.
  await page.waitForURL(({ hash }) => hash === `#${homePath}`)
  await onTop(page, homePath)
})

test('a ride looks the same in each of its states, whatever was open before', async ({ page }) => {
  const { rest } = inspect(page)
  await setSwitch(page, 'ride.pace', 'only step by step')
  await signIn(page)
  const states =
    'searching coming arrived riding unpaid paid cancelled noReply booking waitlisted linedUp failed closed shared'
  for (const state of states.split(' ')) {
    await openAsApp(page, await pressButton(page, `ride.${state}`))
    await rest()
    await expectOwnStyles(page)
  }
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
