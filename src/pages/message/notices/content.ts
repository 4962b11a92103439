/** The back end encodes a notice as a whole address, so "%2F" is meant as it stands. "5% off" was never encoded. */
export function decodeContent(content?: string | null): string {
  try {
    return decodeURI(content ?? '')
  } catch {
    return content ?? ''
  }
}
