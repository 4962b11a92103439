import type { Page } from '@playwright/test'
import { signIn, smsCode, solvePuzzle } from './passenger'
import { addFault, expect, pressButton, setSwitch, test } from './sandbox'
import { button, heading, onTop, openAsApp, toast } from './screen'

const dialog = (page: Page) => page.getByRole('dialog')
const offer = (page: Page) => page.locator('.coupon-item', { hasText: '工銀無感支付立減' })

async function openInvitation(page: Page) {
  await page.request.post('/sandbox/sign-in', { data: { phone: '66885678' } })
  const address = await pressButton(page, 'campaigns.open')
  await signIn(page)
  await page.goto(`/#${address}`)
  await expect(button(page, '立即領取')).toBeVisible()
}

const openSample = async (page: Page, name: string) => openAsApp(page, await pressButton(page, name))

async function openChat(page: Page) {
  await setSwitch(page, 'ride.pace', 'only step by step')
  await page.goto(`/#${await pressButton(page, 'ride.coming')}`)
  await page.locator('.chat-bar-entry').click()
}

async function openCards(page: Page) {
  await pressButton(page, 'payment.bindCards')
  await page.goto('/#/pages/personal/senSelessPayment/senSelessPayment')
}

type Walk = {
  /** A part of the address of the call that is carried out but not answered. */
  lost: string
  /** A part of the address of the call that tells the true state, on pages that show most of it without asking. */
  asks?: string
  open: (page: Page) => Promise<unknown>
  step: (page: Page) => Promise<unknown>
  /** The text that the page then shows, without another tap. */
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
    asks: 'pageForReceive',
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
  'a bank card is unbound': {
    lost: 'unbindCard',
    open: openCards,
    async step(page) {
      await button(page, /^中國銀行/).click()
      await button(page, '確認').click()
    },
    told: (page) => expect(button(page, /^中國銀行/)).toContainText('未開通'),
  },
  'a bank card is to pay first': {
    lost: 'setPriority',
    open: openCards,
    async step(page) {
      await button(page, /^大豐銀行/).click()
      await button(page, '設置為優先支付').click()
    },
    async told(page) {
      await expect(toast(page)).toHaveText('優先支付設置成功')
      await expect(button(page, /^大豐銀行/)).toContainText('已開通，優先支付')
    },
  },
  'a phrase is deleted': {
    lost: 'MessageTemplate/',
    asks: 'MessageTemplate/list',
    async open(page) {
      await openChat(page)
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
    asks: 'OrderMessage/list',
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
  'all conversations are read': {
    lost: 'Message/clearUnRead',
    async open(page) {
      await page.goto('/#/pages/message/index')
      await page.getByRole('tab', { name: '對話' }).click()
      await expect(page.locator('.messages-tab .unread-mark').first()).toBeVisible()
    },
    async step(page) {
      await button(page, /清空未讀/).click()
      await button(page, '確認').click()
    },
    async told(page) {
      await expect(dialog(page)).toHaveCount(0)
      await expect(page.locator('.messages-tab .unread-mark')).toHaveCount(0)
    },
  },
  'a phrase is added': {
    lost: 'MessageTemplate/add',
    async open(page) {
      await openChat(page)
      await button(page, '添加常用語').click()
      await page.getByRole('textbox').fill('我在巴士站')
    },
    step: (page) => button(page, '確認添加').click(),
    async told(page) {
      await expect(toast(page)).toHaveText('添加常用語成功')
      await expect(button(page, '確認添加')).toHaveCount(0)
      await expect(button(page, '我在巴士站')).toHaveCount(1)
    },
  },
  'goods are received': {
    lost: 'confirmReceipt',
    asks: 'zorb/detail',
    open: (page) => openSample(page, 'goods.delivered'),
    async step(page) {
      await button(page, '確認收貨').click()
      await button(page, '確認').click()
    },
    told: (page) => expect(heading(page, '待評價')).toBeVisible(),
  },
  'an order of goods is cancelled': {
    lost: 'cancelOrder',
    asks: 'zorb/detail',
    open: (page) => openSample(page, 'goods.unpaid'),
    async step(page) {
      await button(page, '取消訂單').click()
      await button(page, '確認').click()
    },
    told: (page) => expect(heading(page, '已取消')).toBeVisible(),
  },
  'a deal’s order is cancelled': {
    lost: 'orderCancel',
    asks: 'saleOrder/getInfo',
    open: (page) => openSample(page, 'dealOrder.unpaid'),
    async step(page) {
      await button(page, '取消訂單').click()
      await dialog(page).getByRole('button', { name: '確認' }).click()
    },
    async told(page) {
      await expect(page.locator('.order-state')).toContainText('已取消')
      await expect(dialog(page)).toHaveCount(0)
    },
  },
  'a bus’s refund is asked for': {
    lost: 'order/cancel',
    open: (page) => openSample(page, 'bus.processing'),
    async step(page) {
      await button(page, '申請退款').click()
      await button(page, '退款').click()
    },
    async told(page) {
      await expect(heading(page, '退款中')).toBeVisible()
      await expect(dialog(page)).toHaveCount(0)
    },
  },
  'a bus is rated': {
    lost: 'evaluation/submit',
    open: (page) => openSample(page, 'bus.completed'),
    async step(page) {
      await button(page, '立即評價').click()
      await button(page, '匿名評價').click()
    },
    async told(page) {
      await expect(heading(page, '評價信息')).toBeVisible()
      await expect(dialog(page)).toHaveCount(0)
    },
  },
  'a request for a refund is withdrawn': {
    lost: 'cancelAfter',
    asks: 'After/getInfo',
    open: (page) => openSample(page, 'afterSale.refunding'),
    async step(page) {
      await button(page, '撤銷退款').click()
      await button(page, '確認').click()
    },
    async told(page) {
      await expect(heading(page, '主動撤銷')).toBeVisible()
      await expect(dialog(page)).toHaveCount(0)
    },
  },
  'vouchers are to be refunded': {
    lost: 'orderRefund',
    async open(page) {
      await openSample(page, 'dealOrder.paid')
      await button(page, '申請退款').click()
      await button(page, /^退款原因/).click()
      await page.getByRole('radio', { name: '預約不上' }).click()
      await button(page, '確認').click()
    },
    step: (page) => button(page, '申請退款').click(),
    async told(page) {
      await expect(toast(page)).toHaveText('退款申請已提交')
      await expect(page.locator('.voucher-group:visible h4')).toHaveText(['待使用（2張）', '退款中'])
    },
  },
  'a voucher is booked': {
    lost: 'submitTicketUseTime',
    async open(page) {
      await openSample(page, 'dealOrder.toBook')
      await button(page, '預訂').click()
      await button(page, /^使用門店/).click()
      await button(page, /新口岸/).click()
      await button(page, /^使用日期/).click()
      await expect(page.locator('.calendar-day[aria-pressed=true]')).toBeVisible()
      await dialog(page).getByRole('button', { name: '確認' }).click()
      await page.getByLabel('姓名').fill('陳嘉欣')
      await page.getByLabel('拼音姓').fill('chan')
      await page.getByLabel('拼音名').fill('ka ian')
      await page.getByRole('textbox', { name: '手機號碼' }).fill('66123456')
      await page.getByLabel('聯繫郵箱').fill('kaian@example.com')
    },
    step: (page) => button(page, '確認').click(),
    async told(page) {
      await expect(toast(page)).toHaveText('日期選擇成功')
      await expect(button(page, '預訂詳情')).toBeVisible()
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
    asks: 'ReceiveAddress/list',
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
  'an address for parcels is added': {
    lost: 'ReceiveAddress/add',
    async open(page) {
      await page.goto('/#/pagesMall/pages/address/list')
      await button(page, '添加收貨地址').click()
      await page.getByRole('textbox', { name: '收貨人' }).fill('李小明')
      await page.getByRole('textbox', { name: '手機號碼' }).fill('66123456')
      await page.getByRole('textbox', { name: '詳細地址' }).fill('沙面大街 5 號')
      await button(page, '所在地區').click()
      await button(page, '確認').click()
    },
    step: (page) => button(page, '保存地址').click(),
    async told(page) {
      await expect(toast(page)).toHaveText('保存成功')
      await expect(page.getByRole('article')).toHaveCount(3)
    },
  },
  'an address for parcels is deleted on its own page': {
    lost: 'ReceiveAddress/remove',
    async open(page) {
      await page.goto('/#/pagesMall/pages/address/list')
      await button(page, /^編輯/).first().click()
    },
    async step(page) {
      await button(page, '刪除').click()
      await dialog(page).getByRole('button').last().click()
    },
    told: (page) => expect(page.getByRole('article')).toHaveCount(1),
  },
  'the birthday is changed': {
    lost: 'customer/edit',
    asks: 'customer/getInfo',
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

for (const [name, { lost, asks, open, step, told }] of Object.entries(walks))
  if (asks)
    test(`the load after it fails when ${name}, and the page speaks of no error`, async ({ page }) => {
      await signIn(page)
      await open(page)
      await page.route(
        ({ href }) => href.includes(lost),
        async (route) => {
          await addFault(page, { path: asks, kind: 'status' })
          await route.continue()
        },
      )
      const failed = page.waitForResponse((answer) => answer.url().includes(asks) && !answer.ok())
      await step(page)
      await (await failed).finished()
      await page.evaluate(() => new Promise((resolve) => requestIdleCallback(resolve)))
      expect(await toast(page).allInnerTexts()).not.toContain('系統錯誤')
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
