import type { PurchaseOrder, SaleGoodsExtent } from '@/common/api/purchase'
import { PURCHASE_ORDER_STATUS as STATE } from '@/common/const/order'
import { isOn } from '@/common/util/codes'
import { addDate, dateFormat } from '@/common/util/date'
import { isNotEmpty } from '@/common/util/text'
import { isBookedLater, isDated } from '@/features/deal/booking'
import { VOUCHER, isBooked, isReturned, vouchersIn } from '../vouchers'

export const extentOf = (order: PurchaseOrder): SaleGoodsExtent => order.saleGoodsExtent ?? {}
export const hasFlag = (order: PurchaseOrder, flag: keyof SaleGoodsExtent) => isOn(extentOf(order)[flag])

const isIn = ({ orderStatus }: PurchaseOrder, ...states: number[]) => states.includes(Number(orderStatus))
const unused = (order: PurchaseOrder) => vouchersIn(order.ticket, VOUCHER.toBeUsed)
const hasToBeUsed = (order: PurchaseOrder) => unused(order).length > 0

export const confirmCodeOf = (order: PurchaseOrder) => order.ticket?.[0]?.confirmCode
export const isUnpaid = (order: PurchaseOrder) => isIn(order, STATE.submitted, STATE.submissionSuccessfully)
export const isPayed = (order: PurchaseOrder) => !isUnpaid(order) && !isIn(order, STATE.canceled)
export const isIssuing = (order: PurchaseOrder) =>
  isIn(order, STATE.toBeUsed) && !order.qrCodeFile && !confirmCodeOf(order)

export const selectedTickets = (order: PurchaseOrder) =>
  isBookedLater(extentOf(order))
    ? (order.ticket ?? []).filter((voucher) => isBooked(voucher) && !isReturned(voucher))
    : []

export const unSelectedTickets = (order: PurchaseOrder) =>
  isBookedLater(extentOf(order)) ? unused(order).filter((voucher) => !isBooked(voucher)) : []

/**
 * Those whose day was chosen at the purchase; returned ones only where nothing else is left. The unused ones come first,
 * because a change of date moves them alone.
 */
export function datedTickets({ ticket }: PurchaseOrder) {
  const kept = ticket.filter((voucher) => !isReturned(voucher))
  return (kept.length > 0 ? kept : ticket).toSorted((one, other) => Number(one.status) - Number(other.status))
}

function isInRefundTime(order: PurchaseOrder): boolean {
  if (!hasFlag(order, 'refundTimeLimitFlag')) return true
  const { refundTimeLimit } = extentOf(order)
  if (!isNotEmpty(refundTimeLimit)) return false
  return !order.expirationTime || addDate(Number(refundTimeLimit)) <= dateFormat(order.expirationTime)
}

/** The entry among the vouchers is that of an order to be used, the one at the foot that of an order to be confirmed. */
function showRefund(order: PurchaseOrder, entryState: number): boolean {
  if (!hasToBeUsed(order) || !order.saleGoodsExtent) return false
  const isLateRefund = isIn(order, STATE.expired) && hasFlag(order, 'isApplyRefund') && hasFlag(order, 'isAutoRefund')
  if (!hasFlag(order, 'noUseRefund')) return isLateRefund
  if (!isInRefundTime(order)) return false
  if (isIn(order, STATE.expired)) return isLateRefund
  return confirmCodeOf(order) ? isIn(order, STATE.toBeConfirmed, STATE.toBeUsed) : isIn(order, entryState)
}

/** The key of the usage-date button's text. */
function usageDateButton(order: PurchaseOrder) {
  if (!isIn(order, STATE.toBeUsed)) return undefined
  if (!isDated(extentOf(order))) return unSelectedTickets(order).length > 0 ? 'book' : undefined
  return hasFlag(order, 'appModify') && hasToBeUsed(order) ? 'modifyUsageDate' : undefined
}

function showStatement(order: PurchaseOrder): boolean {
  const extent = extentOf(order)
  const { isApplyRefund, noUseRefund } = extent
  const isToBook = isDated(extent) || isBookedLater(extent)
  return isToBook || hasFlag(order, 'isNeedSure') || isNotEmpty(isApplyRefund) || isNotEmpty(noUseRefund)
}

/** Which blocks and buttons an order has today. */
export function offersOf(order: PurchaseOrder) {
  const [first] = order.ticket ?? []
  const hasVouchers = isPayed(order) && !isIn(order, STATE.toBeConfirmed) && first !== undefined
  const voucherList = hasVouchers && !first.confirmCode
  const hasDay = isDated(extentOf(order))
  const booking = hasDay && first !== undefined && isBooked(first)
  return {
    voucherList,
    /** The code belongs to the booking block; without one it stands where the vouchers would. */
    bareCode: hasVouchers && !voucherList && !booking,
    qrCode: voucherList && hasToBeUsed(order) && Boolean(order.qrCodeFile),
    refundInList: voucherList && showRefund(order, STATE.toBeUsed),
    bookDetails: hasVouchers && selectedTickets(order).length > 0,
    statement: showStatement(order),
    store: Boolean(order.saleGoodsExtent) && !hasDay,
    booking,
    appointment: isIn(order, STATE.toBeUsed) && hasToBeUsed(order) && hasFlag(order, 'isPreBook'),
    usageDate: usageDateButton(order),
    refundAtFoot: showRefund(order, STATE.toBeConfirmed),
  }
}

export type Offers = ReturnType<typeof offersOf>
