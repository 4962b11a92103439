import { computed, watch } from 'vue'
import { type Ask, usePolling } from '@/common/use/usePolling'
import { usePage } from '@/shell/lifecycle'
import { useLaunched } from './useLaunched'

type Owed = {
  /** Its `paymentOf`; nothing until that is known. */
  payment: () => string | undefined
  isUnpaid: () => boolean
  /** Loads the order anew. */
  load: (ask: Ask) => unknown
}

/**
 * For a page that offers to pay an order or to cancel it. Once a payment was launched, the order is asked for until it
 * is paid; and while the money is taken but not booked, `isConfirming` says that there is nothing to offer.
 */
export function useOwedOrder({ payment, isUnpaid, load }: Owed) {
  const page = usePage()
  const { isLaunched, isTaken, isCharged, recall } = useLaunched()
  const isAwaited = computed(() => isLaunched.value && isUnpaid())
  const poll = usePolling(
    async (ask) => {
      await load(ask)
      return isAwaited.value
    },
    { interval: 3000 },
  )

  watch(payment, (name) => name && recall(name), { immediate: true })
  watch(
    () => isAwaited.value && page.visible.value,
    (isOn) => isOn && poll.start({ isLater: true }),
    { immediate: true },
  )

  return { isConfirming: computed(() => isTaken.value && isUnpaid()), isCharged }
}
