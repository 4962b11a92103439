import type { FrameLocator, Page } from '@playwright/test'
import { signIn, signInBySms } from './passenger'
import { answerPhone, steerPhone, tellPhone } from './phone'
import { addFault, expect, setSwitch, test } from './sandbox'
import { button, heading, onTop, openAsApp } from './screen'

const WEB_PAGE = '/pages/webview/webview'
const HOME = '/pages/travel/index'

const embedded = (page: Page) => page.frameLocator('.page-frame:visible iframe')
const answers = (frame: FrameLocator) => frame.locator('#answers li')
const told = (frame: FrameLocator) => frame.locator('#told')
const ask = (page: Page, name: string) => embedded(page).getByRole('button', { name, exact: true }).click()

const webPage = (url: string) => `${WEB_PAGE}?${new URLSearchParams({ url, needToken: 'true' })}`

/** Opens a web page over another page, as the app does. */
async function open(page: Page, site: 'operator' | 'partner' | 'stranger', { path = '/', needToken = 'true' } = {}) {
  await page.goto('/#/pages/login/selectAreaCode')
  await onTop(page, '/pages/login/selectAreaCode')
  const url = `http://${site}.localhost${path}`
  await openAsApp(page, `${WEB_PAGE}?${new URLSearchParams({ url, needToken })}`)
}

/** Posts requests as the embedded page does. */
const post = (page: Page, requests: unknown[]) =>
  embedded(page)
    .locator('body')
    .evaluate((_, data) => window.parent.postMessage(data, '*'), requests)

test('the operator’s page gets its answers, a list of requests in its order', async ({ page }) => {
  await signIn(page, { phone: '66123456' })
  await open(page, 'operator', { path: '/?appTitle=接送機' })
  await expect(page.getByRole('heading', { name: '接送機' })).toBeVisible()
  await expect(told(embedded(page))).toContainText('66123456')

  const user = await page.evaluate(() => JSON.parse(localStorage.getItem('quvano:userInfo')!))
  const userParams = { userId: String(user.id), userAreaCode: user.phoneAreaCode, userPhone: user.phone }
  await post(page, [
    { action: 'checkLogin', params: userParams },
    'rubbish',
    { action: 'constructor' },
    { action: 'checkLogin', params: { ...userParams, userId: 'other' } },
    { action: 'QVSDeviceInfo' },
  ])
  await expect(answers(embedded(page))).toHaveText([
    /QVSDeviceInfo.*"sourceType":1/,
    /checkResult":1/,
    /QVSUndefined.*500.*暫未定義該方法/,
    /checkResult":0/,
  ])

  await ask(page, 'QVSUpdateTitle')
  await expect(page.getByRole('heading', { name: '雨天出行' })).toBeVisible()
  await ask(page, 'QVSScanCode')
  await answerPhone(page, 'allow')
  await page.getByPlaceholder('碼的內容').fill(`'"\\</script>`)
  await answerPhone(page, 'scan')
  await expect(answers(embedded(page)).first()).toContainText(JSON.stringify(`'"\\</script>`))
})

test('a stranger is told nothing, gets nothing and moves nothing', async ({ page }) => {
  await signIn(page, { phone: '66123456' })
  await open(page, 'stranger')
  const stranger = embedded(page)
  await expect(answers(stranger).filter({ hasText: 'SecurityError' })).toHaveCount(3)
  await expect(answers(stranger).filter({ hasText: 'position' })).toContainText('policy')
  await expect(answers(stranger).filter({ hasText: 'open a window' })).toContainText('false')
  await expect(told(stranger)).toContainText('channelId')
  await expect(told(stranger)).not.toContainText(/token|Authorization|uPhone|66123456|location|userId/)
  // An answer to the first round would have come by now.
  await ask(page, 'Try again')
  await expect(answers(stranger).filter({ hasText: 'position' })).toHaveCount(2)
  await expect(answers(stranger).filter({ hasText: 'heard' })).toHaveCount(0)
  await onTop(page, WEB_PAGE)
})

test('a stranger can’t ask in a window of the browser, as if the app did', async ({ page }) => {
  const asked: string[] = []
  page.on('dialog', (dialog) => {
    asked.push(dialog.message())
    return dialog.dismiss()
  })
  await signIn(page)
  await open(page, 'stranger')
  await embedded(page)
    .locator('body')
    .evaluate(() => prompt('SMS code?'))
  expect(asked).toEqual([])
})

test('a trusted page takes nothing along to a stranger, whom it goes on to or shows in a frame', async ({ page }) => {
  await steerPhone(page, { permissions: { location: 'not determined' } })
  await signIn(page)
  await open(page, 'partner')
  await ask(page, 'Show a stranger in a frame')
  const inner = embedded(page).frameLocator('iframe')
  await expect(answers(inner).filter({ hasText: 'one by one' })).toBeVisible()

  await ask(page, 'Ask where I am, and go on to a stranger')
  await expect(embedded(page).getByRole('heading', { name: 'A stranger' })).toBeVisible()
  await answerPhone(page, 'allow')
  await ask(page, 'Try again')
  await expect(answers(embedded(page)).filter({ hasText: 'position' })).toHaveCount(2)
  await expect(answers(embedded(page)).filter({ hasText: 'heard' })).toHaveCount(0)
  await onTop(page, WEB_PAGE)
})

test.describe('the operator’s page', () => {
  const url = 'http://operator.localhost/?appTitle=安全驗證'
  const message = { title: '暴雨', content: '的士緊張', path: url, type: 'webview' as const }

  test.beforeEach(({ page }) => signIn(page, { phone: '66123456' }))

  test('by a link is told nothing of the passenger and bears its host’s name, also after a reload', async ({
    page,
  }) => {
    await page.goto(`/#${webPage(url)}`)
    for (const visit of ['first', 'reloaded']) {
      await expect(told(embedded(page)), visit).toContainText('channelId')
      await expect(told(embedded(page))).not.toContainText(/token|Authorization|66123456|userId/)
      await expect(heading(page, 'operator.localhost')).toBeVisible()
      await page.reload()
    }
  })

  test('by a tapped message is told who is there and chooses its title, also after a reload', async ({ page }) => {
    await page.goto(`/#${HOME}`)
    await onTop(page, HOME)
    await tellPhone(page, { push: message, tapped: true })
    for (const visit of ['first', 'reloaded']) {
      await expect(told(embedded(page)), visit).toContainText('66123456')
      await expect(heading(page, '安全驗證')).toBeVisible()
      await page.reload()
    }
  })
})

test('a link to a trusted host’s way out opens no window for a stranger', async ({ page, baseURL }) => {
  await signIn(page)
  const { port } = new URL(baseURL!)
  await page.goto(`/#${webPage(`http://operator.localhost/out?to=http://stranger.localhost:${port}/`)}`)
  await expect(answers(embedded(page)).filter({ hasText: 'open a window' })).toContainText('false')
})

test('a page of the back end talks to the app; an empty address saves no picture', async ({ page, baseURL }) => {
  await signIn(page)
  await openAsApp(page, webPage(`${baseURL}/prod-api/app/life/zorb/zorbPage`))
  await expect(told(embedded(page))).toContainText('Authorization')
  await post(page, [{ action: 'QVSDeviceInfo' }, { action: 'download', imgUrl: '' }])
  await expect(answers(embedded(page))).toHaveText([/QVSDeviceInfo/])
  await expect(page.getByText('文件下载失败!')).toBeVisible()
})

test('the app itself never stands in its own frame', async ({ page, baseURL }) => {
  // If "http:x" were read as a relative address, it would be a page of the app.
  await page.goto(`/#${WEB_PAGE}?${new URLSearchParams({ url: `http:partner.localhost:${new URL(baseURL!).port}/` })}`)
  await expect(told(embedded(page))).toContainText('channelId')
  await embedded(page)
    .locator('body')
    .evaluate((_, app) => location.assign(app), `${baseURL}/#/pages/login/selectAreaCode`)
  await expect(page.getByRole('button', { name: '重試' })).toBeVisible()
  await expect(page.locator('iframe')).toHaveCount(0)
})

test.describe('a partner asks who the passenger is', () => {
  const CONSENT = '/pages/outside/userInfo'
  const request = { action: 'getLogin', params: { appId: 'noodles', code: 'one-time' } }
  const permit = (page: Page) => page.getByRole('button', { name: '允許' })
  const agree = (page: Page) => page.getByRole('checkbox').check()

  test.beforeEach(async ({ page }) => {
    await signIn(page, { phone: '66123456', name: '陳大文' })
    await open(page, 'partner')
    await expect(told(embedded(page))).toContainText('token')
  })

  test('once, and gets one answer', async ({ page }) => {
    await post(page, [request, request])
    await onTop(page, CONSENT)
    await expect(page.getByText('853-66****56')).toBeVisible()
    await expect(permit(page)).toBeDisabled()
    await agree(page)
    await page.getByRole('link', { name: '《隱私政策》' }).click()
    await onTop(page, WEB_PAGE)
    await page.goBack()
    await permit(page).click()
    await onTop(page, WEB_PAGE)
    await expect(answers(embedded(page))).toHaveText([/getLogin.*200.*"userName":"陳大文","userPhone":"66123456"/])
    await expect(page.locator(`[data-path="${CONSENT}"]`)).toHaveCount(0)
  })

  test('and gets the answer that came while a document was read', async ({ page }) => {
    await addFault(page, { path: 'checkAppCode', kind: 'slow', delay: 1000, times: 1 })
    await ask(page, 'Sign in with Quvano')
    await agree(page)
    const answer = page.waitForResponse(/checkAppCode/)
    await permit(page).click()
    await page.getByRole('link', { name: '《隱私政策》' }).click()
    await answer
    await page.goBack()
    await expect(answers(embedded(page))).toHaveText([/getLogin.*200.*66123456/])
  })

  test('and hears of a refusal by the back key', async ({ page }) => {
    await ask(page, 'Sign in with Quvano')
    await onTop(page, CONSENT)
    await tellPhone(page, { back: true })
    await expect(answers(embedded(page))).toHaveText([/getLogin.*-1.*"action":"getLogin".*取消授權/])
  })

  test('but not after a reload, which has lost the question', async ({ page }) => {
    await ask(page, 'Sign in with Quvano')
    await onTop(page, CONSENT)
    await page.reload()
    await onTop(page, WEB_PAGE)
    await expect(told(embedded(page))).toContainText('token')
  })

  test('and never gets a passenger whom the back end refuses', async ({ page }) => {
    await ask(page, 'Sign in with Quvano')
    await agree(page)
    await addFault(page, {
      path: 'checkAppCode',
      kind: 'reply',
      reply: { code: 1001, msg: '授權碼已失效' },
      times: 1,
    })
    await permit(page).click()
    await expect(page.getByText('授權碼已失效')).toBeVisible()
    await permit(page).click()
    await expect(answers(embedded(page))).toHaveText([/getLogin.*200.*66123456/])
  })
})

test('a guest whom a partner’s tab asks signs in first, and is back on its page as it was left', async ({ page }) => {
  await setSwitch(page, 'deal.tab', 'the partner’s page')
  await page.goto('/#/pages/life/purchase/index')
  const body = embedded(page).locator('body')
  await body.evaluate((element) => element.setAttribute('title', 'a full basket'))
  await ask(page, 'Sign in with Quvano')
  await onTop(page, '/pages/login/index')
  await signInBySms(page)
  await onTop(page, '/pages/outside/userInfo')
  await page.getByRole('checkbox').check()
  await button(page, '允許').click()
  await expect(answers(embedded(page))).toHaveText([/getLogin.*200.*66881234/])
  await expect(body).toHaveAttribute('title', 'a full basket')
})

test('a page that needs a passenger waits for the sign-in, or closes without one', async ({ page }) => {
  await open(page, 'partner')
  await onTop(page, '/pages/login/index')
  await page.goBack()
  await onTop(page, '/pages/login/selectAreaCode')

  await open(page, 'partner')
  await onTop(page, '/pages/login/index')
  await signInBySms(page, '66123456')
  await onTop(page, WEB_PAGE)
  await expect(told(embedded(page))).toContainText('66123456')
})

test('back closes the share menu first; what was shared is told to the page', async ({ page }) => {
  await signIn(page)
  await open(page, 'operator', { path: '/?shareId=1' })
  await ask(page, 'share')
  const friends = page.getByRole('button', { name: '微信好友' })
  await expect(friends).toBeVisible()
  await tellPhone(page, { back: true })
  await expect(friends).toBeHidden()
  await ask(page, 'share')
  await friends.click()
  await answerPhone(page, 'send')
  await expect(answers(embedded(page))).toHaveText([/webViewShare.*"title":"同行有禮".*"action":"webViewShare"/])
})

test('only pages of the app can be opened', async ({ page }) => {
  await open(page, 'operator', { needToken: 'false' })
  await expect(told(embedded(page))).toContainText('channelId')
  const urls = ['https://evil.test/', 'javascript:alert(1)', '/pages/unknown', '//evil.test', 5]
  await post(page, [
    ...urls.map((url) => ({ action: 'navigateTo', url })),
    { action: 'requestPayment', params: { url: 'https://evil.test/' } },
    { action: 'switchTab', url: '/pages/personal/setting/about' },
    { action: 'QVSDeviceInfo' },
  ])
  await expect(answers(embedded(page))).toHaveText([/QVSDeviceInfo/])
  await onTop(page, WEB_PAGE)
  await post(page, [{ action: 'switchTab', url: HOME }])
  await onTop(page, HOME)
})

test('a page that doesn’t load can be tried again', async ({ page }) => {
  await steerPhone(page, { online: false })
  await page.goto(`/#${WEB_PAGE}?${new URLSearchParams({ url: 'http://operator.localhost/' })}`)
  const retry = page.getByRole('button', { name: '重試' })
  await expect(retry).toBeVisible()
  await steerPhone(page, { online: true })
  await retry.click()
  await expect(embedded(page).getByRole('heading', { name: 'Quvano' })).toBeVisible()
})
