import type { Page } from '@playwright/test'
import { pageUrl } from '../../src/shell/address'
import { signIn } from '../passenger'
import { steerPhone } from '../phone'
import { expect, setSwitch } from '../sandbox'
import { openAsApp } from '../screen'
import { type Look, chooseLook, inWordsOf } from './looks'
import type { Row, Step } from './rows'

/** The bench uses this file too, but has no test settings with a longer time limit. */
const PATIENTLY = { timeout: 20_000 }

const top = (page: Page) => page.locator('.page-frame:visible').last()
/** Finds an element below the title bar, which may know a name before the page does. */
const find = (page: Page, look: Look, selector: string) =>
  top(page).locator('.page-body').locator(inWordsOf(look, selector)).filter({ visible: true }).first()

/** Takes a step that a row names. */
export const take = (page: Page, look: Look, step: Step) =>
  typeof step === 'string' ? find(page, look, step).click() : step(page)

/** Closes the adverts and gifts that come over a page as it opens. */
async function closePopups(page: Page, rest: () => Promise<void>) {
  // A window that fades out can't be tapped any more.
  const close = top(page).locator('.qv-popup:not([aria-hidden]) .banner-modal-close:visible')
  for (await rest(); await close.count(); await rest()) await close.last().click()
}

/**
 * Prepares passenger and sandbox for a row. The function that it gives starts the app anew in a look, and goes to the
 * page.
 */
export async function wayTo(page: Page, path: string, row: Row, rest: () => Promise<void>) {
  await setSwitch(page, 'adverts.places', 'beside the maps')
  await steerPhone(page, { permissions: { notification: 'authorized', ...row.permissions } })
  if (!row.isGuest) await signIn(page)
  const prepared = await row.prepare?.(page)
  const address = row.from ?? (row.query ? pageUrl(path, row.query) : (prepared ?? path))

  return async (look: Look) => {
    await chooseLook(page, look)
    await openAsApp(page, address)
    for (const step of row.steps ?? []) {
      await closePopups(page, rest)
      await take(page, look, step)
    }
    await expect(top(page)).toHaveAttribute('data-path', row.endsAt ?? path, PATIENTLY)
    await expect(find(page, look, row.shows)).toBeVisible(PATIENTLY)
    await closePopups(page, rest)
  }
}
