import { computed, ref, shallowRef, watch } from 'vue'
import type { Id, Value } from '@/common/api/call'
import { ownKey } from '@/common/token'
import { onAppShow } from '@/platform/app'
import { getStorage, readAnew, setStorage, type StoredKey } from '@/platform/storage'
import { AWAITED_FOR, type Openings, openingsAfter, openingsUnpaid, moneyOf } from './orderMoney'
import type { Outcome } from './waysToPay'

type Note = Openings & {
  payment: string
  at: number
  /** The passenger has seen how the order ended. */
  isEndSeen?: boolean
  /** The passenger has seen that the order is paid. */
  isPaidSeen?: boolean
}

/**
 * Milliseconds for which the notes are kept. A passenger may ask days later for money that was taken for an order which
 * has closed.
 */
const KEPT_FOR = 7 * 24 * 3_600_000

function notesAt(place: StoredKey) {
  readAnew(place)
  return (getStorage<Note[]>(place) ?? []).filter(({ at }) => Date.now() - at < KEPT_FOR)
}

const noteOf = (payment: string, place: StoredKey) => notesAt(place).find((note) => note.payment === payment)
const placeNow = () => ownKey('launchedPayments')

/** Whether an order that doesn't count as paid may have been paid all the same. Takes a key from `paymentOf`. */
export function mayBePaid(payment: string): boolean {
  const { isTaken, isUntold } = moneyOf(noteOf(payment, placeNow()) ?? {}, Date.now())
  return isTaken || isUntold
}

/** Whether an order may have been paid and the passenger hasn't seen yet how it ended. Takes a key from `paymentOf`. */
export const isEndOwed = (payment: string): boolean => mayBePaid(payment) && !noteOf(payment, placeNow())?.isEndSeen

/** Grows with each note, so that all pages of an order are updated. */
const written = ref(0)

function write(note: Note, place: StoredKey) {
  const others = notesAt(place).filter(({ payment }) => payment !== note.payment)
  setStorage(place, [...others, note])
  written.value++
}

/** Notes that nothing was paid for an order, as the passenger says. Takes a key from `paymentOf`. */
export function noteUnpaid(payment: string): void {
  const [place, note] = [placeNow(), noteOf(payment, placeNow())]
  if (note) write({ ...note, ...openingsUnpaid(note) }, place)
}

// Another browser tab may have written a note. A sleeping tab learns of that at its next show.
addEventListener('storage', () => written.value++)
onAppShow(() => written.value++)

/** The key of a payment, by the cashier's kind of order. The mall's orders of one batch share a payment. */
export const paymentOf = (orderType: string, orderId: Id, batchId?: Id) =>
  batchId ? `${orderType} batch ${batchId}` : `${orderType} ${orderId}`

/**
 * The banks that were opened for an order, and what is known of the money. The notes outlast the page: a phone may end the
 * app while the bank's app is in front, and a passenger may leave, sign out and come back before the payment is booked.
 */
export function useOrderMoney() {
  const note = shallowRef<Note>()
  const recalledAt = ref(0)
  const payment = ref('')
  let place = placeNow()

  function read() {
    note.value = noteOf(payment.value, place)
  }

  /** Reads the notes of an order. Takes a key from `paymentOf`. */
  function recall(name: string) {
    // An open page keeps the time at which it began, however long it stays open.
    if (name !== payment.value) recalledAt.value = Date.now()
    payment.value = name
    place = placeNow()
    read()
  }

  /** Notes that a bank or wallet is opened. Returns the function that notes the result. */
  function begin(amount?: Value) {
    const [opening, here, mine] = [{ at: Date.now(), amount }, place, payment.value]
    function tell(news: 'opening' | Outcome) {
      const known = openingsAfter(noteOf(mine, here) ?? {}, opening, news)
      write({ ...known, payment: mine, at: Date.now() }, here)
    }
    tell('opening')
    return tell
  }

  /**
   * Notes that the page shows how the order has ended. From now on the same can be ordered again. If the order is paid,
   * the last opening counts as the one that took the money, since a bank's web page tells nothing.
   */
  function noteEnd({ isPaid = false } = {}) {
    if (!note.value || note.value.isEndSeen) return
    const opening = isPaid ? note.value.untold?.at(-1) : undefined
    write({ ...note.value, ...(opening && { taken: opening, untold: [] }), isEndSeen: true, isPaidSeen: isPaid }, place)
  }

  watch(written, read, { flush: 'sync' })

  const money = computed(() => moneyOf(note.value ?? {}, recalledAt.value))
  const isRecent = computed(() => note.value !== undefined && recalledAt.value - note.value.at < AWAITED_FOR)
  return {
    payment,
    /**
     * A payment may still come, so the order is loaded again and again, at least as long as the passenger is told to
     * wait.
     */
    isAwaited: computed(() => isRecent.value || money.value.isUntold),
    isCharged: computed(() => money.value.isCharged),
    isTaken: computed(() => money.value.isTaken),
    isUntold: computed(() => money.value.isUntold),
    mayHavePaid: computed(() => money.value.mayHavePaid),
    amount: computed(() => money.value.amount),
    isPaidSeen: computed(() => Boolean(note.value?.isPaidSeen)),
    recall,
    begin,
    noteEnd,
  }
}
