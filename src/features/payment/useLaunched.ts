import { computed, ref, shallowRef, watch } from 'vue'
import type { Id, Value } from '@/common/api/call'
import { ownKey } from '@/common/token'
import { onAppShow } from '@/platform/app'
import { getStorage, readAnew, setStorage } from '@/platform/storage'
import type { Outcome } from './launch'
import { AWAITED_FOR, type Launches, launchesAfter, launchesUnpaid, moneyOf } from './launches'

type Note = Launches & {
  payment: string
  at: number
  /** The passenger has seen how it ended. Whatever is heard of it later is news. */
  isEndSeen?: boolean
}

/** Money that was taken for an order which has closed is asked for days later. */
const KEPT_FOR = 7 * 24 * 3_600_000

function notesAt(place: string) {
  readAnew(place)
  return (getStorage<Note[]>(place) ?? []).filter(({ at }) => Date.now() - at < KEPT_FOR)
}

const noteOf = (payment: string, place: string) => notesAt(place).find((note) => note.payment === payment)
const placeNow = () => ownKey('launchedPayments')

/** Whether an order that isn't known as paid may have been paid, as far as is told at this moment. Takes a `paymentOf`. */
export function mayBePaid(payment: string): boolean {
  const { isTaken, isUntold } = moneyOf(noteOf(payment, placeNow()) ?? {}, Date.now())
  return isTaken || isUntold
}

/** Whether an order may have been paid, and the passenger hasn't seen yet how that ended. Takes a `paymentOf`. */
export const isEndOwed = (payment: string): boolean => mayBePaid(payment) && !noteOf(payment, placeNow())?.isEndSeen

/** Grows with each note, so that all pages of an order hear of it. */
const written = ref(0)

function write(note: Note, place: string) {
  const others = notesAt(place).filter(({ payment }) => payment !== note.payment)
  setStorage(place, [...others, note])
  written.value++
}

/** The passenger says that an order isn't paid, whatever was launched for it. Takes a `paymentOf`. */
export function noteUnpaid(payment: string): void {
  const [place, note] = [placeNow(), noteOf(payment, placeNow())]
  if (note) write({ ...note, ...launchesUnpaid(note) }, place)
}

// Another tab of the browser may have noted one, and a sleeping tab hears of that only at its next show.
addEventListener('storage', () => written.value++)
onAppShow(() => written.value++)

/** What tells a payment from every other, by the cashier's kind of order. The mall's orders of one batch are paid together. */
export const paymentOf = (orderType: string, orderId: Id, batchId?: Id) =>
  batchId ? `${orderType} batch ${batchId}` : `${orderType} ${orderId}`

/**
 * What was launched for an order, and what is known of its money. It outlasts the page: a phone may end the app while the
 * bank's is in front, and a passenger may leave, sign out and come back before the payment is booked.
 */
export function useLaunched() {
  const note = shallowRef<Note>()
  const recalledAt = ref(0)
  const payment = ref('')
  let place = ''

  function read() {
    note.value = noteOf(payment.value, place)
  }

  /** Takes a `paymentOf`. */
  function recall(name: string) {
    // An open page goes on as it began, however long it stands.
    if (name !== payment.value) recalledAt.value = Date.now()
    payment.value = name
    place = placeNow()
    read()
  }

  /** Notes that a bank or wallet is opened, and hands back how to note what came of it. */
  function begin(amount?: Value) {
    const [launch, here, mine] = [{ at: Date.now(), amount }, place, payment.value]
    function tell(news: 'opening' | Outcome) {
      const known = launchesAfter(noteOf(mine, here) ?? {}, launch, news)
      write({ ...known, payment: mine, at: Date.now() }, here)
    }
    tell('opening')
    return tell
  }

  /** The page shows how the order has ended: from now on the same may be ordered anew. */
  function noteEnd() {
    if (note.value && !note.value.isEndSeen) write({ ...note.value, isEndSeen: true }, place)
  }

  watch(written, read, { flush: 'sync' })

  const money = computed(() => moneyOf(note.value ?? {}, recalledAt.value))
  const isRecent = computed(() => note.value !== undefined && recalledAt.value - note.value.at < AWAITED_FOR)
  return {
    payment,
    /** A payment may come at any time, so the order is asked for: at least as long as the passenger is told to wait. */
    isLaunched: computed(() => isRecent.value || money.value.isUntold),
    isCharged: computed(() => money.value.isCharged),
    isTaken: computed(() => money.value.isTaken),
    isUntold: computed(() => money.value.isUntold),
    mayHavePaid: computed(() => money.value.mayHavePaid),
    amount: computed(() => money.value.amount),
    recall,
    begin,
    noteEnd,
  }
}
