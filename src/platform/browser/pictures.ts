import type { PictureSource } from '../pictures'

/**
 * Opens the browser's own file chooser. A phone's browser opens the camera if only the camera is asked for, and
 * otherwise offers both.
 */
export function pickFiles(source: PictureSource, count: number): Promise<string[]> {
  const input = Object.assign(document.createElement('input'), {
    type: 'file',
    accept: 'image/*',
    multiple: source === 'album' && count > 1,
    hidden: true,
  })
  if (source === 'camera') input.capture = 'environment'
  // Safari forgets an input that isn't in the document while the person looks for a picture.
  document.body.append(input)
  return new Promise<string[]>((resolve) => {
    input.addEventListener('cancel', () => resolve([]))
    input.addEventListener('change', () => resolve([...(input.files ?? [])].map((file) => URL.createObjectURL(file))))
    input.click()
  }).finally(() => input.remove())
}

/** A browser has no photo album, so pictures go to its downloads. */
export async function savePicture(path: string): Promise<void> {
  const file = await (await fetch(path)).blob()
  const link = Object.assign(document.createElement('a'), {
    href: URL.createObjectURL(file),
    download: `quvano.${file.type.split('/')[1]}`,
  })
  link.click()
}
