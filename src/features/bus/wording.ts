import { t } from '@/locale'

/** The data of a hire that both pages show, before and after it is ordered. */
export type Hire = {
  attrName?: string
  brandName?: string
  merchantName?: string
  useTime: string
  useDay: number
  /** The hours and kilometres of one day. */
  package?: { time?: number; kilometres?: number }
}

export const busText = (name: string) => t(`order.charteredBus_orderDetails.${name}`)
export const noticeText = (name: string) => t(`order.charteredBus_orderDetails.serviceInstructions.${name}`)

export function packageWords({ package: daily, useDay }: Hire) {
  if (!daily) return []
  const eachDay = [daily.time, busText('hour'), busText('charterCar'), daily.kilometres, busText('kilometre')]
  return [...eachDay, 'x', useDay, busText('day')]
}
