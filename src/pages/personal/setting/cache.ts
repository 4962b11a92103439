import { getLocalFileByte, removeAllSavedFile } from '@/common/phone/savedFiles'
import { clearStorage, getStorage, storageKeys } from '@/platform/storage'
import { UNDER_WAY } from '@/store/belongings'

/**
 * The keys that clearing the cache leaves: the sign-in, the consent, the note that the guide was seen, and taxi orders
 * that may be on their way.
 */
const KEPT = ['token', 'userInfo', 'new_quva_agreement', 'quva_guide', 'doubtfulOrder', 'knownOrders']
/** Whether a key belongs to a payment or an order under way. Passengers clear the cache just when a payment hangs. */
const isUnderWay = (key: string) => UNDER_WAY.some((name) => key.startsWith(name))

const storageBytes = () => new Blob(storageKeys().map((key) => key + JSON.stringify(getStorage(key) ?? ''))).size

/** The size of the storage and the saved files. A browser may keep no files at all. */
export const cacheBytes = async () => storageBytes() + (await getLocalFileByte().catch(() => 0))

export async function clearCache(): Promise<void> {
  clearStorage([...KEPT, ...storageKeys().filter(isUnderWay)])
  await removeAllSavedFile()
}
