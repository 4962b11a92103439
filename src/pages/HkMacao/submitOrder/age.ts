export type Day = [year: number, month: number, day: number]

/** The key of the text that names the right ticket for a person with this birthday. */
export function verdictOf([year, month, day]: Day, [thisYear, thisMonth, today]: Day): string {
  const isBirthdayAhead = month > thisMonth || (month === thisMonth && day > today)
  const age = thisYear - year - Number(isBirthdayAhead)
  if (age < 3) return 'HkMacao.submitOrder.tips.canPurchase4'
  if (age <= 12) return 'HkMacao.submitOrder.tips.canPurchase2'
  return age >= 65 ? 'HkMacao.submitOrder.tips.canPurchase3' : 'HkMacao.submitOrder.tips.canPurchase1'
}
