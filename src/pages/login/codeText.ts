/** Finds the code in a text that was typed, pasted or suggested by the phone, perhaps a whole message. */
export function codeIn(text: string, length: number): string {
  const whole = new RegExp(`(?<!\\d)\\d{${length}}(?!\\d)`).exec(text)?.[0]
  return whole ?? text.replace(/\D/g, '').slice(0, length)
}
