/** Gives nothing for a text that is no whole address. Older phones lack `URL.canParse`. */
export function parseAddress(address: string): URL | undefined {
  try {
    return new URL(address)
  } catch {
    return undefined
  }
}
