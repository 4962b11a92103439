// One lost answer decides neither who pays for a taxi, nor where it goes, nor whether one comes at all.
import type { Page } from '@playwright/test'
import { pageUrl } from '../src/shell/address'
import { signIn } from './passenger'
import { steerPhone, tellPhone } from './phone'
import { addFault, clearFaults, expect, listed, pass, pressButton, setSwitch, test } from './sandbox'
import { button, openAsApp, toast, waveAwayPopups } from './screen'

const PLAN = '/pagesTravel/pages/travel/linePlan'
const WITHOUT_DROP_OFF = '/pages/travel/confirmCar/momentCar'
const SQUARE = { title: '議事亭前地', location: { lat: 22.19057, lng: 113.54481 } }
/** Taxis may not stop here. */
const FORBIDDEN = { title: '皇朝廣場', location: { lat: 22.18655, lng: 113.55598 } }

const orders = (page: Page) => listed(page, 'ride.orders')

async function callFrom(page: Page, place: typeof SQUARE, path = PLAN) {
  const result = { ...place, address: place.title, adCode: '820000', scope: true }
  const addressDetails = { result, toAddress: '澳門旅遊塔', toLat: 22.17668, toLon: 113.54202 }
  await openAsApp(page, pageUrl(path, { pageFrom: 'INDEX', addressDetails }))
  await button(page, '確認呼叫').click()
}

/** Lets the passenger look into another app. */
async function lookAway(page: Page, milliseconds: number) {
  await tellPhone(page, { background: true })
  await pass(page, milliseconds)
  await tellPhone(page, { foreground: true })
}

test.beforeEach(async ({ page }) => {
  await steerPhone(page, { permissions: { notification: 'authorized', location: 'authorized' } })
  await setSwitch(page, 'ride.pace', 'only step by step')
  await waveAwayPopups(page)
})

for (const kind of ['status', 'silent'] as const)
  test(`a company pays though the first question for its account met the fault “${kind}”`, async ({ page }) => {
    await setSwitch(page, 'travel.group', 'in order')
    await signIn(page)
    await addFault(page, { path: 'queryGroupUser', kind, times: 1 })
    await callFrom(page, SQUARE)
    await expect(toast(page)).toContainText('請再確認呼叫')
    await button(page, '確認呼叫').click()
    await expect(page.getByRole('timer')).toBeVisible()
    expect(await orders(page)).toEqual([expect.stringContaining('isGroupOrder 1')])
  })

for (const { name, call, place, path, told } of [
  { name: 'the company’s account', call: 'queryGroupUser', place: SQUARE, path: PLAN, told: '請再確認呼叫' },
  { name: 'the areas', call: 'Forbid_Area', place: FORBIDDEN, path: WITHOUT_DROP_OFF, told: '的士不能停車' },
])
  test(`a press still waits for ${name} after a look into another app`, async ({ page }) => {
    await page.clock.install()
    await setSwitch(page, 'travel.group', 'in order')
    await signIn(page)
    await addFault(page, { path: call, kind: 'slow', delay: 4000 })
    await callFrom(page, place, path)
    await expect(button(page, '提交中')).toBeVisible()
    await lookAway(page, 30_000)
    await expect(toast(page)).toContainText(told)
    expect(await orders(page)).toEqual([])
  })

for (const path of [PLAN, WITHOUT_DROP_OFF])
  test(`no taxi is called to a forbidden area whose answer gets lost during the press on ${path}`, async ({ page }) => {
    await signIn(page)
    let lose = () => {}
    const isLost = new Promise<void>((resolve) => (lose = resolve))
    await page.route(/Forbid_Area/, (route) => isLost.then(() => route.abort()), { times: 1 })
    await callFrom(page, FORBIDDEN, path)
    await expect(button(page, '提交中')).toBeVisible()
    lose()
    await expect(toast(page)).toContainText('的士不能停車')
    expect(await orders(page)).toEqual([])
  })

for (const [driver, steps, outcome] of [
  ['nobody has answered', 0, 'cancelled'],
  ['a driver is on the way', 2, 'coming'],
] as const)
  test(`a search was given up just before the phone slept, and ${driver}`, async ({ page }) => {
    await page.clock.install()
    await signIn(page)
    await openAsApp(page, await pressButton(page, 'ride.searching'))
    await button(page, '取消訂單').click()
    await addFault(page, { path: '-api/', kind: 'silent' })
    await page.getByRole('dialog').getByRole('button', { name: '取消訂單' }).click()
    for (let step = 0; step < steps; step++) await pressButton(page, 'ride.next')
    await clearFaults(page)
    await lookAway(page, 2 * 60_000)
    await expect(page.getByRole('timer').filter({ hasText: '正在尋找' })).toBeHidden()
    await expect.poll(() => orders(page)).toEqual([expect.stringContaining(outcome)])
  })
