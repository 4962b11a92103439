import type { Page } from '@playwright/test'
import { signIn, smsCode, solvePuzzle } from './passenger'
import { addFault, expect, pressButton, setSwitch, test } from './sandbox'
import { button, heading, onTop, toast } from './screen'

const dialog = (page: Page) => page.getByRole('dialog')
const offer = (page: Page) => page.locator('.coupon-item', { hasText: '工銀無感支付立減' })

async function openInvitation(page: Page) {
  await page.request.post('/sandbox/sign-in', { data: { phone: '66885678' } })
  const address = await pressButton(page, 'campaigns.open')
  await signIn(page)
  await page.goto(`/#${address}`)
  await expect(button(page, '立即領取')).toBeVisible()
}

type Walk = {
  /** A part of the address of the call that is carried out and not answered. */
  lost: string
  open: (page: Page) => Promise<unknown>
  step: (page: Page) => Promise<unknown>
  /** What the page says then, without another tap. */
  told: (page: Page) => Promise<unknown>
}

const walks: Record<string, Walk> = {
  'an invitation is claimed': {
    lost: 'ShareDetail/invited',
    open: openInvitation,
    step: (page) => button(page, '立即領取').click(),
    async told(page) {
      await expect(heading(page, '恭喜！獲得新人福利')).toBeVisible()
      await expect(page.getByRole('timer')).toHaveText(/獎勵倒計時/)
    },
  },
  'a coupon is claimed in the centre': {
    lost: 'receiveCoupon',
    open: (page) => page.goto('/#/pages/personal/coupon/center'),
    step: (page) => offer(page).getByRole('button', { name: '立即領' }).click(),
    told: (page) => expect(offer(page)).toHaveText(/已領取$/),
  },
  'the coupon of a season is claimed': {
    lost: 'receiveCoupon',
    async open(page) {
      await setSwitch(page, 'campaigns.date', '5 October, National Day')
      await page.goto(`/#${await pressButton(page, 'campaigns.season')}`)
    },
    step: (page) => button(page, '立即領取').click(),
    told: (page) => expect(button(page, '當前不可領取')).toBeVisible(),
  },
  'a phrase is deleted': {
    lost: 'MessageTemplate/',
    async open(page) {
      await setSwitch(page, 'ride.pace', 'only step by step')
      await page.goto(`/#${await pressButton(page, 'ride.coming')}`)
      await page.locator('.chat-bar-entry').click()
      await button(page, '添加常用語').click()
      await page.getByRole('textbox').fill('我在巴士站')
      await button(page, '確認添加').click()
      await expect(button(page, '我在巴士站')).toBeVisible()
    },
    step: (page) => button(page, '刪除').press('Enter'),
    told: (page) => expect(button(page, '我在巴士站')).toHaveCount(0),
  },
  'a conversation is deleted': {
    lost: 'Message/D2002',
    async open(page) {
      await page.goto('/#/pages/message/index')
      await page.getByRole('tab', { name: '對話' }).click()
    },
    async step(page) {
      await page.locator('.message-row').nth(1).focus()
      await page.keyboard.press('Tab')
      await page.keyboard.press('Enter')
      await button(page, '確認').click()
    },
    async told(page) {
      await expect(dialog(page)).toHaveCount(0)
    },
  },
  'an address is cleared': {
    lost: 'address/remove',
    open: (page) => page.goto('/#/pages/personal/setAddress/setAddress'),
    async step(page) {
      await button(page, '家 三盞燈').click()
      await button(page, '删除家地址').click()
      await button(page, '確認').click()
    },
    async told(page) {
      await expect(button(page, '家 去設置')).toBeVisible()
      await expect(dialog(page)).toHaveCount(0)
    },
  },
  'an address for parcels is deleted': {
    lost: 'ReceiveAddress/remove',
    open: (page) => page.goto('/#/pagesMall/pages/address/list'),
    async step(page) {
      await expect(page.getByRole('article')).toHaveCount(2)
      await button(page, '刪除地址').first().click()
      await dialog(page).getByRole('button').last().click()
    },
    async told(page) {
      await expect(page.getByRole('article')).toHaveCount(1)
      await expect(dialog(page)).toHaveCount(0)
    },
  },
  'the birthday is changed': {
    lost: 'customer/edit',
    async open(page) {
      await page.request.post('/sandbox/sign-in', { data: { birthday: '1990-05-17' } })
      await page.goto('/#/pages/personal/editUser/index')
      await expect(button(page, '生日 1990-05-17')).toBeVisible()
    },
    async step(page) {
      await button(page, /^生日/).click()
      await dialog(page).getByText('18日').click()
      await button(page, '確認').click()
    },
    async told(page) {
      await expect(toast(page)).toHaveText('修改成功')
      await expect(button(page, '生日 1990-05-18')).toBeVisible()
      await expect(dialog(page)).toHaveCount(0)
    },
  },
  'the number is changed': {
    lost: 'customer/edit',
    async open(page) {
      await page.goto('/#/pages/personal/editUser/index')
      await button(page, /^聯系電話/).click()
    },
    async step(page) {
      await page.getByPlaceholder('請輸入手機號').fill('66000003')
      await button(page, '驗證碼').click()
      await solvePuzzle(page, { phone: '66000003' })
      await expect(button(page, /^\d+s後重新發送$/)).toBeVisible()
      await page.getByPlaceholder('請輸入驗證碼').fill(await smsCode(page))
      await button(page, '確認').click()
    },
    async told(page) {
      await expect(toast(page)).toHaveText('修改成功')
      await onTop(page, '/pages/personal/editUser/index')
      await expect(button(page, /^聯系電話/)).toContainText('660***03')
    },
  },
}

for (const [name, { lost, open, step, told }] of Object.entries(walks))
  test(`the answer is lost when ${name}, and the page tells what is true`, async ({ page }) => {
    await signIn(page)
    await open(page)
    await addFault(page, { path: lost, kind: 'lost', times: 1 })
    await step(page)
    await told(page)
  })

test('a claim without any network leaves the page as it was', async ({ page }) => {
  await openInvitation(page)
  await addFault(page, { path: '/prod-api', kind: 'status' })
  const asked = page.waitForResponse(/get-share-link/)
  await button(page, '立即領取').click()
  await asked
  await expect(toast(page)).toHaveText('系統錯誤')
  await expect(button(page, '立即領取')).toBeVisible()
  await expect(button(page, '重試')).toHaveCount(0)
})
