import { clockText } from '@/common/time/countdown'
import type { OtherTrip } from '@/features/ride/dispatch'
import type { CalloutLine, CalloutStyle } from '@/features/travel/map/callout'
import { t } from '@/locale'

export type Callout = { mapIdData: CalloutLine[]; mapIdStyle?: CalloutStyle }

const DARK = 'rgba(34, 34, 34, 0.8)'

export const placeCallout = (text: string): Callout => ({ mapIdData: [{ text }] })

export const searchCallout = (seconds: number): Callout => ({
  mapIdData: [{ text: t('order.call_callDetails.map.findNow') + clockText(seconds) }],
  mapIdStyle: { bgColor: '#FFD102', borderColor: '#fff', borderWidth: 3, borderRadius: 30, padding: '6px 10px' },
})

export function comingCallout(otherTrip: OtherTrip): Callout {
  if (otherTrip === 'running') return placeCallout(t('order.call_callDetails.popup.isPreOrder'))
  if (otherTrip === 'over') return placeCallout(t('order.call_callDetails.popup.preOrderIsOver'))
  return placeCallout(t('order.call_callDetails.popup.driverIsClose'))
}

export const waitingCallout = (seconds: number): Callout => ({
  mapIdData: [
    { text: t('order.call_callDetails.popup.driverArrived') },
    {
      textArr: [
        { text: `${t('order.call_callDetails.popup.driverWait')} `, color: '#999', fontWeight: 'normal' },
        { text: clockText(seconds), color: '#FF7716' },
      ],
    },
  ],
})

export const meterCallout = (): Callout => ({
  mapIdData: [{ text: t('order.call_callDetails.popup.fee'), fontSize: '12px', color: '#FFD102' }],
  mapIdStyle: { bgColor: DARK, borderColor: DARK, borderRadius: 4, padding: '5px 8px', needShadow: true },
})
