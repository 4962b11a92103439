/** Nothing when it is no whole address. `URL.canParse` is younger than the phones that the app runs on. */
export function parseAddress(address: string): URL | undefined {
  try {
    return new URL(address)
  } catch {
    return undefined
  }
}
