export type Limits = {
  min: number
  max: number
  /** Stands in for a text without digits. */
  abnormalInput?: number
}

const numberOf = (text: string) => Number(text.replace(/\D/g, '') || NaN)

/** A number under the lower limit may be the beginning of a larger one. */
export const isUnfinished = (text: string, { min }: Limits) => text === '' || numberOf(text) < min

/** The quantity that a typed text means, within the limits. */
export function quantityOf(text: string, { min, max, abnormalInput }: Limits): number {
  const typed = numberOf(text)
  const quantity = Number.isNaN(typed) ? (abnormalInput ?? min) : typed
  return quantity > max ? max : Math.max(quantity, min)
}
