import { t } from '@/locale'

/** What both pages tell of a hire, whether it is ordered or not yet. */
export type Hire = {
  attrName?: string
  brandName?: string
  merchantName?: string
  useTime: string
  useDay: number
  /** A day's hours and kilometres. */
  package?: { time?: number; kilometres?: number }
}

export const busText = (name: string) => t(`order.charteredBus_orderDetails.${name}`)
export const noticeText = (name: string) => t(`order.charteredBus_orderDetails.serviceInstructions.${name}`)

export function packageWords({ package: daily, useDay }: Hire) {
  if (!daily) return []
  const eachDay = [daily.time, busText('hour'), busText('charterCar'), daily.kilometres, busText('kilometre')]
  return [...eachDay, 'x', useDay, busText('day')]
}
