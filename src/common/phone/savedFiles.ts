import { onceAtATime } from '@/common/loading/onceAtATime'
import { type SavedFile, forgetFiles, removeSavedFile, saveFile, savedFile, savedFiles } from '@/platform/files'
import { isWeb } from '@/platform/host'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'

/** The path of each saved picture, by its group. */
type ImageCache = Record<string, Record<string, string>>

const CACHE_KEY = 'imgCache'
/** The bytes of all copies beyond which the older half is removed. Whole videos are among them. */
const MOST_BYTES = 100 * 1024 * 1024
const UNITS = ['B', 'KB', 'MB', 'GB', 'TB']

const readCache = () => getStorage<ImageCache>(CACHE_KEY) ?? {}

const bytesOf = (files: SavedFile[]) => files.reduce((sum, { size }) => sum + size, 0)
const removeFiles = (files: SavedFile[]) => Promise.allSettled(files.map(({ filePath }) => removeSavedFile(filePath)))

const makeRoom = onceAtATime(async () => {
  const files = await savedFiles()
  if (bytesOf(files) <= MOST_BYTES) return
  await removeFiles(files.slice(0, Math.ceil(files.length / 2)))
  // The notes mustn't grow for ever either. A picture whose copy or note is missing is saved again.
  const notes = Object.entries(readCache())
  setStorage(CACHE_KEY, Object.fromEntries(notes.slice(Math.ceil(notes.length / 2))))
})

async function keepPicture(url: string, group: string) {
  const path = await saveFile(url)
  const cache = readCache()
  setStorage(CACHE_KEY, { ...cache, [group]: { ...cache[group], [url]: path } })
  await makeRoom()
}

/**
 * The path of the picture's saved copy. The first time it gives the picture's own address, and saves a copy for the
 * next time. A browser keeps pictures by itself, and never looks at a copy of ours.
 */
export async function getAssetsCache(url: string, groupName: string, id: string | number): Promise<string> {
  if (isWeb) return url
  const group = `${groupName}_${id}`
  const noted = readCache()[group]?.[url]
  const saved = noted && (await savedFile(noted).catch(() => ''))
  if (saved) return saved
  keepPicture(url, group).catch(() => {})
  return url
}

export const getLocalFileByte = async (): Promise<number> => bytesOf(await savedFiles())

export async function removeAllSavedFile(): Promise<void> {
  removeStorage(CACHE_KEY)
  await removeFiles(await savedFiles().catch(() => []))
}

// Earlier versions of the app saved copies in browsers too.
if (isWeb) {
  removeStorage(CACHE_KEY)
  forgetFiles().catch(() => {})
}

export function filterByteSize(bytes?: number | null): string {
  if (!bytes) return ''
  const power = Math.min(Math.floor(Math.log2(bytes) / 10), UNITS.length - 1)
  return `${Number((bytes / 1024 ** power).toFixed(2))} ${UNITS[power]}`
}
