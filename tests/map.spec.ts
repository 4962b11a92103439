import { type CDPSession, type Page, expect, test } from '@playwright/test'
import { sourceServer } from './ports'

/** A map on a page of its own, served by the development server. */
const TOWN = `${sourceServer}/tests/map/index.html#/pages/travel/index`
const PIER = { latitude: 22.185658, longitude: 113.558631 }
const SQUARE = { latitude: 22.18998, longitude: 113.55012 }

const log = (page: Page) => page.evaluate(() => window.town.log)
const centre = (page: Page) => page.evaluate(() => window.town.map.centre())
const scale = (page: Page) => page.evaluate(() => window.town.map.scale())
const moveTo = (page: Page, point: typeof PIER, scale?: number) =>
  page.evaluate(([point, scale]) => window.town.map.moveTo(point, scale), [point, scale] as const)
const frames = (page: Page, count: number) =>
  page.evaluate(async (count) => {
    for (let frame = 0; frame < count; frame++) await new Promise(requestAnimationFrame)
  }, count)

/** Checks that the page has heard these events and no others. */
async function hears(page: Page, ...events: string[]) {
  await expect.poll(() => log(page)).toEqual(events)
  await frames(page, 10)
  expect(await page.evaluate(() => window.town.log.splice(0))).toEqual(events)
}

type Finger = { x: number; y: number }
const touch = (fingers: CDPSession, type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Finger[]) =>
  fingers.send('Input.dispatchTouchEvent', { type, touchPoints })

/** Drags with a finger that still moves when it leaves, so that the map glides on. */
async function drag(page: Page): Promise<CDPSession> {
  const fingers = await page.context().newCDPSession(page)
  await touch(fingers, 'touchStart', { x: 200, y: 500 })
  for (let step = 1; step <= 8; step++) await touch(fingers, 'touchMove', { x: 200 - step * 8, y: 500 - step * 20 })
  await expect.poll(() => log(page)).toEqual(['begin gesture'])
  return fingers
}

async function pinch(page: Page): Promise<CDPSession> {
  const fingers = await page.context().newCDPSession(page)
  await touch(fingers, 'touchStart', { x: 100, y: 200 }, { x: 200, y: 300 })
  for (let step = 1; step <= 5; step++) {
    await touch(
      fingers,
      'touchMove',
      { x: 100 - step * 8, y: 200 - step * 8 },
      { x: 200 + step * 8, y: 300 + step * 8 },
    )
    await frames(page, 1)
  }
  await expect.poll(() => log(page)).toEqual(['begin gesture'])
  return fingers
}

test.beforeEach(async ({ page }) => {
  await page.goto(TOWN)
  await expect.poll(() => page.evaluate(() => window.town?.log)).toEqual(['show', 'ready'])
  await hears(page, 'show', 'ready')
})

test('a drag begins once and ends once, when the map has come to rest', async ({ page }) => {
  const fingers = await drag(page)
  await touch(fingers, 'touchEnd')
  await expect.poll(() => log(page)).toEqual(['begin gesture', 'end gesture'])
  const rest = await centre(page)
  expect(rest.latitude).toBeLessThan(PIER.latitude)
  await hears(page, 'begin gesture', 'end gesture')
  expect(await centre(page)).toEqual(rest)
})

test('a pinch changes the scale around the middle, with one begin and one end', async ({ page }) => {
  const fingers = await pinch(page)
  await touch(fingers, 'touchEnd')
  await hears(page, 'begin gesture', 'end gesture')
  expect(await scale(page)).toBeGreaterThan(17.5)
  expect(await centre(page)).toEqual(PIER)
})

test('a move of the app jumps and tells one end, also where the map stands already', async ({ page }) => {
  await moveTo(page, SQUARE)
  await hears(page, 'end app')
  expect(await centre(page)).toEqual(SQUARE)
  await moveTo(page, SQUARE)
  await hears(page, 'end app')
  await moveTo(page, SQUARE, 15)
  await hears(page, 'end app')
  expect(await centre(page)).toEqual(SQUARE)
  await page.getByRole('button', { name: 'Elsewhere' }).click()
  await hears(page, 'end app')
  expect(await centre(page)).toEqual({ latitude: 22.19, longitude: 113.55 })
})

test('a move of the app ends a drag', async ({ page }) => {
  const fingers = await drag(page)
  await moveTo(page, SQUARE)
  await touch(fingers, 'touchMove', { x: 50, y: 50 })
  await touch(fingers, 'touchEnd')
  await hears(page, 'begin gesture', 'end app')
  expect(await centre(page)).toEqual(SQUARE)
})

test('a move of the app ends a pinch', async ({ page }) => {
  const fingers = await pinch(page)
  await moveTo(page, SQUARE, 16)
  await touch(fingers, 'touchMove', { x: 40, y: 140 }, { x: 260, y: 360 })
  await touch(fingers, 'touchEnd')
  await hears(page, 'begin gesture', 'end app')
  expect(await centre(page)).toEqual(SQUARE)
  expect(await scale(page)).toBe(16)
})

test('a move of the app wins over a map that is about to glide', async ({ page }) => {
  await page.evaluate(async (point) => {
    const target = document.querySelector('.map-engine')!
    const send = (type: string, y: number) => {
      const finger = new Touch({ identifier: 1, target, clientX: 200, clientY: y })
      target.dispatchEvent(
        new TouchEvent(type, {
          bubbles: true,
          cancelable: true,
          touches: type === 'touchend' ? [] : [finger],
          changedTouches: [finger],
        }),
      )
    }
    send('touchstart', 500)
    send('touchmove', 480)
    await new Promise((resolve) => setTimeout(resolve, 10))
    send('touchmove', 400)
    send('touchend', 400)
    window.town.map.moveTo(point)
  }, SQUARE)
  await hears(page, 'begin gesture', 'end app')
  expect(await centre(page)).toEqual(SQUARE)
})

test('a covered page moves its map in silence and tells of it after its next show', async ({ page }) => {
  await page.evaluate(() => window.town.navigateTo('/pages/order/history'))
  await expect(page.locator('.town-map')).toBeHidden()
  await moveTo(page, SQUARE, 16)
  await page.setViewportSize({ width: 360, height: 640 })
  await hears(page)
  await page.evaluate(() => window.town.navigateBack())
  await hears(page, 'show', 'end app')
  await expect.poll(() => page.evaluate(() => window.town.map.size.width)).toBe(360)
  expect(await centre(page)).toEqual(SQUARE)
})

test('a marker can be tapped and reached by keyboard, but a drag from it is no tap', async ({ page }) => {
  const stop = page.getByRole('button', { name: 'Stop' })
  await stop.click()
  await stop.press('Enter')
  await hears(page, 'tap stop', 'tap stop')
  await page.mouse.click(40, 40)
  await hears(page, 'tap map')
  await stop.hover()
  await page.mouse.down()
  await page.mouse.move(100, 400, { steps: 4 })
  await page.mouse.up()
  await hears(page, 'begin gesture', 'end gesture')
})

test('the streets are named in the language of the app', async ({ page }) => {
  const tile = page.locator('.leaflet-tile-loaded').first()
  await expect(tile).toHaveAttribute('src', /^\/tiles\/zh-Hant\//)
  await page.evaluate(() => window.town.setLocale('en'))
  await expect(tile).toHaveAttribute('src', /^\/tiles\/en\//)
})
