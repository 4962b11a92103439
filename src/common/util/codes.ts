/** Codes arrive as numbers or as their texts; one that is missing is no 0. */
export const isCode = (value: unknown, code: number): boolean => value !== '' && Number(value ?? NaN) === code

export const isOn = (flag: unknown) => isCode(flag, 1)
