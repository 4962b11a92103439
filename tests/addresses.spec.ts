import { signIn } from './passenger'
import { addFault, expect, holdCalls, test } from './sandbox'
import { button, onTop, tapTwice, toast } from './screen'

const PAGE = '/pages/personal/setAddress/setAddress'

test('an address is saved once by its name, and cleared after a question that outlasts a failure', async ({ page }) => {
  const saved: unknown[] = []
  page.on('request', (request) => request.url().endsWith('address/set') && saved.push(request.postDataJSON()))
  await signIn(page)
  await page.goto(`/#${PAGE}`)
  await button(page, '公司 去設置').click()
  const field = page.getByRole('searchbox', { name: '請輸入公司地址' })
  await expect(field).toBeFocused()
  await field.fill('zzzz')
  await expect(page.getByText('暫無結果')).toBeVisible()
  await field.fill('關閘廣場')
  await tapTwice(button(page, '關閘廣場 關閘馬路'))
  await expect(button(page, '公司 關閘廣場')).toBeVisible()
  await onTop(page, PAGE)
  const [lat, lon, adCode] = [/^22\./, /^113\./, /^82\d{4}$/].map((form) => expect.stringMatching(form))
  expect(saved).toEqual([{ type: 2, address: '關閘廣場', lat, lon, adCode }])

  await button(page, '家 三盞燈').click()
  await button(page, '删除家地址').click()
  await addFault(page, { path: 'address/remove', kind: 'reply', times: 1 })
  const confirm = page.getByRole('dialog', { name: '是否清空家庭住址' }).getByRole('button', { name: '確認' })
  await confirm.click()
  await expect(toast(page)).toHaveText('系統繁忙')
  await confirm.click()
  await expect(toast(page)).toHaveText('清空成功')
  await page.reload()
  await expect(button(page, '公司 關閘廣場')).toBeVisible()
  await expect(button(page, '家 去設置')).toBeVisible()
})

test('no tap replaces an address that is still on its way', async ({ page }) => {
  await signIn(page)
  const release = await holdCalls(page, 'address/list')
  await page.goto(`/#${PAGE}`)
  await button(page, '家').click()
  release()
  await expect(button(page, '家 三盞燈')).toBeVisible()
  await onTop(page, PAGE)

  await button(page, '公司 去設置').click()
  await onTop(page, '/pages/personal/addAddress/addAddress')
  const releaseAgain = await holdCalls(page, 'address/list')
  await page.goBack()
  await button(page, '公司').click()
  await onTop(page, PAGE)
  releaseAgain()
  await expect(button(page, '公司 去設置')).toBeVisible()
})

test('an address that was just changed is the new one, though the list fails', async ({ page }) => {
  await signIn(page)
  await page.goto(`/#${PAGE}`)
  await button(page, '家 三盞燈').click()
  await button(page, '修改家地址').click()
  await page.getByRole('searchbox').fill('關閘廣場')
  await expect(button(page, '關閘廣場 關閘馬路')).toBeVisible()
  await addFault(page, { path: 'address/list', kind: 'status' })
  await button(page, '關閘廣場 關閘馬路').click()
  await expect(button(page, '家 關閘廣場')).toBeVisible()
  await expect(toast(page)).toHaveText('設置成功')
})
