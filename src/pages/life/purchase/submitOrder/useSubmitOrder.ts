import { computed, ref, shallowRef } from 'vue'
import { submitPurchaseOrder } from '@/common/api/deals'
import { orReload } from '@/common/sending/reload'
import { useIndicator } from '@/common/sending/useIndicator'
import { useSending } from '@/common/sending/useSending'
import { alert, success } from '@/common/showing/toast'
import { isOn } from '@/common/text/codes'
import { isNotEmpty } from '@/common/text/text'
import { REFUSED, type SubmitMessage } from '@/features/deal/handOver'
import { type Contacts, travelerText } from '@/features/deal/traveler'
import { useCardTypes } from '@/features/deal/useCardTypes'
import { ordersOf } from '@/features/placing/ordersOf'
import { openCashier } from '@/features/placing/orderTab'
import { t } from '@/locale'
import { pageUrl } from '@/shell/address'
import { usePage } from '@/shell/lifecycle'
import { navigateTo } from '@/shell/navigation'
import { useStore } from '@/store'
import { needsTravelers, orderOf, totalOf } from './order'
import { STILL_ASKING, useOrderCoupon } from './useOrderCoupon'

const DETAIL = '/pages/order/groupPurchase/groupPurchase'
const ORDERS = { type: 'purchase', businessCode: 'LIFE' }
const dealOrders = ordersOf('deal', ORDERS)

/**
 * Places the order of a deal. `checkTravelers` gives the travellers' data, or false after telling the passenger what is
 * wrong.
 */
export function useSubmitOrder(checkTravelers: () => Contacts | false) {
  const store = useStore()
  const page = usePage()
  const { place, wayOn } = dealOrders.usePlacing()
  const coupon = useOrderCoupon()
  const withIndicator = useIndicator()
  const { cardTypeList, load: loadCardTypes } = useCardTypes()

  /** Undefined after a reload, since only the deal's page knows the purchase. */
  const purchase = shallowRef<SubmitMessage>()
  const quantity = ref(1)
  const remark = ref('')

  const deal = computed(() => purchase.value?.submitParam)
  /** Undefined without a price. Nothing can be ordered then. */
  const totalAmount = computed(() =>
    isNotEmpty(deal.value?.salePrice) ? totalOf(deal.value!, quantity.value) : undefined,
  )
  const asksTravelers = computed(() => deal.value !== undefined && needsTravelers(deal.value))
  const lacksCardTypes = computed(() => asksTravelers.value && isOn(deal.value!.contactsCard) && !cardTypeList.value)

  function changeQuantity(next: number) {
    if (!deal.value || purchase.value?.isLimitSale) return
    quantity.value = next
    coupon.ask(deal.value, next)
  }

  /** Loads prices, limits and coupons again after a refusal, since the page may show old ones. */
  function learn() {
    page.opener.emit(REFUSED)
    return coupon.renew()
  }

  async function order(contacts?: Contacts) {
    const request = orderOf(deal.value!, {
      quantity: quantity.value,
      coupon: coupon.choice.value!,
      remark: remark.value,
      contacts,
      distributorId: store.shareDistributorId,
    })
    const orderId = await place(async () => (await orReload(submitPurchaseOrder(request), learn)).data?.id)
    if (!orderId) return
    success(t('life.detail.tip.success'))
    store.updateShareDistributorId('')
    const cashier = pageUrl('/pages/order/paymentOrder', { orderType: 'purchase', orderId })
    const detail = pageUrl(DETAIL, { orderId })
    await wayOn({ here: () => openCashier(cashier, ORDERS, detail), away: () => navigateTo(detail) })
  }

  /** Whether the travellers' forms are complete. */
  async function completeForms(): Promise<boolean> {
    await loadCardTypes()
    const isToPick = Boolean(cardTypeList.value?.length)
    if (isToPick) alert(travelerText('pleaseSelect') + travelerText('cardType'))
    return !isToPick && !lacksCardTypes.value
  }

  const { isSending, send: submitOrder } = useSending(async () => {
    if (!purchase.value || totalAmount.value === undefined) return
    if (purchase.value.isLimitSale) return alert(t('life.submitOrder.upperLimit'))
    if (coupon.lock.value) return alert(STILL_ASKING)
    if (!asksTravelers.value) return order()
    if (lacksCardTypes.value && !(await completeForms())) return
    const contacts = checkTravelers()
    if (contacts) await order(contacts)
  })

  page.opener.on<SubmitMessage>('sendSubmitParam', (message) => {
    purchase.value = message
    if (message.isLimitSale) quantity.value = 0
    coupon.start(message.submitParam, quantity.value, message.isWaiting)
    if (lacksCardTypes.value) void loadCardTypes()
  })

  return {
    purchase,
    deal,
    quantity,
    totalAmount,
    remark,
    coupon,
    cardTypeList,
    askTypes: () => withIndicator(loadCardTypes),
    asksTravelers,
    isSending,
    changeQuantity,
    submitOrder,
  }
}
