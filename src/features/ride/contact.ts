import type { AppConfig } from '@/common/api/config'
import type { OtherTrip } from './dispatch'
import { type RideInfo, canCancel } from './states'

export type RideAction = 'call_driver' | 'cancel_order' | 'customer_service' | 'share_travel'

/** The driver's unread messages. The text is in the display language. */
export type ChatData = { unReadCount: number; lastUnReadMessage?: { messageText?: string } | null }

export const isChatOn = ({ openExchangeSwitch }: AppConfig) => Number(openExchangeSwitch) === 1

type Situation = {
  appConfig: AppConfig
  info: Pick<RideInfo, 'status' | 'orderType' | 'isShare'>
  otherTrip?: OtherTrip
}

export const offeredOf = (offers: Partial<Record<RideAction, boolean>>) =>
  (Object.keys(offers) as RideAction[]).filter((action) => offers[action])

/** The ways to reach the driver, and the other buttons of the panel. */
export function contactOf({ appConfig, info, otherTrip = 'none' }: Situation) {
  const { isShare } = info
  const isCanTel = otherTrip !== 'running'
  const hasChat = isChatOn(appConfig) && !isShare && (otherTrip === 'none' || otherTrip === 'over')
  const actions = offeredOf({
    // The chat bar has a call button of its own.
    call_driver: isShare || (isCanTel && !hasChat),
    cancel_order: canCancel(info, 'ridePage'),
    customer_service: !isShare,
    share_travel: !isShare,
  })
  return { isCanTel, hasChat, actions }
}
