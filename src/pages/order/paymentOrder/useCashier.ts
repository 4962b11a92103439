import { computed, ref, shallowRef, watch, watchEffect } from 'vue'
import type { Id } from '@/common/api/call'
import { addCustomerLog } from '@/common/api/log'
import { LOG_OPERATOR } from '@/common/const/log'
import { getBaseUrl } from '@/common/env'
import { usePolling } from '@/common/loading/usePolling'
import { goWebview } from '@/common/opening/openPages'
import { openThirdApp } from '@/common/phone/otherApps'
import { useOnward } from '@/common/sending/useOnward'
import { useDriverTakeOver } from '@/features/account/useTakeOver'
import type { Payable } from '@/features/payment/useChannels'
import { type Choice, newAmount, useCheckout } from '@/features/payment/useCheckout'
import { useClosing } from '@/features/payment/useClosing'
import { paymentOf } from '@/features/payment/useOrderMoney'
import { useSuccessAdverts } from '@/features/payment/useSuccessAdverts'
import { USUAL_MINUTES } from '@/features/payment/usualMinutes'
import type { Outcome } from '@/features/payment/waysToPay'
import { onLoad, onShow, usePage } from '@/shell/lifecycle'
import { pageUrl, readdress } from '@/shell/navigation'
import { useStore } from '@/store'
import { isFromDriverApp } from '@/store/driverApp'
import { type Bill, type Standing, kindOf } from './kinds'
import { isForPoints, readQuery } from './query'
import { ordersLike } from './wayOut'

/**
 * The number of quick questions for the order after a return from the bank, and the number of their answers that the
 * loading indicator waits for.
 */
const [QUICK_TRIES, AWAITED_TRIES] = [5, 3]

/** The cashier of an order, from its loading until it is paid or closed. */
export function useCashier() {
  const page = usePage()
  const store = useStore()
  const { isHere } = useOnward()
  const mayTakeOver = useDriverTakeOver()
  const query = readQuery(page)
  const kind = kindOf(query)
  const closing = useClosing()
  const success = useSuccessAdverts()

  /** The order as it was loaded. */
  const bill = shallowRef<Bill>()
  const standing = ref<Standing>('unpaid')
  /** The number of answers that the loading indicator still waits for. */
  const awaited = ref(0)

  const paySuccess = computed(() => standing.value === 'paid')
  /** The reason why neither the payment form nor the success view shows. */
  const notice = computed(() => {
    if (standing.value === 'issuing' || standing.value === 'unknown') return standing.value
    if (standing.value === 'closed') return money.isCharged.value ? 'charged' : undefined
    return standing.value === 'unpaid' && money.isTaken.value ? 'confirming' : undefined
  })
  const isOpen = computed(() => standing.value === 'unpaid' && !closing.isOver.value)
  const isTimedOut = computed(() => !isOpen.value && !paySuccess.value && !notice.value)
  /** The order has ended, paid or not, and nothing more is awaited. */
  const hasEnded = computed(() => !isOpen.value && notice.value !== 'issuing' && notice.value !== 'confirming')
  const paidAmount = computed(() => money.amount.value ?? bill.value?.paidAmount ?? bill.value?.amount)

  function showMemberSuccess(order: { id: Id; orderType: string }) {
    const url = pageUrl(`${getBaseUrl('member_url')}/pages/mall/shopMall/success`, order)
    if (isFromDriverApp(page.query)) void openThirdApp(pageUrl('quvanoDriver://webview', { url }))
    else void goWebview(url, true, 'redirectTo')
  }

  function take(news: Pick<Bill, 'standing' | 'successPage'>) {
    if (paySuccess.value) return
    standing.value = news.standing
    if (news.standing === 'unpaid' || news.standing === 'issuing') return
    awaited.value = 0
    poll.stop()
    if (paySuccess.value && news.successPage && isHere()) showMemberSuccess(news.successPage)
  }

  const poll = usePolling(
    async (ask) => {
      const news = await ask(kind.check)
      // Only the payment that was opened here can have changed an order that was unpaid and still had time. So an
      // unknown state then means that the order is paid. An order that never closes may have changed for other reasons,
      // so there the bank must have reported that it took the money.
      const hasPaid = kind.closeTime ? money.mayHavePaid.value : money.isCharged.value
      const isLaunchBooked = news.standing === 'unknown' && hasPaid && isOpen.value
      take(isLaunchBooked ? { standing: 'paid' } : news)
      // Takes over the amount that was paid, since another one may have been paid elsewhere. For a batch the poll knows
      // only one of its orders, so the amount on the page stays.
      if (paySuccess.value && (!kind.load || kind.look)) bill.value = { ...bill.value!, ...news }
      awaited.value = Math.max(0, awaited.value - 1)
      return isOwed()
    },
    { interval: (asked) => (asked < QUICK_TRIES ? 1000 : 3000), onFailure: () => (awaited.value = 0) },
  )

  const isOwed = (): boolean => standing.value === 'issuing' || (money.isAwaited.value && !paySuccess.value)

  function pollIfOwed() {
    if (isOwed()) poll.start()
  }

  /** The corrected fare that a press has just loaded. The page shows it at once. */
  let corrected: Bill | undefined

  async function load(): Promise<Payable> {
    const order = corrected ?? (await (kind.load ?? kind.check)())
    corrected = undefined
    const loaded = (bill.value = { couponAmount: query.couponInfo.amount, ...order })
    const { amount, start = '', subBusinessType, goodsId = '', saleId = '', couponAmount, boundCouponId } = loaded
    const { businessType, closeTime } = kind
    money.recall(paymentOf(query.orderType, query.orderId, query.batchId))
    take(loaded)
    pollIfOwed()
    if (closeTime) void closing.closeAfter(start, closeTime, USUAL_MINUTES)
    const couponQuery = { businessType, orderId: query.orderId, couponAmount, goodsId, saleId, subBusinessType }
    return { amount, businessType, boundCouponId, couponQuery: loaded.standing === 'unpaid' ? couponQuery : undefined }
  }

  /**
   * Makes a pay request. The fare may be corrected until it is paid, and the bank must take the amount that the
   * passenger has seen.
   */
  async function request(choice: Choice) {
    const shown = bill.value!
    const [answer, now] = await Promise.all([kind.request(choice, shown), kind.look?.() ?? shown])
    if (Number(now.amount) === Number(shown.amount)) return answer
    corrected = now
    throw newAmount()
  }

  function onOutcome(outcome: Outcome) {
    if (outcome !== 'opened') awaited.value = 0
    const isWordEnough = query.orderType === 'SHOP' && !isForPoints(query) && standing.value === 'unpaid'
    if (outcome === 'paid' && isWordEnough) take({ standing: 'paid' })
    // The wallet's sheet lies over the app, so closing it brings no return to the app.
    if (!poll.isPolling.value) pollIfOwed()
  }

  const checkout = useCheckout({
    payer: 'toBePaid',
    returnPage: pageUrl('/pages/order/index', ordersLike(query)),
    load,
    request,
    isPayable: () => isOpen.value,
    isWaiting: () => awaited.value > 0,
    onOpening: () => (awaited.value = AWAITED_TRIES),
    onOutcome,
  })
  const { money } = checkout
  watchEffect(() => {
    if (hasEnded.value && page.visible.value) money.noteEnd({ isPaid: paySuccess.value })
  })

  watch(bill, (loaded) => addCustomerLog(loaded!.logPage, LOG_OPERATOR.VIEW), { once: true })
  onLoad(async () => {
    store.updateDriverApp(page.query).catch(() => {})
    await store.getThirdCodeToToken(page.query, mayTakeOver).catch(() => {})
    // The link may have switched the account, and the history must know whose page this is now.
    if (page.query.tCode) readdress(page, page.address)
    void checkout.start()
    void success.load()
  })
  // The order may have been paid meanwhile by another cashier or on another phone.
  onShow(() => bill.value && !paySuccess.value && poll.start({ isQuiet: !isOwed() }))

  return {
    query,
    checkout,
    adverts: success.adverts,
    countdown: computed(() => (kind.closeTime ? closing.countdown.value : undefined)),
    isLoaded: computed(() => bill.value !== undefined),
    notice,
    isTimedOut,
    paySuccess,
    paidAmount,
  }
}

export type Cashier = ReturnType<typeof useCashier>
