import { expect, it, vi } from 'vitest'
import { removeSavedFile, savedFiles } from '@/platform/files'
import { getStorage, setStorage, storageKeys } from '@/platform/storage'
import { cacheBytes, clearCache } from './cache'

vi.mock('@/platform/files')

it('adds the storage and the files in bytes', async () => {
  vi.mocked(savedFiles).mockResolvedValue([])
  expect(await cacheBytes()).toBe(0)
  setStorage('city', '澳門')
  vi.mocked(savedFiles).mockResolvedValue([{ filePath: 'advert.png', size: 2000 }])
  expect(await cacheBytes()).toBe(2012)
})

it('never lets go of the sign-in, not even while a file resists', async () => {
  const kept = ['token', 'userInfo', 'new_quva_agreement', 'quva_guide']
  for (const key of [...kept, 'quvs_font_scale', 'flightHistory_66881234']) setStorage(key, key)
  let tokenMeanwhile: unknown
  vi.mocked(savedFiles).mockResolvedValue([{ filePath: 'advert.png', size: 2000 }])
  vi.mocked(removeSavedFile).mockImplementation(async () => {
    tokenMeanwhile = getStorage('token')
    throw new Error('The file is in use.')
  })
  await clearCache()
  expect([tokenMeanwhile, storageKeys()]).toEqual(['token', kept])
})
