import { computed, ref, shallowRef, watch } from 'vue'
import type { Id, Value } from '@/common/api/call'
import { ownKey } from '@/common/token'
import { onAppShow } from '@/platform/app'
import { getStorage, readAnew, setStorage } from '@/platform/storage'

/** `amount`: with which it began. `isTaken`: the wallet or the bank's app has told that it took the money. */
type Launched = { amount?: Value; isTaken?: boolean }
type Note = Launched & { payment: string; at: number }

/** What isn't booked by then never will be, and must not bar its order for good. */
const KEPT_FOR = 30 * 60_000

function notesAt(place: string) {
  readAnew(place)
  return (getStorage<Note[]>(place) ?? []).filter(({ at }) => Date.now() - at < KEPT_FOR)
}

/** Grows with each note, so that all pages of an order hear of it. */
const written = ref(0)

// Another tab of the browser may have noted one, and a sleeping tab hears of that only at its next show.
addEventListener('storage', () => written.value++)
onAppShow(() => written.value++)

/** What tells a payment from every other, by the cashier's kind of order. The mall's orders of one batch are paid together. */
export const paymentOf = (orderType: string, orderId: Id, batchId?: Id) =>
  batchId ? `${orderType} batch ${batchId}` : `${orderType} ${orderId}`

/**
 * The last payment that was launched for an order. It outlasts the page: a phone may end the app while the bank's is in
 * front, and a passenger may leave, sign out and come back before the payment is booked.
 */
export function useLaunched() {
  const last = shallowRef<Launched>()
  let payment = ''
  let place = ''

  function read() {
    last.value = notesAt(place).find((note) => note.payment === payment) ?? last.value
  }

  /** Takes a `paymentOf`. */
  function recall(name: string) {
    payment = name
    place = ownKey('launchedPayments')
    read()
  }

  function note(launched: Launched) {
    const others = notesAt(place).filter((other) => other.payment !== payment)
    setStorage(place, [...others, { ...launched, payment, at: Date.now() }])
    written.value++
  }

  watch(written, read, { flush: 'sync' })

  return {
    /** A payment was launched, and so may come at any time. */
    isLaunched: computed(() => last.value !== undefined),
    isTaken: computed(() => last.value?.isTaken === true),
    amount: computed(() => last.value?.amount),
    recall,
    note,
  }
}
