import { computed, shallowRef } from 'vue'
import type { Value } from '@/common/api/call'
import { ownKey } from '@/common/token'
import { getStorage, setStorage } from '@/platform/storage'

/** `amount`: with which it began. `isTaken`: the wallet has told that it took the money. */
type Launched = { amount?: Value; isTaken?: boolean }
type Note = Launched & { order: string; at: number }

/** What isn't booked by then never will be, and must not bar its order for good. */
const KEPT_FOR = 30 * 60_000

const notesAt = (place: string) => (getStorage<Note[]>(place) ?? []).filter(({ at }) => Date.now() - at < KEPT_FOR)

/**
 * The last payment that was launched for an order. It outlasts the page: a phone may end the app while the bank's is in
 * front, and a passenger may leave, sign out and come back before the payment is booked.
 */
export function useLaunched() {
  const last = shallowRef<Launched>()
  let order = ''
  let place = ''

  /** The key tells the order from every other. */
  function recall(key: string) {
    order = key
    place = ownKey('launchedPayments')
    last.value ??= notesAt(place).find((note) => note.order === order)
  }

  function note(launched: Launched) {
    last.value = launched
    setStorage(place, [
      ...notesAt(place).filter((other) => other.order !== order),
      { ...launched, order, at: Date.now() },
    ])
  }

  return {
    /** A payment was launched, and so may come at any time. */
    isPayed: computed(() => last.value !== undefined),
    isTaken: computed(() => last.value?.isTaken === true),
    amount: computed(() => last.value?.amount),
    recall,
    note,
  }
}
