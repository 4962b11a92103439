import { isInstalled } from './host'

export type SavedFile = { filePath: string; size: number }

/**
 * The folder of saved files. A browser keeps them in its cache instead, under their own address. Paths are addresses
 * that pictures and `fetch` take.
 */
const FOLDER = 'saved'

async function phoneFiles() {
  const [{ Capacitor }, { Directory, Filesystem }] = await Promise.all([
    import('@capacitor/core'),
    import('@capacitor/filesystem'),
  ])
  return { Filesystem, temporary: Directory.Cache, lasting: Directory.Data, pathOf: Capacitor.convertFileSrc }
}

/** Milliseconds after which a download is given up. */
const PATIENCE = 60_000

const inFull = (address: string) => new URL(address, location.href).href
const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1)

async function fetchFile(url: string): Promise<Response> {
  const response = await fetch(url, { signal: AbortSignal.timeout(PATIENCE) })
  if (!response.ok) throw new Error(`The download has failed: ${response.status}`)
  return response
}

/** Fails unless the whole file has come. */
export async function downloadFile(url: string): Promise<string> {
  if (!isInstalled) {
    await (await fetchFile(url)).blob()
    return inFull(url)
  }
  const { Filesystem, temporary, pathOf } = await phoneFiles()
  const ending = /\.\w{2,4}$/.exec(new URL(inFull(url)).pathname)?.[0] ?? ''
  const path = `${Date.now()}${Math.random()}${ending}`
  const file = await Filesystem.downloadFile({
    url,
    path,
    directory: temporary,
    connectTimeout: PATIENCE,
    readTimeout: PATIENCE,
  })
  return pathOf(file.path!)
}

/** Downloads a file, keeps it until it is removed, and gives its lasting path. Fails unless the whole file has come. */
export async function saveFile(url: string): Promise<string> {
  if (!isInstalled) {
    await (await caches.open(FOLDER)).put(url, await fetchFile(url))
    return inFull(url)
  }
  const name = nameOf(await downloadFile(url))
  const { Filesystem, temporary, lasting, pathOf } = await phoneFiles()
  // The folder exists already when a second file is saved.
  await Filesystem.mkdir({ path: FOLDER, directory: lasting }).catch(() => {})
  const to = `${FOLDER}/${name}`
  await Filesystem.rename({ from: name, directory: temporary, to, toDirectory: lasting })
  return pathOf((await Filesystem.getUri({ path: to, directory: lasting })).uri)
}

/** The path of a saved file, which may change with an update of the app. Fails if the system has removed the file. */
export async function savedFile(path: string): Promise<string> {
  if (!isInstalled) {
    if (await (await caches.open(FOLDER)).match(path)) return path
    throw new Error('The saved file is gone')
  }
  const { Filesystem, lasting, pathOf } = await phoneFiles()
  return pathOf((await Filesystem.stat({ path: `${FOLDER}/${nameOf(path)}`, directory: lasting })).uri)
}

/** The saved files, the oldest first. */
export async function savedFiles(): Promise<SavedFile[]> {
  if (!isInstalled) {
    const cache = await caches.open(FOLDER)
    const files = (await cache.keys()).map(async (request) => ({
      filePath: request.url,
      size: (await (await cache.match(request))!.blob()).size,
    }))
    return Promise.all(files)
  }
  const { Filesystem, lasting, pathOf } = await phoneFiles()
  const { files } = await Filesystem.readdir({ path: FOLDER, directory: lasting }).catch(() => ({ files: [] }))
  return files.toSorted((a, b) => a.mtime - b.mtime).map(({ uri, size }) => ({ filePath: pathOf(uri), size }))
}

export async function removeSavedFile(path: string): Promise<void> {
  if (!isInstalled) return void (await (await caches.open(FOLDER)).delete(path))
  const { Filesystem, lasting } = await phoneFiles()
  await Filesystem.deleteFile({ path: `${FOLDER}/${nameOf(path)}`, directory: lasting })
}

/** Removes all saved files from a browser at once. */
export async function forgetFiles(): Promise<void> {
  await caches.delete(FOLDER)
}

/** The file's content as base64, the form in which a script hands it to a phone. */
export async function base64Of(path: string): Promise<string> {
  const blob = await (await fetchFile(path)).blob()
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve((reader.result as string).split(',')[1] ?? '')
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(blob)
  })
}
