type Text = string | null | undefined

/** "00853" becomes "+853". Empty without a code. */
export const areaCodeText = (areaCode: Text): string => (Number(areaCode) ? `+${Number(areaCode)}` : '')

/** "+853 66123456". Empty without a number. */
export const phoneText = (areaCode: Text, phone: Text): string =>
  phone ? `${areaCodeText(areaCode)} ${phone}`.trim() : ''
