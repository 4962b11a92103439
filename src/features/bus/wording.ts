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

/** The plus stands for the zeros: "00853" reads "+853". */
export function phoneText(areaCode: string | null | undefined, phone: string | null | undefined): string {
  if (!phone) return ''
  return areaCode ? `+${String(areaCode).replace(/^(\+|00)/, '')} ${phone}` : phone
}
