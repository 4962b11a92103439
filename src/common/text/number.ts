import Big from 'big.js'

export type Decimal = number | string

const Exact = Big()
// Quotients such as 1 ÷ 3 are calculated to more digits than a number can hold.
Exact.DP = 40

/** An empty text counts as 0. A text that is no number throws. */
const exact = (value: Decimal) => new Exact(String(value).trim() || 0)

/** Rounds halves up, also below zero: -0.125 to two places is -0.12. */
function round(value: Big, places: number): Big {
  const scale = new Exact(10).pow(places)
  const shifted = value.times(scale).plus(0.5)
  const whole = shifted.round(0, Big.roundDown)
  return (whole.gt(shifted) ? whole.minus(1) : whole).div(scale)
}

function calculate(a: Decimal, b: Decimal, places: number | undefined, operation: (a: Big, b: Big) => Big): number {
  try {
    const result = operation(exact(a), exact(b))
    // Adding 0 turns "-0" into 0.
    return (places !== undefined && places >= 0 ? round(result, places) : result).toNumber() + 0
  } catch {
    return NaN
  }
}

export function accMul(a: Decimal, b: Decimal, places?: number): number {
  return calculate(a, b, places, (first, second) => first.times(second))
}

/** Division by zero gives the same as with plain numbers: Infinity, or NaN for 0 ÷ 0. */
export function accDiv(a: Decimal, b: Decimal, places?: number): number {
  if (Number(b) === 0) return Number(a) / 0
  return calculate(a, b, places, (first, second) => first.div(second))
}

/** Rounded to two decimals. */
export function accAdd(a: Decimal, b: Decimal): number {
  return calculate(a, b, 2, (first, second) => first.plus(second))
}

/** Rounded to two decimals. */
export function accSub(a: Decimal, b: Decimal): number {
  return calculate(a, b, 2, (first, second) => first.minus(second))
}

/** The amount as "12.30". Empty if it is no amount. */
export function twoDecimals(amount: Decimal | null | undefined): string {
  const rounded = (amount ?? '') === '' ? NaN : accSub(amount!, 0)
  return Number.isNaN(rounded) ? '' : rounded.toFixed(2)
}

/** The drawn width of a text: a Chinese character counts 2 and `extra`, any other character 1.2. */
export function getByteLength(text: string, extra = 0): number {
  const ideographs = text.match(/[\u4e00-\u9fa5]/g)?.length ?? 0
  return ideographs * (2 + extra) + (text.length - ideographs) * 1.2
}

export function showSaleNumber<Count extends number | string | null | undefined>(count: Count): string | Count {
  const sold = Number(count)
  if (!(sold >= 100)) return count
  const whole = (unit: number) => Math.floor(sold / unit)
  if (sold < 1000) return `${whole(100) * 100}+`
  if (sold < 10_000) return `${whole(1000) * 1000}+`
  return sold < 100_000 ? `${accDiv(sold, 10_000, 1).toFixed(1)}万+` : `${whole(10_000)}万+`
}
