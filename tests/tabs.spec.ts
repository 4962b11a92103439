import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { tellPhone } from './phone'
import { addFault, expect, test } from './sandbox'
import { onTop, openAsApp } from './screen'

const PROFILE = '/pages/personal/editUser/index'
const HOME = '/pages/travel/index'

const [ANNA, BELA] = ['66880001', '66880002']

const storedPhone = (page: Page) =>
  page.evaluate(() => JSON.parse(localStorage.getItem('quvano:userInfo') ?? 'null')?.phone)

/** Opens another browser tab and signs somebody else in there. */
async function signInElsewhere(page: Page) {
  const other = await page.context().newPage()
  await other.goto(`/#${HOME}`)
  await onTop(other, HOME)
  await signIn(other, { phone: BELA })
  return other
}

async function showsBela(page: Page) {
  await onTop(page, HOME)
  await openAsApp(page, PROFILE)
  await expect(page.getByText('乘客0002')).toBeVisible()
  expect(await storedPhone(page)).toBe(BELA)
}

test('who signs in in one tab is signed in in all, and two profiles leave each other alone', async ({ page }) => {
  await signIn(page, { phone: ANNA })
  await page.goto(`/#${PROFILE}`)
  await expect(page.getByText('乘客0001')).toBeVisible()
  const other = await signInElsewhere(page)
  await showsBela(page)

  const starts: string[] = []
  for (const tab of [page, other]) tab.on('load', () => starts.push(tab.url()))
  await openAsApp(other, PROFILE)
  await expect(other.getByText('乘客0002')).toBeVisible()
  await openAsApp(page, PROFILE)
  await expect(page.getByText('乘客0002').last()).toBeVisible()
  expect(starts).toEqual([])
})

test('searches in two tabs are all remembered', async ({ page }) => {
  const SEARCH = '/pages/life/purchase/search'
  const top = (tab: Page) => tab.locator('.page-frame:visible').last()
  async function search(tab: Page, word: string) {
    await openAsApp(tab, SEARCH)
    await onTop(tab, SEARCH)
    await top(tab).getByRole('searchbox').fill(word)
    await tab.keyboard.press('Enter')
    await expect(tab).not.toHaveURL(/search$/)
  }
  await signIn(page)
  await page.goto(`/#${SEARCH}`)
  const other = await page.context().newPage()
  await other.goto(`/#${SEARCH}`)
  await search(page, '茶')
  await search(other, '花磚')
  await openAsApp(page, SEARCH)
  await expect(top(page).getByRole('region', { name: '歷史搜索' }).getByRole('listitem')).toHaveText(['花磚', '茶'])
})

test.describe('a tab that has slept', () => {
  test.beforeEach(async ({ page }) => {
    await page.addInitScript(() => addEventListener('storage', (event) => event.stopImmediatePropagation(), true))
    await signIn(page, { phone: ANNA })
    await page.goto(`/#${PROFILE}`)
    await expect(page.getByText('乘客0001')).toBeVisible()
    await signInElsewhere(page)
  })

  test('sees at its return who is signed in now', async ({ page }) => {
    await tellPhone(page, { background: true })
    await tellPhone(page, { foreground: true })
    await showsBela(page)
  })

  test('signs nobody out by its refused call', async ({ page }) => {
    await addFault(page, { path: 'getInfo', kind: 'reply', reply: { code: 401, msg: 'x' }, times: 1 })
    await openAsApp(page, PROFILE)
    await showsBela(page)
  })
})
