import { base64Of } from './files'
import { isInstalled } from './host'
import { requestPermission } from './permissions'

export type PictureSource = 'album' | 'camera'
/** `path` is an address that pictures and `fetch` take. */
export type PictureFile = { path: string; size: number }
export type PictureSize = { width: number; height: number }

async function takeOnPhone(source: PictureSource, count: number): Promise<string[]> {
  const { Camera, CameraResultType, CameraSource } = await import('@capacitor/camera')
  if (source === 'album') return (await Camera.pickImages({ limit: count })).photos.map((photo) => photo.webPath)
  return [(await Camera.getPhoto({ source: CameraSource.Camera, resultType: CameraResultType.Uri })).webPath!]
}

async function fileOf(path: string): Promise<PictureFile> {
  return { path, size: (await (await fetch(path)).blob()).size }
}

/** Lets the person take a picture or choose some. An empty list: they chose none, or refused the camera. */
export async function choosePictures({
  count,
  source,
}: {
  count: number
  source: PictureSource[]
}): Promise<PictureFile[]> {
  // Phones don't ask this themselves when several pictures may be chosen.
  const { askSource, pickFiles } = await import('./stand-in/pictures')
  const chosen = source.length > 1 ? await askSource() : source[0]
  if (!chosen || (chosen === 'camera' && (await requestPermission('camera')) === 'denied')) return []
  const paths = isInstalled ? await takeOnPhone(chosen, count).catch(() => []) : await pickFiles(chosen, count)
  return Promise.all(paths.map(fileOf))
}

/** Fails when the person refuses the album. */
export async function savePictureToAlbum(path: string): Promise<void> {
  if ((await requestPermission('album')) === 'denied') throw new Error('saveImageToPhotosAlbum:fail auth deny')
  if (!isInstalled) return (await import('./stand-in/pictures')).savePicture(path)
  const { QuvanoPhone } = await import('./native')
  await QuvanoPhone.savePicture({ base64: await base64Of(path) })
}

async function load(src: string): Promise<HTMLImageElement> {
  const image = new Image()
  // Without it the browser lets nobody read what was drawn.
  image.crossOrigin = 'anonymous'
  image.src = src
  await image.decode()
  return image
}

export async function pictureInfo(src: string): Promise<PictureSize> {
  const { naturalWidth, naturalHeight } = await load(src)
  return { width: naturalWidth, height: naturalHeight }
}

/** The picture stretched to a size, as a JPEG file. `quality` goes from 0 to 1. */
export async function drawPicture(
  src: string,
  { width, height, quality }: PictureSize & { quality: number },
): Promise<PictureFile> {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const pen = canvas.getContext('2d')!
  // JPEG knows no transparency; without a ground it would turn black.
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, width, height)
  pen.drawImage(await load(src), 0, 0, width, height)
  const file = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
  if (!file) throw new Error('drawPicture:fail')
  return { path: URL.createObjectURL(file), size: file.size }
}
