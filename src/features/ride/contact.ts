import type { AppConfig } from '@/common/api/config'
import type { OtherTrip } from './dispatch'

export type RideAction = 'call_driver' | 'cancel_order' | 'customer_service' | 'share_travel'

/** The driver's messages that the passenger has not read; the text is in the display language. */
export type ChatData = { unReadCount: number; lastUnReadMessage?: { messageText?: string } | null }

export const isChatOn = ({ openExchangeSwitch }: AppConfig) => Number(openExchangeSwitch) === 1

type Situation = {
  appConfig: AppConfig
  isShare: boolean
  /** The passenger is in the car. */
  isAboard?: boolean
  otherTrip?: OtherTrip
  /** A car that was lined up for a booking. */
  isBookedCar?: boolean
}

/** How the passenger can reach the driver, and what else the panel offers. */
export function contactOf({ appConfig, isShare, isAboard, otherTrip = 'none', isBookedCar }: Situation) {
  const isCanTel = otherTrip !== 'running'
  const hasChat = isChatOn(appConfig) && !isShare && (otherTrip === 'none' || otherTrip === 'over')
  const offered: Record<RideAction, boolean> = {
    // The chat bar has a call button of its own.
    call_driver: isShare || (isCanTel && !hasChat && !isBookedCar),
    cancel_order: !isShare && !isAboard,
    customer_service: !isShare,
    share_travel: !isShare && !isBookedCar,
  }
  const actions = (Object.keys(offered) as RideAction[]).filter((action) => offered[action])
  return { isCanTel, hasChat, actions }
}
