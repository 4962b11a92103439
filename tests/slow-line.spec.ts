import { signIn } from './passenger'
import { steerPhone } from './phone'
import { addFault, expect as expectSoon, pressButton, setSwitch, test } from './sandbox'
import { button, waveAwayPopups } from './screen'

/** A step may need two or three answers, one after the other. */
const PATIENCE = 90_000
const expect = expectSoon.configure({ timeout: PATIENCE })

test('a taxi is called and followed to the end although each answer takes 12 s', async ({ page }) => {
  test.setTimeout(300_000)
  page.setDefaultTimeout(PATIENCE)
  await steerPhone(page, { permissions: { notification: 'authorized', location: 'authorized' } })
  await setSwitch(page, 'ride.pace', 'only step by step')
  await signIn(page)
  await waveAwayPopups(page)
  await page.goto('/')
  await expect(button(page, /出發/)).toBeVisible()
  await addFault(page, { path: '-api/', kind: 'slow', delay: 12_000 })
  // The map asks for its taxis every ten seconds, and so learns how slow the line is.
  await page.waitForResponse(/queryEmptyVehicleList/)
  await button(page, '輸入目的地').click()
  await page.getByRole('searchbox').fill('路環')
  await page.locator('.site-item:visible').filter({ hasText: '路環' }).first().click()
  await button(page, '確認呼叫').click()
  await expect(page.getByRole('timer')).toContainText('正在尋找')
  for (let step = 0; step < 5; step++) await pressButton(page, 'ride.next')
  await expect(button(page, /^去支付/)).toBeVisible()
})
