import type { Page } from '@playwright/test'
import { signIn } from './passenger'
import { expect, pressButton, setSwitch, test } from './sandbox'
import { button, toast } from './screen'

type Photo = { width: number; height: number; type?: string }

/** Draws a picture of one colour, so that its file is as small as possible. */
async function draw(page: Page, { width, height, type = 'image/jpeg' }: Photo): Promise<Buffer> {
  const address = await page.evaluate(
    ([width, height, type]) => {
      const canvas = Object.assign(document.createElement('canvas'), { width, height })
      canvas.getContext('2d')!.fillRect(0, 0, width, height)
      return canvas.toDataURL(type)
    },
    [width, height, type] as const,
  )
  return Buffer.from(address.split(',')[1]!, 'base64')
}

/** Turns a photo as a phone held upright stores it: lying on its side, with a note that it has to be turned. */
function turned(photo: Buffer): Buffer {
  const note = Buffer.from('ffe100224578696600004d4d002a00000008000101120003000000010006000000000000', 'hex')
  return Buffer.concat([photo.subarray(0, 2), note, photo.subarray(2)])
}

async function choose(page: Page, name: string | RegExp, ...buffers: Buffer[]) {
  await button(page, name).click()
  const choosing = page.waitForEvent('filechooser')
  await button(page, /從相冊選擇|从相册选择/).click()
  await (
    await choosing
  ).setFiles(buffers.map((buffer, index) => ({ name: `${index}`, mimeType: 'image/jpeg', buffer })))
}

/** The picture that the back end has stored after a choice. */
async function stored(page: Page, name: string | RegExp, photo: Buffer) {
  const uploading = page.waitForResponse(/file\/upload/)
  await choose(page, name, photo)
  const { data } = await (await uploading).json()
  const file = await page.request.get(data.fileUrl ?? data.url)
  const size = await page.evaluate(async (src) => {
    const image = Object.assign(new Image(), { src })
    await image.decode()
    return [image.naturalWidth, image.naturalHeight]
  }, file.url())
  return { body: await file.body(), type: file.headers()['content-type'], size }
}

const places: Record<string, [open: (page: Page) => Promise<unknown>, name: string | RegExp]> = {
  'the avatar': [(page) => page.goto('/#/pages/personal/editUser/index'), /^頭像/],
  feedback: [(page) => page.goto('/#/pages/personal/feedback/feedback'), /上傳照片/],
  'a request after the sale': [
    async (page) => page.goto(`/#${await pressButton(page, 'afterSale.apply')}`),
    /上傳照片/,
  ],
  'the chat': [
    async (page) => {
      await setSwitch(page, 'ride.pace', 'only step by step')
      await page.goto(`/#${await pressButton(page, 'ride.coming')}`)
      await page.locator('.chat-bar-entry').click()
    },
    '發送圖片',
  ],
}

for (const [place, [open, name]] of Object.entries(places))
  test(`a photo leaves the phone small: ${place}`, async ({ page }) => {
    await signIn(page)
    await open(page)
    const photo = await draw(page, { width: 4000, height: 3000 })
    expect(await stored(page, name, photo)).toMatchObject({ type: 'image/jpeg', size: [1600, 1200] })
  })

test('an upright photo stays upright, and a small picture as it is', async ({ page }) => {
  await signIn(page)
  await page.goto('/#/pages/personal/editUser/index')
  const upright = turned(await draw(page, { width: 4000, height: 3000 }))
  expect((await stored(page, /^頭像/, upright)).size).toEqual([1200, 1600])
  const small = await draw(page, { width: 800, height: 600, type: 'image/png' })
  expect((await stored(page, /^頭像/, small)).body.equals(small)).toBe(true)
})

test('who chooses more pictures than fit is told how many do', async ({ page }) => {
  await signIn(page)
  await page.goto('/#/pages/personal/feedback/feedback')
  const photo = await draw(page, { width: 40, height: 30 })
  await choose(page, /上傳照片/, ...Array<Buffer>(5).fill(photo))
  await expect(toast(page)).toHaveText('最多3張')
  await expect(button(page, /查看圖片/)).toHaveCount(3)
})
