import type { PictureSource } from '../pictures'

/** The browser's own file chooser; a phone's browser opens the camera where it is asked for, and offers it otherwise. */
export function pickFiles(source: PictureSource, count: number): Promise<string[]> {
  const input = Object.assign(document.createElement('input'), {
    type: 'file',
    accept: 'image/*',
    multiple: source === 'album' && count > 1,
  })
  if (source === 'camera') input.capture = 'environment'
  return new Promise((resolve) => {
    input.addEventListener('cancel', () => resolve([]))
    input.addEventListener('change', () => resolve([...(input.files ?? [])].map((file) => URL.createObjectURL(file))))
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
