/**
 * Decodes a notice as a whole address, as the back end has encoded it, so "%2F" stays. A text such as "5% off" was
 * never encoded.
 */
export function decodeContent(content?: string | null): string {
  try {
    return decodeURI(content ?? '')
  } catch {
    return content ?? ''
  }
}
