import type { Value } from '@/common/api/call'
import type { PricingRule } from '@/common/api/fare'
import { accMul } from '@/common/text/number'
import { t } from '@/locale'

type Line = { text: string; amount: string }
export type Section = { heading: string; lines: Line[] }

/** Shown if the rule has no number. */
const UNKNOWN = '–'

const word = (key: string) => t(`booking.fares.${key}`)
const isCharged = (charge?: Value) => Boolean(Number(charge))

function amountOf(charge?: Value): string {
  const rounded = accMul(charge ?? NaN, 1, 2)
  return `${Number.isNaN(rounded) ? UNKNOWN : rounded.toFixed(2)} MOP`
}

const measure = (before: string, figure: Value | undefined, unit: string) =>
  word(before) + (figure ?? ` ${UNKNOWN} `) + word(unit)

function routeOf({ feeGroup, origin, destination }: PricingRule['routeFeeList'][number]): string {
  if (feeGroup === 'A') return [word('form'), origin, word('to'), destination].join('')
  return feeGroup === 'B' ? [word('start1'), origin, word('start2')].join('') : ''
}

/** The meter's charges: the first fare, and everything else that costs something. */
export function meterSections(rule: Partial<PricingRule>): Section[] {
  const charges = [
    ['startMoney', measure('first', rule.firstDistance, 'meter'), rule.firstCharge],
    ['skipList', measure('every', rule.stepDistance, 'meter'), rule.stepCharge],
    ['stopWait', measure('every', rule.waitingSecond, 'second'), rule.waitingCharge],
    ['baggageFee', word('baggageFeeTip'), rule.luggageCharge],
  ] as const
  return charges
    .filter(([, , charge], place) => place === 0 || isCharged(charge))
    .map(([heading, text, charge]) => ({ heading: word(heading), lines: [{ text, amount: amountOf(charge) }] }))
}

export function surchargeSections({ routeFeeList }: Partial<PricingRule>): Section[] {
  const lines = (routeFeeList ?? [])
    .filter(Boolean)
    .map((fee) => ({ text: routeOf(fee), amount: amountOf(fee.chargeAmount || 0) }))
  return lines.length > 0 ? [{ heading: word('surchargeTitle'), lines }] : []
}
