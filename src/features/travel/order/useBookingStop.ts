import { shallowRef } from 'vue'
import { type PlatformWithdrawal, sysAppPlatformWithdrawal } from '@/common/api/notice'
import { useNewest } from '@/common/loading/useNewest'
import { promptsOf } from '@/common/showing/serviceStop'
import { TAB } from '@/features/ride/kinds'
import type { ShowNotice } from '../records'

const BAR_PLACES = { top: '1', bottom: '3' }

/**
 * The operator's stop for the kind of ride of a booking page. It has two periods: in one the stop is announced, in the
 * other no booked ride may start (`checkStopWindow`).
 */
export function useBookingStop(showNoticeModal: ShowNotice) {
  const newest = useNewest()
  const stopCallData = shallowRef<PlatformWithdrawal | null>(null)
  const bar = shallowRef<PlatformWithdrawal | null>(null)

  const showNotice = (record: PlatformWithdrawal) => void showNoticeModal(record.promptContent, 'withdrawal')

  /**
   * Loads the stop. A failure, or an answer without a record, changes nothing. A page that only refuses rides passes
   * `tells: false`.
   */
  async function getStopService(appointment: number, { tells = true } = {}) {
    const businessType = appointment === TAB.now ? 'CALL_IMMEDIATELY' : 'CALL_RESERVATION'
    const answer = await newest(sysAppPlatformWithdrawal({ type: 1, businessType })).catch(() => null)
    const record = answer?.data
    if (!record) return
    stopCallData.value = record
    if (!tells || !record.promptContent) return
    const { inWindow, inBar } = promptsOf(record)
    if (inWindow) showNotice(record)
    if (inBar) bar.value = record
  }

  /** The content of the bar at a place. Nothing if the bar isn't there. */
  const barAt = (place: keyof typeof BAR_PLACES) =>
    String(bar.value?.rollPromptPosition) === BAR_PLACES[place] ? bar.value : null

  return { stopCallData, getStopService, barAt, showNotice }
}

export type BookingStop = ReturnType<typeof useBookingStop>
