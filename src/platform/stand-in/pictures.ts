import type { PictureSource } from '../pictures'
import { ask, say } from './dialog'

export async function askSource(): Promise<PictureSource | undefined> {
  const choices = {
    camera: say('拍照', 'Take a photo'),
    album: say('從相簿選擇', 'Choose from album'),
    cancel: say('取消', 'Cancel'),
  }
  const { choice } = await ask({ title: say('選擇圖片', 'Choose a picture'), choices, cancel: 'cancel' })
  return choice === 'cancel' ? undefined : choice
}

/** The browser's own file chooser; a phone's browser opens the camera where it is asked for. */
export function pickFiles(source: PictureSource, count: number): Promise<string[]> {
  const input = Object.assign(document.createElement('input'), {
    type: 'file',
    accept: 'image/*',
    multiple: source === 'album' && count > 1,
  })
  if (source === 'camera') input.capture = 'environment'
  return new Promise((resolve) => {
    input.addEventListener('cancel', () => resolve([]))
    input.addEventListener('change', () =>
      resolve([...(input.files ?? [])].slice(0, count).map((file) => URL.createObjectURL(file))),
    )
    input.click()
  })
}

/** The browser's downloads are its album. */
export async function savePicture(path: string): Promise<void> {
  const file = await (await fetch(path)).blob()
  const link = Object.assign(document.createElement('a'), {
    href: URL.createObjectURL(file),
    download: `quvano.${file.type.split('/')[1]}`,
  })
  link.click()
}
