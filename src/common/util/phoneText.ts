type Text = string | null | undefined

/** The plus stands for the zeros: "00853" reads "+853". Nothing without a code. */
export const areaCodeText = (areaCode: Text): string => (Number(areaCode) ? `+${Number(areaCode)}` : '')

/** "+853 66123456"; nothing without a number. */
export const phoneText = (areaCode: Text, phone: Text): string =>
  phone ? `${areaCodeText(areaCode)} ${phone}`.trim() : ''
