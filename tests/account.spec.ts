import type { Page } from '@playwright/test'
import { homePath } from '../src/shell/routes'
import { signIn, smsCode, solvePuzzle } from './passenger'
import { answerPhone, steerPhone, tellPhone } from './phone'
import {
  addFault,
  callsTo,
  clearFaults,
  expect,
  holdCalls,
  listed,
  pressButton,
  setClock,
  setSwitch,
  test,
} from './sandbox'
import { button, heading, onTop, openAsApp, queryOf, tapTwice, toast } from './screen'

const SETTINGS = '/pages/personal/setting/index'
const CLOSING = '/pages/personal/setting/accountAndSecurity/cancelAccount'
const BINDING = '/pages/personal/setting/accountAndSecurity/thirdAppBind'
const PROFILE = '/pages/personal/editUser/index'
const CARDS = '/pages/personal/senSelessPayment/senSelessPayment'

const BUSY = '系統繁忙'

const row = (page: Page, title: string) => page.getByRole('button', { name: new RegExp(`^${title}`) })
const dialog = (page: Page) => page.getByRole('dialog')
const frameOf = (page: Page, path: string) => page.locator(`.page-frame[data-path="${path}"]`)
const stored = (page: Page, key: string) => page.evaluate((name) => localStorage.getItem(`quvano:${name}`), key)
const fail = (page: Page, path: string) => addFault(page, { path, kind: 'reply', reply: { code: 500, msg: BUSY } })
const goBack = (page: Page) => tellPhone(page, { back: true })

async function open(page: Page, path: string) {
  await page.goto('about:blank')
  await page.goto(`/#${path}`)
  await onTop(page, path)
}

/** Leaves the page before its delayed step is due, even on a slow machine. */
async function leaveAtOnceAfter(page: Page, step: () => Promise<unknown>) {
  const left = await page.locator('.page-frame:visible').last().elementHandle()
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 60_000)
  await step()
  await goBack(page)
  await left!.waitForElementState('hidden')
  await page.clock.resume()
}

test.beforeEach(async ({ page }) => {
  await page.clock.install()
  await signIn(page)
})

test('large letters come on confirming, also for who leaves; a clearing keeps the sign-in and forgets them', async ({
  page,
}) => {
  await open(page, SETTINGS)
  await page.getByRole('switch').click()
  await button(page, '暫不開啟').click()
  await expect(page.getByRole('switch')).not.toBeChecked()
  await page.getByText('開啟關懷模式字體更大').click()
  const restart = page.waitForEvent('load')
  await leaveAtOnceAfter(page, async () => {
    await button(page, '確認開啟').click()
    await expect(page.getByRole('switch')).toBeChecked()
  })
  await restart

  // The home tab keeps its letters.
  await onTop(page, homePath)
  await expect(frameOf(page, homePath)).not.toHaveClass(/care-style/)
  await open(page, SETTINGS)
  await expect(frameOf(page, SETTINGS)).toHaveClass(/care-style/)
  await row(page, '多語言').click()
  await expect(button(page, 'English')).toHaveCSS('font-size', '18.72px')
  await button(page, '取消').click()
  await expect(row(page, '清除緩存')).toContainText(/\d K?B/)
  await row(page, '清除緩存').click()
  await button(page, '確認').click()
  await expect(toast(page)).toHaveText('清空成功')
  await page.reload()
  await expect(page.getByRole('switch')).not.toBeChecked()
  expect(await stored(page, 'token')).toBeTruthy()
})

test('the language row tells the stored choice, and the documents speak the language', async ({ page }) => {
  await steerPhone(page, { os: 'android' })
  await open(page, SETTINGS)
  await row(page, '多語言').click()
  await button(page, 'English').click()
  await expect(row(page, 'Language')).toContainText('English')
  for (const [name, title] of [
    ['Quvano Privacy Policy', 'Privacy policy'],
    ['Orvexa Service Rules', 'Service rules'],
    ['Personal Information Collection List', 'What we collect'],
  ] as const) {
    await button(page, name).click()
    await expect(page.frameLocator('iframe').getByRole('heading', { level: 1 })).toHaveText(title)
    await goBack(page)
  }

  await row(page, 'Cache').click()
  await button(page, 'Confirm').click()
  await expect(row(page, 'Language')).toContainText('System language')
  await row(page, 'Language').click()
  await button(page, 'System language').click()
  await expect(row(page, '多語言')).toContainText('跟隨系統')
})

test('a sign-out that fails changes nothing and can be tried again', async ({ page }) => {
  await open(page, SETTINGS)
  await fail(page, '/auth/app/logout')
  await button(page, '退出登錄').click()
  await button(page, '確認').click()
  await expect(toast(page)).toHaveText(BUSY)
  expect(await stored(page, 'token')).toBeTruthy()
  await clearFaults(page)
  await button(page, '確認').click()
  await onTop(page, '/pages/login/index')
  expect([await stored(page, 'token'), await stored(page, 'userInfo')]).toEqual([null, null])
})

async function reachLastQuestion(page: Page, code?: string) {
  await page.getByRole('checkbox').click()
  await button(page, '繼續註銷').click()
  await button(page, '獲取驗證碼').click()
  await solvePuzzle(page)
  await button(page, /^剩餘\d+秒$/).click()
  await expect(toast(page)).toHaveText('請稍後再獲取驗證碼')
  await page.getByRole('textbox').fill(code ?? (await smsCode(page)))
  await button(page, '下一步').dblclick()
  await expect(heading(page, '請再次確認')).toBeVisible()
}

const waysOut: Record<string, (page: Page) => Promise<unknown>> = {
  'its button': (page) => button(page, '確認').click(),
  'the back key': goBack,
  'the browser’s back': (page) => page.evaluate(() => history.back()),
}

for (const [way, leave] of Object.entries(waysOut))
  test(`a closed account is left by ${way} for the sign-in page`, async ({ page }) => {
    await open(page, SETTINGS)
    await row(page, '帳號與安全').click()
    await row(page, '註銷帳號').click()
    await expect(page.getByText('853-668***34')).toBeVisible()
    await reachLastQuestion(page)
    await button(page, '確認註銷').click()
    await expect(heading(page, '註銷成功')).toBeVisible()
    await leave(page)
    await onTop(page, '/pages/login/index')
    expect([await stored(page, 'token'), await stored(page, 'isLogout')]).toEqual([null, '"true"'])
    await goBack(page)
    await onTop(page, '/pages/travel/index')
  })

test('closing wants consent and a code, and is refused while a card is bound', async ({ page }) => {
  await pressButton(page, 'payment.bindCards')
  await open(page, CLOSING)
  await button(page, '繼續註銷').click()
  await expect(toast(page)).toHaveText('請勾選Quvano帳號註銷須知')
  await page.getByRole('checkbox').click()
  await button(page, '繼續註銷').click()
  await page.getByRole('textbox').fill('1234')
  await button(page, '下一步').click()
  await expect(toast(page)).toHaveText('請先獲取驗證碼')
  await page.reload()
  await reachLastQuestion(page)
  await button(page, '確認註銷').click()
  await expect(toast(page)).toHaveText('請先解綁無感支付銀行卡')
  await expect(heading(page, '請再次確認')).toBeVisible()
  expect(await stored(page, 'token')).toBeTruthy()
})

for (const [lost, taps] of Object.entries({ 'its answer is': 1, 'its answer and the look after it are': 2 }))
  test(`a closed account is told and leaves no searches behind, although ${lost} lost`, async ({ page }) => {
    await open(page, CLOSING)
    await page.evaluate(() => localStorage.setItem('quvano:flightHistory_66881234', JSON.stringify('["NX8"]')))
    await reachLastQuestion(page)
    await addFault(page, { path: '/customer/closeAccount', kind: 'lost', times: 1 })
    if (taps > 1) await addFault(page, { path: '/customer/getInfo', kind: 'status', times: 1 })
    await button(page, '確認註銷').click()
    if (taps > 1) {
      await expect(toast(page)).toHaveText('系統錯誤')
      await button(page, '確認註銷').click()
    }
    await expect(heading(page, '註銷成功')).toBeVisible()
    expect([await stored(page, 'token'), await stored(page, 'flightHistory_66881234')]).toEqual([null, null])
  })

test('a mistyped code for closing the account can be corrected, and giving up leaves the page', async ({ page }) => {
  await open(page, SETTINGS)
  await openAsApp(page, CLOSING)
  await reachLastQuestion(page, '0000')
  await button(page, '確認註銷').click()
  await expect(toast(page)).toContainText('驗證碼')
  await goBack(page)
  const field = page.getByRole('textbox')
  await expect(field).toHaveValue('0000')
  await field.fill(await smsCode(page))
  await button(page, '下一步').click()
  await expect(heading(page, '請再次確認')).toBeVisible()
  await page.clock.runFor(1000)
  await button(page, '放弃註銷').click()
  await onTop(page, SETTINGS)
})

test('bindings that don’t load can be asked for again', async ({ page }) => {
  await fail(page, '/sysCustomerOauth/list')
  await open(page, BINDING)
  await expect(page.getByText(BUSY).first()).toBeVisible()
  await clearFaults(page)
  await button(page, '重試').click()
  await expect(row(page, '微信 去綁定')).toBeEnabled()
})

test('a binding’s row tells the truth when the answer to its change is lost', async ({ page }) => {
  await open(page, BINDING)
  for (const path of ['/sysCustomerOauth/bind', '/sysCustomerOauth/unbind'])
    await addFault(page, { path, kind: 'lost' })
  await row(page, '微信 去綁定').click()
  await answerPhone(page, 'allow')
  await row(page, '微信 已綁定').click()
  await button(page, '解除綁定').click()
  await expect(row(page, '微信')).toContainText('去綁定')
  await expect(dialog(page)).toHaveCount(0)
})

test('a bound WeChat signs in; Apple is offered on iPhones only and can be unbound', async ({ page }) => {
  await steerPhone(page, { os: 'android' })
  await open(page, BINDING)
  await row(page, '微信 去綁定').click()
  await expect(row(page, 'Apple')).toHaveCount(0)
  await answerPhone(page, 'allow')
  await expect(row(page, '微信')).toContainText('已綁定')

  await page.evaluate(() => localStorage.removeItem('quvano:token'))
  await open(page, '/pages/login/index')
  await page.getByRole('checkbox').click()
  await page.locator('.provider').click()
  await answerPhone(page, 'allow')
  await onTop(page, '/pages/travel/index')

  await steerPhone(page, { os: 'ios' })
  await open(page, BINDING)
  await row(page, 'Apple 去綁定').click()
  await answerPhone(page, 'allow')
  await row(page, 'Apple 已綁定').click()
  await expect(dialog(page)).toContainText('您是否要解除綁定？解除綁定後將不能使用Apple賬號快速登錄')
  await fail(page, '/sysCustomerOauth/unbind')
  await button(page, '解除綁定').click()
  await expect(toast(page)).toHaveText(BUSY)
  await clearFaults(page)
  // A phone without Apple's service can't sign out of it.
  await steerPhone(page, { os: 'android' })
  await button(page, '解除綁定').click()
  await expect(row(page, 'Apple')).toContainText('去綁定')
  await expect(dialog(page)).toHaveCount(0)
})

test('nickname and number change once, and one page closes', async ({ page }) => {
  const edits: unknown[] = []
  page.on('request', (request) => request.url().endsWith('/customer/edit') && edits.push(request.postDataJSON()))
  await open(page, PROFILE)
  await row(page, '昵稱').click()
  await page.getByRole('textbox').fill('陳')
  await button(page, '確認').click()
  await expect(toast(page)).toContainText('2至18位')
  await page.getByRole('textbox').fill('陳大文')
  const nothingDone = { code: 1002, msg: '暫不能修改' }
  await addFault(page, { path: '/customer/edit', kind: 'reply', reply: nothingDone, times: 1 })
  await button(page, '確認').click()
  await expect(toast(page)).toHaveText('暫不能修改')
  await leaveAtOnceAfter(page, async () => {
    await tapTwice(button(page, '確認'))
    await expect(toast(page)).toHaveText('修改成功')
  })
  await page.clock.runFor(2000)
  await expect(row(page, '昵稱')).toContainText('陳大文')

  const number = { phone: '91234567', phoneAreaCode: '00852' }
  await row(page, '聯系電話').click()
  await page.getByPlaceholder('請輸入手機號').fill('9123')
  await button(page, '驗證碼').click()
  await expect(toast(page)).toHaveText('手機號格式有誤')
  await button(page, /\+853/).click()
  await button(page, '+852').click()
  await page.getByPlaceholder('請輸入手機號').fill(number.phone)
  await button(page, '驗證碼').click()
  await solvePuzzle(page, number)
  await expect(button(page, /^\d+s後重新發送$/)).toBeDisabled()
  await page.clock.fastForward(59_000)
  await expect(button(page, '驗證碼')).toBeEnabled()
  const code = await smsCode(page)
  // Some keyboards write digits in full width.
  const wideCode = code.replace(/\d/g, (digit) => String.fromCharCode(digit.charCodeAt(0) + 0xfee0))
  await page.getByPlaceholder('請輸入驗證碼').fill(wideCode)
  await button(page, '確認').click()
  await expect(row(page, '聯系電話')).toContainText('912***67')
  await onTop(page, PROFILE)
  expect(edits).toEqual([{ name: '陳' }, { name: '陳大文' }, { name: '陳大文' }, { ...number, code }])
})

test('without an answer the profile shows what the phone knows, and no picker opens on a guess', async ({ page }) => {
  await page.request.post('/sandbox/sign-in', { data: { name: '陳大文', birthday: '1990-05-17' } })
  await signIn(page)
  await fail(page, '/customer/getInfo')
  await open(page, PROFILE)
  await expect(toast(page)).toHaveText(BUSY)
  await expect(row(page, '昵稱 陳大文')).toBeVisible()
  await expect(row(page, '聯系電話')).toContainText('668***34')
  await expect(row(page, '性別')).not.toContainText('未設置')

  const asked = page.waitForResponse(/getInfo/)
  await row(page, '生日 1990-05-17').click()
  await asked
  await expect(dialog(page)).toHaveCount(0)
  await clearFaults(page)
  await row(page, '生日').click()
  await button(page, '確認').click()
  await expect(toast(page)).toHaveText('修改成功')
  await expect(row(page, '生日 1990-05-17')).toBeVisible()
})

test('a picker that waited for the profile doesn’t open on one’s return; a profile that isn’t there says so', async ({
  page,
}) => {
  await addFault(page, { path: '/customer/getInfo', kind: 'status', times: 1 })
  await open(page, PROFILE)
  await expect(toast(page)).toHaveText('系統錯誤')
  const answer = await holdCalls(page, '/customer/getInfo')
  const answered = page.waitForResponse(/getInfo/)
  await row(page, '生日').click()
  await row(page, '昵稱').click()
  await onTop(page, '/pages/personal/editName/index')
  answer()
  await answered
  await addFault(page, { path: '/customer/getInfo', kind: 'reply', reply: { code: 200, data: null } })
  await goBack(page)
  await onTop(page, PROFILE)
  await expect(dialog(page)).toHaveCount(0)

  await open(page, PROFILE)
  await row(page, '性別').click()
  await expect(toast(page)).toHaveText('數據為空')
})

test('avatar, sex and birthday change in place; a picker stays when saving fails', async ({ page }) => {
  await page.request.post('/sandbox/sign-in', { data: { sex: 2, birthday: '1990-05-17' } })
  await steerPhone(page, { os: 'android' })
  const answer = await holdCalls(page, '/customer/getInfo')
  await open(page, PROFILE)
  await row(page, '生日').click()
  await expect(dialog(page)).toHaveCount(0)
  answer()
  await row(page, '性別 女').click()
  await fail(page, '/customer/edit')
  await dialog(page).getByText('男').click()
  await button(page, '確認').click()
  await expect(toast(page)).toHaveText(BUSY)
  await expect(row(page, '性別')).toContainText('女')
  await clearFaults(page)
  await button(page, '確認').click()
  await expect(row(page, '性別')).toContainText('男')

  await row(page, '生日').click()
  await dialog(page).getByText('18日').click()
  await button(page, '確認').click()
  await expect(row(page, '生日')).toContainText('1990-05-18')

  await row(page, '頭像').click()
  await button(page, '拍摄').click()
  await expect(page.getByText('相機權限使用說明')).toBeVisible()
  await answerPhone(page, 'refuse')
  await expect(page.getByText('是否前往開啟相機權限？')).toBeVisible()
  await button(page, '取消').click()
  await row(page, '頭像').click()
  await button(page, '拍摄').click()
  await expect(page.getByText('是否前往開啟相機權限？')).toBeVisible()
  await button(page, '取消').click()

  await row(page, '頭像').click()
  const chooser = page.waitForEvent('filechooser')
  await button(page, '从相册选择').click()
  await (await chooser).setFiles({ name: 'me.png', mimeType: 'image/png', buffer: await page.screenshot() })
  await expect(row(page, '頭像').locator('img')).toHaveAttribute('src', /file\/download/)
  await page.reload()
  await expect(row(page, '頭像').locator('img')).toHaveAttribute('src', /file\/download/)
})

test.describe('bank cards', () => {
  const ring = (page: Page) => page.getByRole('progressbar')

  async function waitForBank(page: Page) {
    await expect(ring(page)).toBeVisible()
    await setClock(page, { jump: 5000 })
    await page.clock.runFor(10_200)
    await expect(ring(page)).toBeHidden()
  }

  test('each bank binds in its own way, and the preferred card pays the fare', async ({ page }) => {
    await open(page, CARDS)
    await row(page, '中國銀行 未開通').click()
    await page.frameLocator('iframe').getByRole('button').click()
    await expect(page.frameLocator('iframe').getByRole('status')).toContainText('簽約完成')
    expect(queryOf(page).noAdd).toBe('1')
    await expect(page.locator('iframe')).toHaveAttribute('src', /stranger\.localhost[^?]+\?world=[\w-]+&timestamp=\d+$/)
    await goBack(page)
    await waitForBank(page)
    await expect(row(page, '中國銀行')).toContainText('已開通，優先支付')
    await expect(page).toHaveURL(new RegExp(`${CARDS}$`))

    const asked = page.waitForRequest(/queryUserSignICBCWithHold/)
    for (const bank of ['工銀澳門', '大豐銀行']) {
      await row(page, `${bank} 未開通`).click()
      await page.clock.runFor(3000)
      await asked
      await answerPhone(page, 'done')
      await waitForBank(page)
      await expect(row(page, bank)).toContainText('已開通')
    }
    await row(page, '大豐銀行').click()
    await button(page, '設置為優先支付').click()
    await expect(row(page, '大豐銀行')).toContainText('優先支付')

    await setSwitch(page, 'ride.pace', 'only step by step')
    await page.goto(`/#${await pressButton(page, 'ride.riding')}`)
    await page.locator('.driver-card').waitFor()
    await pressButton(page, 'ride.next')
    await page.clock.runFor(10_000)
    await expect(heading(page, '行程已順利結束')).toBeVisible()
    expect(await listed(page, 'payment.payments')).toEqual([expect.stringMatching(/CALL .* Tai Fung Bank · booked/)])
  })

  test('a card is unbound here, or in ICBC’s app; the poll outlives failures and ends with the page', async ({
    page,
  }) => {
    await pressButton(page, 'payment.bindCards')
    await open(page, CARDS)
    await row(page, '中國銀行').click()
    await expect(dialog(page)).toContainText('確認解綁中國銀行？')
    await button(page, '確認').click()
    await expect(row(page, '中國銀行')).toContainText('未開通')

    await row(page, '工銀澳門 已開通，優先支付').click()
    await button(page, '確認').click()
    await fail(page, '/queryBindCardList')
    const failure = page.waitForResponse(/queryBindCardList/)
    await answerPhone(page, 'done')
    await failure
    await waitForBank(page)
    await clearFaults(page)
    await expect(row(page, '工銀澳門')).toContainText('未開通')

    await goBack(page)
    await onTop(page, '/pages/travel/index')
    const asked = callsTo(page, /queryBindCardList/)
    await page.clock.runFor(10_000)
    expect(asked).toEqual([])
  })

  test('nothing is bound without papers, without the bank’s app, or by cancelling', async ({ page }) => {
    await fail(page, '/getICBCSignWithHoldData')
    await open(page, CARDS)
    const refused = page.waitForResponse(/getICBCSignWithHoldData/)
    await row(page, '工銀澳門').click()
    await refused
    await expect(page.locator('stand-in-phone')).toHaveCount(0)
    await clearFaults(page)
    await row(page, '工銀澳門').click()
    await answerPhone(page, 'cancel')
    await waitForBank(page)

    await steerPhone(page, { apps: [] })
    await row(page, '大豐銀行').click()
    await expect(toast(page)).toHaveText('請安裝豐付寳APP')
    expect(await listed(page, 'payment.boundCards')).toEqual([])
  })
})
