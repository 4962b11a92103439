const ESCAPES = /%u[\da-f]{4}|(?:%[\da-f]{2})+/gi

const singleBytes = (bytes: string) =>
  bytes.replace(/%(..)/g, (_, code: string) => String.fromCharCode(Number.parseInt(code, 16)))

/**
 * Decodes also what isn't well formed: %uXXXX is one character, and a byte that isn't UTF-8 is a character of its own.
 */
function decodeLoosely(text: string): string {
  return text.replace(ESCAPES, (escape) => {
    if (escape[1]!.toLowerCase() === 'u') return String.fromCharCode(Number.parseInt(escape.slice(2), 16))
    try {
      return decodeURIComponent(escape)
    } catch {
      return singleBytes(escape)
    }
  })
}

/** Reads the query of an address from outside: all of it, or the value of one name. */
export function getUrlParams(url: string): Record<string, string>
export function getUrlParams(url: string, key: string): string | undefined
export function getUrlParams(url: string, key?: string): Record<string, string> | string | undefined {
  const pairs = (url.split('?')[1] ?? '').split('&').filter(Boolean)
  const values = Object.fromEntries(
    pairs.map((pair) => {
      const [name, ...rest] = pair.split('=')
      return [name, decodeLoosely(rest.join('='))]
    }),
  )
  return key === undefined ? values : values[key]
}
