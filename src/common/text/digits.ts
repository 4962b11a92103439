/** The digits of a text that somebody has typed. Some keyboards write them in full width. */
export const digitsIn = (typed: string): string => typed.normalize('NFKC').replace(/\D/g, '')
