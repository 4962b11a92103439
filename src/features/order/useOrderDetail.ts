import { computed, ref, shallowRef, watch } from 'vue'
import type { AppConfig } from '@/common/api/config'
import { type Load, useLoadState } from '@/common/loading/loadState'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { usePolling } from '@/common/loading/usePolling'
import { useSecondTry } from '@/common/loading/useSecondTry'
import { asFromHere } from '@/common/request'
import { rethrowBug } from '@/common/rethrowBug'
import { hideLoading, showLoading } from '@/common/showing/toast'
import { useCountdown } from '@/common/time/useCountdown'
import { useOrderMoney } from '@/features/payment/useOrderMoney'
import { onHide, onShow } from '@/shell/lifecycle'
import { useStore } from '@/store'

type Kind<Order> = {
  /** The order's key from `paymentOf`. */
  payment: string
  request: () => Promise<{ data?: Order | null }>
  isUnpaid: (order: Order) => boolean
  /** The order is paid, but its vouchers or tickets aren't ready yet. */
  isIssuing?: (order: Order) => boolean
  /** The moment at which the order closes unpaid; NaN if it isn't known. */
  closesAt: (order: Order, config: Partial<AppConfig>) => number
  /** At the end of the time, the page waits behind a mask until the back end has closed the order. */
  masksAtEnd?: boolean
}

/** The number of quick tries to load the order. The mask waits only for these. */
const QUICK_TRIES = 3

/**
 * An order that is paid at the cashier. It is loaded at each show, and loaded again while it can be paid and until its
 * payment is booked and its vouchers are issued.
 */
export function useOrderDetail<Order>({ payment, request, isUnpaid, isIssuing, closesAt, masksAtEnd }: Kind<Order>) {
  const store = useStore()
  const order = shallowRef<Order>()
  const { state, refusal, hasFailed, begin, end, endFailed } = useLoadState(() => order.value !== undefined)
  /** The order could still be paid when it was loaded. */
  const hasCountdown = ref(false)
  /** False until the configuration has come: a countdown of 0 doesn't yet mean that the time is up. */
  const isTimeKnown = ref(false)
  const maskedTries = ref(0)
  let deadline = NaN
  /** The number of the newest load, the only one that counts. An older one still ends, because buttons wait for it. */
  let newest = 0

  const unmask = () => void (maskedTries.value = 0)
  const isOpen = () => order.value !== undefined && isUnpaid(order.value)
  const isAwaited = () => order.value !== undefined && Boolean(isIssuing?.(order.value))
  const money = useOrderMoney()
  money.recall(payment)
  /** The money was taken but isn't booked yet, so the order can neither be paid nor cancelled. */
  const isConfirming = computed(() => isOpen() && money.isTaken.value)

  const polling = usePolling(
    async (ask) => {
      const { data } = await ask(request)
      if (maskedTries.value > 0) maskedTries.value--
      if (!data || isUnpaid(data) || (isAwaited() && isIssuing?.(data))) return true
      newest++
      order.value = data
      clock.stop()
      unmask()
      return isAwaited()
    },
    { interval: (asked) => (asked < QUICK_TRIES ? 1000 : 3000), onFailure: unmask },
  )

  const clock = useCountdown(
    () => deadline,
    () => {
      if (masksAtEnd && !isConfirming.value) maskedTries.value = QUICK_TRIES
      polling.start()
    },
  )

  function rest() {
    clock.stop()
    polling.stop()
    unmask()
  }

  /** Starts the countdown, and tells whether there is time left. */
  function count() {
    clock.start()
    hasCountdown.value = clock.left.value.totalSeconds > 0
    if (!hasCountdown.value) clock.stop()
    return hasCountdown.value
  }

  /** Shows the order at once. Only its countdown waits for the configuration. */
  async function show(loaded: Order, mine: number, getConfig: typeof store.getConfig) {
    order.value = loaded
    const config = isOpen() ? await getConfig().catch(() => null) : null
    if (mine !== newest) return
    unmask()
    deadline = isOpen() ? closesAt(loaded, config ?? {}) : NaN
    isTimeKnown.value = true
    if (count() || isAwaited() || (isOpen() && money.isAwaited.value)) polling.start()
  }

  async function load() {
    const mine = ++newest
    begin()
    const getConfig = asFromHere(store.getConfig)
    try {
      const { data } = await request()
      if (mine !== newest) return
      if (data) await show(data, mine, getConfig)
      else end()
    } catch (failure) {
      if (mine === newest) endFailed(failure)
      rethrowBug(failure)
    }
  }

  const tryAgain = useSecondTry(hasFailed, load)

  watch(
    () => maskedTries.value > 0,
    (isMasked) => (isMasked ? showLoading() : hideLoading()),
    { flush: 'sync' },
  )
  onShowOrChange(() => (state.value === 'waiting' ? load() : load().then(tryAgain)))
  onShow(() => {
    if (!isOpen() && !isAwaited()) return
    // The passenger may just have paid. That must show even if this load fails.
    if (isOpen()) count()
    polling.start({ isLater: true })
  })
  onHide(rest)

  const loading: Load = { state, refusal, retry: load }
  return {
    order,
    loading,
    isConfirming,
    isCharged: money.isCharged,
    hasCountdown,
    isTimeKnown,
    left: clock.left,
    load,
  }
}
