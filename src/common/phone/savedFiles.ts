import { downloadFile, removeSavedFile, saveFile, savedFiles } from '@/platform/files'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'

/** The path of each saved picture, by its group. */
type ImageCache = Record<string, Record<string, string>>

const CACHE_KEY = 'imgCache'
const UNITS = ['B', 'KB', 'MB', 'GB', 'TB']

const readCache = () => getStorage<ImageCache>(CACHE_KEY) ?? {}

async function keepPicture(url: string, group: string) {
  const path = await saveFile(await downloadFile(url))
  const cache = readCache()
  setStorage(CACHE_KEY, { ...cache, [group]: { ...cache[group], [url]: path } })
}

/**
 * The path of the picture's saved copy. The first time it gives the picture's own address, and saves a copy for the
 * next time.
 */
export async function getAssetsCache(url: string, groupName: string, id: string | number): Promise<string> {
  const group = `${groupName}_${id}`
  const saved = readCache()[group]?.[url]
  const files = await savedFiles().catch(() => [])
  if (saved && files.some(({ filePath }) => filePath === saved)) return saved
  keepPicture(url, group).catch(() => {})
  return url
}

export async function getLocalFileByte(): Promise<number> {
  const files = await savedFiles()
  return files.reduce((sum, { size }) => sum + size, 0)
}

export async function removeAllSavedFile(): Promise<void> {
  removeStorage(CACHE_KEY)
  const files = await savedFiles().catch(() => [])
  await Promise.allSettled(files.map(({ filePath }) => removeSavedFile(filePath)))
}

export function filterByteSize(bytes?: number | null): string {
  if (!bytes) return ''
  const power = Math.min(Math.floor(Math.log2(bytes) / 10), UNITS.length - 1)
  return `${Number((bytes / 1024 ** power).toFixed(2))} ${UNITS[power]}`
}
