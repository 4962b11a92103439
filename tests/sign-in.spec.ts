import type { Page } from '@playwright/test'
import { pageUrl } from '../src/shell/address'
import { signIn, signInBySms, smsCode, solvePuzzle } from './passenger'
import { answerPhone, steerPhone, swipe, tellPhone } from './phone'
import { addFault, expect, holdCalls, test } from './sandbox'
import { button, drawn, onTop, openAsApp, settledBox } from './screen'

const SIGN_IN = '/#/pages/login/index'

const isHome = (page: Page) => onTop(page, '/pages/travel/index')
const stored = (page: Page, key: string) => page.evaluate((name) => localStorage.getItem(`quvano:${name}`), key)
const smsCount = async (page: Page) => (await (await page.request.get('/sandbox/sms')).json()).data.length

/** Types the code. The keypad is open without a tap. */
async function typeCode(page: Page, code: string) {
  await expect(page.getByRole('textbox', { name: '請輸入驗證碼' })).toBeFocused()
  await page.keyboard.type(code)
}

async function askForCode(page: Page, phone = '66881234') {
  await page.getByPlaceholder('請輸入手機號碼').fill(phone)
  await page.getByLabel('我已閱讀並同意').check()
  await page.getByRole('button', { name: '下一步' }).click()
  await solvePuzzle(page, { phone })
  await onTop(page, '/pages/login/code')
}

test('a new passenger is back on the page that asked for a sign-in, its text as it was', async ({ page }) => {
  await page.goto('/#/pages/login/wxPhoneLogin')
  const asking = page.locator('[data-path="/pages/login/wxPhoneLogin"]')
  await asking.getByRole('textbox').fill('63001122')
  await page.evaluate(() => (location.hash = '/pages/login/index?url=%2Fpages%2Flogin%2FwxPhoneLogin'))
  await onTop(page, '/pages/login/index')
  await expect(page.getByRole('textbox')).toBeFocused()
  await page.keyboard.type('66881234')
  await page.getByRole('button', { name: '下一步' }).click()
  await page.getByRole('button', { name: '同意並登錄' }).click()
  await solvePuzzle(page)
  await onTop(page, '/pages/login/code')
  await expect(page.locator('stand-in-phone .notification')).toContainText(await smsCode(page))
  await typeCode(page, await smsCode(page))
  await expect(page.locator('stand-in-phone .notification')).toHaveCount(0, { timeout: 5000 })
  await onTop(page, '/pages/login/wxPhoneLogin')
  await expect(asking.getByRole('textbox')).toHaveValue('6300 1122')
  expect(await stored(page, 'userInfo')).toContain('66881234')
})

test('a wrong code empties the boxes; a lost passenger record is loaded by the next tap', async ({ page }) => {
  await page.goto(SIGN_IN)
  await askForCode(page)
  const code = await smsCode(page)
  const boxes = page.getByRole('textbox', { name: '請輸入驗證碼' })
  await typeCode(page, code === '0000' ? '1111' : '0000')
  await expect(page.getByText('驗證碼錯誤')).toBeVisible()
  await expect(boxes).toHaveAttribute('aria-invalid', 'true')

  await addFault(page, { path: 'customer/getInfo', kind: 'status', times: 1 })
  await typeCode(page, code)
  await page.getByRole('button', { name: '重試' }).click()
  await isHome(page)
  expect(await smsCount(page)).toBe(1)
})

test('an SMS whose answer is lost can be used, and a code whose answer is lost be had anew at once', async ({
  page,
}) => {
  const boxes = page.getByRole('textbox', { name: '請輸入驗證碼' })
  const again = page.getByRole('button', { name: '重新獲取驗證碼' })
  await page.goto(SIGN_IN)
  await addFault(page, { path: 'sendCaptcha', kind: 'lost', times: 1 })
  await askForCode(page)
  await expect(again).toBeVisible()
  await expect(page.getByText('驗證碼已發送')).toBeHidden()

  await addFault(page, { path: 'auth/app/login', kind: 'lost', times: 1 })
  await typeCode(page, await smsCode(page))
  await expect(boxes).toHaveValue('')
  await expect(boxes).toHaveAttribute('aria-invalid', 'false')
  await again.click()
  await solvePuzzle(page)
  await expect(again).toBeHidden()
  await typeCode(page, await smsCode(page))
  await isHome(page)
})

test('a spent token asks for another code; one without a record, as earlier versions stored it, signs nobody in', async ({
  page,
}) => {
  await page.goto(SIGN_IN)
  await askForCode(page)
  await addFault(page, { path: 'customer/getInfo', kind: 'reply', reply: { code: 401 }, times: 1 })
  await typeCode(page, await smsCode(page))
  await page.getByRole('button', { name: '重新獲取驗證碼' }).click()
  await solvePuzzle(page)
  await typeCode(page, await smsCode(page))
  await isHome(page)

  const keepAside = () => page.evaluate(() => localStorage.setItem('quvano:keptAside', '[]'))
  await keepAside()
  await page.evaluate(() => localStorage.removeItem('quvano:userInfo'))
  await page.goto('about:blank')
  await page.goto('/#/pages/personal/index')
  await expect(page.getByRole('button', { name: '登錄/註冊' })).toBeVisible()
  expect([await stored(page, 'token'), await stored(page, 'keptAside')]).toEqual([null, null])

  // A guest's entries outlast a start.
  await keepAside()
  await page.reload()
  await expect(page.getByRole('button', { name: '登錄/註冊' })).toBeVisible()
  expect(await stored(page, 'keptAside')).toBe('[]')
})

test('nobody has to wait for an answer that never comes', async ({ page }) => {
  const puzzle = page.getByRole('dialog', { name: '安全驗證' })
  await page.goto(SIGN_IN)
  await page.getByPlaceholder('請輸入手機號碼').fill('66881234')
  await page.getByLabel('我已閱讀並同意').check()
  await page.getByRole('button', { name: '下一步' }).click()
  await addFault(page, { path: 'sendCaptcha', kind: 'silent', times: 1 })
  await solvePuzzle(page)
  await puzzle.getByRole('button', { name: '關閉' }).click()
  await page.getByRole('button', { name: '下一步' }).click()
  await solvePuzzle(page)
  await onTop(page, '/pages/login/code')

  await addFault(page, { path: 'app/login', kind: 'silent', times: 1 })
  await typeCode(page, await smsCode(page))
  await page.getByRole('button', { name: '返回' }).click()
  await page.getByRole('button', { name: '下一步' }).click()
  await expect(puzzle).toBeVisible()
})

test('who goes back before the sign-in is over stays on that page, signed in', async ({ page }) => {
  await page.clock.install()
  await page.goto('/#/pages/travel/macao')
  await onTop(page, '/pages/travel/macao')
  await page.evaluate(() => (location.hash = '/pages/login/index?url=%2Fpages%2Ftravel%2Fmacao'))
  await askForCode(page)
  const release = await holdCalls(page, 'customer/getInfo')
  const asked = page.waitForRequest(/customer\/getInfo/)
  await typeCode(page, await smsCode(page))
  await asked
  await tellPhone(page, { back: true })
  await tellPhone(page, { back: true })
  await onTop(page, '/pages/travel/macao')
  release()
  await expect.poll(() => stored(page, 'userInfo')).toContain('66881234')
  await page.clock.runFor(1000)
  await onTop(page, '/pages/travel/macao')
})

test('the minute before another code runs on while the SMS app is in front', async ({ page }) => {
  await page.clock.install()
  await page.goto(SIGN_IN)
  await askForCode(page)
  const again = page.getByRole('button', { name: '重新獲取驗證碼' })
  await expect(page.getByText('秒後重新獲取驗證碼')).toBeVisible()
  await tellPhone(page, { background: true })
  await page.clock.fastForward(61_000)
  await expect(again).toBeHidden()
  await tellPhone(page, { foreground: true })
  await again.click()
  await solvePuzzle(page)
  await expect(again).toBeHidden()
  // All digits come at once, as from the phone's suggestion.
  await page.keyboard.insertText(await smsCode(page))
  await isHome(page)
})

test('the code page speaks of no code that wasn’t sent, and a reload sends none', async ({ page }) => {
  const again = page.getByRole('button', { name: '重新獲取驗證碼' })
  const isSent = page.getByText('發送成功')
  await page.clock.install()
  await page.goto(`/#/pages/login/code?phoneAreaCode=00853&phone=66881234&sentAt=${Date.now() + 600_000}`)
  await expect(again).toBeVisible()
  await expect(page.getByText('驗證碼已發送')).toBeHidden()
  await expect(isSent).toBeHidden()

  await page.goto('/#/pages/login/index')
  await askForCode(page)
  await expect(isSent).toBeVisible()
  await page.clock.fastForward(40_000)
  await page.reload()
  await expect(page.getByText(/^(1\d|20) ?秒/)).toBeVisible()
  await expect(isSent).toBeHidden()
  await page.clock.fastForward(20_000)
  await again.click()
  await solvePuzzle(page)
  await expect(isSent).toBeVisible()
  await expect(again).toBeHidden()
})

test('in English the code page keeps the blank before the number', async ({ page }) => {
  await steerPhone(page, { language: 'en' })
  await openAsApp(page, `/pages/login/code?phoneAreaCode=00853&phone=66881234&sentAt=${Date.now()}`)
  await expect(page.getByText('sent to +853 668 8123 4')).toBeVisible()
})

test('WeChat asks for a number once; the phone’s back key closes the puzzle first', async ({ page }) => {
  await page.goto(SIGN_IN)
  await page.getByRole('button', { name: '微信登錄' }).click()
  await page.getByRole('button', { name: '同意並登錄' }).click()
  await answerPhone(page, 'allow')
  await onTop(page, '/pages/login/bindPhone')
  const number = page.locator('.page-frame:visible').getByRole('textbox')
  await number.fill('66881234')
  await page.getByRole('button', { name: '下一步' }).click()
  const puzzle = page.getByRole('dialog', { name: '安全驗證' })
  await expect(puzzle).toBeVisible()
  await tellPhone(page, { back: true })
  await expect(puzzle).toBeHidden()
  await expect(number).toHaveValue('6688 1234')
  await page.getByRole('button', { name: '下一步' }).click()
  await solvePuzzle(page)
  await onTop(page, '/pages/login/code')
  await typeCode(page, await smsCode(page))
  await isHome(page)

  await page.goto(SIGN_IN)
  await page.getByLabel('我已閱讀並同意').check()
  await page.getByRole('button', { name: '微信登錄' }).click()
  await answerPhone(page, 'allow')
  await isHome(page)
})

test('an iPhone offers what the server’s switch allows', async ({ page }) => {
  await steerPhone(page, { os: 'ios', osVersion: '17.2' })
  await page.request.put('/sandbox/app-config', { data: { 'close.ios.wechat': '1' } })
  await page.goto(SIGN_IN)
  await expect(page.getByRole('button', { name: 'Apple 登錄' })).toBeVisible()
  await page.request.put('/sandbox/app-config', { data: { 'close.ios.wechat': '0' } })
  await page.reload()
  await expect(page.getByRole('button', { name: '微信登錄' })).toBeHidden()
})

test('a dead token leads to the sign-in page, and from there home', async ({ page }) => {
  await steerPhone(page, { os: 'ios' })
  await signIn(page)
  await addFault(page, { path: 'getConfig', kind: 'reply', reply: { code: 401, msg: '登錄狀態已過期' }, times: 1 })
  await page.goto('/#/pages/login/selectAreaCode')
  await onTop(page, '/pages/login/index')
  expect(await stored(page, 'token')).toBeNull()
  await page.getByRole('button', { name: '返回' }).click()
  await isHome(page)
  await page.evaluate(() => (location.hash = '/pages/login/index'))
  await askForCode(page)
  await typeCode(page, await smsCode(page))
  await isHome(page)
})

test('a guest who reads the privacy policy keeps the typed number when an earlier page is refused', async ({
  page,
}) => {
  const release = await holdCalls(page, 'tolvikOrderList')
  const asked = page.waitForRequest(/tolvikOrderList/)
  await page.goto('/#/pages/order/history')
  const refused = (await asked).response()
  await openAsApp(page, '/pages/login/index')
  const number = page.getByPlaceholder('請輸入手機號碼')
  await number.fill('66881234')
  await page.getByText('《隱私政策》').click()
  await onTop(page, '/pages/webview/webview')
  release()
  await (await refused)!.finished()
  await page.goBack()
  await onTop(page, '/pages/login/index')
  await expect(number).toHaveValue('6688 1234')
})

test('the whole way with a keyboard alone; two quick releases send one SMS', async ({ page }) => {
  await page.goto(SIGN_IN)
  await expect(page.getByRole('textbox')).toBeFocused()
  await page.keyboard.type('66881234')
  await page.keyboard.press('Enter')
  const agree = page.getByRole('button', { name: '同意並登錄' })
  for (let i = 0; i < 6 && !(await agree.evaluate((button) => button === document.activeElement)); i++)
    await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')

  const slider = page.getByRole('slider', { name: '拖動下方滑塊完成拼圖' })
  for (let i = 0; i < 6 && !(await slider.evaluate((input) => input === document.activeElement)); i++)
    await page.keyboard.press('Tab')
  const { data: gap } = await (await page.request.get('/sandbox/gap/0085366881234')).json()
  const { width } = (await page.locator('.picture-verificat-ground').boundingBox())!
  const aim = (gap * width) / 600
  while (Number(await slider.inputValue()) < aim) await page.keyboard.press('ArrowRight')
  const sent: string[] = []
  page.on('request', (request) => request.url().endsWith('/sendCaptcha') && sent.push(request.url()))
  await addFault(page, { path: 'sendCaptcha', kind: 'slow', delay: 500 })
  await page.keyboard.press('Enter')
  await page.keyboard.press('Enter')
  await onTop(page, '/pages/login/code')
  expect(sent).toHaveLength(1)
  await typeCode(page, await smsCode(page))
  await isHome(page)
})

test('on a phone that lies on its side, a finger reaches the puzzle’s slider, and the Tab key stays inside', async ({
  page,
}) => {
  await page.setViewportSize({ width: 667, height: 325 })
  await page.goto(SIGN_IN)
  await page.getByPlaceholder('請輸入手機號碼').fill('66881234')
  await page.getByLabel('我已閱讀並同意').check()
  await page.getByRole('button', { name: '下一步' }).click()
  const handle = page.locator('.swipe-track-handle')
  await settledBox(handle)
  await swipe(page, [333, 200], -150)
  await expect(handle).toBeInViewport({ ratio: 1 })
  for (let key = 0; key < 4; key++) await page.keyboard.press('Tab')
  await expect(page.locator('.picture-verificat :focus')).toHaveCount(1)
})

for (const [who, question, refusal] of [
  ['a passenger', '切換帳號？', '保留目前帳號'],
  ['a guest', '登錄帳號？', '暫不登錄'],
] as const)
  test(`${who} who types a stranger’s code on a link’s page is asked, also after another code and a reload`, async ({
    page,
  }) => {
    const stranger = { phone: '66999999', phoneAreaCode: '00853' }
    if (who === 'a passenger') await signIn(page, { phone: '66123456' })
    await page.goto(`/#${pageUrl('/pages/login/code', stranger)}`)
    await page.getByRole('button', { name: '重新獲取驗證碼' }).click()
    await solvePuzzle(page, stranger)
    await expect(page.getByText('發送成功')).toBeVisible()
    const before = await stored(page, 'userInfo')
    await page.reload()
    await typeCode(page, await smsCode(page))
    const dialog = page.getByRole('dialog', { name: question })
    await expect(dialog).toContainText('+853 66999999')
    await button(page, refusal).click()
    await expect(page.getByRole('textbox', { name: '請輸入驗證碼' })).toHaveValue('')
    expect(await stored(page, 'userInfo')).toBe(before)
  })

test.describe('another passenger’s pages don’t come back', () => {
  const PERSONAL = '/pages/personal/index'
  const parcel = { id: 1, receiveUserName: '陳大文', receivePhone: '66123456', receiveAddress: '高士德大馬路9號' }

  /** All text on the page on top, also in its fields. */
  const written = (page: Page) =>
    page
      .locator('.page-frame:visible')
      .last()
      .evaluate((top: HTMLElement) =>
        [top.innerText, ...[...top.querySelectorAll('input')].map(({ value }) => value)].join(),
      )

  test.beforeEach(async ({ page }) => {
    await signIn(page)
    await page.goto(`/#${PERSONAL}`)
    await onTop(page, PERSONAL)
    await openAsApp(page, pageUrl('/pagesMall/pages/address/edit', { pType: 'update', info: parcel }))
    await expect.poll(() => written(page)).toContain('陳大文')
  })

  test('by the browser’s “back” after a sign-out in another tab', async ({ page, context }) => {
    await page.goto('about:blank')
    await page.goBack()
    await expect.poll(() => written(page)).toContain('陳大文')

    await page.goto('about:blank')
    const other = await context.newPage()
    await other.goto('/#/pages/personal/setting/index')
    await other.locator('.settings-sign-out').click()
    await other.getByRole('dialog').getByRole('button').last().click()
    await onTop(other, '/pages/login/index')
    await page.goBack()
    await isHome(page)
  })

  test('by “forward” after an expired sign-in', async ({ page }) => {
    await page.request.post('/sandbox/expire-tokens')
    await tellPhone(page, { background: true })
    await tellPhone(page, { foreground: true })
    await onTop(page, '/pages/login/index')
    await page.goForward()
    await drawn(page)
    await onTop(page, '/pages/login/index')
    await expect(page).toHaveURL(/login/)
  })
})

test('a link can’t bind a stranger’s WeChat to the passenger who signs in', async ({ page }) => {
  await page.goto('/#/pages/login/bindPhone?customerOauthId=666')
  await onTop(page, '/pages/login/index')
  await askForCode(page)
  await page.evaluate(() => (location.hash += '&customerOauthId=666'))
  await expect(page.locator('[data-path="/pages/login/code"]')).toHaveCount(2)
  const sent = page.waitForRequest('**/auth/app/login')
  await typeCode(page, await smsCode(page))
  expect((await sent).postDataJSON()).toMatchObject({ phone: '66881234', customerOauthId: '' })
})

for (const call of ['auth/app/login', 'customer/getInfo']) {
  test(`an earlier passenger’s late answer to ${call} changes nothing`, async ({ page }) => {
    let release: (() => Promise<void>) | undefined
    await page.route(
      `**/${call}`,
      async (route) => {
        const response = await route.fetch()
        release = () => route.fulfill({ response })
      },
      { times: 1 },
    )
    await page.goto(SIGN_IN)
    await askForCode(page)
    await typeCode(page, await smsCode(page))
    await expect.poll(() => release).toBeDefined()
    await page.goBack()
    await askForCode(page, '66005678')
    await typeCode(page, await smsCode(page))
    await isHome(page)
    const token = await stored(page, 'token')

    const answered = page.waitForEvent('requestfinished', (request) => request.url().includes(call))
    await release!()
    await answered
    await page.locator('.leaflet-tile-loaded').first().waitFor()
    expect(await stored(page, 'token')).toBe(token)
    expect(await stored(page, 'userInfo')).toContain('66005678')
  })
}

for (const [who, rings] of [
  ['a finger', 0],
  ['a keyboard', 1],
] as const)
  test(`after the code, the button that ${who} has pressed has the focus again, ${rings ? 'with' : 'without'} a frame`, async ({
    page,
  }) => {
    await page.goto('/#/pages/personal/index')
    const name = page.locator('.personal-header-name')
    if (rings) await name.press('Enter')
    else await name.tap()
    await signInBySms(page)
    await onTop(page, '/pages/personal/index')
    await expect(name).toBeFocused()
    await expect(page.locator(':focus-visible')).toHaveCount(rings)
  })
