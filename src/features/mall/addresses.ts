import { lifeMaterialReceiveAddressList } from '@/common/api/mall'
import { asFromHere } from '@/common/request'

let changes: Promise<unknown> = Promise.resolve()

/** Wraps each call that changes the passenger's addresses. The call goes on if the passenger leaves the page. */
export function changeAddresses<Answer>(call: Promise<Answer>): Promise<Answer> {
  changes = Promise.allSettled([changes, call])
  return call
}

/**
 * Loads the addresses after any change that is on its way. Otherwise an order would show the old address and be sent to
 * the new one.
 */
export async function getAddressList() {
  const ask = asFromHere(lifeMaterialReceiveAddressList)
  await changes
  return (await ask()).data ?? []
}
