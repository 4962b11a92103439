import type { Id } from '@/common/api/call'
import { storedUser } from '@/common/token'
import type { PickUpData } from '@/features/mall/addressPages'
import { type Consignee, NOBODY } from '@/features/mall/consignee'
import { getStorage, setStorage } from '@/platform/storage'

const KEY = 'quvano_consignee_info'
const KILOMETRE = 1000

/** The last consignee. `customerId` is the account that has entered it; no other account on this phone gets it. */
type Stored = Consignee & { customerId?: Id }

export function storeConsignee({ userName, phone, phoneAreaCode }: Consignee) {
  setStorage(KEY, [{ userName, phone, phoneAreaCode, customerId: storedUser()?.id } satisfies Stored])
}

function storedConsignee(): Consignee | undefined {
  const stored = getStorage<Stored[]>(KEY)?.[0]
  return stored?.customerId && stored.customerId === storedUser()?.id ? stored : undefined
}

/** The data from the opener. The last consignee fills the empty fields. */
export function filledIn(given: Partial<PickUpData> = {}): PickUpData {
  const stored = storedConsignee()
  const { phone, phoneAreaCode } = given.phone || !stored ? given : stored
  return {
    id: given.id,
    userName: String(given.userName || stored?.userName || ''),
    phoneAreaCode: String(phoneAreaCode || NOBODY.phoneAreaCode),
    phone: String(phone || ''),
  }
}

/** "999m" or "1.2km". Empty if the phone's position isn't known. */
export function distanceOf(distance?: number | string | null): string {
  const metres = parseFloat(String(distance))
  if (Number.isNaN(metres)) return ''
  return metres < KILOMETRE ? `${Math.floor(metres)}m` : `${(metres / KILOMETRE).toFixed(1)}km`
}
