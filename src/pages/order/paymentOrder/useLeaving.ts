import { ref, watch } from 'vue'
import { factsOf } from '@/common/const/order'
import { getBaseUrl } from '@/common/env'
import { goWebview } from '@/common/opening/openPages'
import { useOnward } from '@/common/sending/useOnward'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { useDelay } from '@/common/time/useDelay'
import { openOrder, thenOpen } from '@/features/placing/orderTab'
import { onBackPress, usePage } from '@/shell/lifecycle'
import { navigateBack, pages } from '@/shell/navigation'
import { useStore } from '@/store'
import type { Cashier } from './useCashier'
import { wayOutOf } from './wayOut'

/** The number of pages to go back after an order has failed, past all its forms. */
const TO_THE_BEGINNING = 4

/** All ways in which the passenger can leave the cashier. None of this runs when the app itself closes it. */
export function useLeaving({ query, checkout, isLoaded, notice, isTimedOut, paySuccess }: Cashier) {
  const page = usePage()
  const store = useStore()
  const delay = useDelay()
  const { isHere } = useOnward()
  const { isAwaited, mayHavePaid } = checkout.money
  const isAsking = ref(false)

  function wayOut(steps: number) {
    const stack = pages()
      .slice(0, -steps)
      .map(({ path }) => path)
    return wayOutOf(query, { stack, isLoaded: isLoaded.value, paySuccess: paySuccess.value })
  }

  function goExit(steps = 1) {
    if (!isHere()) return
    const way = wayOut(steps)
    if (way.to === 'back') {
      void navigateBack(steps)
      if (way.memberPage) void thenOpen(300, () => goWebview(getBaseUrl('member_url') + way.memberPage!, true))
      return
    }
    openOrder(way.request, way.detail)
  }

  /** The arrow at the top. */
  const { send: goBack } = useSending(async () => {
    if (checkout.isRefused.value) return goExit()
    if (!isTimedOut.value) return (isAsking.value = true)
    // A passenger who may have paid isn't told to order again.
    if (mayHavePaid.value) return goExit()
    alert('订单超时未支付，请重新下单!')
    await delay(2500)
    if (isTimedOut.value) goExit()
  })

  function timeoutBack() {
    if (isAwaited.value) page.opener.emit('isRefresh', { value: true })
    goExit(isAwaited.value ? 1 : TO_THE_BEGINNING)
  }

  function goSuccessBack() {
    if (factsOf(query.orderType).winsCoupons) store.updateCouponModel(true)
    goExit()
  }

  // The phone's own way back asks no question.
  onBackPress((from) => {
    const way = wayOut(1)
    if (from !== 'backbutton' || (way.to === 'back' && !way.memberPage)) return false
    goExit()
    return true
  })
  // The question urges the passenger to pay, which isn't possible any more after these changes.
  watch([paySuccess, notice, isTimedOut], () => (isAsking.value = false))

  return { isAsking, goBack, goExit, timeoutBack, goSuccessBack }
}
