import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { setStorage } from '@/platform/storage'
import { type UserInfo, useStore } from '@/store'
import { keepProfile } from './profile'

it("takes the histories along to a new number, and leaves none to the old one's next owner", () => {
  setActivePinia(createPinia())
  const store = useStore()
  setStorage('userInfo', { id: 1, phone: '66881234' })
  store.updateHistory({ history: 'NX8', objType: 'flightHistory', operType: 0 })

  keepProfile({ id: 1, phone: '66885678' } as UserInfo)
  expect(store.getHistory('flightHistory')).toEqual(['NX8'])

  setStorage('userInfo', { id: 2, phone: '66881234' })
  expect(store.getHistory('flightHistory')).toEqual([])
})
