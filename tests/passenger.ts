import { type Page, expect } from '@playwright/test'

type Passenger = { phone?: string; phoneAreaCode?: string; name?: string }

/** Runs in the page. Signs in only once, so that a test can sign out and reload. */
export function keepOnce({ token, user }: { token: string; user: object }) {
  const isForApp = location.protocol.startsWith('http') && window.top === window && !sessionStorage.getItem(token)
  if (!isForApp) return
  sessionStorage.setItem(token, 'kept')
  localStorage.setItem('quvano:token', JSON.stringify(token))
  localStorage.setItem('quvano:userInfo', JSON.stringify(user))
}

/**
 * Signs a passenger in without the app's sign-in pages. Call it before the first `goto`. Later it loads the page anew.
 */
export async function signIn(page: Page, passenger: Passenger = {}): Promise<void> {
  const answer = await page.request.post('/sandbox/sign-in', { data: passenger })
  const { data } = await answer.json()
  if (page.url().startsWith('http')) {
    await page.evaluate(keepOnce, data)
    await page.reload()
  } else await page.addInitScript(keepOnce, data)
}

/** Drags the piece of the puzzle that is open into its gap. */
export async function solvePuzzle(
  page: Page,
  { phone = '66881234', phoneAreaCode = '00853' }: Passenger = {},
): Promise<void> {
  const handle = page.locator('.swipe-track-handle')
  const picture = page.locator('.picture-verificat-ground')
  // Waits until the puzzle has come to rest.
  await page.locator('.qv-popup:not(.qv-popup-enter-active, .qv-popup-leave-active)', { has: handle }).waitFor()
  await handle.hover()
  const { data: gap } = await (await page.request.get(`/sandbox/gap/${phoneAreaCode}${phone}`)).json()
  const { width } = (await picture.boundingBox())!
  const pixels = await picture.evaluate((image: HTMLImageElement) => image.naturalWidth)
  const grip = (await handle.boundingBox())!
  await page.mouse.down()
  await page.mouse.move(grip.x + grip.width / 2 + (gap * width) / pixels, grip.y, { steps: 5 })
  await page.mouse.up()
}

/** The code in the newest SMS. */
export async function smsCode(page: Pick<Page, 'request'>): Promise<string> {
  const { data } = await (await page.request.get('/sandbox/sms')).json()
  return data[0].code
}

/** Signs in, from the open sign-in page in traditional Chinese to the last digit of the code. */
export async function signInBySms(page: Page, phone = '66881234'): Promise<void> {
  await page.getByPlaceholder('請輸入手機號碼').fill(phone)
  await page.getByRole('checkbox', { name: '我已閱讀並同意' }).check()
  await page.getByRole('button', { name: '下一步' }).click()
  await solvePuzzle(page, { phone })
  await expect(page.getByRole('textbox', { name: '請輸入驗證碼' })).toBeFocused()
  await page.keyboard.type(await smsCode(page))
}
