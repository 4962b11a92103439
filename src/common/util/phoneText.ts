type Text = string | null | undefined

/** The plus stands for the zeros: "00853" reads "+853". Nothing without a code. */
export const areaCodeText = (areaCode: Text): string => (Number(areaCode) ? `+${Number(areaCode)}` : '')

const LONGEST = 11

/**
 * The digits that a phone field keeps of a text which takes the place of `before`. Pasted texts and a phone's suggestions
 * have blanks, and may begin with the area code that stands beside the field. Cut with these, a number would be another
 * person's.
 */
export function digitsOf(text: string, areaCode: string, before = ''): string {
  const start = new RegExp(`^(\\+|00)${Number(areaCode)}`)
  const digits = text
    .replace(/[^\d+]/g, '')
    .replace(start, '')
    .replace(/\D/g, '')
  // A number from the address book may be longer.
  const most = Math.max(LONGEST, before.length)
  // One more digit in the middle of a full number would push the last one out.
  const isOneMore = [...digits].some((_, place) => digits.slice(0, place) + digits.slice(place + 1) === before)
  return isOneMore && before.length === most ? before : digits.slice(0, most)
}

/** "+853 66123456"; nothing without a number. */
export const phoneText = (areaCode: Text, phone: Text): string =>
  phone ? `${areaCodeText(areaCode)} ${phone}`.trim() : ''
