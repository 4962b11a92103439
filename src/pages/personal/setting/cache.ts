import { getLocalFileByte, removeAllSavedFile } from '@/common/util/savedFiles'
import { clearStorage, getStorage, storageKeys } from '@/platform/storage'
import { UNDER_WAY } from '@/store/belongings'

/** The sign-in, the consent, that the guide was seen, and whether a taxi may be on its way. */
const KEPT = ['token', 'userInfo', 'new_quva_agreement', 'quva_guide', 'doubtfulOrder', 'knownOrders']
/** People clear the cache just when a payment hangs. */
const isUnderWay = (key: string) => UNDER_WAY.some((name) => key.startsWith(name))

const storageBytes = () => new Blob(storageKeys().map((key) => key + JSON.stringify(getStorage(key) ?? ''))).size

/** The storage and the saved files. A browser may keep no files at all. */
export const cacheBytes = async () => storageBytes() + (await getLocalFileByte().catch(() => 0))

export async function clearCache(): Promise<void> {
  clearStorage([...KEPT, ...storageKeys().filter(isUnderWay)])
  await removeAllSavedFile()
}
