/**
 * Splits a text that was put together without blanks, such as "Full160subtract20" or "CouponBuy". "MOP10" stays one
 * word.
 */
export const wordsOf = (text: string): string[] => text.replace(/[a-z](?=[A-Z\d])|\d(?=[A-Za-z])/g, '$&\n').split('\n')
