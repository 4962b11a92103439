import { type TransportFailure, isUnanswered } from '@/common/request'
import { ownKey, storedToken } from '@/common/token'
import { t } from '@/locale'
import { networkType } from '@/platform/network'
import { getStorage, readAnew, setStorage } from '@/platform/storage'
import { showDialog } from '@/shell/dialog'
import { onLoad, usePage } from '@/shell/lifecycle'
import { hideToast } from '@/shell/toast'
import { orderLock } from './orderLock'
import { type OrdersOf, openOrderTab } from './orderTab'
import { type Ways, useWayOn } from './useWayOn'

/** A note of an order that was sent, while nobody knows whether it exists. */
type Note = { at: number; isTold?: boolean }

/** The failure for an answer that names no order. It is treated like a lost answer. */
export const NO_ORDER: TransportFailure = { errMsg: 'request:fail no order' }

/** Sends an order and gives its id or record, or nothing if the answer has none. */
type Submit<Order> = () => Promise<Order | null | undefined>

/** Milliseconds after which the passenger has found the order, or knows that there is none. */
const KEPT_FOR = 30 * 60_000

/** The note of a business's last order. It stays under its passenger's key when somebody else signs in. */
function noteOf(business: string) {
  const place = ownKey('ordersOut')
  const notes = () => {
    // Another tab of the browser may have written a note.
    readAnew(place)
    return getStorage<Record<string, Note>>(place) ?? {}
  }
  return {
    read() {
      const note = notes()[business]
      return note && Date.now() - note.at < KEPT_FOR ? note : undefined
    },
    write: (note?: Note) => setStorage(place, { ...notes(), [business]: note }),
  }
}

/**
 * The orders of a business. Call it once, at the top of a module. Orders are placed one at a time and noted before they
 * are sent. So a passenger who has reloaded the app is told that an order may exist, before another one is sent.
 *
 *     const dealOrders = ordersOf('deal', { type: 'purchase', businessCode: 'LIFE' })
 *
 *     const { place, wayOn } = dealOrders.usePlacing()
 *     const id = await place(async () => (await submitPurchaseOrder(order)).data?.id)
 *     if (id) await wayOn({ here: () => openCashier(cashier, orders, detail), away: () => navigateTo(detail) })
 *
 * Without `orders` no list of the app shows them: they must close by themselves when nobody pays.
 */
export function ordersOf(business: string, orders?: OrdersOf) {
  const lock = orderLock()
  /** The time at which the last answered order was sent. Its page may still have to open the order. */
  let answered = 0

  /** Tells the passenger, once for each order, that it may exist. Then they may order again. */
  async function tellDoubt() {
    const note = noteOf(business)
    hideToast()
    const { confirm, cancel } = await showDialog({
      content: t(orders ? 'ordering.mayBePlaced' : 'ordering.mayBeUnpaid'),
      confirmText: t(orders ? 'ordering.viewOrders' : 'travel.confirmCar_confirmCar.modalBtn'),
      cancelText: t('shell.close'),
      showCancel: orders !== undefined,
    })
    if (!confirm && !cancel) return
    const told = note.read()
    if (told) note.write({ ...told, isTold: true })
    if (confirm && orders) await openOrderTab(orders)
  }

  /** Whether the note was left by an earlier run of the app, or by another tab. */
  function isLeft() {
    const note = noteOf(business).read()
    return !lock.isOut() && note !== undefined && !note.isTold && note.at !== answered
  }

  async function submitNoted<Order>(submit: Submit<Order>): Promise<Order> {
    const note = noteOf(business)
    const isOffline = (await networkType()) === 'none'
    const [earlier, sender] = [note.read(), storedToken()]
    const at = Date.now()
    if (!isOffline) note.write({ at })
    try {
      const order = await submit()
      if (!order) throw NO_ORDER
      answered = at
      return order
    } catch (failure) {
      if (!isUnanswered(failure)) note.write(earlier)
      // A passenger who has signed out is told at the next sign-in. Another passenger is never told.
      else if (!isOffline && storedToken() === sender) void tellDoubt()
      throw failure
    }
  }

  /** Call it in the setup of the page that orders. */
  function usePlacing() {
    const [page, lead] = [usePage(), useWayOn(lock.isOut)]

    /**
     * Places an order. Gives nothing if another order is out or may exist, which the passenger is told, and after a
     * sign-out. A passenger who has closed the page while it still made its checks orders nothing.
     */
    async function place<Order>(submit: Submit<Order>): Promise<Order | undefined> {
      if (page.isClosed) return
      if (isLeft()) return void tellDoubt()
      return lock.send(() => submitNoted(submit))
    }

    /** Opens a placed order, or offers it to a passenger who has closed the page. */
    const wayOn = (ways: Omit<Ways, 'onLed'>) => lead({ ...ways, onLed: () => noteOf(business).write() })

    onLoad(() => isLeft() && void tellDoubt())
    return { place, wayOn }
  }

  return {
    usePlacing,
    /** Whether an order may exist. Goods that seem to be gone may have been ordered by it. */
    mayExist: () => noteOf(business).read() !== undefined,
  }
}
