import type { Page } from '@playwright/test'
import { expect, test } from '@playwright/test'
import { inspect } from './pages/inspection'
import { NARROW_PHONE } from './pages/looks'

test.use(NARROW_PHONE)

const call = (path: string) => (page: Page) => page.evaluate((address) => void fetch(address).catch(() => {}), path)

const add = (html: string) => (page: Page) =>
  page.locator('.page-scroller').evaluate((scroller, more) => scroller.insertAdjacentHTML('beforeend', more), html)

/** What is done to a sound page, and the one thing that the inspection then finds. */
// prettier-ignore
const FAULTS: [name: string, spoil: (page: Page) => Promise<unknown>, finding: RegExp][] = [
  ['an error', (page) => page.evaluate(() => reportError(new Error('broken'))), /^page error: broken/],
  ['a call that the back end doesn’t know', call('/prod-api/app/no/such/call'), /^unanswered call: .*such\/call/],
  ['a call that is lost', call('http://localhost:9/lost'), /^unanswered call: GET \/lost/],
  ['a call that is refused', call('/prod-api/app/life/store/selectInfoById/1'), /^refused call: .*門店不存在/],
  ['a key in a text', add('<p>共 order.allState.none</p>'), /^raw text key: order.allState.none/],
  ['a key in a label', add('<button aria-label="kit.none"></button>'), /^raw text key: kit.none/],
  ['a placeholder', add('<p>共{count}件</p>'), /^raw text key: {count}/],
  ['undefined', add('<p>MOPundefined</p>'), /^no value: undefined/],
  ['NaN in a field', add('<input aria-label="數量" value="NaN">'), /^no value: NaN/],
  ['a picture that can’t be drawn', add('<img alt="" src="data:image/png,none">'), /^missing picture: <img/],
  ['a background that isn’t there', add('<p style="background: url(/static/none.png)">底</p>'), /^missing picture: .*none.png/],
  ['something too wide', add('<p style="width: 370px">寬</p>'), /^scrolls sideways: .page-scroller by 10 px/],
  ['a name without its tails', add('<p style="overflow: hidden; text-overflow: ellipsis; line-height: 1">Peggy</p>'), /^tails of letters are cut: .*Peggy/],
  ['a button without a name', add('<button style="width: 44px; height: 44px"></button>'), /^axe button-name/],
  ['a fact in faint grey, far down', add('<p style="margin-top: 900px; color: var(--ink-faint)">MOP 58</p>'), /^axe color-contrast/],
]

async function openSoundPage(page: Page, patience?: number) {
  await page.addInitScript(() => localStorage.setItem('quvano:new_quva_agreement', '"true"'))
  await page.goto('/#/pages/login/selectAreaCode')
  await page.getByText('+852').waitFor()
  await page.waitForLoadState('networkidle')
  return inspect(page, patience)
}

for (const [name, spoil, finding] of FAULTS)
  test(`the inspection of the pages finds ${name}`, async ({ page }) => {
    const { findings } = await openSoundPage(page)
    await spoil(page)
    expect(await findings()).toEqual([expect.stringMatching(finding)])
  })

test('the inspection of the pages fails on a call that hangs', async ({ page }) => {
  const { findings } = await openSoundPage(page, 1000)
  await page.route('**/hangs', () => {})
  await call('/prod-api/hangs')(page)
  await expect(findings()).rejects.toThrow(/unanswered call.*hangs/s)
})
