import { digitsIn } from '@/common/text/digits'

export type Limits = {
  min: number
  max: number
  /** The quantity for a text without digits. */
  abnormalInput?: number
}

const numberOf = (text: string) => Number(digitsIn(text) || NaN)

/** Whether the passenger may still be typing: a number under the lower limit can be the beginning of a larger one. */
export const isUnfinished = (text: string, { min }: Limits) => text === '' || numberOf(text) < min

/** The quantity that a typed text means, within the limits. */
export function quantityOf(text: string, { min, max, abnormalInput }: Limits): number {
  const typed = numberOf(text)
  const quantity = Number.isNaN(typed) ? (abnormalInput ?? min) : typed
  return quantity > max ? max : Math.max(quantity, min)
}
