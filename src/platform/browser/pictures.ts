import type { PictureSource } from '../pictures'

/** The browser's own file chooser; a phone's browser opens the camera where it is asked for, and offers it otherwise. */
export function pickFiles(source: PictureSource, count: number): Promise<string[]> {
  const input = Object.assign(document.createElement('input'), {
    type: 'file',
    accept: 'image/*',
    multiple: source === 'album' && count > 1,
    hidden: true,
  })
  if (source === 'camera') input.capture = 'environment'
  // Safari throws an input away that stands in no document, while one still looks for a picture.
  document.body.append(input)
  return new Promise<string[]>((resolve) => {
    input.addEventListener('cancel', () => resolve([]))
    input.addEventListener('change', () => resolve([...(input.files ?? [])].map((file) => URL.createObjectURL(file))))
    input.click()
  }).finally(() => input.remove())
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
