/** The words of a text that was put together without blanks: "Full160subtract20", "CouponBuy". "MOP10" stays one. */
export const wordsOf = (text: string): string[] => text.replace(/[a-z](?=[A-Z\d])|\d(?=[A-Za-z])/g, '$&\n').split('\n')
