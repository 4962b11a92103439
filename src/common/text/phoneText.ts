import { PHONE_AREA_CODE_ARRAY } from '@/common/const/common'

type Text = string | null | undefined

/** "00853" becomes "+853". Empty without a code. */
export const areaCodeText = (areaCode: Text): string => (Number(areaCode) ? `+${Number(areaCode)}` : '')

const LONGEST = 11

const isWhole = (phone: string, areaCode: string) =>
  PHONE_AREA_CODE_ARRAY.some(({ value, checkRules }) => value === areaCode && checkRules.test(phone))

/**
 * The digits that a phone field keeps of a new text. `before` is its last one. A text from the clipboard or from the
 * phone's suggestion has blanks, and may begin with the area code that already stands beside the field. If it were cut
 * before these are removed, it could become another person's number.
 */
export function digitsOf(text: string, areaCode: string, before = ''): string {
  const code = String(Number(areaCode))
  const digits = text
    // Some keyboards write digits in full width.
    .normalize('NFKC')
    .replace(/[^\d+]/g, '')
    .replace(new RegExp(`^(\\+|00)${code}`), '')
    .replace(/\D/g, '')
  // "(853) 6688 1234" has no plus sign, but a whole number behind the code.
  const rest = digits.slice(code.length)
  if (digits.startsWith(code) && isWhole(rest, areaCode)) return rest
  // A number that was taken from the address book may be longer than what can be typed.
  const most = Math.max(LONGEST, before.length)
  // A further digit in the middle of a full number would push out the last one, so it is ignored.
  const isOneMore = [...digits].some((_, place) => digits.slice(0, place) + digits.slice(place + 1) === before)
  return isOneMore && before.length === most ? before : digits.slice(0, most)
}

/** "+853 66123456". Empty without a number. */
export const phoneText = (areaCode: Text, phone: Text): string =>
  phone ? `${areaCodeText(areaCode)} ${phone}`.trim() : ''
