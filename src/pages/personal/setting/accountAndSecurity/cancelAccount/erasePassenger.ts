import { ownKey } from '@/common/token'
import { removeStorage } from '@/platform/storage'
import { useStore } from '@/store'
import { TILL_CLOSING, UNDER_WAY } from '@/store/belongings'
import { HISTORY_NAMES } from '@/store/histories'

/** Signs out for good and removes the histories. They are stored by phone number, which may go to somebody else. */
export function erasePassenger() {
  const store = useStore()
  // The histories go first, since after the sign-out their keys are no longer known.
  for (const objType of HISTORY_NAMES) store.clearHistory({ objType })
  for (const key of [...TILL_CLOSING, ...UNDER_WAY.map(ownKey)]) removeStorage(key)
  store.signOut()
}
