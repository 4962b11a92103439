import type { Page } from '@playwright/test'
import { signIn, signInBySms } from './passenger'
import { answerPhone, leaveAndReturn } from './phone'
import { addFault, callsTo, clearFaults, expect, listed, pressButton, setClock, setSwitch, test } from './sandbox'
import { button, heading, onTop, queryOf, tapTwice, toast } from './screen'

const BENEFITS = '/pagesPublic/pages/invitation/newBenefits/index'
const SEASON = '/pagesStatic/pages/activity/index'
const SIGN_IN = '/pages/login/index'
const refusal = { kind: 'reply', reply: { code: 500, msg: '系統繁忙' }, times: 1 } as const

const open = async (page: Page, name: string) => page.goto(`/#${await pressButton(page, `campaigns.${name}`)}`)

/** Shares with a WeChat friend, and gives the address that the friend gets. */
async function sendToFriend(page: Page): Promise<string> {
  await button(page, '微信好友').click()
  const dialog = page.locator('stand-in-phone dialog')
  await expect(dialog).toContainText(/\/pages|http/)
  const [address] = /(\/pages|http)\S+/.exec(await dialog.innerText())!
  await answerPhone(page, 'send')
  return address
}

test('an invitation goes from one passenger to another, who claims its coupons once', async ({ page }) => {
  await signIn(page)
  await open(page, 'notForYou')
  await expect(heading(page, '活動僅限新用戶參與，您已是老用戶啦~')).toBeVisible()
  await tapTwice(button(page, '邀請好友'))
  const link = await sendToFriend(page)
  expect(link).toMatch(/newBenefits\/index\?userid=\d+&activityId=\d+&taskId=1$/)
  expect(await listed(page, 'campaigns.links')).toHaveLength(2)

  await signIn(page, { phone: '66885678' })
  await page.goto(`/#${link}`)
  await expect(page.getByText('首單實付≥MOP30，得獎勵')).toBeVisible()
  await expect(page.locator('.reward-ticket', { hasText: '新人八五折券' })).toContainText('8.5折')
  await expect(button(page, /新人電召的士券/)).toHaveCount(0)
  await expect(page.locator('.inviter-rewards > li > svg')).toHaveCount(2)

  const claims = callsTo(page, /ShareDetail\/invited/)
  await addFault(page, { path: 'ShareDetail/invited', ...refusal })
  await button(page, '立即領取').click()
  await expect(toast(page)).toHaveText('系統繁忙')
  await tapTwice(button(page, '立即領取'))
  await expect(heading(page, '恭喜！獲得新人福利')).toBeVisible()
  expect(claims).toHaveLength(2)
  await expect(page.getByRole('timer')).toHaveText(/獎勵倒計時\s*(2天\s*23時\s*59分|3天\s*00時\s*00分)/)

  await button(page, /新人電召的士券/).click()
  await onTop(page, '/pages/personal/coupon/detail')
  await expect(page.locator('.page-frame:visible').last()).toContainText('新人電召的士券')
  await page.goBack()

  await pressButton(page, 'ride.paid', { age: 0, fare: 30 })
  await page.reload()
  await expect(heading(page, '恭喜！完成首單')).toBeVisible()
  await expect(page.getByRole('timer')).toHaveCount(0)
  await expect(button(page, /首單包車券/)).toBeVisible()

  await page.goto('/#/pages/personal/index')
  await expect(button(page, /^1480\s*積分/)).toBeVisible()
})

test.describe('a stranger on a first run', () => {
  test.use({ isFirstRun: true })

  test('signs in over the invitation, comes back to it and claims', async ({ page }) => {
    await page.request.post('/sandbox/sign-in', { data: { phone: '66885678' } })
    const calls = callsTo(page, /get-share-link/)
    await open(page, 'open')
    await onTop(page, SIGN_IN)
    await page.goBack()
    await button(page, '登錄/註冊').click()
    await onTop(page, SIGN_IN)
    expect(calls).toEqual([])
    // The phone may end the app while the passenger waits for the SMS.
    await page.reload()
    await signInBySms(page)
    await expect(button(page, '立即領取')).toBeVisible()

    await addFault(page, { path: 'get-share-link', ...refusal })
    await button(page, '立即領取').click()
    await expect(button(page, '重試')).toBeVisible()
    await expect(heading(page, '恭喜！獲得新人福利')).toBeVisible()
    await button(page, '重試').click()
    await expect(button(page, /新人電召的士券/)).toBeVisible()
  })

  for (const address of ['invitation/attention/index?id=2', 'marathon/index?userId=88'])
    test(`comes back to the code of ${address}, and asks again for one that failed`, async ({ page }) => {
      await addFault(page, { path: 'get-qrcode-subscribe', ...refusal })
      await page.goto(`/#/pagesPublic/pages/${address}`)
      await signInBySms(page)
      await button(page, '重試').click()
      await expect(button(page, '公眾號二維碼')).toBeEnabled()
    })
})

test('an invitation that has ended, lacks its id or fails to load promises nothing', async ({ page }) => {
  await signIn(page)
  await setSwitch(page, 'campaigns.invitation', "doesn't run")
  await open(page, 'ended')
  await expect(heading(page, '活動已失效，無法再參與~')).toBeVisible()
  await expect(page.locator(`[data-path="${BENEFITS}"]`)).toHaveCount(0)
  await button(page, '邀請好友').click()
  await expect(toast(page)).toHaveText('當前暫無分享活動')

  await addFault(page, { path: 'get-share-link', ...refusal })
  await open(page, 'claimed')
  await expect(toast(page)).toHaveText('系統繁忙')
  await expect(heading(page, '領取新人福利')).toBeVisible()

  const calls = callsTo(page, /get-share-link/)
  await page.goto(`/#${BENEFITS}?taskId=${encodeURIComponent('1&type=1')}`)
  await expect.poll(() => queryOf(page)).toEqual({ type: '2', taskId: '1&type=1' })
  expect(calls).toEqual([])
})

test('the seasonal coupon is claimed once in seven days, in the season that the server names', async ({ page }) => {
  await signIn(page)
  await setSwitch(page, 'campaigns.date', '5 October, National Day')
  const claims = callsTo(page, /receiveCoupon/)
  await open(page, 'season')
  await expect(heading(page, '跨境出行，路路亨通')).toBeVisible()
  await expect(page.locator('.season-rules p')).toHaveCount(10)
  await tapTwice(button(page, '立即領取'))
  await button(page, '當前不可領取').click()
  expect(claims).toHaveLength(1)

  await setClock(page, { jump: 7.1 * 86_400_000 })
  await setSwitch(page, 'campaigns.date', '14 October, an ordinary week')
  await leaveAndReturn(page)
  await expect(button(page, '立即領取')).toBeVisible()
  await expect(page.locator('.season-rules p')).toHaveCount(15)

  await addFault(page, { path: 'getForAppletActivity', ...refusal })
  const refused = page.waitForResponse(/getForAppletActivity/)
  await leaveAndReturn(page)
  await (await refused).finished()
  await expect(button(page, '立即領取')).toBeVisible()
  await expect(toast(page)).toBeEmpty()

  await button(page, '分享').click()
  expect(await sendToFriend(page)).toBe(SEASON)
})

test('a season whose state doesn’t come isn’t over, neither at first nor after a claim', async ({ page }) => {
  await signIn(page)
  await setSwitch(page, 'campaigns.date', '5 October, National Day')
  const lose = () => addFault(page, { path: 'getForAppletActivity', kind: 'status' })
  await lose()
  await open(page, 'season')
  await expect(page.getByText('暫時未能加載活動')).toBeVisible()
  await expect(page.locator('.campaign')).not.toContainText('下一輪優惠')
  await clearFaults(page)
  await button(page, '重試').click()
  await expect(button(page, '立即領取')).toBeVisible()

  await lose()
  await button(page, '立即領取').click()
  await expect(toast(page)).toHaveText('領取成功')
  await expect(heading(page, '國慶出行有禮')).toBeVisible()
})

test('a guest on the seasonal page is asked to sign in once, and then only at the claim', async ({ page }) => {
  await setClock(page, { reads: new Date('2026-12-22T10:00:00').getTime() })
  await page.goto(`/#${SEASON}`)
  await onTop(page, SIGN_IN)
  await page.goBack()
  await expect(heading(page, '回歸週出行有禮')).toBeVisible()
  await button(page, '當前不可領取').click()
  await expect.poll(() => queryOf(page)).toEqual({ url: SEASON })
})

test('the codes to follow the account can be saved; the marathon page follows the record', async ({ page }) => {
  await signIn(page)
  await open(page, 'follow')
  await expect(page.locator('.follow-reward', { hasText: '機場接送券' })).toContainText('限接送机')
  await expect(button(page, '公眾號二維碼')).toBeEnabled()
  const finger = await page.context().newCDPSession(page)
  const { x, y } = (await button(page, '公眾號二維碼').boundingBox())!
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 50, y: y + 50 }] })
  await expect(button(page, '保存圖片')).toBeVisible()
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  const saved = page.waitForEvent('download')
  await button(page, '保存圖片').click()
  await answerPhone(page, 'allow')
  await saved

  await setSwitch(page, 'campaigns.marathon', "is tied to the link's inviter")
  await open(page, 'marathon')
  await expect(button(page, '公眾號二維碼')).toBeEnabled()
  await page.goto('/#/pagesPublic/pages/marathon/index?userId=77')
  await expect(heading(page, '您已接受其他好友的邀請')).toBeVisible()
  await setSwitch(page, 'campaigns.marathon', 'follows already')
  await button(page, '立即邀請好友搶馬拉松名額').click()
  await expect.poll(() => queryOf(page).url).toMatch(/\/invitation\?shareId=11$/)
  await page.goBack()
  await expect(heading(page, '您已關注公眾號')).toBeVisible()
})

test('while no activity runs, the personal tab invites friends by a new link each time', async ({ page }) => {
  await signIn(page)
  await setSwitch(page, 'campaigns.invitation', "doesn't run")
  await page.goto('/#/pages/personal/index')
  await button(page, /邀請好友/).click()
  const links = []
  for (let count = 0; count < 2; count++) {
    await button(page, '立即分享').click()
    links.push(await sendToFriend(page))
  }
  expect(links[0]).toMatch(/\/registerss\?inviterId=70\d{4}&timestamp=\d{13}$/)
  expect(links[1]).not.toBe(links[0])
})
