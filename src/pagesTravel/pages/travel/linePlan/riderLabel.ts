import { t } from '@/locale'
import type { VicariousPassenger } from '@/store'

const LONGEST_WHOLE = 4

/** A short label for the rider: the beginning of the name and the end of the number. Empty without a rider. */
export function vicariouName(rider: Partial<VicariousPassenger> | null): string {
  if (!rider?.passengerPhone) return ''
  const tail = t('booking.plan.tailNumber') + rider.passengerPhone.slice(-4)
  const letters = [...(rider.passengerName ?? '')]
  if (letters.length === 0) return tail
  return letters.length > LONGEST_WHOLE ? `${letters.slice(0, 3).join('')}... ${tail}` : `${letters.join('')} ${tail}`
}
