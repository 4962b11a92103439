import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { addFault, callsTo, clearFaults, expect, listed, pressButton, test } from './sandbox'
import { button, heading, onTop, openAsApp, toast } from './screen'

const LIST = '/pagesMall/pages/address/list'
const field = (page: Page, name: string) => page.getByRole('textbox', { name })
const card = (page: Page, text: string) => page.getByRole('article').filter({ hasText: text })
const wheels = (page: Page) => page.getByRole('spinbutton')
const picked = (page: Page) => wheels(page).evaluateAll((all) => all.map((wheel) => wheel.ariaValueText).join(' '))

/** Taps twice. The second tap comes after the answer to the first, in the second before the page goes. */
async function sendTwice(page: Page, name: string, answer: string) {
  const control = await button(page, name).elementHandle()
  await control!.click()
  await expect(toast(page)).toContainText(answer)
  await control!.evaluate((element: HTMLElement) => element.click())
}

test.beforeEach(({ page }) => signIn(page))

test('an address is added, edited, made the default and deleted', async ({ page }) => {
  const [saves, trees] = [callsTo(page, /ReceiveAddress\/add/), callsTo(page, /treeList/)]
  await page.goto(`/#${LIST}`)
  await button(page, '添加收貨地址').click()
  await field(page, '收貨人').fill('李小明')
  await field(page, '手機號碼').fill('13800138000')
  await button(page, '保存地址').click()
  await expect(toast(page)).toContainText('手機號格式有誤')
  await button(page, '+853').click()
  await button(page, /\+86$/).click()
  await button(page, '保存地址').click()
  await expect(toast(page)).toContainText('請選擇省市區縣')

  await button(page, '所在地區').click()
  await wheels(page).nth(1).press('ArrowDown')
  await wheels(page).nth(2).press('ArrowDown')
  await wheels(page).first().press('ArrowDown')
  await expect.poll(() => picked(page)).toBe('香港特別行政區 - -')
  await wheels(page).first().press('ArrowDown')
  await expect.poll(() => picked(page)).toBe('廣東省 珠海市 香洲區')
  await wheels(page).nth(1).press('ArrowDown')
  await button(page, '確認').click()
  await field(page, '詳細地址').fill('沙面大街 5 號')
  await sendTwice(page, '保存地址', '保存成功')
  await expect(card(page, '沙面大街')).toContainText(/廣東省 廣州市 荔灣區.*李小明.\+86 13800138000/)
  expect(saves).toHaveLength(1)

  await card(page, '沙面大街').getByRole('checkbox').click()
  await expect(page.getByRole('article').first()).toContainText(/沙面大街.*已設為默認/)
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(1)

  await card(page, '沙面大街').getByRole('button', { name: '編輯' }).click()
  await button(page, /廣州市/).click()
  await expect.poll(() => picked(page)).toBe('廣東省 廣州市 荔灣區')
  await button(page, '取消').click()
  expect(trees).toHaveLength(1)

  await addFault(page, { path: 'ReceiveAddress/remove', kind: 'reply', reply: { code: 500, msg: '系統繁忙' } })
  await button(page, '刪除').click()
  const confirm = page.getByRole('dialog', { name: '刪除地址' }).getByRole('button').last()
  await confirm.click()
  await expect(toast(page)).toContainText('系統繁忙')
  await clearFaults(page)
  await confirm.click()
  await onTop(page, LIST)
  await expect(page.getByRole('article')).toHaveCount(2)
})

test('an address that was edited on another phone becomes the default as it is now', async ({ page, other }) => {
  await signIn(other)
  for (const phone of [page, other]) await phone.goto(`/#${LIST}`)
  await expect(card(page, '情侶南路')).toBeVisible()
  await card(other, '情侶南路').getByRole('button', { name: '編輯' }).click()
  await field(other, '詳細地址').fill('福隆新街 1 號')
  await button(other, '保存地址').click()
  await onTop(other, LIST)
  await card(page, '情侶南路').getByRole('checkbox').click()
  await expect(page.getByRole('article').first()).toContainText(/福隆新街.*已設為默認/)
})

test("an unpaid order's address is changed, but not its region", async ({ page }) => {
  await page.goto(`/#${await pressButton(page, 'mallOrder.unpaid')}`)
  const changes = callsTo(page, /OrderExpress\/edit/)
  await button(page, '修改地址').click()
  await expect(heading(page, '修改訂單')).toBeVisible()
  await expect(button(page, /特別行政區|省/)).toBeDisabled()
  await field(page, '詳細地址').fill('高士德大馬路 12 號')
  await sendTwice(page, '確認修改', '修改成功')
  await onTop(page, '/pagesMall/pages/order/detail')
  await expect(page.getByText('高士德大馬路 12 號')).toBeVisible()
  expect(changes).toHaveLength(1)
})

test("an unpaid order's store and consignee are changed", async ({ page }) => {
  await page.goto(`/#${await pressButton(page, 'mallOrder.unpaid', { pickup: true })}`)
  await button(page, '修改自提點').click()
  await page.getByRole('radio', { name: '新馬路店' }).click()
  await field(page, '提貨人').fill('黃美玲')
  await button(page, '確認修改').click()
  await onTop(page, '/pagesMall/pages/order/detail')
  await expect(page.getByText('黃美玲')).toBeVisible()
  expect(await listed(page, 'mallOrder.orders')).toEqual([expect.stringContaining('store 52 for 黃美玲')])
})

test.describe('after a reload', () => {
  const FORMS: Record<string, [open: (page: Page) => Promise<unknown>, name: string]> = {
    'a new address': [(page) => openAsApp(page, '/pagesMall/pages/address/edit'), '收貨人'],
    'a changed address': [
      async (page) => {
        await openAsApp(page, LIST)
        await button(page, /編輯/).first().click()
      },
      '收貨人',
    ],
    'the choice of a store': [
      async (page) => {
        await openAsApp(page, await pressButton(page, 'mall.confirmCart'))
        await button(page, /所有門店/).click()
        await page.getByRole('radio', { name: '官也街店' }).click()
      },
      '提貨人',
    ],
  }

  for (const [what, [open, name]] of Object.entries(FORMS))
    test(`${what} is as it was left, and its address names nobody`, async ({ page }) => {
      await open(page)
      const before = page.url()
      await field(page, name).fill('黃美玲')
      await field(page, '手機號碼').fill('66123456')
      await expect.poll(() => page.url()).not.toBe(before)
      expect(decodeURIComponent(page.url())).not.toMatch(/黃美玲|66123456/)
      await page.reload()
      await expect(field(page, '手機號碼')).toHaveValue('66123456')
      await expect(field(page, name)).toHaveValue('黃美玲')
      if (name === '提貨人') await expect(page.getByRole('radio', { name: '官也街店' })).toBeChecked()
    })

  test('a link to the choice of a store still answers no other page', async ({ page }) => {
    await openAsApp(page, await pressButton(page, 'mall.confirmCart'))
    await expect(button(page, /所有門店/)).toBeVisible()
    await page.evaluate(() => (location.hash = '/pagesMall/pages/address/store?businessId=61'))
    await page.getByRole('radio', { name: '官也街店' }).click()
    await field(page, '提貨人').fill('黃美玲')
    await field(page, '手機號碼').fill('66123456')
    await page.reload()
    await expect(field(page, '提貨人')).not.toHaveValue('黃美玲')
    await page.getByRole('radio', { name: '官也街店' }).click()
    await field(page, '提貨人').fill('黃美玲')
    await field(page, '手機號碼').fill('66123456')
    await button(page, '確定').click()
    await onTop(page, '/pagesMall/pages/order/create')
    await expect(button(page, /所有門店/)).toBeVisible()
    await expect(page.getByText('黃美玲')).toHaveCount(0)
  })
})

test('an empty list shows nothing but the button that adds an address', async ({ page }) => {
  await pressButton(page, 'mall.noAddress')
  const answer = page.waitForResponse(/ReceiveAddress\/list/)
  await page.goto(`/#${LIST}`)
  await answer
  await expect(button(page, '添加收貨地址')).toBeVisible()
  await expect(page.getByRole('progressbar')).toHaveCount(0)
  await expect(page.locator('.qv-no-data')).toHaveCount(0)
})
