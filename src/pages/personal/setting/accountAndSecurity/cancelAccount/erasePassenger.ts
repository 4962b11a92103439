import { ownKey } from '@/common/token'
import { removeStorage } from '@/platform/storage'
import { useStore } from '@/store'
import { TILL_CLOSING, UNDER_WAY } from '@/store/belongings'
import { HISTORY_NAMES } from '@/store/histories'

/** Signs out for good. Histories are kept by phone number, and the number may go to somebody else. */
export function erasePassenger() {
  const store = useStore()
  // Before the sign-out, which takes away what they are found by.
  for (const objType of HISTORY_NAMES) store.clearHistory({ objType })
  for (const key of [...TILL_CLOSING, ...UNDER_WAY.map(ownKey)]) removeStorage(key)
  store.signOut()
}
