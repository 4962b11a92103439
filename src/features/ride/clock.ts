/** The moment of the dispatch's fourteen digits, year to second; nothing for anything else. */
export function momentOfDigits(digits: unknown): number | undefined {
  const parts = /^(\d{4})(\d\d)(\d\d)(\d\d)(\d\d)(\d\d)$/.exec(String(digits))?.slice(1).map(Number)
  if (!parts) return
  const [year, month, ...rest] = parts as [number, number, number]
  return new Date(year, month - 1, ...rest).getTime()
}
