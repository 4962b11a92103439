import type { PurchaseOrder, SaleGoodsExtent } from '@/common/api/purchase'
import { PURCHASE_ORDER_STATUS as STATE } from '@/common/const/order'
import { isOn } from '@/common/text/codes'
import { isNotEmpty } from '@/common/text/text'
import { addDate, dateFormat } from '@/common/time/date'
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
 * The vouchers of an order whose day was chosen when buying, without the returned ones unless there are no others.
 * Unused ones come first, because only they move with a change of date.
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

/**
 * Whether a link for a refund shows. An order to be used has it among the vouchers, an order to be confirmed at the
 * foot.
 */
function showRefund(order: PurchaseOrder, entryState: number): boolean {
  if (!hasToBeUsed(order) || !order.saleGoodsExtent) return false
  const isLateRefund = isIn(order, STATE.expired) && hasFlag(order, 'isApplyRefund') && hasFlag(order, 'isAutoRefund')
  if (!hasFlag(order, 'noUseRefund')) return isLateRefund
  if (!isInRefundTime(order)) return false
  if (isIn(order, STATE.expired)) return isLateRefund
  return confirmCodeOf(order) ? isIn(order, STATE.toBeConfirmed, STATE.toBeUsed) : isIn(order, entryState)
}

/** The key of the text on the button for the day of use. */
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

/** The blocks and buttons of an order, as of today. */
export function offersOf(order: PurchaseOrder) {
  const [first] = order.ticket ?? []
  const hasVouchers = isPayed(order) && !isIn(order, STATE.toBeConfirmed) && first !== undefined
  const voucherList = hasVouchers && !first.confirmCode
  const hasDay = isDated(extentOf(order))
  const booking = hasDay && first !== undefined && isBooked(first)
  return {
    voucherList,
    /** The code is part of the booking block. Without that block it stands in the place of the vouchers. */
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
