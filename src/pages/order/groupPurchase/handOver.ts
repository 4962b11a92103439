import { shallowRef } from 'vue'
import type { Id, Value } from '@/common/api/call'
import type { ExcludeDate, LifeStore, PurchaseOrder, PurchaseTicket, SaleGoodsExtent } from '@/common/api/purchase'
import { useSending } from '@/common/sending/useSending'
import type { CardType } from '@/features/deal/traveler'
import { usePage } from '@/shell/lifecycle'
import { navigateTo, pageUrl } from '@/shell/navigation'

/** The kinds of card as a column of a picker. */
export type CardTypes = CardType[][]

export const BOOKING_PAGE = { view: 1, book: 2 } as const

export type TicketMessage = {
  /** a code of BOOKING_PAGE */
  type: number
  orderId: Id
  goodsInfo: PurchaseOrder['orderGoods']
  serviceNames?: string
  /** The booked vouchers to show, or those to book. Empty for a change of date. */
  ticketList: PurchaseTicket[]
  /** For a change of date: the first voucher that it moves. */
  voucher?: PurchaseTicket
  storeList: LifeStore[]
  timeList: string[]
  appModify: boolean
  saleGoodsExtent: SaleGoodsExtent
  stockType?: Value
  /** Missing if the kinds of card aren't known. */
  cardType?: CardTypes
  excludeDates: ExcludeDate[]
}

/** The messages with which an order's page opens other pages. */
type Messages = {
  ticket: TicketMessage
  saleGoodsExtent: { data: SaleGoodsExtent }
  sendInfo: { info: PurchaseOrder }
}

async function open<Name extends keyof Messages>(address: string, name: Name, message: Messages[Name]) {
  const { channel } = await navigateTo(address)
  channel.emit(name, message)
}

/** The opener's message. There is none after a reload, or if a link has opened the page. */
export function useMessage<Name extends keyof Messages>(name: Name) {
  const message = shallowRef<Messages[Name]>()
  usePage().opener.on<Messages[Name]>(name, (data) => (message.value = data))
  return message
}

export const openBooking = (message: TicketMessage) =>
  open('/pages/order/groupPurchase/selectUsageDate', 'ticket', message)

export const openRefund = (info: PurchaseOrder) =>
  open('/pages/order/groupPurchase/applyForRefund', 'sendInfo', { info })

export function openReservation({ id, orderNo, saleGoods, saleGoodsExtent }: PurchaseOrder) {
  const query = { orderId: id, orderNo, saleName: saleGoods?.saleName }
  return open(pageUrl('/pages/order/groupPurchase/reservation', query), 'saleGoodsExtent', { data: saleGoodsExtent })
}

const STORES = '/pages/order/groupPurchase/storeList'

export const openStores = (orderId: Id) => navigateTo(pageUrl(STORES, { orderId }))

/** The store that the passenger has chosen from those of the order. */
export function useStoreChoice(orderId: () => Id) {
  const store = shallowRef<LifeStore>()
  const { send: selectStores } = useSending(async () => {
    const query = { orderId: orderId(), selectStore: 1, storeId: store.value?.id ?? '' }
    const { channel } = await navigateTo(pageUrl(STORES, query))
    channel.on<{ store: LifeStore }>('selectStore', (answer) => (store.value = answer.store))
  })
  return { store, selectStores }
}
