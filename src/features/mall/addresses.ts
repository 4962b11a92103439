import { lifeMaterialReceiveAddressList } from '@/common/api/mall'
import { asFromHere } from '@/common/request'

let changes: Promise<unknown> = Promise.resolve()

/** For each call that changes the passenger's addresses. It outlasts its page when the passenger doesn't wait. */
export function changeAddresses<Answer>(call: Promise<Answer>): Promise<Answer> {
  changes = Promise.allSettled([changes, call])
  return call
}

/** Asks only when no change is on its way, or an order would show the old address and go to the new one. */
export async function getAddressList() {
  const ask = asFromHere(lifeMaterialReceiveAddressList)
  await changes
  return (await ask()).data ?? []
}
