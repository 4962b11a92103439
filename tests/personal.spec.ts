import type { Page, Route } from '@playwright/test'
import { signIn, signInBySms } from './passenger'
import { steerPhone, tellPhone } from './phone'
import { addFault, clearFaults, expect, holdCalls, pressButton, setSwitch, test } from './sandbox'
import { button, heading, onTop, openAsApp, queryOf } from './screen'

const TAB = '/pages/personal/index'
const PROFILE = '/pages/personal/editUser/index'

async function backToTab(page: Page) {
  await tellPhone(page, { back: true })
  await onTop(page, TAB)
}

async function signInFromTab(page: Page, phone: string) {
  await button(page, '登錄/註冊').click()
  await signInBySms(page, phone)
}

/** Taps a button. Gives the web page that it opens, and whether the page gets the token. */
async function webPageOf(page: Page, name: string | RegExp) {
  await button(page, name).click()
  await onTop(page, '/pages/webview/webview')
  const { url, needToken } = queryOf(page)
  await backToTab(page)
  return [url!.replace(/^http:\/\/operator\.localhost:\d+/, ''), needToken]
}

test('a guest reaches customer service, signs in for everything else, and comes back', async ({ page }) => {
  await page.goto(`/#${TAB}`)
  await expect(page.getByRole('main').getByRole('heading')).toHaveText(['推薦功能'])
  expect(await webPageOf(page, '客服中心')).toEqual(['/customerService?language=zh-Hant', 'false'])
  for (const name of ['設置', /天天神券/, /邀請好友/, '無感支付', '出行地址', '意見反饋', '行程單']) {
    await button(page, name).click()
    await onTop(page, '/pages/login/index')
    expect(queryOf(page)).toEqual({ url: TAB })
    await backToTab(page)
  }

  await signInFromTab(page, '66881234')
  await expect(button(page, '乘客1234')).toBeVisible()
  await expect(page.getByRole('main').getByRole('heading')).toHaveText([
    '銀卡會員',
    '積分中心',
    '我的福利包',
    '福利包',
    '推薦功能',
    '加入我們',
  ])
  await expect(page.locator('.qv-banner')).toBeVisible()
})

test('a guest signs in over the offers, and comes back to those of this passenger', async ({ page }) => {
  const { data } = await (await page.request.post('/sandbox/sign-in', { data: {} })).json()
  await page.goto('/#/pages/personal/coupon/center')
  const offers = page.locator('.coupon-item')
  const claimed = offers.filter({ hasText: '工銀無感支付立減' })
  await expect(claimed).toHaveText(/立即領$/)
  await page.request.post('/prod-api/app/sysCouponInfo/receiveCoupon', {
    headers: { authorization: data.token },
    data: { couponId: 5 },
  })
  await claimed.getByRole('button').click()
  await onTop(page, '/pages/login/index')
  await signInBySms(page)
  await onTop(page, '/pages/personal/coupon/center')
  await expect(claimed).toHaveText(/已領取$/)
})

test('a member’s entries lead to the member service, and follow what the back end says', async ({ page }) => {
  await signIn(page)
  await pressButton(page, 'membership.merchant')
  await page.goto(`/#${TAB}`)
  await expect(page.locator('.level-card').getByRole('progressbar')).toHaveAttribute('aria-valuenow', '45')
  for (const [name, address] of [
    ['會員中心', '/pages/mall/member/index?appTitle=會員中心'],
    ['優先派車 未解鎖', '/pages/mall/benefit-detail/index?id=4&memberLevel=2&appTitle=權益詳情'],
    ['更多權益', '/pages/mall/benefit-detail/index?id=&memberLevel=2&appTitle=權益詳情'],
    ['1280 積分', '/pages/mall/points-detail/index?appTitle=積分明細'],
    [/每日簽到/, '/pages/activityHome/index?appTitle=活動中心'],
    [/積分商城/, '/pages/mall/shopMall/index?appTitle=福利商城'],
    [/邀請好友/, '/pages/invitationHome/index?id=1'],
    ['商家店鋪', '/merchantShop?roleType=1'],
  ] as const)
    expect(await webPageOf(page, name)).toEqual([address, 'true'])
  expect(await webPageOf(page, '《規則》')).toEqual(['/benefitPackageDescribe', 'false'])

  await addFault(page, { path: 'get-share-activity', kind: 'reply', reply: { code: 200, data: null } })
  await button(page, /邀請好友/).click()
  await onTop(page, '/pages/personal/inviteFriends')
  await setSwitch(page, 'membership.level', 'just made gold')
  await setSwitch(page, 'packages.offered', 'not offered')
  await backToTab(page)
  await expect(button(page, '免費領升級禮')).toBeVisible()
  await expect(heading(page, '福利包')).toHaveCount(0)
})

test('the next passenger sees nothing of the last one while the answers are on their way', async ({ page }) => {
  await signIn(page)
  await pressButton(page, 'packages.purchases')
  await page.goto(`/#${TAB}`)
  const tab = page.locator('.personal-tab')
  const belongings = [/銀卡會員/, /1280/, /優惠券 35 張/, /去使用/]
  for (const text of belongings) await expect(tab).toContainText(text)
  await button(page, '設置').click()
  await button(page, '退出登錄').click()
  await button(page, '確認').click()
  await onTop(page, '/pages/login/index')
  await backToTab(page)

  const releases = [await holdCalls(page, 'customerAccount'), await holdCalls(page, 'sysCustomerCoupon')]
  await signInFromTab(page, '66005678')
  await expect(button(page, '乘客5678')).toBeVisible()
  for (const text of belongings) await expect(tab).not.toContainText(text)
  releases.forEach((release) => release())
  await expect(tab).toContainText('優惠券 12 張')
})

test('the tab greets by the nickname that was just changed, also when it can’t ask', async ({ page }) => {
  await signIn(page)
  await page.goto(`/#${TAB}`)
  await button(page, '乘客1234').click()
  await button(page, /^昵稱/).click()
  await page.getByRole('textbox').fill('小明')
  await button(page, '確認').click()
  await expect(button(page, /^昵稱/)).toContainText('小明')
  await addFault(page, { path: 'customer/getInfo', kind: 'status' })
  await backToTab(page)
  await expect(button(page, '小明')).toBeVisible()
})

test('what didn’t come is loaded at a tap, or when the network returns', async ({ page }) => {
  await signIn(page)
  for (const path of ['/page', 'usableCount', 'membershipBasicConfig']) await addFault(page, { path, kind: 'status' })
  await page.goto(`/#${TAB}`)
  await expect(button(page, '重試')).toHaveCount(2)
  await clearFaults(page)
  await button(page, '重試').last().click()
  await expect(button(page, '購買')).toHaveCount(5)

  await steerPhone(page, { online: false })
  await steerPhone(page, { online: true })
  await expect(button(page, '購買福利包')).toBeVisible()
  await expect(button(page, '優惠券 12 張')).toBeVisible()
  await expect(heading(page, '銀卡會員')).toBeVisible()
})

test('a nickname isn’t replaced by an earlier one whose answer comes late', async ({ page }) => {
  await signIn(page)
  await openAsApp(page, PROFILE)
  const nickname = button(page, /^昵稱/)
  const rename = async (name: string) => {
    await nickname.click()
    await page.getByRole('textbox').last().fill(name)
    await button(page, '確認').last().click()
  }
  let answer = () => {}
  const late = new Promise<void>((resolve) => (answer = resolve))
  const carryOut = async (route: Route) => {
    const response = await route.fetch()
    await late
    await route.fulfill({ response })
  }
  await page.route('**/customer/edit', carryOut, { times: 1 })
  const first = page.waitForRequest('**/customer/edit')
  await rename('小朋')
  await page.goBack()
  await onTop(page, PROFILE)
  await rename('小明')
  await onTop(page, PROFILE)
  answer()
  await (await first).response()
  await page.waitForTimeout(500)
  await expect(nickname).toContainText('小明')
})
