import { type Page, expect, test } from '@playwright/test'
import { swipe } from './phone'
import { sourceServer } from './ports'
import { onTop } from './screen'

/** The shell alone, with pages of the tests, served by the development server. */
const SHELL = `${sourceServer}/tests/shell/index.html`
const HOME = '/pages/travel/index'

const log = (page: Page) => page.evaluate(() => window.shell.log)
const stack = (page: Page) => page.evaluate(() => window.shell.pages().map((entry) => entry.address))
const open = (page: Page, ...addresses: string[]) =>
  page.evaluate(async (all) => {
    for (const address of all) await window.shell.navigateTo(address)
  }, addresses)

test.beforeEach(async ({ page }) => {
  await page.goto(`${SHELL}#${HOME}`)
  await onTop(page, HOME)
})

test('going back two pages shows the page below as it was left', async ({ page }) => {
  await open(page, '/pages/order/orderList')
  const list = page.locator('[data-path="/pages/order/orderList"]')
  await list.getByLabel('note').fill('two bags')
  await list.locator('.page-scroller').evaluate((element) => (element.scrollTop = 700))
  const before = Number(await list.locator('output').textContent())
  await open(page, '/pages/order/history?n=1', '/pages/order/history?n=2')
  await page.evaluate(() => window.shell.navigateBack(2))

  await onTop(page, '/pages/order/orderList')
  await expect(list.getByLabel('note')).toHaveValue('two bags')
  expect(await list.locator('.page-scroller').evaluate((element) => element.scrollTop)).toBe(700)
  expect(Number(await list.locator('output').textContent())).toBeGreaterThanOrEqual(before)
  const lived = await log(page)
  expect(lived.filter((entry) => entry.endsWith('unload'))).toEqual(['history2 unload', 'history1 unload'])
  expect(lived.at(-1)).toBe('orderList show')
  await expect(page).toHaveURL(/#\/pages\/order\/orderList$/)
})

test('a page loads, shows and gets ready in this order, and its query arrives decoded', async ({ page }) => {
  await page.evaluate(() =>
    window.shell.navigateTo(window.shell.pageUrl('/pages/order/history', { n: 'A&B #3 %zz', left: undefined })),
  )
  const lived = (await log(page)).slice(-4)
  expect(lived).toEqual([
    'index hide',
    'historyA&B #3 %zz load {"n":"A&B #3 %zz"}',
    'historyA&B #3 %zz show',
    'historyA&B #3 %zz ready',
  ])
})

test('a refused browser back leaves page and address; the next one asks again', async ({ page }) => {
  await open(page, '/pages/order/orderList', '/pages/order/call/callDetails')
  await page.evaluate(() => history.back())
  await expect.poll(() => log(page)).toContain('asked backbutton')
  await onTop(page, '/pages/order/call/callDetails')
  await expect(page).toHaveURL(/callDetails$/)
  await page.evaluate(() => history.back())
  await onTop(page, '/pages/order/orderList')
  await expect(page).toHaveURL(/orderList$/)
})

test('two quick browser backs on a page that refuses the first', async ({ page }) => {
  await open(page, '/pages/order/orderList', '/pages/order/history', '/pages/order/call/callDetails')
  await page.evaluate(() => {
    // The second step back comes as soon as a thumb could press again.
    window.addEventListener('popstate', () => setTimeout(() => history.back(), 40), { once: true })
    history.back()
  })
  await expect.poll(async () => (await log(page)).filter((entry) => entry === 'asked backbutton').length).toBe(2)
  await onTop(page, '/pages/order/history')
  await expect(page).toHaveURL(/history$/)
  expect(await stack(page)).toEqual([HOME, '/pages/order/orderList', '/pages/order/history'])
})

test('reload in the middle of a stack, then back; forward opens anew', async ({ page }) => {
  await open(page, '/pages/order/orderList', '/pages/order/history?n=7')
  await page.reload()
  await onTop(page, '/pages/order/history')
  expect(await log(page)).toEqual(['history7 load {"n":"7"}', 'history7 show', 'history7 ready'])
  await page.goBack()
  await onTop(page, '/pages/order/orderList')
  await page.goForward()
  await onTop(page, '/pages/order/history')
  expect(await stack(page)).toEqual([HOME, '/pages/order/orderList', '/pages/order/history?n=7'])
})

test('a way forward that was ended costs no further step back, not even out of the app', async ({ page }) => {
  const leaveForm = async () => {
    await open(page, '/pages/order/history')
    await page.goBack()
    await page.evaluate(() => window.shell.endWayForward())
    await expect.poll(() => page.evaluate(() => navigation.canGoForward)).toBe(false)
  }
  await leaveForm()
  await open(page, '/pages/order/orderList')
  await leaveForm()
  await page.goBack()
  await expect.poll(() => stack(page)).toEqual([HOME])
  await page.goForward()
  await expect.poll(() => stack(page)).toEqual([HOME, '/pages/order/orderList'])
  await page.goBack()
  await expect.poll(() => stack(page)).toEqual([HOME])
  await page.goBack()
  await expect(page).toHaveURL('about:blank')
})

test('a typed address opens on top, an unknown one opens nothing and costs no step back', async ({ page }) => {
  await page.evaluate(() => (location.hash = '/pages/order/history'))
  await onTop(page, '/pages/order/history')
  await page.evaluate(() => (location.hash = '/pages/nowhere'))
  await expect(page).toHaveURL(/history$/)
  expect(await stack(page)).toEqual([HOME, '/pages/order/history'])
  await page.goBack()
  await onTop(page, HOME)
})

test('a tab that is opened over more pages than the browser remembers stays when one goes back', async ({ page }) => {
  await open(page, ...Array.from({ length: 55 }, (_, n) => `/pages/order/history?n=${n}`))
  await page.evaluate(() => window.shell.switchTab('/pages/order/index'))
  await expect(page).toHaveURL(/order\/index$/)
  await page.goBack()
  await onTop(page, '/pages/order/index')
  expect(await stack(page)).toEqual(['/pages/order/index'])
})

test('without the Navigation API too, the way back leads over what was followed in an embedded web page', async ({
  page,
}) => {
  await page.addInitScript(() => Object.defineProperty(window, 'navigation', { value: undefined }))
  await page.reload()
  await open(page, '/pages/order/orderList', '/pages/order/history?n=1', '/pages/order/history?n=2')
  await page.evaluate(async () => {
    const frame = document.createElement('iframe')
    for (const name of ['home', 'list', 'detail']) {
      const loaded = new Promise((resolve) => (frame.onload = resolve))
      frame.src = `/static/images/person/logo.svg?${name}`
      if (!frame.isConnected) document.querySelector('[data-path]:last-of-type')!.append(frame)
      await loaded
      // A step during the load event would replace the history entry.
      await new Promise((resolve) => setTimeout(resolve))
    }
  })
  await page.evaluate(() => window.shell.navigateBack())
  await page.evaluate(() => window.shell.navigateBack())
  await expect(page).toHaveURL(/orderList$/)
  await open(page, '/pages/order/history?n=3')
  await expect(page).toHaveURL(/n=3$/)
  await page.goBack()
  await onTop(page, '/pages/order/orderList')
  await page.goBack()
  await onTop(page, HOME)
  expect(await stack(page)).toEqual([HOME])
})

test('of two addresses that are typed at once the bar keeps the last', async ({ page }) => {
  await page.goto('about:blank')
  await page.goto(`${SHELL}#/pages/order/history?n=1`)
  await onTop(page, '/pages/order/history')
  await page.evaluate(async () => {
    location.hash = '/pages/order/index'
    // The app is then on its way to the tab's history entry.
    for (let turn = 0; turn < 10; turn++) await null
    location.hash = '/pages/order/history?n=2'
  })
  await expect.poll(() => stack(page)).toEqual(['/pages/order/index', '/pages/order/history?n=2'])
  await expect(page).toHaveURL(/n=2$/)
  await page.reload()
  await onTop(page, '/pages/order/history')
  expect(await stack(page)).toEqual(['/pages/order/index', '/pages/order/history?n=2'])
})

test('a step through the history that the browser breaks off is no error', async ({ page }) => {
  const errors: string[] = []
  page.on('pageerror', ({ message }) => errors.push(message))
  await open(page, '/pages/order/orderList')
  await page.evaluate(async () => {
    const { navigation } = window
    const travel = navigation.traverseTo.bind(navigation)
    navigation.traverseTo = () => travel('an entry that has gone')
    await window.shell.navigateBack()
  })
  await expect(page).toHaveURL(new RegExp(`#${HOME}$`))
  expect(errors).toEqual([])
})

test('tabs stay alive and pages over them close', async ({ page }) => {
  await page.locator('[data-path="/pages/travel/index"]').getByLabel('note').fill('kept')
  await open(page, '/pages/order/history')
  await page.evaluate(() => window.shell.navigateTo('/pages/order/index?type=2'))
  await onTop(page, '/pages/order/index')
  expect(await stack(page)).toEqual(['/pages/order/index?type=2'])
  await page.locator('.page-frame:visible .tab').first().click()
  await expect(page.locator('.page-frame:visible').getByLabel('note')).toHaveValue('kept')
  await page.locator('.page-frame:visible .tab').first().click()
  expect((await log(page)).filter((entry) => entry === 'tab 0 tapped')).toHaveLength(2)
})

test('opener and page talk, also when one listens late', async ({ page }) => {
  const answer = await page.evaluate(async () => {
    const opened = await window.shell.navigateTo('/pages/order/history')
    opened.channel.emit('greeting', 'hello')
    await new Promise((resolve) => setTimeout(resolve, 50))
    return new Promise((resolve) => opened.channel.on('answer', resolve))
  })
  expect(answer).toBe('hello too')
})

test('a transparent sheet leaves its opener in sight', async ({ page }) => {
  await open(page, '/pages/order/orderList', '/pages/outside/userInfo')
  await expect(page.getByText('orderList 1', { exact: true })).toBeVisible()
  await expect(page.getByText('Sheet')).toBeVisible()
  expect((await log(page)).at(-1)).toBe('orderList hide')
  await page.reload()
  await expect(page.getByText('orderList 1', { exact: true })).toBeVisible()
  await expect(page.getByText('Sheet')).toBeVisible()
})

test('the keyboard finds only the page on top, and goes on where it left the one below', async ({ page }) => {
  const focused = () => page.evaluate(() => document.activeElement?.closest('.page-frame')?.getAttribute('data-path'))
  await open(page, '/pages/order/orderList')
  await page.keyboard.press('Tab')
  const back = page.locator('[data-path="/pages/order/orderList"] .title-bar-button')
  await expect(back).toBeFocused()
  await open(page, '/pages/outside/userInfo')
  expect(await focused()).toBe('/pages/outside/userInfo')
  await page.keyboard.press('Shift+Tab')
  expect(await focused()).not.toBe('/pages/order/orderList')
  await page.evaluate(() => window.shell.navigateBack())
  await expect(back).toBeFocused()
})

test('a pull refreshes the page, but not from a popup over it or in the middle of the list', async ({ page }) => {
  await open(page, '/pages/order/orderList')
  const scroller = page.locator('[data-path="/pages/order/orderList"] .page-scroller')
  await scroller.evaluate((element) =>
    element.insertAdjacentHTML('beforeend', '<div role="dialog" style="position: fixed; inset: 600px 0 0"></div>'),
  )
  await swipe(page, [200, 650], 150)
  await scroller.evaluate((element) => (element.scrollTop = 400))
  await swipe(page, [200, 200], 150)
  expect(await log(page)).not.toContain('orderList refresh')
  // The list may still glide from the last swipe.
  await expect(async () => {
    await scroller.evaluate((element) => (element.scrollTop = 0))
    await swipe(page, [200, 200], 150)
    expect((await log(page)).filter((entry) => entry === 'orderList refresh')).toHaveLength(1)
  }).toPass({ timeout: 15_000 })
})

test('a clear title bar fills as the page scrolls; its share button is the page’s', async ({ page }) => {
  await open(page, '/pages/life/purchase/detail')
  const top = page.locator('.page-frame:visible')
  await expect(top.locator('.title-bar')).toHaveCSS('--fill', '0')
  await top.locator('.page-scroller').evaluate((element) => (element.scrollTop = 400))
  await expect(top.locator('.title-bar')).toHaveCSS('--fill', '1')
  await top.locator('.title-bar-end button').click()
  expect((await log(page)).at(-1)).toBe('detail share')
})

test('a page that is covered before its file arrived shows when it is uncovered', async ({ page }) => {
  await page.evaluate(() => void window.shell.navigateTo('/pages/personal/setting/index?n=9'))
  await open(page, '/pages/order/history')
  await expect.poll(() => log(page)).toContain('index9 ready')
  await page.evaluate(() => window.shell.navigateBack())
  expect((await log(page)).slice(-2)).toEqual(['history unload', 'index9 show'])
})

test('a fault in a page that is left doesn’t keep the next one', async ({ page }) => {
  const faults: string[] = []
  page.on('pageerror', ({ message }) => faults.push(message))
  await open(page, '/pages/order/orderList')
  await page.evaluate(() =>
    window.shell.currentPage().add('hide', () => {
      throw new Error('of the old page')
    }),
  )
  await open(page, '/pages/order/history')
  await expect(page.getByText('history 1', { exact: true })).toBeVisible()
  await expect(page).toHaveURL(/history$/)
  expect(faults).toEqual(['of the old page'])
})

test('a page whose file is lost offers to try again', async ({ page }) => {
  await page.evaluate(() => void window.shell.navigateTo('/pages/personal/setting/about'))
  await page.locator('.page-notice button').evaluate((retry: HTMLElement) => {
    window.shell.network.isLost = false
    retry.click()
  })
  await expect(page.getByText('about 1', { exact: true })).toBeVisible()
})

test('a sheet of choices doesn’t stay over a page that a link opens', async ({ page }) => {
  const choice = page.evaluate(() => window.shell.showActionSheet({ title: 'Map', items: ['One', 'Two'] }))
  const sheet = page.getByRole('dialog', { name: 'Map' })
  await expect(sheet).toBeVisible()
  await open(page, '/pages/order/history')
  await expect(sheet).toBeHidden()
  expect(await choice).toBe(-1)
})

test('popup windows lie in their order, hear events and have a life of their own', async ({ page }) => {
  await page.evaluate(async () => {
    await window.shell.popupWindow('pushPopup')!.show('fade-in', 100)
    await window.shell.popupWindow('noticePopup')!.show()
    window.shell.emitAppEvent('fill-pushPopup', 'hello')
  })
  await page.getByRole('button', { name: 'pushPopup hello' }).click()
  await expect(page.getByRole('button', { name: 'noticePopup' })).toBeVisible()
  expect((await log(page)).slice(-3)).toEqual(['pushPopup show', 'noticePopup show', 'pushPopup hide'])
})

test('a window that is hidden while its file is on its way stays away', async ({ page }) => {
  const isVisible = await page.evaluate(async () => {
    const handle = window.shell.popupWindow('pushPopup')!
    const showing = handle.show()
    handle.hide()
    await showing
    return handle.isVisible
  })
  expect(isVisible).toBe(false)
})

test('a toast over the loading indicator lets no tap through', async ({ page }) => {
  await page.evaluate(() => {
    window.shell.showLoading({ mask: true })
    window.shell.showToast({ title: 'Busy', duration: 20_000 })
  })
  await expect(page.getByText('Busy')).toBeVisible()
  expect(await page.evaluate(() => document.elementFromPoint(200, 600)?.className)).toContain('toast-layer')
})

test('the loading mask leaves title bar and tab bar free, and goes when another page comes', async ({ page }) => {
  const isMasked = (y: number) =>
    page.evaluate((at) => document.elementFromPoint(200, at)?.classList.contains('toast-layer'), y)
  const mask = () => page.evaluate(() => window.shell.showLoading({ mask: true }))
  await mask()
  await expect(page.locator('.toast .spinner')).toBeVisible()
  expect([await isMasked(20), await isMasked(600), await isMasked(820)]).toEqual([false, true, false])
  await page.getByRole('navigation').getByRole('button').nth(3).click()
  await onTop(page, '/pages/order/index')
  await expect(page.locator('.toast .spinner')).toHaveCount(0)

  await open(page, '/pages/order/orderList')
  await mask()
  await expect(page.locator('.toast .spinner')).toBeVisible()
  expect([await isMasked(20), await isMasked(820)]).toEqual([false, true])
  await open(page, '/pages/order/history')
  await expect(page.locator('.toast .spinner')).toHaveCount(0)
})

test('the app fills the widest phones, and stands in a frame as wide as a phone in wider windows', async ({ page }) => {
  for (const [window, x, width] of [
    [480, 0, 480],
    [1200, 385, 430],
  ] as const) {
    await page.setViewportSize({ width: window, height: 800 })
    expect(await page.locator('.app-frame').boundingBox()).toMatchObject({ x, width, height: 800 })
  }
})

test('a second tap on the same row opens one page', async ({ page }) => {
  await page.evaluate(() =>
    Promise.all([window.shell.navigateTo('/pages/order/history'), window.shell.navigateTo('/pages/order/history')]),
  )
  expect(await stack(page)).toEqual([HOME, '/pages/order/history'])
})
