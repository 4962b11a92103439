/** Compares codes that come as numbers or as texts. A missing code doesn't count as 0. */
export const isCode = (value: unknown, code: number): boolean => value !== '' && Number(value ?? NaN) === code

export const isOn = (flag: unknown) => isCode(flag, 1)
