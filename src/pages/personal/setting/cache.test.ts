import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { useOrderMoney } from '@/features/payment/useOrderMoney'
import { removeSavedFile, savedFiles } from '@/platform/files'
import { getStorage, setStorage, storageKeys } from '@/platform/storage'
import { useStore } from '@/store'
import { cacheBytes, clearCache } from './cache'

vi.mock('@/platform/files')

it('adds the storage and the files in bytes', async () => {
  vi.mocked(savedFiles).mockResolvedValue([])
  expect(await cacheBytes()).toBe(0)
  setStorage('mapAddress', '澳門')
  vi.mocked(savedFiles).mockResolvedValue([{ filePath: 'advert.png', size: 2000 }])
  expect(await cacheBytes()).toBe(2018)
})

it('never lets go of the sign-in, not even while a file resists', async () => {
  const kept = ['token', 'userInfo', 'new_quva_agreement', 'quva_guide'] as const
  for (const key of [...kept, 'quvs_font_scale', 'flightHistory_66881234'] as const) setStorage(key, key)
  let tokenMeanwhile: unknown
  vi.mocked(savedFiles).mockResolvedValue([{ filePath: 'advert.png', size: 2000 }])
  vi.mocked(removeSavedFile).mockImplementation(async () => {
    tokenMeanwhile = getStorage('token')
    throw new Error('The file is in use.')
  })
  await clearCache()
  expect([tokenMeanwhile, storageKeys()]).toEqual(['token', kept])
})

it('leaves the notes of payments, which wait for their own passenger also over a sign-out', async () => {
  setActivePinia(createPinia())
  vi.mocked(savedFiles).mockResolvedValue([])
  const signIn = (id: number) => setStorage('userInfo', { id })
  function recalled() {
    const money = useOrderMoney()
    money.recall('SHOP 7')
    return money
  }

  signIn(1)
  recalled().begin(50)
  await clearCache()
  expect(recalled().amount.value).toBe(50)
  useStore().signOut()
  signIn(2)
  expect(recalled().isAwaited.value).toBe(false)
  signIn(1)
  expect(recalled().isAwaited.value).toBe(true)
})
