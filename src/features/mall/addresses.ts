import { lifeMaterialReceiveAddressList } from '@/common/api/mall'
import { asFromHere } from '@/common/request'
import { changesOf } from '@/common/sending/changesOf'

const changes = changesOf()

/** Wraps each call that changes the passenger's addresses. */
export const changeAddresses = changes.note

/**
 * Loads the addresses after any change that is on its way. Otherwise an order would show the old address and be sent to
 * the new one.
 */
export async function getAddressList() {
  const ask = asFromHere(lifeMaterialReceiveAddressList)
  await changes.ended()
  return (await ask()).data ?? []
}
