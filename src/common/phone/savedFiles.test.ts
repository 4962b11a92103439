import { beforeEach, expect, it, vi } from 'vitest'
import { removeSavedFile, saveFile, savedFile, savedFiles } from '@/platform/files'
import { getAssetsCache, getLocalFileByte, removeAllSavedFile } from './savedFiles'

vi.mock('@/platform/files')

/** The phone's saved files by their paths. */
const files = new Map<string, number>()
const PICTURE = 'https://operator.mo/taxi.png'
const picture = async (id = 7) => {
  const path = await getAssetsCache(PICTURE, 'detail', id)
  // The file is saved after the answer has been given.
  await new Promise((resolve) => setTimeout(resolve))
  return path
}

beforeEach(() => {
  vi.resetAllMocks()
  files.clear()
  vi.mocked(savedFiles).mockImplementation(async () => [...files].map(([filePath, size]) => ({ filePath, size })))
  vi.mocked(savedFile).mockImplementation(async (path) => {
    if (!files.has(path)) throw new Error('no such file')
    return path
  })
  vi.mocked(saveFile).mockImplementation(async () => {
    const path = `saved/${files.size + 1}.png`
    files.set(path, 2048)
    return path
  })
  vi.mocked(removeSavedFile).mockImplementation(async (path) => {
    if (!files.delete(path)) throw new Error('no such file')
  })
})

it('a picture comes from the phone from the second time on, until the system removes it', async () => {
  expect(await picture()).toBe(PICTURE)
  expect(await picture()).toBe('saved/1.png')
  files.clear()
  expect(await picture()).toBe(PICTURE)
  expect(await picture()).toBe('saved/1.png')
  expect(saveFile).toHaveBeenCalledTimes(2)
})

it('a picture that cannot be saved keeps its own address', async () => {
  vi.mocked(saveFile).mockRejectedValue(new Error('offline'))
  expect(await picture()).toBe(PICTURE)
})

it('the older half of the copies goes when they fill the phone', async () => {
  const megabyte = 1024 * 1024
  let count = 0
  vi.mocked(saveFile).mockImplementation(async () => {
    const path = `saved/${++count}.mp4`
    files.set(path, 30 * megabyte)
    return path
  })
  for (let id = 1; id <= 4; id++) await picture(id)
  expect([...files.keys()]).toEqual(['saved/3.mp4', 'saved/4.mp4'])
  expect([await picture(4), await picture(1)]).toEqual(['saved/4.mp4', PICTURE])
})

it('clearing removes all files, also when one resists', async () => {
  files.set('a', 1000).set('b', 24)
  expect(await getLocalFileByte()).toBe(1024)
  vi.mocked(removeSavedFile).mockRejectedValueOnce(new Error('in use'))
  await removeAllSavedFile()
  expect([...files.keys()]).toEqual(['a'])
})

it('a released web app saves no copies, and removes those of earlier versions', async () => {
  vi.stubEnv('MODE', 'web')
  vi.resetModules()
  const { forgetFiles, saveFile } = await import('@/platform/files')
  vi.mocked(forgetFiles).mockResolvedValue()
  const web = await import('./savedFiles')
  expect(await web.getAssetsCache(PICTURE, 'detail', 7)).toBe(PICTURE)
  expect(forgetFiles).toHaveBeenCalledOnce()
  expect(saveFile).not.toHaveBeenCalled()
  vi.unstubAllEnvs()
})
