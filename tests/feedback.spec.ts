import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { addFault, expect, holdCalls, listed, setClock, test } from './sandbox'
import { button, onTop, openAsApp, tapTwice, toast } from './screen'

const HISTORY = '/pages/personal/feedback/historicalFeedback'
const [SETTING, FORM] = ['/pages/personal/setting/index', '/pages/personal/feedback/feedback']

const threads = (page: Page) => page.locator('.feedback-thread')
const picture = (name: string) => ({
  name,
  mimeType: 'image/svg+xml',
  buffer: Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30"/>'),
})

test('feedback is sent once with the pictures that arrived, and its reply comes as a notice', async ({ page }) => {
  await signIn(page)
  await page.goto('/#/pages/personal/feedback/feedback?feedbackInfo=%7Bbroken')
  await button(page, '提交').click()
  await expect(toast(page)).toHaveText('請輸入內容')
  await page.getByRole('radio', { name: '功能異常' }).click()
  await page.getByRole('radio', { name: '港澳快線' }).click()
  await page.getByRole('textbox').fill('車票打不開')
  await page.reload()
  await expect(page.getByRole('textbox')).toHaveValue('車票打不開')
  await expect(page.getByRole('radio', { name: '港澳快線' })).toBeChecked()

  const release = await holdCalls(page, 'uploadFileStorage')
  await addFault(page, { path: 'uploadFileStorage', kind: 'status', times: 1 })
  await button(page, /上傳照片/).click()
  const choosing = page.waitForEvent('filechooser')
  await button(page, '从相册选择').click()
  await expect(page.getByText('相機權限使用說明')).toBeVisible()
  await (await choosing).setFiles(['a', 'b', 'c', 'd'].map(picture))
  await expect(button(page, /上傳中/)).toHaveCount(3)
  await expect(page.getByText(/相機權限使用說明|上傳照片/)).toHaveCount(0)
  await button(page, '提交').click()
  await expect(toast(page)).toHaveText('上傳中')
  release()
  await expect(button(page, /上傳失敗/)).toHaveCount(1)
  await expect(button(page, /上傳中/)).toHaveCount(0)

  const question = page.getByRole('dialog', { name: '上傳失敗' })
  await button(page, '提交').click()
  await question.getByRole('button', { name: '取消' }).click()
  await expect(button(page, /上傳失敗/)).toHaveCount(1)
  await addFault(page, { path: 'feedback/submit', kind: 'reply', times: 1 })
  await button(page, '提交').click()
  await question.getByRole('button', { name: '提交' }).click()
  await expect(button(page, /查看圖片/)).toHaveCount(2)
  await expect(toast(page)).toHaveText('系統繁忙')
  await page.reload()
  await expect(button(page, /查看圖片/)).toHaveCount(2)
  await tapTwice(button(page, '提交'))
  await onTop(page, '/pages/travel/index')
  expect((await listed(page, 'feedback.received')).filter((line) => line.includes('車票'))).toEqual([
    expect.stringMatching(/^車票打不開 · kind 1 · scene 5 · files \[\d+,\d+\] · thread new$/),
  ])

  await setClock(page, { jump: 10_000 })
  await page.goto('/#/pages/message/index')
  await button(page, /平臺消息/).click()
  await page.locator('.notice-card', { hasText: '功能異常： 車票打不開' }).click()
  await expect(page.locator('.flashing')).toContainText('技術同事正在跟進')
  await expect(threads(page)).toHaveCount(1)
  await expect(threads(page).locator('.qv-image.shown')).toHaveCount(2)
  await button(page, '查看圖片 2').click()
  await button(page, '下一張').click()
  await expect(page.getByText('1 / 2')).toBeVisible()
  await expect(page.locator('.flashing')).toHaveCount(0)
})

test('a photo that a reload breaks off must be chosen again', async ({ page }) => {
  await signIn(page)
  await page.goto('/#/pages/personal/feedback/feedback')
  const choose = async () => {
    await button(page, /上傳照片/).click()
    const choosing = page.waitForEvent('filechooser')
    await button(page, '从相册选择').click()
    await (await choosing).setFiles([picture('a')])
  }
  const release = await holdCalls(page, 'uploadFileStorage')
  await choose()
  await expect(button(page, /上傳中/)).toBeVisible()
  const notice = page.getByText('有照片未上傳完成，請重新選擇')
  for (const visit of ['first', 'second']) {
    await page.reload()
    await expect(notice, visit).toBeVisible()
    await page.getByRole('textbox').fill(visit)
  }
  release()
  await choose()
  await expect(notice).toBeHidden()
})

test('a follow-up goes to its thread; who goes back at once closes one page and sees it', async ({ page }) => {
  await page.clock.install()
  await signIn(page)
  await page.goto('/#/pages/personal/feedback/feedback')
  await button(page, '歷史反饋').click()
  const thread = threads(page).first()
  await expect(thread).toContainText('加設推薦上車點')
  await expect(thread).not.toContainText('今天試過了')
  await thread.getByRole('button', { name: '再次反饋' }).click()
  await expect(button(page, /查看圖片/)).toHaveCount(2)
  await expect(page.getByRole('radio')).toHaveCount(0)
  await expect(page.getByRole('textbox')).toHaveValue('')
  await page.getByRole('textbox').fill('晚上又偏了')
  const release = await holdCalls(page, 'feedback/list')
  await button(page, '提交').click()
  await expect(toast(page)).toHaveText('提交成功')
  await expect(button(page, '提交')).toBeDisabled()
  await page.goBack()
  await onTop(page, HISTORY)
  await page.clock.runFor(2500)

  // A thread that was opened while the list was loading stays open.
  await button(page, '展開').click()
  release()
  await expect(thread).toContainText('晚上又偏了')
  await onTop(page, HISTORY)
  expect((await listed(page, 'feedback.received'))[0]).toBe('晚上又偏了 · kind 2 · scene 1 · files [] · thread 3')
})

test('a lost answer makes no second feedback', async ({ page }) => {
  await signIn(page)
  await page.goto('/#/pages/personal/feedback/feedback')
  await page.getByRole('textbox').fill('車票打不開')
  await addFault(page, { path: 'feedback/submit', kind: 'lost', times: 1 })
  await button(page, '提交').click()
  await expect(toast(page)).toHaveText('提交成功')
  await onTop(page, '/pages/travel/index')
  expect((await listed(page, 'feedback.received')).filter((line) => line.includes('車票'))).toHaveLength(1)
})

test('a follow-up leaves the draft of new feedback', async ({ page }) => {
  await signIn(page)
  await page.goto('/#/pages/personal/feedback/feedback')
  await page.getByRole('textbox').fill('車票打不開')
  await button(page, '歷史反饋').click()
  await threads(page).first().getByRole('button', { name: '再次反饋' }).click()
  await page.getByRole('textbox').fill('晚上又偏了')
  await page.reload()
  await expect(page.getByRole('textbox')).toHaveValue('晚上又偏了')
  await button(page, '提交').click()
  await onTop(page, HISTORY)
  await page.goBack()
  await page.reload()
  await expect(page.getByRole('textbox')).toHaveValue('車票打不開')
})

for (const [kind, left] of [
  ['late', ''],
  ['status', '車門關不上'],
] as const)
  test(`feedback that is on its way isn’t offered again, but is kept if it fails (${kind})`, async ({ page }) => {
    const words = page.getByRole('textbox')
    await signIn(page)
    await openAsApp(page, SETTING)
    await openAsApp(page, FORM)
    await words.fill('車門關不上')
    await addFault(page, { path: 'feedback/submit', kind })
    const release = await holdCalls(page, 'feedback/submit')
    await button(page, '提交').click()
    await page.goBack()
    await onTop(page, SETTING)
    await openAsApp(page, FORM)
    await expect(words).toHaveValue('')
    await page.goBack()
    release()
    await expect(toast(page)).toContainText(left ? '系統' : '提交成功')
    await openAsApp(page, FORM)
    await expect(words).toHaveValue(left)
  })

test('feedback isn’t lost when the app ends before the answer', async ({ page }) => {
  await signIn(page)
  await openAsApp(page, FORM)
  await page.getByRole('textbox').fill('車門關不上')
  await holdCalls(page, 'feedback/submit')
  const sent = page.waitForRequest(/feedback\/submit/)
  await button(page, '提交').click()
  await sent
  await page.reload()
  await expect(page.getByRole('textbox')).toHaveValue('車門關不上')
})
