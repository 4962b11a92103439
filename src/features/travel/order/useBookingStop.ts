import type { PlatformWithdrawal } from '@/common/api/notice'
import { useNewest } from '@/common/loading/useNewest'
import { promptsOf } from '@/common/showing/serviceStop'
import { useServiceStop } from '@/common/showing/useServiceStop'
import { TAB } from '@/features/ride/kinds'
import type { ShowNotice } from '../records'
import type { Look } from './looks'
import { checkStopWindow } from './orderChecks'

const BAR_PLACES = { top: '1', bottom: '3' }

/**
 * The operator's stop for the kind of ride of a booking page. It has two periods: in one the stop is announced, in the
 * other no ride may start (`checkStopWindow`).
 */
export function useBookingStop(appointment: number, showNoticeModal: ShowNotice) {
  const newest = useNewest()
  const businessType = appointment === TAB.now ? 'CALL_IMMEDIATELY' : 'CALL_RESERVATION'
  const { record, bar, ask, news } = useServiceStop({ type: 1, businessType })

  const showNotice = (notice: PlatformWithdrawal) => void showNoticeModal(notice.promptContent, 'withdrawal')

  /** Loads the stop, and tells of it in a window if the operator wants that. */
  async function tell() {
    const notice = await newest(ask()).catch(() => null)
    if (notice?.promptContent && promptsOf(notice).inWindow) showNotice(notice)
  }

  /** Refuses a ride that would start during the stop. `useTime` is the time of a booked one. */
  const look = (useTime: string): Look => ({
    news: news(),
    judge: () => checkStopWindow(appointment === TAB.now ? Date.now() : useTime, record.value),
  })

  /** The content of the bar at a place. Nothing if the bar isn't there. */
  const barAt = (place: keyof typeof BAR_PLACES) =>
    String(bar.value?.rollPromptPosition) === BAR_PLACES[place] ? bar.value : null

  return { ask, tell, look, barAt, showNotice }
}

export type BookingStop = ReturnType<typeof useBookingStop>
