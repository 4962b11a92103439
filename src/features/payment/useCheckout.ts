import { ref } from 'vue'
import type { Id, Value } from '@/common/api/call'
import type { PayConfigResult } from '@/common/api/pay'
import { useSending } from '@/common/use/useSending'
import { onShow } from '@/shell/lifecycle'
import { isAmount } from './channels'
import { type Outcome, payTypeOf, returnUrlOf } from './launch'
import { type Payable, useChannels } from './useChannels'
import { type LaunchOptions, useLaunch } from './useLaunch'

/** What every pay request says of the passenger's choice. */
export type Choice = { payType: number; payCustomerCouponId: Id; returnUrl?: string }

type Options = LaunchOptions & {
  load: () => Promise<Payable>
  request: (choice: Choice) => Promise<{ data: PayConfigResult }>
  onOpening?: () => void
  onOutcome: (outcome: Outcome) => void
}

/** What both cashiers do: load an order with its channels, and pay it by the chosen one. */
export function useCheckout({ load, request, onOpening, onOutcome, ...launchOptions }: Options) {
  const channels = useChannels()
  const { launch } = useLaunch(launchOptions)
  const hasFailed = ref(false)
  /** A payment was launched, and so may come at any time. */
  const isPayed = ref(false)
  /** The amount with which the last launched payment began; nothing before the first. */
  const launchedAmount = ref<Value>()

  const { send: start } = useSending(async () => {
    hasFailed.value = false
    await channels.load(load()).catch((failure) => {
      hasFailed.value = true
      throw failure
    })
  })
  onShow(() => hasFailed.value && void start())

  async function pay() {
    const [bankId, amount, before] = [channels.bankId.value, channels.orderAmount.value, launchedAmount.value]
    if (bankId === undefined || !isAmount(amount)) return
    const payType = payTypeOf(bankId)
    const payCustomerCouponId = channels.coupon.value?.couponId ?? ''
    await launch({
      payType,
      request: () => request({ payType, payCustomerCouponId, returnUrl: returnUrlOf(payType) }),
      onOpening() {
        isPayed.value = true
        launchedAmount.value = amount
        onOpening?.()
      },
      onOutcome(outcome) {
        // What may still come is the payment before this one.
        if (outcome === 'missing') launchedAmount.value = before
        onOutcome(outcome)
      },
    })
  }

  return { channels, hasFailed, isPayed, launchedAmount, start, pay }
}

export type Checkout = ReturnType<typeof useCheckout>
