import { PHONE_AREA_CODE } from '@/common/const/common'

/** As the page that asks for the code names it: 3 digits, 4 digits, the rest. */
export const spacedPhone = (phone: string) => phone.replace(/^(.{3})(.{4})(.*)$/, '$1 $2 $3').trim()

/** As people write a number while they type it: 6688 1234, 138 0013 8000. */
export function groupedPhone(phone: string, areaCode: string): string {
  const cuts = areaCode === PHONE_AREA_CODE.mainland ? [3, 7] : [4]
  return [...phone].map((digit, place) => (cuts.includes(place) ? ` ${digit}` : digit)).join('')
}
