import { computed, watch } from 'vue'
import { type PurchaseOrder, getLifeOrderInfo } from '@/common/api/purchase'
import { useIndicator } from '@/common/sending/useIndicator'
import { useOnward } from '@/common/sending/useOnward'
import { useSecondTap } from '@/common/sending/useSecondTap'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { deadlineOf } from '@/common/time/date'
import { isDated } from '@/features/deal/booking'
import { tellRow } from '@/features/order/rowChanges'
import { dealUrl } from '@/features/order/rows'
import { useOrderDetail } from '@/features/order/useOrderDetail'
import { paymentOf } from '@/features/payment/useOrderMoney'
import { USUAL_MINUTES } from '@/features/payment/usualMinutes'
import { t } from '@/locale'
import { usePage } from '@/shell/lifecycle'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { BOOKING_PAGE, openBooking, openRefund, openReservation, openStores } from '../handOver'
import { VOUCHER, vouchersIn } from '../vouchers'
import { extentOf, hasFlag, isIssuing, isUnpaid, selectedTickets, unSelectedTickets } from './offers'
import { useOrderExtras } from './useOrderExtras'

export function useDealOrder() {
  const { orderId = '' } = usePage().query
  const [onward, isSecondTap, withIndicator] = [useOnward(), useSecondTap(), useIndicator()]
  const { order, loading, isConfirming, isCharged, isTimeKnown, left, load } = useOrderDetail({
    payment: paymentOf('purchase', orderId),
    request: async () => {
      const { data } = await getLifeOrderInfo(orderId)
      return { data: data?.id ? data : null }
    },
    isUnpaid,
    isIssuing,
    closesAt: ({ createTime }, config) => deadlineOf(createTime, Number(config.saleOrderCloseTime) || USUAL_MINUTES),
    masksAtEnd: true,
  })
  const extras = useOrderExtras(orderId, order)
  const countdown = computed(() => (isTimeKnown.value ? left.value.countdown : '--:--:--'))

  async function toBookingPage(info: PurchaseOrder, type: number) {
    if (!extras.isComplete.value) await withIndicator(extras.loadMissing)
    const isToBook = type === BOOKING_PAGE.book
    if (!onward.isHere()) return
    // The loads that the tap waited for may have begun earlier, and so have failed without a message.
    if (isToBook && !extras.isComplete.value) return alert(extras.refusal.value || t('common.error.network'))
    await openBooking({
      type,
      orderId: info.id,
      goodsInfo: info.orderGoods,
      serviceNames: info.saleGoods?.serviceNames,
      ticketList: isToBook ? unSelectedTickets(info) : selectedTickets(info),
      voucher: isDated(extentOf(info)) ? vouchersIn(info.ticket, VOUCHER.toBeUsed)[0] : undefined,
      storeList: extras.stores.record.value ?? [],
      timeList: extras.slots.record.value ?? [],
      appModify: hasFlag(info, 'appModify'),
      saleGoodsExtent: extentOf(info),
      stockType: extras.goods.record.value?.goods?.stockType,
      cardType: extras.cardType.value,
      excludeDates: Array.isArray(info.orderGoods.excludeDates) ? info.orderGoods.excludeDates : [],
    })
  }

  const ways = {
    pay: () => navigateTo(pageUrl('/pages/order/paymentOrder', { orderType: 'purchase', orderId })),
    buyAgain: ({ orderGoods, orderType }: PurchaseOrder) => navigateTo(dealUrl({ ...orderGoods, orderType })),
    stores: ({ id }: PurchaseOrder) => openStores(id),
    book: (info: PurchaseOrder) => toBookingPage(info, BOOKING_PAGE.book),
    bookDetails: (info: PurchaseOrder) => toBookingPage(info, BOOKING_PAGE.view),
    reservation: openReservation,
    refund: openRefund,
  }
  const { send } = useSending((way: keyof typeof ways) => ways[way](order.value!))
  // The confirm button of the cancel sheet lies over the button that pays.
  const go = (way: keyof typeof ways) => void ((way === 'pay' && isSecondTap()) || send(way))

  watch(order, (now) => {
    if (now) tellRow({ listType: 'deal', id: orderId, orderStatus: now.orderStatus, orderAmount: now.orderAmount })
  })

  return { order, loading, isConfirming, isCharged, load, countdown, extras, go }
}

export type Way = Parameters<ReturnType<typeof useDealOrder>['go']>[0]
