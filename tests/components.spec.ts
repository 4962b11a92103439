import { type Locator, expect, test } from '@playwright/test'
import { sourceServer } from './ports'
import { callsTo } from './sandbox'
import { drawn } from './screen'

/** The developers' page, served by the development server. */
const COMPONENTS = `${sourceServer}/dev/components.html`

test.beforeEach(async ({ page }) => {
  await page.setViewportSize({ width: 1720, height: 900 })
  await page.goto(COMPONENTS)
})

test('written text runs nothing, its wide tables scroll, its links open over the page', async ({ page }) => {
  const text = page.getByRole('dialog', { name: '溫馨提示' }).locator('.qv-rich-text')
  // Until the text is cleaned its links lead nowhere.
  await expect(text.getByRole('link', { name: 'Orders' })).toBeVisible()
  expect(await text.locator('script, [onerror]').count()).toBe(0)
  await expect(page).toHaveTitle('The shared components in their states')
  expect(await text.locator('table').evaluate((table) => table.scrollWidth > table.clientWidth)).toBe(true)
  await text.getByText('Orders').click()
  await expect(page).toHaveURL(/#\/pages\/order\/index/)
})

test('the stepper shows what it took of a typed number, also when that is the quantity from before', async ({
  page,
}) => {
  const stepper = page.locator('.number-box').last()
  const field = stepper.getByRole('textbox')
  for (const [typed, shown] of [
    ['9', '5'],
    ['9', '5'],
    ['3', '3'],
  ]) {
    await field.fill(typed!)
    await expect(field).toHaveValue(shown!)
  }
  // An empty field and a 0 may each be the beginning of a larger number.
  for (const begun of ['', '0']) {
    await field.fill(begun)
    await expect(field).toHaveValue(begun)
    await field.blur()
    await expect(field).toHaveValue('1')
  }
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
  const again = page.getByRole('button', { name: 'Load it again' })
  // The first call may run out of time while the development server prepares its first page.
  await expect(async () => {
    await again.click()
    await expect(advert).toBeVisible({ timeout: 3000 })
  }).toPass()
  await advert.getByRole('button', { name: '關閉' }).click()
  await expect(advert).toBeHidden()
  const asked = callsTo(page, /advert\/list/)
  await again.click()
  await drawn(page)
  expect(asked).toEqual([])
})

test('the picker reports the chosen rows and stays until the page closes it', async ({ page }) => {
  const picker = page.locator('.qv-picker', { hasText: 'Female' })
  await picker.getByText('10:00').click()
  await picker.getByText('確認').click()
  await expect(page.getByText('10:00, 女 Female')).toBeVisible()
  await expect(picker).toBeVisible()
  await picker.getByText('取消').click()
  await expect(picker).toBeHidden()
})

test('a field hears each letter while the keyboard composes; what it would change or cut waits', async ({ page }) => {
  const frame = page.locator('#forms')
  const keyboard = await page.context().newCDPSession(page)
  const compose = (text: string) =>
    keyboard.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })

  const search = frame.getByRole('searchbox')
  await search.fill('')
  await compose('Tow')
  await frame.getByRole('button', { name: '清除' }).click()
  await expect(search).toHaveValue('')
  await compose('塔')
  await frame.getByRole('button', { name: '搜索' }).click()
  await expect(frame.getByText('Searched: 塔.')).toBeVisible()

  const flight = frame.getByRole('textbox', { name: 'A flight in capitals' })
  await flight.focus()
  for (const text of ['n', 'nx', 'nx619']) await compose(text)
  await expect(flight).toHaveValue('nx619')
  await keyboard.send('Input.insertText', { text: 'nx61999' })
  await expect(flight).toHaveValue('NX6199')
})

/** Drags from the middle of an element, with the mouse or with a finger. */
async function drag(element: Locator, by: { x?: number; y?: number }, means: 'mouse' | 'finger' = 'mouse') {
  await element.hover()
  const page = element.page()
  const box = (await element.boundingBox())!
  const at = (share: number) => ({
    x: box.x + box.width / 2 + (by.x ?? 0) * share,
    y: box.y + box.height / 2 + (by.y ?? 0) * share,
  })
  if (means === 'mouse') {
    await page.mouse.down()
    await page.mouse.move(at(1).x, at(1).y, { steps: 5 })
    return page.mouse.up()
  }
  const screen = await page.context().newCDPSession(page)
  await screen.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [at(0)] })
  for (const share of [0.25, 0.5, 0.75, 1])
    await screen.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [at(share)] })
  await screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

test('tabs follow the arrow keys, bring the chosen one into sight and stay under the bar', async ({ page }) => {
  const frame = page.locator('#lists')
  await frame.getByRole('tab', { name: '電召的士' }).press('ArrowLeft')
  const last = frame.getByRole('tab', { name: 'Goods', selected: true })
  await expect(last).toBeFocused()
  await expect(last).toBeInViewport({ ratio: 0.95 })
  await expect(frame.getByRole('tablist').last().getByRole('tab')).toHaveText([
    /Notices\s*99\+/,
    'Conversations',
    'Used or expired',
  ])
  const { y } = (await last.boundingBox())!
  await frame.locator('.phone-scroller').evaluate((scroller) => scroller.scrollTo(0, 200))
  expect((await last.boundingBox())!.y).toBeCloseTo(y, 0)
})

for (const means of ['mouse', 'finger'] as const) {
  test(`a row swiped by ${means} shows its button, and neither swipe nor closing opens it`, async ({ page }) => {
    const frame = page.locator('#lists')
    const row = frame.locator('.qv-swipe-cell', { hasText: '陳先生' })
    const action = row.getByRole('button', { name: '刪除' })
    await drag(row, { x: -100 }, means)
    await expect(action).toBeInViewport({ ratio: 0.9 })
    await row.click()
    await expect(action).not.toBeInViewport({ ratio: 0.1 })
    await expect(frame.getByText('opened')).toBeHidden()
    await drag(row, { x: -100 }, means)
    await (means === 'mouse' ? action.click() : action.tap())
    await expect(frame.locator('.qv-swipe-cell')).toHaveText([/Mrs Wong/])
  })

  test(`slides swiped by ${means} tell their index, and go where the page sends them`, async ({ page }) => {
    const frame = page.locator('#slides')
    await drag(frame.locator('.qv-swipe').first(), { x: -220 }, means)
    await expect(frame).toContainText('qv-swipe at 1')
    await frame.getByRole('button', { name: 'Last ticket' }).click()
    await expect(frame.getByRole('img', { name: '二維碼' }).last()).toBeInViewport({ ratio: 0.95 })
  })

  test(`the side index leads down and up again by ${means}`, async ({ page }) => {
    const frame = page.locator('#contacts')
    for (const letter of ['M', 'B']) {
      const index = frame.locator(`[data-index=${letter}]`)
      await (means === 'mouse' ? index.click() : index.tap())
      await expect(frame.getByText(`${letter} contact 1`)).toBeInViewport()
      await expect(index).toHaveClass(/active/)
    }
  })
}

test('a row of days goes as far as a quick mouse drags it', async ({ page }) => {
  const days = page.locator('.qv-day-strip-days')
  const offset = () => days.evaluate((row) => row.scrollLeft)
  const before = await offset()
  await drag(days, { x: -150 })
  await expect.poll(async () => (await offset()) - before).toBeGreaterThanOrEqual(150)
})

test('the keyboard folds a row open and deletes without a swipe', async ({ page }) => {
  const frame = page.locator('#lists')
  await expect(frame.getByText('總金額')).toBeHidden()
  await frame.getByRole('button', { name: '優惠券' }).press('Tab')
  await page.keyboard.press('Enter')
  await expect(frame.getByText('總金額')).toBeVisible()
  await frame.getByRole('button', { name: '陳先生' }).press('Tab')
  await expect(frame.getByRole('button', { name: '刪除' }).first()).toBeInViewport({ ratio: 0.9 })
  await page.keyboard.press('Enter')
  await expect(frame.locator('.qv-swipe-cell')).toHaveText([/Mrs Wong/])
})

test('choices follow the keyboard, and only as far as the page agrees', async ({ page }) => {
  const frame = page.locator('#forms')
  await frame.getByRole('radio', { name: '中銀支付' }).press('ArrowDown')
  await expect(frame.getByRole('radio', { checked: true })).toHaveText('微信支付')
  for (const [role, name, checked] of [
    ['checkbox', 'Agree', false],
    ['checkbox', 'Refused', false],
    ['switch', 'Notices', false],
  ] as const) {
    await frame.getByRole(role, { name }).press('Space')
    await expect(frame.getByRole(role, { name })).toBeChecked({ checked })
  }
})

test('the search box searches once for each Enter, and the text area stops at its limit', async ({ page }) => {
  const frame = page.locator('#forms')
  const box = frame.getByRole('searchbox', { name: 'Shops and deals' })
  await frame.getByRole('button', { name: '清除' }).click()
  await expect(box).toBeFocused()
  await page.keyboard.type('tea\n')
  await expect(frame).toContainText('Searched: tea.')
  const remark = frame.getByRole('textbox', { name: 'A word to the driver' })
  await remark.fill('123456789🚕🚕')
  await expect(remark).toHaveValue('123456789🚕')
  await expect(frame).toContainText('10/10')
})

test('linked columns start anew after the one that turns', async ({ page }) => {
  const frame = page.locator('#regions')
  const wheels = frame.getByRole('spinbutton')
  await wheels.nth(2).press('ArrowDown')
  await wheels.nth(1).press('ArrowDown')
  await expect(wheels.nth(2)).toHaveAttribute('aria-valuetext', '氹仔')
  await drag(wheels.first(), { y: -60 })
  await frame.getByRole('button', { name: '確認' }).click()
  await expect(frame).toContainText('廣東省 珠海市 香洲區')
})

test('the date picker reports the real day that it shows, and forgets what was cancelled', async ({ page }) => {
  const frame = page.locator('#birthday')
  const shown = frame.locator('.van-picker-column__item--selected')
  await frame.getByRole('spinbutton', { name: '月' }).press('ArrowDown')
  await expect(shown).toHaveText(['2000年', '2月', '29日'])
  await frame.getByRole('button', { name: '確認' }).click()
  await expect(frame).toContainText('2000-02-29')
  await frame.getByText('2001年').click()
  await expect(shown).toHaveText(['2001年', '2月', '28日'])
  await frame.getByRole('button', { name: '取消' }).click()
  await expect(shown).toHaveCount(0)
  await frame.getByRole('button', { name: 'qv-date-picker' }).click()
  await expect(shown).toHaveText(['2000年', '2月', '29日'])
})

test('the calendar offers only open days between its limits', async ({ page }) => {
  const frame = page.locator('#calendar')
  const day = (name: string) => frame.getByRole('button', { name, exact: true })
  await expect(day('9')).toBeDisabled()
  await day('14').press('ArrowRight')
  await page.keyboard.press('Enter')
  await expect(frame).toContainText('2026-03-16')
  await day('下個月').click()
  await expect(day('下個月')).toBeDisabled()
  await expect(day('21')).toBeDisabled()
  await day('20').click()
  await expect(frame).toContainText('2026-04-20')
  await expect(frame.getByRole('button', { pressed: true })).toHaveText('20')
})

test('the picture viewer turns, closes, and opens on the given picture again', async ({ page }) => {
  const frame = page.locator('#viewer')
  const viewer = frame.getByRole('dialog')
  await drag(viewer, { x: 220 })
  await expect(viewer).toContainText('1 / 3')
  await viewer.press('ArrowRight')
  await viewer.press('ArrowRight')
  await expect(viewer).toContainText('3 / 3')
  await viewer.press('Escape')
  await frame.getByRole('button', { name: 'qv-picture-viewer' }).click()
  await expect(viewer).toContainText('2 / 3')
  await frame.evaluate((element) => element.scrollIntoView())
  await expect(viewer.locator('img').nth(1)).toBeInViewport({ ratio: 0.95 })
  await viewer.tap()
  await expect(viewer).toBeHidden()
})

test('a popup leaves by a motion, during which it takes no second tap', async ({ page }) => {
  const frame = page.locator('#regions')
  await page.addStyleTag({ content: '.qv-popup-leave-active { --calm: 60s }' })
  await frame.getByRole('button', { name: '取消' }).click()
  const button = frame.locator('.qv-popup [inert]').getByText('確認')
  await expect(button).toBeVisible()
  const { x, y } = (await button.boundingBox())!
  const tapped = await page.evaluate(([left, top]) => document.elementFromPoint(left!, top!)?.className, [x, y])
  expect(tapped).toContain('qv-popup-leave-active')
  await expect(frame.getByRole('dialog')).toHaveCount(0)
})
