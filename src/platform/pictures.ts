import { pickFiles, savePicture } from './browser/pictures'
import { base64Of } from './files'
import { isInstalled, isPlayed } from './host'
import { loadPermissions, permission, requestPermission } from './permissions'
import { pluginFor } from './unavailable'

export type PictureSource = 'album' | 'camera'
/** The two forms in which a picture may be sent: as it was taken, or as a smaller copy for slow networks. */
export type PictureKind = 'original' | 'compressed'
/** `path` is an address that pictures and `fetch` take. */
export type PictureFile = { path: string; size: number }
export type PictureSize = { width: number; height: number }

/** The size of a compressed picture. No screen shows more, and a slow network sends it within seconds. */
const COMPRESSED = { longestSide: 1600, quality: 0.8 }

async function takeOnPhone(source: PictureSource, count: number): Promise<string[]> {
  const { Camera } = await import('@capacitor/camera')
  const { results } =
    source === 'album'
      ? await Camera.chooseFromGallery({ allowMultipleSelection: count > 1, limit: count })
      : { results: [await Camera.takePhoto({})] }
  return results.map(({ webPath }) => webPath!)
}

/** A browser's chooser itself offers both sources. On phones the app asks first. */
async function sourceOf(offered: PictureSource[]): Promise<PictureSource | undefined> {
  if (offered.length < 2) return offered[0]
  return isPlayed ? (await import('./stand-in/pictures')).askSource() : 'album'
}

/** The person has refused the camera or the album to the app. Only the phone's settings can change that. */
export class SourceRefused extends Error {
  constructor(readonly source: PictureSource) {
    super(`No permission for the ${source}`)
  }
}

/** A phone's chooser fails both when the person gives up and when they have refused the album for good. */
async function noneFrom(source: PictureSource): Promise<string[]> {
  await loadPermissions()
  if (permission(source) === 'denied') throw new SourceRefused(source)
  return []
}

/**
 * Lets the person take a picture or choose some, and gives their addresses; none if they give up. Some choosers give
 * more than `count`. Fails with `SourceRefused` if the app may not use the source.
 */
export async function choosePictures({ count, source }: { count: number; source: PictureSource[] }): Promise<string[]> {
  const chosen = await sourceOf(source)
  if (!chosen) return []
  if (chosen === 'camera' && (await requestPermission('camera')) === 'denied') throw new SourceRefused(chosen)
  return isInstalled ? takeOnPhone(chosen, count).catch(() => noneFrom(chosen)) : pickFiles(chosen, count)
}

/** Fails when the person refuses the album. */
export async function savePictureToAlbum(path: string): Promise<void> {
  const phone = isInstalled ? await pluginFor('album') : null
  if ((await requestPermission('album')) === 'denied') throw new Error('No permission for the album')
  await (phone ? phone.QuvanoPhone.savePicture({ base64: await base64Of(path) }) : savePicture(path))
}

async function load(src: string): Promise<HTMLImageElement> {
  const image = new Image()
  // Without this the browser doesn't let the app read the drawn picture.
  image.crossOrigin = 'anonymous'
  // Some hosts let no other origin read their pictures. A phone's own HTTP gets them all the same.
  const copy = isInstalled ? URL.createObjectURL(await (await fetch(src)).blob()) : ''
  image.src = copy || src
  await image.decode().finally(() => copy && URL.revokeObjectURL(copy))
  return image
}

export async function pictureInfo(src: string): Promise<PictureSize> {
  const { naturalWidth, naturalHeight } = await load(src)
  return { width: naturalWidth, height: naturalHeight }
}

type Drawing = PictureSize & { quality: number }

async function draw(image: HTMLImageElement, { width, height, quality }: Drawing): Promise<PictureFile> {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const pen = canvas.getContext('2d')!
  // JPEG knows no transparency, so clear parts would turn black.
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, width, height)
  // Keeps the small print of a receipt readable.
  pen.imageSmoothingQuality = 'high'
  pen.drawImage(image, 0, 0, width, height)
  const file = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
  if (!file) throw new Error("The picture can't be drawn")
  return { path: URL.createObjectURL(file), size: file.size }
}

/** The picture stretched to a size, as a JPEG file. `quality` goes from 0 to 1. */
export const drawPicture = async (src: string, drawing: Drawing) => draw(await load(src), drawing)

/** Makes a smaller copy of a large picture, and none of a small one. */
async function compress(path: string): Promise<PictureFile | undefined> {
  const image = await load(path)
  const { naturalWidth, naturalHeight } = image
  const scale = COMPRESSED.longestSide / Math.max(naturalWidth, naturalHeight)
  if (scale >= 1) return
  const [width, height] = [Math.round(naturalWidth * scale), Math.round(naturalHeight * scale)]
  return draw(image, { width, height, quality: COMPRESSED.quality })
}

/** The file to send for a chosen picture. A picture that can't be drawn is sent unchanged. */
export async function fileToSend(path: string, kinds: PictureKind[]): Promise<PictureFile> {
  const smaller = kinds.includes('compressed') ? await compress(path).catch(() => undefined) : undefined
  return smaller ?? { path, size: (await (await fetch(path)).blob()).size }
}
