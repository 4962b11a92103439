import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { ownKey } from '@/common/token'
import { storeConsignee } from '@/pagesMall/pages/address/store/pickUp'
import { setStorage, storageKeys } from '@/platform/storage'
import { useStore } from '@/store'
import { UNDER_WAY } from '@/store/belongings'
import { HISTORY_NAMES } from '@/store/histories'
import { erasePassenger } from './erasePassenger'

it("leaves nothing to the number's next owner, and other passengers' histories alone", () => {
  setActivePinia(createPinia())
  setStorage('token', 'T1')
  setStorage('userInfo', { id: 1, phone: '66881234' })
  setStorage('updateOrderReload', { passengerPhone: '66880003' })
  setStorage('mapAddress', '{}')
  for (const name of UNDER_WAY) setStorage(ownKey(name), 'mine')
  storeConsignee({ userName: '陳大文', phone: '66881234', phoneAreaCode: '00853' })
  setStorage('flightHistory_66880002', '["NX8"]')
  const store = useStore()
  for (const objType of HISTORY_NAMES) store.updateHistory({ history: 'mine', objType, operType: 0 })

  erasePassenger()

  expect(store.isLogin).toBe(false)
  expect(storageKeys()).toEqual(['flightHistory_66880002'])
  setStorage('userInfo', { phone: '66881234' })
  expect(HISTORY_NAMES.flatMap((name) => store.getHistory(name))).toEqual([])
})
