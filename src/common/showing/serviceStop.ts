import type { PlatformWithdrawal } from '@/common/api/notice'
import { isOn } from '../text/codes'
import { type DateValue, strToDate } from '../time/date'

type Stop = Partial<PlatformWithdrawal> | null | undefined
/** Milliseconds. At `over` the stop has ended. */
export type Span = { begin: number; over: number }

const SECOND = 1000

/** The stop includes the last second that the operator names. */
const spanOf = (begin?: string, end?: string): Span | undefined =>
  begin && end ? { begin: strToDate(begin).getTime(), over: strToDate(end).getTime() + SECOND } : undefined

/** The time in which passengers are told of a stop of service. */
export const noticeSpan = (stop: Stop) => spanOf(stop?.withdrawalBeginTime, stop?.withdrawalEndTime)

/** The time in which nothing can be called, and no booked ride or journey may start. */
export const stopSpan = (stop: Stop) =>
  isOn(stop?.bizWithdrawalFlag) ? spanOf(stop?.bizWithdrawalBeginTime, stop?.bizWithdrawalEndTime) : undefined

export function isWithin(span: Span | undefined, time: DateValue = Date.now()): boolean {
  const moment = strToDate(time).getTime()
  return span !== undefined && span.begin <= moment && moment < span.over
}

/** Whether to tell the passenger of a stop now, and how: in a window, in a bar, or in both. */
export function promptsOf(stop: Stop) {
  const types = isWithin(noticeSpan(stop)) ? String(stop?.promptType) : ''
  return { inWindow: types.includes('1'), inBar: types.includes('2') }
}
