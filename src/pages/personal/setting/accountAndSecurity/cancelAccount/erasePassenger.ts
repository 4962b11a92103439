import { removeStorage } from '@/platform/storage'
import { useStore } from '@/store'
import { HISTORY_NAMES } from '@/store/histories'

/** The last ride's request, with its places and rider, and what the pages of a call hand to each other. */
const RIDE_KEYS = ['updateOrderReload', 'alsoCalledRide', 'pickupPointInfo', 'commitPointData']
/** Where the passenger last stood, and the name and number under which goods were fetched. */
const PERSONAL_KEYS = ['mapAddress', 'quvano_consignee_info']

/** Signs out for good. Histories are kept by phone number, and the number may go to somebody else. */
export function erasePassenger() {
  const store = useStore()
  // Before the sign-out, which takes away the number that they are found by.
  for (const objType of HISTORY_NAMES) store.clearHistory({ objType })
  for (const key of [...RIDE_KEYS, ...PERSONAL_KEYS]) removeStorage(key)
  store.signOut()
}
