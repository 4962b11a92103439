import type { PurchaseOrder } from '@/common/api/purchase'
import { PURCHASE_ORDER_STATUS as STATE } from '@/common/const/order'
import { addDate, dateFormat } from '@/common/time/date'
import { endOf } from '@/features/deal/days'
import { isChinese } from '@/locale'
import { orderText } from '../orderText'
import { extentOf, isUnpaid } from './offers'

const VALID = { long: '0', dayOfPurchase: '1', someDays: '2', period: '3', chosenDay: '4' }

/** The explanation in the form that the state's header takes. */
type Explanation = { explainIndex?: number; midValue?: string | number }

const onTheDay = (midValue: string) => ({ explainIndex: isChinese.value ? 888 : 777, midValue })

function whenToUse(order: PurchaseOrder): Explanation {
  const { validPeriod, validPeriodValues, validPeriodEndTime } = extentOf(order)
  const afterPurchase = (days: number) => addDate(days, 'YYYY-MM-DD', order.createTime)
  switch (String(validPeriod)) {
    case VALID.long:
      return { explainIndex: 4 }
    case VALID.dayOfPurchase:
      return onTheDay(afterPurchase(0))
    case VALID.someDays:
      return { midValue: afterPurchase(Number(validPeriodValues) || 0) }
    case VALID.period:
      return { midValue: validPeriodEndTime ?? '' }
    case VALID.chosenDay:
      return order.bookUseDate ? onTheDay(order.bookUseDate) : { explainIndex: 3 }
    default:
      return {}
  }
}

export function headerOf(order: PurchaseOrder, countdown: string): Explanation {
  if (isUnpaid(order)) return countdown === '00:00:00' ? { explainIndex: 2 } : { midValue: countdown }
  const state = Number(order.orderStatus)
  if (state === STATE.toBeConfirmed) return { midValue: extentOf(order).sureHour ?? '' }
  if (state === STATE.toBeUsed) return whenToUse(order)
  return state === STATE.canceled ? { explainIndex: 1 } : {}
}

export function validityOf(order: PurchaseOrder): string {
  const { validPeriod, validPeriodValues, validPeriodBeginTime: begin, validPeriodEndTime: end } = extentOf(order)
  const day = order.bookUseDate
  switch (String(validPeriod)) {
    case VALID.long:
      return orderText('longTerm')
    case VALID.dayOfPurchase:
      return orderText('effectiveDay')
    case VALID.someDays:
      return orderText('validForDays') + (validPeriodValues ?? 0) + orderText('validForDays2')
    case VALID.period:
      return begin && end ? `${begin} ~ ${end}` : ''
    case VALID.chosenDay:
      if (!day) return '/'
      return isChinese.value ? day + orderText('effectiveOn') : orderText('effectiveOn') + day
    default:
      return ''
  }
}

/** The end of the time slot that was chosen when buying, or its day if the slot has no times. */
export function usageDeadline({ useDate, useTime }: PurchaseOrder): string {
  if (!useDate || !useTime) return ''
  const end = endOf(useTime, useDate)
  return Number.isNaN(end) ? useDate : dateFormat(end, 'YYYY-MM-DD HH:mm')
}
