import { expect, test } from '@playwright/test'
import { sourceServer } from './ports'

/** The developers' page, served by the development server. */
const COMPONENTS = `${sourceServer}/dev/components.html`

test.beforeEach(async ({ page }) => {
  await page.setViewportSize({ width: 1720, height: 900 })
  await page.goto(COMPONENTS)
})

test('written text runs nothing, its wide tables scroll, its links open over the page', async ({ page }) => {
  const text = page.getByRole('dialog', { name: '溫馨提示' }).locator('.qv-rich-text')
  await expect(text.getByText('Take care.')).toBeVisible()
  expect(await text.locator('script, [onerror]').count()).toBe(0)
  await expect(page).toHaveTitle('The shared components in their states')
  expect(await text.locator('table').evaluate((table) => table.scrollWidth > table.clientWidth)).toBe(true)
  await text.getByText('Orders').click()
  await expect(page).toHaveURL(/#\/pages\/order\/index$/)
})

test('the stepper shows what it took of a typed number, also when that is the quantity from before', async ({
  page,
}) => {
  const stepper = page.locator('.number-box').last()
  const field = stepper.getByRole('textbox')
  for (const [typed, shown] of [
    ['9', '5'],
    ['9', '5'],
    ['0', '1'],
    ['3', '3'],
  ]) {
    await field.fill(typed!)
    await expect(field).toHaveValue(shown!)
  }
  await field.fill('')
  await expect(field).toHaveValue('')
  await field.blur()
  await expect(field).toHaveValue('1')
  await stepper.getByRole('button', { name: '−' }).click()
  await expect(field).toHaveValue('1')
})

test('nothing of the next slide shows beside a picture, whose width is a fraction of a pixel', async ({ page }) => {
  const banner = page.locator('.qv-banner').first()
  await expect(banner.locator('img')).toHaveCount(3)
  const frame = (await banner.boundingBox())!
  const next = (await banner.locator('img').nth(1).boundingBox())!
  expect(next.x).toBeGreaterThan(frame.x + frame.width + 1)
})

test('a closed floating advert takes the next ones with it', async ({ page }) => {
  const advert = page.locator('.advert-float')
  await expect(advert).toBeVisible()
  await advert.getByRole('button', { name: '關閉' }).click()
  await expect(advert).toBeHidden()
  await page.getByRole('button', { name: 'Load it again' }).click()
  await expect(advert).toBeHidden()
})

test('the picker reports the chosen rows and stays until the page closes it', async ({ page }) => {
  const picker = page.locator('.qv-picker')
  await picker.getByText('10:00').click()
  await picker.getByText('確認').click()
  await expect(page.getByText('10:00, 女 Female')).toBeVisible()
  await expect(picker).toBeVisible()
  await picker.getByText('取消').click()
  await expect(picker).toBeHidden()
})
