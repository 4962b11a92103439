const ESCAPES = /%u[\da-f]{4}|(?:%[\da-f]{2})+/gi

const singleBytes = (bytes: string) =>
  bytes.replace(/%(..)/g, (_, code: string) => String.fromCharCode(Number.parseInt(code, 16)))

/** %uXXXX is one character, bytes are UTF-8, and bytes that are no UTF-8 are a character each. */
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

/** The query of an address that comes from outside: all of it, or the value of one name. */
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
