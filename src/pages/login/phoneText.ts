import { PHONE_AREA_CODE } from '@/common/const/common'

/** The number as the code page shows it: 3 digits, 4 digits, the rest. */
export const spacedPhone = (phone: string) => phone.replace(/^(.{3})(.{4})(.*)$/, '$1 $2 $3').trim()

/** The number with the blanks that people write: 6688 1234, 138 0013 8000. */
export function groupedPhone(phone: string, areaCode: string): string {
  const cuts = areaCode === PHONE_AREA_CODE.mainland ? [3, 7] : [4]
  return [...phone].map((digit, place) => (cuts.includes(place) ? ` ${digit}` : digit)).join('')
}
