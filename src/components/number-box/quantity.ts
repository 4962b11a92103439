export type Limits = {
  min: number
  max: number
  /** Stands in for a text without digits. */
  abnormalInput?: number
}

/** The quantity that a typed text means, within the limits. */
export function quantityOf(text: string, { min, max, abnormalInput }: Limits): number {
  const digits = text.replace(/\D/g, '')
  const quantity = digits ? Number(digits) : (abnormalInput ?? min)
  return quantity > max ? max : Math.max(quantity, min)
}
