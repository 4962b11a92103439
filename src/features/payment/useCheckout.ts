import { computed, ref } from 'vue'
import type { Id } from '@/common/api/call'
import type { PayConfigResult } from '@/common/api/pay'
import { useLoadState } from '@/common/loading/loadState'
import { reloadQuietly } from '@/common/reloadQuietly'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { wait } from '@/common/time/wait'
import { t } from '@/locale'
import { onShow } from '@/shell/lifecycle'
import { isAmount } from './channels'
import { type BankOptions, useBank } from './useBank'
import { type Payable, type nothingToPay, useChannels } from './useChannels'
import { type Outcome, payTypeOf, returnUrlOf } from './waysToPay'

/**
 * Milliseconds that the pay button stays locked at most after a failed payment, since the order's time to pay runs on.
 * Until the new data come, the passenger then pays by the old ones.
 */
const RENEWAL = 5000

/** The passenger's choice, which is part of every pay request. */
export type Choice = { payType: number; payCustomerCouponId: Id; returnUrl?: string }

type Options = BankOptions & {
  /** The page to which a bank leads back in a browser. The bank reads its address. */
  returnPage: string
  load: () => Promise<Payable>
  request: (choice: Choice) => Promise<{ data: PayConfigResult }>
  onOpening?: () => void
  onOutcome: (outcome: Outcome) => void
}

/** Tells the passenger that the amount has changed since the press, and gives the failure that keeps the bank closed. */
export function newAmount() {
  alert(t('outside.paymentOrder.newAmount'))
  return { errMsg: 'request:fail new amount' }
}

/** Shared by both cashiers: loads an order with its channels, and pays it by the chosen one. */
export function useCheckout({ returnPage, load, request, onOpening, onOutcome, ...bankOptions }: Options) {
  const channels = useChannels()
  const { openBank, money } = useBank(bankOptions)
  const { state, refusal, hasFailed, begin, end, endFailed } = useLoadState(() => channels.bankList.value !== undefined)
  /** The reason why there is nothing to pay. */
  const lack = ref('')
  /** The back end doesn't let the order be paid, so nobody who leaves is asked to pay it. */
  const isRefused = computed(() => Boolean(lack.value || (state.value === 'failed' && refusal.value)))

  const { send: start } = useSending(async () => {
    begin()
    lack.value = ''
    await channels.load(load()).then(end, (failure) => {
      lack.value = (failure as Partial<ReturnType<typeof nothingToPay>>).reason ?? ''
      if (lack.value) return end()
      endFailed(failure)
      throw failure
    })
  })
  onShow(() => hasFailed.value && void reloadQuietly(start))

  /** The amount may still change, so nothing can be paid. */
  const isRenewing = ref(false)

  /**
   * Loads all data anew after a failed pay request, since the order, its amount or its coupons may have changed. Otherwise
   * the next press could send an old coupon, or none, and the bank would take another amount than the page then shows.
   */
  async function renew() {
    isRenewing.value = true
    await Promise.race([reloadQuietly(() => channels.load(load())), wait(RENEWAL)])
    isRenewing.value = false
  }

  async function pay() {
    const [bankId, amount] = [channels.bankId.value, channels.orderAmount.value]
    if (bankId === undefined || !isAmount(amount) || isRenewing.value) return
    const payType = payTypeOf(bankId)
    const payCustomerCouponId = channels.coupon.value?.couponId ?? ''
    await openBank({
      payType,
      amount,
      async request() {
        const choice = { payType, payCustomerCouponId, returnUrl: returnUrlOf(payType, returnPage) }
        const answer = await request(choice).catch((failure) => {
          void renew()
          throw failure
        })
        // On a slow line the data that `renew` loads may come only after the next press.
        if (Number(channels.orderAmount.value) !== Number(amount)) throw newAmount()
        return answer
      },
      onOpening,
      onOutcome,
    })
  }

  return { channels, money, loading: { state, refusal, retry: start }, lack, isRefused, isRenewing, start, pay }
}

export type Checkout = ReturnType<typeof useCheckout>
