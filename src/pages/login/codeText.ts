/** Finds the code in a text that was typed, pasted or suggested by the phone, perhaps a whole message. */
export function codeIn(written: string, length: number): string {
  // Some keyboards write digits in full width.
  const text = written.normalize('NFKC')
  const whole = new RegExp(`(?<!\\d)\\d{${length}}(?!\\d)`).exec(text)?.[0]
  return whole ?? text.replace(/\D/g, '').slice(0, length)
}
