import { computed, watch } from 'vue'
import { type Ask, usePolling } from '@/common/loading/usePolling'
import { usePage } from '@/shell/lifecycle'
import { useOrderMoney } from './useOrderMoney'

type Unpaid = {
  /** The order's key from `paymentOf`; undefined until it is known. */
  payment: () => string | undefined
  isUnpaid: () => boolean
  /** Loads the order anew. */
  load: (ask: Ask) => unknown
}

/**
 * For a page that offers to pay or cancel an order. After a payment was opened, the order is loaded again and again
 * until it is paid. While the money was taken but isn't booked, `isConfirming` is true and the page should offer
 * neither.
 */
export function useUnpaidOrder({ payment, isUnpaid, load }: Unpaid) {
  const page = usePage()
  const money = useOrderMoney()
  const isAwaited = computed(() => money.isAwaited.value && isUnpaid())
  const poll = usePolling(
    async (ask) => {
      await load(ask)
      return isAwaited.value
    },
    { interval: 3000 },
  )

  watch(payment, (name) => name && money.recall(name), { immediate: true })
  watch(
    () => isAwaited.value && page.visible.value,
    (isOn) => isOn && poll.start({ isLater: true }),
    { immediate: true },
  )

  const isConfirming = computed(() => money.isTaken.value && isUnpaid())
  return { isConfirming, isCharged: money.isCharged, isPaidSeen: money.isPaidSeen }
}
