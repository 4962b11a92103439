import type { ExpressLeg } from '@/common/api/coach'
import type { ExpressOrderListItem, TaxiOrderListItem } from '@/common/api/order'
import type { PurchaseOrderListItem } from '@/common/api/purchase'
import type { ZorbOrderListItem } from '@/common/api/zorb'
import { ORDER_STATUS, ORDER_STATUS_ARRAY, PURCHASE_ORDER_STATUS } from '@/common/const'
import { getArrayText } from '@/common/text/text'
import { dateFormat } from '@/common/time/date'
import { ROUND_TRIP } from '@/features/coach/journey'
import { KIND } from '@/features/ride/kinds'
import { RIDE_PAGE } from '@/features/ride/link'
import { canCancel, shownState } from '@/features/ride/states'
import { pageUrl } from '@/shell/address'

export const minuteText = (time: string) => dateFormat(time, 'YYYY-MM-DD HH:mm')

function taxiAction(state: ReturnType<typeof shownState>, rating: object | null | undefined) {
  if (canCancel(state, 'list')) return 'cancel'
  if (state.status === ORDER_STATUS.unpaid) return 'pay'
  if (state.status === ORDER_STATUS.finish && Object.keys(rating || {}).length === 0) return 'rate'
}

/** The contents of a taxi order's row. Texts are keys. */
export function taxiRow(item: TaxiOrderListItem) {
  const state = shownState(item)
  const { orderType, status } = state
  return {
    state: getArrayText(ORDER_STATUS_ARRAY, status),
    isBooked: orderType === KIND.booked,
    isForOthers: Number(item.detail?.isCallOther) === 1,
    isFlight: orderType === KIND.airport,
    hasAmount: status === ORDER_STATUS.unpaid || status === ORDER_STATUS.finish,
    hasDropOff: Number(item.detail?.isOpenGetOffAddress) === 1,
    action: taxiAction(state, item.orderEvaluation),
  }
}

export function rideUrl({ detail }: TaxiOrderListItem, historyOrder: number) {
  const info = { liveryId: detail.id, orderId: detail.orderId, telecallOrderNo: detail.telecallOrderNo, historyOrder }
  // An order that is opened from a list announces no coupons, since they came when it was paid.
  return pageUrl(RIDE_PAGE, { info: JSON.stringify(info), isShowCouponModel: 1 })
}

export const cancelRideUrl = ({ detail }: TaxiOrderListItem) =>
  pageUrl('/pages/order/call/cancellationOrder', { id: detail.id, pageFrom: 1 })

export const isRoundTrip = ({ orderType }: ExpressOrderListItem) => Number(orderType) === ROUND_TRIP

/** The legs of a journey: the way out and, for a round trip, the way back, as far as the record has them. */
export const legsOf = (item: ExpressOrderListItem) =>
  (item.detail?.expressInfoList ?? []).slice(0, isRoundTrip(item) ? 2 : 1).filter(Boolean)

export const departureOf = ({ useDate, upTime }: ExpressLeg) =>
  useDate && upTime ? minuteText(`${useDate} ${upTime}`) : useDate

/** The address of a coach order's page. Only the legs contain the order's id. */
export function coachOrderUrl(item: ExpressOrderListItem): string | undefined {
  const [leg] = legsOf(item)
  return leg && pageUrl('/pages/order/general/expressLine', { orderId: leg.expressId })
}

export function dealRow({ orderStatus }: PurchaseOrderListItem) {
  const status = Number(orderStatus)
  const isDue = status === PURCHASE_ORDER_STATUS.submitted || status === PURCHASE_ORDER_STATUS.submissionSuccessfully
  return { isDue, wasPaid: !isDue && status !== PURCHASE_ORDER_STATUS.canceled }
}

export const dealOrderUrl = ({ id }: PurchaseOrderListItem) =>
  pageUrl('/pages/order/groupPurchase/groupPurchase', { orderId: id })

const MARKETS: Record<string, string> = { 1: 'group', 2: 'flash' }

export function dealUrl({
  saleId,
  orderType,
  boothFlashId,
}: Pick<PurchaseOrderListItem, 'saleId' | 'orderType' | 'boothFlashId'>) {
  const marketType = MARKETS[orderType] ?? 'booth'
  const flash = marketType === 'flash' && boothFlashId ? { flashId: boothFlashId } : {}
  return pageUrl('/pages/life/purchase/detail', { id: saleId, marketType, ...flash })
}

export const quantityOf = ({ goodsList }: ZorbOrderListItem) =>
  (goodsList ?? []).reduce((sum, { quantity }) => sum + (Number.parseInt(String(quantity)) || 0), 0)

export const goodsOrderUrl = ({ id }: ZorbOrderListItem) => pageUrl('/pages/order/zorb/detail', { orderId: id })
